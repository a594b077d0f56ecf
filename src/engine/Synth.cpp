/*
 * Renders a patch into 16-bit stereo samples in one go. MakeSound makes a patch with "tracks" into
 * a loop, where what runs over the end goes on at the beginning, and others into an effect that
 * grows with its layers. For both, a Voice makes the sound of one layer or track from oscillators,
 * drive, filters and volume, a Score turns written notes into pitches and beats, and Mix adds it
 * all up. Echo, room and level follow on the finished mix. The noise has fixed seeds, so a patch
 * gives the same samples each time.
 */
#include "engine/Synth.h"

#include <map>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Places.h"
#include "engine/Vec2.h"

namespace {

constexpr double kTurn = 6.283185307179586;
constexpr size_t kBlock = 16;         // samples between two looks at the curves
constexpr double kLongestEffect = 12; // seconds, so that a mistyped patch can't eat the memory
constexpr double kLongestLoop = 300;

using Recording = std::vector<std::array<float, 2>>;

// Looks through the sound files for one that has this sound, just to add the place to the message.
// With several the last one listed is named, with none the message goes without.
void TellMistake(std::string_view sound, const std::string& mistake) {
  const std::string folder = Files::Assets() + "/sounds/";
  std::string place, error;
  Data table;
  for (const std::string& file : Files::List(folder))
    if (file.ends_with(".json") && ReadContent(folder + file, table, error) && table.Has(sound))
      place = PlaceIn(folder + file, {std::string(sound)});
  Log::Once("The sound " + std::string(sound) + " has the unknown " + mistake + place);
}

// Rounds to the nearest sample. The clamp comes before the cast, which has no meaning for negative
// or huge values.
size_t Samples(double seconds) { return size_t(std::clamp(seconds, 0.0, 1e6) * kSampleRate + 0.5); }

// "A4", "C#3" or "Bb2" as a pitch; 0 for other text.
double PitchOf(std::string_view note) {
  // The place of a letter is its distance from C in semitones: C 0, E 4, F 5, A 9. The blanks are
  // the keys between, which is why a blank is refused as a name below.
  constexpr std::string_view names = "C D EF G A B";
  const size_t name = note.empty() ? names.npos : names.find(note[0]);
  if (name == names.npos || note[0] == ' ') return 0;
  note.remove_prefix(1);
  int key = int(name);
  for (; !note.empty() && (note[0] == '#' || note[0] == 'b'); note.remove_prefix(1)) key += note[0] == '#' ? 1 : -1;
  if (note.size() != 1 || note[0] < '0' || note[0] > '9') return 0;
  // 57 is the key of A4, 9 + 12 * 4, so "A4" gives 440. "C4" is 48 - 57 = -9 semitones away, about
  // 261.6.
  return 440 * std::exp2((key + 12 * (note[0] - '0') - 57) / 12.0);
}

// A number, or points with straight lines between them. Pitches glide evenly to the ear.
class Curve {
 public:
  // Pitches are kept as logarithms, so a straight line between them is an even glide: halfway from
  // 200 to 800 is 400, not 500. Without points the data itself is the one value for all times.
  Curve(const Data& data, double otherwise, bool isPitch = false) : m_IsPitch(isPitch) {
    for (const Data& point : data.Items()) m_Points.push_back({point[0].Decimal(), Value(point[1], otherwise)});
    if (m_Points.empty()) m_Points.push_back({0, Value(data, otherwise)});
  }

  // Calls must come with growing times, because `m_Next` only moves forward. Before the first
  // point its value holds, after the last one that value.
  double At(double time) {
    while (m_Next < m_Points.size() && m_Points[m_Next].x <= time) ++m_Next;
    const Vec2 from = m_Points[m_Next > 0 ? m_Next - 1 : 0];
    double value = from.y;
    // The next point lies after `time` and the one before does not, so the two are never at the
    // same time and the division is sound.
    if (m_Next > 0 && m_Next < m_Points.size()) {
      const Vec2 to = m_Points[m_Next];
      value += (to.y - from.y) * (time - from.x) / (to.x - from.x);
    }
    return m_IsPitch ? std::exp2(value) : value;
  }

