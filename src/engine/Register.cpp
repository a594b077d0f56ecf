#include "engine/Register.h"

#include <deque>
#include <typeindex>

namespace {

struct Classes {
  std::deque<ClassInfo> all;
  std::unordered_map<std::string_view, const ClassInfo*> byName;
  std::unordered_map<std::type_index, const ClassInfo*> byType;
};

Classes& Known() {
  static Classes classes;
  return classes;
}

int Distance(std::string_view a, std::string_view b) {
  std::vector<int> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) row[j] = int(j);
  for (size_t i = 0; i < a.size(); ++i) {
    int corner = row[0]++;
    for (size_t j = 0; j < b.size(); ++j) {
      const int change = corner + (std::tolower(a[i]) != std::tolower(b[j]));
      corner = row[j + 1];
      row[j + 1] = std::min({change, row[j] + 1, corner + 1});
    }
  }
  return row.back();
}

}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  const auto found = Known().byName.find(name);
  return found == Known().byName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) {
  const auto found = Known().byType.find(type);
  return found == Known().byType.end() ? nullptr : found->second;
}

bool ClassInfo::Add(ClassInfo info) {
  Classes& known = Known();
  info.index = uint16_t(known.all.size() + 1);
  const ClassInfo& added = known.all.emplace_back(std::move(info));
  known.byName[added.name] = &added;
  known.byType[*added.type] = &added;
  return true;
}

std::vector<const ClassInfo*> ClassInfo::All() {
  std::vector<const ClassInfo*> all;
  for (const ClassInfo& info : Known().all) all.push_back(&info);
  return all;
}

std::string NearestName(std::string_view name, const std::vector<std::string>& known) {
  std::string nearest;
  int least = std::max(2, int(name.size()) / 2);
  for (const std::string& candidate : known) {
    const int distance = Distance(name, candidate);
    if (distance >= least) continue;
    least = distance;
    nearest = candidate;
  }
  return nearest;
}
