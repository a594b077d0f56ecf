// How a record that was read becomes a working one: repairs, old forms, and everything that is derived from it.

#include <charconv>
#include <cmath>
#include <sstream>

#include "core/ToInt.h"
#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/SavedDate.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"

namespace {

bool ReadNumber(std::string text, double& number) {
  std::ranges::replace(text, ',', '.'); // saves of some languages
  const char* end = text.data() + text.size();
  double value = 0;
  const auto [at, error] = std::from_chars(text.data(), end, value);
  if (error != std::errc() || at != end || !std::isfinite(value)) return false;
  number = value;
  return true;
}

// Seconds, which spoil the record when they can't be read.
double SecondsOf(const std::string& text) {
  double seconds = 0;
  if (!ReadNumber(text, seconds)) throw std::runtime_error("no time: " + text);
  return std::max(seconds, 0.0);
}

// A count that is kept beside what it counts.
void ReadCount(std::string& text, double& count) {
  if (ReadNumber(text, count)) return;
  text = "0";
  count = 0;
}

}

DateTime SavedDate(std::string& text, int mostDaysAhead) {
  const DateTime now = DateTimeManager::Now();
  DateTime date = now;
  if (!DateTime::Parse(text, date) && !text.empty()) Log::Warn("A saved date can't be read and becomes now: " + text);
  date = std::min(date, now.AddDays(mostDaysAhead));
  text = date.Text();
  return date;
}

bool PlayerProfile::LoadLocalProfile() {
  using P = PlayerProfile;
  if (!Guarded("The saved record", [this] { Rebuild(); })) return false;
  // From here on a failure costs one feature until the next start, not the record.
  for (const auto step : {&P::LoadVipBenefits,
                          &P::LoadOnlineGoals,
                          &P::LoadQuests,
                          &P::CheckPackSale,
                          &P::LoadShop,
                          &P::CheckLanguage,
                          &P::UpdateRemainingSecondToReset,
                          &P::UpdateUpgradeDiscountPer,
                          &P::CheckDailyResetFeature,
                          &P::LoadInvestOffer,
                          &P::LoadSeason,
                          &P::SetGoldUserProperty,
                          &P::SetGemUserProperty,
                          &P::SetGoldenTicketUserProperty,
                          &P::UpdateUserTier,
                          &P::InitEvent7Day,
                          &P::InitEventSale,
                          &P::LoadMachineSale,
                          &P::InitGoldAdsPackage,
                          &P::LoadAdsQuest})
    Guarded("The saved record", [this, step] { (this->*step)(); });
  ClearSelects(false);
  return true;
}

void PlayerProfile::Rebuild() {
  GameData& data = GameManager::GameData();
  ClampNumbers();
  RepairLists();
  m_ATTDelay = 0;
  CheckAlienMode();
  LoadTotalPlayTime();
  LoadTimers();
  VerifyMachine();
  LoadDeviceItem();
  LoadEquippedDeviceItems();
  m_CurrentOnlineTime = SecondsOf(m_sCurrentOnlineTime);
  if (!LoadStars()) throw std::runtime_error("a level's stars are damaged");
  UpdateGold();
  m_MainQuestLevel = std::max(m_MainQuestLevel, m_IndexLevelPass);
  LoadDuelRecord();
  LoadDates();

  for (const auto& skill : m_Skills) {
    skill->InitSkillInfo();
    skill->UpdateValue();
  }
  MoveSkillsToCards();
  for (const auto& card : m_Cards) {
    card->InitCardInfo();
    card->UpdateValue();
  }
  LoadSelectedModes();
  ClearUsingPreBooster();
  UpdateChallengeBosses();
  UpdateSpinLevel();
  if (ckV == 99 && version == 0 && (gotDVQ == 0 || gotDVQ == 1)) {
    ckV = 0;
    m_ClaimedVip.clear();
    gotDVQ = 2;
  }
  version = m_CurrentVersion;

  UpdateBoughtInstanceUnlockPack();
  if (_SpecialOfferTimeBegin.empty()) _SpecialOfferTimeBegin = Clock::Local().Text();
  m_RefundGem = 0;
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *Parts(type)) {
      part->Init();
      if (part->isOwn == 1) m_RefundGem += data.GetPernamentSelectPrice(part->id, type);
    }
  InitEventItem();
  InitWeeklyEventItem();
  InitAlienLevel();
  UpdateTotalStar();
  UpdateMainShipIDs();
  UpdateSubShipIDs();
  UpdateCorePowerIDs();
  UnlockMainShip(1); // nobody is without a ship
  UnlockSubShip(1);
  UnlockCorePower(1);
  UpdateVipPoint();
  UpdateMaxCarriableSuperBooster();
  data.UpdateIAPPackageState();
  m_UsingSuperPreBooster = {{SuperPreBoosterType::SUPER_SHIELD, 0}, {SuperPreBoosterType::SUPER_BOOM, 0}};
  CheckUnlockSnowPowerCard();
  ClearTempSuperBooster();
  if (m_IndexLevelPass <= 49) msc = 1;
  m_SelectedLostRingBoss = std::min(GetPassedLostRingBoss() + 1, 5);
}

