// Which packs are cheaper today, and until when.

#include "core/EnumName.h"
#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/MachinePart.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayerProfile.h"
#include "profile/SavedTexts.h"
#include "shop/PackRecords.h"

namespace {

// A date in the settings; the smallest one when there is none.
DateTime SettingsDate(std::string_view key) {
  // A missing text is normal and stays silent. Only a text that is there but cannot be read is
  // logged, with its key.
  DateTime date;
  const std::string text = Settings::GetText(key);
  if (!text.empty() && !DateTime::Parse(text, date)) Log::Warn("No date in the settings: " + std::string(key));
  return date;
}

// The first key holds the position in the planned list. The second is a prefix: pack 7 keeps the
// end of its rest under TimeNeedToShowPackSaleID7.
constexpr const char *kScheduleDay = "DayInSaleSchedule", *kRestKey = "TimeNeedToShowPackSaleID";

// A sale that remote configuration switches on.
struct ServerSale {
  static constexpr double kRest = 2 * kDay; // from one beginning to the next
  // Names of settings, not values. Black Friday leaves id and next null, so MayBegin and Begin,
  // which use both without a test, must not be called on it.
  const char *isOn, *start, *id, *next;
  double seconds;

  DateTime Start() const { return SettingsDate(start); }
  // The start text decides, not the isOn flag. It stays true after the time has run out, until End
  // clears the text.
  bool IsRunning() const { return !Settings::GetText(start).empty(); }
  bool IsOver() const {
    // A sale that has no start counts as over too, so ending it again only clears settings that
    // are already clear. For a day-long sale, 86399 seconds is still running and 86400 is over.
    const double since = Clock::Local() - Start();
    return !IsRunning() || since < 0 || since >= seconds; // below 0: the clock was set back
  }
  void End() const {
    Settings::SetInt(isOn, 0);
    // Skips the names that a sale does not have.
    for (const char* key : {start, id, next})
      if (key) Settings::SetText(key, "");
  }
  // The countdown, or an empty text when it has run out.
  std::string Countdown() const {
    // At the very second of the start the text is empty although IsOver is still false. Callers
    // therefore let IsOver decide whether to end the sale, not the empty text.
    const double since = Clock::Local() - Start();
    return IsRunning() && since > 0 && since < seconds ? Utilss::GetTextCoolDown(seconds - since) : "";
  }
  bool MayBegin(DateTime now) const {
    // With no date stored this is the smallest date, so the first sale may begin at once. Begin
    // never writes a date more than two days ahead, so one that lies three days ahead cannot be
    // right and does not block.
    const DateTime allowed = SettingsDate(next);
    return !IsRunning() && (now >= allowed || allowed - now > kRest); // further off: the clock was set back
  }
  void Begin(const std::string& productID) const {
    // The clock is read once, so the start and the next allowed beginning are exactly kRest apart.
    const DateTime now = Clock::Local();
    Settings::SetText(start, now.Text());
    Settings::SetInt(isOn, 1);
    Settings::SetText(next, now.AddSeconds(kRest).Text());
    Settings::SetText(id, productID);
  }
};

// The values are matched by position: flag, start, id, next, seconds. The names are keys of stored
// settings, so renaming one makes a running sale disappear for players who have it.
constexpr ServerSale kSuperSale{"IsSaleByServer", "StartTimeSaleServer", "IdProductSaleServer",
                                "DateTimeNextSaleServer", kDay},
    kEventSale{"IsEventSaleByServer", "StartTimeEventSaleServer", "IdProductEventSaleServer",
               "DateTimeNextEventSaleServer", kDay},
    kBlackFriday{"blackfriday_ison", "blackfriday_time", nullptr, nullptr, 2 * kDay};

// The first is the step that the next sale will take, the second the step of the present one. Two
// keys are needed because the ring moves on as soon as a sale begins.
constexpr const char *kSuperSaleStep = "key_super_sale", *kSuperSaleNow = "key_temp_sale";

// The value under this key is 1 for a pack bought during the doubling, 0 for one still to be
// doubled, and 2 after the doubling was switched off.
std::string DoubleGemKey(const IAPPackage& pack) { return "IsBuyPackDoubleGem" + pack.productID; }

constexpr double kInvestOffer = 15 * kDay;

std::shared_ptr<AdsPackage> NewAdsPackage(const char* name, const char* key, AdsSaleList entries) {
  auto package = std::make_shared<AdsPackage>();
  package->SetPackageName(name);
  package->Init(300, key, std::move(entries));
  return package;
}

void LoadAdsPackage(AdsPackage& package, const AdsSaleList& entries) {
  package.Load();
  // Stored entries are kept as they are, even if the catalogue would now give others. With two or
  // fewer after loading, the list is filled again from the catalogue.
  if (package.sps.size() <= 2) package.SetPackage(entries);
}

}

