/*
 * Builds the shop's rows for machines and skills and sells their next step. A row's UpdateContent
 * reads the profile and calls Offer or Withdraw; a press on a price goes through Pay to OnPaid,
 * which changes the profile and draws the row again. The lists above the rows fill them for the
 * chosen tab and give a first-time lesson, during which the machine list can hold the player until
 * gold is pressed.
 */
#include "ui/hangar/UpgradeLists.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"
#include "ui/hangar/UIMachineDetails.h"
#include "ui/hangar/UIMiniSelector.h"
#include "ui/menus/PopupMessage.h"
#include "ui/menus/PopupTutorial.h"

REGISTER(UpgradeRow)
REGISTER(UIShopItemInfo)
REGISTER(SkillItem)
REGISTER(UpgradeList)
REGISTER(PanelShop)
REGISTER(PopupUpgradeSkill)

namespace {

constexpr int kTopSkill = 5;

// A count above the number of marks shows them all, and zero hides them all.
void ShowFirst(const std::vector<Ref<Object>>& marks, int count) {
  for (int i = 0; i < int(marks.size()); ++i) marks[size_t(i)]->SetActive(i < count);
}

}

void UpgradeRow::Created() { EventManager::StartListening("UpdateShopInfo", this, &UpgradeRow::UpdateContent); }

void UpgradeRow::Offer(const BigNumber& gold, int gems, int stars, CURRENCY_UNIT currency) {
  // The prices are kept because OnGold and OnGem charge these values, so a row always asks for
  // what it last offered.
  m_Gold = gold, m_Gems = gems, m_Stars = stars;
  const bool isFree = gold == 0;
  isFree ? m_ButtonGold->Show(GameText(130)) : m_ButtonGold->Show({Item::GOLD, gold});
  m_ButtonGem->Show({Item::GEM, gems});
  m_ButtonGold->SetActive(currency != CURRENCY_UNIT::GEM);
  // A price of zero gold is shown as a text on the gold button, and the gem button is hidden so
  // that nobody pays gems for a free step.
  m_ButtonGem->SetActive(currency != CURRENCY_UNIT::GOLD && !isFree);
  m_TextRequired->SetActive(stars > 0 && !ProfileManager::Instance()->IsEnoughStar(stars));
  m_TextRequired->Set(Format(GameText(85), stars));
}

void UpgradeRow::Withdraw() {
  m_ButtonGold->SetActive(false);
  m_ButtonGem->SetActive(false);
}

void UpgradeRow::OnGold() {
  // Stars are checked before Pay, so a player who is short of them loses no gold. They are a
  // condition and are not spent here.
  if (!Profile().IsEnoughStar(m_Stars)) {
    GUIManager::Instance()->ShowErrorMessage(GameText(83), Format(GameText(85), m_Stars));
    if (auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE)) {
      message->SetTextState(3);
      message->ShowStars(m_Stars);
    }
  } else if (Pay({Item::GOLD, m_Gold}, Channel())) {
    OnPaid();
  }
}

void UpgradeRow::OnGem() {
  if (Pay({Item::GEM, m_Gems}, Channel())) OnPaid();
}

// Machines.

void UIShopItemInfo::Setup(PartType type, int id) {
  _ItemType = type;
  _Id = id;
  UpdateContent();
}

void UIShopItemInfo::OnGold() {
  // The lesson ends on the press itself, before the payment, so a player who lacks the gold or the
  // stars is released as well.
  EndLesson();
  UpgradeRow::OnGold();
}

void UIShopItemInfo::EndLesson() {
  // The pointer doubles as the flag of a running lesson: OnPaid calls this again after a gold
  // payment, and the event must not fire twice.
  if (!_TutButtonUpgrade->IsSelfActive()) return;
  _TutButtonUpgrade->SetActive(false);
  EventManager::TriggerEvent("ShowTutInButtonUpgradeGoldDone");
}

bool UIShopItemInfo::PointAtGold() {
  _TutButtonUpgrade->SetActive(m_ButtonGold->GetObject()->IsSelfActive());
  return _TutButtonUpgrade->IsSelfActive();
}

