#pragma once

#include <string>

enum class LANGUAGE_ID { EN, FR, GR, IT, ES, PT, RU, CN, CNT, JP, VN, IND, KO };

struct LanguageInfo {
  std::string name; // in the language itself
  std::string fileName;
  LANGUAGE_ID languageID = LANGUAGE_ID::EN;
  std::string systemLanguage; // the device's that selects it, as "en"
};