 private:
  double Value(const Data& data, double otherwise) const {
    const double value = data.IsText() ? PitchOf(data.Text()) : data.Decimal(otherwise);
    // The lower bound keeps the logarithm finite, also for an unknown note name, which PitchOf
    // gives as 0.
    return m_IsPitch ? std::log2(std::clamp(value, 1.0, 20000.0)) : value;
  }

  bool m_IsPitch;
  std::vector<Vec2> m_Points;
  size_t m_Next = 0; // times only grow
};

// Takes whole turns, not radians, and goes straight between the entries of a table made at the
// first call. Entry 4096 repeats the first one, so that `i + 1` exists for the last `i`.
double Sine(double turns) {
  static const std::vector<float> table = [] {
    std::vector<float> values(4097);
    for (size_t i = 0; i < values.size(); ++i) values[i] = float(std::sin(kTurn * double(i) / 4096));
    return values;
  }();
  const double place = (turns - std::floor(turns)) * 4096;
  // For a tiny negative `turns` the difference can round to a full 1, which would be one entry too
  // far.
  const size_t i = std::min(size_t(place), size_t(4095));
  return table[i] + (table[i + 1] - table[i]) * (place - double(i));
}

// Rounds the jump of a saw or square over one sample, so that high notes stay clean.
double Rounding(double phase, double step) {
  // Just after the jump this is near -1 and just before it near 1. Taken off the saw, it makes
  // both sides meet at 0.
  if (phase < step) {
    const double t = phase / step;
    return t + t - t * t - 1;
  }
  if (phase > 1 - step) {
    const double t = (phase - 1) / step;
    return t * t + t + t + 1;
  }
  return 0;
}

double Saw(double phase, double step) {
  phase -= std::floor(phase);
  return 2 * phase - 1 - Rounding(phase, step);
}

// In the order of Shape, since the place of a name found here is cast to it.
constexpr std::string_view kShapes[] = {"sine", "triangle", "saw", "square", "noise", "pluck", "rumble"};
enum class Shape { SINE, TRIANGLE, SAW, SQUARE, NOISE, PLUCK, RUMBLE };

class Oscillator {
 public:
  Oscillator(Shape shape, double detune, double start, uint32_t seed)
      : m_Shape(shape), m_Detune(detune), m_Phase(start), m_Seed(seed) {}

  double Next(double pitch, double width, double bendRatio, double bendDepth) {
    // Below half a turn, so that the two stretches in Rounding never overlap.
    const double step = std::min(0.45, pitch * m_Detune / kSampleRate);
    m_Phase += step;
    m_Phase -= std::floor(m_Phase);
    double phase = m_Phase;
    if (bendDepth > 0) {
      // A second sine pushes the phase to and fro, which adds overtones. Its speed is a multiple
      // of the tone's, and its depth is in radians, hence the division by kTurn.
      m_BendPhase += step * bendRatio;
      phase += bendDepth / kTurn * Sine(m_BendPhase);
    }
    switch (m_Shape) {
      case Shape::SINE: return Sine(phase);
      case Shape::TRIANGLE: return 4 * std::abs(phase - std::floor(phase) - 0.5) - 1;
      case Shape::SAW: return Saw(phase, step);
      // Two saws shifted against each other leave a square. At width 0.5, phase 0.2 gives 0.4 +
      // 0.6 = 1 and phase 0.7 gives -0.6 - 0.4 = -1. Other widths move both levels, so that the
      // average stays 0.
      case Shape::SQUARE: return Saw(phase + 1 - width, step) - Saw(phase, step);
      case Shape::NOISE: return White();
      // Sums up noise, which favours the low end; the factor below 1 lets old values fade, so the
      // sum can't drift away.
      case Shape::RUMBLE: return m_Last = 0.985 * m_Last + 0.2 * White();
      case Shape::PLUCK: return Pluck(pitch * m_Detune);
    }
    return 0;
  }

 private:
  double White() {
    // The unsigned product wraps around at 32 bits by rule; seen as signed and divided, it lies
    // from -1 to just below 1.
    m_Seed = m_Seed * 1664525u + 1013904223u;
    return double(int32_t(m_Seed)) / 2147483648.0;
  }

