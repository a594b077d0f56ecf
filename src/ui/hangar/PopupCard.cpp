/*
 * Fills the card screen from the catalogue and sells single card levels. A tap on a thumbnail
 * stores the card's id in the popup, redraws that card's levels and opens level 1 in the detail
 * panel; a tap on a level only refills the panel. Both steps look the card up by the stored id, so
 * the id has to be set first. A purchase is written to the profile by the detail panel, which then
 * reports the level back through a callback so that the card element can follow.
 */
#include "ui/hangar/PopupCard.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/CardElement.h"

REGISTER(UIMiniCard)
REGISTER(UICardDetails)
REGISTER(PopupCard)

namespace {

constexpr int kCardLevels = 3;

// Ten metres of the magnet's reach are one unit.
std::string ValueText(const CardInfo& card, float value) {
  // A stored 1.5 of card 1 becomes 15 before the unit string is added.
  return TextOf(card.id == 1 ? value * 10 : value) + card.attributeString;
}

Picture CardPicture(const CardInfo& card, int level) { return SpriteManager::GetCardSprite(card.id, level); }

}

void UIMiniCard::Created() {
  GUIManager::AddClickEvent(buttonSelect, [this] {
    // A second tap on the chosen card is ignored, as running the callback again would throw the
    // detail panel back to level 1.
    if (!isSelected) Select();
  });
}

void UIMiniCard::Setup(int _cid, Picture _sp, std::function<void(int)> _clickCallback) {
  cardID = _cid;
  onClickCallback = std::move(_clickCallback);
  imageCard->SetPicture(_sp);
}

void UIMiniCard::Select() {
  Mark(true);
  if (onClickCallback) onClickCallback(cardID);
}

void UIMiniCard::Mark(bool isNowSelected) {
  isSelected = isNowSelected;
  panelSelect->SetActive(isSelected);
  const double size = isSelected ? 250 : 180;
  rectTransform->SetSize({size, size});
  imageCard->Tint = isSelected ? Color{} : Color{0.5f, 0.5f, 0.5f, 1};
}

void UICardDetails::Setup(const CardInfo& info, int newLevel, bool isOwned, Picture sp,
                          std::function<void(int)> unlockSuccess) {
  // Only the address is kept, so the card must stay in place for as long as the panel can update
  // or buy.
  cardInfo = &info;
  level = newLevel;
  isUnlocked = isOwned;
  unlockSuccessEvent = std::move(unlockSuccess);
  imgCard->SetPicture(sp);
  textTitle->Set(info.GetTitle());
  textDescription->Set(Format(GameText(info.descriptionID), ValueText(info, info.GetValueByLevel(level))));
  btnUnlockByGold->Show({Item::GOLD, info.GetPrice(level)});
  btnUnlockByGem->Show({Item::GEM, info.GetDiamondPrice(level)});
  UpdateStatus();
}

void UICardDetails::UpdateStatus() {
  // An event takes precedence over the VIP rule: level 3 of an event card is won through the
  // event, while level 3 of another card needs the VIP rank.
  const bool isOfEvent = cardInfo->gameEventType != GAME_EVENT_TYPE::NONE, isOfVip = !isOfEvent && level == kCardLevels;
  const bool isSold = !isUnlocked && !isOfEvent && !isOfVip;
  const int stars = cardInfo->GetRequiredValue(level);
  const bool hasStars = MyProgress().IsEnoughStar(stars);
  panelPurchased->SetActive(isUnlocked);
  panelRequiredEvent->SetActive(!isUnlocked && isOfEvent);
  panelRequiredVip->SetActive(!isUnlocked && isOfVip);
  panelRequiredStar->SetActive(isSold && !hasStars);
  btnLockStar->SetActive(isSold && !hasStars);
  // Stars hold back the gold button only. Without enough of them the lock stands in its place, and
  // the gem button stays open.
  btnUnlockByGold->SetActive(isSold && hasStars);
  btnUnlockByGem->SetActive(isSold);

  textStarRequire->Set(Format(GameText(85), stars));
  textVipRequire->Set(GameText(242) + " " + std::to_string(cardInfo->requireVip));
  // A card with a requireVip of 0 still gets a picture name, vip_1, even if the panel that holds
  // it is hidden.
  imgVip->SetPicture(SpriteManager::GetSpriteByName("vip_" + std::to_string(std::max(cardInfo->requireVip, 1))));
  textEventRequire->Set(cardInfo->GetRequiredDescription(level));
  const bool isPumpkin = cardInfo->gameEventType == GAME_EVENT_TYPE::HALLOWEEN;
  imgEventItem->SetActive(isPumpkin || cardInfo->gameEventType == GAME_EVENT_TYPE::CHRISMAS);
  imgEventItem->SetPicture(SpriteManager::GetItemSprite(isPumpkin ? Item::EVENT_HALLOWEEN : Item::EVENT_XMAS));
}

