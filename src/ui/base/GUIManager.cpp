/*
 * Finds or makes screens by id, shows and hides them, and decides who gets the back key. A screen
 * comes from the map of registered ones, or else is made from its template under the main canvas.
 * Showing a popup puts it on a stack, and the last live entry there is the current popup, which
 * settles what the back key closes, what is shown again after a close and whether the HUD is
 * covered. The references can go null when a screen is destroyed, so code that walks the stack
 * skips or drops such entries.
 */
#include "ui/base/GUIManager.h"

#include <ranges>

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonGUIManager.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "shop/PopupInAppManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PanelMainMenu.h"
#include "ui/menus/PopupAskingATT.h"
#include "ui/menus/PopupMessage.h"
#include "ui/play/PanelIngame.h"

REGISTER(GUIManager)
REGISTER(BackKeyManagerMain)
REGISTER(BackKeyBlocker)
REGISTER(BackKeyButton)

namespace {

// From UIID::UPGRADE on; an empty name belongs to what stands in a scene or on another screen.
constexpr const char* kTemplates[] = {"PopupUpgrade2",
                                      "PopupResult",
                                      "PopupMachineList",
                                      "PopupMapDetails",
                                      "PopupReSelect",
                                      "PopupPause",
                                      "",
                                      "PopupUpgradeSkill",
                                      "",
                                      "PopupAskRevive",
                                      "PopupBuyPrebooster",
                                      "PopupInApp",
                                      "PopupError",
                                      "PopupSettings",
                                      "PopupAskLife",
                                      "PopupAskReselect",
                                      "PopupTutorial",
                                      "PopupQuitGame",
                                      "PopupRateGame",
                                      "PopupUnlockShip_SkillSuccess",
                                      "PopupStarterPack",
                                      "PopupReward",
                                      "PopupDailyGift",
                                      "PopupResultEndLess",
                                      "PopupCard",
                                      "PopupVip",
                                      "PopupOnlineRewards",
                                      "PopupSpin",
                                      "PopupDailyQuestNew",
                                      "",
                                      "PopupBoxnSpin",
                                      "PopupRegisterName",
                                      "",
                                      "PopupSpecialOffer",
                                      "PopupRankingBoard",
                                      "PopupPvPResult",
                                      "PopupPvPConfirmQuit",
                                      "PopupGameRankingBoard",
                                      "PopupSpecialPack",
                                      "PopupSubcription",
                                      "PopupInviteFriends",
                                      "PopupDailyBenefit",
                                      "PopupUpgradeRemind",
                                      "",
                                      "PopupBossResult",
                                      "PopupUpgradeRank",
                                      "PopupRewardVideo",
                                      "PopupPauseEndless",
                                      "PopupBossRank",
                                      "PopupDrone",
                                      "PopupGoldenTicket",
                                      "PopupEventKillEnemy",
                                      "PopupProfile",
                                      "PopupPvPArenaResult",
                                      "PopupHalloweenEvent",
                                      "PopupArenaRank",
                                      "PopupChrismasEvent",
                                      "PopupBoxnSpin",
                                      "PopupUpgradeRankIAP",
                                      "PopupGiftCode",
                                      "PopupCampaignMode",
                                      "PopupChallengeBossMode",
                                      "PopupEarning",
                                      "PopupEventManager",
                                      "",
                                      "",
                                      "PopupAlienEventShop",
                                      "PopupResultAlien",
                                      "PopupDoubleRewardVideo",
                                      "PopupAlienRank",
                                      "PopupAlienMenu",
                                      "PopupSpecialUnlock",
                                      "PopupCraftingItem",
                                      "PopupEquipItem",
                                      "PopupEquipItemDetails",
                                      "PopupDeviceItemStatistic",
                                      "PopupDeviceItemDetails",
                                      "PopupEvent7Day",
                                      "",
                                      "PopupPhotonMessage",
                                      "PopupRookieQuest",
                                      "",
                                      "PopupMail",
                                      "PopupInvestPack",
                                      "PopupBoss",
                                      "PopupTradingGold",
                                      "PopupLostRingEventShop",
                                      "PopupEventIAP",
                                      "PopupLostRingBossResult",
                                      "PopupResultCoop",
                                      "PopupCoopShop",
                                      "PopupHalloweenBossResult",
                                      "PopupBlackFriday",
                                      "PopupWeeklyEvent",
                                      "PopupWeeklyEventResult",
                                      "PopupAdsManager",
                                      "PopupAskingATT",
                                      "CoopLobby",
                                      "PanelCoop"};
// Rows are found by position, so a new id needs its row at the same place as in the enum. This
// check sees only a wrong count, not a wrong order.
static_assert(std::size(kTemplates) == size_t(UIID::END) - size_t(UIID::UPGRADE), "each id has its template here");

constexpr Vec2 kAside{-14, 0}; // where hidden screens wait, in world units
constexpr double kSquashSeconds = 0.05;

Ref<GUIManager> g_Root;

bool IsBlocked() {
  return std::ranges::any_of(Scene::Roots(), [](const Object* root) {
    return root->IsActive() && root->GetInChildren<BackKeyBlocker>(false);
  });
}

bool Holds(const std::vector<Ref<UICanvas>>& list, const UICanvas* canvas) {
  return std::ranges::any_of(list, [canvas](const Ref<UICanvas>& each) { return each == canvas; });
}

}

