/*
 * Draws two kinds of booster slot and, for the super boosters, puts the chosen number into use in
 * the wallet. Setup gives a super slot its type, which the later wallet calls go by; a change of
 * the number in use ends in UpdateActiveState, which draws it.
 */
#include "ui/menus/UIPreBooster.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerWallet.h"
#include "ui/play/PopupBuyPrebooster.h"

REGISTER(UIPreBooster)
REGISTER(UISuperPrebooster)

void UIPreBooster::SetState(int state) {
  const bool isNone = state == -1, isUsed = state == 1;
  m_ImageButton->Tint = isNone ? m_DisableColor : Color();
  m_ImageButton->GetObject()->SetLocalScale(isUsed ? 1.2 : 1);
  m_ImageSelected->SetActive(isUsed);
  m_LabelAmount->SetActive(!isNone);
  m_ButtonAdd->SetActive(!isUsed);
  if (m_ButtonAddSprites.size() == 2) m_ImageAdd->SetPicture(m_ButtonAddSprites[isNone ? 1 : 0]);
  m_ImageAdd->Tint.a = isNone ? 1 : 0;
}

void UISuperPrebooster::Created() {
  // One button does both jobs. The amount includes those in use, so a slot whose whole stock is in
  // use can still be switched off.
  m_ButtonAdd->AddListener([this] { m_RemainingAmount < 1 ? OnAddMore() : Switch(); });
  EventManager::StartListening("UpdatePreBooster", this, &UISuperPrebooster::UpdateRemainingPreBooster);
}

void UISuperPrebooster::Setup(SuperPreBoosterType type, int remainAmount) {
  m_PreboosterID = type;
  m_CurrentActive = 0;
  m_RemainingAmount = remainAmount;
  UpdateRemainingPreBooster();
}

// The profile moves what is switched on out of its view of the stock; the label keeps the count before that.
void UISuperPrebooster::SetUsing(int amount) {
  // With 2 left and 3 asked for, 2 are used.
  m_CurrentActive = m_IsSwitchedOff ? 0 : std::min(m_RemainingAmount, amount);
  MyWallet().ActiveSuperBooster(m_PreboosterID, m_CurrentActive);
  UpdateActiveState();
}

// All that can be carried, or none.
void UISuperPrebooster::Switch() {
  PlayerWallet& profile = MyWallet();
  // Set before SetUsing, which reads it: with 2 in use the flag turns true and SetUsing gives 0;
  // pressed again, it turns false and the slot fills.
  m_IsSwitchedOff = m_CurrentActive > 0;
  profile.ClearActiveSuperBooster(m_PreboosterID);
  SetUsing(profile.GetMaxCarriableSuperBooster(m_PreboosterID));
}

void UISuperPrebooster::UpdateRemainingPreBooster() {
  const PlayerWallet& profile = MyWallet();
  const int places = profile.GetMaxCarriableSuperBooster(m_PreboosterID);
  for (int i = 0; i < int(m_ImageActiveLevels.size()); ++i) m_ImageActiveLevels[i]->Show(i < places);
  // With 3 owned and 2 in use, the wallet's view is 1, and 1 + 2 gives the 3 to show.
  m_RemainingAmount = profile.GetTempSuperPreBooster(m_PreboosterID) + m_CurrentActive;
  UpdateActiveState();
}

void UISuperPrebooster::UpdateActiveState() {
  for (int i = 0; i < int(m_ImageActiveLevels.size()); ++i) m_ImageActiveLevels[i]->Turn(i < m_CurrentActive);
  m_LabelRemaining->Set(m_RemainingAmount < 1 ? "+" : std::to_string(m_RemainingAmount));
  m_ImageButtonAdd->Tint.a = m_RemainingAmount < 1 ? 1 : 0;
  Turn(m_CurrentActive != 0);
}

void UISuperPrebooster::Turn(bool isOn) {
  if (m_StateButtonSprites.size() != 2) return;
  m_ImageButton->SetPicture(m_StateButtonSprites[isOn ? 0 : 1]);
  m_ImageButton->SetNativeSize();
}

void UISuperPrebooster::OnAddMore() { PopupBuyPrebooster::Open(m_PreboosterID); }
