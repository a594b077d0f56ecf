/*
 * Shows the drones as cards and sells their unlocks and upgrades for golden tickets. The level in
 * the profile, 0 for a drone not owned, decides which parts of a card are visible, so Init has to
 * run after a level changes. A purchase is paid first, then written to the profile, then drawn on
 * the card, and at last the popup refreshes its info panel through Select. An unlock also starts a
 * timed celebration, at the end of which the next card in the list shows that its requirement is
 * met.
 */
#include "ui/hangar/PopupDrone.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"

REGISTER(UISelectDrone)
REGISTER(PopupDrone)

namespace {

constexpr int kTopDroneLevel = 5;
// Text ids in order of drone ID: drone 1 is named by text 403 and described by 402. An ID outside
// 1 to 5 falls back to text 0.
constexpr int kNames[] = {403, 399, 401, 405, 397}, kDescriptions[] = {402, 398, 400, 404, 396};

int PriceOf(int id, int level) { return Catalogue().GetShopPrice(id, level, PartType::DRONE).ToInt(); }
const std::string& TextOfDrone(const int (&texts)[5], int id) {
  return GameText(id >= 1 && id <= 5 ? texts[id - 1] : 0);
}

void ScaleDecoration(const Ref<Object>& blocker, double scale, double seconds) {
  for (Object* part : blocker->Children()) ScaleTo(part, {scale, scale}, seconds).With(Ease::BACK).Real();
}

}

int UISelectDrone::Level() const {
  const auto drone = MyMachines().GetDrone(ID);
  // A drone not yet owned counts as level 0, which the rest of the class takes to mean locked.
  return drone ? std::clamp(drone->level, 0, kTopDroneLevel) : 0;
}
// Drones open in order: the first is always available, and any other needs the one before it.
bool UISelectDrone::IsNext() const { return ID == 1 || MyMachines().IsUnlockDrone(ID - 1); }

void UISelectDrone::Init() {
  const int level = Level();
  const bool isLocked = level < 1, isTop = level == kTopDroneLevel;
  deviceImage->SetPicture(SpriteManager::GetSpriteByName("pet_" + std::to_string(ID)));
  deviceImage->Tint = isLocked ? Color{0.45f, 0.48f, 0.65f, 1} : Color{};
  lockIcon->SetActive(isLocked);
  UnlockDevice->SetActive(isLocked);
  RequiredObject->SetActive(isLocked && !IsNext());
  levelPanel->SetActive(!isLocked);
  ButtonUpgrade->SetActive(!isLocked && !isTop);
  Max->SetActive(isTop);
  for (int i = 0; i < int(levelSprite.size()); ++i) levelSprite[size_t(i)]->SetActive(i < level);
  unlockPriceText->Set(std::to_string(PriceOf(ID, 1)));
  // The top level has no next price to look up, so the text is left alone; the upgrade button is
  // hidden then.
  if (!isTop) currentPrice->Set(std::to_string(PriceOf(ID, level + 1)));
}

void UISelectDrone::Select() { Screen().Select(ID); }

void UISelectDrone::Mark(bool isSelected) {
  Actived_Bg->SetActive(isSelected);
  Deactived_Bg->SetActive(!isSelected);
}

void UISelectDrone::ShowPopupUnlockSuccess() { OpenPopup(UIID::UnlockSkill_ShipSucess, {}, false); }

bool UISelectDrone::PayTickets(int price) const {
  ProfileManager& service = *ProfileManager::Instance();
  // With too few tickets nothing is taken, and the player is offered the way to the shop. The
  // message can outlast the popup, so its callback tests the Ref first.
  if (!service.IsEnoughGoldenTicket(price)) {
    auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
    message->Setup2ButtonState(GameText(102), GameText(1244), GameText(63), GameText(101), {},
                               [screen = Ref<PopupDrone>(&Screen())] {
                                 if (screen) screen->GoShop();
                               });
    GUIManager::Instance()->ShowUIPopup(message, false);
    return false;
  }
  service.ConsumeGoldenTicket(price, CONSUME_CHANNEL::NONE, true);
  // Makes the popup redraw its ticket count.
  EventManager::TriggerEvent("UpdateGoldenTicketStatus");
  return true;
}

void UISelectDrone::UnlockDrone() {
  if (Level() > 0) return;
  // IsNext comes first, so a drone whose turn has not come neither costs tickets nor brings up the
  // shop message.
  if (IsNext() && PayTickets(PriceOf(ID, 1))) {
    MyMachines().UnlockDrone(ID);
    Init();
    Start(Celebrate());
  }
  // Also reached when nothing was bought, so a tap on a locked drone still shows its details.
  Screen().Select(ID);
}

