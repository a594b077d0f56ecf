#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Object.h"

// The running program: the steps, the scenes and what other threads hand over. The window, the painter and the
// sound join it through engine/Frame.h.
class App {
 public:
  struct Options {
    bool hasWindow = true;
    int width = 540, height = 960;
    bool isVerbose = false;
  };

  static void Open(const Options& options);
  static void Run(); // until Quit; steps in real time
  static void Quit();
  static bool IsQuitting();
  static void Close();
  static void Step(bool isDrawing = true); // one step of 1/60 s
  static void Pause(bool isPaused);        // sent to the background or back
  static void Resize(int width, int height);
  // What the last step drew, as a PNG file.
  static bool SavePicture(const std::string& path);

  static void OpenWebPage(const std::string& url); // web addresses only
  static std::string DeviceId();
  static std::string Language(); // of the device, as "en"
  static std::string Platform(); // "Android", as the desktop build stands for it
  static std::string Version();
};

// Runs the call at the start of the next step. The one door for other threads.
void PostToFrameLoop(std::function<void()> call);

// Scenes are templates in assets/scenes/. The next one is prepared while the old one runs.
class Scene {
 public:
  // Progress stops at 0.9 until the scene may start. `onActive` runs when its objects are made, before
  // their first frame.
  static void Load(std::string_view name, bool startsAtOnce = true, std::function<void()> onActive = {});
  static double Progress();
  static void Allow();              // lets a prepared scene start
  static const std::string& Name(); // of the running scene
  static bool Exists(std::string_view name);
  // Hears every scene that becomes active, after its objects were made and before their first frame.
  static void OnActive(std::function<void(const std::string& name)> call);
  static Object* Find(std::string_view name); // an active object by name, anywhere in the scene
  template <class T>
  static T* FindOne() {
    for (Object* root : Roots())
      if (T* found = root->GetInChildren<T>()) return found;
    return nullptr;
  }
  static const std::vector<Object*>& Roots(); // of the running scene and the kept ones
};
