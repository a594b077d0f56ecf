/*
 * Shows the loot boxes and leads the player from a kind of box to its rewards. A chosen card sets
 * the selected type; a press then opens a held box or brings up the panel to buy one, and bought
 * boxes and those for a video end in OpenBox too. OpenBox gets the rewards first and hands them to
 * the Reveal routine, which merely shows them. While that runs, the active m_Opening object is the
 * sign that turns other openings away, until EndOpening switches it off. Counts and prices are
 * read from the profile again at each redraw.
 */
#include "shop/UIBoxPanel.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Animator.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(UIBoxCard)
REGISTER(UIBoxPreview)
REGISTER(UIBoxPanel)
REGISTER(PopupBox)
REGISTER(UIBoxCount)

namespace {

constexpr int kKeysForBox = GameData::LEGEND_BOX_KEY_PRICE;

// None held gives an empty text, so that the label shows nothing instead of "x0".
std::string CountOf(BoxType type) {
  const int count = BoxKind::Of(type).held(Profile());
  return count > 0 ? "x" + std::to_string(count) : "";
}

bool IsFree(BoxType type) { return type == BoxType::NORMAL && Profile().GetFreeNormalBox() > 0; }

}

void UIBoxCard::Setup(BoxType type) {
  m_Type = type;
  const BoxKind& kind = BoxKind::Of(type);
  const bool isLocked = type == BoxType::DEVICE && !Tutorials().IsGoodToUnlockCraftingMode();
  // With no legend box in hand, the card shows the progress in keys instead of the invitation to
  // open.
  const bool isForKeys = type == BoxType::LEGEND && kind.held(Profile()) == 0;
  m_Picture->SetPicture(SpriteManager::GetItemSprite(kind.item));
  m_Name->Set(UpperCase(GameText(kind.name)));
  m_Count->Set(CountOf(type));
  m_Open->SetActive(!isLocked && !isForKeys);
  m_Open->Get<Text>()->Set(GameText(IsFree(type) ? 130 : 213));
  m_Lock->SetActive(isLocked);
  m_Lock->Set(Format(GameText(251), 35));
  const int keys = Profile().GetLegendBoxKey();
  m_KeyProgress->SetActive(isForKeys);
  // Without the cast this would be a division of whole numbers, and the bar would stay at 0 until
  // the last key.
  m_KeyProgress->SetProgress(double(keys) / kKeysForBox);
  m_KeyProgress->SetTextProgress(std::to_string(keys) + "/" + std::to_string(kKeysForBox));
  Get<Button>()->IsInteractable = !isLocked && !isForKeys;
}

void UIBoxCard::EachFrame() {
  m_Time->SetActive(m_Type == BoxType::NORMAL && !IsFree(m_Type));
  m_Time->Set(GameText(130) + " " + Profile().GetTimeToNextFreeNormalBox());
}

// Lays the tiles out anew for the present m_Way. At 400, the first tile shows content 400 / 182 =
// 2 and has its centre at 91 - 36 = 55. The index wraps round, so the row has no end.
void UIBoxPreview::Setup() {
  constexpr double kTile = 182;
  const auto contents = ChancesOf(BoxType::NORMAL);
  const auto first = size_t(m_Way / kTile);
  // Two more tiles than fit cover the rest of the width and the gap that scrolling opens on the
  // right. A width of 1000 gives 5 + 2 = 7 tiles, which still reach 1092 when shifted by nearly a
  // whole tile.
  FillList(m_Tiles, m_TilePrefab, size_t(Canvas::Size().x / kTile) + 2, [&](UIItemPack& tile, int i) {
    tile.Setup(contents[(first + size_t(i)) % contents.size()].first, "+");
    tile.Get<Rect>()->SetAnchoredPosition({(i + 0.5) * kTile - std::fmod(m_Way, kTile), 0});
  });
}

void UIBoxPreview::EachFrame() {
  if (!IsScrolling || m_Tiles.empty()) return;
  m_Way += 150 * Time::RealDelta;
  Setup();
}

void UIBoxPanel::Created() { EventManager::StartListening("UpdateBox", this, &UIBoxPanel::OnBoxesChanged); }

// What was being opened is the player's already. He sees it when he is back.
void UIBoxPanel::Disabled() {
  if (m_Opening->IsSelfActive()) EndOpening();
  for (const char* event : {"HideHUD", "UpdateGold", "UpdateDiamond"}) EventManager::TriggerEvent(event);
}

void UIBoxPanel::Setup() {
  EventManager::TriggerEvent("FloatHUD");
  // A Reveal still under way has to stop first, or it would go on turning tiles and call
  // EndOpening over the fresh list.
  StopRoutines();
  for (const Ref<Object>& part : {m_PanelRewards, m_PanelBuyBox, m_PanelInfo, m_Opening}) part->SetActive(false);
  m_BoxList->SetActive(true);
  // A stopped Reveal never reaches EndOpening, which would have switched the button on again.
  m_ButtonOpen->IsInteractable = true;
  m_Preview->Setup();
  UpdateBoxContent();
}

