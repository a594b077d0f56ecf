/*
 * Runs the lucky wheel, from paying for a spin to showing its prize. Setup fills the slots and the
 * chance table from the same catalogue list, so a number drawn from the table is also the index of
 * a slot and of its prize. Each way to pay ends in Spin, which draws the slot, grants the prize
 * and then starts coSpin to turn the wheel to that slot. The turn is thus a show with a known end.
 * While m_Spinning is active, further spins are refused; EndSpin switches it off, at the end or
 * when the panel is disabled.
 */
#include "shop/UISpinPanel.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"
#include "shop/TradingRows.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UISpinSlot)
REGISTER(UISpinPanel)
REGISTER(PopupSpin)

namespace {

// Slots times angle must make a full turn: 12 * 30 = 360.
constexpr int kSlots = 12;
constexpr double kSlotAngle = 30, kRadius = 300;
// Speeding up, a second at full speed and slowing down turn the wheel by 51 degrees more than full turns.
constexpr double kStep = 1.0 / 60, kSpeedUp = 200, kSpeedUpSeconds = 1.25, kSlowDown = 438, kTopSpeed = 200;
// Speeding up takes about 150 degrees, the second at full speed 200 and slowing down 60. That is
// some 410, or about 50 beyond a full turn. Whoever changes a speed or a time above must work this
// out again.
constexpr double kOwnWay = 51;

}

void UISpinPanel::Created() {
  EventManager::StartListening("UpdateTickets", this, &UISpinPanel::UpdateTickets);
  if (!IsStandAlone) EventManager::StartListening("SpinLevelUp", this, &UISpinPanel::Setup);
}

void UISpinPanel::Disabled() {
  // The prize was granted before the wheel turned, so ending early still counts the spin and
  // unlocks closing.
  if (IsSpinning()) EndSpin(); // something else came up, and stops the wheel
  OnClosePanels();
  EventManager::TriggerEvent("HideHUD");
}

int UISpinPanel::LevelNow() const { return IsStandAlone ? 1 : Profile().GetSpinedLevel(); }

void UISpinPanel::Setup() {
  EventManager::TriggerEvent("FloatHUD");
  const auto& prizes = Catalogue().GetSpinePackages();
  // Setup runs again after each spin; without clearing, the entries would pile up.
  m_RewardChanceTable.ClearTable();
  for (size_t i = 1; i < prizes.size(); ++i)
    m_RewardChanceTable.AddItem(int(i), int(prizes[i]->chance)); // never the first
  // SlotAtPointer gives indices up to 11, so the catalogue has to supply twelve prizes.
  FillList(m_Slots, m_SlotPrefab, prizes.size(), [&](UISpinSlot& slot, int i) {
    ItemPackage prize = *prizes[size_t(i)]->item;
    prize.amount = prizes[size_t(i)]->GetAmount(LevelNow());
    slot.m_Prize->Setup(prize);
    slot.m_Highlight->SetActive(false);
    // The centres lie at -15, -45 and so on to -345 degrees.
    const double angle = -(i + 0.5) * kSlotAngle;
    slot.GetObject()->SetLocalAngle(angle);
    Need<Rect>(slot).SetAnchoredPosition(Vec2::FromAngle(angle) * kRadius);
  });
  // The highlights have just been switched off, so -1 makes EachFrame light the slot at the
  // pointer afresh.
  m_CurretSlotImage = -1;
  m_TicketPack->Setup(*Catalogue().GetIAPPackageByProductID(kProductIDSpinPack));
  OnClosePanels();
  UpdateSpinedLevel();
  UpdateTickets();
}

void UISpinPanel::UpdateSpinedLevel() {
  // The comparison serves as the index: 0 at level 1, 1 above it.
  m_Background->SetPicture(m_BackgroundSprites.at(LevelNow() > 1));
  m_Level->SetActive(!IsStandAlone);
  m_TextLevel->Set(GameText(86) + " " + std::to_string(LevelNow()));
  m_LevelProgress->SetProgress(Profile().GetSpinLevelProgress());
  m_LevelProgress->SetTextProgress(Profile().GetSpinLevelProgressString());
}

void UISpinPanel::UpdateTickets() {
  m_TextTicket->Set(std::to_string(Profile().GetRemainingSpinTime()));
  UpdateButtonStatus();
}

