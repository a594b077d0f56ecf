// How a record that was read becomes a working one: repairs, old forms, and everything that is derived from it.

#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "events/GameEventManager.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "profile/SavedTexts.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"

// Loads in two stages. Rebuild must succeed as a whole: when it fails, the answer is false and
// none of the steps below has run.
bool PlayerProfile::LoadLocalProfile() {
  using P = PlayerProfile;
  using Step = void (P::*)();
  if (!Guarded("The saved record", [this] { Rebuild(); })) return false;
  // From here on a failure costs one feature until the next start, not the record.
  const Step kSteps[] = {&P::ExecuteVipPermanentBenefit,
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
                         &P::LoadAdsQuest};
  // Each step has a guard of its own and its result is ignored, so one failing step doesn't stop
  // those after it. They run in the order of the table.
  for (const Step step : kSteps) Guarded("The saved record", [this, step] { (this->*step)(); });
  ClearSelects(false);
  return true;
}

// The qualified names pick the Repair of each part of the profile; a bare Repair() would call this
// method again without end.
void PlayerProfile::Repair() {
  PlayerWallet::Repair();
  PlayerMachines::Repair();
  PlayerDevices::Repair();
  PlayerProgress::Repair();
  PlayerDuels::Repair();
  PlayerQuests::Repair();
  PlayerTimers::Repair();
  PlayerVip::Repair();
}

// Repairs the record first, then turns saved texts into live values, then works out what depends
// on them. The steps rely on that order, and an exception from one of them fails the whole load.
void PlayerProfile::Rebuild() {
  GameData& data = Catalogue();
  Repair();
  m_ATTDelay = 0;
  CheckAlienMode();
  LoadTotalPlayTime();
  // When the record is the newer side, its timers are written out first, so that LoadTimers reads
  // those back and not older ones.
  if (m_IsNewerThanSettings) SaveTimers();
  LoadTimers();
  VerifyMachine();
  LoadDeviceItem();
  LoadEquippedDeviceItems();
  LoadOnlineTime();
  // Damaged stars end the load here, before anything further is derived from them.
  if (!LoadStars()) throw std::runtime_error("a level's stars are damaged");
  UpdateGold();
  // The quest level can't lag behind the levels passed: 12 with 30 levels passed becomes 30.
  m_MainQuestLevel = std::max(m_MainQuestLevel, m_IndexLevelPass);
  LoadDuelRecord();
  LoadDates();

  for (const auto& skill : m_Skills) {
    skill->InitSkillInfo();
    skill->UpdateValue();
  }
  // Stands between the two loops on purpose: the skills are worked out before they are moved, and
  // cards that come from the move still get their values below.
  MoveSkillsToCards();
  for (const auto& card : m_Cards) {
    card->InitCardInfo();
    card->UpdateValue();
  }
  LoadSelectedModes();
  ClearUsingPreBooster();
  UpdateChallengeBosses();
  UpdateSpinLevel();
  // Happens once for a record: gotDVQ becomes 2, which this test no longer accepts. It reads the
  // version the record came with, so version may only be overwritten after it.
  if (ckV == 99 && version == 0 && (gotDVQ == 0 || gotDVQ == 1)) {
    ckV = 0;
    m_ClaimedVip.clear();
    gotDVQ = 2;
  }
  version = m_CurrentVersion;

  // May raise a machine to rank S, so it comes before the Init calls below, which derive the level
  // cap and the piece target from the rank.
  UpdateBoughtInstanceUnlockPack();
  if (_SpecialOfferTimeBegin.empty()) _SpecialOfferTimeBegin = Clock::Local().Text();
  // Counted anew from 0 on each load: the prices of the machines with isOwn 1. RefundOwnedMachine
  // pays that sum out and clears it.
  m_RefundGem = 0;
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *Parts(type)) {
      part->Init();
      if (part->isOwn == 1) m_RefundGem += data.GetPernamentSelectPrice(part->id, type);
    }
  InitEventItem();
  Seasons().InitWeeklyEventItem();
  InitAlienLevel();
  UpdateTotalStar();
  // The id lists must be built before the unlocks below. Unlock asks them whether a machine is
  // owned; with an empty list, a first ship at level 30 would look locked and be set back to level
  // 1.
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
  // The boss after the last one passed, at most the fifth: 2 passed selects 3, and 5 passed stays
  // at 5.
  m_SelectedLostRingBoss = std::min(GetPassedLostRingBoss() + 1, 5);
}

// A date of "-1" means that no daily quest was accepted yet, so a new list is made instead of
// judging the old one. At most one of the rookie and main quest lines is loaded and the other is
// cleared; a gT other than 0 or 1 clears both.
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
  Catalogue().UpdateDailyGiftContent();
}

void PlayerProfile::LoadSeason() {
  Catalogue().RecalculateIAPPackage(m_IndexLevelPass);
  GameEventManager::Instance()->SetupEvent();
}

void PlayerProfile::InitEvent7Day() { Seasons().InitEvent7Day(); }

void PlayerProfile::LoadDates() {
  m_CurrentCountingOnlineDate = SavedDate(m_sCurrentCountingOnlineDate);
  m_DailyGiftTime = SavedDate(m_sDailyGiftTime);
  m_CoopPlayTimeReset = SavedDate(m_sDailyCoopPlayTime);
  // "-1" is a mark and not a date, so it isn't parsed, and the live date keeps the value it had.
  if (m_sLastTimeAcceptDailyQuest != "-1") m_LastTimeAcceptDailyQuest = SavedDate(m_sLastTimeAcceptDailyQuest);
  LoadSubscription();
}
