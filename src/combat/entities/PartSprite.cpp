/*
 * Drives the look of a body, which is either a figure under m_ImageObj or the plain
 * m_SpriteRenderer; where both are set, the figure wins. CollectSprites notes the layers and
 * pictures the sprites start with, and later changes of skin, level and layer are worked out from
 * those notes. It therefore has to run again whenever the figure is replaced. Flashing runs as a
 * routine that holds a flag, so whatever stops the routine must also call ClearFlash.
 */
#include "combat/entities/PartSprite.h"

#include "engine/Animator.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(PartSprite)

void PartSprite::Created() {
  if (!m_ImageObj && !m_SpriteRenderer) m_SpriteRenderer = GetInChildren<Sprite>();
  CollectSprites();
}

void PartSprite::CollectSprites() {
  m_Sprites.clear();
  if (m_ImageObj) {
    // The picture's name is noted before a skin is applied. Were it read later, "main_3_2" would
    // be taken for the base and suffixes would pile up.
    for (Sprite* sprite : m_ImageObj->GetAllInChildren<Sprite>())
      m_Sprites.push_back({sprite, sprite->SortingLayer, sprite->Image.Name()});
  } else if (m_SpriteRenderer) {
    m_Sprites.push_back({m_SpriteRenderer, m_SpriteRenderer->SortingLayer, ""});
  }
}

void PartSprite::Init() {
  Reset();
  // Has to follow Reset, which turns this off.
  IsReadyToFlash = true;
  if (!m_ShadowObject) return;
  for (Sprite* sprite : m_ShadowObject->GetAllInChildren<Sprite>()) sprite->Tint = {0, 0, 0, 0.5f};
}

void PartSprite::Reset() {
  IsReadyToFlash = false;
  StopRoutines();
  // A routine stopped midway can't tidy up after itself. Without this the sprites would stay
  // tinted and the flag would make Flash refuse further hits.
  ClearFlash();
}

void PartSprite::SetSprite(Picture picture) {
  if (!m_SpriteRenderer || picture == Picture()) return;
  if (!picture && m_SpriteRenderer->Image) return; // with no look at all it shows the mark of a missing picture
  m_SpriteRenderer->Image = picture;
  StopRoutines();
  ClearFlash();
}

void PartSprite::SetPlayerMainSpine(std::string_view name) {
  if (m_ImageObj && m_ImageObj->Name() == name) return;
  if (m_ImageObj) m_ImageObj->Destroy();
  m_ImageObj = Template(name).Make(GetObject());
  if (!m_ImageObj) return;
  // The check at the top compares with this name, so asking for the same figure again keeps it.
  m_ImageObj->SetName(name);
  m_ImageObj->SetLocalPosition({});
  m_ImageObj->SetLocalScale(1);
  m_Animator = m_ImageObj->GetInChildren<Animator>();
  // The new sprites must be collected before they are dressed. Skin and level outlast the change
  // of figure and are applied to the new one.
  CollectSprites();
  UpdateFigure();
}

void PartSprite::SetSpineSkin(std::string_view skinName) {
  const bool isNumber = !skinName.empty() && std::ranges::all_of(skinName, [](char c) { return c >= '0' && c <= '9'; });
  // "7" stays "7" and "a" becomes "1", while any other text, even an empty one, becomes "2".
  m_Skin = isNumber ? skinName : skinName == "a" ? "1" : "2"; // the higher ranks of a ship share one look
  UpdateFigure();
}

void PartSprite::SetAnimatorLayer(int layerIndex, double weight) {
  // The weight merely decides whether the call counts; above zero, its size makes no difference.
  if (weight <= 0) return;
  m_AnimatorLayer = layerIndex;
  UpdateFigure();
}

void PartSprite::UpdateFigure() {
  if (!m_ImageObj || m_Skin.empty()) return;
  for (const Layer& layer : m_Sprites) {
    if (!layer.sprite) continue;
    const std::string skin = layer.picture + "_" + m_Skin;
    // Layers count from 0 and picture names from 1, so layer 4 with skin 2 asks for "main_3_2_5".
    // If that is missing "main_3_2" is tried, and if both are, the sprite keeps what it shows.
    const std::string level = skin + "_" + std::to_string(m_AnimatorLayer + 1);
    if (Picture::Exists(level))
      layer.sprite->Image = Picture(level);
    else if (Picture::Exists(skin))
      layer.sprite->Image = Picture(skin);
  }
}

