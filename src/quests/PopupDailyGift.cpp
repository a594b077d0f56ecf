/*
 * Shows a calendar of gifts with the day's bonuses, and hands them out once for each new day.
 * Setup asks the profile for the current index and whether a claim is due, then fills both lists.
 * Both claim buttons lead to Claim, the double one by way of a video; it gives bonuses and gift,
 * marks the day as claimed and closes the popup two seconds later. OnClose then opens the
 * subscription notice if one is due.
 */
#include "quests/PopupDailyGift.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIDeviceInfo.h"

REGISTER(PopupDailyGift)
REGISTER(UIDailyGiftItem)

namespace {

struct Bonus {
  ItemPackage package;
  CURRENCY_CHANNEL channel = CURRENCY_CHANNEL::DAILY_GIFT;
};

// Gives 0 if the product or its daily reward is missing, and such a bonus is then left out by add.
int DailyGems(const char* productID) {
  const IAPPackage* pack = Catalogue().GetIAPPackageByProductID(productID);
  const auto reward = pack ? pack->GetDailySubRewards() : nullptr;
  return reward ? reward->GetAmount() : 0;
}

// What comes on top of today's gift: shown and given from the same list.
std::vector<Bonus> Bonuses(bool isDoubled) {
  const PlayerProfile& profile = Profile();
  std::vector<Bonus> bonuses;
  const auto add = [&bonuses](Item item, int amount, CURRENCY_CHANNEL channel = CURRENCY_CHANNEL::DAILY_GIFT) {
    if (amount > 0) bonuses.push_back({{item, amount}, channel});
  };
  if (profile.IsGoodToEarnVipDailyGoldenTicket())
    add(Item::GOLDEN_TICKET, profile.GetTotalVipDailyGoldenTicket(), CURRENCY_CHANNEL::VIP);
  // A doubled claim triples these gems: 20 become 60.
  if (profile.IsGoodToEarnVipDailyGem()) add(Item::GEM, profile.GetTotalVipDailyGem() * (isDoubled ? 3 : 1));
  if (profile.IsUsingPrivilegeCard()) add(Item::GEM, DailyGems("privilege_30d_mini"), CURRENCY_CHANNEL::PRIVILEGE);
  if (profile.IsUsingSeniorPrivilegeCard())
    add(Item::GEM, DailyGems("privilege_30d_big"), CURRENCY_CHANNEL::SENIOR_PRIVILEGE);
  if (GameEventManager::Instance()->IsInLostRingEvent()) {
    // A doubled claim and a VIP rank of 9 or more don't add up: either one, or both, give 200 and
    // two tickets in place of 100 and one.
    const int ring = isDoubled || profile.GetVipRank() >= 9 ? 2 : 1;
    add(Item::EVENT_LOSTRING, 100 * ring);
    add(Item::EVENT_LOSTRING_DUEL_TICKET, ring);
  }
  const bool isCoopOpen = Tutorials().IsGoodToUnlockCoopMode();
  // The two sources are added: with the mode still closed and a senior card in use, the sum is 0 +
  // 1 = 1 ticket.
  add(Item::COOP_TICKET, (isCoopOpen ? GameData::GetDailyCoopModeTicket(profile.GetVipRank()) : 0) +
                             (profile.IsUsingSeniorPrivilegeCard() ? 1 : 0));
  return bonuses;
}

void Give(const Bonus& bonus) {
  ProfileManager& service = *ProfileManager::Instance();
  const int amount = bonus.package.GetAmount();
  // The bonus's channel is passed on for gems and golden tickets only; the other branches don't
  // use it.
  switch (bonus.package.item) {
    case Item::GEM: service.AddGem(amount, bonus.channel, true); break;
    case Item::GOLDEN_TICKET: service.AddGoldenTicket(amount, bonus.channel, true); break;
    case Item::COOP_TICKET: Profile().AddCoopTicket(amount); break; // a card's ticket comes before the mode opens, too
    default: service.ProcessItemPack(bonus.package, PACK_SOURCE::DAILY_GIFT, true);
  }
}

// Only the first item of a day counts. A day outside the calendar, or one without items, throws.
const ItemPackage& GiftOf(int day) { return *Catalogue().GetDailyGift().at(size_t(day))->items.at(0); }

}

void UIDailyGiftItem::SetUp(int day, const ItemPackage& gift, bool isClaimed, bool isToday) {
  _txtDay->Set(Format(GameText(93), day));
  m_Gift->Setup(gift);
  PopupDeviceItemDetails::OpenOnTap(*m_Gift, gift);
  m_Gift->SetTicked(isClaimed);
  m_Today->SetActive(isToday);
}

