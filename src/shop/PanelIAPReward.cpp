/*
 * Shows the outcome of a purchase. StartShow picks the success or the failure panel, and on
 * success fills the tiles and starts Reveal, which brings them in one by one while Back and OK are
 * disabled.
 */
#include "shop/PanelIAPReward.h"

#include "engine/Crypto.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "shop/Purchaser.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"

REGISTER(PanelIAPReward)

void PanelIAPReward::SetTitle(const std::string& title) { Title->Set(UpperCase(title)); }

void PanelIAPReward::StartShow(const ItemPackageList& contents, bool isSuccess) {
  PanelSuccess->SetActive(isSuccess);
  PanelFailure->SetActive(!isSuccess);
  // A failure ends here, without tiles or Reveal. The text depends on whether the store was
  // initialized at all.
  if (!isSuccess) return PanelFailure->Set(GameText(Purchaser::Instance()->IsInitialized() ? 1270 : 1287));
  FillList(m_Items, ItemReward, contents.size(),
           [&](UIItemPack& tile, int i) { tile.Setup(*contents[size_t(i)], "x"); });
  Start(Reveal());
}

void PanelIAPReward::OnClose() {
  GetObject()->Destroy();
  PopupUnlockSkill_ShipSucess::ShowNewMachines();
}

Routine PanelIAPReward::Reveal() {
  // Closing has to wait until the last tile has started: four tiles take 4 * 0.25 = 1 second. Each
  // animation lasts 0.5, so neighbours overlap.
  for (const Ref<Button>& button : {Back, OK}) button->IsInteractable = false;
  for (size_t i = 0; i < m_Items.size(); ++i) {
    Object* tile = m_Items[i]->GetObject();
    tile->SetLocalScale(3);
    ScaleTo(tile, {1, 1}, 0.5).With(Ease::IN_OUT).Real();
    FadeTo(tile, 1, 0.5).With(Ease::IN_OUT).Real();
    co_await RealSeconds(0.25);
  }
  for (const Ref<Button>& button : {Back, OK}) button->IsInteractable = true;
}
