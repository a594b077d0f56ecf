/*
 * Fills the rows of leaderboards and opens a player's card from them. Each kind's Setup hands
 * place, id, name, country and profile to the shared Show, and then writes its own figures. Show
 * also keeps the player's data in the row, and ShowProfile works from that on a tap.
 */
#include "social/RankingRows.h"

#include "core/Format.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/FlagManager.h"
#include "social/PopupProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

REGISTER(RankingRow)
REGISTER(GameRankingPlayerItem)
REGISTER(RankingPlayerItem)
REGISTER(ArenaRankingItem)
REGISTER(AlienRankingItem)
REGISTER(BossRankingPlayerItem)
REGISTER(EventKillEnemyRankingPlayerItem)

namespace {

constexpr int kFirstPlaceText = 2050; // "1ST" to "4TH"; only English says it that way

std::string Grouped(int64_t number) { // 1,234,567
  std::string text = std::to_string(number);
  const int first = number < 0 ? 1 : 0;
  // The position is signed because it runs below zero: for 1234567 it is 4, 1 and then -2. A minus
  // isn't followed by a comma: -123456 gets one at 4 and stops at 1.
  for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(size_t(at), ",");
  return text;
}

}

void RankingRow::Show(const std::string& rank, const std::string& id, const std::string& name,
                      const std::string& country, const UserProfile& up) {
  // An index from 0, where 3 stands for all other ranks, "..." included. Rank "7" thus takes text
  // 2053 and puts the 7 into it.
  const size_t place = rank == "1" ? 0 : rank == "2" ? 1 : rank == "3" ? 2 : 3;
  m_HasCard = rank != "...";
  RankNo->Set(m_HasCard ? Format(GameText(kFirstPlaceText + int(place)), rank) : "–");
  m_Name = OneLine(name);
  PlayerName->Set(m_Name);
  Flag->SetPicture(FlagManager::Instance()->GetCountryFlag(country));
  if (place < backgrounds.size()) Background->SetPicture(backgrounds[place]);
  // There are icons for three places only, so place 3 shares the last one and is told apart by its
  // tint. The first three get the default tint back, as a row such as the player's own can be set
  // up again with another rank.
  if (const size_t icon = std::min<size_t>(place, 2); icon < iconRankBackgrounds.size())
    IconRankBackground->SetPicture(iconRankBackgrounds[icon]);
  IconRankBackground->Tint = place < 3 ? Color{} : m_OtherTint;
  m_ID = id, m_Country = country, m_Profile = up;
  Hub().GetProfilePictureById(id, FBAvatar);
}

void RankingRow::ShowProfile() {
  auto* card = GUIManager::Instance()->Get<PopupProfile>(UIID::POPUP_PROFILE);
  // A row without a known country opens no card either.
  if (!card || !m_HasCard || m_Country.empty() || m_Country == "unknown") return;
  // The card gets the picture that the row shows at the moment of the tap.
  card->ShowPlayer(m_Profile, m_Name, m_ID, m_Country, FBAvatar->Source);
  GUIManager::Instance()->ShowUIPopup(card, false);
}

void GameRankingPlayerItem::Setup(const std::string& rank, const Record& record) {
  Show(rank, record);
  Level->Set(std::to_string(record.up.lv));
  StarCollected->Set(Grouped(record.up.star));
  BestEndlessArchived->Set(Grouped(record.up.med));
}

void RankingPlayerItem::Setup(const std::string& rank, const Record& record) {
  Show(rank, record);
  RankIcon->SetPicture(PhotonPlayerExtension::Emblem(record.rIcon));
  WinRate->Set(GameText(314) + " " + std::to_string(record.wRate) + " %");
  PvPPoint->Set(Grouped(record.pPoint));
}

void ArenaRankingItem::Setup(const std::string& rank, const Record& record) {
  Show(rank, record);
  DamageDealed->Set(Grouped(record.win));
  m_TextLose->Set(std::to_string(record.lose));
}

void AlienRankingItem::Setup(const std::string& rank, const Record& record) {
  Show(rank, record);
  AlienStarText->Set(std::to_string(record.alienStar));
  AlienCoinText->Set(std::to_string(record.alienCoin));
}

void BossRankingPlayerItem::Setup(const std::string& rank, const Record& record) {
  Show(rank, record);
  DamageDealed->Set(Grouped(record.damage));
}

void EventKillEnemyRankingPlayerItem::Setup(const std::string& rank, const Record& record) {
  // These records carry a name and country of their own, which are used in place of those in the
  // profile.
  Show(rank, record.id, record.pName, record.cCode, record.up);
  DamageDealed->Set(Grouped(record.point));
}
