#pragma once

#include <vector>

#include "core/BigNumber.h"
#include "data/PartType.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/HangarPopup.h"

enum class CURRENCY_UNIT;
struct SkillInfo;

// The lists of all machines and of all their skills: one row for each, with the price of its next step. The hangar
// shows the same one machine at a time.

// A row that sells its next step. Gold takes stars, too: the player's own, which no VIP rank stands in for.
class UpgradeRow : public Component {
 public:
  FIELDS(Component, m_Icon, m_TextTitle, m_TextAbout, m_TextRequired, m_ButtonGold, m_ButtonGem, m_Lights)
  HANDLERS(Component, OnGold, OnGem)
  void Created() override;
  virtual void OnGold();
  void OnGem();

 protected:
  virtual void UpdateContent() = 0;
  virtual void OnPaid() = 0;
  virtual CONSUME_CHANNEL Channel() const = 0;
  void Offer(const BigNumber& gold, int gems, int stars, CURRENCY_UNIT currency);
  void Withdraw();

  Ref<Image> m_Icon;
  Ref<Text> m_TextTitle, m_TextAbout, m_TextRequired;
  Ref<UIPriceButton> m_ButtonGold, m_ButtonGem;
  std::vector<Ref<Object>> m_Lights;

 private:
  BigNumber m_Gold;
  int m_Gems = 0, m_Stars = 0;
};

class UIShopItemInfo : public UpgradeRow {
 public:
  FIELDS(UpgradeRow, _txtPower, m_ImagePower, m_DefaultGroup, _BGStars, _Stars, _ButtonTrial, _TutButtonUpgrade,
         m_ButtonCraft, m_UICraftProgressBar)
  HANDLERS(UpgradeRow, OnTrialTest, OnShowCraftPopup)
  void Setup(PartType type, int id);
  void OnGold() override;
  bool PointAtGold(); // until it is pressed; false when gold buys nothing here
  void OnTrialTest();
  void OnShowCraftPopup();

 protected:
  void UpdateContent() override;
  void OnPaid() override;
  CONSUME_CHANNEL Channel() const override;

 private:
  Ref<Text> _txtPower;
  Ref<Image> m_ImagePower;
  Ref<Object> _TutButtonUpgrade, m_DefaultGroup; // a pointer, and the mark of the machine that flies
  std::vector<Ref<Object>> _BGStars, _Stars;     // one for every ten levels: there may be, and there are
  Ref<Button> _ButtonTrial, m_ButtonCraft;
  Ref<UIProgressBar> m_UICraftProgressBar;
  PartType _ItemType = PartType::MAIN;
  int _Id = 1;
};

class SkillItem : public UpgradeRow {
 public:
  FIELDS(UpgradeRow, _imgPartType)
  void Setup(const SkillInfo& info);

 protected:
  void UpdateContent() override;
  void OnPaid() override;
  CONSUME_CHANNEL Channel() const override;

 private:
  Ref<Image> _imgPartType; // the machine that it belongs to
  const SkillInfo* _skillInfo = nullptr;
};

// A tab for each kind of machine, above one list. Who comes for the first time is told what it is for.
class UpgradeList : public HangarPopup {
 public:
  FIELDS(HangarPopup, m_Tabs)
  HANDLERS(HangarPopup, Setup, OnShowTab)
  void Enabled() override;
  void OnClose() override;
  void Setup() { OnShowTab(0); }
  void OnShowTab(int type);

 protected:
  struct Lesson {
    const char *isWayKnown, *isGiven; // settings
    int text;
  };
  virtual Lesson GetLesson() const = 0;
  virtual void OnExplained() {}
  virtual void Fill(PartType type) = 0;
  Ref<Tabs> m_Tabs;

 private:
  Routine Explain(int text);
  void OnLessonClosed();
};

class PanelShop : public UpgradeList {
 public:
  FIELDS(UpgradeList, m_RowSample)
  void EachFrame() override;
  void Disabled() override { Hold(false); }

 protected:
  Lesson GetLesson() const override { return {"IsShowTutButtonUpgrade", "IsShowTutorialUpgradeShip", 127}; }
  void OnExplained() override;
  void Fill(PartType type) override;

 private:
  void OnLearned() { Hold(false); }
  void Hold(bool isHeld); // the player, until he has pressed the first machine's upgrade
  bool m_IsHeld = false;
  Ref<UIShopItemInfo> m_RowSample;
  std::vector<Ref<UIShopItemInfo>> m_Rows;
};

class PopupUpgradeSkill : public UpgradeList {
 public:
  FIELDS(UpgradeList, m_RowSample)

 protected:
  Lesson GetLesson() const override { return {"IsShowTutButtonUpgradeSkill", "IsShowTutorialUpgradeSkill", 128}; }
  void Fill(PartType type) override;

 private:
  Ref<SkillItem> m_RowSample;
  std::vector<Ref<SkillItem>> m_Rows;
};
