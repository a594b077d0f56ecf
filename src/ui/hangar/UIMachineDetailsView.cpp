// What the hangar shows of a machine.

#include "core/EnumName.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerOffers.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/UICompanions.h"
#include "ui/hangar/UIMachineDetails.h"

namespace {

// Channels run from 0 to 1, so 235 of 255 is about 0.92. The f suffix matters: whole numbers would
// divide to 0.
constexpr Color kYellow{1, 235 / 255.0f, 4 / 255.0f, 1}, kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1},
    kLocked{0.6f, 0.64f, 0.8f, 1};

Color RankColor(int rank) { return rank == level_rank_A ? kGreen : rank == level_rank_S ? kYellow : kRed; }

}

// Hides the images of all three types first, so that nothing of the machine shown before stays
// when the type changes. It reads id, rank, milestone, partType and isLocked, and leaves the list
// of spines that OnShowing animates.
void UIMachineDetails::UpdateImage() {
  std::vector<Ref<Image>> all = skeletonSpineSubShipsImage, shown;
  all.insert(all.end(), {skeletonSpineMainShipImage, corePowerImage});
  for (const Ref<Image>& image : all) image->SetActive(false);
  if (partType == PartType::MAIN) shown = {skeletonSpineMainShipImage};
  if (partType == PartType::SUB) shown = skeletonSpineSubShipsImage;
  if (partType == PartType::COREPOWER) shown = {corePowerImage};
  showingSpines.clear();
  for (const Ref<Image>& image : shown) {
    image->SetActive(true);
    // Milestones above 5 share the picture of 5, so milestone 6 asks for 5.
    image->SetPicture(SpriteManager::GetMachineSprite(id, rank, std::min(milestone, 5), partType));
    image->Tint = isLocked ? kLocked : Color{};
    // An image without an animator is still shown but stays out of the list.
    if (Animator* animator = image->Get<Animator>()) showingSpines.emplace_back(animator);
  }
  partType == PartType::MAIN ? m_Companions->Show(id) : m_Companions->Hide();
  ShowRankEffect(rank);
}

// Every two seconds the machine shows what it can do: ships bank to one side and the other, wingmen fire.
Routine UIMachineDetails::OnShowing() {
  // The loop has no end of its own. The side flips each round, so a ship plays "l", "r", "l", the
  // first after two seconds; for wingmen the flip changes nothing.
  for (bool isToTheLeft = true;; isToTheLeft = !isToTheLeft) {
    co_await RealSeconds(2);
    const char* clip = partType == PartType::SUB ? "shoot" : isToTheLeft ? "l" : "r";
    for (const Ref<Animator>& spine : showingSpines)
      if (spine && partType != PartType::COREPOWER) spine->Play(clip);
  }
}

// Each effect answers to one exact rank, so ranks A and S turn all three off.
void UIMachineDetails::ShowRankEffect(int shownRank) {
  ssEffect->SetActive(shownRank == level_rank_SS);
  sssEffect->SetActive(shownRank == level_rank_SSS);
  LEffect->SetActive(shownRank == level_rank_L);
}

void UIMachineDetails::UpdateEffect() {
  const UICanvas* top = GUIManager::Instance()->GetCurrentPopup();
  // There may be no popup on top at all, hence the null test. Rank A stands for "no glow" here,
  // whatever the machine's own rank is.
  ShowRankEffect(top && top->ID() == UIID::UPGRADE ? rank : level_rank_A);
}

