/*
 * Implements the small components that screens are put together from: buttons, bars, labels, item
 * tiles, price buttons, tabs, scrolling lists and the language list. Their references come from
 * the layout; a screen then hands over values through calls such as Setup, Show or Choose. An
 * ItemPackage goes through ItemPicture, AmountOf and RarityOf to become the picture, text and
 * background of a tile. Components whose look depends on time or position work it out anew in
 * EachFrame, while game texts and prices listen to events instead.
 */
#include "ui/base/Widgets.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Camera.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIButton)
REGISTER(UIProgressBar)
REGISTER(UIProgressPiece)
REGISTER(UIGameText)
REGISTER(UITicker)
REGISTER(UIImageItem)
REGISTER(UIImageState)
REGISTER(UIChecker)
REGISTER(UIPackageItem)
REGISTER(UIRewardItem)
REGISTER(UIItemReward)
REGISTER(UIItemPack)
REGISTER(UIPriceButton)
REGISTER(Tabs)
REGISTER(UILanguageButton)
REGISTER(UILoading)
REGISTER(UIScrollContent)
REGISTER(UITutorialHand)
REGISTER(UIItem)
REGISTER(MyDropDown)
REGISTER(MyDropdownItem)
REGISTER(ImageController)
REGISTER(UIRemotedEvent)

namespace {

bool IsCard(Item item) { return item == Item::CARD || item == Item::RANDOM_CARD; }

// A certain machine shows itself, also in its pieces, and so does a certain card.
Picture ItemPicture(Item item, int machine, int cardLevel = 1) {
  // The level is raised to at least 1 because a package may carry 0 in id3. A card without a
  // machine number falls through to the plain item icon.
  if (IsCard(item) && machine > 0) return SpriteManager::GetCardSprite(machine, std::max(cardLevel, 1));
  if (PartOf(item) == PartType::NONE || machine < 1) return SpriteManager::GetItemSprite(item);
  return SpriteManager::GetMachineSprite(machine, 1, IsPiece(item) ? 5 : 1, PartOf(item));
}

// Nobody gets the same machine twice.
std::string AmountOf(const ItemPackage& package, std::string_view prefix) {
  // The order decides: cards get a word, whole machines and single devices get nothing, and the
  // rest get prefix and number, so 3 gems with "x" read "x3". An empty result also makes
  // UIItemPack::Show enlarge the picture.
  if (IsCard(package.item)) return GameText(184);
  if (PartOf(package.item) != PartType::NONE && !IsPiece(package.item)) return "";
  if (package.item == Item::DEVICE_ITEM && package.GetAmount() < 2) return "";
  return std::string(prefix) + std::to_string(package.GetAmount());
}

}

void UIButton::AddButtonEvent(std::function<void()> action) { GUIManager::AddClickEvent(m_Button, std::move(action)); }

void UIButton::Interactable(bool isInteractable) { m_Button->IsInteractable = isInteractable; }

void UIButton::Lock() {
  if (m_Lock) m_Lock->SetActive(true);
  if (IsUseEnableButton) m_Button->SetEnabled(false);
  if (!m_Animator) return;
  m_Animator->SetTrigger("Lock");
  // The trigger needs a frame to take effect, so switching the animator off is left to Freeze. An
  // inactive button gets the trigger but no Freeze.
  if (GetObject()->IsActive()) Start(Freeze());
}

Routine UIButton::Freeze() {
  // Switching the animator off at once would leave the old pose standing.
  co_await EndOfFrame();
  m_Animator->SetEnabled(false);
}

// Undoes Lock step by step. The animator has to be enabled again here, since Freeze left it off.
void UIButton::Unlock() {
  if (m_Lock) m_Lock->SetActive(false);
  if (IsUseEnableButton) m_Button->SetEnabled(true);
  if (m_Animator) m_Animator->SetEnabled(true);
}

void UIProgressBar::SetTextProgress(const std::string& text) {
  if (m_TextProgress) m_TextProgress->Set(text);
}

