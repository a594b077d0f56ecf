#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/Price.h"

class UICanvas;
struct ItemPackage;
enum class PACK_SOURCE;
enum class PlayMode;
enum class UIID;

// What most screens need besides their own controls.

// A control below another one, or a part of one, for code that goes on with it. Where the layout lacks it, something
// hidden takes the calls and a log line says so, as for fields.
//   Need(*tab, "Lock").SetActive(isLocked);   Need<Button>(*tab).IsInteractable = !isLocked;
Object& Need(const Object& holder, std::string_view name);
Component& NeedPart(const Object& holder, const ClassInfo& part);
template <class T>
T& Need(const Object& holder) {
  T* found = holder.Get<T>();
  return found ? *found : static_cast<T&>(NeedPart(holder, ClassOf<T>()));
}
template <class T>
T& Need(const Component& holder) {
  return Need<T>(*holder.GetObject());
}

// Shows the first `count` rows and hides the rest, as `fill(row, index)` sets them up. Missing rows are copies
// of a hidden sample, beside it; rows are never taken away. In a layout without the sample they are its stand-in.
//   FillList(m_Rows, m_RowSample, packs.size(), [&](UIItemPack& row, int i) { row.Setup(packs[i]); });
template <class T, class Fill>
void FillList(std::vector<Ref<T>>& rows, const Ref<T>& sample, size_t count, Fill&& fill) {
  const auto objectOf = [](const Ref<T>& row) -> Object* {
    if constexpr (std::is_same_v<T, Object>)
      return row.Get();
    else
      return row ? row->GetObject() : nullptr;
  };
  std::erase_if(rows, [](const Ref<T>& row) { return !row; });
  Object* original = objectOf(sample);
  if (original) original->SetActive(false);
  while (original && rows.size() < count) {
    Object* copy = Object::Copy(*original);
    copy->SetLocalScale(1);
    if constexpr (std::is_same_v<T, Object>)
      rows.emplace_back(copy);
    else
      rows.emplace_back(copy->template Get<T>());
  }
  rows.resize(std::max(rows.size(), count), sample);
  for (size_t i = 0; i < rows.size(); ++i) {
    if (Object* row = objectOf(rows[i])) row->SetActive(i < count);
    if (i < count) fill(*rows[i], int(i));
  }
}

// Lets the rows of a list grow out of nothing, one after the other.
void PopRows(const Ref<Object>& list, double pause = 0.05, double first = 0);

// Keeps a label up to date for good, such as a countdown.
void Tick(const Ref<Text>& label, std::function<std::string()> words);

// Counts a label on in equal steps, and always ends on the target. Start it on the screen:
//   Start(CountUp(m_TextGold, 0, gold, 10, 0.05, [](double value) { return Utilss::…(value); }));
Routine CountUp(Ref<Text> label, double from, double target, int steps, double pause,
                std::function<std::string(double)> format);

// Shows the first of a switch's two pictures when it is on. Other numbers of pictures leave it as it is.
void SetLook(const Ref<Button>& button, const std::vector<Picture>& looks, bool isOn);

UICanvas* FindScreen(UIID id);
// Gets a popup ready to be shown: calls its Setup, when it lists one among its handlers.
UICanvas* PreparePopup(UIID id, const Data& setup = {});
// A question that is answered with Yes or Cancel.
void Ask(const std::string& title, const std::string& question, std::function<void()> onYes);
void OpenPopup(UIID id, const Data& setup = {}, bool isClosePrevious = true);
// Chooses a play mode and opens its menu.
void OpenModeMenu(PlayMode mode, UIID menu);
// The hangar takes the place of the top popup, which comes back afterwards.
void OpenHangar();

// Gives the player a reward and shows it fly from there to its counter. It's his before it flies, in the same save as
// whatever the caller marks as claimed beside it: no closed screen and no killed game can lose it.
void GiveReward(const ItemPackage& reward, PACK_SOURCE source, Vec2 from);
void FlyReward(const ItemPackage& reward, Vec2 from); // one that is given already

// A coin on its way to a counter, which gives a start when it arrives.
void FlyCoin(Vec2 from, const Ref<Object>& counter, double delay = 0);

// "Your reward": what the player has just been given. It closes by itself. A new machine has a page of its own.
void ShowReceived(const std::vector<ItemPackage>& rewards, std::function<void()> onClosed = {});

// A line that fades by itself, for what needs no answer.
void ShowHint(const std::string& text);
// For a feature that is locked until so many levels are passed.
void RefuseUntilLevel(int levels);
