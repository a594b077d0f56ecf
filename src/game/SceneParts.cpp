#include "game/SceneParts.h"

#include "engine/Controls.h"
#include "engine/Register.h"

REGISTER(PanelCountDown)
REGISTER(EndlessConfig)
REGISTER(NextWavePrefab)

void PanelCountDown::ShowFirst() {
  for (const Ref<Object>& text : {text1, text2, text3, textFinal})
    if (text) text->SetActive(text == text1);
}