// The layout can fill in m_CurrentProgress directly, so it is passed through SetProgress once more
// to cap it at 1.
void UIProgressBar::Enabled() { SetProgress(m_CurrentProgress); }

void UIProgressBar::EachFrame() {
  // The full width is read again in each frame, so the bar follows a change of layout. At a width
  // of 200 and a progress of 0.25 the bar becomes 50 wide; its height stays.
  m_MaxProgressSize = std::abs(m_FullProgressBar->Size().x);
  m_ProgressBar->SetSize({m_MaxProgressSize * m_CurrentProgress, m_ProgressBar->Size().y});
}

void UIGameText::Created() {
  m_LabelText = Get<Text>();
  // The label is filled once here, as the event only reports later changes.
  UpdateText();
  EventManager::StartListening("UpdateText", this, &UIGameText::UpdateText);
}

void UIGameText::UpdateText() {
  if (!m_LabelText) return;
  const GameManager* hub = GameManager::Instance();
  const bool isReplaced =
      IsJapanFixed && !m_JapanFixedText.empty() && hub && hub->GetCurrentLanguage() == LANGUAGE_ID::JP;
  // This runs in both cases, so that the replacements disappear again when the language changes
  // away from Japanese.
  for (const Ref<Object>& replacement : m_JapanFixedText) replacement->SetActive(isReplaced);
  if (isReplaced) return m_LabelText->Set("");
  if (id == 0) return;
  const std::string& text = GameText(id);
  m_LabelText->Set(IsUppercase ? UpperCase(text) : text);
}

void UITicker::EachFrame() {
  // Without a function in m_Words the label keeps its text.
  if (Text* label = m_Words ? Get<Text>() : nullptr) label->Set(m_Words());
}

void UIImageItem::init(Item item, int id2) { m_Image->SetPicture(ItemPicture(item, id2)); }

void UIImageState::Created() {
  if (!GetObject()->Children().empty()) m_ActiveImage = GetObject()->Children().front();
}

void UIImageState::Turn(bool isOn) {
  if (m_ActiveImage) m_ActiveImage->SetActive(isOn);
}

void UIPackageItem::Setup(Picture sprite, const std::string& description) {
  image->SetPicture(sprite);
  amount->Set(description);
}

void UIRewardItem::Setup(Picture sprite, const std::string& content) {
  m_RewardImage->SetPicture(sprite);
  m_LabelCount->Set(content);
}

void UIItemReward::SetupItem(const ItemPackage& itemPackage) {
  // SetupEquipment hides the amount, so it has to run before the amount is switched on.
  SetupEquipment(itemPackage);
  m_Amount->SetActive(true);
  m_Amount->Set(std::to_string(itemPackage.GetAmount()));
}

void UIItemReward::SetupEquipment(const ItemPackage& itemPackage) {
  m_Amount->SetActive(false);
  m_ImageItem->SetPicture(SpriteManager::GetItemSprite(itemPackage.item));
}

// A device has its own, also while it isn't drawn yet which one it will be.
int RarityOf(const ItemPackage& package) {
  using enum Item;
  switch (package.item) {
    case DEVICE_ITEM: {
      const DeviceItemData* device = Catalogue().GetDeviceItemDataByID(package.id4);
      // An unknown device takes its rarity from id2: 3 stays 3, and 0 becomes 1. There is no upper
      // limit here; ColorOfRarity has its own.
      return std::max(device ? int(device->rarity) : package.id2, 1);
    }
    case MAIN_PART:
    case SUB_PART:
    case CORE_PART:
    case PET:
    case LEGEND_BOX: return 5;
    case EPIC_BOX:
    case DEVICE_BOX:
    case ALL_BOOSTER:
    case PERMANENT_RESELECT:
    case PERMANENT_DOUBLE_GOLD: return 4;
    case MAIN_PIECE:
    case SUB_PIECE:
    case CORE_PIECE:
    case RANDOM_PIECE:
    case CARD:
    case RANDOM_CARD:
    case LEGEND_BOX_KEY: return 3;
    case GEM:
    case NORMAL_BOX:
    case SPIN_TICKET:
    case GOLDEN_TICKET:
    case SUPER_BOOM:
    case SUPER_SHIELD: return 2;
    default: return 1;
  }
}

