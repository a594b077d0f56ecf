#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/menus/MainPopup.h"

class CardElement;
class UIPriceButton;
struct CardInfo;
struct Price;

// The thumbnail of a card.
class UIMiniCard : public Component {
 public:
  FIELDS(Component, rectTransform, imageCard, panelSelect, buttonSelect)

  void Created() override;
  void Setup(int _cid, Picture _sp, std::function<void(int)> _clickCallback);
  void Select();
  void Unselect() { Mark(false); }
  int ID() const { return cardID; }

 private:
  void Mark(bool isNowSelected);

  Ref<Rect> rectTransform;
  Ref<Image> imageCard;
  Ref<Object> panelSelect;
  Ref<Button> buttonSelect;
  int cardID = 0;
  bool isSelected = false;
  std::function<void(int)> onClickCallback;
};

// What one level of a card does and what it takes: gold or gems with enough stars, a VIP rank, or its event.
class UICardDetails : public Component {
 public:
  FIELDS(Component, textTitle, textDescription, textVipRequire, textStarRequire, textEventRequire, btnUnlockByGold,
         btnUnlockByGem, btnLockStar, imgCard, imgVip, imgEventItem, panelRequiredVip, panelRequiredStar,
         panelRequiredEvent, panelPurchased)
  HANDLERS(Component, OnUnlockByGold, OnUnlockByGem)

  void Setup(const CardInfo& info, int newLevel, bool isOwned, Picture sp, std::function<void(int)> unlockSuccess);
  void OnUnlockByGold();
  void OnUnlockByGem();

 private:
  void UpdateStatus();
  void Buy(const Price& price);

  Ref<Text> textTitle, textDescription, textVipRequire, textStarRequire, textEventRequire;
  Ref<UIPriceButton> btnUnlockByGold, btnUnlockByGem;
  Ref<Image> imgCard, imgVip, imgEventItem;
  Ref<Object> btnLockStar, panelRequiredVip, panelRequiredStar, panelRequiredEvent, panelPurchased;
  const CardInfo* cardInfo = nullptr;
  int level = 1;
  bool isUnlocked = false;
  std::function<void(int)> unlockSuccessEvent;
};

// The cards: a strip of all of them, the levels of the chosen one, and the way to the next.
class PopupCard : public MainPopup {
 public:
  FIELDS(MainPopup, cardElement, uiCardDetail, panelBlock, miniCardPrefab)

  void Created() override;
  void Enabled() override;
  void Setup();

 private:
  void UpdateCardInfo();
  void OnSelectMiniCard(int cid);
  void OnSelectCardLevel(int level, bool isUnlocked);
  void OnUnlockCardSuccess(int level);
  void ShowBlock() { panelBlock->SetActive(true); }
  void HideBlock() { panelBlock->SetActive(false); }

  Ref<CardElement> cardElement;
  Ref<UICardDetails> uiCardDetail;
  Ref<Object> panelBlock;
  Ref<UIMiniCard> miniCardPrefab;
  std::vector<Ref<UIMiniCard>> uiMiniCards;
  int selectedCardID = 1;
};