GUIManager* GUIManager::Instance() { return g_Root.Get(); }

// The offset has to be settled before m_CenterPos is taken from it. A ratio of 2.0 counts as long
// but keeps the offset it was given; one of 2.2 counts as long and gets -50 as well.
void GUIManager::Created() {
  g_Root = this;
  GetObject()->KeepAcrossScenes();
  if (m_SubCanvas) m_SubCanvas->KeepAcrossScenes();
  FindMainCanvas();
  if (Screen::Ratio() > 2.1) m_OffsetTop = -50;
  IsLongDevice = Screen::Ratio() > 1.8;
  m_CenterPos = {0, m_OffsetTop};
  FirebaseManager::Instance()->Init();
}

std::pair<int, int> GUIManager::LimitResolution(int width, int height) {
  constexpr int kRows = 1080;
  if (height <= kRows) return {width, height};
  // The cast keeps the division from being a whole-number one, which would give 0 for a narrow
  // display: 1080 by 2160 becomes 540 by 1080.
  return {int(std::nearbyint(double(width) / height * kRows)), kRows};
}

void GUIManager::FirstFrame() {
  const auto [width, height] = LimitResolution(Screen::Width(), Screen::Height());
  if (height != Screen::Height()) App::Resize(width, height);
  if (!m_FirstScene.empty()) Start(LoadScreen());
}

Routine GUIManager::LoadScreen() {
  Log::Info("Start Load");
  // Set before the load starts, so that the scene can't become active unheard.
  Scene::OnActive([](const std::string&) {
    GameManager* hub = GameManager::Instance();
    // The flag is turned only once both the root and the hub exist, so a scene without a hub
    // doesn't use up the one change to the start menu. Later scenes find it set and do nothing.
    if (g_Root && hub && !std::exchange(g_Root->isLoadInitScene, true)) hub->ChangeToStartMenu();
  });
  // The scene is loaded but held back until Allow. The first loop waits for the load, the second
  // for the least time on the splash: with a delay of 5 seconds and a load done after 2, it waits
  // 3 more. The delay is read anew each frame, so a value that changes meanwhile still counts.
  Scene::Load(m_FirstScene, false);
  while (Scene::Progress() < 0.9) co_await NextFrame();
  while (FirebaseManager::Instance()->getDelayLoadingTime() > m_LoadingTime) co_await NextFrame();
  Scene::Allow();
}

void GUIManager::EachFrame() {
  // Counted before the early return, since LoadScreen waits on this time whether or not a key is
  // pressed.
  m_LoadingTime += Time::Delta;
  // A BackKeyManagerMain in the scene takes the key over entirely; without this test one press
  // would be handled twice.
  if (!Input::HasKeyBegun("Escape") || IsHoldBackkey || Scene::FindOne<BackKeyManagerMain>()) return;
  // A marked button goes first, and blockers are asked only when none was pressed.
  if (!PressBackKeyButton() && !IsBlocked()) OnBackKey();
}

