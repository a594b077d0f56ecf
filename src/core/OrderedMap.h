/*
 * Keeps its pairs in a vector and searches it from the front, so a lookup takes longer the more
 * entries there are. A new key goes to the end; writing to a known key leaves it in its place,
 * while removing and adding it again moves it to the end. Adding or removing can move entries, so
 * don't keep references, pointers or iterators across it.
 */
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

// A small map that is walked in the order in which its keys came.
template <class Key, class Value>
class OrderedMap {
 public:
  using Entry = std::pair<Key, Value>;

  Value& operator[](const Key& key) {
    if (Value* found = Find(key)) return *found;
    return m_Entries.emplace_back(key, Value{}).second;
  }
  Value* Find(const Key& key) {
    const auto at = std::ranges::find(m_Entries, key, &Entry::first);
    return at == m_Entries.end() ? nullptr : &at->second;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const Key& key) const { return Find(key); }
  bool Remove(const Key& key) {
    return std::erase_if(m_Entries, [&](const Entry& entry) { return entry.first == key; }) > 0;
  }
  void Clear() { m_Entries.clear(); }
  size_t Count() const { return m_Entries.size(); }

  auto begin() { return m_Entries.begin(); }
  auto end() { return m_Entries.end(); }
  auto begin() const { return m_Entries.begin(); }
  auto end() const { return m_Entries.end(); }

 private:
  std::vector<Entry> m_Entries;
};