Color ColorOfRarity(int rarity) {
  constexpr Color kColors[] = {
      {0.45f, 0.95f, 0.55f, 1}, {0.4f, 0.7f, 1, 1}, {0.8f, 0.5f, 1, 1}, {1, 0.7f, 0.25f, 1}, {1, 0.4f, 0.35f, 1}};
  // Values outside the range take the nearest colour: 0 gives the first and 9 the fifth.
  return kColors[size_t(std::clamp(rarity, 1, 5)) - 1];
}

void UIItemPack::Setup(const ItemPackage& package, std::string_view prefix) {
  const DeviceItemData* device =
      package.item == Item::DEVICE_ITEM ? Catalogue().GetDeviceItemDataByID(package.id4) : nullptr;
  const Picture picture = device ? SpriteManager::GetDeviceItemSprite(device->GetSpriteName()) : Picture();
  // A device that isn't found, or has no picture, falls back to the picture of its item type.
  Show(picture ? picture : ItemPicture(package.item, package.id2, package.id3), AmountOf(package, prefix),
       IsPiece(package.item));
  // This comes after Show, which may set a background from m_BackgroundSprites; the one for the
  // rarity has to win. A LEGEND_BOX, for example, gets "slot-5".
  m_ImageBackground->SetPicture(Picture("slot-" + std::to_string(RarityOf(package))));
}

void UIItemPack::Show(Picture sprite, const std::string& description, bool isPiece) {
  m_Image->SetPicture(sprite);
  m_Image->GetObject()->SetLocalScale(description.empty() ? 1.18 : 1); // what has no number has its room
  m_Description->Set(description);
  m_ImagePiece->SetActive(isPiece);
  // Without exactly two sprites the background stays as it was.
  if (m_BackgroundSprites.size() == 2) m_ImageBackground->SetPicture(m_BackgroundSprites[isPiece ? 1 : 0]);
}

void UIPriceButton::Created() {
  // Each of these can change whether the player is able to pay, so each one checks the price
  // again.
  for (const char* event : {"UpdateGold", "UpdateDiamond", "UpdateStar", "UpdateEventItem"})
    EventManager::StartListening(event, this, &UIPriceButton::Update);
}

void UIPriceButton::Show(const Price& price) {
  // The text version clears m_HasPrice, hides the icon and makes the button pressable, so
  // everything that belongs to a currency price must follow it. Update comes last because it needs
  // m_Price and m_HasPrice.
  Show(price.amount.ToString2());
  ShowIcon(true);
  m_Icon->SetPicture(SpriteManager::GetItemSprite(price.currency));
  m_Price = price;
  m_HasPrice = true;
  Update();
}

void UIPriceButton::Show(const std::string& price, const std::string& oldPrice) {
  m_HasPrice = false;
  ShowIcon(false);
  m_Label->Set(price);
  m_Label->Tint = Color();
  m_OldPrice->SetActive(!oldPrice.empty());
  m_OldPrice->Set(oldPrice);
  m_Button->IsInteractable = true;
}

void UIPriceButton::ShowIcon(bool isShown) {
  m_Icon->SetActive(isShown);
  Rect& text = *m_Label->GetRect();
  // With an icon the text begins 6 to the right of it. Without one the left margin mirrors the
  // right: an OffsetMax.x of -12 gives 12 on the left, which centres the text.
  text.OffsetMin.x = isShown ? m_Icon->GetRect()->OffsetMax.x + 6 : -text.OffsetMax.x;
  text.Layout();
}

