/*
 * Small services that screens share: finding controls, animating lists, labels and flying rewards,
 * and opening popups. Popups are looked up by ID through GUIManager, given their texts or setup
 * data, and only then shown. Animations outlive the call that starts them, so they hold Refs and
 * test them again before use, because the screen may be gone by then. Most of the movement runs on
 * real time and so doesn't depend on the speed of the game.
 */
#include "ui/base/ScreenHelpers.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/ItemPackage.h"
#include "data/PartItems.h"
#include "data/PartType.h"
#include "engine/Log.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"
#include "ui/menus/PopupMessage.h"
#include "ui/menus/PopupRewards.h"

Object& Need(const Object& holder, std::string_view name) {
  if (Object* found = holder.Find(name)) return *found;
  Log::Once(holder.Name() + " has no control called " + std::string(name));
  return *World::PlaceholderObject();
}

// Doesn't search by itself: the Need templates call it after their own Get has found nothing.
Component& NeedPart(const Object& holder, const ClassInfo& part) {
  Log::Once(holder.Name() + " has no " + part.name);
  return *World::Placeholder(part);
}

void PopRows(const Ref<Object>& list, double pause, double first) {
  int row = 0;
  for (Object* child : list->Children()) {
    // Hidden rows don't use up a turn, so the visible ones follow each other without gaps. With a
    // pause of 0.05 and no first delay, the third visible row starts after 0.1 seconds.
    if (!child->IsSelfActive()) continue;
    child->SetLocalScale(0);
    ScaleTo(child, {1, 1}, 0.3).Delay(first + pause * row++).With(Ease::BACK).Real();
  }
}

void Tick(const Ref<Text>& label, std::function<std::string()> words) {
  // A label has one ticker at most, so a second Tick on it replaces the words of the first.
  if (label) label->GetObject()->GetOrAdd<UITicker>()->m_Words = std::move(words);
}

// Going from 0 to 100 in 10 steps shows 10, 20 and so on to 90, each followed by a pause, and then
// 100. The starting value itself isn't shown, and with one step or fewer the target appears at
// once.
Routine CountUp(Ref<Text> label, double from, double target, int steps, double pause,
                std::function<std::string(double)> format) {
  for (int i = 1; i < steps; ++i) {
    if (label) label->Set(format(from + (target - from) * i / steps));
    co_await RealSeconds(pause);
  }
  // Set from the target itself and not from the sum above, so rounding can't leave the label
  // slightly off.
  if (label) label->Set(format(target));
}

void SetLook(const Ref<Button>& button, const std::vector<Picture>& looks, bool isOn) {
  if (Image* image = button->Get<Image>(); image && looks.size() == 2) image->SetPicture(looks[isOn ? 0 : 1]);
}

UICanvas* FindScreen(UIID id) { return GUIManager::Instance()->GetUICanvasByID(id); }

UICanvas* PreparePopup(UIID id, const Data& setup) {
  UICanvas* popup = FindScreen(id);
  if (popup) popup->Call("Setup", setup);
  return popup;
}

void Ask(const std::string& title, const std::string& question, std::function<void()> onYes) {
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return;
  message->Setup2ButtonState(title, question, GameText(63), GameText(135), {}, std::move(onYes));
  GUIManager::Instance()->ShowUIPopup(message, false);
}

void OpenPopup(UIID id, const Data& setup, bool isClosePrevious) {
  GUIManager::Instance()->ShowUIPopup(PreparePopup(id, setup), isClosePrevious);
}

void OpenModeMenu(PlayMode mode, UIID menu) {
  // The mode is set before the popup is prepared, so the menu's Setup can already rely on it.
  MyProgress().SetPlayMode(mode);
  OpenPopup(menu);
}

void OpenHangar() {
  if (UICanvas* top = GUIManager::Instance()->GetCurrentPopup()) top->HidePopup();
  EventManager::TriggerEvent("SelectUpgradeButton");
}

void GiveReward(const ItemPackage& reward, PACK_SOURCE source, Vec2 from) {
  ProfileManager::Instance()->ProcessItemPack(reward, source, true);
  FlyReward(reward, from);
}

void FlyReward(const ItemPackage& reward, Vec2 from) {
  SoundManager::OnClaim();
  Hub().BlowRewardEffect(reward, reward.GetAmount(), from);
}

void FlyCoin(Vec2 from, const Ref<Object>& counter, double delay) {
  if (!counter) return;
  const Ref<Object> coin = SpriteManager::SpawnPool("FlyingGold");
  if (!coin) return;
  coin->SetPosition(from);
  // The counter's position is read anew at every step, so the coin still arrives when the counter
  // moves during the flight.
  const auto fly = [coin, counter, from](double t) {
    if (counter) coin->SetPosition(Vec2::Lerp(from, counter->Position(), Eased(Ease::IN, t)));
  };
  const auto arrive = [coin, counter] {
    // The coin goes back to its pool before the counter is tested, so it is returned even when the
    // counter has disappeared.
    SpriteManager::DespawnPool(coin.Get());
    if (!counter) return;
    SoundManager::PlayGetGoldFx();
    counter->SetLocalScale(1.25);
    ScaleTo(counter.Get(), Vec2::One(), 0.2).With(Ease::OUT).Real();
  };
  Change(coin.Get(), 0, 1, 0.45, fly).Delay(delay).Real().OnEnd(arrive);
}

// A single new machine skips the notice and goes straight to its own page. In other cases the
// notice comes first and its closing leads to the machines. Either way onClosed is handed on to
// ShowNewMachines and isn't called here.
void ShowReceived(const std::vector<ItemPackage>& rewards, std::function<void()> onClosed) {
  const auto showMachines = [onClosed] { PopupUnlockSkill_ShipSucess::ShowNewMachines(onClosed); };
  // Gold only fills in for an empty list, where front() must not be called. The size test below
  // then fails anyway.
  const Item first = rewards.empty() ? Item::GOLD : rewards.front().item;
  const bool isMachine = PartOf(first) != PartType::NONE && !IsPiece(first);
  if (rewards.size() == 1 && isMachine && MyMachines().HasNewMachine()) return showMachines();
  auto* notice = GUIManager::Instance()->Get<PopupRewards>(UIID::REWARDS);
  if (!notice) return;
  notice->Setup(rewards);
  notice->m_CloseCallback = showMachines;
  GUIManager::Instance()->ShowUIPopup(notice, false);
}

void ShowHint(const std::string& text) {
  constexpr double kSeconds = 2.5; // as long as its clip
  // Remembered between calls so that a new hint replaces the one still on screen instead of
  // covering it. The Ref turns empty once the hint has destroyed itself.
  static Ref<Object> shown;
  if (shown) shown->Destroy();
  shown = Template("Hint").Make(GUIManager::Instance()->GetMainCanvas());
  if (!shown) return;
  Need<Text>(Need(*shown, "Text")).Set(text);
  shown->DestroyAfter(kSeconds);
}

void RefuseUntilLevel(int levels) { ShowHint(Format(GameText(251), levels)); }
