/*
 * Compares a machine's current rank with the next one, lists what the step takes and carries it
 * out. Setup stores the id and the kind; Refresh draws both ranks, hands the part to ShowCost, and
 * runs again on BuyPieceSuccess. CanRankUp decides both whether the button works and whether
 * OnUpgrade goes on. After the step OnUpgrade raises UpdateShopInfo so that listeners can redraw.
 */
#include "ui/hangar/PopupUpgradeRank.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/MachineSkills.h"
#include "ui/hangar/UIUpgradeSuccess.h"

REGISTER(PopupUpgradeRank)

namespace {

std::string Share(int have, int needed) { return std::to_string(have) + "/" + std::to_string(needed); }
int IonOnesFor(const MachinePart& part) { return part.GetRequiredIonOne(part.GetNextRank()); }
// Adds the balance to the part's own conditions: with 40 needed, 39 fails and 40 passes.
bool CanRankUp(const MachinePart& part) { return part.IsGoodToRankUp() && Profile().GetIonOne() >= IonOnesFor(part); }

}

void PopupUpgradeRank::Created() {
  Init(false);
  EventManager::StartListening("BuyPieceSuccess", this, &PopupUpgradeRank::Refresh);
}

std::shared_ptr<MachinePart> PopupUpgradeRank::Part() const {
  return Profile().GetMachinePartById(m_MachineID, m_PartType);
}

void PopupUpgradeRank::Setup(std::array<int, 2> machine) {
  // An id below 1 becomes 1.
  m_MachineID = std::max(machine[0], 1);
  m_PartType = PartType(machine[1]);
  Refresh();
}

void PopupUpgradeRank::Refresh() {
  m_UIUpgradeSuccess->SetActive(false);
  const auto part = Part();
  // Steps one past the current rank in kRankOfSlot, to the next rank. For the last rank, as for a
  // missing part, this is the end of the array, and nothing more is drawn.
  const auto slot = part ? std::ranges::find(kRankOfSlot, part->rank) + 1 : std::end(kRankOfSlot);
  if (slot >= std::end(kRankOfSlot)) return; // no rank above it
  const GameData& data = Catalogue();
  const int next = *slot;
  // Level and experience are the same on both sides, so the two power values differ by rank alone.
  const auto show = [&](int rank, Text& title, Image& picture, Text& power, Text& maxLevel) {
    title.Set(data.GetRankTiltle(rank));
    title.Tint = GameData::GetRankTitleColor(rank);
    picture.SetPicture(SpriteManager::GetMachineSprite(m_MachineID, rank, part->GetMilestoneLevel(), m_PartType));
    power.Set(data.GetMachinePowerPoint(m_MachineID, part->level, rank, part->currentEXP, m_PartType).ToString2());
    maxLevel.Set(std::to_string(MachinePart::GetMaxLevelByRank(rank)));
  };
  show(part->rank, *m_TextOldRankTitle, *m_ImageOldItem, *m_TextOldValue1, *textOldMaxLevel);
  show(next, *m_TextNewRankTitle, *m_ImageNewItem, *m_TextNewValue1, *textNewMaxLevel);
  m_Title->Set(part->GetName());
  m_TextValueName->Set(GameText(m_PartType == PartType::COREPOWER ? 298 : 297));
  ssRankEffect->SetActive(next == level_rank_SS);
  changedValue1->SetActive(next != level_rank_SS);

  // The skill is looked up by the next rank's position in kRankOfSlot, not by the rank value.
  const RankSkill skill = RankSkillOf(m_MachineID, m_PartType, int(slot - kRankOfSlot));
  imgPowerSkill->SetPicture(skill.icon);
  m_ImageSatellite->SetActive(bool(skill.satellite));
  m_ImageSatellite->SetPicture(skill.satellite);
  m_TextPowerChange->Set(skill.text);
  ShowCost(*part);
}

void PopupUpgradeRank::ShowCost(const MachinePart& part) {
  // The level asked for is the highest that the current rank allows.
  const int level = MachinePart::GetMaxLevelByRank(part.rank), expert = GameData::GetEXPRequiredLevelByRank(part.rank);
  panelRequiredLevel->SetActive(part.rank != level_rank_A);
  textRequiredLevel->Set(Format(GameText(470), level));
  levelTicked->SetActive(part.level == level);
  panelRequiredEXP->SetActive(expert > 0);
  m_ImageRequiredEXPIcon->SetPicture(SpriteManager::GetExpertSpriteByLevel(expert));
  m_TextRequiredEXPLevel->Set("3"); // of the five levels that share the emblem
  expTicked->SetActive(part.GetCurrentEXPLevel() >= expert);

  const int ionOnes = Profile().GetIonOne(), needed = IonOnesFor(part);
  m_UIEnergyStoneProgressBar->SetActive(needed > 0);
  // With 30 of 40 the bar stands at 0.75 and reads 30/40. A price of 0 hides the bar and must not
  // be divided by.
  m_UIEnergyStoneProgressBar->SetProgress(needed > 0 ? double(ionOnes) / needed : 1);
  m_UIEnergyStoneProgressBar->SetTextProgress(Share(ionOnes, needed));
  m_UIRankProgressBar->SetProgress(part.GetRankProgress());
  m_UIRankProgressBar->SetTextProgress(part.GetProgressRankString());
  m_ButtonUpgrade->IsInteractable = CanRankUp(part);
  buttonBuyMore->SetActive(Catalogue().GetUpgradeRankIAPPackage(m_MachineID, m_PartType));
}

void PopupUpgradeRank::OnUpgrade() {
  const auto part = Part();
  if (IsClosing || !part || !CanRankUp(*part)) return;
  // Taken before RankUp, because the price is worked out from the next rank, which moves on with
  // the part.
  const int ionOnes = IonOnesFor(*part);
  m_UIUpgradeSuccess->Setup(m_ImageOldItem->Source, m_ImageNewItem->Source, part->GetNextRank());
  part->RankUp();
  if (ionOnes > 0) Profile().ConsumeIonOne(ionOnes);
  // Comes after both the new rank and the payment, so that one save holds the two.
  Profile().SaveDataToLocal(false);
  EventManager::TriggerEvent("UpdateShopInfo");
  AnalyticsManager::UpgradeRank(m_MachineID, part->GetCurrentRankTitle(), m_PartType, Profile().GetLoyaltyPoint(),
                                Profile().GetTotalPlayTime());
}

void PopupUpgradeRank::OnBuyMore() {
  // The same pair, in the same order, as Setup of this page takes.
  OpenPopup(UIID::POPUP_UPGRADE_RANK_IAP, ToData(std::array{m_MachineID, int(m_PartType)}));
}
