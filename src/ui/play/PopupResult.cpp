#include "ui/play/PopupResult.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/hangar/UILevelUp.h"

REGISTER(PopupResult)

namespace {

// Whether the latest offer to double the experience was taken, and how often results came after that.
constexpr const char *kWatchedBefore = "WatchEXPPrevious", *kTurn = "GetDoubleEXPTurn";

void LogWatched(VideoRewardType reward) {
  AnalyticsManager::LogWatchVideo(reward, Profile().GetLevelPass(), Profile().GetLoyaltyPoint());
}

}

void PopupResult::Setup(bool isWin, bool isPassedLevel) {
  const PlayMode mode = Hub().GetCurrentPlayMode();
  _IsWin = isWin;
  currentLevel = Hub().GetCurrentLevel();
  for (const Ref<Object>& sign : _LayoutX2) sign->SetActive(false);
  for (size_t i = 0; i < m_TitleEffects.size(); ++i) m_TitleEffects[i]->SetActive(isWin == (i == 0));
  if (m_BGSprites.size() == 2) m_ImageBackground->SetPicture(m_BGSprites[isWin ? 0 : 1]);
  m_TextTitle->Set(GameText(isWin ? 107 : 108));
  if (!IsDuel(mode)) {
    _btHome->SetActive(!isWin);
    _btNext->SetActive(isWin);
    _btReplay->SetActive(!isWin || currentLevel != 1 || !isPassedLevel);
    _btShop->SetActive(!isWin && Tutorials().IsGoodToUnlockUpgrade());
  }
  m_ShopNotice->SetActive(!isWin && Profile().IsGoodToUpgrade());
  _DoubleGoldSignal->SetActive(ProfileManager::Instance()->IsUsingPreBooster(PreBoosterType::DOUBLE_COIN));
  m_TextLevel->Set(UpperCase(GameText(86) + " " + std::to_string(currentLevel)));
  for (const Ref<Text>& label : {m_TextKill, m_TextScore, m_TextGold}) label->Set("0");
  m_TextTime->Set("00:00");
  m_GoldOffer->SetActive(AdsManager::Instance()->IsRewardVideoLoaded());
  m_ButtonWatchDoubleGold->SetActive(true);
  m_PanelDoubleGold->SetActive(false);
  PanelDoubleExp->SetActive(false);
  PanelRewardDoubleExp->SetActive(false);
  PanelMachinePartExpLevelUp->SetActive(Hub().CheckHasMachinePartExpLevelUp());
  IconDoubleExp->SetActive(false);
  IconDoubleEventItem->SetActive(false);
  m_PanelExp->SetActive(Tutorials().IsGoodToUnlockEXP());
  UpdateEventItem();
  ShowCampaignMissions(m_Missions, Profile().GetSelectedLevel(), Profile().GetCurrentGameMode(), 0);
}

void PopupResult::UpdateEventItem() {
  const GAME_EVENT_TYPE event = GameEventManager::Instance()->GetCurrentEventType();
  m_PanelEventItem->SetActive(event != GAME_EVENT_TYPE::NONE);
  if (event == GAME_EVENT_TYPE::NONE) return;
  const Season* season = SeasonOf(event);
  m_ImageEventItem->SetPicture(Hub().GetItemSpriteByID(season ? season->item : Item::GOLD));
  m_TextEventItem->Set(std::to_string(Hub().GetInstageEventItem(event)));
}

void PopupResult::FirstFrame() {
  if (Settings::GetText(kWatchedBefore) == "Yes") Settings::SetInt(kTurn, Settings::GetInt(kTurn) + 1);
}

void PopupResult::OnOpened() {
  const GameMode mode = Profile().GetSelectedGameModeByLevel(currentLevel);
  m_TextMode->Set(NameOf(mode));
  m_TextMode->Tint = ColorOf(mode);
  if (isShowed) return;
  m_GoldEarn = Profile().GetInStageGoldEarn();
  if (!m_MachineExp.id) OfferDoubleExp();
  StopRoutines(); // it may have been covered meanwhile
  Start(ShowNumbers());
  Start(ShowMissions());
}

// The numbers, one after the other.

Routine PopupResult::Count(Ref<Text> label, double from, double to, int steps, double pause, std::string before,
                           std::string after) {
  for (int i = 1; i <= steps; ++i) {
    label->Set(before + std::to_string(int64_t(i == steps ? to : std::nearbyint(from + (to - from) * i / steps))) +
               after);
    if (i < steps) co_await RealSeconds(pause);
  }
}

void PopupResult::Ping(const Ref<Text>& label) {
  label->GetObject()->SetLocalScale(1.25);
  ScaleTo(label->GetObject(), {1, 1}, 0.2).With(Ease::OUT).Real();
}

