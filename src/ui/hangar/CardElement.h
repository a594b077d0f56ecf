#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Animator.h"
#include "engine/Controls.h"
#include "engine/Object.h"

// One level of a card, under lock and key until it is the player's.
class UICard : public Component {
 public:
  FIELDS(Component, ImgIcon, TxtInfo, m_LockedImage, m_LockAnimation, m_UnlockEffect, animator, btnSelect)
  using Selected = std::function<void(int id, int level, bool isUnlocked)>;

  void Created() override;
  void Init(int id, int lv, Selected selectEvent);
  void SetIcon(Picture sp) { ImgIcon->SetPicture(sp); }
  void SetInfo(const std::string& s) { TxtInfo->Set(s); }
  void CheckUnlock();
  void OnUnlockSuccess(); // the lock breaks, which takes the whole screen's attention
  void TriggerAnimator(const char* trigger) { animator->SetTrigger(trigger); }

 private:
  Routine Reveal();

  Ref<Image> ImgIcon;
  Ref<Text> TxtInfo;
  Ref<Object> m_LockedImage, m_UnlockEffect;
  Ref<Animator> m_LockAnimation, animator;
  Ref<Button> btnSelect;
  int cardID = 0, level = 0;
  bool isUnlock = false;
  Selected selectedEvent;
};

// A card with its three levels, one of them selected.
class CardElement : public Component {
 public:
  FIELDS(Component, _myCards, _txtName, _txtTotal, imgSelectedCard)

  void EachFrame() override;
  void SetupName(const std::string& name) { _txtName->Set(name); }
  void SetLabelTotal(const std::string& total) { _txtTotal->Set(total); }
  void ShowCard(int orderID) { At(_myCards, size_t(orderID))->SetActive(true); }
  void HideCard(int orderID) { At(_myCards, size_t(orderID))->SetActive(false); }
  void SetupCard(int id, int level, Picture spriteIcon, const std::string& strInfo, UICard::Selected selectCardEvent);
  void SelectCard(int cardOrder) { selectedOrder = cardOrder; }
  void UnlockCardLevel(int level) { At(_myCards, size_t(level - 1))->OnUnlockSuccess(); }
  void ShowCard(); // the levels come in, one after the other

 private:
  Routine Show();

  std::vector<Ref<UICard>> _myCards;
  Ref<Text> _txtName, _txtTotal;
  Ref<Object> imgSelectedCard;
  int selectedOrder = 1;
};
