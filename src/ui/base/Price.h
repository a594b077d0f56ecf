#pragma once

#include "core/BigNumber.h"
#include "data/Item.h"

// What something costs in the game's own money: gold, gems or an event's currency. The stars that a player must have
// earned besides stay his.
struct Price {
  Item currency = Item::GOLD;
  BigNumber amount;
  int stars = 0;
};

enum class Shortage { NONE, GOLD, GEM, STAR, EVENT };
Shortage ShortageOf(const Price& price); // what the player lacks

// Takes the price, or says what is missing and leads to the shop that sells it. Every payment of a screen is
//   if (!Pay({Item::GEM, 50}, CONSUME_CHANNEL::ASK_LIFE)) return;
bool Pay(const Price& price, CONSUME_CHANNEL channel);
void RefusePayment(Shortage missing, int stars = 0); // how many are needed, where they are

BigNumber HeldOf(Item item); // what the player has of a currency, or of a kind of ticket
