/*
 * Gives a popup made outside the normal run of the game the data that it would otherwise get from
 * play. FillAsInGame tries the screen against one class after another, and the first that fits
 * gets its own setup call. A result screen goes through Win, which first fills the running level,
 * the profile and the list of partners. A screen that fits none gets a sale and a running season,
 * and then its Setup is called by name.
 */
#include "workbench/ScreenSamples.h"

#include "data/LevelRecords.h"
#include "data/PartType.h"
#include "engine/DateTime.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonPlayerData.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayMode.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerOffers.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "quests/PopupDoubleRewardVideo.h"
#include "quests/PopupMail.h"
#include "quests/PopupRewardVideo.h"
#include "shop/PopupSpecialPack.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"
#include "ui/hangar/UIDeviceInfo.h"
#include "ui/menus/PopupMessage.h"
#include "ui/menus/PopupRewards.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/play/PopupAskReselect.h"
#include "ui/play/PopupAskRevive.h"
#include "ui/play/PopupBuyPrebooster.h"
#include "ui/play/ResultPopup.h"

namespace {

// Runs the call when the screen is of its class.
template <class Screen, class Call>
bool As(UICanvas& screen, Call call) {
  // The cast also fits classes derived from Screen. The answer tells whether the class fitted, not
  // how the call went.
  auto* known = dynamic_cast<Screen*>(&screen);
  if (known) call(*known);
  return known;
}

const std::vector<ItemPackage> kGifts{{Item::GEM, 50}, {Item::EPIC_BOX, 2}, {Item::GOLDEN_TICKET, 5}};

GAME_EVENT_TYPE SeasonShownBy(const UICanvas& screen) {
  // Only a season's hub leads to its season. Any other screen gets LOST_RING, so that there is a
  // season to start in each case.
  const auto season = std::ranges::find(Seasons(), screen.ID(), &Season::hub);
  return season == Seasons().end() ? GAME_EVENT_TYPE::LOST_RING : season->type;
}

// Won, in the first of the modes that end with this screen.
void Win(ResultPopup& result) {
  constexpr int kModes = 15, kAmount = 4800;
  // Stops at 14, the last mode, without testing it: that one is taken when none of those before it
  // ends with this screen.
  int mode = 0;
  while (mode < kModes - 1 && ModeOf(PlayMode(mode)).result != result.ID()) ++mode;
  MyProgress().SetPlayMode(PlayMode(mode));
  RunningLevel& level = Hub().Level();
  level.m_InStageTime = 93;
  level.m_CurrentScores = 128'400;
  level.m_DarkRiseEnemyKilled = 42;
  level.currentIngameItemList = kGifts;
  // The table is keyed by item, so two gifts of the same item would leave only the later one.
  for (const auto season : {GAME_EVENT_TYPE::LOST_RING, GAME_EVENT_TYPE::DARK_RISE})
    for (const ItemPackage& gift : kGifts) level.m_InStageEventItemDic[season][gift.item] = gift;
  level.m_DuelReport = {{.isWin = true, .rank = 4, .point = 128'400, .pvp_name = "Kestrel", .connected = true},
                        {.rank = 5, .point = 97'150, .pvp_name = "Nightjar", .connected = true}};
  ProfileManager::Instance()->playerData->estimated_point_win = 25;
  // Entries that are there already are kept up to two, and all of them get the name below.
  Hub().listCoop.resize(2);
  for (PlayerFriend& player : Hub().listCoop) player.playerName = "Nightjar";
  // Comes last, so that the level, the mode and the partners are in place when the screen sets
  // itself up.
  result.SetupResult({.isWin = true, .isFirstPass = true, .amount = kAmount});
}

}

void FillAsInGame(UICanvas& screen) {
  const Picture ship = Hub().GetUIDeviceSprite(1, 0, 0, PartType::MAIN);
  // The chain ends at the first class that fits, so a class derived from another in it must stand
  // before that one. PopupDeviceItemDetails takes the first owned device and needs at least one;
  // ShowScreen hands some out beforehand.
  const bool isFilled =
      As<ResultPopup>(screen, Win) || As<PopupMessage>(screen, [](auto& message) { message.SetupStateErrorGold(); }) ||
      As<PopupRewards>(screen, [](auto& notice) { notice.Setup(kGifts); }) ||
      As<PopupMail>(screen, [](auto& mail) { mail.Setup(GameText(610), kGifts, {}); }) ||
      As<PopupDoubleRewardVideo>(screen, [](auto& offer) { offer.Setup(kGifts); }) ||
      As<PopupTutorial>(screen, [](auto& speech) { speech.SetInfo(GameText(374)); }) ||
      As<PopupAskRevive>(screen, [](auto& offer) { offer.Setup(1); }) ||
      As<PopupAskReselect>(screen, [&](auto& question) { question.Setup(1, ship, PartType::MAIN); }) ||
      As<PopupBuyPrebooster>(screen, [](auto& offer) { offer.Setup(0); }) ||
      As<PopupUnlockSkill_ShipSucess>(screen, [&](auto& notice) { notice.SetMachine(2, PartType::MAIN); }) ||
      As<PopupDeviceItemDetails>(screen, [](auto& card) { card.Setup(MyDevices().GetOwnedDeviceItems().front()); }) ||
      As<PopupSpecialPack>(screen, [](auto& pack) { pack.Setup("com.quillor.iap.pack2", "4.99$"); }) ||
      As<PopupRewardVideo>(screen, [](auto& offer) { offer.Setup(Hub().DrawRewardVideoOffer(), {}); });
  if (isFilled) return;
  OfferCalendar{OfferCalendar::PLANNED_SALES, Clock::Local()}.Save(); // else the offer has nothing to offer
  MyOffers().SetSalePackageID(7);
  const GAME_EVENT_TYPE season = SeasonShownBy(screen);
  // The season is started before Setup, so that the screen finds it running.
  GameEventManager::Instance()->StartNow(season);
  // Called by name, since the class isn't known here. Only the event's purchase popup is told the
  // season, as a number; the others get empty data.
  screen.Call("Setup", screen.ID() == UIID::POPUP_EVENT_IAP ? Data(int(season)) : Data());
}