// The sale of the day, while the calendar has one.

void PlayerOffers::AdvanceOffers(DateTime now) {
  OfferCalendar calendar = OfferCalendar::Load(now);
  // Must be saved before the branches below, because CreateNewSale loads the calendar again to
  // learn the phase.
  if (calendar.Advance(now)) calendar.Save();
  if (calendar.IsSale())
    JudgeSalePackage();
  else if (_SaleIDCurrent != -1)
    CreateNewSale(now);
}

void PlayerOffers::JudgeSalePackage() {
  // With no sale there is no beginning to measure from, so a new one is made from the present
  // time.
  if (_SaleIDCurrent == -1) return CreateNewSale(Clock::Local());
  const double since = Clock::Local() - GetTimeBeginSpecialOffer();
  if (since >= 0 && since < kDay) return;
  // Drops the whole days that passed unseen. After 2.25 days the remainder is a quarter of a day,
  // so begin lies six hours back, and CreateNewSale takes the phase and the rest date from it.
  CreateNewSale(Clock::Local().AddSeconds(-std::fmod(std::max(since, 0.0), kDay))); // below 0: the clock was set back
}

void PlayerOffers::ClearIapSaleIsNotEnoughtCooldown(std::vector<const IAPPackage*>& saleList, DateTime begin) const {
  std::erase_if(saleList, [begin](const IAPPackage* pack) {
    // A pack with no stored date gets the smallest one and stays in the list. With a cooldown of 5
    // days, a date 3 days after begin removes the pack, while one 8 days after begin is ignored.
    const DateTime until = SettingsDate(kRestKey + std::to_string(pack->packID));
    return until > begin && until <= begin.AddDays(pack->GetCooldownTime()); // further off: the clock was set back
  });
}

void PlayerOffers::CreateNewSale(DateTime begin) {
  std::vector<const IAPPackage*> planned;
  // These pointers own nothing. The packs must stay alive in the catalogue until this method
  // returns.
  for (const auto& pack : Catalogue().LoadListIapSaleBySchedule()) planned.push_back(pack.get());
  // An empty list is treated as the NEW phase and so reaches the last branch. The two sale
  // branches can then rely on at least one pack, without which the clamp would have its bounds
  // reversed.
  const int phase = planned.empty() ? int(OfferCalendar::NEW) : OfferCalendar::Load(begin).phase;
  const IAPPackage* pack = nullptr;
  if (phase == OfferCalendar::RANDOM_SALES) {
    std::vector<const IAPPackage*> rested = planned;
    ClearIapSaleIsNotEnoughtCooldown(rested, begin);
    // When all packs are resting, the rest is waived rather than leaving the day without a sale.
    if (rested.empty()) rested = planned;
    pack = rested[size_t(RandomInt(0, int(rested.size())))];
  } else if (phase == OfferCalendar::PLANNED_SALES) {
    // Stops at the last pack instead of starting over. With five packs, a stored 4 picks index 4
    // and stores 4 again; a stored 9, left from a longer list, is brought down to 4.
    const int last = int(planned.size()) - 1, day = std::clamp(Settings::GetInt(kScheduleDay), 0, last);
    pack = planned[size_t(day)];
    Settings::SetInt(kScheduleDay, std::min(day + 1, last));
  } else {
    // Other phases have no sale. The event is sent here as well, so that listeners learn that the
    // offer is gone.
    SetSalePackageID(-1);
    EventManager::TriggerEvent("UpdateOfferPack");
    return;
  }
  // This pack is not a discount but switches on the doubling of gem packs. Any other pack drawn
  // ends the doubling.
  if (pack->productID == "pack_double") {
    EnableDoubleGem();
  } else {
    DisableDoubleGem();
  }
  SetSalePackageID(pack->packID);
  // Written in the form that ClearIapSaleIsNotEnoughtCooldown reads: the rest counts from begin,
  // in days.
  Settings::SetText(kRestKey + std::to_string(pack->packID), begin.AddDays(pack->GetCooldownTime()).Text());
  EventManager::TriggerEvent("UpdateOfferPack");
}

