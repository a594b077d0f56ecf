#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Animator.h"
#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/Price.h"

struct ItemPackage;
enum class LANGUAGE_ID;

// The small parts that screens are assembled from; assets/screens/README.md shows which templates go with them. What a
// layout leaves out of them is skipped.

// A button that can show a lock.
class UIButton : public Component {
 public:
  Ref<Button> m_Button; // itself, unless the template names another
  Ref<Object> m_Lock;
  Ref<Animator> m_Animator;
  bool IsUseEnableButton = false; // a locked button can't be pressed
  FIELDS(Component, m_Button, m_Lock, m_Animator, IsUseEnableButton)

  void AddButtonEvent(std::function<void()> action);
  void Interactable(bool isInteractable);
  void Lock(); // plays "Lock" and freezes its first pose
  void Unlock();

 private:
  Routine Freeze();
};

// A bar that is full at 1, with a text on it. Its template is "ProgressBar".
class UIProgressBar : public Component {
 public:
  Ref<Rect> m_FullProgressBar, m_ProgressBar;
  Ref<Text> m_TextProgress;
  double m_MaxProgressSize = 0, m_CurrentProgress = 0;
  FIELDS(Component, m_FullProgressBar, m_ProgressBar, m_TextProgress, m_CurrentProgress)

  void SetProgress(double f) { m_CurrentProgress = std::min(f, 1.0); }
  void SetTextProgress(const std::string& text);
  void Enabled() override;
  void EachFrame() override;
};

// One of a row of lights, on or off.
class UIProgressPiece : public Component {
 public:
  Ref<Object> frontImg, behindImg;
  FIELDS(Component, frontImg, behindImg)
  void Mark() { frontImg->SetActive(true); }
  void Unmark() { frontImg->SetActive(false); }
};

// A label that shows a game text in the player's language and follows every change of it.
class UIGameText : public Component {
 public:
  int id = 0; // 0 keeps the label's own text
  bool IsUppercase = false, IsJapanFixed = false;
  std::vector<Ref<Object>> m_JapanFixedText; // what few labels show in their place in Japanese
  FIELDS(Component, id, IsUppercase, IsJapanFixed, m_JapanFixedText)

  void Created() override;
  void UpdateText();

 private:
  Ref<Text> m_LabelText;
};

// A label that asks for its words in every step. Tick makes it.
class UITicker : public Component {
 public:
  std::function<std::string()> m_Words;
  void Enabled() override { EachFrame(); }
  void EachFrame() override;
};

// The icon of an item, or the machine that its pieces make.
class UIImageItem : public Component {
 public:
  Ref<Image> m_Image;
  FIELDS(Component, m_Image)
  void init(Item item, int id2 = 0);
};

// An image that is on or off: its first child.
class UIImageState : public Component {
 public:
  void Created() override;
  void Turn(bool isOn);
  void Show(bool isShow) { SetActive(isShow); }

 private:
  Ref<Object> m_ActiveImage;
};

// A box with a tick in it.
class UIChecker : public Component {
 public:
  Ref<Object> m_CheckedImage;
  FIELDS(Component, m_CheckedImage)
  void Check(bool isCheck) { m_CheckedImage->SetActive(isCheck); }
};

// A picture with a text: what an offer, a result and a watched video hold. New screens take UIItemPack.
class UIPackageItem : public Component {
 public:
  Ref<Image> image;
  Ref<Text> amount;
  FIELDS(Component, image, amount)
  void Setup(Picture sprite, const std::string& description);
};

class UIRewardItem : public Component {
 public:
  Ref<Image> m_RewardImage;
  Ref<Text> m_LabelCount;
  FIELDS(Component, m_RewardImage, m_LabelCount)
  void Setup(Picture sprite, const std::string& content);
};

class UIItemReward : public Component {
 public:
  Ref<Image> m_ImageItem;
  Ref<Text> m_Amount;
  FIELDS(Component, m_ImageItem, m_Amount)
  void Setup(const ItemPackage& itemPackage) { SetupItem(itemPackage); }
  void SetupItem(const ItemPackage& itemPackage);
  void SetupEquipment(const ItemPackage& itemPackage); // without an amount
};

// How rare something is, from 1 (common) to 5 (legendary), and the colour of that.
int RarityOf(const ItemPackage& package);
Color ColorOfRarity(int rarity);

// The tile of a reward, or of what a pack or an offer holds: its picture, how much of it, and a mark on pieces of a
// machine, on the colour of its rarity. Lists of them are filled with FillList. Its template is "RewardTile".
class UIItemPack : public Component {
 public:
  Ref<Image> m_Image, m_ImageBackground;
  Ref<Text> m_Description;
  Ref<Object> m_ImagePiece, m_UITicked;
  std::vector<Picture> m_BackgroundSprites; // of an item, and of pieces
  FIELDS(Component, m_Image, m_ImageBackground, m_Description, m_ImagePiece, m_UITicked, m_BackgroundSprites)

  void Setup(const ItemPackage& package, std::string_view prefix = ""); // of the amount: "x" or "+"
  void Setup(Picture sprite, const std::string& description) { Show(sprite, description, false); }
  void SetupPiece(Picture sprite, const std::string& description) { Show(sprite, description, true); }
  void SetDescription(const std::string& text) { m_Description->Set(text); }
  void SetTicked(bool isTicked) { m_UITicked->SetActive(isTicked); }

 private:
  void Show(Picture sprite, const std::string& description, bool isPiece);
};

