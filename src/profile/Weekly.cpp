// The player's side of the weekly event and of the seven days of recharging.

#include "data/GameData.h"
#include "profile/PlayerProfile.h"

namespace {

// Looks up without inserting, so an unknown event throws and doesn't leave an empty entry behind.
// The deduced return type lets it serve const and mutable maps alike.
template <class Map>
auto& Entry(Map& map, int we) {
  const auto found = map.find(we);
  if (found == map.end()) throw std::out_of_range("no weekly event " + std::to_string(we));
  return found->second;
}

std::string FlagText(bool flag) { return flag ? "true" : "false"; }

// Only the exact lower-case text counts as set. The weekly claim status further down is spelled
// with a capital instead, so the two can't share this.
template <class Texts>
std::vector<bool> Flags(const Texts& texts) {
  std::vector<bool> flags;
  for (const std::string& text : texts) flags.push_back(text == "true");
  return flags;
}

// Writes only the indexes that the source has, so a shorter source leaves the later entries as
// they were.
template <class To, class From, class Convert>
void Store(To& to, const From& from, Convert convert) {
  for (size_t i = 0; i < from.size(); ++i) At(to, i) = convert(from[i]);
}

}

// Creates the entry at the first gain, whereas spending and reading throw for an event without
// one.
void PlayerProfile::AddWeeklyEventItem(int amount, int we) { m_WEV[we] += amount; }

void PlayerProfile::ConsumeWeeklyEventItem(int amount, int we) {
  BigNumber& held = Entry(m_WEV, we);
  held -= amount;
  // Spending more than is held empties the entry and never leaves a debt.
  if (held < 0) held = 0;
}

const BigNumber& PlayerProfile::GetWeeklyEventItem(int we) const { return Entry(m_WEV, we); }
bool PlayerProfile::IsEnoughWeeklyEventItem(int amount, int we) const { return GetWeeklyEventItem(we) > amount; }

void PlayerProfile::AddCurrentWeeklyEventItem(int amount, const std::string& week) {
  m_WEV_ONCE[week] += amount;
  // The second total begins at its start value the first time a week is seen; try_emplace leaves a
  // total that exists untouched, and the amount is added in both cases.
  m_Tyu.try_emplace(week, kSecondWeeklyTotalStart).first->second += amount;
}

// A week without an entry counts as 0 and isn't added to the record.
BigNumber PlayerProfile::GetCurrentWeekEventIten() const {
  const auto found = m_WEV_ONCE.find(GetWeekOfYearString());
  return found == m_WEV_ONCE.end() ? 0 : found->second;
}

bool PlayerProfile::IsCurrentWeeklyEventQuestComplete() const {
  // Reaching the target exactly is enough.
  return !(GetCurrentWeekEventIten() < GameData::weeklyTargetPoint);
}

bool PlayerProfile::GetCurrentWeekClaimStatus() const {
  const auto found = m_WEV_ONCE_CLAIM_STATUS.find(GetWeekOfYearString());
  return found != m_WEV_ONCE_CLAIM_STATUS.end() && found->second == "True";
}
void PlayerProfile::SetCurrentWeekClaimedStatus() { m_WEV_ONCE_CLAIM_STATUS[GetWeekOfYearString()] = "True"; }

// Offers are numbered from 1, so id 1 is the mark at index 0. An id out of range is just not
// bought, but an unknown event throws.
bool PlayerProfile::IsBoughtWeeklyEventItem(int id, int we) const {
  const std::vector<bool>& marks = Entry(m_WEV_BS, we);
  return id >= 1 && id <= int(marks.size()) && marks[size_t(id - 1)];
}

void PlayerProfile::TickBoughtEventShop(int id, int we) {
  std::vector<bool>& marks = Entry(m_WEV_BS, we);
  // Checked before anything is written, so a wrong id changes no mark and stores nothing.
  if (id < 1 || id > int(marks.size())) throw std::out_of_range("no weekly offer " + std::to_string(id));
  marks[size_t(id - 1)] = true;
  UpdateEventItemToData();
}

void PlayerProfile::ClearBoughtEventShop(int we) {
  std::vector<bool>& marks = Entry(m_WEV_BS, we);
  // Keeps the number of marks, which is also the range of valid ids.
  marks.assign(marks.size(), false);
  UpdateEventItemToData();
}

void PlayerProfile::UnlockLevel_WeekyEvent(int level) {
  // Opening level 5 means that 4 are passed. The maximum keeps a lower level from taking progress
  // back.
  m_DarkRiseLevelPassed = std::max(m_DarkRiseLevelPassed, level - 1);
  SaveDataToLocal(true);
}

// Brings a record into the shape the event needs: placeholder values are cleared, and the lists
// get seven days and four final rewards. Entries that exist within those lengths keep their
// values.
void PlayerProfile::InitEvent7Day() {
  if (event7day_sDateBegin == "0") event7day_sDateBegin.clear();
  if (event7day_check == -1) event7day_check = 0;
  event7day_rechargeDays.resize(7);
  event7day_isClaimedDays.resize(7, FlagText(false));
  event7day_isClaimedFinals.resize(4, FlagText(false));
}

// The claim marks arrive as booleans and are kept as the texts that Flags reads back.
void PlayerProfile::SaveEvent7Day(const std::string& dateBegin, const std::vector<int>& rechargeDays,
                                  const std::vector<bool>& isClaimedDays, const std::vector<bool>& isClaimedFinals,
                                  int check) {
  event7day_sDateBegin = dateBegin;
  event7day_check = check;
  Store(event7day_rechargeDays, rechargeDays, [](int value) { return value; });
  Store(event7day_isClaimedDays, isClaimedDays, FlagText);
  Store(event7day_isClaimedFinals, isClaimedFinals, FlagText);
}

std::vector<bool> PlayerProfile::Event7Day_GetClaimDays() const { return Flags(event7day_isClaimedDays); }
std::vector<bool> PlayerProfile::Event7Day_GetClaimFinals() const { return Flags(event7day_isClaimedFinals); }
