/*
 * Declares the result popups that follow boss fights, seasons, weekly events and flights of three
 * players. They share ShowRewards, which lays out collected items as tiles, and SetupShop for the
 * upgrade notice. A popup is filled by SetupResult; where numbers count up, OnOpened starts that
 * afterwards, and isShowed keeps it to one run for each setup. OnHome is overridden where the way
 * back leads to an event's own screen.
 */
#pragma once

#include "engine/Object.h"
#include "ui/play/ResultPopup.h"

class UIChecker;
class UIItemPack;
struct ItemPackage;
struct PlayerFriend;

// The results of boss fights and seasons: whoever wins, and what was collected on the way.
class EventResult : public ResultPopup {
 public:
  FIELDS(ResultPopup, m_UIRewardParent, m_UIRewardPrefab, m_ShopNotice)

 protected:
  using ResultPopup::ResultPopup;
  // An empty list hides the parent of the tiles, so {} is the way to show none.
  void ShowRewards(const std::vector<ItemPackage>& rewards);
  void SetupShop();

 private:
  Ref<Object> m_UIRewardParent, m_ShopNotice;
  Ref<UIItemPack> m_UIRewardPrefab;
  // The tiles stay here between calls of ShowRewards.
  std::vector<Ref<UIItemPack>> m_UIRewardPools;
};

// Boss mode, the world's boss and the Christmas bosses, each with a panel of its own.
class PopupBossModeResult : public EventResult {
 public:
  FIELDS(EventResult, _txtScore, _txtGold, _txtTime, _txtGameMode, m_ImageModeIcon, m_SpriteModeIcons, _txtBossWorld,
         _goDamagePanel, _goGoldPanel, _goBossCampaignPanel, _goNoelEventPanel, m_PanelBoss, m_Checkers, BossEvent,
         _goWinPanel, _goLosePanel, _IconX2, textHpPercentage)
  void SetupResult(const LevelResult& result) override;
  void OnOpened() override;
  void OnHome() override;

 private:
  void ShowMatch();
  void ShowChristmas();
  Routine CountUp();

  Ref<Text> _txtScore, _txtGold, _txtTime, _txtGameMode, _txtBossWorld, textHpPercentage;
  Ref<Object> _goDamagePanel, _goGoldPanel, _goBossCampaignPanel, _goNoelEventPanel, _goWinPanel, _goLosePanel, _IconX2;
  Ref<Image> m_PanelBoss, BossEvent, m_ImageModeIcon;
  std::vector<Picture> m_SpriteModeIcons; // by difficulty
  std::vector<Ref<UIChecker>> m_Checkers; // the difficulties that are beaten
  // Set by SetupResult and used later by CountUp as the number to count to.
  int _gold = 0;
  // Whether the counting has started since the last SetupResult.
  bool isShowed = false;
};

class PopupHalloweenModeResult : public EventResult {
 public:
  FIELDS(EventResult, _txtGold, _txtHalloweenReward, _IconX2, _UnlockNewCard)
  void SetupResult(const LevelResult& result) override;
  void OnOpened() override;

 private:
  Ref<Text> _txtGold, _txtHalloweenReward;
  Ref<Object> _IconX2, _UnlockNewCard;
  bool isShowed = false;
};

// Also reports the end of the fight to the analytics, and leads back to the shop of the event.
class PopupLostRingBossResult : public EventResult {
 public:
  FIELDS(EventResult)
  PopupLostRingBossResult() : EventResult(RateRule::NONE) {}
  void SetupResult(const LevelResult& result) override;
  void OnHome() override;
};

// Time and kills are set at once, without counting up.
class PopupWeeklyEventResult : public EventResult {
 public:
  FIELDS(EventResult, m_TextKilled, m_TextTime)
  PopupWeeklyEventResult() : EventResult(RateRule::NONE) {}
  void SetupResult(const LevelResult& result) override;
  void OnHome() override;

 private:
  Ref<Text> m_TextKilled, m_TextTime;
};

// Someone who flew along, and a button to make friends.
class UICoopPlayer : public Component {
 public:
  FIELDS(Component, m_Picture, m_Name, m_AddFriend)
  HANDLERS(Component, OnAddFriend)
  void Show(const PlayerFriend& player);
  void OnAddFriend();

 private:
  Ref<Image> m_Picture;
  Ref<Text> m_Name;
  Ref<Object> m_AddFriend;
  // Kept by Show for OnAddFriend; when it is empty, the button stays hidden.
  std::string fbid;
};

class PopupResultCoop : public EventResult {
 public:
  FIELDS(EventResult, m_Players)
  PopupResultCoop() : EventResult(RateRule::NONE) {}
  void SetupResult(const LevelResult& result) override;

 private:
  // The seats of the layout, filled in the order of the game manager's list.
  std::vector<Ref<UICoopPlayer>> m_Players;
};
