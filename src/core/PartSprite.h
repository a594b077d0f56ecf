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
  enum class SpriteType { SPRITE_RENDERER, SPINE };
  enum class SpineType { SKELETON_ANIMATION, SKELETON_ANIMATOR }; // clips by name, or by trigger
  using AnimationCompletedCallback = std::function<void()>;
  using AnimationEventCallback = std::function<void(const std::string& event)>;

  FIELDS(Component, m_SpriteType, m_SpineType, m_SpriteRenderer, m_FlashSpriteRenderer, m_CaseSpriteRenders, m_ImageObj,
         m_ShadowObject, m_Animator)

  void Init(); // ready to be shown and hit
  void Reset();
  void Created() override;

  void SetSprite(Picture picture); // an unknown one leaves the look as it is
  void SetFlashSprite(Picture picture);
  void SetPlayerMainSpine(std::string_view name, SpineType type); // a figure of the player's ship, by template
  void SetSpineSkin(std::string_view skinName);
  void SetSpinePosition(Vec2 position);
  void SetLocalScale(Vec2 scale);
  Object* GetImageObj() const;
  Animator* GetAnimator() const;

  void SetActiveImage(bool isActive);
  void ShowImage(bool isShown) { SetActiveImage(isShown); }
  void SetOrder(int sortingOrder);
  void SetSortingLayer(std::string_view layerName);

  void PlayAnimation(std::string_view anim, bool isLoop, AnimationCompletedCallback onCompleted = {},
                     AnimationEventCallback onEvent = {});
  void PlayAnimation(std::string_view trigger);
  void PlayAnimationWithMix(std::string_view name, bool isLoop, double time);
  void TriggerAnim(std::string_view triggerName);
  void SetAnimatorLayer(int layerIndex, double weight);

  void Flash(); // a hit; one that comes while another fades changes nothing
  void SetFlashAmount(double amount);

 private:
  bool IsSpine() const { return m_SpriteType == SpriteType::SPINE; }
  void SetupShadow();
  void WriteFlash(double amount);
  Routine FlashOut();

  SpriteType m_SpriteType = SpriteType::SPRITE_RENDERER;
  SpineType m_SpineType = SpineType::SKELETON_ANIMATION;
  Ref<Sprite> m_SpriteRenderer, m_FlashSpriteRenderer;
  std::vector<Ref<Sprite>> m_CaseSpriteRenders; // casings that flash with the body
  Ref<Object> m_ImageObj;                       // the animated figure
  Ref<Object> m_ShadowObject;
  Ref<Animator> m_Animator;
  bool IsReadyToFlash = true, isRunningFlashOut = false;
  double m_FlashTime = 0.5;
};
