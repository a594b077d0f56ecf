/*
 * Runs the duel and arena lobby as a state machine: Show sets the state and the parts of the page
 * that go with it, while room events, clicks and two clocks move it on. A chosen stake passes
 * CanPay, then Search puts the page into SEARCHING before a room is asked for, since OnJoined
 * drops a room that arrives in a lower state. A full room leads to FOUND, the master's START_GAME
 * message starts PreStartPvP, and StartPvP takes the stake and launches the match. Leave is the
 * common way back from a search, and OnNotFull returns to searching within the same room. A wish
 * kept outside the page lets Enter ask for a match before the lobby exists or is connected.
 */
#include "multiplayer/PhotonGUIManager.h"

#include "core/BigNumber.h"
#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/ArenaManager.h"
#include "multiplayer/PhotonArenaGUIManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "multiplayer/RadarController.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/menus/UISelectPlayModeController.h"
#include "ui/play/PopupMapDetails.h"

REGISTER(PhotonPlayerUI)
REGISTER(UIPvPSelectButton)
REGISTER(PhotonGUIManager)

namespace {

using State = PhotonGUIManager::State;

// All in seconds. kForSign limits the wait in FOUND for the master's message; kBeforeCountdown is
// the pause between that message and the first number.
constexpr double kReconnect = 5, findOpponentTimeout = 60, kForSign = 10, kBeforeCountdown = 2, kCountdown = 3;
constexpr int kArenaPrice = 150;
constexpr int basePointWin = 20, basePointLose = 15;
constexpr int kHighestLevel = 15; // whatever a peer claims

// What the lobby shows in each of its states.
enum Part {
  // Each part is one bit, and its position is the index of the object in the parts array of Show:
  // CARD is 8, bit 3, so it switches parts[3]. A new part needs its bit and its array entry in the
  // same place.
  CONNECTING = 1,
  PROFILE = 2,
  CHOICE = 4,
  CARD = 8,
  ENTRY = 16,
  PAY = 32,
  READY = 64,
  SEARCH = 128,
  LEAVE = 256,
  VERSUS = 512,
  PROFIT = 1024,
  COUNTDOWN = 2048
};
// One row for each State, in the order of the enum. LEAVE stands only in the row of SEARCHING, so
// the button is gone once the opponents are found.
constexpr int kLooks[int(State::END)] = {
    CONNECTING,     PROFILE | CHOICE,         PROFILE | CARD | ENTRY,     PROFILE | CARD | PAY, PROFILE | CARD | READY,
    SEARCH | LEAVE, SEARCH | VERSUS | PROFIT, SEARCH | PROFIT | COUNTDOWN};

// Three stakes in gold and one in gems, by the levels passed.
struct StakeRow {
  int upToLevel;
  std::array<int, 3> gold;
  int gems;
};
// The rows must ascend by upToLevel, because StakesFor takes the first that fits: 20 levels passed
// give the first row, 21 the second. The last row fits any int, so the search can't run off the
// end.
constexpr StakeRow kStakes[] = {{20, {5000, 7500, 10000}, 100},
                                {40, {10000, 15000, 20000}, 120},
                                {50, {15000, 22500, 30000}, 150},
                                {60, {20000, 30000, 40000}, 190},
                                {70, {25000, 37500, 50000}, 240},
                                {80, {30000, 45000, 60000}, 300},
                                {100, {50000, 75000, 100000}, 350},
                                {110, {100000, 150000, 200000}, 400},
                                {INT32_MAX, {150000, 200000, 300000}, 500}};

// It lives outside the component so that a wish made before the menu is loaded is still there when
// the lobby opens. TakeWish clears it.
RoomMode g_Wish = RoomMode::NONE;

// The local player is counted too, so the number can be compared with maxPlayerr directly.
int Present() { return int(PhotonNetworkManager::ActiveMembers().size()); }

Picture IconOf(BettingMode mode) {
  return SpriteManager::GetItemSprite(mode == BettingMode::GOLD ? Item::GOLD : Item::GEM);
}

}

// The texts are overwritten for an empty seat as well; otherwise the name of a player who has left
// would stay. Only a real player gets past the return to the pictures.
void PhotonPlayerUI::Show(const PhotonPlayerData* player) {
  m_RankIcon->SetActive(player);
  m_Flag->SetActive(player);
  m_PhotonUserName->Set(player ? player->pvp_name : "…");
  m_WinRate->Set(player ? std::to_string(player->win_rate) + "% " + GameText(314) : "");
  if (!player) return;
  m_RankIcon->SetPicture(PhotonPlayerExtension::Emblem(player->rank_icon_id));
  m_Flag->SetPicture(FlagManager::Instance()->GetCountryFlag(player->countryCode));
}

