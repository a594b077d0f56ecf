#include "ui/hangar/UIMachineDetails.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"
#include "ui/hangar/PopupUpgrade.h"
#include "ui/hangar/UICompanions.h"
#include "ui/hangar/UIMiniSelector.h"
#include "ui/menus/UIMainControlButton.h"
#include "ui/play/PopupAskReselect.h"

REGISTER(UIMachineDetails)

namespace {

struct {
  int id = 0;
  PartType type = PartType::MAIN;
} g_Tried;

}

void UIMachineDetails::Created() {
  const auto bind = [this](const Ref<Button>& button, void (UIMachineDetails::*action)()) {
    GUIManager::AddClickEvent(button, [this, action] { (this->*action)(); });
  };
  bind(buttonUpgradeRank, &UIMachineDetails::OnUpgradeRank);
  bind(buttonTrial, &UIMachineDetails::OnTrialMode);
  bind(buttonUnlockByPiece, &UIMachineDetails::OnUnlockByPiece);
  bind(buttonInstanceBuy, &UIMachineDetails::OnOpenInstantBuyPopup);
  bind(m_ButtonLockEXP, &UIMachineDetails::OnLockEXP);
  bind(m_ButtonShowInfor, &UIMachineDetails::OnShowExpInfor);
  bind(m_ButtonCloseInfor, &UIMachineDetails::OnCloseExpInfor);
  for (const char* event : {"PopupOpen", "PopupClose"})
    EventManager::StartListening(event, this, &UIMachineDetails::UpdateEffect);
}

void UIMachineDetails::Enabled() {
  UpdateExpProgress();
  Start(OnShowing());
}

void UIMachineDetails::Setup(int newId, PartType newType, UIMiniSelector* newSelector, PopupUpgrade* newPopup) {
  id = newId;
  partType = newType;
  miniSelector = newSelector;
  popupUpgrade = newPopup;
  isLocked = !Profile().IsUnlockMachine(id, partType);
  level = isLocked ? 1 : Profile().GetPartLevelByID(id, partType);
  rank = isLocked ? level_rank_A : Profile().GetMachineRankByID(id, partType);
  lockImage->SetActive(isLocked);
  panelLevel->SetActive(!isLocked);
  textAction->Set(GameText(isLocked ? 775 : 932));
  UpdateAll();

  const bool isOpen = Tutorials().IsGoodToUnlockEXP();
  panelEXP->SetActive(isOpen);
  m_ButtonLockEXP->SetActive(!isOpen);
  if (IsActive()) UpdateExpProgress();
  SetupSale();
}

void UIMachineDetails::UpdateAll() {
  UpdateStatistic();
  UpdateImage();
  UpdateMachineUIInfo();
  UpdateCondition();
  UpdateDefaultStatus();
  UpdateLevelProgress();
  UpdateRankPiece();
}

// Every tenth level opens a new block, and that takes stars.
void UIMachineDetails::UpdateStatistic() {
  milestone = Utilss::GetMilestone(level) + 1;
  starState = isLocked || (level >= 10 && level % 10 == 0) ? StarState::NEED : StarState::NO_NEED;
}

int UIMachineDetails::RequiredStars() const {
  if (starState == StarState::NO_NEED || !conditionData) return 0;
  return isLocked ? conditionData->starValue : conditionData->GetUpgradeConditionStar(milestone);
}

// What is on offer.

void UIMachineDetails::UpdateCondition() {
  conditionData = Catalogue().GetUnlockCondition(id, partType);
  for (const Ref<Object>& panel : {panelRequiredPiece, panelRequiredVip, panelMax, panelRequireStar})
    panel->SetActive(false);
  buttonUseGold->SetActive(false);
  buttonUseGem->SetActive(false);
  uiProgressRankPiece->SetActive(!isLocked);
  buttonUpgradeRank->SetActive(!isLocked);
  panelPower->SetActive(!isLocked);
  // Machines that are never sold in pieces have no pack.
  buttonInstanceBuy->SetActive(isLocked && Catalogue().GetUpgradeRankIAPPackage(id, partType));
  if (!isLocked)
    SetupUpgradeCondition();
  else if (conditionData)
    SetupUnlockCondition();
}

void UIMachineDetails::SetupUnlockCondition() {
  if (conditionData->IsRequirePiece()) {
    buttonInstanceBuy->SetActive(false);
    panelRequiredPiece->SetActive(true);
    return UpdateUnlockPiece(conditionData->unlockPiece);
  }
  if (conditionData->IsRequireVip() && Profile().GetVipRank() == 0) return panelRequiredVip->SetActive(true);
  goldPrice = conditionData->goldValue;
  switch (conditionData->currencyType) {
    case CURRENCY_UNIT::GEM:
      gemPrice = conditionData->gemValue;
      buttonUseGem->SetActive(true);
      return buttonUseGem->Show({Item::GEM, gemPrice});
    case CURRENCY_UNIT::EVENT: return buttonInstanceBuy->SetActive(false);
    case CURRENCY_UNIT::GOLD:
    case CURRENCY_UNIT::BOTH:
      ShowPrice(goldPrice);
      buttonUseGem->SetActive(conditionData->currencyType == CURRENCY_UNIT::BOTH);
      return ShowRequiredStars();
  }
}

