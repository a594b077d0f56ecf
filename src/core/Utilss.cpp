/*
 * Turns seconds into clock texts, wraps text in the save file's cipher and does small sums on
 * angles, digits and version numbers. The clock texts cut the time to whole seconds and show a
 * negative one as zero. The cipher functions chain steps that can each fail, and the first failure
 * ends the chain with an empty text.
 */
#include "core/Utilss.h"

#include <charconv>

#include "core/ToInt.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Crypto.h"

namespace {

struct TimeParts {
  int days, hours, minutes, seconds;
  explicit TimeParts(double time) {
    const int t = std::max(ToInt(time), 0);
    // 100000 seconds become 1 day, 3 hours, 46 minutes and 40 seconds.
    days = t / 86400, hours = t / 3600 % 24, minutes = t / 60 % 60, seconds = t % 60;
  }
};

std::string Padded(int number) { return (number <= 9 ? "0" : "") + std::to_string(number); }

std::string CoolDown(double time, const char* d, const char* h, const char* m, const char* s) {
  const TimeParts t(time);
  const std::string days = t.days ? std::to_string(t.days) + d : "";
  return days + Padded(t.hours) + h + Padded(t.minutes) + m + Padded(t.seconds) + s;
}

}

double Utilss::AngleBetweenVectors(Vec2 p, Vec2 q) {
  // A vector without length has no direction, so the angle is 0.
  if (p.Length() * q.Length() < 1e-15) return 0;
  // atan2 counts anticlockwise from -180 to 180, hence the minus sign; a negative result is then
  // lifted by 360, so -90 becomes 270.
  const double clockwise = -std::atan2(p.x * q.y - p.y * q.x, p.Dot(q)) * kDegrees;
  return clockwise < 0 ? clockwise + 360 : clockwise;
}

Vec2 Utilss::ClampCamera(Vec2 position) {
  const Vec2 camera = Camera::Position();
  // The height is bounded only from above; a position may lie any distance below the camera.
  return {std::clamp(position.x, camera.x - 5, camera.x + 5), std::min(position.y, camera.y + 9)};
}

int Utilss::GetTotalZero(int number) {
  int zeros = 0;
  // 2500 is divided three times, to 250, 25 and 2, and gives 3. Anything below 10, negative
  // numbers too, gives 0.
  for (; number >= 10; number /= 10) ++zeros;
  return zeros;
}

std::string Utilss::GetTimeStringFromSecond(double time) {
  const TimeParts t(time);
  // Days are folded into the hours, which may therefore pass 24.
  return Padded(t.days * 24 + t.hours) + ":" + Padded(t.minutes) + ":" + Padded(t.seconds);
}

std::string Utilss::GetMinutes(double time) {
  const int seconds = std::max(ToInt(time), 0);
  return Padded(seconds / 60) + ":" + Padded(seconds % 60);
}

std::string Utilss::GetTextCoolDown(double secondTotal) { return CoolDown(secondTotal, "D:", "H:", "M:", "S"); }
std::string Utilss::GetTextCoolDown2(double secondTotal) { return CoolDown(secondTotal, ":", ":", ":", ""); }

std::string Utilss::EnCryptMD5(std::string_view strEnCrypt, std::string_view key) {
  std::string cipher;
  // The key may have any length, since its MD5 digest is what the cipher gets. Decryption must
  // hash it the same way.
  return TripleDesEncrypt(strEnCrypt, Md5(key), cipher) ? Base64Encode(cipher) : "";
}

std::string Utilss::DeCryptMD5(std::string_view strDecypt, std::string_view key) {
  std::string cipher, plain;
  return Base64Decode(strDecypt, cipher) && TripleDesDecrypt(cipher, Md5(key), plain) ? plain : "";
}

std::string Utilss::GetBytes(std::string_view str) { return Utf16Bytes(str); }
std::string Utilss::GetString(std::string_view bytes) { return bytes.size() % 2 ? "" : FromUtf16Bytes(bytes); }

std::string Utilss::RandomString(int length) {
  constexpr std::string_view kLetters = "0123456789ABCDEFGHIJKLMNOPQRSTabcdefghijklmnopqrst";
  std::string text;
  for (int i = 0; i < length; ++i) text += kLetters[RandomInt(0, int(kLetters.size()))];
  return text;
}

std::vector<Data> Utilss::DeserializeJSONFriends(std::string_view response) {
  Data reply;
  Data::Parse(response, reply);
  std::vector<Data> friends;
  // The order of the two names sets the order of the result.
  for (const char* kind : {"invitable_friends", "friends"})
    for (const Data& entry : reply[kind]["data"].Items()) friends.push_back(entry);
  return friends;
}

int Utilss::GetVersionCode() {
  const std::string version = App::Version();
  const char* last = version.data() + version.size();
  int code = 0;
  for (const char* at = version.data(); at < last; ++at) { // 1.12.3 is 11203
    int part = 0;
    // from_chars stops at the point, and the loop's own step skips it. Parts after the first must
    // stay below 100, or they spill into the one before.
    at = std::from_chars(at, last, part).ptr;
    code = code * 100 + part;
  }
  return code;
}
