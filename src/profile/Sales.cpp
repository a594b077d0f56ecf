// Which packs are cheaper today, and until when.

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/SavedDate.h"
#include "shop/PackRecords.h"

namespace {

constexpr double kDay = 86400;

const GameData& Catalogue() { return GameManager::GameData(); }

// A date in the settings; the smallest one when there is none.
DateTime SettingsDate(std::string_view key) {
  DateTime date;
  const std::string text = Settings::GetText(key);
  // A missing date is normal and passes silently; a text that can't be read is logged.
  if (!text.empty() && !DateTime::Parse(text, date)) Log::Warn("No date in the settings: " + std::string(key));
  return date;
}

// The special offer runs in stages.
constexpr const char *kStage = "IsCheckTimeOpenPack", *kStageStart = "TimeOpenPack",
                     *kScheduleDay = "DayInSaleSchedule", *kRestKey = "TimeNeedToShowPackSaleID";
// The numbers are saved and their order counts: a missing setting reads as NEW, and
// ActiveSaleByServer compares with PAUSE.
enum Stage { NEW, QUIET, SCHEDULE, PAUSE, RANDOM };

// The stage's clock keeps its time of day.
void EnterStage(Stage stage, double secondsSince) {
  Settings::SetInt(kStage, stage);
  // Whole days are dropped and the rest is kept: a stage left after 3.25 days starts the next one
  // 6 hours ago, so changes stay at the same hour. The floor at 0 keeps a clock that was set back
  // from putting the start in the future.
  Settings::SetText(kStageStart, Clock::Local().AddSeconds(-std::fmod(std::max(secondsSince, 0.0), kDay)).Text());
}

// A sale that remote configuration switches on.
struct ServerSale {
  // These are keys in the settings, not values. A sale runs as long as its start holds a text;
  // isOn is the flag that the profile's getters read. id and next may be null for a sale that has
  // no product or waiting time.
  const char *isOn, *start, *id, *next;
  double seconds;

  DateTime Start() const { return SettingsDate(start); }
  bool IsRunning() const { return !Settings::GetText(start).empty(); }
  bool IsOver() const {
    const double since = Clock::Local() - Start();
    // A sale that never began counts as over, so ending it merely clears keys that are already
    // clear.
    return !IsRunning() || since < 0 || since >= seconds; // below 0: the clock was set back
  }
  void End() const {
    Settings::SetInt(isOn, 0);
    for (const char* key : {start, id, next})
      if (key) Settings::SetText(key, "");
  }
  // The countdown, or an empty text when it has run out.
  std::string Countdown() const {
    const double since = Clock::Local() - Start();
    // At the very second of the start this is still empty. The callers then ask IsOver, which says
    // no, so the sale isn't ended by mistake.
    return IsRunning() && since > 0 && since < seconds ? Utilss::GetTextCoolDown(seconds - since) : "";
  }
  bool MayBegin(DateTime now) const {
    // An empty date means no wait. A running sale can't be begun again, which would restart its
    // day.
    return (Settings::GetText(next).empty() || now >= SettingsDate(next)) && !IsRunning();
  }
  void Begin(const std::string& productID) const {
    const DateTime now = Clock::Local();
    Settings::SetText(start, now.Text());
    Settings::SetInt(isOn, 1);
    Settings::SetText(next, now.AddDays(2).Text());
    Settings::SetText(id, productID);
  }
};

constexpr ServerSale kSuperSale{"IsSaleByServer", "StartTimeSaleServer", "IdProductSaleServer",
                                "DateTimeNextSaleServer", kDay},
    kEventSale{"IsEventSaleByServer", "StartTimeEventSaleServer", "IdProductEventSaleServer",
               "DateTimeNextEventSaleServer", kDay},
    kBlackFriday{"blackfriday_ison", "blackfriday_time", nullptr, nullptr, 2 * kDay};

// The first is the step that the next sale will take, the second the step of the sale now on.
// ActiveSaleByServer copies one to the other before moving on.
constexpr const char *kSuperSaleStep = "key_super_sale", *kSuperSaleNow = "key_temp_sale";

// The setting under this key is 0 while the double is open, 1 once it is used and 2 after
// DisableDoubleGem.
std::string DoubleGemKey(const IAPPackage& pack) { return "IsBuyPackDoubleGem" + pack.productID; }

constexpr double kInvestOffer = 15 * kDay;

}

// The rotating special offer: three quiet days, one planned pack a day, then a day without and five of chance in turn.

