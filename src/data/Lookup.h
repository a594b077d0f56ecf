#pragma once

#include <algorithm>
#include <string>
#include <vector>

// The first row with the id, or null.
template <class T>
const T* Find(const std::vector<T>& list, int id) {
  const auto found = std::ranges::find(list, id, &T::id);
  return found != list.end() ? &*found : nullptr;
}

// What a map holds under the key, or null.
template <class Map>
const typename Map::mapped_type* Entry(const Map& map, const typename Map::key_type& key) {
  const auto found = map.find(key);
  return found != map.end() ? &found->second : nullptr;
}