bool GUIManager::PressBackKeyButton() {
  const UICanvas* top = GetCurrentPopup();
  Button* last = nullptr;
  for (const Object* root : Scene::Roots())
    for (const BackKeyButton* mark : root->GetAllInChildren<BackKeyButton>(false)) {
      const UICanvas* screen = mark->GetInParents<UICanvas>();
      // With a popup open, marks on other screens are passed over, while marks outside any screen
      // still count. The last one found wins.
      if (!top || !screen || screen == top) last = mark->Get<Button>();
    }
  // If the chosen button can't be pressed, no earlier one is tried, and the caller goes on to the
  // popup itself.
  if (!last || !last->CanBePressed()) return false;
  last->Press();
  return true;
}

void GUIManager::OnBackKey() {
  if (UICanvas* top = GetCurrentPopup()) {
    // A popup that avoids the back key still uses up the press: the question about quitting
    // belongs to the case without any popup.
    if (!top->IsAvoidBackKey) top->OnBack();
  } else if (Scene::Name().find("MainMenu") != std::string::npos) {
    ShowUIPopup(GetUICanvasByID(UIID::QuitGame), false);
  }
}

UICanvas* GUIManager::GetUICanvasByID(UIID id) {
  // An entry whose screen has been destroyed counts as missing, so the screen is made again below.
  if (const auto found = m_GUIMap.find(id); found != m_GUIMap.end() && found->second) return found->second.Get();
  const Template prefab = GetPrefab(id);
  // The canvas can be gone after a change of scene, so it is looked up again when the reference is
  // null.
  if (!m_MainCanvas) FindMainCanvas();
  if (prefab.Name().empty() || !m_MainCanvas) return nullptr;
  // PopupBoxnSpin stands in two rows. The later id is sent on to the earlier one, so that both
  // share one screen instead of making two. IdOf gives the first row, so the second call doesn't
  // turn off here again.
  if (const UIID first = IdOf(prefab.Name()); first != id) return GetUICanvasByID(first); // one screen has two ids
  Object* screen = prefab.Make(m_MainCanvas.Get());
  return screen ? screen->Get<UICanvas>() : nullptr;
}

// A newer screen with the same id takes the place of the older one. GetUICanvasByID doesn't enter
// what it makes, so a screen is found again only after this call.
void GUIManager::RegisterUI(UICanvas* canvas) { m_GUIMap.insert_or_assign(canvas->ID(), canvas); }
bool GUIManager::RemoveUICanvas(UICanvas* canvas) { return m_GUIMap.erase(canvas->ID()) > 0; }

// Looks at direct children only, not deeper, and gives the first with that name.
Object* GUIManager::FindObject(const Object* parent, std::string_view name) {
  if (!parent) return nullptr;
  const auto found = std::ranges::find(parent->Children(), name, &Object::Name);
  return found == parent->Children().end() ? nullptr : *found;
}

Template GUIManager::GetPrefab(UIID id) {
  // An id below UPGRADE wraps round to a huge number, so the single comparison below rejects ids
  // on both sides of the table.
  const size_t row = size_t(id) - size_t(UIID::UPGRADE);
  return row < std::size(kTemplates) ? GetPopupPrefabByName(kTemplates[row]) : Template();
}

// The way back from GetPrefab: PopupMachineList in row 2 gives UPGRADE + 2. For a repeated name
// the first row counts, which GetUICanvasByID relies on.
UIID GUIManager::IdOf(std::string_view templateName) {
  const auto row = std::ranges::find(kTemplates, templateName);
  return row == std::end(kTemplates) ? UIID::END : UIID(int(UIID::UPGRADE) + int(row - kTemplates));
}

Template GUIManager::GetPopupPrefabByName(std::string_view name) { return Template(name); }

void GUIManager::FindMainCanvas() { m_MainCanvas = Scene::Find("MainCanvas"); }

// Goes from the top down past destroyed popups without removing them; that is left to
// CleanOpenPopup.
UICanvas* GUIManager::GetCurrentPopup() const {
  for (const Ref<UICanvas>& popup : std::views::reverse(m_CurrentOpenedPopup))
    if (popup) return popup.Get();
  return nullptr;
}