void PlayerProfile::LoadVipBenefits() {
  if (m_VipRank > 0) m_FreeSpinRefill.SetupRefillTime(900);
  if (m_VipRank < 2) return;
  if (m_VipRank <= 6) m_MaxCarriableSuperShield = 2;
  m_ThreshLGPoint = 3;
}

void PlayerProfile::LoadQuests() {
  ProfileManager& service = *ProfileManager::Instance();
  if (m_sLastTimeAcceptDailyQuest == "-1")
    service.DailyQuestManager()->CreateNewQuestList();
  else
    service.DailyQuestManager()->JudgeDailyQuest();
  if (gT == 1)
    service.RookieQuestManager()->LoadRookieQuest(rookieQuests);
  else
    service.RookieQuestManager()->Clear();
  if (gT == 0)
    service.MainQuestManager()->LoadMainQuest(m_MainQuests);
  else
    service.MainQuestManager()->Clear();
}

void PlayerProfile::LoadShop() {
  if (m_IsDoubleFirstGem) ReloadDoubleGem();
  ProfileManager::Instance()->LoadDeviePieceToSell();
  GameManager::GameData().UpdateDailyGiftContent();
}

void PlayerProfile::LoadInvestOffer() {
  constexpr double kOpen = 15 * 86400;
  if (!sIVbd.empty()) m_InvestPackBuyTime = SavedDate(sIVbd);
  if (m_IndexLevelPass >= 31 && m_IndexLevelPass <= 49 && ivs == 0) ActiveInvestPackToBuy();
  if (ivs == 1 && DateTimeManager::Now() - m_InvestPackBuyTime >= kOpen) ivs = 3;
}

void PlayerProfile::LoadSeason() {
  GameManager::GameData().RecalculateIAPPackage(m_IndexLevelPass);
  GameEventManager::Instance()->SetupEvent();
}

void PlayerProfile::LoadDuelRecord() {
  ReadCount(m_pvp_lose_string, m_pvp_lose);
  ReadCount(m_pvp_win_string, m_pvp_win);
  ReadCount(m_win_rate_string, m_win_rate);
}

void PlayerProfile::LoadDates() {
  m_CurrentCountingOnlineDate = SavedDate(m_sCurrentCountingOnlineDate);
  m_DailyGiftTime = SavedDate(m_sDailyGiftTime);
  m_CoopPlayTimeReset = SavedDate(m_sDailyCoopPlayTime);
  if (m_sLastTimeAcceptDailyQuest != "-1") m_LastTimeAcceptDailyQuest = SavedDate(m_sLastTimeAcceptDailyQuest);
  if (!m_sPremiumSub1ExpiryDateTime.empty())
    m_PremiumSub1ExpiryDateTime = SavedDate(m_sPremiumSub1ExpiryDateTime, kSubscriptionDays);
}

// Early saves have skills 7 to 12, which are cards now.
void PlayerProfile::MoveSkillsToCards() {
  const auto isCard = [](const auto& skill) { return skill->id >= 7 && skill->id <= 12; };
  for (const auto& skill : m_Skills)
    for (int level = 1; isCard(skill) && level <= std::min(skill->level, 3); ++level)
      UnlockCard(skill->id - 6, level, false);
  std::erase_if(m_Skills, isCard);
}

void PlayerProfile::LoadSelectedModes() {
  m_SelectedGameModeList.clear();
  for (int level = 1; level <= LevelMax; ++level)
    m_SelectedGameModeList.push_back(static_cast<GameMode>(GetHighestModeByLevel(level)));
}

void PlayerProfile::LoadTotalPlayTime() { m_TotalPlayTime = SecondsOf(m_sTotalPlayTime); }

bool PlayerProfile::LoadStars() {
  m_LevelStars.clear();
  for (const std::string& text : m_StarByLevelStrings)
    if (!m_LevelStars.emplace_back().Parse(text)) return false;
  return true;
}

void PlayerProfile::LoadDeviceItem() {
  ownedDeviceItems.clear();
  for (const DeviceUserData& owned : ownedDIs) {
    ownedDeviceItems.push_back(std::make_shared<DeviceItem>());
    ownedDeviceItems.back()->Init(owned.id, GameManager::GameData().GetDeviceItemDataByID(owned.id2));
    nextDI = std::max(nextDI, ToInt(owned.id + 1.0));
  }
}

void PlayerProfile::LoadEquippedDeviceItems() {
  const auto load = [this](std::vector<int>& slots, size_t count, DeviceItemList& equipped) {
    slots.resize(count, -1);
    equipped.clear();
    for (const int id : slots) equipped.push_back(GetOwnedDeviceItemByID(id));
  };
  load(qMs, 3, m_Equipped[0]);
  load(qSs, 2, m_Equipped[1]);
  load(qCs, 2, m_Equipped[2]);
}

