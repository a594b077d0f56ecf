/*
 * Shows a card's levels with their locks, and plays the unlocking of one. CardElement passes each
 * level's data to its UICard, which asks the player's devices whether it is unlocked and reports
 * presses through the callback from SetupCard.
 */
#include "ui/hangar/CardElement.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDevices.h"
#include "ui/base/GUIManager.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"

REGISTER(UICard)
REGISTER(CardElement)

void UICard::Created() {
  // The fields are read at the press, so one handler serves every later Init. isUnlock is as
  // CheckUnlock last found it.
  GUIManager::AddClickEvent(btnSelect, [this] {
    if (selectedEvent) selectedEvent(cardID, level, isUnlock);
  });
}

void UICard::Init(int id, int lv, Selected selectEvent) {
  cardID = id;
  level = lv;
  selectedEvent = std::move(selectEvent);
  m_UnlockEffect->SetActive(false);
}

void UICard::CheckUnlock() {
  isUnlock = MyDevices().IsUnlockCard(cardID, level);
  m_LockedImage->SetActive(!isUnlock);
  m_LockAnimation->SetActive(!isUnlock);
  if (!isUnlock) m_LockAnimation->Play("idle", true);
}

void UICard::OnUnlockSuccess() {
  // Reveal ends this block with "HideBlock", so the "broken" animation has to reach its end.
  EventManager::TriggerEvent("ShowBlock");
  m_LockAnimation->Play("broken", false, [this] { Start(Reveal()); });
}

Routine UICard::Reveal() {
  m_LockAnimation->SetActive(false);
  m_UnlockEffect->SetActive(true);
  co_await RealSeconds(1);
  EventManager::TriggerEvent("HideBlock");
  PopupUnlockSkill_ShipSucess::Open(GameText(75), ImgIcon->Source);
  EventManager::TriggerEvent("UpdateCardInfo");
}

void CardElement::EachFrame() { imgSelectedCard->SetPosition(At(_myCards, size_t(selectedOrder))->Position()); }

void CardElement::SetupCard(int id, int level, Picture spriteIcon, const std::string& strInfo,
                            UICard::Selected selectCardEvent) {
  // Levels count from 1, places in the list from 0.
  UICard& card = *At(_myCards, size_t(level - 1));
  card.Init(id, level, std::move(selectCardEvent));
  card.CheckUnlock();
  card.SetIcon(spriteIcon);
  card.SetInfo(strInfo);
}

void CardElement::ShowCard() {
  for (const Ref<UICard>& card : _myCards) card->TriggerAnimator("Hide");
  // An earlier Show that is still waiting would otherwise make cards appear out of turn.
  StopRoutines();
  Start(Show());
}

Routine CardElement::Show() {
  for (size_t i = 0; i < _myCards.size(); ++i) {
    // The wait comes before each card, so the third appears after about 0.3 seconds.
    co_await RealSeconds(0.1);
    _myCards[i]->TriggerAnimator("Appear");
  }
}