PanelIngame* GUIManager::GetPanelIngame() {
  // Looked up again as long as the reference is null, so a panel that was missing or has been
  // destroyed is picked up by a later call.
  if (!m_PanelIngame) m_PanelIngame = Get<PanelIngame>(UIID::PANEL_INGAME);
  return m_PanelIngame.Get();
}

PanelMainMenu* GUIManager::GetPanelMainMenu() {
  if (!panelMainMenu) panelMainMenu = Get<PanelMainMenu>(UIID::PANEL_MAIN_MENU);
  return panelMainMenu.Get();
}

PopupInAppManager* GUIManager::GetIAPPopup() { return Get<PopupInAppManager>(UIID::InApp); }

void GUIManager::ShowUIPanel(UICanvas* panel) {
  if (!panel) return;
  panel->ShowPanel();
  panel->SetLocalPosition({0, m_OffsetTop});
  // Showing an open panel again must not list it twice.
  if (!Holds(m_CurrentOpenPanel, panel)) m_CurrentOpenPanel.emplace_back(panel);
}

void GUIManager::HideUIPanel(UICanvas* panel) {
  if (!panel) return;
  panel->Hide();
  if (m_MainCanvas) panel->SetPosition(m_MainCanvas->Position() + kAside);
  std::erase(m_CurrentOpenPanel, panel);
}

void GUIManager::ShowUIPopup(UICanvas* popup, bool isClosePrevious) {
  if (!popup) return;
  ShowUIPopup2(popup, isClosePrevious);
  // Raised last, so that listeners already find the popup on the stack.
  EventManager::TriggerEvent("PopupOpen");
}

void GUIManager::ShowUIPopup(UICanvas* popup, Vec2 position, bool isClosePreviousPopup) {
  if (!popup) return;
  // Whether the old top stays on the stack is up to its IsAutoRemove. Opening C over A and B
  // leaves A, C if B removes itself, or else A, B, C with B hidden and ready to return. The last
  // argument must be false, or hiding B would bring A up.
  if (UICanvas* top = GetCurrentPopup(); top && isClosePreviousPopup) HideUIPopup(top, top->IsAutoRemove, false);
  popup->GetObject()->SetSiblingIndex(std::numeric_limits<int>::max()); // above what was opened before
  popup->ShowPopup();
  popup->SetLocalPosition(position);
  AddOpenedCanvas(popup);
}

void GUIManager::HideUIPopup(UICanvas* popup, bool isClosed, bool isOpenPrevious) {
  if (!popup) return;
  popup->HidePopup();
  // With both flags false the popup is only hidden and keeps its place for a later return. To open
  // the previous one it has to leave the stack first, or it would be found as its own previous.
  if (isClosed || isOpenPrevious) RemoveOpenedCanvas(popup);
  if (UICanvas* top = GetCurrentPopup(); top && isOpenPrevious) {
    Log::Debug("Show Previous " + top->Name());
    ShowUIPopup(top, true);
  }
  // When a previous popup is shown, its "PopupOpen" comes before this event.
  EventManager::TriggerEvent("PopupClose");
}

// Raises no event and doesn't bring back the popup below; a caller that wants either has to do it.
void GUIManager::HideUIPopupImmediate(UICanvas* popup) {
  if (!popup) return;
  popup->Hide();
  RemoveOpenedCanvas(popup);
}

void GUIManager::HideUIPopupAndOpenOther(UICanvas* popup1, UICanvas* popup2) {
  if (popup1) {
    popup1->HidePopup();
    RemoveOpenedCanvas(popup1);
  }
  if (!popup2) return;
  // AddOpenedCanvas leaves a popup that is already listed where it is. Taken out first, popup2
  // ends on top: with A, B, C open, closing C for A gives B, A, provided B doesn't remove itself.
  RemoveOpenedCanvas(popup2);
  ShowUIPopup(popup2, true);
}

void GUIManager::HideAllUIPopup() {
  // The list is emptied before the loop, which runs over the old content. Nothing that Hide sets
  // off can then disturb the loop, and listeners to the event below find no popup open.
  for (const Ref<UICanvas>& popup : std::exchange(m_CurrentOpenedPopup, {})) {
    if (!popup) continue;
    popup->Hide();
    if (m_MainCanvas) popup->SetPosition(m_MainCanvas->Position() + kAside);
  }
  EventManager::TriggerEvent("PopupClose"); // the menu shows its content again
}