void UIMachineDetails::SetupUpgradeCondition() {
  const auto part = Profile().GetMachinePartById(id, partType);
  if (part && part->IsMaxLevel()) return panelMax->SetActive(true);
  goldPrice = Hub().GetUpgradePrice(id, level, partType);
  if (goldPrice > 0) {
    ShowPrice(goldPrice);
    return ShowRequiredStars();
  }
  buttonUseGold->SetActive(true);
  buttonUseGold->Show(GameText(130));
}

void UIMachineDetails::ShowPrice(const BigNumber& gold) {
  gemPrice = GameData::ConvertGoldToDiamond(gold).ToInt();
  buttonUseGold->SetActive(true);
  buttonUseGem->SetActive(true);
  buttonUseGold->Show({Item::GOLD, gold, RequiredStars()});
  buttonUseGem->Show({Item::GEM, gemPrice});
}

void UIMachineDetails::ShowRequiredStars() {
  panelRequireStar->SetActive(!ProfileManager::Instance()->IsEnoughStar(RequiredStars()));
  textRequireStar->Set(UpperCase(GameText(106)) + " " + std::to_string(RequiredStars()));
}

void UIMachineDetails::UpdateUnlockPiece(int unlockPiece) {
  const auto part = Profile().GetMachinePartById(id, partType);
  const int pieces = part ? part->piece : 0;
  buttonUnlockByPiece->IsInteractable = part && pieces >= unlockPiece;
  uiProgressUnlockPiece->SetTextProgress(std::to_string(pieces) + "/" + std::to_string(unlockPiece));
  uiProgressUnlockPiece->SetProgress(unlockPiece > 0 ? double(pieces) / unlockPiece : 1);
}

// Paying for it.

CONSUME_CHANNEL UIMachineDetails::GetConsumeChannel() const {
  return partType == PartType::COREPOWER ? CONSUME_CHANNEL::UPGRADE_COREPOWER
         : partType == PartType::SUB     ? CONSUME_CHANNEL::UPGRADE_SUBSHIP
                                         : CONSUME_CHANNEL::UPGRADE_MAINSHIP;
}

void UIMachineDetails::OnUpgradeLevelByGold() { Buy({Item::GOLD, goldPrice, RequiredStars()}); }
void UIMachineDetails::OnUpgradeLevelByGem() { Buy({Item::GEM, gemPrice}); }

void UIMachineDetails::Buy(const Price& price) {
  if (Time::RealNow < m_BusyUntil || !Pay(price, GetConsumeChannel())) return;
  isLocked ? OnUnlock() : OnUpgradeLevel();
}

void UIMachineDetails::OnUnlockByPiece() {
  const auto part = Profile().GetMachinePartById(id, partType);
  if (!part || !part->IsEnoughPiece(conditionData->unlockPiece)) return;
  part->ConsumePiece(conditionData->unlockPiece);
  OnUnlock();
}

void UIMachineDetails::OnUpgradeLevel() {
  ProfileManager::Instance()->UpgradePart(id, partType);
  Profile().SaveDataToLocal(false);
  Setup(id, partType, miniSelector.Get(), popupUpgrade.Get());
  miniSelector->Refresh();
}

void UIMachineDetails::OnUnlock() {
  constexpr double kPause = 0.5;
  m_BusyUntil = Time::RealNow + kPause;
  Profile().UnlockMachine(id, partType);
  Profile().SaveDataToLocal(false);
  popupUpgrade->Refresh();
  PopupUnlockSkill_ShipSucess::ShowNewMachines();
}

void UIMachineDetails::OnInstantBuy() {
  Profile().UnlockMachineInstanceBuy(id, partType);
  popupUpgrade->Refresh();
}

// The ways out of here.

void UIMachineDetails::Offer(UIID popup) { OpenPopup(popup, ToData(std::vector{id, int(partType)}), false); }
void UIMachineDetails::OnOpenInstantBuyPopup() { Offer(UIID::POPUP_SPECIAL_UNLOCK); }

void UIMachineDetails::OnSetDefault() {
  PopupAskReselect* question = GUIManager::Instance()->Get<PopupAskReselect>(UIID::ASK_RESELECT);
  if (!question) return;
  question->Setup(id, SpriteManager::GetMachineSprite(id, rank, std::min(milestone, 5), partType), partType);
  GUIManager::Instance()->ShowUIPopup(question, false);
}

void UIMachineDetails::OnUpgradeRank() {
  if (rank >= level_rank_L) return GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(201));
  if (isLocked) return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(301));
  Offer(UIID::UPGRADE_RANK);
}

void UIMachineDetails::FlyTrial(int machine, PartType type) {
  g_Tried = {machine, type};
  Profile().SetTrial(machine, static_cast<TRIAL_TYPE>(int(type) + 1));
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_TRIAL);
  Profile().SetCurrentGameMode(GameMode::NORMAL);
  Profile().ConsumeLife(1);
  Hub().ChangeScene("Level_Scene", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_INGAME); });
}

void UIMachineDetails::ComeHome() {
  UIMainControlButton* bar = Scene::FindOne<UIMainControlButton>();
  if (!bar) return;
  bar->OnSelectUpgrade(int(g_Tried.type) + 1);
  auto* hangar = GUIManager::Instance()->Get<PopupUpgrade>(UIID::UPGRADE);
  if (hangar && g_Tried.id > 0) hangar->AskToKeep(g_Tried.id);
}

void UIMachineDetails::OnLockEXP() {
  if (!Tutorials().IsGoodToUnlockEXP()) RefuseUntilLevel(30);
}