void UIPvPSelectButton::Setup(const PVPModeConfig& stake, std::function<void()> onClick) {
  m_Icon->SetPicture(IconOf(stake.bettingMode));
  m_Price->Set(BigNumber(stake.bettingAmount).ToString2());
  Button* button = Get<Button>();
  button->IsInteractable = stake.isActive;
  // LoadPvpInfo sets up the same buttons again and again. Without clearing, one click would run
  // the handlers of every earlier setup.
  button->ClearListeners();
  button->AddListener(std::move(onClick));
}

// For 45 levels passed the row up to 50 is taken: 15000, 22500 and 30000 in gold, then 150 in gems
// as the fourth stake.
std::vector<PVPModeConfig> PhotonGUIManager::StakesFor(int levelsPassed) {
  const StakeRow& row = *std::ranges::find_if(
      kStakes, [levelsPassed](int last) { return levelsPassed <= last; }, &StakeRow::upToLevel);
  std::vector<PVPModeConfig> stakes(4);
  for (int i = 0; i < 4; ++i) {
    stakes[size_t(i)].bettingMode = i < 3 ? BettingMode::GOLD : BettingMode::DIAMOND;
    stakes[size_t(i)].bettingAmount = i < 3 ? row.gold[size_t(i)] : row.gems;
    stakes[size_t(i)].isActive = true;
  }
  return stakes;
}

// Finds the first bound above the player's combat power and returns it as the name of his group.
// With the built-in list, 12000 gives "40000"; exactly 10000 also gives "40000", as the comparison
// is strict; 100000 and more give "OverPower". The bounds have to ascend, since the first match
// ends the loop.
std::string PhotonGUIManager::CombatPowerBucket() {
  std::string ranges = "4000,10000,40000,100000";
  if (FirebaseManager::Instance()->IsFirebaseReady())
    ranges = FirebaseManager::Instance()->GetConfigValue("pvpOpponentRange").Text();
  std::string bucket = "OverPower", told = bucket;
  for (size_t start = 0; start < ranges.size();) {
    // Behind the last comma find returns npos, which min turns into the length. start then becomes
    // length + 1 and ends the loop.
    const size_t end = std::min(ranges.find(',', start), ranges.size());
    const std::string part = ranges.substr(start, end - start);
    const int bound = std::atoi(part.c_str());
    if (Profile().GetCombatPower() < BigNumber(bound)) {
      // The group is the text just as it stands in the list, while the analytics get the parsed
      // number. Two spellings of one bound would therefore be two groups.
      bucket = part;
      told = std::to_string(bound);
      break;
    }
    start = end + 1;
  }
  if (Profile().GetCurrentPlayMode() == PlayMode::PM_PVP) AnalyticsManager::LogOpponentRange(told);
  return bucket;
}

// These listeners stay while the page is hidden, which is why OnRoomEvent first asks whether it is
// active.
void PhotonGUIManager::Created() {
  Network().Happened.Listen(this, &PhotonGUIManager::OnRoomEvent);
  EventManager::StartListening("UpdateText", this, &PhotonGUIManager::LoadPvpInfo);
}

// Starts the lobby afresh: a room still held is given up, the profile is read again, and the page
// goes to the choice or to connecting. The error popup calls it too when it is closed, so it has
// to bear being repeated.
void PhotonGUIManager::Enabled() {
  if (Network().IsInRoom()) Network().Disconnect();
  LoadPvpInfo();
  m_Info->SetActive(!IsArenaMode && Settings::GetInt("OpenedPanelPVPInfo") == 0); // at the first visit
  // With a connection already there the page needn't wait for a CONNECTED event, so the two steps
  // that OnRoomEvent takes on that event are taken here.
  if (Network().isConnected()) {
    SwitchMode();
    return TakeWish();
  }
  m_TextConnecting->Set(GameText(329));
  Show(State::CONNECTING);
  Network().ConnectUsingSettings();
}

// Whoever looks at another page doesn't wait for an opponent any more.
void PhotonGUIManager::Disabled() {
  m_Starting = {};
  // StartPvP ends without taking the stake when it finds isGameRequestStarted false, so clearing
  // it also calls off a start that was about to happen.
  isFindingOpponent = isGameRequestStarted = false;
  if (GUIManager* screens = GUIManager::Instance()) screens->HoldBackkey(false);
}