  // A burst of noise that runs around a string and loses its brightness on the way.
  double Pluck(double pitch) {
    // The first call fixes the length of the string, so later changes of the pitch don't reach a
    // pluck.
    if (m_String.empty()) {
      const double length = std::max(4.0, kSampleRate / pitch - 0.5);
      m_String.resize(size_t(length) + 2);
      m_Share = length - std::floor(length);
      // The loss on each way round. It brings the sound to a thousandth after 2.5 * sqrt(220 /
      // pitch) seconds: 2.5 at 220, 1.25 at 880.
      m_Keep = std::pow(0.001, 1 / (pitch * 2.5 * std::sqrt(220 / pitch)));
      double middle = 0;
      for (double& value : m_String) middle += value = White();
      for (double& value : m_String) value -= middle / double(m_String.size()); // it would ring on unheard
    }
    const size_t size = m_String.size();
    const auto before = [&](size_t samples) { return m_String[(m_At + size - samples) % size]; };
    // The string holds whole samples, but a period rarely is one. Blending the three oldest values
    // gives a delay of `length` + 0.5, which is one period; this is why `length` was made half a
    // sample shorter. The averaging also takes away the brightness.
    const double near = 0.5 * (before(size - 2) + before(size - 1)), far = 0.5 * (before(size - 1) + before(size));
    const double value = m_Keep * ((1 - m_Share) * near + m_Share * far);
    m_String[m_At] = value;
    m_At = (m_At + 1) % size;
    return value;
  }

  Shape m_Shape;
  double m_Detune, m_Phase, m_BendPhase = 0, m_Last = 0;
  uint32_t m_Seed;
  std::vector<double> m_String;
  double m_Share = 0, m_Keep = 0;
  size_t m_At = 0;
};

// Lets pass what lies below, or above, its cut.
class Filter {
 public:
  // Changes the factors but not what the filter remembers, so the cut can move while sound runs
  // through.
  void Set(double cut, double ring) {
    // The limit keeps the angle below a quarter turn, where the tangent has no end.
    const double g = std::tan(kTurn / 2 * std::min(0.48, cut / kSampleRate));
    // From 2, without any ringing, down to 0.1 for a strong peak at the cut that still dies away.
    m_K = 2 - 1.9 * std::clamp(ring, 0.0, 1.0);
    m_A1 = 1 / (1 + g * (g + m_K));
    m_A2 = g * m_A1;
    m_A3 = g * m_A2;
  }
  double Low(double in) { return Run(in).second; }
  double High(double in) {
    const auto [band, low] = Run(in);
    return in - m_K * band - low;
  }

 private:
  // Moves the state on by one sample, so it may run just once for each, through either Low or
  // High.
  std::pair<double, double> Run(double in) {
    const double rest = in - m_Second, band = m_A1 * m_First + m_A2 * rest,
                 low = m_Second + m_A2 * m_First + m_A3 * rest;
    m_First = 2 * band - m_First;
    m_Second = 2 * low - m_Second;
    return {band, low};
  }
  double m_K = 2, m_A1 = 0, m_A2 = 0, m_A3 = 0, m_First = 0, m_Second = 0;
};

struct Voice {
  Shape shape = Shape::SINE;
  double time, at, attack, release, ring, drive, side, gain;
  double bendRatio, shakeRate, shakeDepth, trembleRate, trembleDepth, spread;
  int count;
  // A reference that Make reads its curves from, so the patch has to outlive the voice.
  const Data& data;

  Voice(std::string_view name, const Data& layer)
      : time(layer["time"].Decimal(0.2)),
        at(layer["at"].Decimal()),
        attack(layer["attack"].Decimal()),
        release(layer["release"].Decimal()),
        ring(layer["ring"].Decimal()),
        drive(layer["drive"].Decimal()),
        side(std::clamp(layer["side"].Decimal(), -1.0, 1.0)),
        gain(layer["gain"].Decimal(1)),
        bendRatio(layer["bend"][0].Decimal(1)),
        shakeRate(layer["shake"][0].Decimal()),
        shakeDepth(layer["shake"][1].Decimal()),
        trembleRate(layer["tremble"][0].Decimal()),
        trembleDepth(layer["tremble"][1].Decimal()),
        spread(layer["chorus"][1].Decimal()),
        count(std::clamp(layer["chorus"][0].Int(1), 1, 16)),
        data(layer) {
    // No wave at all means a sine. An unknown one is reported and leaves the sine that `shape`
    // starts with.
    const auto found = std::ranges::find(kShapes, layer["wave"].IsNone() ? "sine" : layer["wave"].Text());
    if (found == std::end(kShapes))
      TellMistake(name, "wave \"" + layer["wave"].Text() + "\"");
    else
      shape = Shape(found - kShapes);
  }

