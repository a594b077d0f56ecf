/*
 * Plays in rooms over the game's line to its server and keeps a local picture of the room: its
 * properties, its members and who is master. Connect leads from OFFLINE to CONNECTED, from where a
 * lobby or a room can be entered. Random, create and join all end in Enter, which fills the
 * picture from the server's answer; from then on Take changes it event by event. m_Moment marks
 * how far the picture has come, so that repeated events are skipped and Return can ask for the
 * missed ones.
 */
#include "engine/App.h"
#include "engine/Crypto.h"
#include "online/ports/LinkedPort.h"
#include "online/ports/OnServer.h"

namespace {

constexpr const char* kDefaultLobby = "default";

class RoomsOnServer : public LinkedPort<RoomsPort, RoomEvent> {
 public:
  using LinkedPort::LinkedPort;

  State GetState() const override { return m_State; }
  // Other ports use the line too, so its silence means nothing here while this port is offline.
  double Silence() const override { return m_State == State::OFFLINE ? 0 : m_Link->Silence(); }
  Data RoomProperties() const override { return m_Properties; }
  // m_Members keeps the last room's people until the next room is entered, so outside a room they
  // are hidden.
  std::vector<RoomMember> Members() const override {
    return m_State == State::IN_ROOM ? m_Members : std::vector<RoomMember>();
  }
  std::vector<ListedRoom> Rooms() const override { return m_Rooms; }

  // The server knows by his login who the player is. Games of different versions don't meet.
  void Connect(const std::string& version, const std::string&, std::function<void(const RoomEvent&)> on) override {
    // Goes before each room and lobby name: with version "1.4" the room "abc" is "1.4/abc" on the
    // server.
    m_Version = version + "/";
    m_On = std::move(on);
    Ask("leave", false, [this](const ServerAnswer& answer) { // none yet; it opens the line
      // A refusal is fine, since there may be no room to leave; only an unreachable server is a
      // failure.
      m_Guest->isOnline = answer.isReached;
      if (!answer.isReached) return Tell(RoomEvent::Kind::CONNECT_FAILED);
      // Connecting again doesn't take him out of a lobby or a room.
      if (m_State == State::OFFLINE) m_State = State::CONNECTED;
      Tell(RoomEvent::Kind::CONNECTED);
    });
  }

  void Disconnect() override {
    if (m_State == State::OFFLINE) return;
    // He may be on the way into a room that the server has already opened to him, so it is told in
    // both cases. True keeps his place.
    if (GiveUpEntering() || m_State == State::IN_ROOM) m_Link->Ask("leave", true);
    // Posted, because events never come inside the call. The port may be gone by then, and its
    // guest with it.
    PostToFrameLoop([self = std::weak_ptr(m_Guest)] {
      if (const auto guest = self.lock()) guest->onLost();
    });
    m_Guest->isOnline = false;
    m_State = State::OFFLINE;
  }

  void JoinLobby(const std::string& name) override {
    if (m_State == State::OFFLINE || m_State == State::IN_ROOM) return;
    Ask("lobby", m_Version + name, [this](const ServerAnswer& answer) {
      // He may have disconnected while the answer was on its way.
      if (!answer || m_State == State::OFFLINE) return;
      m_State = State::IN_LOBBY;
      TakeRooms(answer.value);
      Tell(RoomEvent::Kind::LOBBY_JOINED);
    });
  }

  void LeaveLobby() override {
    // The server isn't told; Take drops the lists that still come.
    if (m_State == State::IN_LOBBY) m_State = State::CONNECTED;
  }

  void JoinRandom(int maxPlayers, const Data& expected, const std::string& lobby) override {
    Enter("random", Data::Table{{"lobby", LobbyOf(lobby)}, {"max", maxPlayers}, {"properties", expected}},
          RoomEvent::Kind::RANDOM_JOIN_FAILED);
  }
  void Create(const RoomOptions& options) override {
    // Eight random bytes make a name of 16 hex digits, so that unnamed rooms don't clash.
    const std::string name = options.name.empty() ? Hex(SecureRandom(8)) : options.name;
    Enter("create",
          Data::Table{{"name", m_Version + name},
                      {"lobby", LobbyOf(options.lobby)},
                      {"max", options.maxPlayers},
                      {"keep", options.secondsToRejoin},
                      {"listed", int(options.isListed)},
                      {"shared", options.isShared},
                      {"shown", ToData(options.listedProperties)},
                      {"sums", ToData(options.sharedNumbers)},
                      {"watched", ToData(options.watchedProperties)},
                      {"properties", options.properties}},
          RoomEvent::Kind::CREATE_FAILED);
  }
  void Join(const std::string& name) override {
    Enter("join", Data::Table{{"name", m_Version + name}}, RoomEvent::Kind::JOIN_FAILED);
  }