// Bit i of the state's row switches parts[i]. FOUND is 128 + 512 + 1024 = 1664, so bits 7, 9 and
// 10 show the search panel, the versus panel and the profit, and everything else is hidden.
void PhotonGUIManager::Show(State state) {
  m_State = state;
  const Ref<Object> card(m_ArenaCard->GetObject());
  const Ref<Object>* parts[] = {&m_Connecting, &m_Profile, &m_Choice,      &card,     &m_ArenaEntry, &m_ArenaPay,
                                &m_ArenaReady, &m_Search,  &m_ButtonLeave, &m_Versus, &m_Profit,     &m_Countdown};
  for (size_t i = 0; i < std::size(parts); ++i) (*parts[i])->SetActive(kLooks[int(state)] >> i & 1);
  // Both hints stay until their button has been used once; the settings remember it.
  m_BetNotice->SetActive(Settings::GetInt("SelectBetButtonClicked") != 1);
  m_FindNotice->SetActive(Settings::GetInt("FindGamButtonClicked") != 1);
  // From SEARCHING on the back key is held here, and EachFrame handles Escape itself, though only
  // while searching. In FOUND and COUNTDOWN the key doesn't leave the room.
  GUIManager::Instance()->HoldBackkey(state >= State::SEARCHING);
}

// There may be no network. It says so and tries again, and the other pages can be reached meanwhile.
void PhotonGUIManager::WaitForConnection() {
  m_TextConnecting->Set(GameText(368));
  After(kReconnect, [this] {
    // Within the five seconds the page may have been closed or connected, so both are checked
    // again. A further failure comes back as CONNECT_FAILED and sets the next attempt.
    if (IsActive() && m_State == State::CONNECTING) Network().ConnectUsingSettings();
  });
}

void PhotonGUIManager::SwitchMode() {
  // A search that holds a room isn't disturbed by a change of mode. Leave has to lower m_State
  // before it calls this, or the page would stay in the search.
  if (m_State >= State::SEARCHING && Network().IsInRoom()) return;
  if (!Network().isConnected()) return Show(State::CONNECTING);
  if (!IsArenaMode) return Show(State::CHOOSING);
  Show(ArenaManager::CurrentMatch().isRegistered ? State::ARENA_READY : State::ARENA_ENTRY);
  m_ArenaCard->LoadData();
}

// Runs at each opening, at "UpdateText" and after a room is left, so it replaces what is shown and
// adds nothing up.
void PhotonGUIManager::LoadPvpInfo() {
  ProfileManager::Instance()->InitialPhotonData();
  const PlayerProfile& profile = Profile();
  const PhotonPlayerData& own = Own();
  m_TextName->Set(own.pvp_name);
  m_ButtonRename->SetActive(Settings::GetInt("CreatePvPName") <= 1);
  m_TextWinRate->Set(GameText(314) + " " + std::to_string(own.win_rate) + "%");
  m_TextPoints->Set(GameText(319) + " " + profile.GetProgressRankString());
  m_TextRank->Set(GameText(255) + " " + std::to_string(profile.m_pvp_level));
  // Levels count from one and emblems from zero: level 1 shows emblem 0.
  m_RankIcon->SetPicture(PhotonPlayerExtension::Emblem(profile.m_pvp_level - 1));
  m_RankBar->Fill = profile.GetProgressRank();
  const std::vector<PVPModeConfig> stakes = StakesFor(profile.m_IndexLevelPass);
  // The smaller size guards against a page with fewer than four buttons. m_FriendStakes is read
  // with the same index and needs at least as many entries as are visited here.
  for (size_t i = 0; i < std::min(stakes.size(), m_Stakes.size()); ++i) {
    const auto& [mode, amount, isActive, ranges] = stakes[i];
    // The tab is read when the button is clicked, not now, so a later change of it counts. The
    // second tab means four players, any other two. The room name below is read at the click as
    // well.
    m_Stakes[i]->Setup(stakes[i],
                       [this, mode, amount] { SetBettingInformation(amount, mode, m_Opponents->Chosen == 1 ? 4 : 2); });
    m_FriendStakes[i]->Setup(stakes[i], [this, mode, amount] {
      SetBettingInformationAndCreateRoom(amount, mode, std::string(Trimmed(m_CreateName->Value)));
    });
  }
}