void UICardDetails::OnUnlockByGold() { Buy({Item::GOLD, cardInfo->GetPrice(level)}); }
void UICardDetails::OnUnlockByGem() { Buy({Item::GEM, cardInfo->GetDiamondPrice(level)}); }

void UICardDetails::Buy(const Price& price) {
  // An owned level is turned away before Pay is called, so a repeated tap costs nothing. A failed
  // payment leaves the panel and the profile as they were.
  if (isUnlocked || !Pay(price, CONSUME_CHANNEL::UNLOCK_CARD)) return;
  isUnlocked = true;
  MyDevices().UnlockCard(cardInfo->id, level, true);
  UpdateStatus();
  // Told last, when the profile already holds the level.
  if (unlockSuccessEvent) unlockSuccessEvent(level);
}

void PopupCard::Created() {
  Init(false);
  EventManager::StartListening("UpdateCardInfo", this, &PopupCard::UpdateCardInfo);
  EventManager::StartListening("ShowBlock", this, &PopupCard::ShowBlock);
  EventManager::StartListening("HideBlock", this, &PopupCard::HideBlock);
}

void PopupCard::Enabled() {
  Setup();
  MainPopup::Enabled();
  if (!IsInMenu()) GUIManager::Instance()->ShowPanelMainButtons(true);
}

void PopupCard::Setup() {
  HideBlock(); // of a celebration that was left early
  const std::vector<CardInfo>& cards = Catalogue().GetCardInfoList();
  FillList(uiMiniCards, miniCardPrefab, cards.size(), [&](UIMiniCard& mini, int i) {
    const CardInfo& card = cards[size_t(i)];
    mini.Setup(card.id, CardPicture(card, 1), [this](int cid) { OnSelectMiniCard(cid); });
  });
  // Each opening starts from the first card. Select runs its callback even on a thumbnail that is
  // already marked, since the check for that sits in the click handler, and so the levels and the
  // panel are filled here too.
  if (!uiMiniCards.empty()) uiMiniCards.front()->Select();
}

void PopupCard::OnSelectMiniCard(int cid) {
  selectedCardID = cid;
  for (const Ref<UIMiniCard>& mini : uiMiniCards)
    if (mini->ID() != cid) mini->Unselect();
  // The levels are set up before one of them is picked, and both calls read selectedCardID.
  UpdateCardInfo();
  OnSelectCardLevel(1, MyDevices().IsUnlockCard(cid, 1));
  cardElement->ShowCard();
}

void PopupCard::UpdateCardInfo() {
  const CardInfo& info = *Catalogue().GetCardInfo(selectedCardID);
  cardElement->SetupName(info.GetTitle());
  for (int level = 1; level <= kCardLevels; ++level) {
    // Levels count from 1 and places from 0: a card with two levels hides place 2.
    if (level > info.GetCardCount()) {
      cardElement->HideCard(level - 1);
      continue;
    }
    cardElement->ShowCard(level - 1);
    cardElement->SetupCard(info.id, level, CardPicture(info, level), ValueText(info, info.GetValueByLevel(level)),
                           [this](int, int picked, bool isUnlocked) { OnSelectCardLevel(picked, isUnlocked); });
  }
  cardElement->SetLabelTotal(ValueText(info, float(MyDevices().GetTotalValueByCardID(info.id))));
}

void PopupCard::OnSelectCardLevel(int level, bool isUnlocked) {
  const CardInfo& info = *Catalogue().GetCardInfo(selectedCardID);
  cardElement->SelectCard(level - 1);
  uiCardDetail->Setup(info, level, isUnlocked, CardPicture(info, level),
                      [this](int bought) { OnUnlockCardSuccess(bought); });
}

// The detail panel has already updated itself by now.
void PopupCard::OnUnlockCardSuccess(int level) { cardElement->UnlockCardLevel(level); }
