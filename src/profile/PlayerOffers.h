#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Fields.h"

struct AdsPackage;
struct IAPPackage;
enum class GAME_EVENT_TYPE;
enum class PartType;

// Which packs are cheaper today and until when, and the ladders of rewards for videos.
struct SavedOffers {
  std::shared_ptr<AdsPackage> ga, fa, sa; // gold, food, gadium
  int _SaleIDCurrent = -1;
  std::string _SpecialOfferTimeBegin;
  bool m_IsDoubleFirstGem = false;
  int m_CheckCoolDownDoubleFirstGem = 0;
  std::string m_sDoubleFirstGemBegin;
  int ivs = 0;                   // the investment pack: 0 not offered, 1 offered, 2 bought, 3 over
  std::string sIV = "0";         // a digit for each of its rewards, 1 when claimed
  std::string sIVbd;             // when it was first offered
  int smM = 0, smS = 0, smC = 0; // main ship, sub ship and power core on sale
  std::string smT;               // since when
  std::map<std::string, std::vector<int>> boughtEventPackages;
  RECORD(ga, fa, sa, _SaleIDCurrent, _SpecialOfferTimeBegin, m_IsDoubleFirstGem, m_CheckCoolDownDoubleFirstGem,
         m_sDoubleFirstGemBegin, ivs, sIV, sIVbd, smM, smS, smC, smT, boughtEventPackages)
};

class PlayerOffers : public SavedOffers {
 public:
  // The sale of the day.
  void CheckPackSale() { AdvanceOffers(Clock::Local()); }
  void AdvanceOffers(DateTime now); // raises "UpdateOfferPack" when anything changes
  void JudgeSalePackage();
  void CreateNewSale(DateTime begin);
  void ClearIapSaleIsNotEnoughtCooldown(std::vector<const IAPPackage*>& saleList, DateTime begin) const;
  void SetSalePackageID(int id);
  int GetSaleIdCurrent() const { return _SaleIDCurrent; }
  static constexpr int kDoubleGemSale = 19; // a sale that leaves no room for another offer
  DateTime GetTimeBeginSpecialOffer() const;
  std::string GetSaleCooldownTime();
  void EnableDoubleGem();
  void ReloadDoubleGem();
  void DisableDoubleGem();
  void UseDoubleGem(const IAPPackage& pack); // bought: it pays once from now on
  bool GetIsDoubleFirstGem() const { return m_IsDoubleFirstGem; }

  // Sales that remote configuration switches on.
  void ActiveSaleByServer();
  void DisActiveSaleByServer();
  void DisActiveSaleByServerImmediate();
  DateTime GetStartTimeSaleServer() const;
  std::string GetSuperSaleCooldownTime();
  bool IsCheckSaleServer() const;
  std::string GetProductIdSaleServer() const;
  std::string GetBestSuperSale() const;
  void UpSuperSale();
  void UpdateBestSuperSale();
  void ActiveEventSaleByServer(const std::string& productID);
  std::string GetEventSuperSale() const;
  void DisActiveEventSaleByServer();
  void DisActiveEventSaleByServerImmediate();
  DateTime GetStartTimeEventSaleServer() const;
  std::string GetSuperEventSaleCooldownTime();
  bool IsCheckEventSaleServer() const;
  void ActiveBlackFriday();
  void DisActiveBlackFriday();
  void DisActiveBlackFridayImmediate();
  DateTime GetStartTimeBlackFriday() const;
  std::string GetBlackFridayCooldownTime();
  bool IsOnBlackFridayServer() const;
  bool IsSaleEventItem() const { return IsCheckEventSaleServer(); }

  // One main ship, sub ship and power core on sale for a day.
  void LoadMachineSale();
  void InitNewMachineSale();
  void AcceptNewMachineSaleTime();
  void UpdateMachineSaleTime();
  void UpdateMachineSalePackage();
  void TurnOffMachineSale() { smM = smS = smC = 0; }
  bool IsInMachineSaleTime() const { return smM != 0; }
  std::string GetRemainingMachineSaleTime() const;
  bool IsMachineSale(int id, PartType type) const;
  bool IsMainShipSale(int id) const;
  bool IsSubShipSale(int id) const;
  bool IsCorePowerSale(int id) const;
  const IAPPackage* GetMainShipSalePackage() const { return m_MachineSalePackages[0]; }
  const IAPPackage* GetSubShipSalePackage() const { return m_MachineSalePackages[1]; }
  const IAPPackage* GetCorePowerSalePackage() const { return m_MachineSalePackages[2]; }
  void SetMainShipSaleID(int id) { smM = id; }
  void SetSubShipSaleID(int id) { smS = id; }
  void SetCorePowerSaleID(int id) { smC = id; }
  int GetMainShipSaleID() const { return smM; }
  int GetSubShipSaleID() const { return smS; }
  int GetCorePowerSaleID() const { return smC; }
  void SetMachineSaleTimeString(const std::string& time) { smT = time; }
  const std::string& GetMachineSaleTimeString() const { return smT; }
  void ConfirmBuyMachineSale() {}

  // The monthly packs, the investment pack and the device-piece stock.
  void InitEventSale();
  void ResetEventSale_Month();
  void OfferInvestPack(); // once, on levels 31 to 49
  void ActiveInvestPackToBuy();
  void BuyInvestPack();
  void ClaimInvestPack(int id);
  bool IsClaimedInvestPack(int id) const;
  bool IsActiveInvestPack() const;
  int GetInvestPackState() const { return ivs; }
  std::string GetRemainingInvestBuyTime() const;
  DateTime GetDateTimeSellPieceDevice();
  void SetDateTimeSellPieceDevice(DateTime now);

  // Rewards for watched videos, and what an event sells once.
  void InitGoldAdsPackage();
  void ResetGoldAdsPackage();
  void InitFoodAdsPackage();
  void ResetFoodAdsPackage();
  void InitGadiumAdsPackage();
  void ResetGadiumAdsPackage();
  void AddBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id);
  bool IsBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) const;
  void ClearBoughtOnetimeEventItem(GAME_EVENT_TYPE event);
  static bool IsGoodToShowOffer() { return true; }

 protected:
  void LoadInvestOffer();

  // Not saved.
  DateTime m_InvestPackBuyTime, m_MachineSaleDateTime, m_MachineSaleDateTimeEnd, m_MachineSaleDateTimeReset;
  std::array<const IAPPackage*, 3> m_MachineSalePackages{};
};
