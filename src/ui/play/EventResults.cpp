/*
 * Fills the result popups of boss fights, seasons and flights of three players. Each SetupResult
 * shows the banner and copies what the level, the game manager and the profile have gathered; most
 * pass the collected items to ShowRewards as a list. Popups with running numbers clear isShowed in
 * the setup and start counting in OnOpened, so the setup must come first. OnHome, where it is
 * overridden, picks the screen that follows.
 */
#include "ui/play/EventResults.h"

#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Controls.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayMode.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/play/MissionRow.h"

REGISTER(EventResult)
REGISTER(PopupBossModeResult)
REGISTER(PopupHalloweenModeResult)
REGISTER(PopupLostRingBossResult)
REGISTER(PopupWeeklyEventResult)
REGISTER(UICoopPlayer)
REGISTER(PopupResultCoop)

namespace {

constexpr int kPointsOfGold = 200; // of damage to the world's boss

// A null map gives an empty list, for which ShowRewards hides the whole panel. The packages come
// out in the order of their Item keys.
std::vector<ItemPackage> ListOf(const std::map<Item, ItemPackage>* collected) {
  std::vector<ItemPackage> list;
  if (collected)
    for (const auto& [item, package] : *collected) list.push_back(package);
  return list;
}

}

void EventResult::ShowRewards(const std::vector<ItemPackage>& rewards) {
  m_UIRewardParent->SetActive(!rewards.empty());
  // The callback reads rewards by reference, so it must have run for all tiles before this method
  // returns.
  FillList(m_UIRewardPools, m_UIRewardPrefab, rewards.size(),
           [&](UIItemPack& tile, int i) { tile.Setup(rewards[size_t(i)], "x"); });
  PopRows(m_UIRewardParent);
}

void EventResult::SetupShop() { m_ShopNotice->SetActive(Profile().IsGoodToUpgrade()); }

// Boss fights.

void PopupBossModeResult::SetupResult(const LevelResult& result) {
  const PlayMode mode = Profile().GetCurrentPlayMode();
  ShowBanner(result.isWin);
  SetupShop();
  isShowed = false;
  currentLevel = Hub().GetCurrentLevel();
  // The world's boss shows damage and gold, boss mode shows gold and the campaign panel, and
  // Christmas shows only its own panel.
  _goDamagePanel->SetActive(mode == PlayMode::PM_BOSS_EVENT);
  _goGoldPanel->SetActive(mode != PlayMode::PM_BOSS_EVENT_CHRISTMAS);
  _goBossCampaignPanel->SetActive(mode == PlayMode::PM_BOSS_MODE);
  _goNoelEventPanel->SetActive(mode == PlayMode::PM_BOSS_EVENT_CHRISTMAS);
  // 4500 points of damage give 4500 / 200 = 22 gold, and the rest is dropped. The other modes show
  // the gold that the profile has gathered in the stage.
  _gold = mode == PlayMode::PM_BOSS_EVENT ? ToInt(Hub().Level().m_bossEventPointPerTurn) / kPointsOfGold
                                          : Profile().GetInStageGoldEarn();
  if (mode == PlayMode::PM_BOSS_MODE) ShowMatch();
  if (mode == PlayMode::PM_BOSS_EVENT_CHRISTMAS)
    ShowChristmas();
  else
    ShowRewards({});
}

void PopupBossModeResult::ShowMatch() {
  const auto& match = Hub().GetBossMatchInfo();
  if (!match) return;
  m_PanelBoss->SetPicture(Picture(Mode().portrait()));
  // The place of a checker in the list is the number of its difficulty in GameMode, so the layout
  // must keep that order.
  for (size_t mode = 0; mode < m_Checkers.size(); ++mode)
    m_Checkers[mode]->Check(Profile().IsDefeatChallengeBoss(match->world, GameMode(mode)));
  _txtTime->Set(Utilss::GetMinutes(Hub().GetInStageTime()) + "'");
  ShowDifficulty(*_txtGameMode, match->mode);
  // A difficulty without an icon of its own leaves the picture as it was.
  if (const size_t mode = size_t(match->mode); mode < m_SpriteModeIcons.size())
    m_ImageModeIcon->SetPicture(m_SpriteModeIcons[mode]);
  _txtBossWorld->Set(std::to_string(match->world));
}

void PopupBossModeResult::ShowChristmas() {
  _goWinPanel->SetActive(_IsWin);
  _goLosePanel->SetActive(!_IsWin);
  _IconX2->SetActive(_IsWin && Profile().IsDoubleChristmasEventItem());
  textHpPercentage->Set(std::to_string(Hub().GetBossEventCurrentHpPercent()) + "%");
  BossEvent->SetPicture(Picture(Mode().portrait()));
  ShowRewards(ListOf(Hub().GetInstageNoelSockDic()));
}