void UIShopItemInfo::UpdateContent() {
  const GameData& data = Catalogue();
  const UnlockCondition* condition = data.GetUnlockCondition(_Id, _ItemType);
  const auto part = Profile().GetMachinePartById(_Id, _ItemType);
  const bool isUnlocked = Profile().IsUnlockMachine(_Id, _ItemType);
  // A part can exist for a machine that is still locked, so its level and rank count only once it
  // is unlocked. Until then the row is computed as level 1 of rank A, while the craft bar below
  // shows the part's real progress.
  const int level = isUnlocked ? part->level : 1, rank = isUnlocked ? part->rank : level_rank_A;
  m_Icon->SetPicture(UIMiniSelector::PictureOf(_Id, _ItemType));
  m_Icon->Tint = isUnlocked ? Color{} : Color{0.45f, 0.48f, 0.65f, 1};
  m_TextTitle->Set(UpperCase(data.GetMachineTitle(_ItemType, _Id)));
  m_TextAbout->Set(UpperCase(data.GetUpgradeInfomation(_ItemType, _Id)));
  _txtPower->Set(
      data.GetMachinePowerPoint(_Id, std::max(level, 2), rank, part ? part->currentEXP : 0, _ItemType).ToString2());
  m_ImagePower->SetPicture(Picture(_ItemType == PartType::COREPOWER ? "ico-life" : "ico-target"));
  _ButtonTrial->SetActive(!isUnlocked);
  m_ButtonCraft->SetActive(isUnlocked);
  m_UICraftProgressBar->SetTextProgress(part ? part->GetProgressRankString() : "0/40");
  m_UICraftProgressBar->SetProgress(part ? part->GetRankProgress() : 0);
  m_DefaultGroup->SetActive(isUnlocked && ProfileManager::Instance()->IsDefaultPart(_Id, _ItemType));
  const int topStars = data.GetMachineMaxStarByRank(rank);
  const bool isTop = isUnlocked && level >= MachinePart::GetMaxLevelByRank(rank);
  ShowFirst(_BGStars, isUnlocked ? topStars : 0);
  // Ten levels make a star, and the lights count within the current ten. Level 25 gives 2 stars
  // and 5 lights, level 30 gives 2 stars and 10 lights, and level 31 gives 3 stars and 1 light. At
  // the top level no next one would complete the last star, so all are shown.
  ShowFirst(_Stars, isTop ? topStars : (level - 1) / 10);
  ShowFirst(m_Lights, isUnlocked ? (level - 1) % 10 + 1 : 0);
  if (!condition || isTop) return Withdraw();
  if (!isUnlocked)
    return Offer(condition->goldValue, condition->gemValue, condition->starValue, condition->currencyType);
  const BigNumber gold = Hub().GetUpgradePrice(_Id, level, _ItemType);
  // Stars are asked only for the step that leaves a full ten: from level 30 to 31 the condition
  // with index 3 applies, from 31 to 32 none does.
  Offer(gold, GameData::ConvertGoldToDiamond(gold).ToInt(),
        level % 10 == 0 ? condition->GetUpgradeConditionStar(level / 10) : 0, CURRENCY_UNIT::BOTH);
}

CONSUME_CHANNEL UIShopItemInfo::Channel() const { return GameData::GetConsumeChannelFromShopItem(_ItemType); }

void UIShopItemInfo::OnPaid() {
  EndLesson();
  // The same buttons sell the unlock and later the upgrades, so the state before the purchase
  // decides which one was paid for.
  if (Profile().IsUnlockMachine(_Id, _ItemType)) {
    ProfileManager::Instance()->UpgradePart(_Id, _ItemType);
  } else {
    Profile().UnlockMachine(_Id, _ItemType);
    PopupUnlockSkill_ShipSucess::ShowNewMachines();
  }
  UpdateContent();
}

void UIShopItemInfo::OnTrialTest() { UIMachineDetails::FlyTrial(_Id, _ItemType); }

void UIShopItemInfo::OnShowCraftPopup() {
  if (Profile().GetMachineRankByID(_Id, _ItemType) >= level_rank_L)
    return GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(201));
  OpenPopup(UIID::UPGRADE_RANK, ToData(std::array{_Id, int(_ItemType)}), false);
}

// Skills.

void SkillItem::Setup(const SkillInfo& info) {
  // The row keeps a pointer and no copy, so the info has to outlive the row's use of it.
  _skillInfo = &info;
  UpdateContent();
}

void SkillItem::UpdateContent() {
  // The update event can reach a row that has not been set up yet.
  if (!_skillInfo) return;
  const auto skill = Profile().GetOwnedSkillByID(_skillInfo->id);
  const int level = skill ? skill->level : 0;
  m_Icon->SetPicture(_skillInfo->GetSprite());
  m_Icon->Tint = skill ? Color{} : Color{0.45f, 0.48f, 0.65f, 1};
  _imgPartType->SetPicture(UIMiniSelector::PictureOf(_skillInfo->partID, _skillInfo->partType));
  m_TextTitle->Set(_skillInfo->GetTitle());
  m_TextAbout->Set(_skillInfo->GetDescription());
  ShowFirst(m_Lights, level);
  if (level >= kTopSkill) return Withdraw();
  const int next = level + 1;
  Offer(_skillInfo->GetPrice(next), _skillInfo->GetDiamondPrice(next), _skillInfo->GetRequiredStar(next),
        _skillInfo->currencyUnit);
  if (_skillInfo->IsGoodToUnlockSkill()) return;
  // This has to follow Offer, which shows the buttons and writes its own star text. Both are
  // overruled here by the requirement that the skill still lacks.
  Withdraw();
  m_TextRequired->SetActive(true);
  m_TextRequired->Set(_skillInfo->GetSubRequire());
}