// A free spin comes before the tickets, and they before gold.
void UISpinPanel::UpdateButtonStatus() {
  const PlayerProfile& profile = Profile();
  const bool isFree = profile.IsGoodToFreeSpin(), hasTicket = profile.GetRemainingSpinTime() > 0;
  const bool isSoldOut = profile.IsMaxDailyBoughtSpin();
  m_ButtonFree->SetActive(isFree);
  m_ButtonSpin->SetActive(!isFree && hasTicket);
  m_ButtonGold->SetActive(!isFree && !hasTicket);
  m_ButtonGold->Show({Item::GOLD, profile.GetSpinCost()});
  m_ButtonGold->m_Label->Set(profile.GetSpinCost().ToString3());
  m_ButtonGold->m_Button->IsInteractable = !isSoldOut;
  m_TextDaily->SetActive(!isFree && !hasTicket);
  m_TextDaily->Set(profile.GetDailyBoughtSpinProgress());
  m_TextDaily->Tint = isSoldOut ? Color{1, 0, 0, 1} : Color{1, 0.92f, 0.016f, 1};
}

// Slots pass the pointer in falling order as the wheel turns. At a delta of 75 it is 11 - 2 = 9,
// whose centre at -285 has then been turned to -360, right under the pointer.
int UISpinPanel::SlotAtPointer() const { return kSlots - 1 - int(delta / kSlotAngle); }

void UISpinPanel::EachFrame() {
  // The highlight and the ticking sound follow the wheel's angle, whatever moved it. Before the
  // first Setup there are no slots to light.
  if (const int slot = SlotAtPointer(); slot != m_CurretSlotImage && !m_Slots.empty()) {
    if (m_CurretSlotImage >= 0) m_Slots[size_t(m_CurretSlotImage)]->m_Highlight->SetActive(false);
    m_Slots[size_t(slot)]->m_Highlight->SetActive(true);
    m_CurretSlotImage = slot;
    SoundManager::OnWheelSpinning();
  }
  if (!IsSpinning()) RefreshSpinButtonState();
}

void UISpinPanel::RefreshSpinButtonState() {
  const PlayerProfile& profile = Profile();
  m_TextFreeTime->SetActive(!profile.IsGoodToFreeSpin());
  m_TextFreeTime->Set(GameText(130) + " " + profile.GetTimeToNextFreeSpin());
  const bool hasVideo = profile.GetAdsSpin() > 0;
  m_TextVideo->Set(hasVideo ? GameText(89) : profile.GetTimeToNextAdsSpin());
  m_ButtonVideo->IsInteractable = hasVideo && AdsManager::Instance()->IsReadyToShowRewardVideo();
  // Switches the buttons over only when the free spin has come or gone since they were last set.
  if (m_ButtonFree->GetObject()->IsSelfActive() != profile.IsGoodToFreeSpin()) UpdateButtonStatus();
}

// Ways to pay for a spin.

void UISpinPanel::OnSpin() {
  if (IsSpinning()) return;
  // Without a ticket, the panel depends on whether more spins can still be bought today.
  if (Profile().GetRemainingSpinTime() < 1)
    return (Profile().IsMaxDailyBoughtSpin() ? m_PanelOutOfTime : m_PanelOutOfTickets)->SetActive(true);
  Profile().ConsumeRemainingSpin(1);
  Spin();
}

void UISpinPanel::OnSpinFree() {
  if (IsSpinning() || !Profile().IsGoodToFreeSpin()) return;
  Profile().ConsumeFreeSpin();
  Spin();
}

void UISpinPanel::OnSpinByGold() {
  if (IsSpinning() || Profile().IsMaxDailyBoughtSpin()) return;
  OnClosePanels();
  // The checks come before Pay and the daily count after it, so a refused press costs nothing and
  // a failed payment isn't counted.
  if (!Pay({Item::GOLD, Profile().GetSpinCost()}, CONSUME_CHANNEL::SPIN_BOX)) return;
  Profile().IncreaseDailyBoughtSpin();
  Spin();
}

void UISpinPanel::OnSpinByWatch() {
  if (IsSpinning() || Profile().GetAdsSpin() < 1) return;
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::SPIN, [self = Ref<UISpinPanel>(this)] {
    PlayerProfile& profile = Profile();
    profile.ConsumeAdsSpin();
    if (self && self->IsActive()) return self->Spin();
    profile.AddRemainingSpinTime(1); // the screen has gone: he can spin later
  });
}

void UISpinPanel::OnClosePanels() {
  for (const Ref<Object>& panel : {m_PanelOutOfTickets, m_PanelOutOfTime, m_PanelInfo}) panel->SetActive(false);
}