void PlayerOffers::SetSalePackageID(int id) {
  // The id and the start change together, because JudgeSalePackage and GetSaleCooldownTime measure
  // the day from that start.
  _SaleIDCurrent = id;
  _SpecialOfferTimeBegin = Clock::Local().Text();
}

DateTime PlayerOffers::GetTimeBeginSpecialOffer() const {
  DateTime begin;
  DateTime::Parse(_SpecialOfferTimeBegin, begin);
  return begin;
}

std::string PlayerOffers::GetSaleCooldownTime() {
  const double since = Clock::Local() - GetTimeBeginSpecialOffer();
  if (since >= 0) return Utilss::GetTextCoolDown(kDay - since);
  // The remainder of a negative number is negative, so the result falls within the past day: with
  // since at minus a quarter of a day, begin is three quarters of a day ago. The text is empty
  // this once; the next call counts from the new start.
  CreateNewSale(Clock::Local().AddSeconds(-kDay - std::fmod(since, kDay))); // the clock was set back
  return "";
}

// Gem packs that pay twice, once each.

void PlayerOffers::EnableDoubleGem() {
  m_IsDoubleFirstGem = true;
  ReloadDoubleGem();
  Whole(this).SaveDataToLocal(false);
}

void PlayerOffers::ReloadDoubleGem() {
  for (const auto& pack : Catalogue().GetGemPackages()) {
    // Only 1 counts as bought. A 2 left by DisableDoubleGem becomes 0 here, so each pack can be
    // doubled again when a new doubling starts.
    const bool isBought = Settings::GetInt(DoubleGemKey(*pack)) == 1;
    if (!isBought) Settings::SetInt(DoubleGemKey(*pack), 0);
    pack->isDouble = !isBought;
  }
}

void PlayerOffers::UseDoubleGem(const IAPPackage& pack) {
  // The mark has to be set first, since ReloadDoubleGem derives isDouble from it. The other packs
  // keep their doubling.
  Settings::SetInt(DoubleGemKey(pack), 1);
  ReloadDoubleGem();
}

void PlayerOffers::DisableDoubleGem() {
  m_IsDoubleFirstGem = false;
  for (const auto& pack : Catalogue().GetGemPackages()) {
    pack->isDouble = false;
    // Overwrites a 1 as well, so what was bought in this doubling does not count against the next.
    Settings::SetInt(DoubleGemKey(*pack), 2);
  }
}

// The super sale: a day long, its step in the ring 1, 4, 2, 3.

