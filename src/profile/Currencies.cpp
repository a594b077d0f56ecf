// The service's currencies: the record's own operations, which also tell the screens and analytics.

#include "core/EventManager.h"
#include "engine/Files.h"
#include "events/EventShop.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

// Passes currency calls on to the player's record and adds what the record alone doesn't do. A
// change goes to the record first; then the screens are told if isUpdate is set, analytics hears
// of it where a channel is logged, and the record is saved on the device. Gems and golden tickets
// earned through a named channel are also sent on to the cloud. Questions about amounts and
// boosters are mostly plain forwarding, while the free boss duel lives in the device's settings
// under this key and not in the record.
constexpr const char* kFreeBossDuel = "key_boss_duel";

}

// What was earned or paid for something is on disk before the frame ends; gold that a battle strews can wait.
BigNumber ProfileManager::AddGold(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const BigNumber gold = MyProfile().AddGold(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGold");
  if (channel != CURRENCY_CHANNEL::NONE) AnalyticsManager::LogGoldChannel(channel, amount);
  // The argument asks for the cooldown check, so gold without a channel may be saved later, while
  // gold from a named channel is saved at once. Many small pickups thus don't each cost a write.
  MyProfile().SaveDataToLocal(channel == CURRENCY_CHANNEL::NONE);
  return gold;
}

int ProfileManager::AddGem(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const int gems = MyProfile().AddGem(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateDiamond");
  // Saves before the early return below, so gems without a channel are kept on the device too;
  // they only skip analytics and the cloud.
  MyProfile().SaveDataToLocal(false);
  if (channel == CURRENCY_CHANNEL::NONE) return gems;
  AnalyticsManager::LogGemChannel(channel, amount);
  SaveUserDataToCloud();
  return gems;
}

int ProfileManager::AddGoldenTicket(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const int tickets = MyProfile().AddGoldenTicket(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGoldenTicket");
  MyProfile().SaveDataToLocal(false);
  if (channel == CURRENCY_CHANNEL::NONE) return tickets;
  AnalyticsManager::LogGoldenTicketChannel(channel, amount);
  // Comes after the local save. It does nothing while IsReadyToCloudSave says no, for instance
  // while the player still has to choose between two records.
  SaveUserDataToCloud();
  return tickets;
}

BigNumber ProfileManager::ConsumeGold(const BigNumber& amount, CONSUME_CHANNEL channel, bool isUpdate) {
  const BigNumber gold = MyProfile().ConsumeGold(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGold");
  // Only the logged figure is turned into a double; the record was charged with the BigNumber
  // itself.
  if (channel != CONSUME_CHANNEL::NONE) AnalyticsManager::LogGoldConsumeChannel(channel, amount.ToDouble());
  MyProfile().SaveDataToLocal(false);
  return gold;
}

int ProfileManager::ConsumeGem(int amount, CONSUME_CHANNEL channel, bool isUpdate) {
  const int gems = MyProfile().ConsumeDiamond(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateDiamond");
  if (channel != CONSUME_CHANNEL::NONE) AnalyticsManager::LogGemConsumeChannel(channel, amount);
  // Spending is saved at once but, unlike earning through a channel, doesn't ask for a cloud save
  // here.
  MyProfile().SaveDataToLocal(false);
  return gems;
}

int ProfileManager::ConsumeGoldenTicket(int amount, CONSUME_CHANNEL, bool isUpdate) {
  const int tickets = MyProfile().ConsumeGoldenTicket(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGoldenTicket");
  MyProfile().SaveDataToLocal(false);
  return tickets;
}

bool ProfileManager::IsEnoughGold(const BigNumber& amount) const { return MyProfile().IsEnoughGold(amount); }
bool ProfileManager::IsEnoughGem(int amount) const { return MyProfile().IsEnoughDiamond(amount); }
bool ProfileManager::IsEnoughGoldenTicket(int amount) const { return MyProfile().IsEnoughGoldenTicket(amount); }
bool ProfileManager::IsEnoughLifeToPlay(int amount) const { return MyProfile().IsEnoughLifeToPlay(amount); }
bool ProfileManager::IsEnoughLifeToPlayBossMode(int amount) const {
  return MyProfile().IsEnoughLifeToPlayBossMode(amount);
}
bool ProfileManager::IsEnoughStar(int amount) const {
  // Either of the first two conditions opens everything that costs stars, whatever the player has.
  // Gold and gems have no such way round at this level.
  return MyProfile().IsGoodToReleaseAllCondition() || Hub().IsInGodMode() || MyProfile().IsEnoughStar(amount);
}

void ProfileManager::AddPreBooster(PreBoosterType type, int amount) { MyProfile().AddPreBooster(int(type), amount); }
void ProfileManager::AddSuperPreBooster(SuperPreBoosterType type, int amount) {
  MyProfile().AddSuperPrebooster(type, amount);
}
// The caller gets a reference and no copy, so it shouldn't be held while another record may take
// this one's place.
const std::vector<bool>& ProfileManager::GetUsingPreBooster() const { return MyProfile().GetUsingPreBooster(); }
const std::map<SuperPreBoosterType, int>& ProfileManager::GetUsingSuperPreBooster() const {
  return MyProfile().GetUsingSuperPreBooster();
}
bool ProfileManager::IsUsingPreBooster(PreBoosterType type) const { return MyProfile().IsUsingPreBooster(int(type)); }

// A device that has stored nothing yet gets 1, so the first duel is free.
int ProfileManager::GetFreeBossDuelTime() const { return Settings::GetInt(kFreeBossDuel, 1); }
void ProfileManager::ResetFreeBossDuelTime() {
  // Sets the count instead of adding to it: unused free duels don't pile up.
  Settings::SetInt(kFreeBossDuel, 1);
  AnalyticsManager::LogResetBossDuelTime();
}
void ProfileManager::ConsumeFreeBossDuelTime() { Settings::SetInt(kFreeBossDuel, 0); }

bool ProfileManager::IsSaleEventItem() const { return MyProfile().IsSaleEventItem(); }

void ProfileManager::ResetAlienShop() {
  WeeklyEventManager::Instance()->GetAlienModeShop()->ResetShopItem();
  MyProfile().ConsumeAutoResetAlienShop();
  // Told last, so that the screens find both the new items and the used-up reset.
  EventManager::TriggerEvent("UpdateAlienShop");
}
