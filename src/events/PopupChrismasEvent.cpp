/*
 * Lets the player choose one of four bosses and its normal or heroic form, shows its cost and
 * drops, and starts the fight. Setup and both rows of tabs lead to Select, which stores the choice
 * for the next visit, passes it to the game and redraws what depends on it. The duel button is
 * also updated by itself whenever "UpdateEventItem" arrives.
 */
#include "events/PopupChrismasEvent.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "shop/ProductIDs.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupChrismasEvent)

namespace {

constexpr int kBosses = 4;
constexpr const char *kBoss = "CurrentBossSelect", *kMode = "CurrentBossModeSelect"; // the player's last choice

// The four normal forms come first and then the four heroic ones, so BossNoelEventType must keep
// that order: boss 2 is 2 when normal and 2 + 1 * 4 = 6 when heroic.
BossNoelEventType TypeOf(int boss, int mode) { return static_cast<BossNoelEventType>(boss + mode * kBosses); }

// A boss opens with the one before it, and in its heroic form with itself.
bool IsOpen(int boss, int mode) {
  // Normal boss 2 asks for kills of normal boss 1, heroic boss 2 for kills of normal boss 2. The
  // first test also keeps boss - 1 from becoming -1.
  return (boss == 0 && mode == 0) || MyProgress().IsBossKillEnough(TypeOf(mode ? boss : boss - 1, 0));
}

// Gold and socks for certain, and one of the others.
std::vector<BossDrop> DropsOf(const NoelBossReward& boss) {
  std::vector<BossDrop> drops;
  for (const auto& [item, amounts] : boss.amountRangeDics) {
    const bool isCertain = item == Item::GOLD || item == Item::EVENT_XMAS;
    const int percent = isCertain ? 100 : int(std::lround(boss.chanceTable.GetPercentage(item)));
    const auto shortOf = [](int amount) {
      // Thousands are cut, not rounded: 12500 becomes "12k", while 9999 is written in full.
      return amount >= 10000 ? std::to_string(amount / 1000) + "k" : std::to_string(amount);
    };
    std::string text = shortOf(amounts.front());
    if (amounts.back() > amounts.front()) text += "-" + shortOf(amounts.back());
    // A chance that rounds to 0 percent is left out of the list.
    if (percent > 0) drops.push_back({item, text, percent});
  }
  // Highest chance first; stable, so equal chances keep the order of the table.
  std::ranges::stable_sort(drops, std::greater(), &BossDrop::percent);
  return drops;
}

}

void PopupChrismasEvent::Created() {
  EventHub::Created();
  EventManager::StartListening("UpdateEventItem", this, &PopupChrismasEvent::UpdateBossDuelButton);
}

void PopupChrismasEvent::Setup() {
  EventHub::Setup();
  Select(Settings::GetInt(kBoss), Settings::GetInt(kMode));
}

void PopupChrismasEvent::OnSelectBoss(int boss) { Select(boss, m_Modes->Chosen); }
void PopupChrismasEvent::OnSelectMode(int mode) { Select(m_Bosses->Chosen, mode); }

void PopupChrismasEvent::Select(int boss, int mode) {
  // Stored or passed values may be out of range; clamping here guards the array of ticket costs
  // further down.
  boss = std::clamp(boss, 0, kBosses - 1);
  mode = std::clamp(mode, 0, 1);
  Settings::SetInt(kBoss, boss);
  Settings::SetInt(kMode, mode);
  Hub().SPECIAL_EVENT_SELECTED_BOSS_ID = boss;
  MyProgress().SetCurrentGameMode(mode ? GameMode::HARD : GameMode::NORMAL);
  // The tabs must be set before UpdateBossDuelButton runs, because it reads the choice from them.
  m_Bosses->Choose(boss);
  m_Modes->Choose(mode);
  int i = 0;
  for (const Object* tab : m_Bosses->GetObject()->Children()) {
    tab->Find("Lock")->SetActive(!IsOpen(i, mode));
    tab->Find("Defeated")->SetActive(MyProgress().IsNoelBossKilled(TypeOf(i, mode)));
    ++i;
  }
  // The heroic form costs twice the tickets of the normal one.
  m_TextTicketCost->Set("-" + std::to_string(GameData::m_BossDuelTicketArray[size_t(boss)] * (mode + 1)));
  // Without rewards in the catalogue the list of drops is simply empty.
  const NoelBossReward* rewards = Catalogue().GetNoelBossRewards(TypeOf(boss, mode));
  const auto drops = rewards ? DropsOf(*rewards) : std::vector<BossDrop>();
  FillList(m_Drops, m_DropSample, drops.size(), [&drops](UIBossDrop& tile, int k) { tile.Setup(drops[size_t(k)]); });
  UpdateBossDuelButton();
}

void PopupChrismasEvent::UpdateBossDuelButton() {
  const int boss = m_Bosses->Chosen, mode = m_Modes->Chosen;
  m_ButtonBossDuel->IsInteractable = IsOpen(boss, mode) && MyWallet().IsEnoughtDuelTicket(TypeOf(boss, mode));
}

void PopupChrismasEvent::OnBossDuel() { StartFight(PlayMode::PM_BOSS_EVENT_CHRISTMAS); }

void PopupChrismasEvent::OnBuyItems() {
  std::vector<PackOffer> packs = {{kProductIDEventItem},
                                  {kProductIDEventItem2, kProductIDEventItem2Sale},
                                  {kProductIDEventItem3, kProductIDEventItem3Sale}};
  // The doubling pack leads the list until the wallet reports that the player has it.
  if (!MyWallet().IsDoubleChristmasEventItem()) packs.insert(packs.begin(), {kProductIDX2EventItem});
  ShowPacks(packs);
}
