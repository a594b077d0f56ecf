#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// An event of the list, with the way to its screen.
class UIEventItem : public Component {
 public:
  FIELDS(Component, m_Picture, EventTile, EventDescription, EventTime, SoonObject)
  HANDLERS(Component, OnOpen)

  struct Event {
    Picture picture;
    std::string title, description;
    std::function<std::string()> time;
    bool isSoon;
    std::function<void()> open;
  };
  void Setup(const Event& event);
  void OnOpen() { m_Open(); }

 private:
  Ref<Image> m_Picture;
  Ref<Text> EventTile, EventDescription, EventTime;
  Ref<Object> SoonObject;
  std::function<void()> m_Open;
};

// All that runs now: the season, and the aliens who come every week.
class PopupEventManager : public UICanvas {
 public:
  FIELDS(UICanvas, m_EventSample)
  HANDLERS(UICanvas, Setup)

  void Setup();
  void OnClose() override; // back to the campaign

 private:
  Ref<UIEventItem> m_EventSample;
  std::vector<Ref<UIEventItem>> m_Events;
};
