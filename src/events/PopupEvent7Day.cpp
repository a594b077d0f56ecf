#include "events/PopupEvent7Day.h"

#include "core/EventManager.h"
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
  for (size_t i = 0; i < m_Rewards.size(); ++i) {
    m_Rewards[i]->SetActive(i < rewards.size());
    if (i < rewards.size()) m_Rewards[i]->Setup(rewards[i]);
  }
  m_Today->SetActive(state == State::TODAY || state == State::CLAIMABLE);
  m_ButtonClaim->SetActive(state == State::CLAIMABLE);
  m_Claimed->SetActive(state == State::CLAIMED);
  m_Missed->SetActive(state == State::MISSED);
  m_Claim = std::move(claim);
}

void PopupEvent7Day::Created() {
  UICanvas::Created();
  EventManager::StartListening("Event7DayUI_ReloadAllUI", this, &PopupEvent7Day::Refresh);
  Tick(m_TextEndEvent, [] {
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
  const auto claim = [this](const std::vector<ItemPackage>& rewards) {
    Refresh();
    if (!rewards.empty()) ShowReceived(rewards);
  };
  const int today = event.IsOnEvent() ? event.GetIndayEvent() : 0;
  FillList(m_Days, m_DaySample, Event7DayManager::kDays, [&](Event7DayRow& row, int i) {
    const int day = i + 1;
    const auto state = event.IsEnableDailyClaim(day) ? CLAIMABLE
                       : event.IsClaimedDaily(day)   ? CLAIMED
                       : day == today                ? TODAY
                       : day < today                 ? MISSED
                                                     : WAITING;
    row.Setup(GameText(93) + " " + std::to_string(day), event.GetDailyRewards(day), state,
              [claim, day] { claim(Event7DayManager::Instance()->ClaimDaily(day)); });
  });
  FillList(m_Finals, m_FinalSample, Event7DayManager::kRounds, [&](Event7DayRow& row, int round) {
    const auto state = event.IsEnableFinalClaim(round) ? CLAIMABLE
                       : event.IsClaimedFinal(round)   ? CLAIMED
                       : event.IsMissedFinal(round)    ? MISSED
                                                       : WAITING;
    row.Setup(std::to_string(event.kStreaks[round]), {event.GetFinalReward(round)}, state,
              [claim, round] { claim(Event7DayManager::Instance()->ClaimFinal(round)); });
  });
  const int points = today ? event.GetRecharge(today) : 0;
  m_Progress->SetProgress(double(points) / event.minVipPoint);
  m_Progress->SetTextProgress(std::to_string(points) + " / " + std::to_string(event.minVipPoint));
}