void UIPriceButton::Update() {
  // The events also reach buttons that show a store's own words, and those have no Price to
  // compare.
  if (!m_HasPrice) return;
  const bool isShort = ShortageOf(m_Price) != Shortage::NONE;
  m_Label->Tint = isShort ? Color{1, 0.75f, 0.7f, 1} : Color(); // on the dim button; a full red can't be read there
  if (Image* face = Get<Image>()) face->Tint = isShort ? Color{0.55f, 0.5f, 0.6f, 1} : Color();
  m_Icon->Tint = isShort ? Color{0.5f, 0.5f, 0.5f, 1} : Color();
  if (IsLockedWhenShort) m_Button->IsInteractable = !isShort;
}

void Tabs::Created() {
  const auto& tabs = GetObject()->Children();
  // The index is copied into each handler, while Chosen is read at the press. With IsOptional and
  // tab 2 chosen, pressing 2 again passes -1 and pressing 0 passes 0.
  for (int i = 0; i < int(tabs.size()); ++i)
    GUIManager::AddClickEvent(tabs[size_t(i)]->Get<Button>(),
                              [this, i] { Choose(i == Chosen && IsOptional ? -1 : i); });
  // Brings marks and pages in line with the Chosen of the layout before the first press.
  Choose(Chosen);
}

// An index of -1 matches no tab, so every mark and page goes off. Each child must have a "Chosen"
// object and a Button.
void Tabs::Choose(int index) {
  Chosen = index;
  int i = 0;
  for (const Object* tab : GetObject()->Children()) {
    const bool isChosen = i == index;
    Need(*tab, "Chosen").SetActive(isChosen);
    // The chosen tab can only be pressed where a second press has a meaning.
    Need<Button>(*tab).IsInteractable = IsOptional || !isChosen;
    // There may be fewer pages than tabs.
    if (size_t(i) < m_Pages.size()) m_Pages[size_t(i)]->SetActive(isChosen);
    ++i;
  }
}

void UILoading::EachFrame() {
  const int count = int(m_LoadingTiles.size());
  for (int i = 0; i < count; ++i) {
    // Adding count keeps the index from going negative: with 8 tiles, the head at 2 and i at 3, it
    // is tile 7. An empty list never gets here, so nothing is divided by 0.
    const auto& tile = m_LoadingTiles[(m_CurrentTile - i + count) % count];
    // The tail fades from 1 over 0.8, 0.6, 0.4 and 0.2 to 0; tiles further back stay at 0.
    if (tile) tile->Tint.a = std::max(1 - 0.2f * i, 0.0f);
  }
  m_CooldownTime -= Time::RealDelta;
  if (m_CooldownTime > 0) return;
  // The time is set, not added to, so a long frame moves the head by one tile at most.
  m_CooldownTime = 0.1;
  if (++m_CurrentTile >= count) m_CurrentTile = 0;
}

void UIScrollContent::AddIgnoreList(Object* object) {
  if (std::ranges::find(m_IgnoreList, object) == m_IgnoreList.end()) m_IgnoreList.emplace_back(object);
}

void UIScrollContent::EachFrame() {
  const std::vector<Object*> children = GetObject()->Children();
  // Rows are placed by their middle: at a height of 100 and a start of 0 the first lies at -50 and
  // the next at -150.
  const double top = -m_ContentHeight * 0.5 - m_StartPosY;
  const int count = int(children.size());
  double depth = 0;
  int rows = 0;
  const auto place = [&](Object* child, double low, double high) {
    child->SetLocalPosition({0, top - depth});
    // The row must be moved before its height in the view is read. Rows that are switched off are
    // moved too, which lets them come back when they scroll into view.
    const double height = Camera::ToView(child->Position()).y;
    child->SetActive(low < height && height < high);
    ++rows;
  };
  const auto isIgnored = [this](Object* child) { return std::ranges::find(m_IgnoreList, child) != m_IgnoreList.end(); };
  for (int i = 0; i < count; ++i) {
    Object* child = children[IsReverse ? count - 1 - i : i];
    if (isIgnored(child)) continue;
    if (IsReverse) {
      // In reverse the last child comes first, and all rows are equally far apart; m_SkipHeight
      // plays no part.
      depth = m_ContentHeight * rows;
      place(child, m_BottomOffsetY, m_TopOffsetY + 1);
    } else {
      // m_SkipHeight counts children, ignored ones included, and entry 0 is the distance between
      // the first two. With {150} and a height of 100 the depths are 0, 150 and 250. For the first
      // child this index wraps around, but the test of i keeps it from being used.
      const size_t above = size_t(i) - 1;
      if (i > 0) depth += above < m_SkipHeight.size() ? m_SkipHeight[above] : m_ContentHeight;
      place(child, -0.1, 1.1);
    }
  }
  // Going forward, one row is added for the last child: the depth of 250 above makes 350, and 425
  // with the 75 below.
  const double height = IsReverse ? m_ContentHeight * rows : m_ContentHeight + depth;
  if (Rect* rect = Get<Rect>()) rect->SetSize({rect->Size().x, height + m_StartPosY * 0.5 + 75});
}

