#pragma once

#include <memory>

#include "ui/base/Widgets.h"

class BaseQuest;

// A row of any list of quests: what to do, how far it is done, and what it pays. Its template is "QuestRow".
class QuestRow : public Component {
 public:
  FIELDS(Component, m_Reward, m_TextDescription, m_UIProgressBar, m_ButtonClaim, m_ButtonWatch, m_ButtonGo,
         m_CompletedTick, m_ImageRequiredItem)
  HANDLERS(Component, OnGo)

  void OnGo();
  Object* GetReward() const { return m_Reward->GetObject(); }

 protected:
  // In progress, to be claimed, or done.
  void Show(const std::string& description, double progress, const std::string& progressText, int status);
  void ShowQuest(std::shared_ptr<BaseQuest> quest);
  Routine FillProgress(); // of the bar, for the goal that has followed a claimed one

  std::shared_ptr<BaseQuest> m_Quest; // the one that is shown

  Ref<UIItemPack> m_Reward;
  Ref<Text> m_TextDescription;
  Ref<UIProgressBar> m_UIProgressBar;
  Ref<Button> m_ButtonClaim, m_ButtonWatch, m_ButtonGo;
  Ref<Object> m_CompletedTick;
  Ref<Image> m_ImageRequiredItem;
};
