/*
 * Lists the running season, if it is open to this player, and below it the weekly alien event,
 * which is there even when it isn't running. Setup describes each event as plain data with
 * functions for its countdown and its screen, and the rows show them without knowing which event
 * they stand for.
 */
#include "events/PopupEventManager.h"

#include "core/SpriteManager.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PopupEventManager)
REGISTER(UIEventItem)

void UIEventItem::Setup(const Event& event) {
  m_Picture->SetPicture(event.picture);
  EventTile->Set(event.title);
  EventDescription->Set(event.description);
  Tick(EventTime, event.time);
  SoonObject->SetActive(event.isSoon);
  // Copied, because the list of events lives only as long as PopupEventManager::Setup.
  m_Open = event.open;
}

void PopupEventManager::Setup() {
  std::vector<UIEventItem::Event> events;
  if (const Season* season = GameEventManager::Instance()->GetOpenSeason())
    events.push_back({.picture = SpriteManager::GetItemSprite(season->item),
                      .title = GameText(season->name),
                      .description = GameText(season->description),
                      .time = [] { return GameEventManager::Instance()->GetCountdown(); },
                      .isSoon = false,
                      .open = [season] { season->OpenHub(); }});
  // A reference to the manager's own event, not to a local copy, so the countdown function below
  // can go on using it after Setup returns.
  const BaseEvent& aliens = WeeklyEventManager::Instance()->eventAlienMode;
  events.push_back({.picture = SpriteManager::GetItemSprite(Item::ALIEN_COIN),
                    .title = GameText(aliens.iName),
                    .description = GameText(aliens.iDescription),
                    .time = [&aliens] { return aliens.GetCountdown(); },
                    .isSoon = !aliens.IsInEvent(),
                    .open = [] { OpenPopup(UIID::POPUP_ALIEN_MENU); }});
  FillList(m_Events, m_EventSample, events.size(),
           [&events](UIEventItem& row, int i) { row.Setup(events[size_t(i)]); });
}

void PopupEventManager::OnClose() {
  // Only the first close resets the play mode; a call while closing is under way doesn't touch it.
  if (!IsClosing) MyProgress().SetPlayMode(PlayMode::PM_CAMPAIGN);
  UICanvas::OnClose();
}
