#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/Ref.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerOffers.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerQuests.h"
#include "profile/PlayerTimers.h"
#include "profile/PlayerVip.h"
#include "profile/PlayerWallet.h"

class PlayerSeasons;

// Who the player is, and the version of the record.
struct SavedIdentity {
  static constexpr int m_CurrentVersion = 396;

  bool IsNewPlayer = false; // until the first level starts
  std::string PLAYER_INFO_PATH = "PI";
  std::string m_FacebookID = "-1", m_FacebookName, m_LinkedFacebook;
  bool IsSavedDataToCloud = false;
  bool IsOverride = false; // set on a cloud copy that must win the next synchronisation
  int version = 0;
  int ckV = 99;                                           // 99 until old VIP claims have been put right
  bool IsCheckFixBoughtLastUpdate = false, isClH = false; // one-time clean-ups that have run
  bool IsCheckLevelAC = false;                            // the achievement for levels has taken over earlier ones
  std::string m_SelfGameRanking;
  RECORD(IsNewPlayer, PLAYER_INFO_PATH, m_FacebookID, m_FacebookName, m_LinkedFacebook, IsSavedDataToCloud, IsOverride,
         version, ckV, IsCheckFixBoughtLastUpdate, IsCheckLevelAC, isClH, m_SelfGameRanking)
};

// Copies in the cloud are numbered by what the player owns and has reached: equal ones have the same number. The record
// knows those that it has grown from.
struct SavedCopies {
  std::vector<int64_t> grewFrom; // the latest last
  RECORD(grewFrom)

  void GrowFrom(int64_t copy);
  bool HasGrownFrom(int64_t copy) const { return std::ranges::count(grewFrom, copy) > 0; }
  int64_t GetLatestCopy() const { return grewFrom.empty() ? 0 : grewFrom.back(); } // 0 for those of early versions
};

// Joins the saved fields of its parts, in their order.
template <class... Parts>
struct JoinedRecord : Parts... {
  template <class Visitor>
  void VisitFields(Visitor& visitor) {
    (Parts::VisitFields(visitor), ...);
  }
};

// The one saved record of the player, which every system reads and changes: Profile() in game/Shortcuts.h. It is made
// of parts by subject. Each has a struct Saved…, whose fields are the keys of the save: their names and kinds never
// change, so the short ones say beside them what they hold. All other fields are rebuilt from them when a record is
// loaded or made. Here stands what concerns several parts at once.
// The seasons' part, which every season adds to, is held apart, so that a new field there rebuilds only who asks it.
class PlayerProfile
    : public Tracked,
      public JoinedRecord<SavedIdentity, PlayerWallet, PlayerMachines, PlayerDevices, PlayerProgress, PlayerDuels,
                          PlayerQuests, PlayerTimers, PlayerVip, PlayerOffers, SavedCopies> {
 public:
  PlayerProfile();
  ~PlayerProfile() override;

  PlayerSeasons& Seasons() const { return *m_Seasons; }

  std::string ToJsonString() const;
  // Null when the text is no record. The caller then runs LoadLocalProfile.
  static std::shared_ptr<PlayerProfile> FromJsonString(const std::string& text);

  // Sets up a new player, or a record that was just read: false when it can't be used.
  void CreateNewPlayer();
  bool LoadLocalProfile();
  void InitEventItem();
  void Update(); // each frame
  std::string GetUniqueID() const;

  int64_t GetCopyNumber() const; // for the cloud

  // Saving. With the cooldown checked, a save within 5 seconds of the last one is made when they are over. Without, it
  // is on disk before the frame ends, however many ask for it.
  void SaveDataToLocal(bool checkCooldown);
  void SaveCounters(); // for quest counts: like the forced save, but in battle within a second
  void PrepareDataToSave();
  void UpdateSaveCooldownTime();

  // The new day.
  void CheckDailyResetFeature();
  void ResetAllFeature();
  void ForceResetAllFeature();
  void CheckAlienMode();

  // The question whether adverts may track the player.
  bool IsGoodToShowAskingATT() const;
  void ActiveCooldownAskingATT() { m_ATTDelay = 1000; }
  void SetAskingATT(int result);

 private:
  friend class ProfileManager;

  void SetFirstValues();
  void SetFirstDates();
  void CheckLanguage();
  void Repair();
  void Rebuild(); // throws when the record can't be used
  void LoadDates();
  void LoadQuests();
  void LoadShop();
  void LoadSeason();
  void InitEvent7Day();
  void ResetDay();

  const std::unique_ptr<PlayerSeasons> m_Seasons;

  // Not saved.
  double m_SaveCooldownTime = 0, m_ATTDelay = 0;
  bool m_IsSaveOwed = false;          // the throttle held a save back
  bool m_IsNewerThanSettings = false; // the game ended before the settings were written
};

// The record that a part belongs to, for what it needs of the others.
template <class Part>
auto& Whole(Part* part) {
  using Record = std::conditional_t<std::is_const_v<Part>, const PlayerProfile, PlayerProfile>;
  return static_cast<Record&>(*part);
}
