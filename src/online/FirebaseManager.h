#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "online/FirebaseDBManager.h"
#include "online/ports/AnalyticsPort.h"
#include "online/ports/RemoteConfigPort.h"

// A remote value: a text, and the number that it spells, if it does.
class RemoteValue {
 public:
  RemoteValue() = default;
  explicit RemoteValue(std::string text) : m_Text(std::move(text)) {}
  const std::string& Text() const { return m_Text; }
  std::optional<double> Number() const;
  double Number(double otherwise) const { return Number().value_or(otherwise); }
  int Int(int otherwise = 0) const; // cut to a whole number

 private:
  std::string m_Text;
};

// Remote values over the built-in ones. A file assets/remote.json of keys and values replaces the built-in ones on
// a designer's desk.
class FirebaseRemoteConfigManager {
 public:
  void SetupDefaultConfigs();
  void SetupDefaultConfigs(RemoteConfigPort::Values defaults) { m_Defaults = std::move(defaults); }
  void FetchData(std::function<void()> fetchSuccessCallback);
  RemoteValue GetValues(std::string_view key) const;

 private:
  RemoteConfigPort::Values m_Defaults, m_Fetched;
};

// The online services: remote values, analytics, the cloud database, push messages. They start asynchronously; until
// they have, analytics are dropped and readers of remote values use a fallback of their own.
class FirebaseManager {
 public:
  static FirebaseManager* Instance();

  void Init(); // by the boot scene
  bool IsFirebaseReady() const { return IsLoaded; }
  RemoteValue GetConfigValue(std::string_view key) const { return m_RemoteConfig.GetValues(key); }
  void FetchData(std::function<void()> onSuccess) { m_RemoteConfig.FetchData(std::move(onSuccess)); }
  FirebaseDBManager* GetDatabaseManager() { return &m_Database; }
  double getDelayLoadingTime() const; // seconds of the splash

  void LogAnalyticsEvent(const std::string& eventName, const AnalyticsParameters& parameters = {});
  void SetUserProperty(const std::string& propertyName, const std::string& value);

  bool IsLoaded = false;

 private:
  void InitializeFirebase();
  void RegisterMessage();

  FirebaseRemoteConfigManager m_RemoteConfig;
  FirebaseDBManager m_Database;
};
