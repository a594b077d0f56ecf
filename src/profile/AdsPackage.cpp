/*
 * Moves the player along the list of video rewards: BoughtPackage counts an entry as taken and
 * uses up the timer's one charge, which starts the pause.
 */
#include "profile/AdsPackage.h"

namespace {

constexpr int kPause = 480; // seconds after each video

}

void AdsPackage::Init(int, const std::string& key, AdsSaleList entries) {
  r = TimeRefillUnit(kPause, 1, 1, key, "", "");
  sps = std::move(entries);
  ci = 0;
}

void AdsPackage::Load() {
  // Set again before loading, so that the constants above hold whatever the record contained.
  r.m_TimeForRefill = kPause;
  r.m_MaxVlue = 1;
  r.Load();
  // The entries' price and currency are likewise overwritten: each costs 0 and is paid by a video.
  for (const auto& entry : sps) entry->Init(entry->ip, 0, Currency::ADS);
}

const AdsSalePackage* AdsPackage::GetCurrentAdsSalePackage() const {
  return sps.empty() ? nullptr : sps[std::min(size_t(ci), sps.size() - 1)].get();
}

void AdsPackage::BoughtPackage() {
  ++ci;
  r.Consume(1);
}

std::string AdsPackage::GetLimitedProgress() const { return std::to_string(ci) + "/" + std::to_string(sps.size()); }