void PlayerOffers::ActiveSaleByServer() {
  // Needs level 15, a calendar phase of at least STARTER, and no sale already running.
  if (Whole(this).GetLevelPass() < 15 || OfferCalendar::Load(Clock::Local()).phase < OfferCalendar::STARTER ||
      !kSuperSale.MayBegin(DateTimeManager::Now()))
    return;
  Settings::SetInt("key_bought_sale", 0);
  // The order matters. GetBestSuperSale builds the id from kSuperSaleNow, so the step is copied
  // first, and UpSuperSale moves the ring only once the id is stored.
  Settings::SetInt(kSuperSaleNow, Settings::GetInt(kSuperSaleStep, 1));
  kSuperSale.Begin(GetBestSuperSale());
  UpSuperSale();
}
void PlayerOffers::DisActiveSaleByServer() {
  if (kSuperSale.IsOver()) kSuperSale.End();
}
void PlayerOffers::DisActiveSaleByServerImmediate() { kSuperSale.End(); }
DateTime PlayerOffers::GetStartTimeSaleServer() const { return kSuperSale.Start(); }
std::string PlayerOffers::GetSuperSaleCooldownTime() {
  const std::string left = kSuperSale.Countdown();
  // Asking for the countdown also ends a sale that is over, so a screen that polls this text
  // clears the settings itself.
  if (left.empty()) DisActiveSaleByServer();
  return left;
}
bool PlayerOffers::IsCheckSaleServer() const { return Settings::GetInt(kSuperSale.isOn) == 1; }
std::string PlayerOffers::GetProductIdSaleServer() const { return Settings::GetText(kSuperSale.id); }

std::string PlayerOffers::GetBestSuperSale() const {
  // Tiers up to 2 give 3, tier 3 gives 2 and higher tiers give 1. A player of tier 3 with 4 stored
  // as the present step gets supersale2_4.
  const int tier = Whole(this).GetUserTierId(), step = tier <= 2 ? 3 : tier == 3 ? 2 : 1;
  const std::string id = "supersale" + std::to_string(step) + "_" + std::to_string(Settings::GetInt(kSuperSaleNow, 1));
  Log::Debug("superSaleID " + id);
  return id;
}

void PlayerOffers::UpSuperSale() {
  constexpr std::array kRing{1, 4, 2, 3};
  const auto at = std::ranges::find(kRing, Settings::GetInt(kSuperSaleStep, 1));
  // After 3 the ring goes back to 1, and so does a stored number that is not in the ring. The test
  // for the last element keeps at[1] inside the array.
  Settings::SetInt(kSuperSaleStep, at == kRing.end() || at + 1 == kRing.end() ? 1 : at[1]);
}
// The present step is left alone, so the id differs from the stored one only if the player's tier
// has changed since.
void PlayerOffers::UpdateBestSuperSale() { Settings::SetText(kSuperSale.id, GetBestSuperSale()); }

void PlayerOffers::ActiveEventSaleByServer(const std::string&) {
  // The argument is ignored. The stored id is just "on" or "none", taken from the key_event_sale
  // setting.
  if (Whole(this).GetLevelPass() >= 20 && kEventSale.MayBegin(Clock::Local())) kEventSale.Begin(GetEventSuperSale());
}
std::string PlayerOffers::GetEventSuperSale() const { return Settings::GetInt("key_event_sale") == 1 ? "on" : "none"; }
void PlayerOffers::DisActiveEventSaleByServer() {
  if (kEventSale.IsOver()) DisActiveEventSaleByServerImmediate();
}
void PlayerOffers::DisActiveEventSaleByServerImmediate() {
  Log::Debug("DisActiveSaleByServerImmediate");
  kEventSale.End();
}
DateTime PlayerOffers::GetStartTimeEventSaleServer() const { return kEventSale.Start(); }
std::string PlayerOffers::GetSuperEventSaleCooldownTime() {
  const std::string left = kEventSale.Countdown();
  if (left.empty()) DisActiveEventSaleByServer();
  return left;
}
bool PlayerOffers::IsCheckEventSaleServer() const { return Settings::GetInt(kEventSale.isOn) == 1; }

