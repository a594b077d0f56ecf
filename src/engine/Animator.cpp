/*
 * Plays clips of timed keys on an object and its children, and fires the events written in them.
 * Play and Queue take requests, Begin makes a clip the current one, and Clips::Step moves each
 * listed animator on through Advance, which shows the keys, fires events and then loops, ends or
 * goes on to the next clip. Listeners and event handlers may start or stop clips in the middle of
 * this, so m_Playing is looked at again after each such call. Clips are parsed at first use and
 * kept.
 */
#include "engine/Animator.h"

#include <charconv>

#include "engine/Controls.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

REGISTER(Animator)

namespace {

constexpr double kRounding = 1e-9; // the clock is a sum of steps
constexpr double kUnknownSeconds = 0.5;

// The order must match kTrackNames, since AddLine turns a place in that list into a Track.
// SetTrack also relies on PICTURE and all after it being the ones that need a Sprite or Image.
enum class Track { X, Y, ANGLE, SCALE, SCALE_X, SCALE_Y, ALPHA, ACTIVE, PICTURE, FILL, FLASH, COUNT };
constexpr std::string_view kTrackNames[] = {"x",     "y",      "angle",   "scale", "scaleX", "scaleY",
                                            "alpha", "active", "picture", "fill",  "flash"};

struct Key {
  double time, value;
  Ease ease;
  Picture picture;
};

// An animator is listed once at most, which m_IsListed sees to; Step takes it out when it has no
// clip.
std::vector<Ref<Animator>> g_Playing;

void PutPlace(Object& object, Vec2 place, bool isX) {
  Rect* rect = object.Get<Rect>();
  // Reads the current position first, so that the other axis keeps its value. place.x carries the
  // number for either axis.
  Vec2 position = rect ? rect->AnchoredPosition() : object.LocalPosition();
  (isX ? position.x : position.y) = place.x;
  if (rect)
    rect->SetAnchoredPosition(position);
  else
    object.SetLocalPosition(position);
}

void SetTrack(Object& object, Track track, double value, Picture picture) {
  const Vec2 scale = object.LocalScale();
  // A Sprite comes before an Image; an object with neither ignores these tracks.
  Sprite* sprite = track >= Track::PICTURE ? object.Get<Sprite>() : nullptr;
  Image* image = track >= Track::PICTURE && !sprite ? object.Get<Image>() : nullptr;
  switch (track) {
    case Track::X:
    case Track::Y: return PutPlace(object, {value, 0}, track == Track::X);
    case Track::ANGLE: return object.SetLocalAngle(value);
    case Track::SCALE: return object.SetLocalScale(value);
    case Track::SCALE_X: return object.SetLocalScale({value, scale.y});
    case Track::SCALE_Y: return object.SetLocalScale({scale.x, value});
    case Track::ALPHA: return SetAlpha(object, value);
    case Track::ACTIVE: return object.SetActive(value > 0.5);
    case Track::PICTURE:
      if (sprite) sprite->Image = picture;
      if (image) image->Source = picture;
      return;
    case Track::FILL:
      if (sprite) sprite->Fill = value;
      if (image) image->Fill = value;
      return;
    case Track::FLASH:
      if (sprite) sprite->Flash = value;
      if (image) image->Flash = value;
      return;
    case Track::COUNT: return;
  }
}

}

struct Animator::Clip {
  struct Line {
    Ref<Object> object;
    Track track;
    std::vector<Key> keys;

    void Show(double time) const {
      if (!object || keys.empty()) return;
      // Finds the first key that is still to come, which needs the keys in order of time.
      // kRounding counts a key as reached when the summed clock is a hair short of it.
      size_t next = 0;
      while (next < keys.size() && keys[next].time <= time + kRounding) ++next;
      const Key& from = keys[next > 0 ? next - 1 : 0];
      // Before the first key its value holds, and after the last key that one's. Switches and
      // pictures have nothing in between and jump at each key.
      if (next == 0 || next == keys.size() || track == Track::ACTIVE || track == Track::PICTURE)
        return SetTrack(*object, track, from.value, from.picture);
      const Key& to = keys[next];
      // The ease is that of the key being approached. With a linear one, 10 at 0 s and 20 at 2 s
      // give 10 + 10 * 0.25 = 12.5 at 0.5 s. `to` is later than `from` here, so the division is by
      // more than 0.
      const double share = Eased(to.ease, (time - from.time) / (to.time - from.time));
      SetTrack(*object, track, from.value + (to.value - from.value) * share, {});
    }
  };
  struct Event {
    double time;
    std::string name;
    Data value;
  };

  double seconds = kUnknownSeconds;
  bool isReal = false, isLooped = false;
  std::string next;
  std::vector<Line> lines;
  std::vector<Event> events;

