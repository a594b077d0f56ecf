/*
 * Shows a text over the game for a given time, then calls back and removes itself.
 */
#include "online/ports/TestMark.h"

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Register.h"

REGISTER(TestMark)

void TestMark::Show(const std::string& text, double seconds, std::function<void()> onEnd) {
  Object* object = Template("TestMark").Make();
  TestMark* mark = object ? object->Get<TestMark>() : nullptr;
  // Without a usable template there is nothing to show, but the caller still gets its onEnd, from
  // the frame loop and without the wait.
  if (!mark) return PostToFrameLoop(std::move(onEnd));
  object->KeepAcrossScenes(); // what the advert covers may already lead on
  mark->m_Label->Set(text);
  mark->Start(mark->End(seconds, std::move(onEnd)));
}

Routine TestMark::End(double seconds, std::function<void()> onEnd) {
  co_await RealSeconds(seconds);
  onEnd();
  // Last, because this routine runs on the object that it destroys.
  GetObject()->Destroy();
}