  void Leave(bool keepsPlace) override {
    const bool isEntering = GiveUpEntering();
    if (isEntering && m_State != State::IN_ROOM) m_Link->Ask("leave", false); // what he may be in by then
    if (m_State != State::IN_ROOM) return;
    // Set before the answer, so that events of the old room are ignored from here on. ROOM_LEFT
    // itself waits for the server.
    m_State = State::CONNECTED;
    Ask("leave", keepsPlace, [this](const ServerAnswer&) { TellLeft(); });
  }

  void Remove(int member) override { AskInRoom("remove", member); }
  void SetOpen(bool isOpen) override { AskInRoom("open", isOpen); }
  void Send(int code, const Data& content, bool isToAll) override {
    AskInRoom("say", Data::List{isToAll, code, content});
  }
  void AddToRoom(const std::string& name, int64_t amount) override { AskInRoom("add", Data::List{name, amount}); }
  void SetRoomProperties(const Data& properties) override { AskInRoom("publish", Data::List{false, properties}); }

  // Only what has changed travels.
  void SetMyProperties(const Data& properties) override {
    // If he has a = 1 and b = 2 and gives a = 1 and b = 3, only b travels. What he doesn't mention
    // stays as it was.
    Data changed;
    for (const auto& [name, value] : properties.Rows())
      if (!m_Mine.Has(name) || m_Mine[name] != value) changed.Set(name, value);
    // Kept outside a room as well, where Publish sends nothing: Enter brings them all along.
    for (const auto& [name, value] : changed.Rows()) m_Mine.Set(name, value);
    if (changed.Count()) Publish(changed);
  }

 private:
  std::string LobbyOf(const std::string& name) const { return m_Version + (name.empty() ? kDefaultLobby : name); }

  void AskInRoom(const char* name, Data value) {
    if (m_State == State::IN_ROOM) m_Link->Ask(name, std::move(value));
  }
  void Publish(const Data& properties) {
    if (m_State != State::IN_ROOM) return;
    AskInRoom("publish", Data::List{true, properties});
    // His own entry is changed here, because Take ignores the server's event about it.
    if (RoomMember* me = Find(m_Number)) me->properties = m_Mine;
  }

  using LinkedPort::Tell;
  void Tell(RoomEvent::Kind kind, int member = 0) { Tell({.kind = kind, .member = member}); }
  // Who has left a room is where he was before it.
  void TellLeft() {
    Tell(RoomEvent::Kind::ROOM_LEFT);
    // Asked again after the first event, whose listener may have disconnected or changed the state
    // otherwise.
    if (m_State == State::CONNECTED) Tell(RoomEvent::Kind::CONNECTED);
  }

  void Enter(const char* how, Data wish, RoomEvent::Kind failure) {
    if (m_State == State::OFFLINE) return;
    wish.Set("mine", m_Mine); // nobody meets a nameless player
    // Remembers which properties went with the request, since he may change them before the answer
    // comes.
    AskToEnter(how, std::move(wish), [this, failure, told = m_Mine](const ServerAnswer& answer) {
      if (m_State == State::OFFLINE) return;
      if (!answer) return Tell(failure);
      const Data& room = answer.value;
      m_State = State::IN_ROOM;
      m_Room = room["room"].Text();
      m_Number = room["number"].Int();
      // The answer already holds all up to this moment, so Take skips events that aren't later.
      m_Moment = room["moment"].Whole();
      m_Properties = room["properties"];
      m_Members.clear();
      for (const Data& member : room["members"].Items())
        m_Members.push_back({member["number"].Int(), member["user"].Text(), member["number"].Int() == m_Number, false,
                             member["isActive"].Flag(), member["properties"]});
      std::ranges::sort(m_Members, {}, &RoomMember::number);
      // Needs the full list, in which everybody was entered as no master.
      SetMaster(room["master"].Int());
      // Makes up for changes on the way, which Publish couldn't send then. It works only now that
      // the state is IN_ROOM and his entry exists.
      if (m_Mine != told) Publish(m_Mine);
      Tell(RoomEvent::Kind::ROOM_JOINED);
    });
  }

