#pragma once

#include <vector>

#include "quests/QuestRow.h"
#include "ui/base/UICanvas.h"

struct AdsQuest;
enum class VideoRewardType;

// A reward for a watched video: to be watched, to be claimed, to be waited for, or done for today.
class UIAdsQuest : public QuestRow {
 public:
  FIELDS(QuestRow, m_TextWaitingTime, m_TextLimit)
  HANDLERS(QuestRow, OnWatch, OnClaim)

  void Setup(std::shared_ptr<AdsQuest> quest, VideoRewardType type);
  void OnWatch();
  void OnClaim();

 private:
  void Show();

  std::shared_ptr<AdsQuest> m_AdsQuest;
  VideoRewardType m_AdsType{};
  Ref<Text> m_TextWaitingTime, m_TextLimit;
};

class PopupAdsManager : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIAdsQuestPrefab, m_TextResetTime)
  HANDLERS(UICanvas, Setup)

  void Created() override;
  void Setup();

 private:
  Ref<UIAdsQuest> m_UIAdsQuestPrefab;
  std::vector<Ref<UIAdsQuest>> m_UIAdsQuests;
  Ref<Text> m_TextResetTime;
};