void PopupBossModeResult::OnOpened() {
  EventResult::OnOpened();
  // The flag is set as it is read, so opening again doesn't count again until SetupResult clears
  // it.
  if (!std::exchange(isShowed, true)) Start(CountUp());
}

Routine PopupBossModeResult::CountUp() {
  co_await RealSeconds(1);
  co_await Count(_txtScore, 0, std::floor(Hub().Level().m_bossEventPointPerTurn), 10, 0.05);
  Ping(_txtScore);
  co_await Count(_txtGold, 0, _gold, 10, 0.05);
  Ping(_txtGold);
}

void PopupBossModeResult::OnHome() {
  // The mode is read now and carried by value, so the way home doesn't depend on the profile at
  // the time the callback runs.
  const bool isChristmas = Profile().GetCurrentPlayMode() == PlayMode::PM_BOSS_EVENT_CHRISTMAS;
  Leave([isChristmas] { isChristmas ? GoHomeTo(UIID::POPUP_EVENT_CHRISMAS) : GoHome(); });
}

// Seasons.

void PopupHalloweenModeResult::SetupResult(const LevelResult& result) {
  ShowBanner(result.isWin);
  SetupShop();
  isShowed = false;
  _IconX2->SetActive(SeasonOf(GAME_EVENT_TYPE::HALLOWEEN)->IsDoubled());
  _UnlockNewCard->SetActive(result.isWin && Hub().Level().IsFirstUnlockHalloweenCard);
  _txtHalloweenReward->Set("+" + std::to_string(result.amount));
}

void PopupHalloweenModeResult::OnOpened() {
  EventResult::OnOpened();
  if (!std::exchange(isShowed, true)) Start(Count(_txtGold, 0, Profile().GetInStageGoldEarn(), 10, 0.05));
}

void PopupLostRingBossResult::SetupResult(const LevelResult& result) {
  const int boss = Profile().GetSelectedLostRingBoss();
  ShowBanner(result.isWin);
  // The end is logged during the setup, so a second SetupResult for the same fight would log it
  // twice.
  AnalyticsManager::LogLostRingBossEnd(boss, result.isWin);
  ShowRewards(ListOf(Hub().GetInstageLostRingDic()));
}

void PopupLostRingBossResult::OnHome() {
  Leave([] { GoHomeTo(UIID::POPUP_EVENT_LOST_RING_SHOP); });
}

void PopupWeeklyEventResult::SetupResult(const LevelResult& result) {
  ShowBanner(result.isWin);
  m_TextTime->Set(Utilss::GetTimeStringFromSecond(Hub().GetInStageTime()));
  m_TextKilled->Set(std::to_string(Hub().Level().m_DarkRiseEnemyKilled));
  ShowRewards(ListOf(Hub().GetInstageDarkRiseDic()));
}

void PopupWeeklyEventResult::OnHome() {
  Leave([] { GoHomeTo(UIID::POPUP_WEEKLY_EVENT); });
}

// Three players together.

void UICoopPlayer::Show(const PlayerFriend& player) {
  fbid = player.fbid;
  m_Name->Set(player.playerName);
  // There is no button for a player without an id, for the player's own entry or for someone who
  // is already a friend.
  m_AddFriend->SetActive(!fbid.empty() && fbid != Profile().m_FacebookID && !Profile().CheckFriendExist(fbid));
  Hub().GetProfilePictureById(fbid, m_Picture);
}

void UICoopPlayer::OnAddFriend() {
  // Hiding the button first keeps it from being pressed twice. The name comes from the label and
  // the id from the field, so Show must have run before.
  m_AddFriend->SetActive(false);
  Profile().AddFriend({.fbid = fbid, .playerName = m_Name->Value});
  QuillorDataController::Instance()->RequestFriend({}, Profile().m_FacebookID, fbid);
}

void PopupResultCoop::SetupResult(const LevelResult& result) {
  ShowBanner(result.isWin);
  const auto& players = Hub().listCoop;
  // Seats without a player are hidden, and players beyond the last seat are left out.
  for (size_t i = 0; i < m_Players.size(); ++i) {
    m_Players[i]->SetActive(i < players.size());
    if (i < players.size()) m_Players[i]->Show(players[i]);
  }
  std::vector<ItemPackage> totals; // by kind, in the order in which they were found
  // Takes the list out of the level and leaves an empty one, so a second setup wouldn't count it
  // again. Packages of 50 and 30 of one item become a single one of 80, at the place of the first.
  for (const ItemPackage& package : std::exchange(Hub().Level().currentIngameItemList, {})) {
    const auto known = std::ranges::find(totals, package.item, &ItemPackage::item);
    known == totals.end() ? totals.push_back(package) : known->SetAmount(known->GetAmount() + package.GetAmount());
  }
  ShowRewards(totals);
  Hub().currentIPAPackage = nullptr;
}