DateTime PlayerProfile::GetDateTimeOpenPack() {
  if (Settings::GetInt(kStage) != NEW) return SettingsDate(kStageStart);
  // The first question ever asked starts the quiet days, so even a plain look at the date writes
  // to the settings.
  EnterStage(QUIET, 0);
  return Clock::Local();
}

void PlayerProfile::CheckPackSale() {
  const DateTime now = Clock::Local();
  DateTime start = GetDateTimeOpenPack();
  // A start that is missing or can't be read would make the stage look ages old, so its clock
  // begins now.
  if (start == DateTime()) Settings::SetText(kStageStart, (start = now).Text());
  const double since = now - start, days = since / kDay;
  // A case that breaks goes on to JudgeSalePackage; one that returns leaves the offer as it is.
  // Each call moves one stage at most, even after a long absence: 10 days in QUIET lead to the
  // first day of SCHEDULE, not beyond.
  switch (Settings::GetInt(kStage)) {
    case QUIET:
      if (days < 3) return;
      EnterStage(SCHEDULE, since);
      break;
    case SCHEDULE:
      if (days < double(Catalogue().firstSaleScheduleConfig.size())) break;
      return EnterStage(PAUSE, since);
    case PAUSE:
      if (days < 1) return;
      EnterStage(RANDOM, since);
      break;
    case RANDOM:
      if (days < 5) break;
      return EnterStage(PAUSE, since);
    default: return;
  }
  JudgeSalePackage();
}

void PlayerProfile::JudgeSalePackage() {
  // An ID of -1 means no offer, so one is looked for at once. Otherwise the offer has its full day
  // first. After 30 hours the new one is dated 6 hours back, when the old one ran out.
  if (_SaleIDCurrent == -1) return CreateNewSale(Clock::Local());
  const double since = Clock::Local() - GetTimeBeginSpecialOffer();
  if (since >= kDay) CreateNewSale(Clock::Local().AddSeconds(-std::fmod(since, kDay)));
}

void PlayerProfile::ClearIapSaleIsNotEnoughtCooldown(std::vector<const IAPPackage*>& saleList, DateTime begin) const {
  std::erase_if(saleList, [begin](const IAPPackage* pack) {
    // A pack that was never offered has the smallest date and stays in the list.
    return SettingsDate(kRestKey + std::to_string(pack->packID)) > begin;
  });
}

// The date in begin counts for the pack's rest; the offer's own day runs from SetSalePackageID.
// The plain pointers borrow from the catalogue, which has to keep the packs alive.
void PlayerProfile::CreateNewSale(DateTime begin) {
  std::vector<const IAPPackage*> planned;
  for (const auto& pack : Catalogue().LoadListIapSaleBySchedule()) planned.push_back(pack.get());
  // An empty schedule is treated as a pause. The branches below need at least one pack, or the
  // clamp and the index would have no valid range.
  const int stage = planned.empty() ? int(PAUSE) : Settings::GetInt(kStage);
  const IAPPackage* pack = nullptr;
  if (stage == RANDOM) {
    std::vector<const IAPPackage*> rested = planned;
    ClearIapSaleIsNotEnoughtCooldown(rested, begin);
    // When every pack is resting, the rest is ignored in favour of having an offer.
    if (rested.empty()) rested = planned;
    pack = rested[size_t(RandomInt(0, int(rested.size())))];
  } else if (stage == SCHEDULE) {
    const int last = int(planned.size()) - 1, day = std::clamp(Settings::GetInt(kScheduleDay), 0, last);
    pack = planned[size_t(day)];
    // The day stops at the last pack: with 7 packs it goes up to 6, and a further sale in this
    // stage offers that one again.
    Settings::SetInt(kScheduleDay, std::min(day + 1, last));
  } else {
    SetSalePackageID(-1);
    EventManager::TriggerEvent("UpdateOfferPack");
    return;
  }
  if (pack->productID == "pack_double") {
    // Doubling lasts as long as this pack is on offer; the next one of another kind switches it
    // off.
    EnableDoubleGem();
  } else {
    DisableDoubleGem();
  }
  SetSalePackageID(pack->packID);
  Settings::SetText(kRestKey + std::to_string(pack->packID), begin.AddDays(pack->GetCooldownTime()).Text());
  EventManager::TriggerEvent("UpdateOfferPack");
}

void PlayerProfile::SetSalePackageID(int id) {
  _SaleIDCurrent = id;
  _SpecialOfferTimeBegin = Clock::Local().Text();
}

