#pragma once

#include <functional>
#include <vector>

#include "quests/QuestRow.h"
#include "ui/base/UICanvas.h"

// One of a beginner's quests, with the way to where it can be done.
class UIRookieQuest : public QuestRow {
 public:
  FIELDS(QuestRow)
  HANDLERS(QuestRow, OnClaim)

  void Setup(std::shared_ptr<BaseQuest> quest, std::function<void()> onClaimed);
  void OnClaim();

 private:
  std::function<void()> m_OnClaimCallback;
};

// The list that leads through the first 40 levels. With all of it claimed there is one more reward, and the main quests
// take its place.
class PopupRookieQuest : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIRookieQuestPrefab, m_QuestList, m_UIProgressBar, m_ButtonClaim, m_ButtonClose, m_RewardPrefab)
  HANDLERS(UICanvas, Setup, OnClaimTotalReward)

  void Setup();
  void OnOpened() override;
  void OnClaimTotalReward();

 private:
  void UpdateRookieQuestProgress();

  Ref<UIRookieQuest> m_UIRookieQuestPrefab;
  std::vector<Ref<UIRookieQuest>> m_RookieQuestPool;
  Ref<ScrollList> m_QuestList;
  Ref<UIProgressBar> m_UIProgressBar;
  Ref<Button> m_ButtonClaim, m_ButtonClose; // one takes the other's place
  Ref<UIItemPack> m_RewardPrefab;
  std::vector<Ref<UIItemPack>> m_Rewards; // for the whole list
};
