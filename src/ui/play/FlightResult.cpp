/*
 * Counts up what a flight has earned and offers to double a machine's experience for a video.
 * SetupEarnings sets the texts to zero and hides the signs of doubling; the routines then run the
 * numbers up, one after the other, and switch those signs on along the way. UIDoubleExp works on
 * its own: Offer picks the machine and the amount, and ShowDoubleExpAds plays the video and grants
 * it. Its two settings outlive the popup and record how the latest video ended.
 */
#include "ui/play/FlightResult.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/hangar/UILevelUp.h"

REGISTER(FlightResult)
REGISTER(UIDoubleExp)

namespace {

// Whether the latest offer to double the experience was taken, and how often results came after that.
constexpr const char *kWatchedBefore = "WatchEXPPrevious", *kTurn = "GetDoubleEXPTurn";

}

void FlightResult::SetupEarnings() {
  for (const Ref<Object>& sign : _LayoutX2) sign->SetActive(false);
  for (const Ref<Text>& label : {m_TextKill, m_TextScore, m_TextGold}) label->Set("0");
  m_TextTime->Set("00:00");
  // After a win there is no hint to upgrade, even if an upgrade is possible.
  m_ShopNotice->SetActive(!_IsWin && MyMachines().IsGoodToUpgrade());
  PanelMachinePartExpLevelUp->SetActive(Hub().CheckHasMachinePartExpLevelUp());
  IconDoubleExp->SetActive(false);
  IconDoubleEventItem->SetActive(false);
  m_PanelExp->SetActive(Tutorials().IsGoodToUnlockEXP());
  UpdateEventItem();
}

void FlightResult::UpdateEventItem() {
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // The pointer serves as the flag: without an open season the panel is hidden and the rest is
  // skipped.
  m_PanelEventItem->SetActive(season);
  if (!season) return;
  m_ImageEventItem->SetPicture(SpriteManager::GetItemSprite(season->item));
  m_TextEventItem->Set(std::to_string(Hub().GetInstageEventItem(season->type)));
}

Routine FlightResult::ShowExp() {
  if (!m_PanelExp->IsSelfActive()) co_return;
  const bool isDoubled = MyWallet().IsHasDoubleExpEver();
  // The total already contains the doubling, so half is counted first: 301 stops at 150, the icons
  // appear, and the count goes on to 301.
  const int64_t total = Hub().GetExpInStage();
  int64_t shown = 0;
  if (isDoubled) {
    shown = total / 2;
    co_await Count(TotalExpInstage, 0, double(shown), 50, 0.01, "+");
    IconDoubleExp->SetActive(true);
    IconDoubleEventItem->SetActive(true);
    co_await RealSeconds(0.25);
  }
  co_await Count(TotalExpInstage, double(shown), double(total), 50, 0.01, "+");
}

Routine FlightResult::ShowFlight(int kills, std::string unit, int gold) {
  co_await RealSeconds(0.2);
  ShowBoosterSign();
  co_await Count(m_TextKill, 0, kills, 10, 0.05, "", unit);
  Ping(m_TextKill);
  co_await RealSeconds(0.1);
  co_await Count(m_TextScore, 0, std::floor(Hub().GetCurrentScores()), 10, 0.05);
  Ping(m_TextScore);
  co_await RealSeconds(0.1);
  for (int i = 1; i <= 10; ++i) {
    // Each step adds a tenth of the time, so the tenth one shows all of it.
    m_TextTime->Set(Utilss::GetMinutes(Hub().GetInStageTime() * i / 10));
    co_await RealSeconds(0.05);
  }
  Ping(m_TextTime);
  co_await RealSeconds(0.1);
  co_await ShowGold(gold);
}

void FlightResult::ShowBoosterSign() {
  // The booster's sign is the second one, and a layout that doesn't have exactly two signs leaves
  // it out.
  if (_LayoutX2.size() == 2) _LayoutX2[1]->SetActive(Hub().IsUsingPreBooster(PreBoosterType::DOUBLE_COIN));
}

Routine FlightResult::ShowGold(int gold) {
  const bool isDoubled = MyWallet().IsHasDoubleGoldEver();
  // As with the experience, gold comes in already doubled: 501 counts to 250, lights the first
  // sign and then goes on to 501.
  const int first = isDoubled ? gold / 2 : gold;
  co_await Count(m_TextGold, 0, first, 10, 0.05);
  if (isDoubled) {
    if (!_LayoutX2.empty()) _LayoutX2[0]->SetActive(true);
    co_await RealSeconds(0.1);
    co_await Count(m_TextGold, first, gold, 10, 0.05);
  }
  Ping(m_TextGold);
}

void UIDoubleExp::FirstFrame() {
  // Results are counted only while the latest video was watched to its reward.
  if (Settings::GetText(kWatchedBefore) == "Yes") Settings::SetInt(kTurn, Settings::GetInt(kTurn) + 1);
}

void UIDoubleExp::Offer() {
  const PlayerMachines& profile = MyMachines();
  // An id that is set means that a machine was picked before, so this instance doesn't pick
  // another.
  if (m_MachineExp.id || !AdsManager::Instance()->IsReadyToShowRewardVideo() || !Hub().isGoodToShowDoubleExpReward())
    return;
  m_MachineExp = Hub().GetMachineToDoubleExp();
  const auto part = profile.GetMachinePartById(m_MachineExp.id, m_MachineExp.type);
  if (!part) return;
  const ExpInfo* row = Catalogue().GetExpInfoByExp(BigNumber(part->GetCurrentEXP()));
  const int64_t least = row ? row->adsHold : 0;
  // With an adsHold of 50, an earned 30 is offered as 50, and an earned 200 as 200 * 80 / 100 =
  // 160.
  m_MachineExp.exp = m_MachineExp.exp < least ? least : m_MachineExp.exp * 80 / 100;
  IconDouble->SetPicture(SpriteManager::GetMachineSprite(part->id, part->rank, part->level, m_MachineExp.type));
  ExpDouble->Set(Format(GameText(2014), m_MachineExp.exp));
  m_Offer->SetActive(true);
}

void UIDoubleExp::ShowDoubleExpAds() {
  RefuseDoubleExp();
  AdsManager::Instance()->ShowRewardVideo(
      VideoRewardType::EXP_REWARD,
      [self = Ref<UIDoubleExp>(this), machine = m_MachineExp] {
        Log::Info("On Watch double exp success");
        // Granted before self is tested, so the experience arrives even when the popup is gone by
        // then. That is also why the machine is captured as a copy.
        ProfileManager::Instance()->AddEXPsBonus(machine.exp, machine.id, machine.type);
        Settings::SetText(kWatchedBefore, "Yes");
        if (!self) return;
        self->PanelRewardDoubleExp->m_BonusData = machine;
        self->PanelRewardDoubleExp->SetActive(true);
      },
      [] { Settings::SetText(kWatchedBefore, "No"); });
}
