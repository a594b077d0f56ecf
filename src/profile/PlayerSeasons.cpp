// The player's side of the weekly event, of the alien week and of the seven days of recharging.

#include <sstream>

#include "core/Format.h"
#include "data/GameData.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerSeasons.h"

namespace {

// Looks up an event without creating it, and throws for an unknown one. On a const map the result
// is a const reference, so one template serves both readers and writers.
template <class Map>
auto& Entry(Map& map, int we) {
  const auto found = map.find(we);
  if (found == map.end()) throw std::out_of_range("no weekly event " + std::to_string(we));
  return found->second;
}

std::string FlagText(bool flag) { return flag ? "true" : "false"; }

template <class Texts>
std::vector<bool> Flags(const Texts& texts) {
  std::vector<bool> flags;
  // Only the exact text "true" counts. The weekly claim mark is spelled "True", so it can't be
  // read with this.
  for (const std::string& text : texts) flags.push_back(text == "true");
  return flags;
}

template <class To, class From, class Convert>
void Store(To& to, const From& from, Convert convert) {
  // Runs over the source alone, so later entries of the target stay as they were: 5 values stored
  // over 7 days leave the last 2 untouched.
  for (size_t i = 0; i < from.size(); ++i) At(to, i) = convert(from[i]);
}

template <class Map, class Write>
std::map<std::string, std::string> Texts(const Map& map, Write write) {
  std::map<std::string, std::string> texts;
  for (const auto& [key, value] : map) texts[TextOf(key)] = write(value);
  return texts;
}

}

// Creates the entry when the event is new, whereas consuming from or reading an unknown event
// throws.
void PlayerSeasons::AddWeeklyEventItem(int amount, int we) { m_WEV[we] += amount; }

void PlayerSeasons::ConsumeWeeklyEventItem(int amount, int we) {
  BigNumber& held = Entry(m_WEV, we);
  held -= amount;
  // Spending more than is held ends at zero and reports nothing: 30 held less 50 gives 0. Callers
  // who must know whether it sufficed have to ask first.
  if (held < 0) held = 0;
}

const BigNumber& PlayerSeasons::GetWeeklyEventItem(int we) const { return Entry(m_WEV, we); }
bool PlayerSeasons::IsEnoughWeeklyEventItem(int amount, int we) const { return GetWeeklyEventItem(we) > amount; }

void PlayerSeasons::AddCurrentWeeklyEventItem(int amount) {
  // Read once, so that both totals land in the same week even if midnight passes between the two
  // lines.
  const std::string week = GetWeekMark();
  m_WEV_ONCE[week] += amount;
  // The start value is used only when the week has no entry yet. From fresh totals of 0 and 137,
  // adding 10 gives 10 and 147.
  m_Tyu.try_emplace(week, kSecondWeeklyTotalStart).first->second += amount;
}

BigNumber PlayerSeasons::GetCurrentWeekEventIten() const {
  // A week without an entry counts as zero, so the total starts over on Sunday without anything
  // being deleted.
  const auto found = m_WEV_ONCE.find(GetWeekMark());
  return found == m_WEV_ONCE.end() ? 0 : found->second;
}

bool PlayerSeasons::IsCurrentWeeklyEventQuestComplete() const {
  // Reaching the target exactly completes the quest.
  return !(GetCurrentWeekEventIten() < GameData::weeklyTargetPoint);
}

bool PlayerSeasons::GetCurrentWeekClaimStatus() const {
  const auto found = m_WEV_ONCE_CLAIM_STATUS.find(GetWeekMark());
  return found != m_WEV_ONCE_CLAIM_STATUS.end() && found->second == "True";
}
void PlayerSeasons::SetCurrentWeekClaimedStatus() { m_WEV_ONCE_CLAIM_STATUS[GetWeekMark()] = "True"; }

bool PlayerSeasons::IsBoughtWeeklyEventItem(int id, int we) const {
  const std::vector<bool>& marks = Entry(m_WEV_BS, we);
  // Offers are numbered from 1 and stored from 0. A number out of range reads as not bought here,
  // but throws in TickBoughtEventShop.
  return id >= 1 && id <= int(marks.size()) && marks[size_t(id - 1)];
}

void PlayerSeasons::TickBoughtEventShop(int id, int we) {
  std::vector<bool>& marks = Entry(m_WEV_BS, we);
  if (id < 1 || id > int(marks.size())) throw std::out_of_range("no weekly offer " + std::to_string(id));
  marks[size_t(id - 1)] = true;
  // Writes the marks to their text form at once, since the text is what the record keeps.
  UpdateEventItemToData();
}

void PlayerSeasons::ClearBoughtEventShop(int we) {
  std::vector<bool>& marks = Entry(m_WEV_BS, we);
  // Keeps the length, so the same offer numbers remain valid after clearing.
  marks.assign(marks.size(), false);
  UpdateEventItemToData();
}

