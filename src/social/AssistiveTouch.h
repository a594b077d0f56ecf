#pragma once

#include "engine/Controls.h"

// The chat button that floats over the menus. It can be dragged anywhere and glides to the nearest edge; a tap opens or
// closes the chat, and a badge counts the private messages since the last tap. It keeps away from fights.
class AssistiveTouch : public Control {
 public:
  FIELDS(Control, Avatar, PanelNotify, TxtNotifyCount, Align)
  AssistiveTouch() { TakesPresses = true; }

  void Created() override;
  void FirstFrame() override;
  void Enabled() override;
  void EachFrame() override;
  void TouchBegan(Vec2 world) override;
  void TouchMoved(Vec2 world) override;
  void TouchEnded(Vec2 world, bool isTap) override;

  void OpenMessagePopup();
  void UpdateNewMsgPanel(); // one more message
  void ResetNewMsgPanel();
  void UpdateAvatar(const Picture& spt) { Avatar->SetPicture(spt); }
  Vec2 EdgePoint() const; // where it glides to, in shares of the view

 private:
  bool IsWanted() const;

  Ref<Image> Avatar;
  Ref<Object> PanelNotify;
  Ref<Text> TxtNotifyCount;
  int NotifyCount = 0;
  double Align = 0.05; // its distance from the edge
  Vec2 viewPortPosition, offset, m_Began;
  bool dragging = false;
};