void PlayerProfile::VerifyMachine() {
  constexpr std::array kLadder{level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L};
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER, PartType::DRONE})
    for (const auto& part : *Parts(type)) {
      part->partType = type;
      part->level = std::max(part->level, 0);
      part->piece = std::max(part->piece, 0);
      if (!std::ranges::count(kLadder, part->rank)) part->rank = level_rank_SS;
    }
}

void PlayerProfile::InitWeeklyEventItem() {
  constexpr size_t kOffers = 12;
  m_WEV.clear();
  for (const auto& [event, total] : wev)
    m_WEV[std::stoi(event)] = BigNumber::ParseFromCharacterFormat(total).value_or(0);
  m_WEV[1];

  m_WEV_BS.clear();
  for (const auto& [event, marks] : wev_bs) {
    std::istringstream all(marks);
    for (std::string mark; std::getline(all, mark, ',');) m_WEV_BS[std::stoi(event)].push_back(std::stoi(mark) == 1);
  }
  m_WEV_BS[1].resize(kOffers);

  // Weeks have no year: what an earlier one left would count as this year's.
  const std::string week = GetWeekOfYearString();
  const auto total = [&week](const std::map<std::string, std::string>& totals, int start) {
    const auto found = totals.find(week);
    return BigNumber::ParseFromCharacterFormat(found == totals.end() ? "" : found->second).value_or(start);
  };
  m_WEV_ONCE = {{week, total(wev_once, 0)}};
  m_Tyu = {{week, total(devt, kSecondWeeklyTotalStart)}};
  const auto claimed = wev_once_status.find(week);
  m_WEV_ONCE_CLAIM_STATUS = {{week, claimed == wev_once_status.end() ? "False" : claimed->second}};
}

// What the game can hold: a save is outside data.
void PlayerProfile::ClampNumbers() {
  for (int* count : {&m_Diamond,
                     &m_GoldenTicket,
                     &m_OffsetStar,
                     &m_TotalStorageNormalBox,
                     &m_TotalStorageEpicBox,
                     &legendBoxKey,
                     &legendBox,
                     &duelTicket,
                     &btk,
                     &m_RemainingSpinTime,
                     &totalSpinedTime,
                     &m_DailyBoughtBox,
                     &m_DailyBoughtSpin,
                     &m_ReviveFreeTime,
                     &m_FreeArenaTime,
                     &gWW,
                     &totalCT,
                     &mn,
                     &m_TotalDestroyedEnemy,
                     &m_TotalKilledBoss,
                     &m_TotalPlayedGame,
                     &m_TotalWonPvPGame,
                     &wonArenaGame,
                     &m_TotalDestroyedEnemyEndlessMode,
                     &m_EndlessHighestScores,
                     &m_DarkRiseLevelPassed,
                     &m_pvp_point,
                     &m_MainQuestLevel,
                     &m_MainQuestExperience,
                     &m_TotalMQCollectedTicket,
                     &m_VipPoint,
                     &m_LoyaltyPoint,
                     &pc,
                     &spc})
    *count = std::max(*count, 0);
  ncs = std::max(ncs, kEnergyStoneOffset);
  brc = std::max(brc, kIonOneOffset);
  jdi = std::max(jdi, kDeviceBoxOffset);
  ecm = std::max(ecm, kCoopTicketOffset);
  m_IndexLevelPass = std::clamp(m_IndexLevelPass, 0, LevelMax);
  m_SelectedLevel = std::clamp(m_SelectedLevel, 1, LevelMax);
  m_IndexLevelAlienPass = std::clamp(m_IndexLevelAlienPass, -1, 14);
  m_SelectedLevelAlien = std::clamp(m_SelectedLevelAlien, 0, 14);
  m_EndlessLevel = std::clamp(m_EndlessLevel, 1, 1000);
  m_pvp_level = std::clamp(m_pvp_level, 1, int(pvpLevelList.size()));
  m_VipRank = std::clamp(m_VipRank, 0, 10);
  m_DailyGiftIndex = std::clamp(m_DailyGiftIndex, 0, 27);
  m_CurrentDailyGift = std::clamp(m_CurrentDailyGift, 0, 28);
  if (sGold != "-1" && !BigNumber::ParseFromCharacterFormat(sGold)) throw std::runtime_error("no gold: " + sGold);
}

void PlayerProfile::RepairLists() {
  constexpr size_t kParts = 3;
  m_PreBoosters.resize(4, 1);
  m_SuperPreBooster.resize(2, 1);
  m_CurrentUsingParts.resize(kParts, 1);
  m_PernamentUsingParts.resize(kParts, 1);
  m_StarByLevelStrings.resize(LevelMax, LevelStars().ToString());
  m_Achievements.resize(m_TotalAchievement, 1); // those that came later begin one level higher
  m_CompletedAchievements.resize(m_TotalAchievement, 0);
  m_ChallengedBosses.resize(size_t(GetMaxChallengeBoss()));
  noelBossKilledTimes.resize(8);
  xRDB.resize(5);
  for (std::vector<int>* counts : {&m_PreBoosters, &m_SuperPreBooster, &noelBossKilledTimes, &xRDB, &m_Achievements})
    for (int& count : *counts) count = std::max(count, 0);
}
