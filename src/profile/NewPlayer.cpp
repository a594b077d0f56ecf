// How a player begins.

#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"

// Fills the profile in layers: plain values and dates, then machines and their lists, then sales
// and quests, and last the settings and analytics.
void PlayerProfile::CreateNewPlayer() {
  GameData& data = Catalogue();
  ProfileManager& service = *ProfileManager::Instance();
  MakeTimers();
  SetFirstValues();
  SetFirstDates();

  UnlockMainShip(1);
  UnlockCorePower(1);
  UnlockSubShip(1);
  Repair();
  // Each of the LevelMax entries starts at NORMAL; assign also drops whatever the list held
  // before.
  m_SelectedGameModeList.assign(LevelMax, GameMode::NORMAL);
  m_Achievements.assign(m_TotalAchievement, 0);
  LoadStars();
  // With no saved slots this makes 3, 2 and 2 empty ones. EquipDeviceItem refuses a slot beyond
  // the saved list, so the lists need their full length before anything can be equipped.
  LoadEquippedDeviceItems();
  ClearUsingPreBooster();
  m_UsingSuperPreBooster = {{SuperPreBoosterType::SUPER_SHIELD, 0}, {SuperPreBoosterType::SUPER_BOOM, 0}};
  ClearTempSuperBooster();
  UnlockChallengeBoss(1);
  InitEventItem();
  Seasons().InitWeeklyEventItem();
  InitAlienLevel();
  UpdateRemainingSecondToReset();

  data.UpdateIAPPackageState();
  UpdateMaxCarriableSuperBooster();
  LoadOnlineGoals();
  CheckPackSale();
  InitEventSale();
  InitGoldAdsPackage();
  InitAdsQuest();
  service.DailyQuestManager()->CreateNewQuestList();
  service.RookieQuestManager()->LoadRookieQuest(rookieQuests);
  service.MainQuestManager()->Clear(); // of the player before
  // A pack still in the settings stays on sale; a slot with none, or with a pack whose amount is
  // 0, gets a new one.
  service.LoadDeviePieceToSell();

  CheckLanguage();
  Settings::SetInt(GameData::key_first_check_fb_new_version, 1);
  // These marks stand in the settings and not in the profile, so 0 is written over whatever an
  // earlier player on the device left.
  for (const char* helper :
       {GameData::key_tiny_ship_helper, GameData::key_power_core_helper, GameData::key_part_item_helper})
    Settings::SetInt(helper, 0);
  GameEventManager::Instance()->SetupEvent();
  Settings::SetInt("key_first_check_total_date", 1);
  UpdateUserTier();
  InitEvent7Day();
  const int version = Utilss::GetVersionCode();
  // A version code of 0 or less counts as unknown, and the profile's own version number is
  // reported instead.
  AnalyticsManager::SetFirstInstallVersionToUserProperty(version > 0 ? version : m_CurrentVersion);
}

// What the constructor leaves open.
void PlayerProfile::SetFirstValues() {
  IsNewPlayer = IsCheckLevelAC = IsCheckFixBoughtLastUpdate = isClH = true;
  version = m_CurrentVersion;
  m_Gold = 5000;
  // The balance is held as a number and as text; both must say the same before UpdateGold runs.
  sGold = "5000";
  UpdateGold();
  m_OnceMainWeaponLevel = m_OnceSubShipLevel = m_OnceShieldLevel = 1;
  m_ReviveFreeTime = m_MainQuestLevel = gT = gotDVQ = msc = 1;
}

void PlayerProfile::SetFirstDates() {
  // The clock is read once, so that the dates and texts below agree with each other.
  const DateTime now = DateTimeManager::Now();
  m_DailyGiftTime = m_CoopPlayTimeReset = now.AddDays(-1); // both are due at once
  m_sDailyGiftTime = m_sDailyCoopPlayTime = m_DailyGiftTime.Text();
  m_LastPlayedDay = m_CurrentCountingOnlineDate = now;
  m_sLastPlayedDay = m_sCurrentCountingOnlineDate = m_sDoubleFirstGemBegin = _SpecialOfferTimeBegin = now.Text();
  Seasons().m_AlienWeekDataCurrent = PlayerSeasons::GetWeekMark();
}

void PlayerProfile::InitEventItem() {
  ReconfigEventItem();
  // The bare subscript adds an entry with a default value where the key is missing and leaves an
  // existing one as it is.
  for (const char* event : {"CHRISMAS", "HALLOWEEN", "LOST_RING", "DARK_RISE"}) boughtEventPackages[event];
  for (const GAME_EVENT_TYPE event :
       {GAME_EVENT_TYPE::LOST_RING, GAME_EVENT_TYPE::COOP, GAME_EVENT_TYPE::CHRISMAS, GAME_EVENT_TYPE::DARK_RISE})
    AddEventItem(event, 0);
}

// Once on a device the texts follow its language.
void PlayerProfile::CheckLanguage() {
  constexpr const char* kChecked = "key_first_check_language";
  if (Settings::GetInt(kChecked) != 0) return;
  const LanguageInfo* language = Catalogue().GetLanguageInfo(App::Language());
  // The mark is not set for a language without an entry, so the next call tries again.
  if (!language) return;
  Catalogue().LoadGameText(language->languageID);
  Settings::SetInt(kChecked, 1);
}
