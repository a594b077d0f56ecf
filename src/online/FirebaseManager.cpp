/*
 * Starts the online services and answers questions about remote values from two layers: the
 * fetched ones first, then the defaults, which are a built-in table changed by an optional desk
 * file. Init leaves most of the start to the frame loop, where the defaults are put in place
 * before the fetch begins. Readers are told of the defaults without waiting for the network, and
 * told again when a fetch succeeds. A failed fetch leaves both layers as they were.
 */
#include "online/FirebaseManager.h"

#include <charconv>

#include "core/EventManager.h"
#include "core/ToInt.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "events/GameEventManager.h"
#include "online/ports/OnServer.h"
#include "online/ports/PushPort.h"
#include "online/ports/Simulated.h"

namespace {

// All values there are. assets/remote.md says what they do.
const RemoteConfigPort::Values kDefaults{
    {"pvp_betting_option_1", "1,2000"},
    {"pvp_betting_option_2", "1,5000"},
    {"pvp_betting_option_3", "1,10000"},
    {"pvp_betting_option_4", "0,100"},
    {"alien_gift_code", "none"},
    {"pvpOpponentRange", "5000, 15000, 50000"},
    {"normal_hp_small", "0"},
    {"normal_hp_medium", "0"},
    {"normal_hp_boss", "0"},
    {"hard_hp_small", "0"},
    {"hard_hp_medium", "0"},
    {"hard_hp_boss", "0"},
    {"crazy_hp_small", "0"},
    {"crazy_hp_medium", "0"},
    {"crazy_hp_boss", "0"},
    {"medium_drop_rate", "90"},
    {"reward_video_delay", "3"},
    {"super_sale_id", "none"},
    {"event_sale_switch", ""},
    {"black_friday", ""},
    {"gift_code_for_all", ""},
    {"loading_time", "2"},
    {"ads_mediation_config", "ironsource"},
    {"ads_config", "iiviio"},
    {"reward_video_value", "1"},
    {"k_number_iap_config", "1"},
    {"game_event", "calendar"},
    {"game_event_end", ""},
    {"game_event_time", ""},
    {"event_7day", "0"},
    {"double_exp_rate", "2"},
    {"tutorial_type", "1"},
    {"watch_video_free_gem", "5"},
    {"normal_box_gold_k", "20"},
    {"daily_quest_gold_k", "10"},
    {"level_config", "0"},
    {"trading_gold_config", "20"},
    {"next_or_home", "0"},
    {"key_remote_app_ads_open", "true"},
    {"key_remote_app_ads_open_time", "15"},
    {"key_remote_app_ads_open_on_first_scene", "true"},
};

constexpr double DEFAULT_LOADING_TIME = 2, kLongestLoadingTime = 10;

// A misspelt one would do nothing and say nothing.
void CheckRemoteNames(const RemoteConfigPort::Values& values) {
  std::vector<std::string> known;
  for (const auto& [name, value] : kDefaults) known.push_back(name);
  for (const auto& [name, value] : values)
    if (!kDefaults.contains(name)) Log::Warn("There is no remote value " + Hint(name, known));
}

// What a designer has set at their desk.
void ReadDeskValues(RemoteConfigPort::Values& values) {
  std::string text, error;
  const std::string path = Files::Assets() + "/remote.json";
  // The file is optional: without it the built-in values stand and nothing is logged.
  if (!Files::Read(path, text)) return;
  Data desk;
  if (!Data::Parse(text, desk, &error)) return Log::Error(path + " can't be read: " + error);
  // Remote values are texts, so a JSON text goes in as it is and anything else in its written
  // form.
  for (const auto& [key, value] : desk.Rows()) values[key] = value.IsText() ? value.Text() : value.Write();
}

}

std::optional<double> RemoteValue::Number() const {
  double number = 0;
  const char *start = m_Text.data(), *end = start + m_Text.size();
  const auto [stop, failure] = std::from_chars(start, end, number);
  // The whole text must be the number: "15" gives 15, but "1,2000" stops at the comma and gives
  // nothing, and so does " 5", since from_chars skips no spaces. It does read "inf" and "nan",
  // which isfinite turns away.
  if (failure != std::errc() || stop != end || !std::isfinite(number)) return std::nullopt;
  return number;
}