  // `pitch` 0 is the layer's own. What rings on after `seconds` fades over `tail`.
  Recording Make(double pitch, double seconds, double tail) const {
    // Made anew for each recording, since a Curve can't go back to earlier times.
    Curve pitches(data["pitch"], 440, true), volumes(data["volume"], 1), widths(data["width"], 0.5),
        lows(data["low"], 20000, true), highs(data["high"], 1, true), bends(data["bend"][1], 0);
    const bool hasLow = data.Has("low"), hasHigh = data.Has("high");
    std::vector<Oscillator> oscillators;
    for (int i = 0; i < count; ++i) {
      // Spreads the voices evenly from -1 to 1, with `spread` in semitones at the outermost.
      // Different starts and seeds keep them from running in step.
      const double place = count > 1 ? 2.0 * i / (count - 1) - 1 : 0;
      oscillators.emplace_back(shape, std::exp2(place * spread / 12), i * 0.618, 7u + 7919u * uint32_t(i));
    }
    Recording track(Samples(std::min(seconds + tail, kLongestEffect)));
    // Even without an attack or release there is a short fade, because a sudden start or end would
    // click.
    const double in = std::max(attack, 0.001), out = std::max(tail > 0 ? tail : release, 0.004);
    // The volume needs a block to reach its goal, so the goal has to be 0 early enough for the
    // last sample to be silent.
    const double end = (double(track.size()) - 2 * kBlock) / kSampleRate,
                 roughness = drive > 0 ? 1 / std::tanh(drive) : 0;
    const int lanes = count > 1 ? 2 : 1; // a chorus is spread to both sides
    Filter low[2], high[2];
    double volume = 0;
    // The curves are looked at once a block and then held. Only the volume moves with every
    // sample, as steps in it would be heard.
    for (size_t start = 0; start < track.size(); start += kBlock) {
      const double now = double(start) / kSampleRate;
      double tone = pitch > 0 ? pitch : pitches.At(now);
      if (shakeDepth != 0) tone *= std::exp2(shakeDepth / 12 * Sine(now * shakeRate));
      const double width = std::clamp(widths.At(now), 0.02, 0.98), bend = bends.At(now);
      // The nearer end decides: 0.005 seconds into an attack of 0.01 the factor is 0.5. A sound
      // shorter than both fades never gets to full volume.
      double goal = volumes.At(now) * std::clamp(std::min(now / in, (end - now) / out), 0.0, 1.0);
      if (trembleDepth != 0) goal *= 1 - trembleDepth * (0.5 + 0.5 * Sine(now * trembleRate));
      for (int lane = 0; lane < lanes; ++lane) {
        if (hasLow) low[lane].Set(lows.At(now), ring);
        if (hasHigh) high[lane].Set(highs.At(now), 0);
      }
      const double step = (goal - volume) / kBlock;
      for (size_t i = start; i < std::min(start + kBlock, track.size()); ++i) {
        // Voices take turns between the lanes: of five, three go to the first and two to the
        // second.
        double sums[2] = {};
        for (size_t voice = 0; voice < oscillators.size(); ++voice)
          sums[voice % lanes] += oscillators[voice].Next(tone, width, bendRatio, bend);
        volume += step;
        for (int lane = 0; lane < lanes; ++lane) {
          // Voices that don't run in step add up to about the root of their count, not to the
          // count itself.
          double value = sums[lane] / std::sqrt(double(count));
          // `roughness` undoes the change in level for a value of 1, which stays 1 while smaller
          // ones are lifted.
          if (drive > 0) value = std::tanh(value * drive) * roughness;
          if (hasLow) value = low[lane].Low(value);
          if (hasHigh) value = high[lane].High(value);
          Pan(track[i], value * volume, lanes > 1 ? std::clamp(side + (lane ? 0.6 : -0.6), -1.0, 1.0) : side);
        }
      }
    }
    return track;
  }

