/*
 * Puts the count-down back to its first text, skipping texts that aren't set, and fills the alien
 * mode's two labels.
 */
#include "game/SceneParts.h"

#include "engine/Controls.h"
#include "engine/Register.h"

REGISTER(PanelCountDown)
REGISTER(EndlessConfig)
REGISTER(NextWavePrefab)
REGISTER(InGameAlienMode)

void PanelCountDown::ShowFirst() {
  for (const Ref<Object>& text : {text1, text2, text3, textFinal})
    if (text) text->SetActive(text == text1);
}

void InGameAlienMode::ChangeText(const std::string& level, const std::string& wave) {
  LevelText->Set(level);
  WaveText->Set(wave);
}
