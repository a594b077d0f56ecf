#include "ui/base/Price.h"

#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/menus/PopupMessage.h"

Shortage ShortageOf(const Price& price) {
  const ProfileManager& service = *ProfileManager::Instance();
  if (price.stars > 0 && !service.IsEnoughStar(price.stars)) return Shortage::STAR;
  if (price.currency == Item::GEM) return service.IsEnoughGem(price.amount.ToInt()) ? Shortage::NONE : Shortage::GEM;
  return service.IsEnoughGold(price.amount) ? Shortage::NONE : Shortage::GOLD;
}

bool Pay(const Price& price, CONSUME_CHANNEL channel) {
  if (const Shortage missing = ShortageOf(price); missing != Shortage::NONE) {
    RefusePayment(missing);
    return false;
  }
  ProfileManager& service = *ProfileManager::Instance();
  if (price.currency == Item::GEM) {
    service.ConsumeGem(price.amount.ToInt(), channel, true);
  } else {
    service.ConsumeGold(price.amount, channel, true);
  }
  return true;
}

void RefusePayment(Shortage missing) {
  GUIManager* root = GUIManager::Instance();
  auto* message = root->Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return;
  message->SetUICanvas(root->GetCurrentPopup(), nullptr); // the main menu's screens slide over to the shop
  if (missing == Shortage::GOLD) message->SetupStateErrorGold();
  if (missing == Shortage::GEM) message->SetupStateErrorGem();
  if (missing == Shortage::STAR) message->SetupStateErrorStar();
  root->ShowUIPopup(message, false);
}