void UIBoxPanel::UpdateBoxContent() {
  // Card 0 stands for the box type with the value 1, so the cards must lie in the order of the
  // BoxType values.
  for (size_t i = 0; i < m_Cards.size(); ++i) m_Cards[i]->Setup(static_cast<BoxType>(i + 1));
  const BoxKind& kind = BoxKind::Of(m_SelectedBoxType);
  m_Title->Set(UpperCase(GameText(kind.name)));
  m_Count->Set(CountOf(m_SelectedBoxType));
  const std::string paint = "_" + std::to_string(int(m_SelectedBoxType));
  m_Box->SetPicture(Picture("box-body" + paint));
  m_Lid->SetPicture(Picture("box-lid" + paint));
  ShowCost();
  // Legend boxes can't be bought here, so without one in hand there is nothing to press.
  m_ButtonOpen->SetActive(m_SelectedBoxType != BoxType::LEGEND || kind.held(Profile()) > 0);
  m_TextOpen->Set(GameText(IsFree(m_SelectedBoxType) ? 130 : 213));
  m_ButtonWatch->SetActive(!IsStandAlone && IsFree(m_SelectedBoxType) && Profile().GetAdsNormalBox() > 0);
}

// How many are left, or what the next one costs.
void UIBoxPanel::ShowCost() {
  const BoxKind& kind = BoxKind::Of(m_SelectedBoxType);
  const int left = kind.held(Profile());
  // A kind without a price isn't for sale: with none left it shows its own icon and "x0".
  const bool isForSale = left == 0 && kind.price;
  m_CostIcon->SetPicture(SpriteManager::GetItemSprite(isForSale ? kind.currency : kind.item));
  m_TextCost->Set(isForSale ? kind.GetPrice().amount.ToString2() : "x" + std::to_string(left));
}

void UIBoxPanel::OnBoxesChanged() {
  OnCloseBuyBox();
  UpdateBoxContent();
}

void UIBoxPanel::ShowPanelPreopen(int type) {
  m_SelectedBoxType = static_cast<BoxType>(type);
  m_BoxList->SetActive(false);
  m_PanelRewards->SetActive(true);
  m_Box->Get<Animator>()->Play("Closed");
  for (const Ref<UIItemPack>& reward : m_Rewards) reward->SetActive(false);
  UpdateBoxContent();
}

void UIBoxPanel::OnPreOpen() {
  if (BoxKind::Of(m_SelectedBoxType).held(Profile()) > 0)
    OpenBox();
  else if (m_SelectedBoxType != BoxType::LEGEND)
    OnOpenBuyBox();
}

void UIBoxPanel::OpenBox() {
  // The callback of a video can get here while another box opens. Its box is in store by then and
  // stays there.
  if (m_Opening->IsSelfActive()) return;
  OnCloseBuyBox();
  SoundManager::OpenBox();
  EventManager::TriggerEvent("HideHUD");
  Start(Reveal(OpenLootBox(m_SelectedBoxType, IsStandAlone)));
}

// The lid flies off, in a light that tells how good the best reward is. That one comes last.
Routine UIBoxPanel::Reveal(ItemPackageList rewards) {
  // The sort goes from low to high and keeps the order of equals: rarities 3, 1, 3, 2 become 1, 2,
  // 3, 3. The beam's colour and the last sound rely on the best being at the back.
  std::ranges::stable_sort(rewards, {}, [](const auto& reward) { return RarityOf(*reward); });
  m_Opening->SetActive(true);
  // The hurry of an earlier opening must not carry over, or this one would skip its waits.
  m_ButtonOpen->IsInteractable = m_IsHurried = false;
  FillList(m_Rewards, m_UIBoxRewardPrefab, rewards.size(), [&rewards](UIItemPack& tile, int i) {
    tile.Setup(*rewards[size_t(i)]);
    // Scale 0 keeps the tiles out of sight until their turn. EndOpening sets the scale to 1 in any
    // case.
    tile.GetObject()->SetLocalScale(0);
  });
  if (!rewards.empty()) m_Beam->Tint = ColorOfRarity(RarityOf(*rewards.back()));
  m_Box->Get<Animator>()->Play("Open");
  co_await Linger(1);
  UpdateBoxContent();
  for (size_t i = 0; i < rewards.size(); ++i) {
    m_Rewards[i]->Get<Animator>()->Play("Turn");
    i + 1 == rewards.size() ? SoundManager::OnBestBoxItemShow() : SoundManager::OnBoxItemShow();
    co_await Linger(0.5);
  }
  EndOpening();
}