std::string PlayerProfile::GetSaleCooldownTime() {
  const double since = Clock::Local() - GetTimeBeginSpecialOffer();
  if (since >= 0) return Utilss::GetTextCoolDown(kDay - since);
  // With the clock 2 hours before the start, fmod gives -2 hours and the new offer is dated 22
  // hours back. This call has no countdown to show yet.
  CreateNewSale(Clock::Local().AddSeconds(-kDay - std::fmod(since, kDay))); // the clock was set back
  return "";
}

// Gem packs that pay twice, once each.

void PlayerProfile::EnableDoubleGem() {
  m_IsDoubleFirstGem = true;
  ReloadDoubleGem();
  SaveDataToLocal(false);
}

void PlayerProfile::ReloadDoubleGem() {
  for (const auto& pack : Catalogue().GetGemPackages()) {
    // Just a 1 survives as bought; a 2 or a missing entry becomes 0 and opens the double. isDouble
    // lives in the catalogue's packs, so it has to be worked out again from the settings.
    const bool isBought = Settings::GetInt(DoubleGemKey(*pack)) == 1;
    if (!isBought) Settings::SetInt(DoubleGemKey(*pack), 0);
    pack->isDouble = !isBought;
  }
}

void PlayerProfile::UseDoubleGem(const IAPPackage& pack) {
  Settings::SetInt(DoubleGemKey(pack), 1);
  ReloadDoubleGem();
}

void PlayerProfile::DisableDoubleGem() {
  m_IsDoubleFirstGem = false;
  for (const auto& pack : Catalogue().GetGemPackages()) {
    pack->isDouble = false;
    // Writing 2 also replaces the 1 of used packs, so they double once more when EnableDoubleGem
    // next runs.
    Settings::SetInt(DoubleGemKey(*pack), 2);
  }
}

// The super sale: a day long, its step in the ring 1, 4, 2, 3.

void PlayerProfile::ActiveSaleByServer() {
  // The stage test holds the super sale back until the planned packs have had their turn.
  if (m_IndexLevelPass < 15 || Settings::GetInt(kStage) < PAUSE || !kSuperSale.MayBegin(DateTimeManager::Now())) return;
  Settings::SetInt("key_bought_sale", 0);
  // The order matters: GetBestSuperSale reads the step stored here, and UpSuperSale then prepares
  // the one after. A first sale runs with step 1 and leaves 4 for the next.
  Settings::SetInt(kSuperSaleNow, Settings::GetInt(kSuperSaleStep, 1));
  kSuperSale.Begin(GetBestSuperSale());
  UpSuperSale();
}
void PlayerProfile::DisActiveSaleByServer() {
  if (kSuperSale.IsOver()) kSuperSale.End();
}
void PlayerProfile::DisActiveSaleByServerImmediate() { kSuperSale.End(); }
DateTime PlayerProfile::GetStartTimeSaleServer() const { return kSuperSale.Start(); }
std::string PlayerProfile::GetSuperSaleCooldownTime() {
  const std::string left = kSuperSale.Countdown();
  if (left.empty()) DisActiveSaleByServer();
  return left;
}
bool PlayerProfile::IsCheckSaleServer() const { return Settings::GetInt(kSuperSale.isOn) == 1; }
std::string PlayerProfile::GetProductIdSaleServer() const { return Settings::GetText(kSuperSale.id); }

std::string PlayerProfile::GetBestSuperSale() const {
  // Low tiers get the high number: up to 2 gives 3, tier 3 gives 2, anything above gives 1. Tier 3
  // in step 4 makes "supersale2_4".
  const int tier = GetUserTierId(), step = tier <= 2 ? 3 : tier == 3 ? 2 : 1;
  const std::string id = "supersale" + std::to_string(step) + "_" + std::to_string(Settings::GetInt(kSuperSaleNow, 1));
  Log::Debug("superSaleID " + id);
  return id;
}

void PlayerProfile::UpSuperSale() {
  constexpr std::array kRing{1, 4, 2, 3};
  const auto at = std::ranges::find(kRing, Settings::GetInt(kSuperSaleStep, 1));
  // The last step and an unknown one both lead back to 1. The tests for the end come first, since
  // at[1] would otherwise read past the array.
  Settings::SetInt(kSuperSaleStep, at == kRing.end() || at + 1 == kRing.end() ? 1 : at[1]);
}
// The product is worked out again from the tier the player has now; the step of the running sale
// isn't touched.
void PlayerProfile::UpdateBestSuperSale() { Settings::SetText(kSuperSale.id, GetBestSuperSale()); }

