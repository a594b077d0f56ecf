/*
 * Holds the table of component classes, found by name or by C++ type. REGISTER fills it through
 * Add while statics are initialised, and both maps point into one list.
 */
#include "engine/Register.h"

#include <deque>
#include <typeindex>

namespace {

struct Classes {
  // A deque doesn't move its elements when it grows, so the pointers and the name views stay
  // valid.
  std::deque<ClassInfo> all;
  std::unordered_map<std::string_view, const ClassInfo*> byName;
  std::unordered_map<std::type_index, const ClassInfo*> byType;
};

Classes& KnownClasses() {
  // Made on first use, because registrations from several sources run in no fixed order.
  static Classes classes;
  return classes;
}

}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  const auto found = KnownClasses().byName.find(name);
  return found == KnownClasses().byName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) {
  const auto found = KnownClasses().byType.find(type);
  return found == KnownClasses().byType.end() ? nullptr : found->second;
}

const ClassInfo& ClassInfo::Of(const std::type_info& type) {
  if (const ClassInfo* info = Find(type)) return *info;
  throw std::logic_error("A class without REGISTER: " + std::string(type.name()));
}

bool ClassInfo::Add(ClassInfo info) {
  Classes& known = KnownClasses();
  // Counts from 1; 0 remains for unregistered infos.
  info.index = uint16_t(known.all.size() + 1);
  const ClassInfo& added = known.all.emplace_back(std::move(info));
  known.byName[added.name] = &added;
  known.byType[*added.type] = &added;
  return true;
}

std::vector<const ClassInfo*> ClassInfo::All() {
  std::vector<const ClassInfo*> all;
  for (const ClassInfo& info : KnownClasses().all) all.push_back(&info);
  return all;
}
