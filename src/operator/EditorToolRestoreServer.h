#pragma once

#include <memory>

#include "engine/Controls.h"

class PlayerProfile;

// Reads a copy of the database, database.json beside the operator's saves, and puts the players' records that it holds
// back onto the server.
class EditorToolRestoreServer : public Component {
 public:
  FIELDS(Component, m_TextState)
  HANDLERS(Component, Load, Restore)
  bool Load(); // writes the copy to the log, line by line
  void Restore();
  void SaveMultiplePlayerProfile(std::vector<std::shared_ptr<PlayerProfile>> players);

 private:
  Routine Upload(std::vector<std::shared_ptr<PlayerProfile>> players);
  Ref<Text> m_TextState;
};