int RemoteValue::Int(int otherwise) const { return ToInt(Number(otherwise)); }

void FirebaseRemoteConfigManager::SetupDefaultConfigs() {
  // GetValues looks here first, so values left over would hide the new defaults.
  m_Fetched.clear(); // of an earlier start
  m_Defaults = kDefaults;
  // Comes after the built-in table because the file replaces single keys of it, and before the
  // check so that its names are checked too.
  ReadDeskValues(m_Defaults);
  CheckRemoteNames(m_Defaults);
}

void FirebaseRemoteConfigManager::FetchData(std::function<void()> fetchSuccessCallback) {
  RemoteConfigPort::Get().Fetch([this, onSuccess = std::move(fetchSuccessCallback)](const auto& values) {
    if (!values) return Log::Info("Fetch encountered an error.");
    Log::Info("Fetch completed successfully!");
    // Replaces the whole layer, so a key that the new answer lacks falls back to its default.
    m_Fetched = *values;
    CheckRemoteNames(m_Fetched);
    Log::Info("super_sale_id = " + GetValues("super_sale_id").Text());
    if (onSuccess) onSuccess();
  });
}

RemoteValue FirebaseRemoteConfigManager::GetValues(std::string_view key) const {
  // The order gives fetched values precedence, and an empty fetched text still counts as found and
  // hides the default. A key in neither layer gives an empty RemoteValue, for which Number returns
  // the caller's fallback.
  for (const auto* values : {&m_Fetched, &m_Defaults})
    if (const auto found = values->find(key); found != values->end()) return RemoteValue(found->second);
  return {};
}

FirebaseManager* FirebaseManager::Instance() {
  static FirebaseManager instance;
  return &instance;
}

void FirebaseManager::Init() {
  Log::Info("Start Config");
  UseSimulatedServices();
  UseServer();
  PostToFrameLoop([this] { InitializeFirebase(); });
}

void FirebaseManager::InitializeFirebase() {
  // Set before the readers are told, so that one who asks for the loading time in response already
  // gets the configured value.
  IsLoaded = true;
  m_RemoteConfig.SetupDefaultConfigs();
  RegisterMessage();
  // Runs once for the defaults and once more after a successful fetch, so whoever listens must
  // cope with being told twice and should look the values up afresh.
  const auto tellReaders = [] {
    EventManager::TriggerEvent("UpdateRemoteConfigs");
    GameEventManager::Instance()->UpdateEventRemoteConfig();
  };
  m_RemoteConfig.FetchData(tellReaders);
  tellReaders(); // of the built-in values
}

// Both callbacks only write to the log; a message changes nothing in the game from here.
void FirebaseManager::RegisterMessage() {
  PushPort::Get().Open([] { Log::Info("Received Registration Token"); },
                       [](const PushMessage& message) {
                         Log::Info("Received a new message");
                         if (!message.title.empty() || !message.body.empty())
                           Log::Info("title: " + message.title + "\nbody: " + message.body);
                         if (!message.sender.empty()) Log::Info("from: " + message.sender);
                         if (!message.link.empty()) Log::Info("link: " + message.link);
                         if (!message.data.empty()) Log::Info("data:");
                         for (const auto& [key, value] : message.data) Log::Info("  " + key + ": " + value);
                       });
}

double FirebaseManager::getDelayLoadingTime() const {
  if (!IsLoaded) return DEFAULT_LOADING_TIME;
  // A loading_time of 200 gives 10, so a mistyped value can't hold up the start for minutes; one
  // that is no number gives 2.
  return std::min(GetConfigValue("loading_time").Number(DEFAULT_LOADING_TIME), kLongestLoadingTime);
}

// Counting players never disturbs them.
void FirebaseManager::LogAnalyticsEvent(const std::string& eventName, const AnalyticsParameters& parameters) {
  if (!IsLoaded) return;
  try {
    AnalyticsPort::Get().LogEvent(eventName, parameters);
  } catch (const std::exception&) {}
}

void FirebaseManager::SetUserProperty(const std::string& propertyName, const std::string& value) {
  // A property set before the start isn't kept for later; the caller has to set it again once the
  // services are ready.
  if (!IsLoaded) return;
  try {
    AnalyticsPort::Get().SetUserProperty(propertyName, value);
  } catch (const std::exception&) {}
}
