/*
 * Reads a saved copy of the database and either writes it to the log or sends its player records
 * back to the server. Restore turns the records into profiles, and Upload sends them one after
 * another as a routine with pauses between.
 */
#include "operator/EditorToolRestoreServer.h"

#include <sstream>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerProfile.h"

REGISTER(EditorToolRestoreServer)

namespace {

constexpr double kPause = 0.5; // the players' own requests go on meanwhile

std::string PathOfCopy() { return Files::Saves() + "/database.json"; }

}

bool EditorToolRestoreServer::Load() {
  std::string text, line;
  if (!Files::Read(PathOfCopy(), text)) {
    m_TextState->Set("There is no file " + PathOfCopy());
    Log::Error("There is no file " + PathOfCopy());
    return false;
  }
  std::istringstream lines(text);
  int count = 0;
  for (; std::getline(lines, line); ++count) Log::Info(line);
  m_TextState->Set(std::to_string(count) + " lines are in the log.");
  return true;
}

void EditorToolRestoreServer::Restore() {
  std::string text;
  Data copy;
  std::vector<std::shared_ptr<PlayerProfile>> players;
  // Load serves as the report here: it says that the file is missing, or puts the text that
  // couldn't be parsed into the log.
  if (!Files::Read(PathOfCopy(), text) || !Data::Parse(text, copy)) return void(Load());
  for (const auto& [id, record] : copy["UserProfile"].Rows())
    if (auto player = PlayerProfile::FromJsonString(record.Write())) players.push_back(std::move(player));
  SaveMultiplePlayerProfile(std::move(players));
}

void EditorToolRestoreServer::SaveMultiplePlayerProfile(std::vector<std::shared_ptr<PlayerProfile>> players) {
  // A second press starts the upload over instead of running two at once.
  StopRoutines();
  Start(Upload(std::move(players)));
}

// The list is taken by value, so that the routine owns it across its pauses; a reference could
// outlive the caller's list.
Routine EditorToolRestoreServer::Upload(std::vector<std::shared_ptr<PlayerProfile>> players) {
  const auto onSaved = [](const QuillorResponse* reply) {
    if (reply) Log::Info("Multiple save :" + std::to_string(reply->status));
  };
  for (size_t i = 0; i < players.size(); ++i) {
    // Counts the players before this one: the first of three shows 0/3.
    m_TextState->Set("total progress : " + std::to_string(i) + "/" + std::to_string(players.size()));
    // A save that returns false is followed by the next player without a pause.
    if (QuillorDataController::Instance()->SavePlayerProfile(*players[i], onSaved)) co_await RealSeconds(kPause);
  }
}