// A button with a price on it: the currency's icon and how much, red while the player hasn't got it. What it calls pays
// with Pay, which leads to the shop. Its template is "PriceButton".
class UIPriceButton : public Component {
 public:
  Ref<Button> m_Button; // itself
  Ref<Image> m_Icon;
  Ref<Text> m_Label, m_OldPrice;
  bool IsLockedWhenShort = false; // can't be pressed by who can't pay
  FIELDS(Component, m_Button, m_Icon, m_Label, m_OldPrice, IsLockedWhenShort)

  void Created() override;
  void Show(const Price& price);
  // In the words of a store, with the price that a sale replaces.
  void Show(const std::string& price, const std::string& oldPrice = "");

 private:
  void Update();               // follows what the player has
  void ShowIcon(bool isShown); // the text stands beside it, or in the middle
  Price m_Price;
  bool m_HasPrice = false;
};

// A row of tabs, one of them chosen; of its pages, in the same order, only that one's is shown. What else a tab does
// its button calls. Its children build on "Tab".
class Tabs : public Component {
 public:
  std::vector<Ref<Object>> m_Pages;
  int Chosen = 0;          // -1 is none
  bool IsOptional = false; // a second press on a tab closes its page
  FIELDS(Component, m_Pages, Chosen, IsOptional)

  void Created() override;
  void Choose(int index);
};

// A language to choose.
class UILanguageButton : public Component {
 public:
  Ref<Text> m_LabelLanguageName;
  Ref<Image> m_ButtonImage;
  LANGUAGE_ID m_LanguageID{};
  std::string m_LanguageFileName;
  FIELDS(Component, m_LabelLanguageName, m_ButtonImage, m_LanguageID, m_LanguageFileName)
  void SetLanguageName(const std::string& text) { m_LabelLanguageName->Set(text); }
  void SetButtonImageColor(Color color) { m_ButtonImage->Tint = color; }
};

// A ring of tiles with a bright head that goes round.
class UILoading : public Component {
 public:
  std::vector<Ref<Image>> m_LoadingTiles;
  FIELDS(Component, m_LoadingTiles)
  void EachFrame() override;

 private:
  int m_CurrentTile = 0;
  double m_CooldownTime = 0.1;
};

// Lays its children out one below the other, switches off those far outside the view, and grows with them.
class UIScrollContent : public Component {
 public:
  std::vector<Ref<Object>> m_IgnoreList;
  double m_ContentHeight = 100; // from row to row
  double m_StartPosY = 0;
  double m_TopOffsetY = 0.1, m_BottomOffsetY = -0.1; // of the view, in the reverse order
  std::vector<double> m_SkipHeight;                  // distances of the first rows that differ
  bool IsReverse = false;
  FIELDS(Component, m_IgnoreList, m_ContentHeight, m_StartPosY, m_TopOffsetY, m_BottomOffsetY, m_SkipHeight, IsReverse)

  void AddIgnoreList(Object* object);
  void EachFrame() override;
};

class UITutorialHand : public Component {
 public:
  void Active(Object* target);
  void Deactive();
  void EachFrame() override;

 private:
  bool IsFollowingTarget = false;
  Ref<Object> m_Target;
};

// A cell of the inventory.
class UIItem : public Component {
 public:
  Ref<Image> m_ItemImage, m_RarityImage, m_HeroIcon, m_FlashImage;
  Ref<Text> m_LabelID, m_LabelLevel;
  Ref<Object> m_StarPanel, m_LockPanel, m_SelectionTick, m_DeactivatedPanel, m_ContentParent;
  std::vector<Ref<Object>> m_Stars;
  bool IsActive = true, IsLock = false;
  FIELDS(Component, m_ItemImage, m_RarityImage, m_HeroIcon, m_FlashImage, m_LabelID, m_LabelLevel, m_StarPanel,
         m_LockPanel, m_SelectionTick, m_DeactivatedPanel, m_ContentParent, m_Stars, IsActive, IsLock)
  HANDLERS(Component, OnClick)
  std::function<void()> m_OnClickCallback;

  void Setup(int inventoryID, int deviceID, int rarity, int level, int rank);
  void OnClick();
};

class MyDropdownItem;

// The choice of the language. A tap anywhere outside the open list closes it.
class MyDropDown : public Component {
 public:
  Ref<Button> _Arrow;
  Ref<Object> _DropdownList;
  Ref<MyDropdownItem> _DropdownItem; // the first row; the others are copies
  Ref<Text> _selectedCurrent;
  FIELDS(Component, _Arrow, _DropdownList, _DropdownItem, _selectedCurrent)
  HANDLERS(Component, Show, Hide)

  void FirstFrame() override;
  void Disabled() override { Hide(); }
  void Show();
  void Hide();
  void Choose(const MyDropdownItem& item);

 private:
  std::vector<Ref<MyDropdownItem>> m_Items;
  Ref<Object> _blocker;
};

class MyDropdownItem : public Component {
 public:
  Ref<Text> _Text;
  Ref<Toggle> _Toggle;
  Ref<MyDropDown> _MyDropDown;
  FIELDS(Component, _Text, _Toggle, _MyDropDown)

  LANGUAGE_ID m_LanguageID{};
};

// Dresses the pictures of an animated figure when it is made.
class ImageController : public Component {
 public:
  bool IsShadownOn = false;
  void TurnShadow(bool isOn) { IsShadownOn = isOn; }
};

// Marks a control that remote events may change.
class UIRemotedEvent : public Component {};
