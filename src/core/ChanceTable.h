#pragma once

#include <vector>

#include "engine/Random.h"

template <class T>
struct ChanceValue {
  int chance = 0;
  T id{};
};

// A weighted draw: drops, rewards, boxes. Equal items merge, and a weight below 1 is ignored.
template <class T>
class ChanceTable {
 public:
  std::vector<ChanceValue<T>> table; // in the order in which the items came
  int total = 0;

  void AddItem(const T& id, int chance) {
    if (chance < 1) return;
    total += chance;
    for (ChanceValue<T>& row : table)
      if (row.id == id) {
        row.chance += chance;
        return;
      }
    table.push_back({chance, id});
  }

  // The item whose share of the weights holds the number; a default one beyond the last.
  T GetItem(int number) const {
    int sum = 0;
    for (const ChanceValue<T>& row : table)
      if (number < (sum += row.chance)) return row.id;
    return T{};
  }
  T GetRandomItem() const { return GetItem(RandomInt(0, total)); }

  void ClearTable() {
    table.clear();
    total = 0;
  }
  void CopyTable(const ChanceTable& other) { *this = other; }

  int GetValue(const T& id) const {
    for (const ChanceValue<T>& row : table)
      if (row.id == id) return row.chance;
    return 0;
  }
  double GetPercentage(const T& id) const { return total ? GetValue(id) * 100.0 / total : 0; }
};