// The funds are looked at before anything begins.
bool PhotonGUIManager::CanPay(int amount, BettingMode mode) {
  ProfileManager& service = *ProfileManager::Instance();
  const bool isGold = mode == BettingMode::GOLD;
  // The arena passes with any amount, as its fee is paid by Pay. For gold and gems an amount of
  // zero or less fails like missing funds, and the shop is offered.
  if (mode == BettingMode::ARENAPOINT ||
      (amount > 0 && (isGold ? service.IsEnoughGold(amount) : service.IsEnoughGem(amount))))
    return true;
  isGold ? GUIManager::Instance()->ShowAskOpenGoldShop() : GUIManager::Instance()->ShowAskOpenGemShop();
  return false;
}

// Resets everything that belongs to one search. It has to run before the request goes out:
// OnJoined disconnects when it finds a state below SEARCHING, and m_HasJoined must be false so
// that a late ROOM_LEFT of the former room isn't taken for this one.
void PhotonGUIManager::Search(int maxPlayer, PhotonGameMode mode) {
  maxPlayerr = maxPlayer;
  mGameMode = mode;
  currentFindOpponentTimeout = findOpponentTimeout;
  m_HasJoined = false;
  // A friend's room starts without the search clock, because EachFrame counts only while this is
  // set.
  isFindingOpponent = mode != PhotonGameMode::PVP_Friend;
  m_TextState->Set(GameText(1466));
  RefreshSeats();
  Show(State::SEARCHING);
}

void PhotonGUIManager::SetBettingInformation(int amount, BettingMode mode, int maxPlayer) {
  const bool isArena = mode == BettingMode::ARENAPOINT;
  // A second click during a running search ends here, as do clicks without a connection. CanPay
  // comes last because it may open a shop, which should happen only for a request that could
  // otherwise go ahead.
  if (!Network().isConnected() || m_State >= State::SEARCHING || !CanPay(amount, mode)) return;
  Settings::SetInt("SelectBetButtonClicked", 1);
  mBettingMode = mode;
  // An arena match has no stake. The former amount stays in the field, and SetPlayerData publishes
  // 0 in its place.
  if (!isArena) mBettingAmount = amount;
  maxPlayer == 2 ? AnalyticsManager::LogPVPPlay1vs1() : AnalyticsManager::LogPVPPlay1vs3();
  if (isArena) AnalyticsManager::LogArenaClickFindMatch();
  Search(maxPlayer, isArena          ? PhotonGameMode::PVP_Arena_1V1
                    : maxPlayer == 2 ? PhotonGameMode::PVP_1V1
                                     : PhotonGameMode::PVP_1V3);
  // If no room fits, RANDOM_JOIN_FAILED arrives and a room is opened with the same size, group and
  // kind, where the next player of that group can find this one.
  Network().JoinRandomRoom(maxPlayer, CombatPowerBucket(), isArena);
}

void PhotonGUIManager::SetBettingInformationAndCreateRoom(int amount, BettingMode mode, const std::string& name) {
  if (!Network().isConnected() || m_State >= State::SEARCHING || name.empty() || !CanPay(amount, mode)) return;
  AnalyticsManager::LogPVPCreateRoom();
  mBettingMode = mode;
  mBettingAmount = amount;
  Search(2, PhotonGameMode::PVP_Friend);
  // After Search, which writes the general search text into the same field.
  m_TextState->Set(GameText(1467) + "\n" + name);
  Network().CreateRoom(name, 2);
}

void PhotonGUIManager::JoinRoom() { JoinFriendRoom(std::string(Trimmed(m_JoinName->Value))); }

// The funds aren't looked at here, because the stake is the host's and is known only from his
// properties. OnJoined checks it once the room is entered.
void PhotonGUIManager::JoinFriendRoom(const std::string& name) {
  if (!Network().isConnected() || m_State >= State::SEARCHING || name.empty()) return;
  AnalyticsManager::LogPVPJoinRoom();
  Search(2, PhotonGameMode::PVP_Friend);
  Network().LeaveLobby(); // of the world boss
  Network().JoinRoom(name);
}

// What the player was doing when the menu opened: an invitation, or another match of the same kind.
void PhotonGUIManager::TakeWish() {
  // The wish is cleared even when there is no match to go with it, so it can't come up again at a
  // later opening.
  const RoomMode wish = std::exchange(g_Wish, RoomMode::NONE);
  const auto match = Hub().pvpNextMatch;
  if (wish == RoomMode::NONE || !match) return;
  if (wish == RoomMode::AUTO_JOIN) return JoinFriendRoom(match->code);
  if (wish == RoomMode::REMATCH)
    return SetBettingInformation(match->bettingAmount, match->bettingMode, match->maxPlayer);
  SetBettingInformationAndCreateRoom(match->bettingAmount, match->bettingMode, match->code);
  // The request may have been refused for want of funds or connection, and then the state isn't
  // SEARCHING and nothing is kept. Otherwise OnJoined finds the mark and triggers
  // "OnAutoCreatePVPDone".
  if (m_State == State::SEARCHING) g_Wish = RoomMode::AUTO_CREATE; // until the room is there
}