Routine PopupResult::ShowNumbers() {
  co_await ShowExp();
  OnShowCrossAds();
  co_await RealSeconds(0.2);
  if (_LayoutX2.size() == 2) _LayoutX2[1]->SetActive(Hub().IsUsingPreBooster(PreBoosterType::DOUBLE_COIN));

  const int killed = ProfileManager::Instance()->questManager->m_DestroyAllQuest->GetProgressPercent();
  co_await Count(m_TextKill, 0, killed, 10, 0.05, "", "%");
  Ping(m_TextKill);
  co_await RealSeconds(0.1);
  co_await Count(m_TextScore, 0, std::floor(Hub().GetCurrentScores()), 10, 0.05, "", "");
  Ping(m_TextScore);
  co_await RealSeconds(0.1);
  co_await ShowTime();
  co_await RealSeconds(0.1);
  co_await ShowGold();
  isShowed = true;
}

Routine PopupResult::ShowExp() {
  if (!m_PanelExp->IsSelfActive()) co_return;
  const int64_t total = Hub().GetExpInStage();
  int64_t shown = 0;
  if (Profile().IsHasDoubleExpEver()) {
    shown = total / 2;
    co_await Count(TotalExpInstage, 0, double(shown), 50, 0.01, "+", "");
    IconDoubleExp->SetActive(true);
    IconDoubleEventItem->SetActive(true);
    co_await RealSeconds(0.25);
  }
  co_await Count(TotalExpInstage, double(shown), double(total), 50, 0.01, "+", "");
}

Routine PopupResult::ShowTime() {
  const auto padded = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  const int time = int(Hub().GetInStageTime());
  for (int i = 1; i <= 10; ++i) {
    const int shown = time * i / 10;
    m_TextTime->Set(padded(shown / 60) + ":" + padded(shown % 60));
    co_await RealSeconds(0.05);
  }
  Ping(m_TextTime);
}

Routine PopupResult::ShowGold() {
  const bool isDoubled = Profile().IsHasDoubleGoldEver();
  const int first = isDoubled ? m_GoldEarn / 2 : m_GoldEarn;
  co_await Count(m_TextGold, 0, first, 10, 0.05, "", "");
  if (isDoubled) {
    if (!_LayoutX2.empty()) _LayoutX2[0]->SetActive(true);
    co_await RealSeconds(0.1);
    co_await Count(m_TextGold, first, m_GoldEarn, 10, 0.05, "", "");
  }
  Ping(m_TextGold);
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
    LogWatched(VideoRewardType::DOUBLE_GOLD);
    ProfileManager::Instance()->AddGold(gold, CURRENCY_CHANNEL::WATCH_VIDEO, true);
    if (!self) return;
    self->m_PanelDoubleGold->SetActive(true);
    self->m_TextDoubleGold->Set(std::to_string(int64_t{2} * gold));
    self->m_TextGold->Set(std::to_string(int64_t{2} * gold));
    self->m_ButtonWatchDoubleGold->SetActive(false);
  });
}

void PopupResult::OfferDoubleExp() {
  if (!AdsManager::Instance()->IsReadyToShowRewardVideo() || !Hub().isGoodToShowDoubleExpReward()) return;
  m_MachineExp = Hub().GetMachineToDoubleExp();
  const auto part = Profile().GetMachinePartById(m_MachineExp.id, m_MachineExp.type);
  if (!part) return;
  const ExpInfo* row = GameManager::GameData().GetExpInfoByExp(BigNumber(part->GetCurrentEXP()));
  const int64_t least = row ? row->adsHold : 0;
  m_MachineExp.exp = m_MachineExp.exp < least ? least : m_MachineExp.exp * 80 / 100;
  IconDouble->SetPicture(Hub().GetUIDeviceSprite(part->id, part->rank, part->level, m_MachineExp.type));
  ExpDouble->Set(Format("+{0}exp ?", m_MachineExp.exp));
  PanelDoubleExp->SetActive(true);
}

void PopupResult::ShowDoubleExpAds() {
  PanelDoubleExp->SetActive(false);
  AdsManager::Instance()->ShowRewardVideo(
      [self = Ref<PopupResult>(this), machine = m_MachineExp] {
        Log::Info("On Watch double exp success");
        ProfileManager::Instance()->AddEXPsBonus(machine.exp, machine.id, machine.type);
        Settings::SetText(kWatchedBefore, "Yes");
        LogWatched(VideoRewardType::EXP_REWARD);
        if (!self) return;
        self->PanelRewardDoubleExp->m_BonusData = machine;
        self->PanelRewardDoubleExp->SetActive(true);
      },
      [] { Settings::SetText(kWatchedBefore, "No"); });
}
