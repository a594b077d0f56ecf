#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

// Plays the clips of its template on its object and the objects below it. A clip is data: a duration, keys
// and events that call a handler by name.
//   "Animator": {"Clips": {"Appear": {"time": 0.25, "keys": {"Box.scale": [[0, 0.6], [0.25, 1, "back"]]},
//                                     "events": [[0.25, "OnOpened"]]}},
//                "Triggers": {"Appear": "Appear"}, "Start": "Idle"}
// Key tracks are "path.property" (or just the property, for the object itself): x, y, angle, scale, scaleX,
// scaleY, alpha, active, picture, fill, flash. A third element names the ease. Events reach the object's handlers,
// or those of the nearest object above that has one. Clips with "real": true run in real time, as those of every
// screen do; with "loop": true they repeat, and "next" names a clip that follows, repeated.
class Animator : public Component {
 public:
  Data Clips;
  std::map<std::string, std::string> Triggers; // "Appear", "Open=1" (a bool or integer value) to a clip
  std::string Start;                           // looped from the first frame
  FIELDS(Component, Clips, Triggers, Start)
  HANDLERS(Component, Play)

  void Play(const std::string& clip) { Play(clip, false); }
  // `onEnd` runs exactly once, when this clip ends or is replaced. An unknown name lasts half a second.
  // A clip is dropped silently when its object is switched off or returns to its pool.
  void Play(std::string_view clip, bool isLooped, std::function<void()> onEnd = {});
  void Queue(std::string_view clip, bool isLooped, std::function<void()> onEnd = {}); // after the one that plays
  void Stop();
  bool Has(std::string_view clip) const;
  bool IsPlaying(std::string_view clip = "") const;
  const std::string& Current() const { return m_Current; } // the latest, also when it has ended
  double Duration(std::string_view clip) const;            // 0.5 for an unknown one

  // Play what Triggers lists for the name and value; unknown ones do nothing.
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  void SetInteger(std::string_view name, int value);

  double Speed = 1;
  // Hears every event of a clip besides the handlers of that name.
  std::function<void(const std::string& event)> OnEvent;

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Clips;
  struct Clip;
  struct Playing {
    const Clip* clip = nullptr; // null while nothing plays
    double time = 0;
    int64_t step = 0; // in which it began
    size_t nextEvent = 0;
    bool isLooped = false;
    std::function<void()> onEnd;
  };
  struct Request {
    std::string clip;
    bool isLooped;
    std::function<void()> onEnd;
  };
  const Clip& Find(std::string_view name);
  void Begin(std::string_view name, bool isLooped, std::function<void()> onEnd);
  void End();
  void Advance();
  bool FireEvents(const Clip& clip);
  void Fire(const std::string& event, const Data& value);
  void Drop();

  std::map<std::string, std::shared_ptr<const Clip>, std::less<>> m_Parsed;
  std::string m_Current; // stays when the clip has ended, as its pose does
  Playing m_Playing;
  std::vector<Request> m_Queue;
  int m_Replacing = 0;
  bool m_IsListed = false;
};
