/*
 * Shows the player's VIP progress on a small panel, and all ranks on a board with a page for each.
 * On the board, m_CurrentVip is the page on show, not the rank that the player holds. Setup, the
 * two arrows and swipes change it, and each then calls Refresh, which redraws the page from the
 * profile and the catalogue. A claim ends in Refresh too, so that the button and the notifications
 * follow the new state.
 */
#include "shop/PopupVipRank.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(UIPanelVip)
REGISTER(UIBenefit)
REGISTER(UIVipBenefit)
REGISTER(ScrollSnapRect)
REGISTER(PopupVipRank)

namespace {

// The catalogue needs a package for every rank from 1 to this one, because the lookups use their
// result at once.
constexpr int kHighest = 10;

std::string NameOf(int rank) { return "VIP " + std::to_string(rank); }
// These ranks' rewards have a ticket for the co-op mode with them.
bool HasTicket(int rank) { return rank == 8 || rank == 10; }

// Looks for an unclaimed reward among the ranks that the player has reached. At rank 5 with page 3
// open, the pages before are 1 to 2, and those after are 4 to 5, not 4 to 10. An empty range, such
// as 1 to 0 on the first page, gives false.
bool HasRewardWithin(int from, int to) {
  const PlayerProfile& profile = Profile();
  for (int rank = from; rank <= std::min(to, profile.GetVipRank()); ++rank)
    if (!profile.IsClaimedVip(rank)) return true;
  return false;
}

}

void UIPanelVip::Created() { EventManager::StartListening("UpdateVipRank", this, &UIPanelVip::Setup); }

void UIPanelVip::Setup() {
  // At the highest rank, next stays there, so the lookup below still finds a package while the
  // panel for the next rank is hidden. With 250 points of 400, the bar stands at 0.625 and the
  // text asks for 150 more.
  const int current = Profile().GetVipRank(), next = std::min(current + 1, kHighest), points = Profile().GetVipPoint();
  const int required = Catalogue().GetVipPackageByRank(next)->requiredVipPoint;
  m_PanelNextVip->SetActive(current < kHighest);
  m_TextCurrentVip->Set(NameOf(current));
  m_TextNextVip->Set(NameOf(next));
  m_ImageCurrentVipRank->SetPicture(GetVipSprite(current));
  m_ImageNextVipRank->SetPicture(GetVipSprite(next));
  m_UIVipProgress->SetProgress(double(points) / required);
  m_UIVipProgress->SetTextProgress(std::to_string(points) + "/" + std::to_string(required));
  m_TextRequireVipPoint->Set(Format(GameText(606), required - points, next));
}

// Opens the page of the rank to reach next: page 4 for a player of rank 3.
void UIPanelVip::OnOpenVipPopup() { OpenPopup(UIID::VIP_RANK, std::min(Profile().GetVipRank() + 1, kHighest), false); }

// Rank 0 borrows the picture of rank 1.
Picture UIPanelVip::GetVipSprite(int vip) { return Picture("ico-VIP_" + std::to_string(std::max(vip, 1))); }

void UIBenefit::Setup(const std::string& des, bool isSpecial) {
  imageSpecialLayout->SetActive(isSpecial);
  textDesription->Set(des);
  textDesription->Tint = isSpecial ? Color{1, 1, 0, 1} : Color{0.36f, 1, 1, 1};
}

void UIVipBenefit::Setup(Picture vipSprite, Picture headSprite, int vipRank, const std::string& des) {
  m_ImageVip->SetPicture(vipSprite);
  m_ImageHeadLine->SetPicture(headSprite);
  m_LabelVipRank->Set(GameText(240) + " " + std::to_string(vipRank));
  m_LabelDes->Set(des);
}

void ScrollSnapRect::TouchEnded(Vec2 world, bool) {
  constexpr double kSwipe = 1; // a tenth of the screen
  // A swipe to the left is negative and asks for the next page: from x 3 to x 1.5 is -1.5, so
  // startingPage + 1. The result can lie outside the pages, so the owner must limit it.
  const double way = world.x - m_Start.x;
  if (std::abs(way) >= kSwipe && m_SnapCallback) m_SnapCallback(startingPage + (way < 0 ? 1 : -1));
}