void UIMachineDetails::UpdateMachineUIInfo() {
  const GameData& data = Catalogue();
  textTitle->Set(UpperCase(data.GetMachineTitle(partType, id)));
  textDes->Set(UpperCase(data.GetUpgradeInfomation(partType, id)));
  // Only the level varies between the two power texts. Rank and experience are the machine's
  // present ones, so the difference is what one level adds.
  const auto powerAt = [&](int at) {
    return data.GetMachinePowerPoint(id, at, rank, MyMachines().GetPartEXPs(id, partType), partType).ToString2();
  };
  textPower->Set(powerAt(level));
  textNextPower->SetActive(level < data.GetMachineMaxLevelByRank(rank));
  textNextPower->Set(powerAt(level + 1));
  // The comparison serves as the index: false takes picture 0 for ships and wingmen, true takes
  // picture 1 for power cores. With any other number of pictures the icons are left as they are.
  if (powerIconSprites.size() == 2)
    for (const Ref<Image>& icon : {machinePowerIconImage, machinExpPowerBonusImage})
      icon->SetPicture(powerIconSprites[partType == PartType::COREPOWER]);
  textRank->Set(data.GetRankTiltle(rank));
  textRank->Tint = RankColor(rank);
}

void UIMachineDetails::UpdateLevelProgress() {
  const int maxLevel = Catalogue().GetMachineMaxLevelByRank(rank);
  const int maxStar = Catalogue().GetMachineMaxStarByRank(rank);
  textLevel->Set(std::to_string(level));
  textLevel->Tint = level == maxLevel ? kYellow : Color{};
  textMaxLevel->Set("/" + std::to_string(maxLevel));
  // The rank decides how many stars are visible, the milestone how many of them are marked. With
  // milestone 3, stars 0 and 1 are marked.
  for (int i = 0; i < int(starProgressPieces.size()); ++i) {
    starProgressPieces[size_t(i)]->SetActive(i < maxStar);
    i < milestone - 1 ? starProgressPieces[size_t(i)]->Mark() : starProgressPieces[size_t(i)]->Unmark();
  }
  // The tiles show progress within ten levels, and a full ten stays lit instead of falling to
  // none: level 13 gives 3, level 20 gives 10, level 0 gives 0.
  const int tiles = level >= 1 && level % 10 == 0 ? 10 : level % 10;
  for (int i = 0; i < int(levelProgressPieces.size()); ++i) levelProgressPieces[size_t(i)]->SetActive(i < tiles);
}

void UIMachineDetails::UpdateRankPiece() {
  // The profile may hold no part for this machine. The bar then stands empty with "0/40", except
  // at rank L, which has no text in either case.
  const auto part = MyMachines().GetMachinePartById(id, partType);
  uiProgressRankPiece->SetTextProgress(rank == level_rank_L ? "" : part ? part->GetProgressRankString() : "0/40");
  uiProgressRankPiece->SetProgress(part ? part->GetRankProgress() : 0);
}

void UIMachineDetails::UpdateExpProgress() {
  showExp.Stop();
  const std::string key = "ExpShip" + std::to_string(id) + EnumName(partType);
  const Experience experience = ExperienceOf(id, partType);
  Show(experience);
  // The stored level must be read before the next line overwrites it. With 2 stored and 3 reached
  // the bar flashes; the next call compares 3 with 3 and does not.
  showExp = Start(ShowUI(Settings::GetInt(key) < experience.level, experience));
  Settings::SetInt(key, experience.level);
}

Routine UIMachineDetails::ShowUI(bool isNew, Experience experience) {
  // The count grows by 2 per real second, so a share of 0.6 fills in about 0.3 seconds. The loop
  // ends without drawing the final value, which is why the exact share and the whole bonus are set
  // after it.
  for (double count = 0; count < experience.share; count += 2 * Time::RealDelta) {
    m_EXPProgress->Fill = count;
    m_EXPText->Set(Percent(experience.bonus * count));
    co_await NextFrame();
  }
  m_EXPProgress->Fill = experience.share;
  m_EXPText->Set(Percent(experience.bonus));
  if (isNew) Flash();
}

// At most one of the two marks shows: a locked machine on sale marks the instant purchase, an
// unlocked one the pieces.
void UIMachineDetails::SetupSale() {
  const bool isOnSale = MyOffers().IsMachineSale(id, partType);
  panelPieceBuySale->SetActive(isOnSale && !isLocked);
  panelInstanceBuySale->SetActive(isOnSale && isLocked);
}