CONSUME_CHANNEL SkillItem::Channel() const { return CONSUME_CHANNEL::UPGRADE_SKILL; }

void SkillItem::OnPaid() {
  if (Profile().GetOwnedSkillByID(_skillInfo->id)) {
    Profile().LevelUpSkill(_skillInfo->id);
  } else {
    Profile().UnlockSkill(_skillInfo->id);
    PopupUnlockSkill_ShipSucess::Open(_skillInfo->GetTitle(), _skillInfo->GetSprite());
  }
  UpdateContent();
}

// The lists.

void UpgradeList::Enabled() {
  MainPopup::Enabled();
  if (!IsInMenu()) GUIManager::Instance()->ShowPanelMainButtons(true);
  const Lesson lesson = GetLesson();
  if (Settings::GetInt(lesson.isWayKnown) == 0 || Settings::GetInt(lesson.isGiven) != 0) return;
  // The lesson is marked as given before it starts, so closing the list during the delay doesn't
  // bring it back next time.
  Settings::SetInt(lesson.isGiven, 1);
  Start(Explain(lesson.text));
}

Routine UpgradeList::Explain(int text) {
  co_await RealSeconds(0.5);
  PopupTutorial::Say(GameText(text), 2);
  EventManager::StartListening("IsCloseTut", this, &UpgradeList::OnLessonClosed);
}

void UpgradeList::OnLessonClosed() {
  // Other tutorials can raise the same event, so the list listens for one closing only.
  EventManager::StopListening("IsCloseTut", this, &UpgradeList::OnLessonClosed);
  if (IsActive()) OnExplained();
}

void UpgradeList::OnClose() {
  EventManager::TriggerEvent("OnUpdateAchievementHelper");
  MainPopup::OnClose();
}

void UpgradeList::OnShowTab(int type) {
  m_Tabs->Choose(type);
  Fill(PartType(type));
}

void PanelShop::Fill(PartType type) {
  // Machine ids start at 1, so the rows cover 1 to 4 for COREPOWER and 1 to 6 for the other types.
  FillList(m_Rows, m_RowSample, type == PartType::COREPOWER ? 4 : 6,
           [type](UIShopItemInfo& row, int i) { row.Setup(type, i + 1); });
  PopRows(m_RowSample->GetObject()->Parent());
}

void PanelShop::OnExplained() {
  // Without a visible gold button there is nothing to press that would end the lesson, so the
  // player is not held.
  if (m_Rows.empty() || !m_Rows.front()->PointAtGold()) return;
  m_RowSample->GetInParents<ScrollList>()->ScrollTo(0.0); // a quick finger may have moved it out of sight
  EventManager::StartListening("ShowTutInButtonUpgradeGoldDone", this, &PanelShop::OnLearned);
  Hold(true);
}

void PanelShop::OnBack() {
  if (!m_IsHeld) UpgradeList::OnBack();
}

void PanelShop::Hold(bool isHeld) {
  // Disabled and OnLearned both release the hold, and a repeated call must not send the event
  // again.
  if (isHeld == m_IsHeld) return;
  m_IsHeld = isHeld;
  EventManager::TriggerEvent(isHeld ? "OnDisableInteractableButton" : "OnEnableInteractableButton");
  Need<Button>(Need(*m_Content, "ButtonClose")).IsInteractable = !isHeld;
  m_RowSample->GetInParents<ScrollList>()->IsVertical = !isHeld;
  // The chosen tab is applied again before the loop below, so that the loop has the last word
  // while the player is held. On release this call alone deals with the tabs.
  m_Tabs->Choose(m_Tabs->Chosen);
  if (isHeld)
    for (const Object* tab : m_Tabs->GetObject()->Children()) Need<Button>(*tab).IsInteractable = false;
}

void PanelShop::EachFrame() {
  int type = 0;
  // The tabs must stand in the numeric order of PartType, because a tab's position is taken as its
  // type.
  for (const Object* tab : m_Tabs->GetObject()->Children())
    Need(*tab, "Notice").SetActive(Profile().IsGoodToUpgrade(PartType(type++)));
}

void PopupUpgradeSkill::Fill(PartType type) {
  std::vector<const SkillInfo*> skills;
  for (const SkillInfo& skill : Catalogue().GetListSkillInfo())
    if (skill.partType == type && skill.partID > 0) skills.push_back(&skill);
  FillList(m_Rows, m_RowSample, skills.size(), [&skills](SkillItem& row, int i) { row.Setup(*skills[size_t(i)]); });
  PopRows(m_RowSample->GetObject()->Parent());
}
