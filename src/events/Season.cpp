/*
 * Holds the table of seasonal events and answers questions about it. A season is found by type,
 * currency, fight mode or calendar day, and each search returns the first row that fits. The
 * results point into the constant table, so they stay valid and can be compared by address.
 * Unlocking and doubling are kept as member function pointers, which are called on the current
 * tutorials and profile.
 */
#include "events/Season.h"

#include "data/Item.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

namespace {

// Fields left out take their defaults: a smallChance of -1 lies below the lowest roll, so small
// enemies leave nothing. Chances include their own number, so 5 wins with the rolls 0 to 5, six in
// a hundred. Halloween's campaign chance falls with each world behind: two behind give 10 - 6 = 4,
// four give -2 and thus nothing. Christmas grows with the level instead: level 30 gives 16, and
// from level 75 it stays at 25.
constexpr Season kSeasons[] = {
    {.word = "halloween",
     .type = GAME_EVENT_TYPE::HALLOWEEN,
     .item = Item::EVENT_HALLOWEEN,
     .pickup = "HalloweenEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockHalloweenEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 5,
     .campaignChance = [](int, int worldsBehind) { return 10 - 3 * std::max(worldsBehind, 0); },
     .isSingle = true,
     .name = 1370,
     .description = 1371,
     .hub = UIID::POPUP_HALLOWEEN_EVENT,
     .fights = PlayMode::PM_EVENT_HALLOWEEN,
     .decor = "item_29",
     .sky = "BG7",
     .from = 1015,
     .until = 1105},
    {.word = "christmas",
     .type = GAME_EVENT_TYPE::CHRISMAS,
     .item = Item::EVENT_XMAS,
     .pickup = "ChristmasEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockChristmasEvent,
     .isDoubled = &PlayerProfile::IsDoubleChristmasEventItem,
     .smallChance = 2,
     .endlessChance = 10,
     .campaignChance = [](int level, int) { return std::min(10 + level / 5, 25); },
     .name = 1372,
     .description = 1373,
     .hub = UIID::POPUP_EVENT_CHRISMAS,
     .fights = PlayMode::PM_BOSS_EVENT_CHRISTMAS,
     .decor = "snowflake",
     .sky = "BG8",
     .from = 1201,
     .until = 108},
    {.word = "lostring",
     .type = GAME_EVENT_TYPE::LOST_RING,
     .item = Item::EVENT_LOSTRING,
     .pickup = "LostRingEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockChristmasEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 7,
     .campaignChance = [](int level, int) { return std::min(7 + level / 5, 20); },
     .name = 1374,
     .description = 1375,
     .hub = UIID::POPUP_EVENT_LOST_RING_SHOP,
     .fights = PlayMode::PM_EVENT_LOST_RING,
     .decor = "item_38",
     .sky = "BG26",
     .from = 301,
     .until = 401},
    {.word = "darkrise",
     .type = GAME_EVENT_TYPE::DARK_RISE,
     .item = Item::EVENT_DARK_METAL,
     .pickup = "LostRingEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockDarkRiseEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 10,
     .campaignChance = [](int level, int) { return std::min(10 + level / 5, 25); },
     .name = 1376,
     .description = 1377,
     .hub = UIID::POPUP_WEEKLY_EVENT,
     .fights = PlayMode::PM_EVENT_DARK_RISE,
     .decor = "item_43",
     .sky = "BG10",
     .from = 701,
     .until = 801}};

// Searches the rows by the member that is passed in. The end of the array means no match and
// becomes null, so callers never get a pointer past the table.
template <class T>
const Season* Find(T value, T Season::*field) {
  const auto season = std::ranges::find(kSeasons, value, field);
  return season == std::end(kSeasons) ? nullptr : season;
}

}

bool Season::IsUnlocked() const { return (Tutorials().*isUnlocked)(); }
void Season::OpenHub() const { OpenPopup(hub); }
bool Season::IsDoubled() const { return (Profile().*isDoubled)(); }

std::span<const Season> Seasons() { return kSeasons; }
const Season* SeasonOf(GAME_EVENT_TYPE type) { return Find(type, &Season::type); }
const Season* SeasonOf(Item currency) { return Find(currency, &Season::item); }
const Season* SeasonOf(PlayMode fights) { return Find(fights, &Season::fights); }

// The first day belongs to the season and the until day does not: Halloween's last full day is 4
// November. With no match the season is null and the date is a default one.
std::pair<const Season*, DateTime> SeasonAt(DateTime now) {
  const int today = now.Month() * 100 + now.Day();
  for (const Season& season : kSeasons) {
    // A season whose end number is smaller than its start runs over New Year. For Christmas, 5
    // January is 105: not yet 1201 but below 108, so it runs. On 10 January, 110 fits neither part
    // and the row is skipped.
    const bool isOverNewYear = season.until < season.from, hasBegun = today >= season.from;
    if (isOverNewYear ? !hasBegun && today >= season.until : !hasBegun || today >= season.until) continue;
    // The end falls in the next year only while the old one still lasts: from 20 December it is 8
    // January of the following year, from 5 January it is 8 January of the same year.
    return {&season, DateTime(now.Year() + (isOverNewYear && hasBegun), season.until / 100, season.until % 100)};
  }
  return {};
}