void PopupVipRank::Created() {
  UICanvas::Created();
  // Pages count from 0 and ranks from 1. On rank 5 startingPage is 4; a swipe to the left sends 5,
  // and 5 + 1 - 5 turns one step on.
  m_ScrollSnapRect->m_SnapCallback = [this](int page) { Turn(page + 1 - m_CurrentVip); };
}

void PopupVipRank::Setup(int vipRank) {
  if (vipRank > 0) m_CurrentVip = std::min(vipRank, kHighest);
  Refresh();
}

void PopupVipRank::Turn(int step) {
  // Holds the page at both ends: a step on from 10 stays at 10.
  m_CurrentVip = std::clamp(m_CurrentVip + step, 1, kHighest);
  Refresh();
}

void PopupVipRank::Refresh() {
  const PlayerProfile& profile = Profile();
  const VipPackage& level = *Catalogue().GetVipPackageByRank(m_CurrentVip);
  const int rank = profile.GetVipRank(), points = profile.GetVipPoint(), page = m_CurrentVip;
  // Must follow each change of page, since the next swipe counts from it.
  m_ScrollSnapRect->startingPage = page - 1;
  m_LabelRankName->Set(NameOf(page));
  m_ImageRank->SetPicture(UIPanelVip::GetVipSprite(page));
  const auto& benefits = level.GetPermanentBenefitDescriptions();
  FillList(m_UIBenefits, m_UIBenefitPrefab, benefits.size(), [&](UIBenefit& line, int i) {
    const BenefitDes& benefit = benefits[size_t(i)];
    benefit.type == 1 ? line.SetupNormal(benefit.des) : line.SetupSpecial(benefit.des);
  });
  FillList(m_UIClaimedItems, m_UIClaimedRewardsPrefab, level.GetPackage().size(),
           [&](UIItemPack& tile, int i) { tile.Setup(*level.GetPackage()[size_t(i)], "x"); });
  m_DailyNestTicket->SetActive(HasTicket(page));

  // For a player of rank 3, page 4 shows his points, pages 1 to 3 a full bar without text, and
  // page 5 and later no bar but a line that names the rank before.
  const bool isNext = page == rank + 1, isFar = page > rank + 1;
  m_PanelProgress->SetActive(!isFar);
  m_PanelProgress->SetProgress(isNext ? double(points) / level.requiredVipPoint : 1);
  m_PanelProgress->SetTextProgress(isNext ? std::to_string(points) + "/" + std::to_string(level.requiredVipPoint) : "");
  m_LabelInfo->SetActive(isFar);
  m_LabelInfo->Set(GameText(106) + " Vip " + std::to_string(page - 1));

  const bool isClaimed = profile.IsClaimedVip(page);
  m_ButtonClaim->IsInteractable = !isClaimed && page <= rank;
  m_LabelClaimText->Set(GameText(isClaimed ? 186 : 150));
  Need<Animator>(*m_LabelClaimText).SetEnabled(m_ButtonClaim->IsInteractable);
  m_ImageClaimed->SetActive(isClaimed);
  m_ButtonBackVip->IsInteractable = page > 1;
  m_ButtonNextVip->IsInteractable = page < kHighest;
  m_PreviousNotification->SetActive(HasRewardWithin(1, page - 1));
  m_NextNotification->SetActive(HasRewardWithin(page + 1, kHighest));
}

void PopupVipRank::OnClaim() {
  PlayerProfile& profile = Profile();
  // The same rule that enables the button, checked again before anything is given.
  if (m_CurrentVip > profile.GetVipRank() || profile.IsClaimedVip(m_CurrentVip)) return;
  profile.ClaimVip(m_CurrentVip);
  if (HasTicket(m_CurrentVip)) profile.AddCoopTicket(1);
  const ItemPackageList& rewards = Catalogue().GetVipPackageByRank(m_CurrentVip)->GetPackage();
  // Tile i belongs to reward i, because Refresh filled the tiles from this same package. The
  // positions are read before the page is redrawn.
  for (size_t i = 0; i < rewards.size(); ++i) FlyReward(*rewards[i], m_UIClaimedItems[i]->Position());
  Refresh();
}