  // After a broken line: what was missed comes as events.
  void Return() override {
    if (m_State != State::IN_ROOM) return;
    Ask("return", Data::List{m_Room, m_Moment}, [this](const ServerAnswer& answer) {
      // Only a refusal means that the room is lost. If the server wasn't reached, the room stays
      // as it is.
      if (!answer && answer.isReached) LoseRoom();
    });
  }
  void LoseRoom() {
    if (m_State != State::IN_ROOM) return;
    // Changed before TellLeft, which adds CONNECTED only in this state.
    m_State = State::CONNECTED;
    TellLeft();
  }
  // Comes from the link when the line is lost for good, and from the step that Disconnect posts.
  void End() override {
    m_State = State::OFFLINE;
    Tell(RoomEvent::Kind::DISCONNECTED);
  }

  RoomMember* Find(int number) {
    const auto member = std::ranges::find(m_Members, number, &RoomMember::number);
    return member == m_Members.end() ? nullptr : &*member;
  }
  void SetMaster(int number) {
    for (RoomMember& member : m_Members) member.isMaster = member.number == number;
  }
  // Cuts the version off again, so "1.4/abc" is listed as "abc". Each name has to begin with it,
  // as substr throws on a shorter one.
  void TakeRooms(const Data& rooms) {
    m_Rooms.clear();
    for (const Data& room : rooms.Items())
      m_Rooms.push_back({room["name"].Text().substr(m_Version.size()), room["players"].Int(), room["properties"]});
  }

  bool Take(int64_t moment, const Data& event) override {
    const std::string& kind = event[0].Text();
    if (kind == "rooms") {
      if (m_State != State::IN_LOBBY) return true;
      TakeRooms(event[1]);
      Tell(RoomEvent::Kind::ROOMS_CHANGED);
      return true;
    }
    const bool isOurs =
        kind == "joined" || kind == "left" || kind == "properties" || kind == "message" || kind == "gone";
    // With m_Moment at 40, an event of 40 is dropped and one of 41 taken. One of moment 0 has no
    // place in the order: it is always taken and leaves m_Moment at 40.
    if (!isOurs || m_State != State::IN_ROOM || (moment && moment <= m_Moment)) return isOurs;
    m_Moment = std::max(m_Moment, moment);
    const int number = event[1].Int();
    if (kind == "joined") {
      // Who comes back to a kept place is still in the list, and is only made active again.
      if (!Find(number)) m_Members.push_back({number, event[2].Text()});
      RoomMember& member = *Find(number);
      member.isActive = true;
      for (const auto& [name, value] : event[5].Rows()) member.properties.Set(name, value);
      SetMaster(event[4].Int());
      // Of himself he has heard by ROOM_JOINED.
      if (number != m_Number) Tell(RoomEvent::Kind::MEMBER_JOINED, number);
    } else if (kind == "gone" || (kind == "left" && number == m_Number && !event[2].Flag())) {
      LoseRoom();
    } else if (kind == "left") {
      RoomMember* member = Find(number);
      // A member who drops out with his place kept turns inactive and is reported once; when the
      // place is given up later, he is only removed.
      const bool wasHere = member && std::exchange(member->isActive, false); // else his place is given up by now
      SetMaster(event[3].Int());
      if (wasHere) Tell(RoomEvent::Kind::MEMBER_LEFT, number); // he can still be looked up
      // Looked for by number again, because the listener may have changed the list.
      if (!event[2].Flag()) std::erase_if(m_Members, [number](const auto& member) { return member.number == number; });
    } else if (kind == "properties") {
      RoomMember* member = Find(number);
      // Publish has already applied them, and an older change coming back would undo a newer one.
      if (number == m_Number) return true; // they are ours
      if (number && !member) return true;
      // Number 0 is the room itself.
      Data& properties = number ? member->properties : m_Properties;
      for (const auto& [name, value] : event[2].Rows()) properties.Set(name, value);
      Tell(RoomEvent::Kind::PROPERTIES_CHANGED, number);
    } else if (event[4].Flag() || number != m_Number) {
      // His own message gets here only when the event is flagged for it; those of others always
      // do.
      Tell({RoomEvent::Kind::MESSAGE, event[5].Int(), event[6], number, event[2].Flag(), event[3].Flag()});
    }
    return true;
  }

  State m_State = State::OFFLINE;
  std::string m_Version, m_Room;
  int m_Number = 0;
  int64_t m_Moment = 0; // of the last event
  // m_Mine belongs to the player and not to a room: it outlasts leaving and disconnecting.
  Data m_Properties, m_Mine;
  std::vector<RoomMember> m_Members;
  std::vector<ListedRoom> m_Rooms;
};

}

std::unique_ptr<RoomsPort> RoomsOver(std::shared_ptr<ServerLink> link) {
  return std::make_unique<RoomsOnServer>(std::move(link));
}
