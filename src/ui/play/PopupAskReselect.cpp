/*
 * Asks whether a machine shall become the permanent choice, and takes the payment for it. Setup
 * stores the machine and its price, and OnSetDefault then uses both, so Setup must come first.
 */
#include "ui/play/PopupAskReselect.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupReSelect.h"

REGISTER(PopupAskReselect)

void PopupAskReselect::Enabled() {
  _txtTitle->Set(GameText(122));
  _txtDes->Set(GameText(374));
  _txtBtCancle->Set(GameText(63));
  OpenScaled();
}

bool PopupAskReselect::IsFree() const {
  const PlayerProfile& profile = Profile();
  return profile.IsOwnerPart(m_DeviceID, m_PartType) || profile.HasPermanentSelectShip();
}

void PopupAskReselect::Setup(int _id, const Picture& _sp, PartType _pt) {
  m_DeviceID = _id;
  m_PartType = _pt;
  m_Price = Catalogue().GetPernamentSelectPrice(_id, _pt);
  const bool isPaid = !IsFree() && ProfileManager::Instance()->GetFreeReselect() == 0;
  isPaid ? _btSetDefault->Show({Item::GEM, m_Price}) : _btSetDefault->Show(GameText(130));
  // Maps each picture to the kind of part it stands for. For SUB, pictures 1 and 2 are shown and
  // the others hidden.
  constexpr PartType kPlaces[] = {PartType::MAIN, PartType::SUB, PartType::SUB, PartType::COREPOWER};
  for (size_t i = 0; i < std::min(m_ImageParts.size(), std::size(kPlaces)); ++i) {
    m_ImageParts[i]->SetActive(kPlaces[i] == _pt);
    m_ImageParts[i]->SetPicture(_sp);
  }
}

void PopupAskReselect::OnSetDefault() {
  if (IsClosing) return;
  // The order matters: whoever may choose for free keeps the free reselect, and gems are charged
  // only when there was no free reselect to consume.
  if (!IsFree() && !ProfileManager::Instance()->ConsumeFreeReselect() &&
      !Pay({Item::GEM, m_Price}, CONSUME_CHANNEL::SET_DEFAULT_DEVICE))
    return;
  // The popup may be absent; the profile is updated either way.
  if (PopupReSelect* reselect = GUIManager::Instance()->Get<PopupReSelect>(UIID::RESELECT))
    reselect->SetDefault(m_DeviceID, m_PartType);
  Profile().SetPernamentPart(m_DeviceID, m_PartType);
  ProfileManager::Instance()->SelectPart(m_DeviceID, m_PartType);
  EventManager::TriggerEvent("UpdateShopInfo");
  OnClose();
}

void PopupAskReselect::OnClose() {
  // Sent on every close, whether or not the machine was chosen.
  EventManager::TriggerEvent("ResumeFire");
  CloseScaled();
}
