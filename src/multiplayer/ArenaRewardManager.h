#pragma once

#include "data/ItemPackage.h"
#include "engine/Controls.h"

// A reward on its way from the middle to its place.
class ArenaRewardItem : public Component {
 public:
  FIELDS(Component)
  void Show(const ItemPackage& pack, Vec2 place);
};

// What an arena run has brought, one after the other.
class ArenaRewardManager : public Component {
 public:
  FIELDS(Component, ItemReward, Txt_Result, BTN_Claim)
  HANDLERS(Component, Close)
  void Disabled() override;
  void StartShow(const std::vector<ItemPackage>& packs, int win, int lose);
  void Close() { SetActive(false); }
  static std::vector<Vec2> GetListPoint(int count); // in rows of two or three

 private:
  Routine Reveal(std::vector<ItemPackage> packs);
  Ref<ArenaRewardItem> ItemReward; // a hidden sample
  Ref<Text> Txt_Result;
  Ref<Object> BTN_Claim;
  std::vector<Ref<ArenaRewardItem>> listObjects;
};
