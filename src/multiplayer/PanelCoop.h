#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// One of the members, as the others see him during a match of three: who he is, whether he still fights, and whether he
// has the stage's key. It keeps itself up to date.
class UIItemInRoom : public Component {
 public:
  int Seat = 0; // his place among those who are there
  FIELDS(Component, Seat, Member, Avatar, PlayerName, Key, status, statusBG, Ready, NotReady)
  void Enabled() override { UpdateUI(); }
  void EachFrame() override;

 private:
  void UpdateUI();
  Ref<Object> Member, Key;
  Ref<Image> Avatar, statusBG;
  Ref<Text> PlayerName, status;
  Picture Ready, NotReady;
  std::string id; // whose picture is shown
};

// A gate behind a stage, and how many of its keys are there.
class UICoopGate : public Component {
 public:
  int Stage = 1;
  FIELDS(Component, Stage, Key, Count)
  void Show();

 private:
  Ref<Image> Key;
  Ref<Text> Count;
};

// Between the stages: who has a key, the way on, and at the end the reward.
class PanelCoop : public UICanvas {
 public:
  FIELDS(UICanvas, t_stage, t_host, TextKeyControll, ButtonKeyControll, ButtonClaimReward, Reward, TextRule, Gates)
  HANDLERS(UICanvas, OnGoOn, OnClaim)
  void OnStartOpen() override;
  void EachFrame() override;
  void OnBack() override; // asks before it leaves the others
  void OnGoOn();
  void OnClaim();

 private:
  void Refresh();
  Ref<Text> t_stage, t_host, TextKeyControll;
  Ref<Button> ButtonKeyControll, ButtonClaimReward;
  Ref<Object> Reward, TextRule;
  std::vector<Ref<UICoopGate>> Gates;
};