void PopupDailyGift::Setup() {
  DateTimeManager::Instance()->LoadTimeCurrent();
  // A close still pending from an earlier claim would otherwise shut the popup that is being set
  // up.
  Cancel(m_Closing);
  const int today = Profile().GetDailyGiftIndex();
  const bool isEnableClaim = Profile().IsLoginInNewDay(DateTimeManager::Now());
  // The index counts from 0 and the label from 1: at index 4 the first four tiles are ticked and
  // the fifth, "5", is marked as today.
  FillList(Gifts, _giftPrefab, Catalogue().GetDailyGift().size(),
           [today](UIDailyGiftItem& tile, int day) { tile.SetUp(day + 1, GiftOf(day), day < today, day == today); });
  // The list shows the amounts of a plain claim; what a doubled one adds is worked out in Claim.
  const std::vector<Bonus> bonuses = Bonuses(false);
  m_PanelBonus->SetActive(isEnableClaim && !bonuses.empty());
  FillList(m_Bonuses, m_BonusPrefab, bonuses.size(),
           [&bonuses](UIItemPack& tile, int i) { tile.Setup(bonuses[size_t(i)].package); });
  _btClaim->SetActive(isEnableClaim);
  _btClaimDouble->SetActive(isEnableClaim && GiftOf(today).item != Item::DEVICE_ITEM);
  _btClose2->SetActive(!isEnableClaim);
}

// Asked each frame, since a video may finish loading while the popup is open.
void PopupDailyGift::EachFrame() { _btClaimDouble->IsInteractable = AdsManager::Instance()->IsRewardVideoLoaded(); }

void PopupDailyGift::OnOpened() {
  m_GiftList->ScrollTo(Gifts.at(size_t(Profile().GetDailyGiftIndex()))->GetObject(), 0.3);
}

void PopupDailyGift::OnClaim() {
  AnalyticsManager::LogClaimDailyGift(1);
  Claim(false);
}

void PopupDailyGift::OnClaimDouble() {
  AnalyticsManager::LogClaimDailyGift(2);
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::DAILY_GIFT, [self = Ref<PopupDailyGift>(this)] {
    // If the popup is gone when the video ends, nothing is claimed and the day stays open.
    if (self) self->Claim(true);
  });
}

void PopupDailyGift::Claim(bool isDoubled) {
  PlayerProfile& profile = Profile();
  const DateTime now = DateTimeManager::Now();
  // Checked again because the video may end after the day has already been claimed in another way.
  if (!profile.IsLoginInNewDay(now)) return;
  UIDailyGiftItem& tile = *Gifts.at(size_t(profile.GetDailyGiftIndex()));
  // Copied, because the amounts are changed below and the catalogue's gift must stay as it is.
  ItemPackage gift = GiftOf(profile.GetDailyGiftIndex());
  // The full count is taken before both fields are overwritten: a gift of 3, doubled, becomes an
  // amount of 6 with kAmount at 1.
  const int copies = gift.GetAmount() * (isDoubled ? 2 : 1);
  gift.kAmount = 1;
  gift.amount = copies;

  // Has to come before the cards are consumed and the day is marked, since Bonuses asks the
  // profile about both.
  for (const Bonus& bonus : Bonuses(isDoubled)) Give(bonus);
  if (profile.IsUsingPrivilegeCard()) profile.ConsumePrivilegeCard();
  if (profile.IsUsingSeniorPrivilegeCard()) profile.ConsumeSeniorPrivilegeCard();
  profile.OnClaimDailyGift(now);
  profile.IncreaseLoyaltyPoint();
  if (gift.item == Item::DEVICE_ITEM) {
    for (int i = 0; i < copies; ++i) ProfileManager::Instance()->ProcessItemPack(gift, PACK_SOURCE::DAILY_GIFT, true);
    ShowReceived({gift});
  } else {
    GiveReward(gift, PACK_SOURCE::DAILY_GIFT, tile.Position());
  }

  m_HasSubscription = ProfileManager::Instance()->CheckingSubscriptionNewDay();
  tile.m_Gift->SetTicked(true);
  for (const Ref<Button>& button : {_btClaim, _btClaimDouble}) button->SetActive(false);
  m_Closing = After(2, [this] { OnClose(); });
}

void PopupDailyGift::OnClose() {
  Cancel(m_Closing);
  // The player may close the popup before the timer does, so a second call must end here.
  if (IsClosing) return;
  UICanvas::OnClose();
  // The exchange clears the flag as it reads it, so the notice appears once.
  if (std::exchange(m_HasSubscription, false)) GUIManager::Instance()->ShowUIPopup(UIID::DAILY_BENEFIT, true);
}
