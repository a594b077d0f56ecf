/*
 * Declares the popup of the seven-day event and its row, which serves for days and final rewards
 * alike. The popup decides the state of a row and what claiming does; the row only shows the one
 * and calls the other.
 */
#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// A day, or a final reward, of the seven days of recharging.
class Event7DayRow : public Component {
 public:
  FIELDS(Component, m_Name, m_Rewards, m_ButtonClaim, m_Claimed, m_Missed, m_Today)
  HANDLERS(Component, OnClaim)

  enum class State { WAITING, TODAY, CLAIMABLE, CLAIMED, MISSED };
  void Setup(const std::string& name, const std::vector<ItemPackage>& rewards, State state,
             std::function<void()> claim);
  // Needs a Setup first, since calling an empty std::function throws.
  void OnClaim() { m_Claim(); }

 private:
  Ref<Text> m_Name;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Button> m_ButtonClaim;
  Ref<Object> m_Claimed, m_Missed, m_Today;
  // Replaced at each Setup, so a reused row claims for its new day or round.
  std::function<void()> m_Claim;
};

class PopupEvent7Day : public UICanvas {
 public:
  FIELDS(UICanvas, dailyUIPrefab, m_FinalSample, m_Progress, imgProcessFinal, txtEndEvent)
  HANDLERS(UICanvas, Setup)

  void Created() override;
  void Setup();

 private:
  void Refresh();
  void OnClaimDailyReward(int day);
  void OnClaimFinalReward(int round);
  // Redraws, then shows what was received unless the list is empty.
  void Show(const std::vector<ItemPackage>& claimed);

  Ref<Event7DayRow> dailyUIPrefab, m_FinalSample;
  std::vector<Ref<Event7DayRow>> listDailyUIs, m_Finals;
  Ref<UIProgressBar> m_Progress;       // today's points
  Ref<UIProgressBar> imgProcessFinal; // up to the last final reward that is open
  Ref<Text> txtEndEvent;
};