void PlayerOffers::ActiveBlackFriday() {
  if (Whole(this).GetLevelPass() < 30) return;
  // A start that is already stored is kept, so repeated calls do not lengthen the two days.
  if (!kBlackFriday.IsRunning()) {
    Settings::SetInt(kBlackFriday.isOn, 1);
    Settings::SetText(kBlackFriday.start, Clock::Local().Text());
  }
  Log::Debug("ActiveBlackFriday, start time " + Settings::GetText(kBlackFriday.start));
}
void PlayerOffers::DisActiveBlackFriday() {
  if (kBlackFriday.IsOver()) DisActiveBlackFridayImmediate();
}
void PlayerOffers::DisActiveBlackFridayImmediate() {
  Log::Debug("DisActiveBlackFridayImmediate");
  kBlackFriday.End();
}
DateTime PlayerOffers::GetStartTimeBlackFriday() const { return kBlackFriday.Start(); }
std::string PlayerOffers::GetBlackFridayCooldownTime() {
  const std::string left = kBlackFriday.Countdown();
  // Clears the sale on the way if its two days are over, as the other two countdowns do.
  if (left.empty()) DisActiveBlackFriday();
  return left;
}
bool PlayerOffers::IsOnBlackFridayServer() const { return Settings::GetInt(kBlackFriday.isOn) == 1; }

// One machine of each kind is on sale for a day, and none on the next.

void PlayerOffers::LoadMachineSale() {
  if (Whole(this).GetLevelPass() < 30) return;
  const DateTime now = DateTimeManager::Now();
  const bool isFirst = smT.empty();
  m_MachineSaleDateTime = SavedDate(smT);
  // Only the start is saved; both limits follow from it. A sale begun on Monday at noon ends on
  // Tuesday at noon, and new machines are drawn after Wednesday noon.
  m_MachineSaleDateTimeEnd = m_MachineSaleDateTime.AddDays(1);
  m_MachineSaleDateTimeReset = m_MachineSaleDateTime.AddDays(2);
  if (isFirst || now > m_MachineSaleDateTimeReset) {
    InitNewMachineSale();
  } else if (now > m_MachineSaleDateTimeEnd) {
    TurnOffMachineSale();
  }
  // Comes last because the lookup uses the ids that the branches above may have changed.
  UpdateMachineSalePackage();
}

void PlayerOffers::InitNewMachineSale() {
  const auto draw = [this](int& id, PartType type) {
    // Leaves out the machine that was on sale before, so it does not come twice in a row, and
    // those already at rank SS. The id is a reference, so the draw writes straight into the field
    // passed in.
    std::vector<int> excepts{id};
    for (const auto& part : *Whole(this).GetAllMachinePart(type))
      if (part->rank == level_rank_SS) excepts.push_back(part->id);
    id = Catalogue().GetRandomSale(type, excepts);
  };
  draw(smM, PartType::MAIN);
  draw(smS, PartType::SUB);
  draw(smC, PartType::COREPOWER);
  AcceptNewMachineSaleTime();
}

void PlayerOffers::AcceptNewMachineSaleTime() {
  m_MachineSaleDateTime = DateTimeManager::Now();
  m_MachineSaleDateTimeEnd = m_MachineSaleDateTime.AddDays(1);
  m_MachineSaleDateTimeReset = m_MachineSaleDateTime.AddDays(2);
  // The text is what LoadMachineSale reads next time; an empty one there means that no sale was
  // ever drawn.
  smT = m_MachineSaleDateTime.Text();
}

void PlayerOffers::UpdateMachineSaleTime() {
  if (Whole(this).GetLevelPass() < 30 || ivs != 1) return;
  const DateTime now = DateTimeManager::Now();
  if (now > m_MachineSaleDateTimeReset) {
    InitNewMachineSale();
  } else if (now > m_MachineSaleDateTimeEnd && IsInMachineSaleTime()) {
    TurnOffMachineSale();
  } else {
    // Neither limit was passed, so the packages already looked up remain valid.
    return;
  }
  UpdateMachineSalePackage();
}

