#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/Picture.h"

struct DataFlag {
  std::string countryCode = "unknown", countryName = "unknown";
  Picture flag;
};

// The player's country, asked once and kept on the device, and the flags and names of all countries.
class FlagManager {
 public:
  static FlagManager* Instance();

  void LoadData(std::string_view url = ""); // an empty address keeps the configured one
  void LoadResourceData();
  const std::string& GetMyCountryCode() const { return myInfo.countryCode; } // "unknown" until known
  const Picture& GetMyContryFlag() const { return myInfo.flag; }
  const std::string& GetMyContryName() const { return myInfo.countryName; }
  Picture GetCountryFlag(std::string_view code) const;
  std::string GetCountryNane(std::string_view code) const;
  bool GetIsReady() const { return isReady; }
  std::string GetSaveCountryCode() const;
  void SaveCountryCode(std::string_view code);

 private:
  void Apply(const std::string& code);

  std::string url = "https://api.country.is/";
  std::map<std::string, DataFlag, std::less<>> cachedData;
  DataFlag myInfo;
  bool isReady = false;
};