PhotonGUIManager* PhotonGUIManager::Shown() {
  for (Object* root : Scene::Roots())
    for (PhotonGUIManager* lobby : root->GetAllInChildren<PhotonGUIManager>())
      if (lobby->IsActive()) return lobby;
  return nullptr;
}

// Leaves the wish where the lobby will find it, and acts at once only if the lobby can. With no
// menu loaded, or while it is connecting, the wish waits for Enabled or the CONNECTED event.
void PhotonGUIManager::Enter(RoomMode mode) {
  g_Wish = mode;
  auto* modes = Scene::FindOne<UISelectPlayModeController>();
  if (!modes) return; // the menu is on its way
  const bool isArena = Profile().GetCurrentPlayMode() == PlayMode::PM_PVP_ARENA;
  isArena ? modes->OnChangeToPVPArena() : modes->OnChangeToPvPMode();
  PhotonGUIManager* lobby = Shown();
  // Changing the mode may have opened the page, and its Enabled then took the wish already; NONE
  // shows that nothing is left to do.
  if (!lobby || g_Wish == RoomMode::NONE || lobby->m_State == State::CONNECTING) return;
  // New requests are refused from SEARCHING on, so a running search has to be left first.
  if (lobby->m_State >= State::SEARCHING) lobby->Leave();
  lobby->TakeWish();
}

void PhotonGUIManager::EachFrame() {
  if (m_State == State::SEARCHING && Input::HasKeyBegun("Escape")) return LeaveRoomUI();
  if (m_State < State::SEARCHING || !Network().IsInRoom()) return;
  // The seats are also redrawn every 30th step, besides the redraws that room events cause.
  if (Time::Step % 30 == 0) RefreshSeats();
  // The subtraction stands behind the test of m_Starting, so the clock counts only until the
  // countdown routine runs. With kForSign at 10, a master who stays silent for more than ten
  // seconds costs the others the room, not an endless wait.
  if (m_State == State::FOUND && !m_Starting.IsRunning() && (m_SignLeft -= Time::RealDelta) < 0) {
    Leave(); // whoever is to give the sign doesn't
    return ShowPopupError(GameText(1469));
  }
  if (!isFindingOpponent || m_State != State::SEARCHING) return;
  // Only time spent in a room counts, since the method has returned above when there is none.
  currentFindOpponentTimeout -= Time::RealDelta;
  if (currentFindOpponentTimeout > 0) return;
  if (IsArenaMode) AnalyticsManager::LogArenaFindMatch(0, false);
  Leave();
  ShowPopupError(GameText(1468));
}

// Stops the countdown before the room is given up, so it can't go on to StartPvP without one.
void PhotonGUIManager::Leave() {
  m_Starting.Stop();
  isFindingOpponent = isGameRequestStarted = false;
  m_Radar->OnEnemyLeave();
  Network().Disconnect();
  // Only a stopover, as SwitchMode picks the state that fits. It has to lie below SEARCHING:
  // SwitchMode would return early if the room still counted as held, and a ROOM_LEFT that arrives
  // later would be reported as an unwanted one.
  m_State = State::CHOOSING;
  SwitchMode();
}

void PhotonGUIManager::LeaveRoomUI() {
  Leave();
  EventManager::TriggerEvent("PVPRoomExpired"); // the chat takes an invitation back
}

void PhotonGUIManager::RefreshSeats() {
  // The own record always takes the first seat, even before a room is entered. With two of four
  // present, seats 0 and 1 are filled and 2 and 3 show as empty.
  std::vector<PhotonPlayerData> players{Own()};
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    if (!member.isLocal) players.push_back(PhotonPlayerExtension::Of(member));
  m_TextRoom->Set(Format(GameText(2001), Present()));
  for (size_t i = 0; i < m_Seats.size(); ++i) {
    m_Seats[i]->SetActive(int(i) < maxPlayerr);
    m_Seats[i]->Show(i < players.size() ? &players[i] : nullptr);
  }
}