void UISelectDrone::UpgradeDrone() {
  const int level = Level();
  if (level >= 1 && level < kTopDroneLevel && PayTickets(PriceOf(ID, level + 1))) {
    ProfileManager::Instance()->UpgradePart(ID, PartType::DRONE);
    Init();
  }
  Screen().Select(ID);
}

std::string UISelectDrone::ValueOf(Stat stat) const {
  const int level = Level();
  switch (stat) {
    case DAMAGE: {
      const CharacterInfo* info = Catalogue().GetPetInfoByID(ID);
      const int guns = info ? int(info->weapons.size()) : 0;
      // The attack counts for each weapon: 40 points with two weapons are told as 80. A locked
      // drone is told at level 1, and one without catalogue data as 0.
      return std::to_string(Catalogue().GetAttackDronePoint(ID, std::max(level, 1)) * guns);
    }
    case SHIELD_HP: return std::to_string(level < 1 ? 1000 : level * level * 100);
    // Level 3 gives 3 * 3 * 0.1, or 0.9 seconds.
    case BALL_DURATION: return TextOf(3 * level * 0.1) + "s";
    // Level 3 gives (2 * 1.25 + 3) * 10 = 55 and level 5 reaches 100. At level 0 the sum is
    // negative, which the clamp turns into 0.
    case BLOCK_CHANCE: return TextOf(std::clamp(((level - 1) * 1.25 + level) * 10, 0.0, 100.0)) + "%";
  }
  return "";
}

Routine UISelectDrone::Celebrate() {
  const Ref<Object> blocker = Screen().Blocker;
  blocker->SetActive(true);
  // The blocker starts out transparent and its decorations at zero size, so they can come in
  // later, when the copy begins its flight.
  SetAlpha(*blocker, 0);
  ScaleDecoration(blocker, 0, 0);
  // Init has just hidden the lock because the drone is now owned; it is shown again so that it can
  // be seen breaking.
  lockIcon->SetActive(true);
  lockIcon->Play("broken");
  co_await RealSeconds(0.667);
  lockIcon->SetActive(false);
  EffectUnlock->SetActive(true);
  co_await RealSeconds(1);

  // A copy makes the flight, so the card keeps its own picture. It is placed under the popup and
  // set to the position of the original.
  m_Clone = Object::Copy(*deviceImage->GetObject(), Screen().GetObject());
  m_Clone->SetPosition(deviceImage->Position());
  ScaleTo(m_Clone.Get(), {1.25, 1.25}, 1).With(Ease::BACK).Real();
  co_await RealSeconds(1);
  ScaleDecoration(blocker, 1, 1);
  FadeTo(blocker.Get(), 1, 1).Real();
  MoveTo(m_Clone.Get(), Camera::Position(), 1).With(Ease::BACK).Real();
  ScaleTo(m_Clone.Get(), {4, 4}, 1).With(Ease::BACK).Real();
  // The flight takes one second, which leaves two to look at the drone.
  co_await RealSeconds(3);
  FadeTo(m_Clone.Get(), 0, 1).Real();
  ScaleTo(m_Clone.Get(), {0, 0}, 1).With(Ease::IN_BACK).Real();
  // This fade starts 0.1 seconds late and ends after 1.1 seconds. The two waits below add up to
  // the same, so the blocker is switched off only once it has faded.
  FadeTo(blocker.Get(), 0, 1).Delay(0.1).Real();
  ScaleDecoration(blocker, 0, 1);
  co_await RealSeconds(1);
  m_Clone->Destroy();
  co_await RealSeconds(0.1);
  blocker->SetActive(false);
  EffectUnlock->SetActive(false);
  // Started on the next card itself, so the routine belongs to that card. After the last drone
  // there is none.
  if (UISelectDrone* next = Screen().After(ID)) next->Start(next->TurnMark());
}

Routine UISelectDrone::TurnMark() {
  if (Level() > 0) co_return;
  EffectUnlock->SetActive(true);
  ScaleTo(RequiredObject.Get(), {1.25, 1.25}, 0.5).With(Ease::BACK).Real();
  co_await RealSeconds(1.5);
  // Shrinking the width through zero to -1.25 and back makes the mark seem to turn round.
  ScaleTo(RequiredObject.Get(), {-1.25, 1.25}, 0.25).Real();
  co_await RealSeconds(0.25);
  ScaleTo(RequiredObject.Get(), {1.25, 1.25}, 0.25).Real();
  co_await RealSeconds(1.5);
  ScaleTo(RequiredObject.Get(), {0, 0}, 0.5).With(Ease::IN_BACK).Real();
  co_await RealSeconds(0.5);
  // Puts the scale back from 0 to 1, so that the mark has its normal size if Init shows it again.
  Disabled();
  RequiredObject->SetActive(false);
}