void UITutorialHand::Active(Object* target) {
  m_Target = target;
  IsFollowingTarget = true;
  SetActive(true);
}

void UITutorialHand::Deactive() {
  m_Target = nullptr;
  IsFollowingTarget = false;
  SetActive(false);
}

void UITutorialHand::EachFrame() {
  if (IsFollowingTarget && m_Target) SetPosition(m_Target->Position());
}

void UIItem::Setup(int, int, int, int, int) {
  if (m_StarPanel) m_StarPanel->SetActive(true);
}

void UIItem::OnClick() {
  // Calling an empty std::function would throw.
  if (m_OnClickCallback) m_OnClickCallback();
}

void MyDropDown::FirstFrame() {
  std::vector<LanguageInfo> languages = Catalogue().GetLanguageInfos();
  // Only languages whose text file is there are offered.
  std::erase_if(languages, [](const LanguageInfo& language) {
    return !Files::Exists(Files::Assets() + "/texts/" + language.fileName + ".json");
  });
  FillList(m_Items, _DropdownItem, languages.size(), [&](MyDropdownItem& item, int i) {
    const bool isCurrent = languages[i].languageID == GameManager::GetCurrentLanguage();
    item.m_LanguageID = languages[i].languageID;
    item._Text->Set(languages[i].name);
    item._Toggle->Set(isCurrent, false);
    if (isCurrent) _selectedCurrent->Set(languages[i].name);
    // Added after Set, so marking the current language can't lead to Choose through this listener.
    // The toggle that goes off reports as well, hence the test of isOn.
    item._Toggle->AddListener([this, row = Ref<MyDropdownItem>(&item)](bool isOn) {
      if (isOn && row) Choose(*row);
    });
  });
  GUIManager::AddClickEvent(_Arrow, [this] { Show(); });
}

void MyDropDown::Show() {
  // The blocker doubles as the sign that the list is open; a second one would be left behind by
  // Hide.
  if (_blocker) return;
  _DropdownList->SetActive(true);
  Canvas* list = _DropdownList->GetOrAdd<Canvas>();
  _blocker = Object::Make("Blocker", GUIManager::Instance()->GetMainCanvas());
  Rect* rect = _blocker->Add<Rect>();
  rect->AnchorMin = {0, 0};
  rect->AnchorMax = {1, 1};
  rect->Layout();
  Canvas* canvas = _blocker->Add<Canvas>();
  canvas->SortingLayer = list->SortingLayer;
  // One below the list: with the list at 10 the blocker is at 9, so the rows still get their taps
  // and those beside them land on the blocker.
  canvas->SetOrder(list->Order - 1);
  _blocker->Add<Button>()->AddListener([this] { Hide(); });
  _blocker->Add<BackKeyButton>();
}

void MyDropDown::Choose(const MyDropdownItem& item) {
  Catalogue().LoadGameText(item.m_LanguageID);
  _selectedCurrent->Set(item._Text->Value);
  Hide();
}

void MyDropDown::Hide() {
  _DropdownList->SetActive(false);
  // Disabled calls Hide too, also when the list was never opened, so there may be no blocker.
  if (_blocker) _blocker->Destroy();
}