void PhotonGUIManager::OnRoomEvent(const RoomEvent& event) {
  if (!IsActive()) return;
  using Kind = RoomEvent::Kind;
  switch (event.kind) {
    case Kind::CONNECTED:
      // A connection made while the page shows something else mustn't move it, nor use up a wish.
      if (m_State != State::CONNECTING) return;
      SwitchMode();
      return TakeWish();
    case Kind::CONNECT_FAILED: return WaitForConnection();
    case Kind::DISCONNECTED:
      // While connecting there is no room or search to lose, so no popup is shown.
      if (m_State == State::CONNECTING) return;
      Leave();
      return ShowPopupError(GameText(2003));
    case Kind::ROOM_JOINED: return OnJoined();
    case Kind::CREATE_FAILED: Leave(); return ShowPopupError(GameText(352));
    case Kind::JOIN_FAILED: Leave(); return ShowPopupError(GameText(324));
    case Kind::RANDOM_JOIN_FAILED:
      // The player may have left the search before the answer came; then no room may be opened for
      // him.
      if (m_State == State::SEARCHING)
        Network().CreateRoomAfterJoinRandomFailed(maxPlayerr, CombatPowerBucket(), IsArenaMode);
      return;
    case Kind::MEMBER_JOINED:
      // Each arrival starts the 60 seconds anew. In a search for four the limit therefore holds
      // from one arrival to the next, not for the whole wait.
      currentFindOpponentTimeout = findOpponentTimeout;
      if (Present() != maxPlayerr) return;
      UpdateUIPlayerFound();
      // The master doesn't start his own countdown here. It begins for him as for the others, when
      // the START_GAME message arrives below.
      if (PhotonNetworkManager::IsMaster()) Network().RaiseEvent(RoomEventCode::START_GAME, "start-game", true);
      return;
    case Kind::MEMBER_LEFT:
      if (Present() < maxPlayerr) OnNotFull();
      return;
    case Kind::ROOM_LEFT:
      LoadPvpInfo();
      // m_HasJoined false means that the event belongs to a room before this search. A state below
      // SEARCHING means that the player left on purpose.
      if (!m_HasJoined || m_State < State::SEARCHING) return;
      Leave(); // not by his own will
      return ShowPopupError(GameText(1469));
    case Kind::PROPERTIES_CHANGED:
      // A guest may have entered before the host published the stake, and OnJoined then stopped
      // halfway. The host's properties bring him back to it here.
      if (m_State == State::SEARCHING && Present() == maxPlayerr) return OnJoined();
      if (m_State >= State::SEARCHING) RefreshSeats();
      // The levels of the others may arrive after FOUND is shown, so the points are worked out
      // again.
      if (m_State >= State::FOUND) SetBettingProfit();
      return;
    case Kind::MESSAGE: break;
    default: return;
  }
  if (!PhotonNetworkManager::IsTrusted(event) || m_State < State::SEARCHING) return;
  // A repeated message during the countdown is ignored; two routines would otherwise run side by
  // side.
  if (event.code == int(RoomEventCode::START_GAME) && !m_Starting.IsRunning()) m_Starting = Start(PreStartPvP());
  if (event.code == int(RoomEventCode::NO_MONEY)) OnNotFull(); // he leaves by himself
}

// The record that the others see. A friend takes part in the master's stake.
void PhotonGUIManager::SetPlayerData() {
  PhotonPlayerData& own = Own();
  const auto master = PhotonNetworkManager::Master();
  own.pvp_mode = int(mGameMode);
  if (mGameMode == PhotonGameMode::PVP_Friend && master && !master->isLocal) {
    const PhotonPlayerData host = PhotonPlayerExtension::Of(*master);
    // Any mode other than DIAMOND is read as gold, so a guest can't end up in the arena's mode by
    // what the host sends.
    mBettingMode = host.betting_mode == int(BettingMode::DIAMOND) ? BettingMode::DIAMOND : BettingMode::GOLD;
    mBettingAmount = host.betting_amount;
  }
  own.betting_mode = int(mBettingMode);
  own.betting_amount = mBettingMode == BettingMode::ARENAPOINT ? 0 : mBettingAmount;
  PhotonPlayerExtension::FillShipRecord(own, 1, 1);
  Profile().SetBettingMode(mBettingMode);
  PhotonPlayerExtension::UpdatePlayerData();
}