// A celebration may be left early.
void UISelectDrone::Disabled() {
  // The copy hangs under the popup and not under this card, so it has to be removed by hand.
  if (m_Clone) m_Clone->Destroy();
  EffectUnlock->SetActive(false);
  Tween::Stop(RequiredObject.Get());
  RequiredObject->SetLocalScale(1);
}

void PopupDrone::Created() {
  Init(false);
  EventManager::StartListening("UpdateGoldenTicketStatus", this, &PopupDrone::UpdateGoldenTicketAmount);
  EventManager::StartListening("BuyIAPSuccess", this, &PopupDrone::UpdateGoldenTicketAmount);
  // The ratio is cut to a whole number: 1.78 becomes 1 and gets four columns, while 2.1 keeps the
  // layout's own count.
  if (int(Screen::Ratio()) <= 1) csf->Columns = 4;
}

void PopupDrone::Enabled() {
  MainPopup::Enabled();
  // A celebration that was left early may have kept the blocker on.
  Blocker->SetActive(false);
  InitData();
  Select(1);
  UpdateGoldenTicketAmount();
  Start(Appear());
}

// Everything is shrunk to nothing before the first wait, so no card shows at full size ahead of
// its turn. The cards then grow 0.1 seconds apart, each over half a second.
Routine PopupDrone::Appear() {
  PanelInfo->SetLocalScale(0);
  for (const Ref<UISelectDrone>& drone : ListDrone) drone->GetObject()->SetLocalScale(0);
  ScaleTo(PanelInfo.Get(), {1, 1}, 0.5).With(Ease::BACK).Real();
  for (size_t i = 0; i < ListDrone.size(); ++i) {
    ScaleTo(ListDrone[i]->GetObject(), {1, 1}, 0.5).With(Ease::BACK).Real();
    co_await RealSeconds(0.1);
  }
}

void PopupDrone::OnClose() {
  EventManager::TriggerEvent("OnUpdateAchievementHelper");
  MainPopup::OnClose();
}

void PopupDrone::InitData() {
  for (const Ref<UISelectDrone>& drone : ListDrone) drone->Init();
}

// IDs start at 1 and the list at 0, so the ID of one drone is the index of the next: After(2)
// returns ListDrone[2], which is drone 3. This needs the list to be in order of ID.
UISelectDrone* PopupDrone::After(int id) const {
  return size_t(id) < ListDrone.size() ? ListDrone[size_t(id)].Get() : nullptr;
}

// Choosing the same drone again is how a card has its details refreshed after a purchase.
void PopupDrone::Select(int id) {
  for (const Ref<UISelectDrone>& drone : ListDrone) {
    drone->Mark(drone->ID == id);
    if (drone->ID == id) UpdateInfo(*drone);
  }
}

void PopupDrone::UpdateInfo(const UISelectDrone& item) {
  DroneName->Set(TextOfDrone(kNames, item.ID));
  DroneDescription->Set(TextOfDrone(kDescriptions, item.ID));
  const CharacterInfo* info = Catalogue().GetPetInfoByID(item.ID);
  const int level = MyMachines().GetPartLevelByID(item.ID, PartType::DRONE);
  // At level 3, with an increaseValue2 of 5 and a value2 of 10, the bonus reads +25%.
  DroneBonus->Set("+" + std::to_string(info ? level * info->increaseValue2 + info->value2 : 0) + "%");
  for (int stat = 0; stat < int(listStat.size()); ++stat) {
    // The rows of listStat must follow the order of the Stat enum. A row that the drone does not
    // list in its Stats is hidden.
    const bool isTold = std::ranges::count(item.Stats, UISelectDrone::Stat(stat)) > 0;
    listStat[size_t(stat)]->SetActive(isTold);
    if (isTold) Need<Text>(Need(*listStat[size_t(stat)], "Value")).Set(item.ValueOf(UISelectDrone::Stat(stat)));
  }
}

void PopupDrone::UpdateGoldenTicketAmount() {
  // The events can arrive while the popup is closed. Nothing is lost by leaving then, as Enabled
  // asks for the amount again.
  if (!IsActive()) return;
  m_TextGoldenTicketAmount->Set(std::to_string(MyWallet().GetGoldenTicket()));
  Object* amount = m_TextGoldenTicketAmount->GetObject();
  amount->SetLocalScale(1.4);
  ScaleTo(amount, {1, 1}, 0.25).With(Ease::ELASTIC).Real();
}

void PopupDrone::GoShop() { OpenPopup(UIID::POPUP_GOLDEN_TICKET, {}, false); }