// Meant for after the closing popup has left the stack, when its top is the one before. On an
// empty stack nothing happens.
void GUIManager::ShowPreviousPopup() { ShowUIPopup(GetCurrentPopup(), true); }

void GUIManager::SwitchPopup(UICanvas* popupIn, UICanvas* popupOut, bool isSwitchRightToCenter) {
  if (!popupIn || !popupOut) return;
  popupIn->ShowPopupToSwitch();
  // Both move the same way, so the one coming in seems to push the other out.
  if (isSwitchRightToCenter) {
    popupIn->MoveRightToCenter();
    popupOut->MoveCenterToLeft();
  } else {
    popupIn->MoveLeftToCenter();
    popupOut->MoveCenterToRight();
  }
}

void GUIManager::AddOpenedCanvas(UICanvas* canvas) {
  // A popup that is already listed keeps its position; it isn't moved to the top.
  if (canvas && !Holds(m_CurrentOpenedPopup, canvas)) m_CurrentOpenedPopup.emplace_back(canvas);
  CleanOpenPopup();
}

void GUIManager::RemoveOpenedCanvas(UICanvas* popup) {
  std::erase(m_CurrentOpenedPopup, popup);
  CleanOpenPopup();
}

void GUIManager::CleanOpenPopup() {
  std::erase_if(m_CurrentOpenedPopup, [](const Ref<UICanvas>& popup) { return !popup; });
}

// But for the one that is seen, such as the hangar that has come back after the shop.
void GUIManager::RemoveMainPopups() {
  std::erase_if(m_CurrentOpenedPopup, [](const Ref<UICanvas>& popup) {
    constexpr UIID kMain[] = {UIID::CARD, UIID::DRONE_PANEL, UIID::UPGRADE, UIID::DAILY_QUEST, UIID::SHOP};
    if (!popup) return true;
    // Entries with other ids stay even when hidden, since they may be waiting to be shown again.
    // Of these five, one goes when it is inactive or already closing.
    return std::ranges::find(kMain, popup->ID()) != std::end(kMain) && (!popup->IsActive() || popup->IsClosing);
  });
}

void GUIManager::UpdateUIMainFunctionIngame() {
  const UICanvas* top = GetCurrentPopup();
  // Worked out at the moment of the call and not kept up to date, so it has to be called again
  // after the stack has changed.
  const bool isCovered =
      top && (top->ID() == UIID::RESULT || top->ID() == UIID::ASK_REVIVE || top->ID() == UIID::RESULT_ENDLESS);
  if (PanelIngame* panel = GetPanelIngame(); panel && panel->m_HUDInfo) panel->m_HUDInfo->SetActive(!isCovered);
  ShowPanelMainButtons(!isCovered);
}

void GUIManager::ShowAskOpenShop() {
  auto* message = Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return;
  message->Setup2ButtonState(GameText(61), GameText(104), GameText(63), GameText(101), {}, [] {
    // Runs when the player answers, perhaps much later, so the shop is fetched then and not while
    // the question is set up.
    UICanvas* shop = PreparePopup(UIID::InApp);
    g_Root->ShowUIPopup(shop, true);
    // ShowUIPopup puts up with a missing shop, but a call on it doesn't, hence the test.
    if (shop) shop->Call("OpenTabGem");
  });
  message->SetTextState(1);
  ShowUIPopup(message, false);
}

void GUIManager::ShowAskOpenGemShop() { RefusePayment(Shortage::GEM); }
void GUIManager::ShowAskOpenGoldShop() { RefusePayment(Shortage::GOLD); }

// Without the message screen nothing is shown and the callback is dropped, so callers can't count
// on being called back.
void GUIManager::ShowAskMessage(std::function<void()> okCallback) {
  auto* message = Get<PopupMessage>(UIID::MESSAGE);
  if (message) message->SetupStateErrorGem2(std::move(okCallback));
  ShowUIPopup(message, false);
}

void GUIManager::ShowErrorMessage(const std::string& title, const std::string& text, std::function<void()> okCallback) {
  // The stock messages share the screen under UIID::MESSAGE: while one is up, setting up another
  // changes the same screen instead of adding a second.
  auto* message = Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return;
  message->SetupOKState(title, text, std::move(okCallback));
  message->SetImage(Picture("ico-warn"));
  ShowUIPopup(message, false);
}