  // The middle leaves both sides at full volume, and moving to one side only lowers the other:
  // `side` 0.5 gives 0.5 left and 1 right.
  static void Pan(std::array<float, 2>& frame, double value, double side) {
    frame[0] += float(value * std::min(1.0, 1 - side));
    frame[1] += float(value * std::min(1.0, 1 + side));
  }
};

// Adds one track to another from a place on. In a loop, what reaches over the end sounds on over the beginning.
void Mix(Recording& track, const Recording& other, size_t at, float volume, bool isLoop) {
  if (!isLoop && at > Samples(kLongestEffect)) return;
  // An effect grows to hold the whole of the other track, so `place` doesn't wrap around before
  // its end.
  if (!isLoop && track.size() < at + other.size()) track.resize(at + other.size());
  // In a loop of 100 samples, 30 samples placed at 90 fill 90 to 99 and then 0 to 19.
  for (size_t i = 0, place = at % std::max<size_t>(1, track.size()); i < other.size(); ++i) {
    track[place][0] += other[i][0] * volume;
    track[place][1] += other[i][1] * volume;
    if (++place == track.size()) place = 0;
  }
}

// A hall: the sound comes back from walls at several distances, darker each time.
class Hall {
 public:
  // The uneven lengths keep the echoes from falling together, and `shift` makes a second hall
  // differ from the first.
  Hall(double room, size_t shift) {
    for (const size_t length : {1557, 1617, 1491, 1422, 1277, 1356}) m_Walls.push_back({Line(length + shift)});
    for (const size_t length : {556, 441, 225}) m_Blurs.push_back(Line(length + shift));
    // Between 0.72 and 0.92, so each way back is weaker and the ringing ends.
    m_Keep = 0.72 + 0.2 * std::clamp(room, 0.0, 1.0);
  }
  double Next(double in) {
    double sum = 0;
    for (Wall& wall : m_Walls) {
      const double back = wall.line.Read();
      // Follows the returning sound with a lag, which smooths away more of the high tones on each
      // round.
      wall.dark += 0.6 * (back - wall.dark);
      wall.line.Write(in + wall.dark * m_Keep);
      sum += back;
    }
    // One after the other these smear the single echoes into a dense tail.
    for (Line& blur : m_Blurs) {
      const double back = blur.Read();
      blur.Write(sum + back * 0.5);
      sum = back - sum * 0.5;
    }
    return sum * 0.12;
  }

 private:
  // A ring that gives back what was written `length` steps ago, as long as each Read is followed
  // by one Write.
  struct Line {
    explicit Line(size_t length) : values(length) {}
    double Read() const { return values[at]; }
    void Write(double value) {
      values[at] = float(value);
      if (++at == values.size()) at = 0;
    }
    std::vector<float> values;
    size_t at = 0;
  };
  struct Wall {
    Line line;
    double dark = 0;
  };
  std::vector<Wall> m_Walls;
  std::vector<Line> m_Blurs;
  double m_Keep;
};

void AddEcho(Recording& track, const Data& echo, bool isLoop) {
  const double seconds = echo[0].Decimal(), share = std::clamp(echo[1].Decimal(), 0.0, 0.9);
  if (seconds <= 0 || share <= 0) return;
  // A copy, because the track changes while the echoes are added and they would be echoed again.
  const Recording dry = track;
  double volume = share, at = seconds;
  // A share of 0.5 gives 0.5, 0.25 and so on to 0.0156, six echoes in all. The share is at most
  // 0.9, so this ends in a loop, too.
  for (; volume > 0.01 && (isLoop || at < kLongestEffect); volume *= share, at += seconds)
    Mix(track, dry, Samples(at), float(volume), isLoop);
}

void AddRoom(Recording& track, double room, bool isLoop) {
  if (room <= 0 || track.empty()) return;
  const size_t length = track.size();
  // Room for the ringing after the end: 0.4 + 1.6 * 0.5 = 1.2 seconds for a room of 0.5. A loop
  // keeps its length.
  if (!isLoop) track.resize(length + Samples(0.4 + 1.6 * room));
  Hall left(room, 0), right(room, 23);
  // A loop is played to the hall before it is recorded, so that its beginning holds the ringing of its end.
  const size_t warmUp = isLoop ? std::min(length, Samples(4)) : 0;
  for (size_t i = length - warmUp; i < length && warmUp > 0; ++i) {
    left.Next(track[i][0]);
    right.Next(track[i][1]);
  }
  for (auto& frame : track) {
    const double l = left.Next(frame[0]), r = right.Next(frame[1]);
    frame[0] += float(l * room);
    frame[1] += float(r * room);
  }
}

struct Note {
  double pitch = 0; // 0 is the layer's own
  // In beats of the music, or in steps of an effect's tune.
  double beat = 0, length = 1, volume = 1;
};

// Reads the notes of a track, with the patterns that they name.
class Score {
 public:
  Score(std::string_view name, const Data& patterns, double beats)
      : m_Name(name), m_Patterns(patterns), m_Beats(beats) {}

