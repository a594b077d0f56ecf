#pragma once

#include "engine/Controls.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonPlayerData.h"

class PhotonArenaGUIManager;
class RadarController;
class Tabs;
struct RoomEvent;

// A seat of the room, as the lobby shows it.
class PhotonPlayerUI : public Component {
 public:
  FIELDS(Component, m_RankIcon, m_Flag, m_PhotonUserName, m_WinRate)
  void Show(const PhotonPlayerData* player); // null is an empty seat

 private:
  Ref<Image> m_RankIcon, m_Flag;
  Ref<Text> m_PhotonUserName, m_WinRate;
};

// A stake that can be chosen.
class UIPvPSelectButton : public Component {
 public:
  FIELDS(Component, m_Icon, m_Price)
  void Setup(const PVPModeConfig& stake, std::function<void()> onClick);

 private:
  Ref<Image> m_Icon;
  Ref<Text> m_Price;
};

// The lobby of the duels, a page of the main menu, and that of the arena. A player chooses a stake and is given an
// opponent of his strength, or meets a friend in a room that both know by name. When everybody is there, the room's
// master gives the sign; after a countdown each pays his stake, and the match begins.
class PhotonGUIManager : public Component {
 public:
  enum class State { CONNECTING, CHOOSING, ARENA_ENTRY, ARENA_PAY, ARENA_READY, SEARCHING, FOUND, COUNTDOWN, END };

  bool IsArenaMode = false;
  FIELDS(Component, IsArenaMode, m_Connecting, m_Profile, m_Choice, m_ArenaCard, m_ArenaEntry, m_ArenaPay, m_ArenaReady,
         m_Search, m_ButtonLeave, m_Versus, m_Profit, m_Countdown, m_Opponents, m_Stakes, m_FriendStakes, m_CreateName,
         m_JoinName, m_Seats, m_TextConnecting, m_TextName, m_TextWinRate, m_TextPoints, m_TextRank, m_TextState,
         m_TextRoom, m_TextWin, m_TextLose, m_TextStake, m_TextCountdown, m_RankIcon, m_RankBar, m_Radar,
         m_ButtonRename, m_BetNotice, m_FindNotice, m_Info)
  HANDLERS(Component, SwitchMode, JoinRoom, LeaveRoomUI, ActivePayPanel, Pay, OnButtonFindGame, ShowPopupRename,
           ShowRankingBoard, ShowInfo, HideInfo)

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void EachFrame() override;
  void AppPaused(bool isPaused) override;

  static PhotonGUIManager* Shown(); // null where there is none
  // The main menu opens the lobby, and it goes into the hub's next match at once.
  static void Enter(RoomMode mode);

  void SwitchMode(); // shows what can be chosen now
  void LoadPvpInfo();
  void SetBettingInformation(int amount, BettingMode mode, int maxPlayer = 2); // a stake was chosen: searches
  void SetBettingInformationAndCreateRoom(int amount, BettingMode mode, const std::string& name);
  void JoinRoom();
  void LeaveRoomUI();
  void ActivePayPanel();
  void Pay();
  void Retire() { SwitchMode(); } // the arena run has ended
  void OnButtonFindGame();
  void ShowPopupRename();
  void ShowRankingBoard();
  void ShowInfo();
  void HideInfo();

  State GetState() const { return m_State; }
  static std::vector<PVPModeConfig> StakesFor(int levelsPassed);
  static std::string CombatPowerBucket(); // of the players who meet each other

 private:
  void OnRoomEvent(const RoomEvent& event);
  void Show(State state);
  void WaitForConnection();
  void TakeWish();
  void JoinFriendRoom(const std::string& name);
  bool CanPay(int amount, BettingMode mode);
  void Search(int maxPlayer, PhotonGameMode mode);
  void Leave();
  void OnJoined();
  void UpdateUIPlayerFound();
  void SetBettingProfit();
  void OnNotFull();
  void SetPlayerData();
  void RefreshSeats();
  void ShowPopupError(const std::string& message);
  Routine PreStartPvP();
  Routine StartPvP();

  Ref<Object> m_Connecting, m_Profile, m_Choice, m_ArenaEntry, m_ArenaPay, m_ArenaReady, m_Search, m_ButtonLeave,
      m_Versus, m_Profit, m_Countdown, m_ButtonRename, m_BetNotice, m_FindNotice, m_Info;
  Ref<PhotonArenaGUIManager> m_ArenaCard;
  Ref<Tabs> m_Opponents; // one, or three
  std::vector<Ref<UIPvPSelectButton>> m_Stakes, m_FriendStakes;
  std::vector<Ref<PhotonPlayerUI>> m_Seats;
  Ref<TextInput> m_CreateName, m_JoinName;
  Ref<Text> m_TextConnecting, m_TextName, m_TextWinRate, m_TextPoints, m_TextRank, m_TextState, m_TextRoom, m_TextWin,
      m_TextLose, m_TextStake, m_TextCountdown;
  Ref<Image> m_RankIcon, m_RankBar;
  Ref<RadarController> m_Radar;

  State m_State = State::CONNECTING;
  PhotonGameMode mGameMode{};
  BettingMode mBettingMode{};
  int mBettingAmount = 0, maxPlayerr = 2;
  double currentFindOpponentTimeout = 0; // seconds until the search gives up; it runs while others are missing
  double m_SignLeft = 0;                 // and until the master's sign has to be there
  bool m_HasJoined = false;              // the room of this search
  bool isFindingOpponent = false;        // a friend is waited for without end, until one has come and gone
  RoutineHandle m_Starting;              // the countdown
  bool isGameRequestStarted = false;     // it goes on when the game comes back from the background
};
