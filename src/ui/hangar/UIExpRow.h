#pragma once

#include "core/BigNumber.h"
#include "engine/Controls.h"

struct ExpInfo;
enum class PartType;

// Base of what shows a machine's experience: its level with the title and the emblem, the way to the next one, and
// the damage that it adds.
class UIExpRow : public Component {
 public:
  FIELDS(Component, m_EXPProgress, m_EXPProgressText, m_EXPText, m_EXPLevel, textExpertLevel, expertIconImage)

 protected:
  struct Experience {
    const ExpInfo* info = nullptr;
    int level = 0;
    double bonus = 0; // in percent
    BigNumber gathered, needed;
    double share = 1; // of the way to the next level
  };
  static Experience ExperienceOf(int id, PartType type);
  static std::string Percent(double value); // "+2.5%"

  void Show(const Experience& experience); // with an empty bar
  void Flash();                            // a new level

  Ref<Image> m_EXPProgress, expertIconImage;
  Ref<Text> m_EXPProgressText, m_EXPText, m_EXPLevel, textExpertLevel;
};