  // Repeats the text until the beats are full: 5 beats of text in 16 begin at 0, 5, 10 and 15, and
  // notes from beat 16 on are dropped. A note that begins in time keeps its whole length. The
  // notes are moved out, so a Score is good for one Read.
  std::vector<Note> Read(std::string_view text, double start, bool isOnce) {
    m_Beat = start;
    do {
      const double before = m_Beat;
      Play(text, 1, 0);
      // Text that holds no note or rest doesn't move on, and would be repeated for ever.
      if (m_Beat <= before) break;
    } while (!isOnce && m_Beat < start + m_Beats);
    std::erase_if(m_Notes, [&](const Note& note) { return note.beat >= start + m_Beats; });
    return std::move(m_Notes);
  }

 private:
  // Keeps patterns that repeat other patterns from filling the memory.
  static constexpr size_t kMostNotes = 20000;

  void Play(std::string_view text, double ratio, int depth) {
    while (!text.empty() && m_Notes.size() < kMostNotes) {
      const size_t start = text.find_first_not_of(" \n\t|");
      if (start == text.npos) return;
      const size_t end = std::min(text.size(), text.find_first_of(" \n\t|", start));
      PlayWord(text.substr(start, end - start), ratio, depth);
      text.remove_prefix(end);
    }
  }

  // The number behind a mark, as in "C4:2@0.5".
  static double After(std::string_view word, char mark, double otherwise) {
    const size_t at = word.find(mark);
    return at == word.npos ? otherwise : std::atof(std::string(word.substr(at + 1)).c_str());
  }

  void PlayWord(std::string_view word, double ratio, int depth) {
    const std::string_view head = word.substr(0, word.find_first_of(":@*^"));
    if (head.starts_with('$')) {
      const Data& pattern = m_Patterns[head.substr(1)];
      // The depth ends a pattern that names itself.
      if (!pattern.IsText() || depth > 4) return Complain(word);
      // In semitones: "^12" doubles the pitches. Shifts of nested patterns multiply.
      const double shifted = ratio * std::exp2(After(word, '^', 0) / 12);
      for (int times = int(std::clamp(After(word, '*', 1), 0.0, 1000.0)); times > 0; --times)
        Play(pattern.Text(), shifted, depth + 1);
      return;
    }
    // Without a ':' the length of the word before holds on, also into and out of patterns.
    m_Length = std::clamp(After(word, ':', m_Length), 0.01, 1000.0);
    const double volume = After(word, '@', 1);
    // All tones of "C4+E4" begin at the same beat, which moves on once after them. "x" plays the
    // layer's own pitch, and "-" is a rest.
    for (std::string_view chord = head; !chord.empty();) {
      const std::string_view tone = chord.substr(0, chord.find('+'));
      chord.remove_prefix(std::min(chord.size(), tone.size() + 1));
      const double pitch = PitchOf(tone);
      if (pitch > 0 || tone == "x")
        m_Notes.push_back({pitch * ratio, m_Beat, m_Length, volume});
      else if (tone != "-")
        Complain(word);
    }
    m_Beat += m_Length;
  }

  void Complain(std::string_view word) { TellMistake(m_Name, "note \"" + std::string(word) + "\""); }

