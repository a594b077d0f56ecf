#pragma once

#include "engine/Component.h"

class Text;

// Counts down to the start of a fight; its clip shows one text after the other, and it always begins with the first.
class PanelCountDown : public Component {
 public:
  FIELDS(Component, text1, text2, text3, textFinal)
  void Enabled() override { ShowFirst(); }
  void Disabled() override { ShowFirst(); }

 private:
  void ShowFirst();
  Ref<Object> text1, text2, text3, textFinal;
};

enum class DifficultMode { EASY, NORMAL, HARD, CRAZY };

// Marks an endless wave with how hard it is.
class EndlessConfig : public Component {
 public:
  DifficultMode m_DificultMode = DifficultMode::EASY;
  FIELDS(Component, m_DificultMode)
  int GetPoint() const { return int(m_DificultMode) + 1; }
};

// Tells the level and the wave of the alien mode.
class InGameAlienMode : public Component {
 public:
  FIELDS(Component, LevelText, WaveText)
  void ChangeText(const std::string& level, const std::string& wave);

 private:
  Ref<Text> LevelText, WaveText;
};

// The banner that names the wave of an alien level.
class NextWavePrefab : public Component {
 public:
  Ref<Text> currentWave, totalWave;
  FIELDS(Component, currentWave, totalWave)
};
