#pragma once

#include <memory>
#include <vector>

#include "engine/Controls.h"
#include "engine/DateTime.h"
#include "engine/Object.h"

class UIPriceButton;
struct DevicePiecePackage;

// Pieces of one machine, on sale once.
class UIPieceElement : public Component {
 public:
  FIELDS(Component, m_ImageIcon, m_TextAmount, m_ButtonBuy)
  HANDLERS(Component, OnBuy)

  void Created() override;
  void Setup(std::shared_ptr<DevicePiecePackage> pack);
  void OnBuy();

 private:
  void Show(); // again after every purchase

  Ref<Image> m_ImageIcon;
  Ref<Text> m_TextAmount;
  Ref<UIPriceButton> m_ButtonBuy;
  std::shared_ptr<DevicePiecePackage> m_Pack;
};

// The day's three offers of pieces, and how long they stay. Its template is "DailyPieces".
class UIPieceDeviceSell : public Component {
 public:
  FIELDS(Component, m_ElementSample, m_TxtCooldown)

  void FirstFrame() override { Load(); }
  void Enabled() override;
  void EachFrame() override;
  void Load();

 private:
  Ref<UIPieceElement> m_ElementSample;
  std::vector<Ref<UIPieceElement>> m_ListElement;
  Ref<Text> m_TxtCooldown;
  DateTime m_TimeSellBegin;
};