  std::string_view m_Name;
  const Data& m_Patterns;
  double m_Beats, m_Beat = 0, m_Length = 1;
  std::vector<Note> m_Notes;
};

void AddTrack(Recording& music, std::string_view name, const Data& patch, const Data& data, double beatSeconds) {
  const Voice voice(name, data);
  const double beats = patch["beats"].Decimal(16);
  const bool hasTime = data.Has("time");
  std::map<std::pair<double, double>, Recording> known; // a tune repeats its notes
  // `at` counts in beats here, but in seconds for an effect.
  for (const Note& note :
       Score(name, patch["patterns"], beats).Read(data["notes"].Text(), voice.at, data["once"].Flag())) {
    // A track with its own "time", or a note without a pitch, sounds that long whatever the note's
    // length. Others last as long as the note and then fade over `release`.
    const double seconds = hasTime || note.pitch == 0 ? voice.time : note.length * beatSeconds;
    // A new entry is empty and is made just once. The volume is not part of the key, because Mix
    // applies it.
    Recording& track = known[{note.pitch, seconds}];
    if (track.empty()) track = voice.Make(note.pitch, seconds, hasTime || note.pitch == 0 ? 0 : voice.release);
    Mix(music, track, Samples(note.beat * beatSeconds), float(note.volume * voice.gain), true);
  }
}

Recording MakeMusic(std::string_view name, const Data& patch) {
  const double beatSeconds = 60 / std::clamp(patch["tempo"].Decimal(100), 20.0, 400.0);
  // The length has to be fixed before the tracks are mixed in, as they wrap around at it. 16 beats
  // at tempo 100 are 16 * 0.6 = 9.6 seconds.
  Recording music(Samples(std::clamp(patch["beats"].Decimal(16) * beatSeconds, 0.1, kLongestLoop)));
  for (const Data& track : patch["tracks"].Items()) AddTrack(music, name, patch, track, beatSeconds);
  return music;
}

Recording MakeEffect(std::string_view name, const Data& patch) {
  Recording effect;
  for (const Data& data : patch["layers"].Items()) {
    const Voice voice(name, data);
    const Data& pitch = data["pitch"];
    if (!pitch.Has("notes")) {
      Mix(effect, voice.Make(0, voice.time, 0), Samples(voice.at), float(voice.gain), false);
      continue;
    }
    const double step = pitch["step"].Decimal(0.1);
    // The empty patterns live only until this expression ends, which is enough, since Read returns
    // its notes by value.
    for (const Note& note : Score(name, {}, 1000).Read(pitch["notes"].Text(), 0, true))
      Mix(effect, voice.Make(note.pitch, voice.time, 0), Samples(voice.at + note.beat * step),
          float(note.volume * voice.gain), false);
  }
  return effect;
}

}

Wave MakeSound(std::string_view name, const Data& patch) {
  const bool isMusic = patch.Has("tracks");
  Recording track = isMusic ? MakeMusic(name, patch) : MakeEffect(name, patch);
  // The echo goes first, so that its repeats ring in the room as well.
  AddEcho(track, patch["echo"], isMusic);
  AddRoom(track, std::clamp(patch["room"].Decimal(), 0.0, 1.0), isMusic);
  float loudest = 0;
  for (const auto& [left, right] : track) loudest = std::max({loudest, std::abs(left), std::abs(right)});
  // Cuts the end that is too quiet to matter. A loop keeps it, since a shorter one would fall out
  // of time.
  if (!isMusic)
    while (!track.empty() && std::max(std::abs(track.back()[0]), std::abs(track.back()[1])) < loudest / 2000)
      track.pop_back();
  // The patch's volume is the level of the loudest sample, however many layers add up: a peak of
  // 2.5 at volume 0.5 gets the scale 6553.4 and ends at about 16383. Silence gets 0 instead of a
  // division by 0.
  const float scale = loudest > 0 ? float(std::clamp(patch["volume"].Decimal(1), 0.0, 1.0) * 32767 / loudest) : 0;
  Wave wave;
  wave.reserve(track.size());
  for (const auto& [left, right] : track) wave.push_back({int16_t(left * scale), int16_t(right * scale)});
  return wave;
}