void GUIManager::ShowErrorNetworkConnection(std::function<void()> callback) {
  ShowErrorMessage(GameText(309), GameText(597), std::move(callback));
  // ShowErrorMessage doesn't hand its screen back, so it is fetched again. The label comes after
  // it because the setup in there could otherwise replace it.
  if (auto* message = Get<PopupMessage>(UIID::MESSAGE)) message->SetLeftButtonText(GameText(598));
}

void GUIManager::ShowAskingATT(std::function<void()> callback) {
  auto* popup = Get<PopupAskingATT>(UIID::POPUP_ASKING_ATT);
  if (popup) popup->Setup(std::move(callback));
  ShowUIPopup(popup, false);
}

void GUIManager::ShowLoading(bool isShow) {
  if (m_PopupLoading) m_PopupLoading->SetActive(isShow);
}

void GUIManager::ShowPanelMainButtons(bool isShow) {
  if (m_PanelMainButton) m_PanelMainButton->SetActive(isShow);
}

// Expects a button at scale 1, or mirrored at -1 along x: the squash ends at that scale whatever
// it was before.
void GUIManager::AddClickEvent(const Ref<Button>& button, std::function<void()> callback, bool isFlip) {
  const double side = isFlip ? -1 : 1;
  // The object is held by a reference that can go null, as the button may be destroyed before a
  // press arrives. The time is shared through a pointer, so copies of the listener keep one common
  // lock.
  button->AddListener([object = Ref<Object>(button->GetObject()), callback = std::move(callback), side,
                       readyAt = std::make_shared<double>(0)] {
    // A press at 10.00 locks the button until 10.05, as long as the squash lasts. Both run on real
    // time, so buttons also work while the game's time stands still.
    if (!object || Time::RealNow < *readyAt) return;
    *readyAt = Time::RealNow + kSquashSeconds;
    SoundManager::PlayButtonClick(object->Position());
    object->SetLocalScale({side, 0.9});
    ScaleTo(object.Get(), {side, 1}, kSquashSeconds).Real();
    // Comes last, when nothing here needs the button any more, since the callback may close its
    // screen.
    if (callback) callback();
  });
}

// Back from a duel into the lobby, for another one of the same kind.
void GUIManager::ShowUIInPanel(UIID id, PvPNextMatch&) {
  // The panel is shown before the room is entered, and the data is loaded in between; the invite
  // form below keeps the same order.
  ShowUIPanel(id);
  FlagManager::Instance()->LoadData();
  PhotonGUIManager::Enter(RoomMode::REMATCH);
}

void GUIManager::ShowUIInPanelInvite(UIID id, RoomMode roomMode, PvPNextMatch&) {
  // Unlike the rematch above, an invitation can come with popups open, which would otherwise stay
  // over the lobby.
  HideAllUIPopup();
  ShowUIPanel(id);
  FlagManager::Instance()->LoadData();
  PhotonGUIManager::Enter(roomMode);
}

void BackKeyManagerMain::EachFrame() {
  GUIManager* root = GUIManager::Instance();
  // Unlike the root's own handling, a blocker is asked at once here, and marked buttons aren't
  // looked for.
  if (!root || !Input::HasKeyBegun("Escape") || IsBlocked()) return;
  constexpr UIID kGoingBack[] = {UIID::UPGRADE, UIID::UPGRADE_SKILL, UIID::InApp, UIID::CARD, UIID::DAILY_QUEST};
  // The name of the scene isn't tested as in OnBackKey: without a popup, any scene that has this
  // component asks about quitting.
  if (UICanvas* top = root->GetCurrentPopup(); !top) {
    root->ShowUIPopup(root->GetUICanvasByID(UIID::QuitGame), false);
  } else if (std::ranges::find(kGoingBack, top->ID()) != std::end(kGoingBack)) {
    // These main screens go through OnBack, while the rest are closed outright. IsAvoidBackKey
    // isn't read here, so a popup that must stay open needs a BackKeyBlocker.
    top->OnBack();
  } else {
    top->OnClose();
  }
}
