/*
 * Counts what the player owns and can spend, from gold to event items, and remembers purchases and
 * used gift codes. SavedWallet is the stored form; PlayerWallet changes it and adds working state
 * for the running game, such as gold as a number and the boosters chosen for a level. That state
 * is not saved, so after a load UpdateGold, ClearTempSuperBooster and UpdateSpinLevel have to
 * derive it from the saved fields. The operations differ in what they do when there is too little:
 * some refuse, some stop at zero, and some just subtract and leave the question to the caller.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Fields.h"
#include "profile/PlayMode.h"

// Declared without their values, which is enough here: an enum class has int underneath, so it can
// be passed and cast to an index.
enum class BossNoelEventType;
enum class GAME_EVENT_TYPE;
enum class PreBoosterType;

// Gold, gems, tickets, boosters and boxes, and what was bought for money.
struct SavedWallet {
  // Some counts carry a fixed offset, part of the saved numbers for good; read them through their operations.
  static constexpr int kEnergyStoneOffset = 2741, kIonOneOffset = 1873, kDeviceBoxOffset = 3119,
                       kCoopTicketOffset = 1597;
  static constexpr int m_MaxDailyBoughtSpin = 10, m_MaxDailyBoughtBox = 10;

  int m_Gold = 0; // of old saves; `sGold` took over
  // "-1" means that the balance has not yet been taken over from m_Gold; UpdateGold does that.
  std::string sGold = "-1";
  int m_Diamond = 0, m_GoldenTicket = 0, m_OffsetStar = 0, freeReselect = 0;
  // Empty in a new record until Repair gives them 4 and 2 places. The index is the booster's type.
  std::vector<int> m_PreBoosters, m_SuperPreBooster;
  // Raised by VIP ranks and saved; see UpdateMaxCarriableSuperBooster.
  int m_MaxCarriableSuperShield = 1, m_MaxCarriableSuperBoom = 1;
  int m_TotalStorageNormalBox = 0, m_TotalStorageEpicBox = 0, legendBoxKey = 0, legendBox = 0;
  int duelTicket = 0;
  int btk = 0;                  // tickets for Lost Ring duels
  int ncs = kEnergyStoneOffset; // energy stones
  int brc = kIonOneOffset;      // Ion One
  int jdi = kDeviceBoxOffset;   // device boxes
  int ecm = kCoopTicketOffset;  // co-op tickets
  // The key is "_" and the number of the event, as in "_1".
  std::map<std::string, int> eventItems;
  int x2Event1 = 0; // 1 while Christmas items count twice
  int m_RemainingSpinTime = 1, m_OwnerSpinTime = 1, totalSpinedTime = 0;
  int m_DailyBoughtBox = 0, m_DailyBoughtSpin = 0, m_TotalBoughtGem = 0;
  int m_ReviveFreeTime = 0, m_MaxReviveTime = 1, m_HasRemoveAds = 0, m_DoubleGoldState = 0;
  int m_UsingThisReplaceTime = 0, m_PermanentReselect = 0, m_FreeArenaTime = 1;
  int msc = 0; // 0 while a revival for gold is offered
  // The first list holds pack ids, the second positions in the first whose VIP points are settled.
  // Removing or reordering purchases would make those positions point to the wrong packs.
  std::vector<int> m_BoughtPack, m_ExecutedPack;
  std::vector<std::string> m_GiftsClaimed;
  // What is saved. Working members of PlayerWallet stay out on purpose, as they are derived or
  // last for one run.
  RECORD(m_Gold, sGold, m_Diamond, m_GoldenTicket, m_OffsetStar, m_PreBoosters, m_SuperPreBooster,
         m_MaxCarriableSuperShield, m_MaxCarriableSuperBoom, m_TotalStorageNormalBox, m_TotalStorageEpicBox,
         legendBoxKey, legendBox, duelTicket, btk, ncs, brc, jdi, ecm, eventItems, x2Event1, m_RemainingSpinTime,
         m_OwnerSpinTime, totalSpinedTime, m_DailyBoughtBox, m_DailyBoughtSpin, m_TotalBoughtGem, m_ReviveFreeTime,
         m_MaxReviveTime, m_HasRemoveAds, m_DoubleGoldState, m_UsingThisReplaceTime, m_PermanentReselect,
         m_FreeArenaTime, msc, m_BoughtPack, m_ExecutedPack, m_GiftsClaimed, freeReselect)

  void Repair(); // brings what was read within its limits
};

class PlayerWallet : public SavedWallet {
 public:
  // Gold, gems and golden tickets. ProfileManager's operations of these names also tell the screens and analytics.
  BigNumber AddGold(const BigNumber& amount);
  BigNumber ConsumeGold(const BigNumber& amount); // floors at 0; ask IsEnoughGold first
  // Allows a tiny relative shortfall of 1e-12 so that rounding in large numbers does not block a
  // purchase.
  bool IsEnoughGold(const BigNumber& amount) const;
  const BigNumber& GetGold() const { return totalGold; }
  void UpdateGold();
  int AddGem(int amount);
  int ConsumeDiamond(int amount); // refused when there are fewer
  bool IsEnoughDiamond(int amount) const { return m_Diamond >= amount; }
  int GetGem() const { return m_Diamond; }
  int AddGoldenTicket(int amount);
  int ConsumeGoldenTicket(int amount);
  bool IsEnoughGoldenTicket(int amount) const { return m_GoldenTicket >= amount; }
  int GetGoldenTicket() const { return m_GoldenTicket; }
  void SetGoldUserProperty();
  void SetGemUserProperty();
  void SetGoldenTicketUserProperty();

  // Boosters for the next level.
  void AddPreBooster(int index, int amount);
  void ConsumePreBooster(int index);
  int GetTotalPreBooster(int index) const;
  // Uses the enum's number as the place in the list, so the order of the types must match that of
  // the saved counts.
  int GetTotalPreBooster(PreBoosterType type) const { return GetTotalPreBooster(int(type)); }
  bool IsGoodToUsePrebooster(int index) const { return GetTotalPreBooster(index) > 0; }
  bool IsGoodToUsePrebooster(PreBoosterType type) const { return GetTotalPreBooster(type) > 0; }
  void UsePreBooster(int index, bool isUsing);
  void ClearUsingPreBooster();
  bool IsUsingPreBooster(int index) const;
  const std::vector<bool>& GetUsingPreBooster() const { return m_UsingPreBoost; }
  void AddSuperPrebooster(SuperPreBoosterType type, int amount);
  void ActiveSuperBooster(SuperPreBoosterType type, int amount);
  void AddActiveSuperBooster(SuperPreBoosterType type, int amount);
  void ClearActiveSuperBooster();
  void ClearActiveSuperBooster(SuperPreBoosterType type);
  // Makes all owned super boosters available for choosing. Needed after a load, because the
  // working list starts empty and is indexed by type.
  void ClearTempSuperBooster() { m_TempSuperPreBooster = m_SuperPreBooster; }
  void ConsumeSuperBooster(SuperPreBoosterType type, int amount);
  void UseSuperBooster(SuperPreBoosterType type, int amount);
  int GetMaxCarriableSuperBooster(SuperPreBoosterType type) const;
  int GetMaxCarriableSuperShield() const { return m_MaxCarriableSuperShield; }
  int GetMaxCarriableSuperBoom() const { return m_MaxCarriableSuperBoom; }
  void UpdateMaxCarriableSuperBooster();
  const std::vector<int>& GetTotalSuperPreBooster() const { return m_SuperPreBooster; }
  const std::vector<int>& GetTotalTempSuperPreBooster() const { return m_TempSuperPreBooster; }
  int GetTempSuperPreBooster(SuperPreBoosterType type) const;
  // May lack a type that was not chosen yet; such a type counts as 0.
  const std::map<SuperPreBoosterType, int>& GetUsingSuperPreBooster() const { return m_UsingSuperPreBooster; }

  // The lucky wheel and boxes.
  void AddRemainingSpinTime(int amount);
  void ConsumeRemainingSpin(int amount);
  int GetRemainingSpinTime() const { return m_RemainingSpinTime; }
  void IncreaseTotalSpined();
  void UpdateSpinLevel();
  int GetSpinedLevel() const { return spinLevel; }
  double GetSpinLevelProgress() const;
  std::string GetSpinLevelProgressString() const;
  BigNumber GetSpinCost() const;
  void IncreaseDailyBoughtBox() { ++m_DailyBoughtBox; }
  void IncreaseDailyBoughtSpin() { ++m_DailyBoughtSpin; }
  // Both daily limits are reached at 10. Buying does not test them, so ask before the count goes
  // up.
  bool IsMaxDailyBoughtBox() const { return m_DailyBoughtBox == m_MaxDailyBoughtBox; }
  bool IsMaxDailyBoughtSpin() const { return m_DailyBoughtSpin >= m_MaxDailyBoughtSpin; }
  int GetDailyBoughtBox() const { return m_DailyBoughtBox; }
  int GetDailyBoughtSpin() const { return m_DailyBoughtSpin; }
  std::string GetDailyBoughtBoxProgress() const;
  std::string GetDailyBoughtSpinProgress() const;
  void AddStorageNormalBox(int amount);
  // Subtracts without a test, as the other short Consume methods for boxes and keys do; read the
  // count first. A negative result would stand until Repair brings it back to 0 on a later load.
  void ConsumeStorageNormalBox(int amount) { m_TotalStorageNormalBox -= amount; }
  int GetTotalStorageNormalBox() const { return m_TotalStorageNormalBox; }
  void AddStorageEpicBox(int amount);
  void ConsumeStorageEpicBox(int amount) { m_TotalStorageEpicBox -= amount; }
  int GetTotalStorageEpicBox() const { return m_TotalStorageEpicBox; }
  void AddLegendBoxKey(int amount); // 20 keys make a box
  void ConsumeLegendBoxKey(int amount) { legendBoxKey -= amount; }
  void AddLegendBox(int amount);
  void ConsumeLegendBox(int amount) { legendBox -= amount; }
  int GetLegendBoxKey() const { return legendBoxKey; }
  int GetTotalLegendBox() const { return legendBox; }
  // The stored number less its offset: 3122 means 3 boxes. Using jdi directly would show
  // thousands.
  int GetTotalDeviceBox() const { return jdi - kDeviceBoxOffset; }
  void AddStorageDeviceBox(int amount);
  // Works on the stored number without minding the offset, since a difference is the same with or
  // without it.
  void ConsumeDeviceBox(int amount) { jdi -= amount; }

  // Tickets and event currencies.
  void AddDuelTicket(int amount);
  // The plain call spends one ticket.
  void ConsumeDuelTicket() { ConsumeDuelTicket(1); }
  void ConsumeDuelTicket(int amount);
  bool IsEnoughtDuelTicket(BossNoelEventType type) const;
  int GetDuelTicket() const { return duelTicket; }
  void AddLostRingDuelTicket(int amount);
  // Has no floor; IsEnoughtLostRingDuelTicket is the matching question.
  void ConsumeLostRingDuelTicket(int amount) { btk -= amount; }
  int GetLostRingDuelTicket() const { return btk; }
  bool IsEnoughtLostRingDuelTicket(int amount) const { return btk >= amount; }
  int AddEventItem(GAME_EVENT_TYPE event, int amount);
  int GetEventItem(GAME_EVENT_TYPE event) const;
  void SetEventItemAmount(GAME_EVENT_TYPE event, int amount);
  void ConsumeEventItem(GAME_EVENT_TYPE event, int amount);
  // Takes the amount first and the event second, the reverse of the methods above.
  bool IsEnoughEventItem(int amount, GAME_EVENT_TYPE event) const { return GetEventItem(event) >= amount; }
  void AddLostRing(int amount);
  void ConsumeLostRing(int amount);
  bool IsEnoughLostRing(int amount) const { return GetTotalLostRing() >= amount; }
  int GetTotalLostRing() const;
  // Sets the mark and nothing else. AddEventItem adds its amount as given, so the doubling is up
  // to whoever calls it.
  void SetDoubleEventItemChristmas(int isDouble) { x2Event1 = isDouble; }
  bool IsDoubleChristmasEventItem() const { return x2Event1 == 1; }
  void ReconfigEventItem();
  void AddEventItemEarn(int amount);
  // The count for the stage grows with each AddEventItemEarn, so it has to be cleared before the
  // next stage or the two would run together.
  void ResetEventItemEarn() { m_InStageEventItemEarn = 0; }
  int GetInStageEventItemEarn() const { return m_InStageEventItemEarn; }
  void AddGoldEarn(int amount);
  void ResetGoldEarn() { m_InStageGoldEarn = 0; }
  int GetInStageGoldEarn() const { return m_InStageGoldEarn; }
  int GetIonOne() const { return brc - kIonOneOffset; }
  // Takes the real amount and adds the offset itself: 10 is stored as 1883 and read back as 10.
  void SetIonOne(int amount) { brc = amount + kIonOneOffset; }
  void AddIonOne(int amount);
  void ConsumeIonOne(int amount) { brc -= amount; }
  int GetEnergyStone() const { return ncs - kEnergyStoneOffset; }
  // As with Ion One, callers pass plain amounts: 10 is stored as 2751.
  void SetEnergyStone(int amount) { ncs = amount + kEnergyStoneOffset; }
  void AddEneryStone(int amount);
  void ConsumeEnergyStone(int amount) { ncs -= amount; }
  int GetRemainingCoopTicket() const { return ecm - kCoopTicketOffset; }
  void AddCoopTicket(int amount);
  void ConsumeCOOPPlayTime();
  // Compares the amount without its offset; the stored number is above zero even when no ticket is
  // left.
  bool IsEnoughCoopTicket() const { return GetRemainingCoopTicket() > 0; }
  int GetFreeArenaTime() const { return m_FreeArenaTime; }
  void ConsumeFreeArenaTime();

  // Lasting purchases, free revivals and gift codes.
  bool HasFreeReviveTime() const { return m_ReviveFreeTime > 0; }
  // Goes down without a test, so HasFreeReviveTime has to be true first.
  void ConsumeFreeReviveTime() { --m_ReviveFreeTime; }
  // The sense is reversed against the marks below: here 0 means yes.
  bool HasReviveGold() const { return msc == 0; }
  // A saved mark in a whole number, where 1 alone means owned. VIP rank 10 sets it too.
  bool HasPermanentSelectShip() const { return m_PermanentReselect == 1; }
  bool HasRemoveAds() const { return m_HasRemoveAds == 1; }
  bool IsHasDoubleGoldEver() const { return m_DoubleGoldState == 1; }
  void SetDoubleGoldEver(int state) { m_DoubleGoldState = state; }
  bool IsHasDoubleExpEver() const { return IsHasDoubleGoldEver(); } // one purchase gives both
  void SetGiftCode(const std::string& code);
  bool GiftCodeCheckExist(const std::string& code) const;
  const std::vector<std::string>& GetListGiftCode() const { return m_GiftsClaimed; }
  void AddIAPBought(int packID);
  bool IsBoughtPack(int packID) const;
  // True until the first purchase is recorded, so it has to be asked before AddIAPBought.
  bool IsFirstBuy() const { return m_BoughtPack.empty(); }
  int GetTotalBoughtGem() const { return m_TotalBoughtGem; }
  int GetTotalBoughtDevicePack3() const;

 protected:
  // The way in for changes of gold during play, since it keeps totalGold and the saved text in
  // step.
  BigNumber SetGold(const BigNumber& gold);

  // Not saved.
  BigNumber totalGold;
  // Which boosters are chosen for the next level; without places until ClearUsingPreBooster has
  // run.
  std::vector<bool> m_UsingPreBoost;
  std::map<SuperPreBoosterType, int> m_UsingSuperPreBooster;
  // Super boosters owned but not yet taken. Taking lowers it, and clearing fills it again from the
  // saved list.
  std::vector<int> m_TempSuperPreBooster;
  int m_InStageGoldEarn = 0, m_InStageEventItemEarn = 0, spinLevel = 1;
  // One cooldown for all three currencies: a report on gold also holds back those on gems and
  // golden tickets.
  double cooldownUserProperty = 0;
  // The ranges last reported, with -1 for none yet, so that the first report differs and is sent.
  int goldUserProperty = -1, gemUserProperty = -1, goldenTicketUserProperty = -1;
};
