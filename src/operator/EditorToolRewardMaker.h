#pragma once

#include <map>

#include "engine/Controls.h"
#include "online/FirebaseDBManager.h"
#include "online/UserProfile.h"

class RankingList;

// Turns the week's ranking of the alien mode into a gift code for each of its best players, which takes the place of
// all codes that there are. A player's code is his id and the week.
class EditorToolRewardMaker : public Component {
 public:
  bool isLoadJson = false; // the ranking comes from a file beside the saves, ranking.json
  FIELDS(Component, isLoadJson, m_List, CheckSelf, prefixField, m_TextState)
  HANDLERS(Component, StartCreateGiftCode)

  void Enabled() override;
  void LoadJson();
  void LoadData(const std::vector<AlienObjectRanking>* customList);
  void StartCreateGiftCode();

  static int CoinsOf(int rank); // 0 from rank 31 on
  // What the ranking earns; nothing when a player is on it twice or has no id.
  std::map<std::string, ItemGiftPackage> Gifts() const;

 private:
  std::string processKey(const std::string& id) const;

  Ref<RankingList> m_List;
  Ref<Toggle> CheckSelf; // one code, for the operator's own test account
  Ref<TextInput> prefixField;
  Ref<Text> m_TextState;
  std::vector<AlienObjectRanking> listPlayer;
};