// Runs when the room is entered, and again from PROPERTIES_CHANGED while a full room is still in
// SEARCHING, so each step must bear repetition.
void PhotonGUIManager::OnJoined() {
  if (m_State < State::SEARCHING) return Network().Disconnect(); // he has changed his mind
  m_HasJoined = true;
  const auto master = PhotonNetworkManager::Master();
  const bool isGuest = mGameMode == PhotonGameMode::PVP_Friend && master && !master->isLocal;
  if (isGuest && !master->properties.Has("betting_amount")) return; // he is about to say what is at stake
  // Before the two checks below, since this is what copies the host's stake into mBettingAmount
  // and mBettingMode.
  SetPlayerData();
  if (isGuest && mBettingAmount < 1) { // no stake that a game of ours offers
    Leave();
    return ShowPopupError(GameText(324));
  }
  if (isGuest && !CanPay(mBettingAmount, mBettingMode)) {
    // Sent before leaving, while there is still a room to send it in. The others go back to
    // searching through OnNotFull.
    Network().RaiseEvent(RoomEventCode::NO_MONEY, "nomoney", false);
    return Leave();
  }
  if (std::exchange(g_Wish, RoomMode::NONE) == RoomMode::AUTO_CREATE) EventManager::TriggerEvent("OnAutoCreatePVPDone");
  RefreshSeats();
  // Whoever fills the last place finds the room complete on entering; those already inside learn
  // it from MEMBER_JOINED.
  if (Present() == maxPlayerr) UpdateUIPlayerFound();
}

// Everybody is there: what the duel is about.
void PhotonGUIManager::UpdateUIPlayerFound() {
  isFindingOpponent = false;
  // The search clock is off now, and the one for the master's message starts.
  m_SignLeft = kForSign;
  m_Radar->OnEnemyFound();
  After(0.5, [] { SoundManager::PlayFoundPlayer(); });
  SetBettingProfit();
  m_TextState->Set("");
  RefreshSeats();
  Show(State::FOUND);
}

// What is to be won and lost, from what the others have published by now.
void PhotonGUIManager::SetBettingProfit() {
  int levels = 0;
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    if (!member.isLocal) levels += std::clamp(PhotonPlayerExtension::Of(member).pvp_level, 0, kHighestLevel);
  PhotonPlayerData& own = Own();
  own.estimated_point_lose = basePointLose + own.pvp_level - levels / maxPlayerr;
  own.estimated_point_win = basePointWin + levels / maxPlayerr - own.pvp_level;
  m_TextWin->Set(GameText(319) + " +" + std::to_string(own.estimated_point_win));
  m_TextLose->Set("-" + std::to_string(own.estimated_point_lose));
  m_TextStake->Set(IsArenaMode ? "" : "+" + BigNumber(mBettingAmount).ToString2());
}

// Somebody has left before the match: the others wait for a new one.
void PhotonGUIManager::OnNotFull() {
  // Reached from a member's leaving, from NO_MONEY and from StartPvP. One departure can cause two
  // of these, and the second merely restarts the same search.
  if (m_State < State::SEARCHING) return;
  m_Starting.Stop();
  isGameRequestStarted = false;
  m_Radar->OnEnemyLeave();
  // PreStartPvP closes the room for the countdown; without opening it again nobody could take the
  // free place.
  if (PhotonNetworkManager::IsMaster()) RoomsPort::Get().SetOpen(true);
  isFindingOpponent = true;
  currentFindOpponentTimeout = findOpponentTimeout;
  m_TextState->Set(GameText(1466));
  RefreshSeats();
  Show(State::SEARCHING);
}

Routine PhotonGUIManager::PreStartPvP() {
  co_await RealSeconds(kBeforeCountdown);
  // The room may have been lost during the pause.
  if (!Network().IsInRoom()) {
    Leave();
    co_return;
  }
  // Nobody new may enter once the numbers run, since the match starts with exactly those present.
  if (PhotonNetworkManager::IsMaster()) RoomsPort::Get().SetOpen(false);
  // Marks the span from here to StartPvP, in which AppPaused may resume the start and Leave or
  // OnNotFull can call it off.
  isGameRequestStarted = true;
  Show(State::COUNTDOWN);
  SoundManager::PlayCountDown();
  for (int left = int(kCountdown); left > 0; --left) {
    m_TextCountdown->Set(std::to_string(left));
    co_await RealSeconds(1);
  }
  co_await StartPvP();
}