void PlayerProfile::ActiveEventSaleByServer(const std::string&) {
  if (m_IndexLevelPass >= 20 && kEventSale.MayBegin(Clock::Local())) kEventSale.Begin(GetEventSuperSale());
}
std::string PlayerProfile::GetEventSuperSale() const { return Settings::GetInt("key_event_sale") == 1 ? "on" : "none"; }
void PlayerProfile::DisActiveEventSaleByServer() {
  if (kEventSale.IsOver()) DisActiveEventSaleByServerImmediate();
}
void PlayerProfile::DisActiveEventSaleByServerImmediate() {
  Log::Debug("DisActiveSaleByServerImmediate");
  kEventSale.End();
}
DateTime PlayerProfile::GetStartTimeEventSaleServer() const { return kEventSale.Start(); }
std::string PlayerProfile::GetSuperEventSaleCooldownTime() {
  const std::string left = kEventSale.Countdown();
  if (left.empty()) DisActiveEventSaleByServer();
  return left;
}
bool PlayerProfile::IsCheckEventSaleServer() const { return Settings::GetInt(kEventSale.isOn) == 1; }

void PlayerProfile::ActiveBlackFriday() {
  if (m_IndexLevelPass < 30) return;
  // A running sale keeps its start, so repeated calls don't lengthen its two days.
  if (!kBlackFriday.IsRunning()) {
    Settings::SetInt(kBlackFriday.isOn, 1);
    Settings::SetText(kBlackFriday.start, Clock::Local().Text());
  }
  Log::Debug("ActiveBlackFriday, start time " + Settings::GetText(kBlackFriday.start));
}
void PlayerProfile::DisActiveBlackFriday() {
  if (kBlackFriday.IsOver()) DisActiveBlackFridayImmediate();
}
void PlayerProfile::DisActiveBlackFridayImmediate() {
  Log::Debug("DisActiveBlackFridayImmediate");
  kBlackFriday.End();
}
DateTime PlayerProfile::GetStartTimeBlackFriday() const { return kBlackFriday.Start(); }
std::string PlayerProfile::GetBlackFridayCooldownTime() {
  const std::string left = kBlackFriday.Countdown();
  if (left.empty()) DisActiveBlackFriday();
  return left;
}
bool PlayerProfile::IsOnBlackFridayServer() const { return Settings::GetInt(kBlackFriday.isOn) == 1; }

// One machine of each kind is on sale for a day, and none on the next.

void PlayerProfile::LoadMachineSale() {
  if (m_IndexLevelPass < 30) return;
  const DateTime now = DateTimeManager::Now();
  // This is noted before the dates are set, as a profile without a saved time needs a first draw.
  // A sale begun on Monday noon ends on Tuesday noon, and the next is drawn after Wednesday noon.
  const bool isFirst = smT.empty();
  m_MachineSaleDateTime = SavedDate(smT);
  m_MachineSaleDateTimeEnd = m_MachineSaleDateTime.AddDays(1);
  m_MachineSaleDateTimeReset = m_MachineSaleDateTime.AddDays(2);
  if (isFirst || now > m_MachineSaleDateTimeReset) {
    InitNewMachineSale();
  } else if (now > m_MachineSaleDateTimeEnd) {
    TurnOffMachineSale();
  }
  // The packages are derived from the three machine IDs, so they are looked up on each load, even
  // when the sale itself hasn't changed.
  UpdateMachineSalePackage();
}

void PlayerProfile::InitNewMachineSale() {
  const auto draw = [this](int& id, PartType type) {
    // The machine on sale until now is left out, so it doesn't come twice running, and so are
    // those already at rank SS.
    std::vector<int> excepts{id};
    for (const auto& part : *GetAllMachinePart(type))
      if (part->rank == level_rank_SS) excepts.push_back(part->id);
    id = Catalogue().GetRandomSale(type, excepts);
  };
  draw(smM, PartType::MAIN);
  draw(smS, PartType::SUB);
  draw(smC, PartType::COREPOWER);
  AcceptNewMachineSaleTime();
}

void PlayerProfile::AcceptNewMachineSaleTime() {
  m_MachineSaleDateTime = DateTimeManager::Now();
  m_MachineSaleDateTimeEnd = m_MachineSaleDateTime.AddDays(1);
  m_MachineSaleDateTimeReset = m_MachineSaleDateTime.AddDays(2);
  // The start alone goes into smT; LoadMachineSale works out the end and the reset from it.
  smT = m_MachineSaleDateTime.Text();
}

