#include "events/Season.h"

#include "data/Item.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/TutorialManager.h"

namespace {

constexpr Season kSeasons[] = {
    {.type = GAME_EVENT_TYPE::HALLOWEEN,
     .item = Item::EVENT_HALLOWEEN,
     .pickup = "HalloweenEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockHalloweenEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 5,
     .campaignChance = [](int, int worldsBehind) { return 10 - 3 * std::max(worldsBehind, 0); },
     .isSingle = true},
    {.type = GAME_EVENT_TYPE::CHRISMAS,
     .item = Item::EVENT_XMAS,
     .pickup = "ChristmasEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockChristmasEvent,
     .isDoubled = &PlayerProfile::IsDoubleChristmasEventItem,
     .smallChance = 2,
     .endlessChance = 10,
     .campaignChance = [](int level, int) { return std::min(10 + level / 5, 25); }},
    {.type = GAME_EVENT_TYPE::LOST_RING,
     .item = Item::EVENT_LOSTRING,
     .pickup = "LostRingEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockChristmasEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 7,
     .campaignChance = [](int level, int) { return std::min(7 + level / 5, 20); }},
    {.type = GAME_EVENT_TYPE::DARK_RISE,
     .item = Item::EVENT_DARK_METAL,
     .pickup = "LostRingEventItem",
     .isUnlocked = &TutorialManager::IsGoodToUnlockDarkRiseEvent,
     .isDoubled = &PlayerProfile::IsHasDoubleGoldEver,
     .endlessChance = 10,
     .campaignChance = [](int level, int) { return std::min(10 + level / 5, 25); }}};

template <class T>
const Season* Find(T value, T Season::*field) {
  const auto season = std::ranges::find(kSeasons, value, field);
  return season == std::end(kSeasons) ? nullptr : season;
}

}

bool Season::IsUnlocked() const { return (Tutorials().*isUnlocked)(); }
bool Season::IsDoubled() const { return (Profile().*isDoubled)(); }

const Season* SeasonOf(GAME_EVENT_TYPE type) { return Find(type, &Season::type); }
const Season* SeasonOf(Item currency) { return Find(currency, &Season::item); }