void UISpinPanel::OnShowSpinInfo() {
  m_PanelInfo->SetActive(true);
  std::vector<std::pair<ItemPackage, int>> weights;
  const auto& prizes = Catalogue().GetSpinePackages();
  // Reads the table that the draw uses, so a slot that can't be won isn't listed.
  for (const auto& [weight, slot] : m_RewardChanceTable.table) {
    ItemPackage prize = *prizes[size_t(slot)]->item;
    prize.amount = prizes[size_t(slot)]->GetAmount(LevelNow());
    weights.emplace_back(prize, weight);
  }
  ShowChances(m_Chances, m_ChancePrefab, weights);
}

// The spin.

void UISpinPanel::Spin() {
  SoundManager::StartWheel();
  EventManager::TriggerEvent("HideHUD");
  if (!IsStandAlone) ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::SPIN, "1");
  UpdateTickets();
  const int slot = m_RewardChanceTable.GetRandomItem();
  // ProcessRewardByID is an argument here, so it has granted and saved the prize before coSpin
  // begins.
  Start(coSpin(slot, ProcessRewardByID(slot)));
}

// The prize is the player's before the wheel turns: no closed screen and no killed game can lose it.
ItemPackage UISpinPanel::ProcessRewardByID(int slot) {
  const SpinPackage& record = *Catalogue().GetSpinePackages().at(size_t(slot));
  const ItemPackage prize = WithMachine({record.item->item, record.GetAmount(LevelNow())});
  ProfileManager::Instance()->ProcessItemPack(prize, PACK_SOURCE::SPIN, true);
  Profile().SaveDataToLocal(false);
  // The log gets the item of the catalogue, so a random piece is logged as such and not as the
  // kind that was drawn.
  AnalyticsManager::LogSpin(record.item->item, prize.amount);
  return prize;
}

void UISpinPanel::Turn(double degrees) {
  // delta has to stay below 360, as SlotAtPointer would give -1 there.
  delta = std::fmod(delta + degrees, 360);
  m_Wheel->SetLocalAngle(-delta);
}

Routine UISpinPanel::coSpin(int slot, ItemPackage prize) {
  m_Spinning->SetActive(true);
  if (!IsStandAlone) EventManager::TriggerEvent("LockClose");
  m_PrizeView->SetActive(false);

  const int sector = kSlots - slot;
  // The stop keeps 5 degrees away from both edges, which takes up the small error of the whole
  // steps. Slot 9 gives sector 3 and a stop between 65 and 85.
  const double stop = RandomFloat(kSlotAngle * (sector - 1) + 5, kSlotAngle * sector - 5);
  // What is left to turn at full speed, besides the fixed part. It can fall to nearly 5 - 51 - 360
  // + 360 = -46; the hold below then lasts 0.77 seconds instead of a full one.
  const double way = stop - kOwnWay - delta + 360;
  double speed = 0;
  // Each frame counts as a sixtieth of a second, however long it took. So the way doesn't depend
  // on the frame rate, only the time the spin takes.
  for (double time = 0; time <= kSpeedUpSeconds; co_await EndOfFrame()) {
    time += kStep;
    Turn(speed * kStep);
    speed = std::min(speed + kStep * kSpeedUp, kTopSpeed);
  }
  for (double time = 0, hold = way / speed + 1; time <= hold; co_await EndOfFrame()) {
    time += kStep;
    Turn(speed * kStep);
  }
  for (; speed >= 0.1; co_await EndOfFrame()) {
    Turn(speed * kStep);
    // Above 50 the speed falls by 438 / 60 = 7.3 a frame, then by a twentieth of itself, for a
    // soft stop.
    speed = speed > 50 ? speed - kStep * kSlowDown : speed * 0.95;
  }

  m_PrizeView->SetActive(true);
  m_Prize->Setup(prize);
  SoundManager::OnWheelItemShow();
  co_await RealSeconds(1.5);
  SoundManager::OnWheelItemLeave();
  co_await RealSeconds(0.5);
  EndSpin();
  // EndSpin has counted this spin by now, so the slots are drawn for the level that results.
  Setup();
}

void UISpinPanel::EndSpin() {
  m_PrizeView->SetActive(false);
  m_Spinning->SetActive(false);
  // The stand-alone wheel never sent "LockClose", so it has nothing to unlock, and its spins don't
  // count.
  if (IsStandAlone) return;
  Profile().IncreaseTotalSpined();
  EventManager::TriggerEvent("UnlockClose");
}
