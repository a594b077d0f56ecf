/*
 * Shows a campaign result in two stages. Setup fills in what stands still and hides the stars'
 * lights; OnOpened then works out the gold and starts two routines side by side, one counting the
 * numbers up and one turning the missions over. Only the end of the counting sets isShowed, so a
 * popup that was covered midway plays from the start, while a finished one stays as it is. The
 * gold of the flight and that of the missions are kept apart, because a video doubles only the
 * first.
 */
#include "ui/play/PopupResult.h"

#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(PopupResult)

void PopupResult::Setup(bool isWin, bool isPassedLevel) {
  ShowBanner(isWin);
  SetupEarnings();
  currentLevel = Hub().GetCurrentLevel();
  // In a duel these four buttons keep the state they have.
  if (!Mode().isDuel) {
    _btHome->SetActive(!isWin);
    _btNext->SetActive(isWin);
    // Replay is hidden in one case: level 1 won with isPassedLevel set, for which SetupResult
    // hands over isFirstPass. A loss on level 1 or a win on level 2 shows it.
    _btReplay->SetActive(!isWin || currentLevel != 1 || !isPassedLevel);
    _btShop->SetActive(!isWin && Tutorials().IsGoodToUnlockUpgrade());
  }
  _DoubleGoldSignal->SetActive(ProfileManager::Instance()->IsUsingPreBooster(PreBoosterType::DOUBLE_COIN));
  m_TextLevel->Set(UpperCase(GameText(86) + " " + std::to_string(currentLevel)));
  m_GoldOffer->SetActive(AdsManager::Instance()->IsRewardVideoLoaded());
  m_ButtonWatchDoubleGold->SetActive(true);
  m_PanelDoubleGold->SetActive(false);
  // The last argument is how far the missions are revealed; ShowMissions raises it step by step.
  ShowCampaignMissions(m_Missions, Profile().GetSelectedLevel(), Profile().GetCurrentGameMode(), 0);
  for (const Ref<Object>& star : m_Stars) {
    star->Parent()->SetActive(isWin);
    Need(*star, "Lit").SetActive(false);
  }
}

void PopupResult::OnOpened() {
  const GameMode mode = Profile().GetSelectedGameModeByLevel(currentLevel);
  m_TextMode->Set(NameOf(mode));
  m_TextMode->Tint = ColorOf(mode);
  if (isShowed) return;
  m_GoldEarn = Profile().GetInStageGoldEarn();
  m_StarGold = CountStarGold();
  m_DoubleExp->Offer();
  // Without this, routines left from the earlier opening would write to the same labels as the new
  // ones.
  StopRoutines(); // it may have been covered meanwhile
  Start(ShowNumbers());
  Start(ShowMissions());
}

int PopupResult::CountStarGold() const {
  const QuestManager& quests = *ProfileManager::Instance()->questManager;
  int gold = 0;
  // A result of 0 counts as completed by this flight. ShowMissions makes the same test before it
  // sends coins.
  for (const MissionTargetID kind : kCampaignMissions)
    if (quests.IsJustFinished(kind) == 0)
      gold += Catalogue().GetMissionReward(Profile().GetSelectedLevel(), Profile().GetCurrentGameMode(), kind);
  return gold;
}

Routine PopupResult::ShowNumbers() {
  co_await ShowExp();
  OnShowCrossAds();
  const int killed = ProfileManager::Instance()->questManager->m_DestroyAllQuest->GetProgressPercent();
  co_await ShowFlight(killed, "%", m_GoldEarn);
  if (m_StarGold > 0) {
    co_await RealSeconds(0.2);
    // Goes on from where the flight's gold stopped: with 300 earned and 200 for missions, the
    // label climbs from 300 to 500 in ten steps.
    co_await Count(m_TextGold, m_GoldEarn, m_GoldEarn + m_StarGold, 10, 0.05);
    Ping(m_TextGold);
  }
  isShowed = true;
}

Routine PopupResult::ShowMissions() {
  const QuestManager& quests = *ProfileManager::Instance()->questManager;
  const GameMode mode = Profile().GetCurrentGameMode();
  const int level = Profile().GetSelectedLevel();
  const auto stars = Profile().GetStarProgressByLevelAndMode(level, mode);
  size_t lit = 0;
  for (size_t i = 0; i < std::min(m_Missions.size(), std::size(kCampaignMissions)); ++i) {
    if (stars[i] != 1) continue;
    // Stars fill up without gaps, whichever missions were reached: with the first and third done,
    // the first two stars light up.
    if (lit < m_Stars.size()) Need(*m_Stars[lit++], "Lit").SetActive(true);
    ShowCampaignMissions(m_Missions, level, mode, i + 1);
    // A mission completed on an earlier flight still lights its star, but sends no coins.
    if (quests.IsJustFinished(kCampaignMissions[i]) == 0) {
      SoundManager::OnClaim();
      m_Missions[i]->Start(m_Missions[i]->TurnOver());
      m_Missions[i]->SendCoins(m_TextGold->GetObject());
    }
    co_await RealSeconds(0.5);
  }
}

// On from here. The first level won may lead straight to the second.
void PopupResult::OnNext() {
  constexpr const char* kFirstPass = "first_level_pass";
  // Asks is called here and not through Leave, since the first pass goes on without an advert.
  // Calling Leave further down would ask again and count the press twice.
  if (Asks(GoHome)) return;
  const bool isFirstPass = Profile().GetLevelPass() == 1 && Settings::GetInt(kFirstPass) == 0 &&
                           ProfileManager::Instance()->m_NextOrHome == 1;
  if (!isFirstPass) return AdsManager::Instance()->ShowInterstitial(GoHome, true);
  Settings::SetInt(kFirstPass, 1);
  // The details popup shows the level stored in the profile, so it must be set before
  // CallbackReplay opens it.
  Profile().SetSelectedLevel(2);
  CallbackReplay();
}

// Videos that double what the level has paid.

void PopupResult::OnWatchDoubleGold() {
  AdsManager::Instance()->ShowRewardVideo(
      VideoRewardType::DOUBLE_GOLD, [self = Ref<PopupResult>(this), gold = m_GoldEarn] {
        // The gold is captured by value and paid before the popup is looked at, so it arrives even
        // if the popup has gone by then.
        ProfileManager::Instance()->AddGold(gold, CURRENCY_CHANNEL::WATCH_VIDEO, true);
        if (!self) return;
        self->m_PanelDoubleGold->SetActive(true);
        // With 300 from the flight and 200 from missions, the video adds 300; this label shows 600
        // and the total 800.
        self->m_TextDoubleGold->Set(std::to_string(int64_t{2} * gold));
        self->m_TextGold->Set(std::to_string(int64_t{2} * gold + self->m_StarGold));
        self->m_ButtonWatchDoubleGold->SetActive(false);
      });
}
