/*
 * Checks whether the player can afford a price, takes it, and tells him what he lacks. Pay asks
 * ShortageOf first: a shortage goes to RefusePayment and nothing is taken, otherwise the currency
 * decides whether the profile service or TakeEventMoney does the taking, and a sound follows. Gold
 * and gems are compared by the service, other currencies through HeldOf. The amounts live in the
 * profile, so nothing is kept here between calls.
 */
#include "ui/base/Price.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"

namespace {

void TakeEventMoney(Item currency, int amount) {
  PlayerProfile& profile = Profile();
  // A season's currency is handled entirely by this return, so the event below is triggered only
  // for the other currencies.
  if (const Season* season = SeasonOf(currency)) return profile.ConsumeEventItem(season->type, amount);
  if (currency == Item::ENERGY_STONE) profile.ConsumeEnergyStone(amount);
  if (currency == Item::ALIEN_COIN) profile.Seasons().ConsumeWeeklyEventItem(amount, int(WeeklyEvent::ALIEN_MODE));
  EventManager::TriggerEvent("UpdateEventItem");
}

// What makes the player stronger for good sounds like more than a purchase.
void SoundPaid(CONSUME_CHANNEL channel) {
  switch (channel) {
    case CONSUME_CHANNEL::UPGRADE_MAINSHIP:
    case CONSUME_CHANNEL::UPGRADE_SUBSHIP:
    case CONSUME_CHANNEL::UPGRADE_COREPOWER:
    case CONSUME_CHANNEL::UPGRADE_SKILL:
    case CONSUME_CHANNEL::UNLOCK_CARD: return SoundManager::OnUpgradeSuccess();
    default: SoundManager::OnBuySuccess();
  }
}

}

// Stars are checked first, so a player who lacks both stars and money is told about the stars.
// Only one shortage is reported at a time.
Shortage ShortageOf(const Price& price) {
  const ProfileManager& service = *ProfileManager::Instance();
  if (price.stars > 0 && !service.IsEnoughStar(price.stars)) return Shortage::STAR;
  if (price.currency == Item::GOLD) return service.IsEnoughGold(price.amount) ? Shortage::NONE : Shortage::GOLD;
  if (price.currency == Item::GEM) return service.IsEnoughGem(price.amount.ToInt()) ? Shortage::NONE : Shortage::GEM;
  const BigNumber held = HeldOf(price.currency);
  // With 10 coins held, a price of 10 gives EVENT and a price of 9 gives NONE.
  const bool leavesSome = price.currency == Item::ALIEN_COIN; // the last of these can't be spent
  return (leavesSome ? held > price.amount : held >= price.amount) ? Shortage::NONE : Shortage::EVENT;
}

BigNumber HeldOf(Item item) {
  const PlayerProfile& profile = Profile();
  if (const Season* season = SeasonOf(item)) return profile.GetEventItem(season->type);
  switch (item) {
    case Item::GEM: return profile.GetGem();
    case Item::GOLDEN_TICKET: return profile.GetGoldenTicket();
    case Item::ENERGY_STONE: return profile.GetEnergyStone();
    case Item::ALIEN_COIN: return profile.Seasons().GetWeeklyEventItem(int(WeeklyEvent::ALIEN_MODE));
    case Item::BOSS_DUEL_TICKET: return profile.GetDuelTicket();
    case Item::EVENT_LOSTRING_DUEL_TICKET: return profile.GetLostRingDuelTicket();
    case Item::COOP_TICKET: return profile.GetRemainingCoopTicket();
    // Gold is answered here, and so is any item without a case above, so a new currency needs its
    // own case.
    default: return profile.GetGold();
  }
}

bool Pay(const Price& price, CONSUME_CHANNEL channel) {
  if (const Shortage missing = ShortageOf(price); missing != Shortage::NONE) {
    // The stars go along even when it is money that is missing, so the message can show both.
    RefusePayment(missing, price.stars);
    return false;
  }
  ProfileManager& service = *ProfileManager::Instance();
  if (price.currency == Item::GOLD) {
    service.ConsumeGold(price.amount, channel, true);
  } else if (price.currency == Item::GEM) {
    service.ConsumeGem(price.amount.ToInt(), channel, true);
  } else {
    TakeEventMoney(price.currency, price.amount.ToInt());
  }
  SoundPaid(channel);
  return true;
}

void RefusePayment(Shortage missing, int stars) {
  GUIManager* root = GUIManager::Instance();
  auto* message = root->Get<PopupMessage>(UIID::MESSAGE);
  // Without the message popup the refusal is silent, but Pay still returns false.
  if (!message) return;
  message->SetUICanvas(root->GetCurrentPopup(), nullptr); // the main menu's screens slide over to the shop
  if (missing == Shortage::GOLD) message->SetupStateErrorGold();
  if (missing == Shortage::GEM) message->SetupStateErrorGem();
  if (missing == Shortage::STAR) message->SetupStateErrorStar();
  if (stars > 0) message->ShowStars(stars);
  if (missing == Shortage::EVENT) message->SetupOKState(GameText(83), GameText(1361));
  root->ShowUIPopup(message, false);
}