void PlayerOffers::UpdateMachineSalePackage() {
  // The order main ship, sub ship, power core is relied on by the indices in IsMachineSale.
  m_MachineSalePackages = {Catalogue().GetMainShipSalePackage(smM), Catalogue().GetSubShipSalePackage(smS),
                           Catalogue().GetCorePowerSalePackage(smC)};
}

std::string PlayerOffers::GetRemainingMachineSaleTime() const {
  return Utilss::GetTimeStringFromSecond(m_MachineSaleDateTime.AddDays(1) - DateTimeManager::Now());
}

bool PlayerOffers::IsMachineSale(int id, PartType type) const {
  // The id alone is not enough: a machine counts as on sale only if the catalogue also gave a
  // package for it.
  switch (type) {
    case PartType::MAIN: return m_MachineSalePackages[0] && id == smM;
    case PartType::SUB: return m_MachineSalePackages[1] && id == smS;
    case PartType::COREPOWER: return m_MachineSalePackages[2] && id == smC;
    default: return false;
  }
}
bool PlayerOffers::IsMainShipSale(int id) const { return IsMachineSale(id, PartType::MAIN); }
bool PlayerOffers::IsSubShipSale(int id) const { return IsMachineSale(id, PartType::SUB); }
bool PlayerOffers::IsCorePowerSale(int id) const { return IsMachineSale(id, PartType::COREPOWER); }

// The monthly packs.

void PlayerOffers::InitEventSale() {
  if (Whole(this).m_eventsale_month.GetCurrentValue() > 0) ResetEventSale_Month();
  // Removing the listener first keeps a second call from registering it twice, which would run the
  // reset twice for one event.
  EventManager::StopListening("reset_eventsale_month", &Whole(this), &PlayerProfile::ResetEventSale_Month);
  EventManager::StartListening("reset_eventsale_month", &Whole(this), &PlayerProfile::ResetEventSale_Month);
}

void PlayerOffers::ResetEventSale_Month() {
  Whole(this).m_eventsale_month.Reset();
  // Goes through the packs of all months, so a pack can be bought again when its month returns.
  for (const auto& [month, packs] : Catalogue().m_MonthlyPackages)
    for (const auto& pack : packs) Settings::SetInt("eventsale_isbought_" + std::to_string(pack->packID), 0);
}

// The investment pack: rewards for levels to come.

void PlayerOffers::LoadInvestOffer() {
  // The states of ivs are 0 not offered, 1 on offer, 2 bought and 3 finished. The saved date is
  // read before OfferInvestPack, which may replace it with the present time; the expiry test then
  // sees the right one. A bought pack does not expire here.
  if (!sIVbd.empty()) m_InvestPackBuyTime = SavedDate(sIVbd);
  OfferInvestPack();
  if (ivs == 1 && DateTimeManager::Now() - m_InvestPackBuyTime >= kInvestOffer) ivs = 3;
}

void PlayerOffers::OfferInvestPack() {
  const int level = Whole(this).GetLevelPass();
  // Both ends count, so levels 31 and 49 are offered the pack. Only state 0 qualifies, so an offer
  // that has lapsed does not come back.
  if (level >= 31 && level <= 49 && ivs == 0) ActiveInvestPackToBuy();
}

