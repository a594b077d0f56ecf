/*
 * Gives each leaderboard its source, its order and the player's own entry. A Request passes on the
 * base's Taker and Failed for the list that was asked for, so that an answer stays tied to that
 * list. Arrange changes the records in place, by sorting or by dropping some. The player himself
 * is shown by ShowOwn, or through the record that Unlisted makes.
 */
#include "social/Leaderboards.h"

#include <cmath>

#include "core/Format.h"
#include "engine/Register.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerDuels.h"
#include "profile/ProfileManager.h"
#include "ui/base/Widgets.h"

REGISTER(PopupGameRankingBoard)
REGISTER(PopupRankingBoard)
REGISTER(PopupArenaRank)
REGISTER(PopupAlienRank)
REGISTER(PopupBossRank)
REGISTER(PopupEventKillEnemy)

namespace {

// An id of four characters is dropped, one of five stays.
constexpr size_t kShortestID = 5;

QuillorDataController& Backend() { return *QuillorDataController::Instance(); }
const std::string& Country() { return FlagManager::Instance()->GetMyCountryCode(); }

}

void PopupGameRankingBoard::Request(int list) {
  Backend().LoadGameRankingData(Taker(list), Country(), list == WORLD, Failed(list));
}

void PopupGameRankingBoard::Arrange(std::vector<Record>& records, int list) {
  // Drops records with too short an id or with game text 362 for a name. The national list also
  // loses players of other countries, whatever the backend sent.
  std::erase_if(records, [list](const Record& record) {
    return record.id.size() < kShortestID || record.up.pName == GameText(362) ||
           (list == NATION && record.up.ccode != Country());
  });
}

void PopupGameRankingBoard::ShowOwn() {
  if (auto* own = m_SelfRank->As<GameRankingPlayerItem>()) own->Setup("...", {OwnID(), OwnProfile()});
  // A place of 0 means none is known, and the dots stay.
  if (OwnPlace()) m_SelfRank->SetPlace(std::to_string(OwnPlace()));
}

void PopupRankingBoard::Request(int list) {
  // The world list is asked for with "gl" where a country code would stand.
  Backend().LoadPVPRankingData(Taker(list), list == WORLD ? "gl" : Country(), Failed(list));
}

void PopupRankingBoard::ShowOwn() {
  const PlayerDuels& profile = MyDuels();
  const PhotonPlayerData& own = *ProfileManager::Instance()->playerData;
  PvPNameText->Set(ProfileManager::Instance()->GetPlayerName());
  PvPWinrateText->Set(GameText(314) + " " + std::to_string(own.win_rate) + "%");
  PvPPointText->Set(GameText(319) + " " + std::to_string(own.pvp_point));
  // Levels count from 1 and emblems from 0: level 1 takes emblem 0.
  IconRank->SetPicture(PhotonPlayerExtension::Emblem(own.pvp_level - 1));
  m_TextRankName->Set(GameText(248) + " " + std::to_string(own.pvp_level));
  m_RankProgressBar->SetTextProgress(profile.GetProgressRankString());
  m_RankProgressBar->SetProgress(profile.GetProgressRank());
  PvPTopRankText->Set(Standing());
}

// Without a place it tells the share of the player's points in the sum of his and the best
// player's, to two decimals: 100 against 200 is 100 / 300, or 33.33%. When both have 0 there is
// nothing to divide by, and another text is shown.
std::string PopupRankingBoard::Standing() const {
  if (OwnPlace()) return GameText(366) + " " + std::to_string(OwnPlace());
  const float own = float(ProfileManager::Instance()->playerData->pvp_point);
  const float all = own + float(m_FirstPoints[size_t(m_Shown)]);
  if (all == 0) return GameText(367);
  const double share = std::nearbyint(double(own / all * 100) * 100) / 100;
  return GameText(312) + " " + TextOf(share) + "% " + GameText(365);
}

void PopupArenaRank::Request(int list) { Backend().LoadArenaRankingData(Taker(list), Country(), Failed(list)); }
void PopupArenaRank::Arrange(std::vector<Record>& records, int) {
  // More wins come first, and among equals fewer losses: 10 and 2 stands above 10 and 5.
  Sort(records, [](const Record& a, const Record& b) { return a.win != b.win ? a.win > b.win : a.lose < b.lose; });
}

void PopupAlienRank::Request(int list) { Backend().LoadAlienRankingData(Taker(list), Country(), Failed(list)); }
AlienObjectRanking PopupAlienRank::Unlisted() const {
  // The scores come from the player's stored record; the profile in it is replaced by the present
  // one.
  Record own = GetJsonAlienObjectRanking();
  own.up = OwnProfile();
  return own;
}

void PopupBossRank::Request(int list) {
  FirebaseManager::Instance()->GetDatabaseManager()->GetFromFirebase<Record>(Taker(list), DataType::BOSS_RANK,
                                                                             Failed(list));
}
void PopupBossRank::Arrange(std::vector<Record>& records, int) {
  Sort(records, [](const Record& a, const Record& b) { return a.damage > b.damage; });
}

BossEventDamageRanking PopupBossRank::Unlisted() const {
  Record own = GetJsonBossEventDamageRanking();
  own.up = OwnProfile();
  return own;
}

void PopupEventKillEnemy::Arrange(std::vector<Record>& records, int) {
  Sort(records, [](const Record& a, const Record& b) { return a.point > b.point; });
}
EventKillJson PopupEventKillEnemy::Unlisted() const {
  const UserProfile own = OwnProfile();
  // Name and country are given by themselves and again inside the whole profile.
  return {OwnID(), own.pName, 0, own.ccode, own};
}
