/*
 * Shows the seven-day event: a row for each day, a row for each final reward, and two progress
 * bars. Event7DayManager holds the whole state; Refresh only reads it and redraws, on opening,
 * after a claim and when the manager's reload event arrives. A tap on a row runs the function that
 * Refresh gave it, which claims at the manager and ends in Show.
 */
#include "events/PopupEvent7Day.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "engine/Register.h"
#include "events/Event7DayManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupEvent7Day)
REGISTER(Event7DayRow)

void Event7DayRow::Setup(const std::string& name, const std::vector<ItemPackage>& rewards, State state,
                         std::function<void()> claim) {
  m_Name->Set(name);
  // The layout fixes the number of slots: spare ones are hidden, and rewards beyond them are not
  // shown.
  for (size_t i = 0; i < m_Rewards.size(); ++i) {
    m_Rewards[i]->SetActive(i < rewards.size());
    if (i < rewards.size()) m_Rewards[i]->Setup(rewards[i]);
  }
  // A claimable row carries this mark too, even if its day is past.
  m_Today->SetActive(state == State::TODAY || state == State::CLAIMABLE);
  m_ButtonClaim->SetActive(state == State::CLAIMABLE);
  m_Claimed->SetActive(state == State::CLAIMED);
  m_Missed->SetActive(state == State::MISSED);
  m_Claim = std::move(claim);
}

void PopupEvent7Day::Created() {
  UICanvas::Created();
  EventManager::StartListening(Event7DayManager::Key_ReloadAllUI, this, &PopupEvent7Day::Refresh);
  Tick(txtEndEvent, [] {
    // Updated before the time is read, so the text follows the manager's current state.
    Event7DayManager::Instance()->Update();
    return Event7DayManager::Instance()->GetTimeEnd();
  });
}

void PopupEvent7Day::Setup() {
  Refresh();
  if (Event7DayManager::Instance()->IsLogMess())
    GUIManager::Instance()->ShowErrorMessage(GameText(1394), GameText(1395));
}

void PopupEvent7Day::Refresh() {
  using enum Event7DayRow::State;
  Event7DayManager& event = *Event7DayManager::Instance();
  // Days count from 1, so 0 matches none: outside the event no day is TODAY or MISSED, and the
  // points bar stays empty.
  const int today = event.IsOnEvent() ? event.GetIndayEvent() : 0;
  const auto& daily = event.GetListDailyConfigs();
  FillList(listDailyUIs, dailyUIPrefab, daily.size(), [&](Event7DayRow& row, int i) {
    const int day = i + 1;
    // The first match wins. On day 3, with nothing claimed or claimable, day 2 is MISSED, day 3 is
    // TODAY and day 4 is WAITING.
    const auto state = event.IsEnableDailyClaim(day) ? CLAIMABLE
                       : event.IsClaimedDaily(day)   ? CLAIMED
                       : day == today                ? TODAY
                       : day < today                 ? MISSED
                                                     : WAITING;
    std::vector<ItemPackage> rewards;
    for (const Event7DayRewardItem& reward : daily[size_t(i)].listRewards) rewards.push_back(reward.GetPackage());
    // The day is captured by value, because the row keeps this function after the loop's variables
    // are gone.
    row.Setup(Format(GameText(93), day), rewards, state, [this, day] { OnClaimDailyReward(day); });
  });
  const auto& finals = event.GetListFinalConfigs();
  int open = 0;
  FillList(m_Finals, m_FinalSample, finals.size(), [&](Event7DayRow& row, int round) {
    const auto state = event.IsEnableFinalClaim(round)  ? CLAIMABLE
                       : event.IsClaimedFinal(round)    ? CLAIMED
                       : event.GetMissFinalRound(round) ? MISSED
                                                        : WAITING;
    // Counts rounds that can be claimed or already are; missed and waiting ones add nothing to the
    // bar.
    open += state == CLAIMABLE || state == CLAIMED;
    row.Setup(std::to_string(event.kStreaks[round]), {finals[size_t(round)].GetPackage()}, state,
              [this, round] { OnClaimFinalReward(round); });
  });
  imgProcessFinal->SetProgress(double(open) / event.kRounds);
  m_Progress->SetProgress(today ? double(event.GetRecharge(today)) / event.minVipPoint : 0);
  m_Progress->SetTextProgress(event.GetProcesVipPointToDay());
}

void PopupEvent7Day::OnClaimDailyReward(int day) { Show(Event7DayManager::Instance()->OnClaimDaily(day)); }
void PopupEvent7Day::OnClaimFinalReward(int round) { Show(Event7DayManager::Instance()->OnClaimFinal(round)); }

void PopupEvent7Day::Show(const std::vector<ItemPackage>& claimed) {
  // Redrawn even when nothing was claimed, so the rows match the manager again.
  Refresh();
  if (!claimed.empty()) ShowReceived(claimed);
}
