/*
 * Gives the labels under an object one common shrink factor, worked out again only when a text or
 * its width changes.
 */
#include "ui/base/EvenLabels.h"

#include "engine/Object.h"
#include "engine/Register.h"

REGISTER(EvenLabels)

namespace {

// How much smaller the text has to be to stand in its place.
double ShareThatFits(Text& text) {
  // Shrinking is off while measuring, as the full width is wanted; the setting is then put back.
  const bool wasShrunk = std::exchange(text.IsShrunkToFit, false);
  const double width = text.Measure().x;
  text.IsShrunkToFit = wasShrunk;
  // A place of 80 for a text of 100 gives 0.8.
  return width > 0 ? text.GetRect()->Size().x / width : 1;
}

}

void EvenLabels::EachFrame() {
  constexpr double kLeast = 0.65;
  if (m_Labels.empty())
    for (const Object* child : GetObject()->Children())
      if (Text* text = child->GetInChildren<Text>()) m_Labels.push_back({text, text->Size});
  std::string words; // and the places that they have
  for (const Label& label : m_Labels)
    if (label.text && label.text->IsActive())
      words += label.text->Value + " " + std::to_string(int(label.text->GetRect()->Size().x)) + "\n";
  if (words == m_Words) return;
  m_Words = words;
  double share = 1;
  for (const Label& label : m_Labels) {
    if (!label.text || !label.text->IsActive()) continue;
    // Back to the template's size first, or successive fits would multiply.
    label.text->Size = label.size;
    share = std::min(share, ShareThatFits(*label.text));
  }
  // Shares of 0.9 and 0.5 give every label 0.65 of its own size.
  for (const Label& label : m_Labels)
    if (label.text) label.text->Size = label.size * std::max(share, kLeast);
}