  Clip(const Animator& animator, std::string_view name, const Data& data) {
    // A missing clip lasts kUnknownSeconds and shows nothing, so what waits for its end still gets
    // called.
    if (data.IsNone()) return;
    seconds = data["time"].Decimal(kUnknownSeconds);
    isReal = data["real"].Flag();
    isLooped = data["loop"].Flag();
    next = data["next"].Text();
    for (const auto& [path, keys] : data["keys"].Rows()) AddLine(animator, name, path, keys);
    // An event written after the end is moved to the end, as the clip's time isn't followed
    // further.
    for (const Data& event : data["events"].Items())
      events.push_back({std::min(event[0].Decimal(), seconds), event[1].Text(), event[2]});
    // FireEvents stops at the first event not yet due, so they must be in order; stable, to keep
    // events of one moment as written.
    std::ranges::stable_sort(events, {}, &Event::time);
  }

  void AddLine(const Animator& animator, std::string_view name, const std::string& path, const Data& keys) {
    // The last dot parts object and property: "arm.angle" turns the child arm, and a plain "angle"
    // the animator's own object.
    const size_t dot = path.rfind('.');
    const std::string_view property = std::string_view(path).substr(dot == path.npos ? 0 : dot + 1);
    const auto track = std::ranges::find(kTrackNames, property);
    Object* object = dot == path.npos ? animator.GetObject() : animator.GetObject()->Find(path.substr(0, dot));
    if (!object || track == std::end(kTrackNames)) {
      Log::Once(animator.Name() + ": its clip " + std::string(name) + " finds no " + path);
      return;
    }
    Line& line = lines.emplace_back(Line{object, Track(track - kTrackNames), {}});
    // A key is time, value and ease. A flag becomes 1 or 0, which SetTrack compares with 0.5, and
    // a text names a picture.
    for (const Data& key : keys.Items())
      line.keys.push_back({key[0].Decimal(), key[1].IsFlag() ? double(key[1].Flag()) : key[1].Decimal(),
                           EaseByName(key[2].Text()), key[1].IsText() ? Picture(key[1].Text()) : Picture()});
  }

  void Show(double time) const {
    for (const Line& line : lines) line.Show(time);
  }
};

const Animator::Clip& Animator::Find(std::string_view name) {
  const auto known = m_Parsed.find(name);
  if (known != m_Parsed.end()) return *known->second;
  const Data& data = Clips[name];
  if (data.IsNone()) Log::Once(Name() + " has no clip " + std::string(name));
  // Held by shared_ptr, so the clip that m_Playing points to stays in place when more are added.
  return *m_Parsed.emplace(name, std::make_shared<Clip>(*this, name, data)).first->second;
}

bool Animator::Has(std::string_view clip) const { return Clips.Has(clip); }

double Animator::Duration(std::string_view clip) const { return Clips[clip]["time"].Decimal(kUnknownSeconds); }

bool Animator::IsPlaying(std::string_view clip) const { return m_Playing.clip && (clip.empty() || clip == m_Current); }

// The replaced clip reports its end first, so that what its listener plays doesn't win over this newer request.
// A listener that always plays something next can't keep the new clip out.
void Animator::Play(std::string_view clip, bool isLooped, std::function<void()> onEnd) {
  // Counts how deep the replacing goes. A listener called by End below may play one clip (1),
  // which is ended in turn; what that one's listener asks for (2) is refused, so the loop comes to
  // an end.
  if (m_Replacing > 1) return;
  const std::string name(clip); // the listener may free what it was read from
  m_Queue.clear();
  const int replacing = m_Replacing++;
  for (; m_Playing.clip; ++m_Replacing) End();
  m_Replacing = replacing;
  // Cleared again, since the listeners may have queued something.
  m_Queue.clear();
  Begin(name, isLooped, std::move(onEnd));
}

void Animator::Queue(std::string_view clip, bool isLooped, std::function<void()> onEnd) {
  if (!m_Playing.clip) return Play(clip, isLooped, std::move(onEnd));
  m_Queue.push_back({std::string(clip), isLooped, std::move(onEnd)});
}

void Animator::Begin(std::string_view name, bool isLooped, std::function<void()> onEnd) {
  const Clip& clip = Find(name);
  m_Current = name;
  // Noting the step keeps Advance from moving the clip on in the step it began. This comes before
  // Show, whose keys may switch the object off and so drop the clip.
  m_Playing = {&clip, 0, Time::Step, 0, isLooped || clip.isLooped, std::move(onEnd)};
  if (!std::exchange(m_IsListed, true)) g_Playing.emplace_back(this);
  clip.Show(0);
}

void Animator::End() {
  // The clip and its listener are taken out before the call, so the listener can play something
  // new and isn't called twice. m_Current keeps the name.
  m_Playing.clip = nullptr;
  if (const auto onEnd = std::exchange(m_Playing.onEnd, nullptr)) Guarded(Name(), onEnd);
}

