/*
 * Lists the rewards as tiles, grows the popup open and closes it after a pause, with
 * _IsEnableClose keeping taps from closing it during the growth.
 */
#include "ui/menus/PopupRewards.h"

#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupRewards)

void PopupRewards::Setup(const std::vector<ItemPackage>& rewards) {
  _txtTitle->Set(GameText(141));
  FillList(m_Rewards, m_RewardSample, rewards.size(), [&](UIItemPack& tile, int i) { tile.Setup(rewards[size_t(i)]); });
  // Only a single reward has its count repeated in the info line; for none or several the string
  // stays empty and the line is hidden.
  const std::string count = rewards.size() == 1 ? m_Rewards.front()->m_Description->Value : "";
  _txtInfo->SetActive(!count.empty()); // a machine or a device speaks for itself
  _txtInfo->Set(GameText(142) + " " + count);
}

void PopupRewards::SetupRewardGold(int gold) { Setup({{Item::GOLD, gold}}); }
void PopupRewards::SetupRewardGem(int gem) { Setup({{Item::GEM, gem}}); }

void PopupRewards::OnStartOpen() {
  UICanvas::OnStartOpen();
  // Ends a run left over from an earlier opening, whose timer would otherwise close this one too
  // early.
  StopRoutines();
  Start(Show());
}

Routine PopupRewards::Show() {
  constexpr double kGrow = 0.3, kStay = 2;
  _IsEnableClose = false;
  OpenScaled(kGrow);
  co_await RealSeconds(kGrow);
  _IsEnableClose = true;
  co_await RealSeconds(kStay);
  OnClose();
}

void PopupRewards::OnClose() {
  if (_IsEnableClose || !IsActive()) CloseScaled(0.2); // once it is covered nothing grows any more
}
