#pragma once

#include <functional>
#include <string>

#include "engine/DateTime.h"
#include "engine/Fields.h"

// A counter that gains one unit per period of the network clock, up to a maximum, and that the game spends by hand:
// lives, free spins, crafting energy. What fell due while the game was closed is caught up when it is loaded.
struct TimeRefillUnit {
  int m_TimeForRefill = 1200; // seconds
  int m_MaxVlue = 1;
  int m_CurrentValue = 10;
  int m_DefaultValue = 10;
  DateTime m_LastTimeChange;
  int m_TimeToNextAdd = 0;
  std::string m_KeyValue = "LifeTime", m_KeyTime = "LastTimeAdd"; // settings keys
  std::string m_EventTriggerName = "UpdateLife", m_FullfillEventTriggerName = "UpdateLife";
  RECORD(m_TimeForRefill, m_MaxVlue, m_CurrentValue, m_DefaultValue, m_LastTimeChange, m_TimeToNextAdd, m_KeyValue,
         m_KeyTime, m_EventTriggerName, m_FullfillEventTriggerName)

  TimeRefillUnit();
  TimeRefillUnit(int refillTime, int maxValue, int defaultValue, const std::string& key,
                 const std::string& eventTriggerName, const std::string& fullfillEventTriggerName);

  void InitNew() { m_CurrentValue = m_DefaultValue; }
  void Reload() {}
  void Load();
  void Save();
  void Reset();
  void Update();
  void UpdateLastTimeChanged();
  bool Add(int amount); // false when it is full already
  void Consume(int amount);
  void SetupRefillTime(int refillTime);
  void SetRefillCallback(std::function<void()> callback) { m_RefillCallback = std::move(callback); }
  int GetCurrentValue() const { return m_CurrentValue; }
  // 2: 19:59, 3: 00:19:59, 4: 29D:23H:59M:59S. The default text when it is full.
  std::string GetTimeToNextAdd(int type, const std::string& defValue = "") const;

 private:
  std::function<void()> m_RefillCallback;
};

// The compact form of the watch-ad quests, with a maximum of 1.
struct MiniTimeRefill {
  int ta = 1200; // period in seconds
  int cv = 1;    // units held
  DateTime ltc;  // last change
  int tta = 0;   // seconds to the next unit
  std::string kt, kv;
  RECORD(ta, cv, ltc, tta, kt, kv)

  MiniTimeRefill();
  MiniTimeRefill(int refillTime, int defaultValue, const std::string& key);

  void InitNew() { cv = 1; }
  void Setup(int refillTime, const std::string& key);
  void Load();
  void Save();
  void Reset();
  void Update();
  void UpdateLastTimeChanged();
  bool Add(int amount, bool isCapMax);
  void AddToMax();
  void Consume(int amount); // nothing when there are fewer
  void SetTriggerName(const std::string& name) { m_TriggerName = name; }
  void SetRefillCallback(std::function<void()> callback) { m_RefillCallback = std::move(callback); }
  void ResetTime();
  void SetupRefillTime(int refillTime, bool isSave);
  int GetCurrentValue() const { return cv; }
  int GetMaxValue() const { return m_MaxValue; }
  bool IsMaxValue() const { return cv >= m_MaxValue; }
  std::string GetCurrentValueProgress() const;
  double GetTimeToFullfill() const;
  // 2: 19M:59S, 3: 00H:19M:59S, 4: 29D:23H:59M:59S, 5: 00:19:59, 6: 19:59 with the hours only when there are any.
  std::string GetTimeToNextAdd(int type, const std::string& defValue = "") const;

 private:
  std::string m_TriggerName;
  int m_MaxValue = 1;
  std::function<void()> m_RefillCallback;
};
