/*
 * Runs what the leaderboards share: opening, waiting and closing. Enabled goes to the world list
 * and, if some list has no rows, sets all of them waiting and calls Request for each. A wait ends
 * in RankingList::End, called by LoadData or by the callback from Failed, and that also lets
 * OnClose through. OpenTab picks the list that OwnPlace and ShowOwn look at.
 */
#include "social/RankingBoard.h"

#include "engine/Register.h"
#include "engine/Time.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "online/FlagManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/Widgets.h"

REGISTER(RankingList)
REGISTER(RankingBoard)

void RankingList::Await() {
  m_IsAwaited = true;
  Indicator->SetActive(true);
  m_TextNothing->SetActive(false);
}

void RankingList::End(int text) {
  m_IsAwaited = false;
  Indicator->SetActive(false);
  m_TextNothing->SetActive(text != 0);
  if (text) m_TextNothing->Set(GameText(text));
}

// The rows aren't used again: a picture that is still on its way to one belongs to its player.
void RankingList::Clear() {
  for (const Ref<RankingRow>& row : std::exchange(m_Rows, {}))
    if (row) row->GetObject()->Destroy();
  m_OwnPlace = 0;
  if (ScrollList* window = Get<ScrollList>()) window->ScrollTo(0.0);
}

void RankingBoard::Enabled() {
  m_OpenedAt = Time::RealNow;
  const FlagManager& flags = *FlagManager::Instance();
  if (flags.GetMyContryFlag()) {
    NationTitleText->Set(flags.GetMyContryName());
    NationTitleImage->SetPicture(flags.GetMyContryFlag());
  }
  if (m_Tabs) m_Tabs->Choose(WORLD);
  OpenTab(WORLD);
  if (std::ranges::none_of(
          m_Lists, &RankingList::IsEmpty, [](const auto& list) -> auto& { return *list; }))
    return;
  for (int list = 0; list < int(m_Lists.size()); ++list) {
    m_Lists[size_t(list)]->Await();
    Request(list);
  }
}

void RankingBoard::Disabled() {
  const bool isWhole = std::ranges::none_of(m_Lists, [](const auto& list) { return !list || list->IsEmpty(); });
  // One empty list of two is enough to clear both, so the next opening asks for both again. A
  // single list is cleared at each closing.
  if (isWhole && m_Lists.size() > 1) return;
  for (const Ref<RankingList>& list : m_Lists)
    if (list) list->Clear();
}

void RankingBoard::OnClose() {
  const bool isAwaited = std::ranges::any_of(m_Lists, [](const auto& list) { return list->IsAwaited(); });
  // Opened at 100 with 5 seconds to wait, the board closes from 105 on even if a list is still
  // awaited.
  if (!isAwaited || Time::RealNow - m_OpenedAt >= m_SecondsToClose) CloseScaled();
}

void RankingBoard::OpenTab(int list) {
  m_Shown = list;
  ShowOwn();
}

int RankingBoard::OwnPlace() const { return At(m_Lists, size_t(m_Shown))->m_OwnPlace; }
const std::string& RankingBoard::OwnID() { return Profile().m_FacebookID; }

UserProfile RankingBoard::OwnProfile() {
  UserProfile profile = GetSharableUserProfile();
  profile.pName = ProfileManager::Instance()->GetPlayerName();
  return profile;
}

std::function<void()> RankingBoard::Failed(int list) {
  // The list is checked when the callback runs, since it may be gone by then.
  return [rows = At(m_Lists, size_t(list))] {
    if (rows) rows->End(1457);
  };
}
