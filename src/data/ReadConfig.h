#pragma once

#include <string>

#include "data/Row.h"
#include "engine/Fields.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Places.h"

// A record that is a file of its own in assets/data/, with a list of rows in it, which may be written as a rule.
template <class Config>
Config ReadConfig(const std::string& name, const char* list) {
  const std::string path = Files::Assets() + "/data/" + name + ".json";
  Data file;
  std::string error;
  if (!ReadContent(path, file, error)) Log::Error(error);
  file.Set(list, WrittenOut(file[list].Items(), [&](size_t rule, const std::string& why) {
             Log::Warn("Erro  " + name + ": " + why + PlaceIn(path, {list, std::to_string(rule)}));
           }));
  const Refusals refusals;
  Config config;
  FromData(file, config);
  for (const std::string& reason : refusals.reasons) Log::Error(path + ": " + reason);
  return config;
}