void PartSprite::SetSpinePosition(Vec2 position) {
  if (m_ImageObj) m_ImageObj->SetLocalPosition(position);
}

void PartSprite::SetLocalScale(Vec2 scale) {
  if (Object* image = GetImageObj()) image->SetLocalScale(scale);
}

Object* PartSprite::GetImageObj() const {
  return m_ImageObj ? m_ImageObj.Get() : m_SpriteRenderer ? m_SpriteRenderer->GetObject() : nullptr;
}

Animator* PartSprite::GetAnimator() {
  if (!m_Animator && GetImageObj()) m_Animator = GetImageObj()->GetInChildren<Animator>();
  // As a last resort the body gets an animator of its own, which is why the methods that play
  // clips don't check for null.
  if (!m_Animator) m_Animator = GetObject()->GetOrAdd<Animator>();
  return m_Animator.Get();
}

// A figure is switched as a whole object. For a plain sprite just the drawing is switched, and its
// object stays active.
void PartSprite::SetActiveImage(bool isActive) {
  if (m_ImageObj)
    m_ImageObj->SetActive(isActive);
  else if (m_SpriteRenderer)
    m_SpriteRenderer->SetEnabled(isActive);
}

void PartSprite::SetOrder(int sortingOrder) {
  for (const Layer& layer : m_Sprites)
    if (layer.sprite) layer.sprite->SetSorting(layer.sprite->SortingLayer, sortingOrder);
}

void PartSprite::SetSortingLayer(std::string_view layerName) {
  for (const Layer& layer : m_Sprites) {
    if (!layer.sprite) continue;
    // "Fighter" brings back the noted layer, even after the sprite has been moved to "Ground".
    const std::string name(layerName == "Fighter"            ? layer.layer
                           : layerName == "DestroyedFighter" ? "Ground"
                                                             : layerName);
    layer.sprite->SetSorting(name, layer.sprite->Order);
  }
}

void PartSprite::PlayAnimation(std::string_view anim, bool isLoop, AnimationCompletedCallback onCompleted,
                               AnimationEventCallback onEvent) {
  Animator* animator = GetAnimator();
  // Replaced on each call, so without a callback the handler of the previous clip is cleared.
  // PlayAnimationWithMix leaves it in place.
  animator->OnEvent = std::move(onEvent);
  animator->Play(anim, isLoop, std::move(onCompleted));
}

void PartSprite::PlayAnimationWithMix(std::string_view name, bool isLoop, double) { GetAnimator()->Play(name, isLoop); }
void PartSprite::TriggerAnim(std::string_view triggerName) { GetAnimator()->SetTrigger(triggerName); }

bool PartSprite::Flash() {
  if (isRunningFlashOut || !IsReadyToFlash || !IsActive()) return false;
  // Stays set through the fade and the rest after it, so hits in that time start nothing new.
  isRunningFlashOut = true;
  m_FlashTime = 0.5;
  Start(FlashOut());
  return true;
}

void PartSprite::SetFlashAmount(double amount) {
  for (const Layer& layer : m_Sprites)
    if (layer.sprite) layer.sprite->Flash = amount;
  // Casings take part in the flash, but they aren't in m_Sprites, so order and layer changes pass
  // them by.
  for (const Ref<Sprite>& sprite : m_CaseSpriteRenders)
    if (sprite) sprite->Flash = amount;
}

void PartSprite::ClearFlash() {
  isRunningFlashOut = false;
  SetFlashAmount(0);
}

// Rests after it has faded, or steady fire would bleach a boss for as long as it lasts.
Routine PartSprite::FlashOut() {
  // Falls from 0.5 by Delta / 0.15, so the fade takes 0.075 seconds. With the rest of 0.25, about
  // a third of a second passes before the next flash.
  for (; m_FlashTime > 0; m_FlashTime -= Time::Delta / 0.15) {
    SetFlashAmount(m_FlashTime);
    co_await NextFrame();
  }
  // The last step usually leaves a remainder, such as 0.06, which would otherwise stay visible
  // during the rest.
  SetFlashAmount(0);
  co_await Seconds(0.25);
  ClearFlash();
}
