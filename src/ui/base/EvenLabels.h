#pragma once

#include <string>
#include <vector>

#include "engine/Controls.h"

// On a row of tabs or buttons: a word that is too long for its place makes its neighbours' letters as small as its own,
// down to a limit.
class EvenLabels : public Component {
 public:
  FIELDS(Component)
  void EachFrame() override;

 private:
  struct Label {
    Ref<Text> text;
    double size; // that of its template
  };
  std::vector<Label> m_Labels;
  std::string m_Words; // that they are fitted for
};