// Waits frame by frame, so that a tap ends the present wait at once. The flag stays set until the
// next Reveal, so the later waits pass at once as well. Unhurried, five rewards take 1 + 5 * 0.5 =
// 3.5 seconds.
Routine UIBoxPanel::Linger(double seconds) {
  for (double passed = 0; passed < seconds && !m_IsHurried; passed += Time::RealDelta) co_await NextFrame();
}

// Ends an opening that ran its course as well as one that Disabled cuts short, so it must bring
// tiles to full size whose turn never came.
void UIBoxPanel::EndOpening() {
  for (const Ref<UIItemPack>& reward : m_Rewards) reward->GetObject()->SetLocalScale(1);
  m_ButtonOpen->IsInteractable = true;
  m_Opening->SetActive(false);
  UpdateBoxContent();
  for (const char* event : {"UpdateGold", "UpdateDiamond"}) EventManager::TriggerEvent(event);
}

void UIBoxPanel::OnCloseOpenBoxPanel() {
  m_PanelRewards->SetActive(false);
  m_BoxList->SetActive(true);
  EventManager::TriggerEvent("FloatHUD");
}

// Ways to a box.

void UIBoxPanel::OnOpenBuyBox() {
  const BoxKind& kind = BoxKind::Of(m_SelectedBoxType);
  const bool isNormal = m_SelectedBoxType == BoxType::NORMAL;
  const bool isSoldOut = isNormal && Profile().IsMaxDailyBoughtBox();
  m_PanelBuyBox->SetActive(true);
  m_TextAbout->Set(GameText(kind.about));
  m_ButtonBuy->Show(kind.GetPrice());
  m_ButtonBuy->m_Button->IsInteractable = !isSoldOut;
  m_TextDaily->SetActive(isNormal);
  m_TextDaily->Set(Profile().GetDailyBoughtBoxProgress());
  m_TextDaily->Tint = isSoldOut ? Color{1, 0, 0, 1} : Color{1, 0.92f, 0.016f, 1};
  m_TextRefresh->SetActive(isSoldOut);
  m_BuyByVideo->SetActive(isNormal);
  // kind.packID has to name a pack that the catalogue knows, as the result is used straight away.
  m_StorePack->Setup(*Catalogue().GetIAPPackageByProductID(kind.packID));
}

void UIBoxPanel::EachFrame() {
  const bool isReady = Profile().GetAdsNormalBox() > 0;
  m_ButtonBuyByVideo->IsInteractable = isReady;
  m_TextVideo->Set(isReady ? GameText(89) : Profile().GetTimeToNextAdsNormalBox());
}

void UIBoxPanel::OnCloseBuyBox() { m_PanelBuyBox->SetActive(false); }

void UIBoxPanel::OnBuyBox() {
  const BoxKind& kind = BoxKind::Of(m_SelectedBoxType);
  const bool isNormal = m_SelectedBoxType == BoxType::NORMAL;
  // These checks stand before Pay, so that a press during an opening or past the daily limit costs
  // nothing.
  if (m_Opening->IsSelfActive() || (isNormal && Profile().IsMaxDailyBoughtBox())) return;
  // The daily count and the box follow only when Pay succeeds.
  if (!Pay(kind.GetPrice(), CONSUME_CHANNEL::SPIN_BOX)) return;
  if (isNormal) Profile().IncreaseDailyBoughtBox();
  kind.add(Profile());
  OpenBox();
}

void UIBoxPanel::OnWatch() {
  if (m_Opening->IsSelfActive() || Profile().GetAdsNormalBox() < 1) return;
  // The panel may be gone when the video ends. So the box is credited first, whatever became of
  // the panel, and self is checked only for opening it.
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::NORMAL_BOX, [self = Ref<UIBoxPanel>(this)] {
    PlayerProfile& profile = Profile();
    profile.ConsumeAdsNormalBox();
    profile.AddStorageNormalBox(1); // his free one stays his
    AnalyticsManager::LogWatchVideoNormalBoxSuccess();
    if (self && self->IsActive()) self->OpenBox(); // else he can open it later
  });
}

// What can be in the box, and how likely it is to come next.
void UIBoxPanel::OnInfo() {
  const bool isShown = !m_PanelInfo->IsSelfActive();
  m_PanelInfo->SetActive(isShown);
  if (isShown) ShowChances(m_Chances, m_ChancePrefab, ChancesOf(m_SelectedBoxType));
}

void UIBoxCount::EachFrame() {
  const int boxes = Profile().GetTotalStorageNormalBox() + Profile().GetTotalStorageEpicBox();
  m_TextBoxCount->Set(boxes > 0 ? "x" + std::to_string(boxes) : "");
}
