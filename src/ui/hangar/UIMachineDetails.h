/*
 * Holds the state of the one machine that the hangar shows: its id, type, level, rank, milestone
 * and whether it is locked. The update methods take no arguments but read these fields, so the
 * fields must be current before an update runs. Two routines work beside them: OnShowing loops and
 * plays clips on the spines that UpdateImage collected, and ShowUI fills the experience bar once
 * for each start.
 */
#pragma once

#include <functional>
#include <vector>

#include "core/BigNumber.h"
#include "data/PartType.h"
#include "engine/Object.h"
#include "ui/hangar/UIExpRow.h"

class Animator;
class PopupUpgrade;
class UICompanions;
class UIMiniSelector;
class UIPriceButton;
class UIProgressBar;
class UIProgressPiece;
// A scoped enum declared without a base has int beneath it, so both enums can be passed by value
// here. The two structs stay incomplete, which allows only references and pointers to them.
enum class CONSUME_CHANNEL;
enum class UIID;
struct Price;
struct UnlockCondition;

// Whether paying with gold also takes stars.
enum class StarState { NO_NEED, NEED };

// The machine that the hangar shows: what it is, and the buttons that unlock it, raise its level or its rank, or try
// it out. What is only shown stands in UIMachineDetailsView.cpp.
class UIMachineDetails : public UIExpRow {
 public:
  FIELDS(UIExpRow, skeletonSpineMainShipImage, skeletonSpineSubShipsImage, corePowerImage, machinePowerIconImage,
         m_Companions, machinExpPowerBonusImage, lockImage, powerIconSprites, levelProgressPieces, starProgressPieces,
         uiProgressRankPiece, uiProgressUnlockPiece, buttonUseGold, buttonUseGem, buttonUpgradeRank, buttonTrial,
         buttonUnlockByPiece, buttonInstanceBuy, m_ButtonShowInfor, m_ButtonCloseInfor, m_ButtonLockEXP, textTitle,
         textDes, textRequireStar, textPower, textNextPower, textLevel, textMaxLevel, textRank, textAction,
         panelRequireStar, panelMax, panelRequiredVip, panelEXP, panelRequiredPiece, panelPower, panelLevel, PanelInfo,
         panelInstanceBuySale, panelPieceBuySale, ssEffect, sssEffect, LEffect)
  HANDLERS(UIExpRow, OnUpgradeLevelByGold, OnUpgradeLevelByGem, OnUpgradeRank, OnTrialMode, OnLockEXP, OnShowExpInfor,
           OnCloseExpInfor)

  void Created() override;
  void Enabled() override;

  void Setup(int newId, PartType newType, UIMiniSelector* newSelector, PopupUpgrade* newPopup);
  void OnUpgradeLevelByGold();
  void OnUpgradeLevelByGem();
  void OnUnlockByPiece();
  void OnOpenInstantBuyPopup();
  void OnInstantBuy(); // without payment
  void OnUpgradeRank();
  void OnTrialMode() { FlyTrial(id, partType); }
  static void FlyTrial(int machine, PartType type);
  static void ComeHome(); // from there into the hangar, where the player may keep the machine
  void OnLockEXP();
  void OnShowExpInfor() { PanelInfo->SetActive(true); }
  void OnCloseExpInfor() { PanelInfo->SetActive(false); }
  void OnSetDefault();
  CONSUME_CHANNEL GetConsumeChannel() const;

  void UpdateAll();
  void UpdateStatistic();
  void UpdateImage();
  void UpdateMachineUIInfo();
  void UpdateCondition();
  // Reads isLocked, so that must be set first. Only a locked machine offers the trial flight.
  void UpdateDefaultStatus() { buttonTrial->SetActive(isLocked); }
  void UpdateLevelProgress();
  void UpdateRankPiece();
  void UpdateExpProgress();
  void UpdateEffect(); // the machine glows only while the hangar is on top
  void SetupSale();

 private:
  void SetupUnlockCondition();
  void SetupUpgradeCondition();
  void UpdateUnlockPiece(int unlockPiece);
  void ShowPrice(const BigNumber& gold);
  void ShowRequiredStars();
  int RequiredStars() const;
  void Buy(const Price& price);
  void OnUnlock();
  void OnUpgradeLevel();
  void Offer(UIID popup);
  // Takes the rank as an argument so that UpdateEffect can pass rank A and put out the glow
  // without touching the field.
  void ShowRankEffect(int shownRank);
  // The experience comes by value because the routine outlives the call that starts it. A
  // reference to the caller's local would dangle after the first wait.
  Routine ShowUI(bool isNew, Experience experience);
  Routine OnShowing();

  Ref<Image> skeletonSpineMainShipImage, corePowerImage, machinePowerIconImage, machinExpPowerBonusImage;
  Ref<UICompanions> m_Companions;
  std::vector<Ref<Image>> skeletonSpineSubShipsImage;
  std::vector<Picture> powerIconSprites; // of ships and of power cores
  std::vector<Ref<Object>> levelProgressPieces;
  std::vector<Ref<UIProgressPiece>> starProgressPieces;
  Ref<UIProgressBar> uiProgressRankPiece, uiProgressUnlockPiece;
  Ref<UIPriceButton> buttonUseGold, buttonUseGem;
  Ref<Button> buttonUpgradeRank, buttonTrial, buttonUnlockByPiece, buttonInstanceBuy, m_ButtonShowInfor,
      m_ButtonCloseInfor, m_ButtonLockEXP;
  Ref<Text> textTitle, textDes, textRequireStar, textPower, textNextPower, textLevel, textMaxLevel, textRank,
      textAction;
  Ref<Object> lockImage, panelRequireStar, panelMax, panelRequiredVip, panelEXP, panelRequiredPiece, panelPower,
      panelLevel, PanelInfo, panelInstanceBuySale, panelPieceBuySale, ssEffect, sssEffect, LEffect;

  // The milestone counts from 1 and is one more than the stars marked: milestone 3 marks two.
  int id = 1, level = 1, rank = level_rank_A, milestone = 1;
  PartType partType = PartType::MAIN;
  BigNumber goldPrice;
  int gemPrice = 0;
  double m_BusyUntil = 0; // a second tap on "unlock" must not pay for a level, too
  bool isLocked = false;
  StarState starState = StarState::NO_NEED;
  const UnlockCondition* conditionData = nullptr;
  Ref<PopupUpgrade> popupUpgrade;
  Ref<UIMiniSelector> miniSelector;
  // Filled again by UpdateImage and read by OnShowing, which tests each entry before it plays a
  // clip.
  std::vector<Ref<Animator>> showingSpines;
  // Kept so that a new fill of the experience bar can stop the one before it. Two at once would
  // both write the bar and its text.
  RoutineHandle showExp;
};