void PlayerOffers::ActiveInvestPackToBuy() {
  ivs = 1;
  m_InvestPackBuyTime = DateTimeManager::Now();
  sIVbd = m_InvestPackBuyTime.Text();
}
void PlayerOffers::BuyInvestPack() {
  // One character for each reward, '0' until it is claimed. With four rewards the text starts as
  // 0000, and claiming id 1 makes it 0100.
  sIV.assign(Catalogue().GetInvestPackage().size(), '0');
  ivs = 2;
}
void PlayerOffers::ClaimInvestPack(int id) {
  // Before the purchase the text is normally empty, so any id is turned away here.
  if (id < 0 || id >= int(sIV.size())) return;
  sIV[size_t(id)] = '1';
  // Claiming the last reward finishes the pack. From then on IsClaimedInvestPack, which requires
  // state 2, answers false for every id.
  if (sIV.find('0') == std::string::npos) ivs = 3;
}
bool PlayerOffers::IsClaimedInvestPack(int id) const {
  return ivs == 2 && id >= 0 && id < int(sIV.size()) && sIV[size_t(id)] == '1';
}
// Judged by length, not by ivs, so it stays true after the last claim. A change in the number of
// rewards in the catalogue makes older texts stop matching.
bool PlayerOffers::IsActiveInvestPack() const { return sIV.size() == Catalogue().GetInvestPackage().size(); }
std::string PlayerOffers::GetRemainingInvestBuyTime() const {
  // Held at zero, so an offer past its 15 days does not show a negative time.
  return Utilss::GetTimeStringFromSecond(std::max(kInvestOffer - (DateTimeManager::Now() - m_InvestPackBuyTime), 0.0));
}

// The stock of machine pieces.

DateTime PlayerOffers::GetDateTimeSellPieceDevice() {
  constexpr const char* kKey = "TimeSellPieceDevice";
  // The first call writes the present time, so the period starts when someone first asks for it.
  if (Settings::GetText(kKey).empty()) SetDateTimeSellPieceDevice(Clock::Local());
  return SettingsDate(kKey);
}
void PlayerOffers::SetDateTimeSellPieceDevice(DateTime now) { Settings::SetText("TimeSellPieceDevice", now.Text()); }

// What an event sells once.

void PlayerOffers::AddBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) {
  // The name of the event is the key, so renaming an enumerator loses what was bought under it. A
  // repeated id is harmless, since the check only asks whether there is at least one.
  boughtEventPackages[EnumName(event)].push_back(id);
}
bool PlayerOffers::IsBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) const {
  // Uses find because the index operator would add an entry and is not allowed in a const method.
  const auto found = boughtEventPackages.find(EnumName(event));
  return found != boughtEventPackages.end() && std::ranges::count(found->second, id) > 0;
}
void PlayerOffers::ClearBoughtOnetimeEventItem(GAME_EVENT_TYPE event) { boughtEventPackages[EnumName(event)].clear(); }

// Ladders of rewards for watched videos.

void PlayerOffers::InitGoldAdsPackage() {
  // Without a package there is nothing to load into, so a fresh one is built. Otherwise the saved
  // one is read, and the catalogue only fills in if it is too short.
  if (!ga) return ResetGoldAdsPackage();
  LoadAdsPackage(*ga, Catalogue().GetGoldAdsSalePackages(Whole(this).GetLevelPass()));
}
void PlayerOffers::ResetGoldAdsPackage() {
  // The entries are chosen by the level at this moment. A player who rises later keeps them until
  // the next reset.
  ga = NewAdsPackage("Gold", "GA", Catalogue().GetGoldAdsSalePackages(Whole(this).GetLevelPass()));
}
void PlayerOffers::InitFoodAdsPackage() {
  if (!fa) return ResetFoodAdsPackage();
  LoadAdsPackage(*fa, Catalogue().GetGoldenTicketAdsPackage(Whole(this).GetLevelPass()));
}
void PlayerOffers::ResetFoodAdsPackage() {
  // This ladder is filled from the golden ticket entries of the catalogue, again by level.
  fa = NewAdsPackage("Food", "FA", Catalogue().GetGoldenTicketAdsPackage(Whole(this).GetLevelPass()));
}
void PlayerOffers::InitGadiumAdsPackage() {
  if (!sa) return ResetGadiumAdsPackage();
  // Unlike the other two ladders, this one does not depend on the level.
  LoadAdsPackage(*sa, Catalogue().GetGadiumAdsSalePackages());
}
void PlayerOffers::ResetGadiumAdsPackage() {
  sa = NewAdsPackage("Gadium", "SA", Catalogue().GetGadiumAdsSalePackages());
}
