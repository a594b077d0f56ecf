#include "ui/play/PopupResult.h"

#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"

REGISTER(PopupResult)

void PopupResult::Setup(bool isWin, bool isPassedLevel) {
  ShowBanner(isWin);
  SetupEarnings();
  currentLevel = Hub().GetCurrentLevel();
  if (!Mode().isDuel) {
    _btHome->SetActive(!isWin);
    _btNext->SetActive(isWin);
    _btReplay->SetActive(!isWin || currentLevel != 1 || !isPassedLevel);
    _btShop->SetActive(!isWin && Tutorials().IsGoodToUnlockUpgrade());
  }
  _DoubleGoldSignal->SetActive(ProfileManager::Instance()->IsUsingPreBooster(PreBoosterType::DOUBLE_COIN));
  m_TextLevel->Set(UpperCase(GameText(86) + " " + std::to_string(currentLevel)));
  m_GoldOffer->SetActive(AdsManager::Instance()->IsRewardVideoLoaded());
  m_ButtonWatchDoubleGold->SetActive(true);
  m_PanelDoubleGold->SetActive(false);
  ShowCampaignMissions(m_Missions, Profile().GetSelectedLevel(), Profile().GetCurrentGameMode(), 0);
}

void PopupResult::OnOpened() {
  const GameMode mode = Profile().GetSelectedGameModeByLevel(currentLevel);
  m_TextMode->Set(NameOf(mode));
  m_TextMode->Tint = ColorOf(mode);
  if (isShowed) return;
  m_GoldEarn = Profile().GetInStageGoldEarn();
  m_DoubleExp->Offer();
  StopRoutines(); // it may have been covered meanwhile
  Start(ShowNumbers());
  Start(ShowMissions());
}

// The numbers, one after the other.

Routine PopupResult::ShowNumbers() {
  co_await ShowExp();
  OnShowCrossAds();
  co_await RealSeconds(0.2);
  ShowBoosterSign();
  const int killed = ProfileManager::Instance()->questManager->m_DestroyAllQuest->GetProgressPercent();
  co_await Count(m_TextKill, 0, killed, 10, 0.05, "", "%");
  Ping(m_TextKill);
  co_await RealSeconds(0.1);
  co_await ShowScore();
  co_await RealSeconds(0.1);
  co_await ShowTime();
  co_await RealSeconds(0.1);
  co_await ShowGold(m_GoldEarn);
  isShowed = true;
}

Routine PopupResult::ShowMissions() {
  constexpr MissionTargetID kKinds[] = {MissionTargetID::PASSED_LEVEL, MissionTargetID::DESTROY_ALL,
                                        MissionTargetID::UNDAMAGED};
  const QuestManager& quests = *ProfileManager::Instance()->questManager;
  const GameMode mode = Profile().GetCurrentGameMode();
  const int level = Profile().GetSelectedLevel();
  const auto stars = Profile().GetStarProgressByLevelAndMode(level, mode);
  for (size_t i = 0; i < std::min(m_Missions.size(), std::size(kKinds)); ++i) {
    if (stars[i] != 1) continue;
    ShowCampaignMissions(m_Missions, level, mode, i + 1);
    if (quests.IsJustFinished(kKinds[i]) == 0) m_Missions[i]->Start(m_Missions[i]->TurnOver());
    co_await RealSeconds(0.5);
  }
}

// On from here. The first level won may lead straight to the second.
void PopupResult::OnNext() {
  constexpr const char* kFirstPass = "first_level_pass";
  if (Asks(GoHome)) return;
  const bool isFirstPass = Profile().GetLevelPass() == 1 && Settings::GetInt(kFirstPass) == 0 &&
                           ProfileManager::Instance()->m_NextOrHome == 1;
  if (!isFirstPass) return AdsManager::Instance()->ShowInterstitial(GoHome, true);
  Settings::SetInt(kFirstPass, 1);
  Profile().SetSelectedLevel(2);
  CallbackReplay();
}

// Videos that double what the level has paid.

void PopupResult::OnWatchDoubleGold() {
  AdsManager::Instance()->ShowRewardVideo([self = Ref<PopupResult>(this), gold = m_GoldEarn] {
    AnalyticsManager::LogWatchVideo(VideoRewardType::DOUBLE_GOLD, Profile().GetLevelPass(),
                                    Profile().GetLoyaltyPoint());
    ProfileManager::Instance()->AddGold(gold, CURRENCY_CHANNEL::WATCH_VIDEO, true);
    if (!self) return;
    self->m_PanelDoubleGold->SetActive(true);
    self->m_TextDoubleGold->Set(std::to_string(int64_t{2} * gold));
    self->m_TextGold->Set(std::to_string(int64_t{2} * gold));
    self->m_ButtonWatchDoubleGold->SetActive(false);
  });
}