// Unlike End, this doesn't call the listener.
void Animator::Drop() {
  m_Playing = {};
  m_Queue.clear();
}

void Animator::Stop() { Drop(); }

void Animator::SetTrigger(std::string_view name) {
  const auto clip = Triggers.find(std::string(name));
  if (clip != Triggers.end()) Play(clip->second, false);
}

void Animator::ResetTrigger(std::string_view name) {
  const auto clip = Triggers.find(std::string(name));
  // Takes the trigger back only while its clip still stands at its start.
  if (clip != Triggers.end() && IsPlaying(clip->second) && m_Playing.time == 0) Drop();
}

void Animator::SetBool(std::string_view name, bool value) { SetInteger(name, value); }

void Animator::SetInteger(std::string_view name, int value) {
  const auto clip = Triggers.find(std::string(name) + "=" + std::to_string(value));
  // m_Current outlasts the clip, so setting the same value again doesn't replay it, even after its
  // end.
  if (clip != Triggers.end() && m_Current != clip->second) Play(clip->second, false);
}

void Animator::Enabled() {
  if (!Start.empty() && !m_Playing.clip) Play(Start, true);
}

void Animator::Disabled() {
  Drop();
  // Lets SetInteger play the same clip again once the object is back.
  m_Current.clear();
}

void Animator::Fire(const std::string& event, const Data& value) {
  if (OnEvent) Guarded(Name(), [call = OnEvent, &event] { call(event); });
  // Goes up from the object through its parents until one of them takes the event.
  for (Object* object = GetObject(); object && !object->Call(event, value);) object = object->Parent();
}

// False when a handler has stopped or replaced the clip.
bool Animator::FireEvents(const Clip& clip) {
  if (m_Playing.clip != &clip) return false; // its keys have switched the object off
  while (m_Playing.nextEvent < clip.events.size()) {
    const Clip::Event& event = clip.events[m_Playing.nextEvent];
    if (event.time > m_Playing.time + kRounding) break;
    // Counted before the call, as a handler that plays a clip sets the count back to 0.
    ++m_Playing.nextEvent;
    // Tells a restart of the same clip, which has the current step, from the old run.
    const int64_t step = m_Playing.step;
    Fire(event.name, event.value);
    if (m_Playing.clip != &clip || m_Playing.step != step) return false;
  }
  return true;
}

void Animator::Advance() {
  if (m_Playing.step == Time::Step) return;
  const Clip& clip = *m_Playing.clip;
  m_Playing.time += (clip.isReal ? Time::RealDelta : Time::Delta) * Speed;
  const bool isThrough = m_Playing.time >= clip.seconds - kRounding;
  clip.Show(std::min(m_Playing.time, clip.seconds));
  if (!FireEvents(clip) || !isThrough) return;
  if (m_Playing.isLooped && m_Queue.empty()) {
    // Keeps the surplus, so loops don't drift: 1.05 s in a clip of 1 s goes on at 0.05. Adding
    // kRounding carries a time just short of the end over into the new round.
    m_Playing.time = clip.seconds > 0 ? std::fmod(m_Playing.time + kRounding, clip.seconds) : 0;
    m_Playing.nextEvent = 0;
    return;
  }
  // Taken out before End, because a listener that calls Play clears m_Queue. If it does play
  // something, these requests are dropped.
  std::vector<Request> queue = std::move(m_Queue);
  m_Queue.clear();
  if (queue.empty() && !clip.next.empty()) queue.push_back({clip.next, true, {}});
  End();
  if (m_Playing.clip || queue.empty() || !IsActive()) return; // the listener has played something else
  Begin(queue[0].clip, queue[0].isLooped, std::move(queue[0].onEnd));
  m_Queue.assign(std::make_move_iterator(queue.begin() + 1), std::make_move_iterator(queue.end()));
}

void Clips::Step() {
  const size_t count = g_Playing.size();
  // Goes by index up to the old size: a clip that starts during the loop may add to the list and
  // move its memory, and its turn comes in the next step.
  for (size_t i = 0; i < count; ++i)
    if (Animator* animator = g_Playing[i].Get();
        animator && animator->m_Playing.clip && animator->IsActive() && !World::IsFrozen(*animator->GetObject()))
      Guarded(animator->Name(), [animator] { animator->Advance(); });
  std::erase_if(g_Playing, [](const Ref<Animator>& animator) {
    if (animator && animator->m_Playing.clip) return false;
    // Without this, Begin would take the animator for listed and its next clip would stand still.
    if (animator) animator->m_IsListed = false;
    return true;
  });
}

void Clips::StopAll(const Object& object) {
  // The entries stay in the list until the next Step clears them out, so this can be called while
  // Step goes through it.
  for (const Ref<Animator>& animator : g_Playing)
    if (animator && animator->GetObject() == &object) animator->Drop();
}