void PlayerProfile::UpdateMachineSaleTime() {
  if (m_IndexLevelPass < 30 || ivs != 1) return;
  const DateTime now = DateTimeManager::Now();
  if (now > m_MachineSaleDateTimeReset) {
    InitNewMachineSale();
  } else if (now > m_MachineSaleDateTimeEnd && IsInMachineSaleTime()) {
    TurnOffMachineSale();
  } else {
    return;
  }
  UpdateMachineSalePackage();
}

void PlayerProfile::UpdateMachineSalePackage() {
  // IsMachineSale relies on this order: main ship, sub ship, core.
  m_MachineSalePackages = {Catalogue().GetMainShipSalePackage(smM), Catalogue().GetSubShipSalePackage(smS),
                           Catalogue().GetCorePowerSalePackage(smC)};
}

std::string PlayerProfile::GetRemainingMachineSaleTime() const {
  return Utilss::GetTimeStringFromSecond(m_MachineSaleDateTime.AddDays(1) - DateTimeManager::Now());
}

bool PlayerProfile::IsMachineSale(int id, PartType type) const {
  switch (type) {
    case PartType::MAIN: return m_MachineSalePackages[0] && id == smM;
    case PartType::SUB: return m_MachineSalePackages[1] && id == smS;
    case PartType::COREPOWER: return m_MachineSalePackages[2] && id == smC;
    default: return false;
  }
}
bool PlayerProfile::IsMainShipSale(int id) const { return IsMachineSale(id, PartType::MAIN); }
bool PlayerProfile::IsSubShipSale(int id) const { return IsMachineSale(id, PartType::SUB); }
bool PlayerProfile::IsCorePowerSale(int id) const { return IsMachineSale(id, PartType::COREPOWER); }

// The monthly packs.

void PlayerProfile::InitEventSale() {
  if (m_eventsale_month.GetCurrentValue() > 0) ResetEventSale_Month();
  // Stopping first keeps a second call from adding the same listener twice.
  EventManager::StopListening("reset_eventsale_month", this, &PlayerProfile::OnEventSaleMonth);
  EventManager::StartListening("reset_eventsale_month", this, &PlayerProfile::OnEventSaleMonth);
}

void PlayerProfile::ResetEventSale_Month() {
  m_eventsale_month.Reset();
  // The marks of all months are cleared, not just those of the month that ended.
  for (const auto& [month, packs] : Catalogue().m_MonthlyPackages)
    for (const auto& pack : packs) Settings::SetInt("eventsale_isbought_" + std::to_string(pack->packID), 0);
}

// The investment pack: rewards for levels to come.

void PlayerProfile::ActiveInvestPackToBuy() {
  // ivs goes from 1 (on offer) over 2 (bought) to 3 (all rewards claimed).
  ivs = 1;
  m_InvestPackBuyTime = DateTimeManager::Now();
  sIVbd = m_InvestPackBuyTime.Text();
}
void PlayerProfile::BuyInvestPack() {
  // One character stands for each reward, '0' open and '1' claimed. With three rewards, "110"
  // becomes "111" when ID 2 is claimed, and ClaimInvestPack then sets ivs to 3.
  sIV.assign(Catalogue().GetInvestPackage().size(), '0');
  ivs = 2;
}
void PlayerProfile::ClaimInvestPack(int id) {
  if (id < 0 || id >= int(sIV.size())) return;
  sIV[size_t(id)] = '1';
  if (sIV.find('0') == std::string::npos) ivs = 3;
}
bool PlayerProfile::IsClaimedInvestPack(int id) const {
  return ivs == 2 && id >= 0 && id < int(sIV.size()) && sIV[size_t(id)] == '1';
}
// The length tells whether the pack was bought, so it must match the number of rewards in the
// catalogue.
bool PlayerProfile::IsActiveInvestPack() const { return sIV.size() == Catalogue().GetInvestPackage().size(); }
std::string PlayerProfile::GetRemainingInvestBuyTime() const {
  return Utilss::GetTimeStringFromSecond(kInvestOffer - (DateTimeManager::Now() - m_InvestPackBuyTime));
}

// The stock of machine pieces.

DateTime PlayerProfile::GetDateTimeSellPieceDevice() {
  constexpr const char* kKey = "TimeSellPieceDevice";
  // The first question starts the clock. The setter writes the same key as a literal of its own,
  // so the two must change together.
  if (Settings::GetText(kKey).empty()) SetDateTimeSellPieceDevice(Clock::Local());
  return SettingsDate(kKey);
}
void PlayerProfile::SetDateTimeSellPieceDevice(DateTime now) { Settings::SetText("TimeSellPieceDevice", now.Text()); }
