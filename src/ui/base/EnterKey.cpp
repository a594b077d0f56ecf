#include "engine/Controls.h"
#include "engine/Input.h"
#include "engine/Register.h"

namespace {

// On a text field: Enter goes on to the next field, or presses the button that sends what was typed.
class EnterKey : public Component {
 public:
  std::string Next;
  FIELDS(Component, Next)

  void Created() override {
    if (TextInput* field = Get<TextInput>())
      field->AddListener([this](const std::string&) {
        if (Input::IsKeyDown("Return")) GoOn();
      });
  }

 private:
  void GoOn() const {
    const Object* next = nullptr;
    for (const Object* at = GetObject(); at && !next; at = at->Parent()) next = at->Find(Next);
    if (!next) return;
    if (TextInput* field = next->Get<TextInput>()) return field->Focus();
    if (Button* button = next->Get<Button>()) button->Press();
  }
};
REGISTER(EnterKey)

}
