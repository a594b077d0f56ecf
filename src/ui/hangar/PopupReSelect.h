#pragma once

#include <array>
#include <vector>

#include "data/PartType.h"
#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

enum class SelectState { NOT_USING, USING };

// One machine among those to choose from.
class UIReplacePart : public Component {
 public:
  FIELDS(Component, m_ImageBackground, m_ImageParts, m_DefaultGroup, m_ImageLock, ssEffect, m_SelectingEffect,
         m_BackgroundSprites)
  HANDLERS(Component, Select)

  void Setup(int _id, Picture _sprite, SelectState _state, PartType _partType, bool _isDefault, bool _isLocked);
  void Select(); // nothing when it is locked
  void SetState(SelectState state);
  void ShowDefault(bool isDefault) { m_DefaultGroup->SetActive(isDefault); }
  int ID() const { return m_ID; }

 private:
  Ref<Image> m_ImageBackground;
  std::vector<Ref<Image>> m_ImageParts; // a main ship, the two wingmen, a power core
  Ref<Object> m_DefaultGroup, m_ImageLock, ssEffect, m_SelectingEffect;
  std::vector<Picture> m_BackgroundSprites; // by state
  PartType m_PartType = PartType::MAIN;
  int m_ID = 0;
  bool IsLock = false;
};

// What the next flight is made of: a main ship, a pair of wingmen and a power core. The choice also becomes the
// player's lasting one.
class PopupReSelect : public UICanvas {
 public:
  FIELDS(UICanvas, _ContentShip, _ContentMiniShip, _ContentSpShip, _btOK, m_ButtonClose)
  HANDLERS(UICanvas, Setup, OnSelect)

  void Created() override;
  void Enabled() override;
  void OnClose() override;
  void Setup();
  void SetDefault(int _id, PartType _pt);
  void OnSelectDevice(int id, PartType type);
  void OnSelect(); // OK

 private:
  struct Choice {
    PartType type;
    Ref<ScrollList> list;
    Ref<UIReplacePart> sample;
    std::vector<Ref<UIReplacePart>> parts;
    int id = 1;
  };
  Choice* Of(PartType type);
  void Fill(Choice& choice);

  Ref<ScrollList> _ContentShip, _ContentMiniShip, _ContentSpShip;
  Ref<Button> _btOK, m_ButtonClose;
  std::array<Choice, 3> m_Choices;
};
