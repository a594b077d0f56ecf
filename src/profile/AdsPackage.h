/*
 * Holds a list of rewards, the number taken so far and a timer with at most one charge. The
 * timer's value is 1 when a video may be watched and 0 during the pause.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/ItemPackage.h"
#include "engine/Fields.h"
#include "profile/TimeRefillUnit.h"

enum class Currency { GOLD = 0, GEM = 1, ADS = 2, FOOD = 3 };

struct AdsSalePackage {
  std::shared_ptr<ItemPackage> ip;
  int p = 0; // price
  Currency cy = Currency::GOLD;
  RECORD(ip, p, cy)

  void Init(std::shared_ptr<ItemPackage> itemPackage, int price, Currency currency) {
    ip = std::move(itemPackage), p = price, cy = currency;
  }
};
using AdsSaleList = std::vector<std::shared_ptr<AdsSalePackage>>;

// A ladder of rewards, each for one watched video, with a pause after each.
struct AdsPackage {
  AdsSaleList sps;
  // Also the index of the next entry, as they are taken in order.
  int ci = 0; // entries taken
  TimeRefillUnit r;
  std::string m_AdsPackageName;
  RECORD(sps, ci, r, m_AdsPackageName)

  void Init(int resetTime, const std::string& key, AdsSaleList entries);
  void Load();
  void Update() { r.Update(); }
  void SetPackageName(const std::string& name) { m_AdsPackageName = name; }
  const std::string& GetPackageName() const { return m_AdsPackageName; }
  void AddPackage(std::shared_ptr<AdsSalePackage> entry) { sps.push_back(std::move(entry)); }
  // Leaves ci alone, so a new list goes on from the same step.
  void SetPackage(AdsSaleList entries) { sps = std::move(entries); }
  const AdsSaleList& GetAdsSalePackages() const { return sps; }
  int GetTotalBoughtPackage() const { return ci; }
  // Null when the list is empty.
  const AdsSalePackage* GetCurrentAdsSalePackage() const; // the last one once all are taken
  void BoughtPackage();
  // True for an empty list too, as 0 >= 0.
  bool IsBoughtAllPackage() const { return ci >= int(sps.size()); }
  // Once all are taken this is false even with an empty timer. With 3 entries and a timer at 0, ci
  // 1 is waiting, while ci 3 is neither waiting nor ready.
  bool IsWaitingTime() const { return !IsBoughtAllPackage() && r.GetCurrentValue() == 0; }
  bool IsReadyToWatch() const { return !IsBoughtAllPackage() && !IsWaitingTime(); }
  std::string GetLimitedProgress() const;
  std::string GetCurrentReloadTime() const { return r.GetTimeToNextAdd(2); }
};
