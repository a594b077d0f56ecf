/*
 * Keeps a table of countries read from an asset, and finds out which of them is the player's.
 * LoadData fills the table first, then takes the saved code or asks a web service, and Apply makes
 * the result the player's own and sets isReady. Flags aren't drawn on loading: a row only gets a
 * Picture with a name, and DrawFlagPicture, registered as a source, makes the SVG for that name
 * from g_Drawings.
 */
#include "online/FlagManager.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Web.h"
#include "online/FlagDrawing.h"

namespace {

constexpr const char *kUnknown = "unknown", *kCountryKey = "countryCode", *kPicture = "flag-";
constexpr const char* kPlainFlag = "h 57a 9be 57a"; // of a territory that has none here

// The transparent comparison lets a string_view be looked up without making a string of it.
std::map<std::string, std::string, std::less<>> g_Drawings; // by picture name

std::string DrawFlagPicture(std::string_view picture) {
  const auto found = g_Drawings.find(picture);
  return found != g_Drawings.end() ? DrawFlag(found->second) : "";
}

// Country codes stand in requests and file names: letters only.
std::string LowerCode(const std::string& text) {
  std::string code;
  for (const char letter : text)
    if (std::isalpha(static_cast<unsigned char>(letter))) code += static_cast<char>(std::tolower(letter));
  // One unfit character spoils the whole code: "US" gives "us", but "U-S" comes out shorter than
  // it went in and is unknown.
  return code.size() == text.size() && !code.empty() && code.size() <= 8 ? code : kUnknown;
}

}

FlagManager* FlagManager::Instance() {
  static FlagManager instance;
  return &instance;
}

void FlagManager::LoadResourceData() {
  // Also keeps the picture source from being added twice; after a failed read the table is still
  // empty, so the next call tries again.
  if (!cachedData.empty()) return;
  std::string text;
  Data rows;
  if (!Files::Read(Files::Assets() + "/data/dataFlag.json", text) || !Data::Parse(text, rows))
    return Log::Error("The table of countries can't be read");
  for (const Data& row : rows.Items()) {
    const std::string& code = row["code"].Text();
    g_Drawings[kPicture + code] = row.Has("flag") ? row["flag"].Text() : kPlainFlag;
    cachedData.try_emplace(code, DataFlag{code, row["name"].Text(), Picture(kPicture + code)});
  }
  Picture::AddSource({DrawFlagPicture});
}

void FlagManager::LoadData(std::string_view newUrl) {
  if (!newUrl.empty()) url = newUrl;
  LoadResourceData();
  const std::string saved = GetSaveCountryCode();
  // A saved kUnknown, which LowerCode gives for an unfit answer, counts as nothing saved, so the
  // next call asks again.
  if (saved != kUnknown) return Apply(saved);
  Fetch({.url = url}, [this](const WebReply& reply) {
    if (!reply.status) return Apply(kUnknown); // no network: the next start asks again
    Data answer;
    if (!Data::Parse(reply.body, answer)) return;
    const std::string code = LowerCode(answer["country"].Text());
    SaveCountryCode(code);
    Apply(code);
  });
}

void FlagManager::Apply(const std::string& code) {
  // A code that the table lacks changes only countryCode; the name and flag in myInfo stay as they
  // were.
  if (const auto found = cachedData.find(code); found != cachedData.end()) myInfo = found->second;
  myInfo.countryCode = code;
  isReady = true;
}

Picture FlagManager::GetCountryFlag(std::string_view code) const {
  const auto found = cachedData.find(code);
  return found != cachedData.end() ? found->second.flag : Picture();
}

std::string FlagManager::GetCountryNane(std::string_view code) const {
  const auto found = cachedData.find(code);
  return found != cachedData.end() ? found->second.countryName : kUnknown;
}

std::string FlagManager::GetSaveCountryCode() const { return Settings::GetText(kCountryKey, kUnknown); }
void FlagManager::SaveCountryCode(std::string_view code) { Settings::SetText(kCountryKey, code); }