// The stake is paid and the duel booked as lost before it begins: nobody saves himself by leaving. A win takes it back.
Routine PhotonGUIManager::StartPvP() {
  co_await NextFrame();
  // Taking the flag lets just one run get through, even if AppPaused has started the routine anew.
  // A start that was called off finds it false and ends here.
  if (!std::exchange(isGameRequestStarted, false)) co_return;
  if (Present() != maxPlayerr) {
    OnNotFull();
    co_return;
  }
  if (!CanPay(mBettingAmount, mBettingMode)) { // he has spent it while he was waiting
    Leave();
    co_return;
  }
  Log::Info("Bet " + std::to_string(mBettingAmount));
  // Kept in the hub so that TakeWish can ask for the same stake and size again after the match.
  // The code is left empty, as a rematch looks for a room at random.
  Hub().pvpNextMatch =
      std::make_shared<PvPNextMatch>(PvPNextMatch{maxPlayerr, mBettingAmount, mBettingMode, mGameMode, {}});
  SetPlayerData();
  if (IsArenaMode) AnalyticsManager::LogArenaFindMatch(int(currentFindOpponentTimeout), true);
  const PlayMode mode = IsArenaMode ? PlayMode::PM_PVP_ARENA : PlayMode::PM_PVP;
  // Looked up before anything is taken: if the popup is missing, the player leaves with his stake
  // and points untouched.
  auto* launcher = GUIManager::Instance()->Get<PopupMapDetails>(UIID::MAP_DETAILS);
  if (!launcher) {
    Leave();
    co_return;
  }
  GUIManager::Instance()->HoldBackkey(false);
  Profile().SetPlayMode(mode);
  launcher->OnPlayLevel();

  ProfileManager& service = *ProfileManager::Instance();
  if (mBettingMode == BettingMode::GOLD) service.ConsumeGold(mBettingAmount, CONSUME_CHANNEL::NONE, true);
  if (mBettingMode == BettingMode::DIAMOND) service.ConsumeGem(mBettingAmount, CONSUME_CHANNEL::NONE, true);
  // The arena counts a lost match, the other duels subtract the points from SetBettingProfit, 16
  // in the example there. Neither consume call above applies to the arena's mode.
  if (IsArenaMode)
    Hub().ArenaAddLose();
  else
    Profile().SavePvPInformation(-Own().estimated_point_lose, false);
}

// Acts only on the return to the foreground, and only during the countdown. The numbers still left
// are skipped: the match starts at once if the room is held, otherwise the search is given up with
// a message.
void PhotonGUIManager::AppPaused(bool isPaused) {
  if (isPaused || !isGameRequestStarted) return;
  // The old countdown has to end first, or it would reach StartPvP as well.
  m_Starting.Stop();
  if (Network().IsInRoom()) {
    m_Starting = Start(StartPvP());
    return;
  }
  Leave();
  ShowPopupError(GameText(1469));
}

void PhotonGUIManager::ShowPopupError(const std::string& message) {
  // The popup can outlive the lobby, so it holds a Ref and tests it before starting the page
  // afresh.
  GUIManager::Instance()->ShowErrorMessage(GameText(364), message, [self = Ref<PhotonGUIManager>(this)] {
    if (self && self->IsActive()) self->Enabled();
  });
}

// The arena: a fee for a run of matches.

void PhotonGUIManager::ActivePayPanel() {
  // A free entry is used up at once without asking; the pay panel is for a player who has none
  // left.
  if (Profile().m_FreeArenaTime < 1) return Show(State::ARENA_PAY);
  Profile().ConsumeFreeArenaTime();
  ArenaManager::CurrentMatch().Start();
  SwitchMode();
}

void PhotonGUIManager::Pay() {
  ProfileManager& service = *ProfileManager::Instance();
  if (service.IsEnoughGem(kArenaPrice)) {
    AnalyticsManager::LogArenaPaytoJoin();
    service.ConsumeGem(kArenaPrice, CONSUME_CHANNEL::NONE, true);
    ArenaManager::CurrentMatch().Start();
  } else {
    GUIManager::Instance()->ShowAskOpenGemShop();
  }
  // Reads the registration again: a run that has begun shows ARENA_READY, while a player who was
  // sent to the shop is back at the entry.
  SwitchMode();
}

void PhotonGUIManager::OnButtonFindGame() {
  Settings::SetInt("FindGamButtonClicked", 1);
  // The amount of 0 passes because CanPay doesn't look at it for ARENAPOINT, and the default size
  // makes it a duel.
  SetBettingInformation(0, BettingMode::ARENAPOINT);
}

void PhotonGUIManager::ShowPopupRename() {
  // The same condition that shows the rename button in LoadPvpInfo.
  if (Settings::GetInt("CreatePvPName") <= 1) OpenPopup(UIID::PVP_REGISTER_NAME, {}, false);
}

void PhotonGUIManager::ShowRankingBoard() { OpenPopup(UIID::RANKING_BOARD, {}, false); }
void PhotonGUIManager::ShowInfo() { m_Info->SetActive(true); }
void PhotonGUIManager::HideInfo() { m_Info->SetActive(false); }
