/*
 * Loads the alien mode's weekly ranking, from the server or a file, shows it and turns it into
 * gift codes. Enabled starts the loading, and both sources end in LoadData, which fills
 * listPlayer. StartCreateGiftCode later builds the codes from that list through Gifts and pushes
 * them all in one write, which replaces the codes that exist.
 */
#include "operator/EditorToolRewardMaker.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "online/QuillorDataController.h"
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"
#include "profile/PlayerSeasons.h"
#include "social/RankingBoard.h"

REGISTER(EditorToolRewardMaker)

namespace {

struct Tier {
  int lastRank, coins;
};
// In rising order of lastRank, because CoinsOf takes the first tier that reaches the rank: rank 4
// passes over 3 and gets the 1250 of tier 5. Ranks count from 1.
constexpr Tier kTiers[] = {{1, 5000}, {2, 3000}, {3, 2000}, {5, 1250}, {10, 1000}, {20, 750}, {30, 500}};

}

int EditorToolRewardMaker::CoinsOf(int rank) {
  const auto tier = std::ranges::find_if(kTiers, [rank](const Tier& each) { return rank <= each.lastRank; });
  return tier == std::end(kTiers) ? 0 : tier->coins;
}

void EditorToolRewardMaker::Enabled() {
  m_List->Await();
  if (isLoadJson) return LoadJson();
  const auto onRows = [self = Ref<EditorToolRewardMaker>(this)](const std::vector<AlienObjectRanking>* rows) {
    // The answer may come after the panel was closed or destroyed; then it is dropped.
    if (self && self->IsActive()) self->LoadData(rows);
  };
  const auto onFailed = [self = Ref<EditorToolRewardMaker>(this)] {
    if (self) self->LoadData(nullptr);
  };
  QuillorDataController::Instance()->LoadAlienRankingData(onRows, FlagManager::Instance()->GetMyCountryCode(),
                                                          onFailed);
}

void EditorToolRewardMaker::LoadJson() {
  Log::Info("Week = " + PlayerSeasons::GetWeekOfYearString());
  std::string text;
  Data file;
  RankJson ranking;
  const bool isRead =
      Files::Read(Files::Saves() + "/ranking.json", text) && Data::Parse(text, file) && FromData(file, ranking);
  // The pointer is to a local, which is enough because LoadData copies the list before it returns.
  LoadData(isRead ? &ranking.records : nullptr);
}

void EditorToolRewardMaker::LoadData(const std::vector<AlienObjectRanking>* customList) {
  // Ends the wait that Enabled began, whether there is a ranking or not.
  m_List->End();
  if (!customList) return m_TextState->Set("The ranking can't be had.");
  listPlayer = *customList;
  for (AlienObjectRanking& player : listPlayer)
    if (player.up.ccode.empty()) player.up.ccode = "unknown";
  m_List->Show<AlienRankingItem>(listPlayer);
  m_TextState->Set(listPlayer.empty() ? "Nobody is on this week's ranking."
                                      : "Their codes replace all that there are.");
}

// One's own account stands in for the winner's while the way to the prize is being tried.
std::string EditorToolRewardMaker::processKey(const std::string& id) const {
  const std::string tester = Settings::GetText("self_test_account", Server().PlayerID());
  // Despite its name, the prefix goes at the end: id "p7", week W and the field "b" give "p7,Wb".
  return (CheckSelf->IsOn ? tester : id) + "," + PlayerSeasons::GetWeekOfYearString() + prefixField->Value;
}

std::map<std::string, ItemGiftPackage> EditorToolRewardMaker::Gifts() const {
  std::map<std::string, ItemGiftPackage> gifts;
  for (int rank = 1; rank <= int(listPlayer.size()); ++rank) {
    const std::string& id = listPlayer[size_t(rank) - 1].id;
    // In a self test only the first place earns anything, so the map gets a single code.
    const int coins = CheckSelf->IsOn && rank > 1 ? 0 : CoinsOf(rank);
    // Lower ranks earn nothing either, so the loop can stop: of 40 players the first 30 get a
    // code, and the ids of the rest aren't looked at.
    if (coins == 0) break;
    const std::string key = processKey(id);
    ItemPackage prize(Item::ALIEN_COIN, coins);
    prize.itemCode = key;
    // All or nothing: one bad id, or a key that is already in the map, empties the whole result,
    // so that no partial set of prizes is written.
    if (!Files::IsPlainName(id) || id == "-1" || !gifts.emplace(key, ItemGiftPackage{{prize}}).second) return {};
  }
  return gifts;
}

void EditorToolRewardMaker::StartCreateGiftCode() {
  const auto gifts = Gifts();
  // This check must come before the push, as writing an empty map would replace the existing codes
  // with nothing.
  if (gifts.empty())
    return m_TextState->Set("Nothing is written: the ranking is empty, or has a player without an id.");
  // The number is captured now, since the list may have changed by the time the answer comes.
  const auto onWritten = [self = Ref<EditorToolRewardMaker>(this), count = gifts.size()](bool isWritten) {
    if (self)
      self->m_TextState->Set(isWritten ? std::to_string(count) + " codes are written."
                                       : "The server has not taken them.");
  };
  FirebaseManager::Instance()->GetDatabaseManager()->Push(ToData(gifts), FirebaseDBManager::GIFT_CAMPAIGN_DATA_PATH,
                                                          onWritten);
}