void PlayerSeasons::InitEvent7Day() {
  // Turns the defaults of an untouched record, "0" and -1, into an empty date and 0. The lists
  // then get exactly 7 days and 4 final rewards; entries already there within those lengths keep
  // their values.
  if (event7day_sDateBegin == "0") event7day_sDateBegin.clear();
  if (event7day_check == -1) event7day_check = 0;
  event7day_rechargeDays.resize(7);
  event7day_isClaimedDays.resize(7, FlagText(false));
  event7day_isClaimedFinals.resize(4, FlagText(false));
}

void PlayerSeasons::SaveEvent7Day(const std::string& dateBegin, const std::vector<int>& rechargeDays,
                                  const std::vector<bool>& isClaimedDays, const std::vector<bool>& isClaimedFinals,
                                  int check) {
  event7day_sDateBegin = dateBegin;
  event7day_check = check;
  Store(event7day_rechargeDays, rechargeDays, [](int value) { return value; });
  Store(event7day_isClaimedDays, isClaimedDays, FlagText);
  Store(event7day_isClaimedFinals, isClaimedFinals, FlagText);
}

std::vector<bool> PlayerSeasons::Event7Day_GetClaimDays() const { return Flags(event7day_isClaimedDays); }
std::vector<bool> PlayerSeasons::Event7Day_GetClaimFinals() const { return Flags(event7day_isClaimedFinals); }

// Weeks begin on Sunday, and the year's first day is in week 1, in every country.
std::string PlayerSeasons::GetWeekOfYearString() {
  const DateTime now = DateTimeManager::Now();
  // Adding the weekday of the year's first day lines the count up with Sundays. If the year begins
  // on a Wednesday, day 4 gives (3 + 3) / 7 + 1 = 1 and day 5, a Sunday, gives 2.
  return std::to_string((now.DayOfYear() - 1 + DateTime(now.Year(), 1, 1).DayOfWeek()) / 7 + 1);
}

std::string PlayerSeasons::GetWeekMark() {
  const DateTime today = DateTimeManager::Now().Date();
  // Steps back to Sunday, 3 days from a Wednesday, and keeps the first 10 characters of the text.
  // This is the key of the weekly maps, so a change of its format would cut off totals already
  // saved.
  return today.AddDays(-today.DayOfWeek()).Text().substr(0, 10);
}

QuillorEventData PlayerSeasons::GetEventDataByID(int id) const {
  const auto found = std::ranges::find(m_EventData, id, &QuillorEventData::id);
  return found == m_EventData.end() ? QuillorEventData() : *found;
}

void PlayerSeasons::InitWeeklyEventItem() {
  constexpr size_t kOffers = 12;
  m_WEV.clear();
  // A total that can't be read becomes 0, but an event key that is not a number makes std::stoi
  // throw.
  for (const auto& [event, total] : wev)
    m_WEV[std::stoi(event)] = BigNumber::ParseFromCharacterFormat(total).value_or(0);
  // Makes sure event 1 exists, so that reading or spending its items does not throw on a new
  // record.
  m_WEV[1];

  m_WEV_BS.clear();
  for (const auto& [event, marks] : wev_bs) {
    std::istringstream all(marks);
    // The text "1,0,1" becomes bought, not bought, bought. Numbers other than 1 count as not
    // bought.
    for (std::string mark; std::getline(all, mark, ',');) m_WEV_BS[std::stoi(event)].push_back(std::stoi(mark) == 1);
  }
  // Event 1 gets exactly 12 marks: missing ones are added as not bought, and extra ones are cut
  // off.
  m_WEV_BS[1].resize(kOffers);

  const std::string week = GetWeekMark(); // earlier ones are over
  const auto total = [&week](const std::map<std::string, std::string>& totals, int start) {
    const auto found = totals.find(week);
    return BigNumber::ParseFromCharacterFormat(found == totals.end() ? "" : found->second).value_or(start);
  };
  // Assigning whole maps leaves this week as the sole entry, so the next UpdateEventItemToData
  // drops older weeks from the record too.
  m_WEV_ONCE = {{week, total(wev_once, 0)}};
  m_Tyu = {{week, total(devt, kSecondWeeklyTotalStart)}};
  const auto claimed = wev_once_status.find(week);
  m_WEV_ONCE_CLAIM_STATUS = {{week, claimed == wev_once_status.end() ? "False" : claimed->second}};
}

// The way back from InitWeeklyEventItem. The shop methods call it themselves, but adding or
// consuming items and claiming the reward do not, so it must run before such changes are saved.
// Run before InitWeeklyEventItem, it would replace the saved texts with empty maps.
void PlayerSeasons::UpdateEventItemToData() {
  const auto number = [](const BigNumber& total) { return total.ToString(); };
  wev = Texts(m_WEV, number);
  wev_once = Texts(m_WEV_ONCE, number);
  devt = Texts(m_Tyu, number);
  wev_once_status = m_WEV_ONCE_CLAIM_STATUS;
  wev_bs = Texts(m_WEV_BS, [](const std::vector<bool>& marks) {
    std::string text;
    // The comma goes before each mark except the first, which gives the form that
    // InitWeeklyEventItem splits.
    for (const bool isBought : marks) text += std::string(text.empty() ? "" : ",") + (isBought ? "1" : "0");
    return text;
  });
}
