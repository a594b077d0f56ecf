/*
 * Declares the tutorial steps and the questions that other code asks before it offers a feature.
 * Most gates compare the number of passed levels with a fixed limit, and those of the play modes
 * are answered in the source file. The class has no fields: progress comes from the player's
 * profile and the seen marks from the settings, so the answers follow both at once.
 */
#pragma once

#include <functional>

#include "engine/Component.h"

// The values are handled one by one in TriggerTutorial, so a new step needs a case there.
enum class TutorialType { NONE, TINY_HELPER, POWER_CORE_HELPER, PART_ITEM, SHIELD_ACTIVE, BOOM_ACTIVE };

// Decides when a player meets each feature: the steps that a level shows once, and the gates that open with the
// number of campaign levels passed. Reached through the profile service.
class TutorialManager : public Component {
 public:
  bool IsShownTinyShipHelper() const;
  void MarkShowTinyShipHelper();
  bool IsShownPowerCoreHelper() const;
  void MarkShowPowerCoreHelper();
  // Like its two neighbours it is true when the step is no longer due, despite its name.
  bool IsShowPartItemHelper() const;
  void MarkShowPartItemHelper();
  bool IsPassedDemoTutorial() const;
  void PassDemoTutorial();

  // The limits are exclusive: "> 1" opens with the second passed level, and "> 17" further down
  // with the eighteenth.
  bool IsGoodToUnlockSkill() const { return LevelsPassed() > 1; }
  bool IsGoodToUnlockUpgrade() const { return LevelsPassed() > 1; }
  bool IsGoodToUnlockMainQuestPanel() const { return LevelsPassed() > 2; }
  bool IsGoodToUnlockQuest() const { return LevelsPassed() > 3; }
  bool IsGoodToUnlockShop() const { return LevelsPassed() > 3; }
  bool IsGoodToUnlockTopButtonPanel() const { return LevelsPassed() > 3; }
  bool IsGoodToUnlockSideButton() const { return LevelsPassed() > 4; }
  bool IsGoodToUnlockCard() const { return LevelsPassed() > 5; }
  bool IsGoodToUnlockEndlessMode() const;
  bool IsGoodToUnlockDroneSystem() const { return LevelsPassed() > 17; }
  bool IsGoodToUnlockPvPMode() const;
  bool IsGoodToUnlockHalloweenEvent() const { return LevelsPassed() > 19; }
  bool IsGoodToUnlockChristmasEvent() const { return LevelsPassed() > 19; }
  bool IsGoodToUnlockDarkRiseEvent() const { return LevelsPassed() > 19; }
  bool IsGoodToUnlockBossMode() const;
  bool IsGoodToUnlockChallengeMode() const;
  bool IsGoodToUnlockArenaMode() const;
  bool IsGoodToUnlockEXP() const { return LevelsPassed() > 29; }
  bool IsGoodToUnlockChat() const { return LevelsPassed() > 29; }
  bool IsGoodToUnlockCraftingMode() const { return LevelsPassed() > 34; }
  bool IsGoodToUnlockCoopMode() const;

  void TriggerTutorial(TutorialType tt);
  void ShowPartItemTutorialHelper();

 private:
  static int LevelsPassed();
};
