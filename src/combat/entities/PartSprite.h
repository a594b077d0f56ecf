#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Picture.h"

class Animator;
class Sprite;

// The look of one body in a battle: a plain sprite, or an animated figure of several. Both show and hide, play
// clips, take their place in the drawing order and flash white when hit.
class PartSprite : public Component {
 public:
  using AnimationCompletedCallback = std::function<void()>;
  using AnimationEventCallback = std::function<void(const std::string& event)>;

  FIELDS(Component, m_SpriteRenderer, m_CaseSpriteRenders, m_ImageObj, m_ShadowObject, m_Animator)

  void Created() override;
  void Disabled() override { ClearFlash(); }
  void Init(); // ready to be shown and hit
  void Reset();

  void SetSprite(Picture picture); // an unknown one leaves the look as it is
  // Figures: one by its template, as the player's ship changes it, and its skin and level. A sprite of the figure
  // that shows the drawing "main_3" then shows "main_3_2" or "main_3_2_5", where there is one.
  void SetPlayerMainSpine(std::string_view name);
  void SetSpineSkin(std::string_view skinName);
  void SetAnimatorLayer(int layerIndex, double weight);
  void SetSpinePosition(Vec2 position);
  void SetLocalScale(Vec2 scale);
  Object* GetImageObj() const; // what shows the look
  Animator* GetAnimator();

  void SetActiveImage(bool isActive);
  void ShowImage(bool isShown) { SetActiveImage(isShown); }
  void SetOrder(int sortingOrder);
  // "Fighter" is the layer that the body's template names, "DestroyedFighter" lies below all that fights.
  void SetSortingLayer(std::string_view layerName);

  // A clip that the look doesn't have still takes its time and reports its end.
  void PlayAnimation(std::string_view anim, bool isLoop, AnimationCompletedCallback onCompleted = {},
                     AnimationEventCallback onEvent = {});
  void PlayAnimation(std::string_view trigger) { TriggerAnim(trigger); }
  void PlayAnimationWithMix(std::string_view name, bool isLoop, double mixSeconds);
  void TriggerAnim(std::string_view triggerName);

  bool Flash(); // a hit; false for one that comes soon after another, which changes nothing
  void SetFlashAmount(double amount);

 private:
  struct Layer {
    Ref<Sprite> sprite;
    std::string layer, picture; // as its template has them
  };
  void CollectSprites();
  void UpdateFigure();
  void ClearFlash();
  Routine FlashOut();

  Ref<Sprite> m_SpriteRenderer;
  std::vector<Ref<Sprite>> m_CaseSpriteRenders; // casings that flash with the body
  Ref<Object> m_ImageObj;                       // the figure, if it is one
  Ref<Object> m_ShadowObject;
  Ref<Animator> m_Animator;
  std::vector<Layer> m_Sprites;
  std::string m_Skin;
  int m_AnimatorLayer = -1;
  bool IsReadyToFlash = true, isRunningFlashOut = false;
  double m_FlashTime = 0.5;
};
