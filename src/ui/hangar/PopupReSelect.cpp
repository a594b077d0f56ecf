/*
 * Lets the player pick a main ship, wingmen and a power core from three lists and saves the picks
 * together on OK. Created ties the kinds to their lists and sample rows, Enabled starts from the
 * parts in use, and Setup fills the rows. A tap goes from the row's Select to OnSelectDevice,
 * which changes the pending id and the highlight. The profile is written in OnSelect, so closing
 * without OK drops the picks.
 */
#include "ui/hangar/PopupReSelect.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIReplacePart)
REGISTER(PopupReSelect)

void UIReplacePart::Setup(int _id, Picture _sprite, SelectState _state, PartType _partType, bool _isDefault,
                          bool _isLocked) {
  m_ID = _id;
  m_PartType = _partType;
  IsLock = _isLocked;
  ShowDefault(_isDefault);
  ssEffect->SetActive(MyMachines().GetMachineRankByID(m_ID, m_PartType) > level_rank_S);
  // Indices into m_ImageParts: wingmen take images 1 and 2, the other kinds a single one.
  const std::vector<size_t> shown = m_PartType == PartType::MAIN  ? std::vector<size_t>{0}
                                    : m_PartType == PartType::SUB ? std::vector<size_t>{1, 2}
                                                                  : std::vector<size_t>{3};
  for (size_t i = 0; i < m_ImageParts.size(); ++i) {
    m_ImageParts[i]->SetActive(std::ranges::count(shown, i) > 0);
    m_ImageParts[i]->SetPicture(_sprite);
  }
  m_ImageLock->SetActive(IsLock);
  SetState(_state);
}

void UIReplacePart::SetState(SelectState state) {
  m_SelectingEffect->SetActive(state == SelectState::USING);
  // A state without a sprite of its own leaves the background as it was.
  if (const size_t i = size_t(state); i < m_BackgroundSprites.size())
    m_ImageBackground->SetPicture(m_BackgroundSprites[i]);
}

void UIReplacePart::Select() {
  if (IsLock) return;
  if (PopupReSelect* popup = GetInParents<PopupReSelect>()) popup->OnSelectDevice(m_ID, m_PartType);
}

void PopupReSelect::Created() {
  Init(false);
  m_Choices = {
      {{PartType::MAIN, _ContentShip}, {PartType::SUB, _ContentMiniShip}, {PartType::COREPOWER, _ContentSpShip}}};
  for (Choice& choice : m_Choices) choice.sample = choice.list->GetInChildren<UIReplacePart>();
  GUIManager::AddClickEvent(_btOK, [this] { OnSelect(); });
  GUIManager::AddClickEvent(m_ButtonClose, [this] { OnClose(); });
}

void PopupReSelect::Enabled() {
  for (Choice& choice : m_Choices) {
    // Picks left over from a visit that ended without OK are replaced by the parts in use.
    choice.id = MyMachines().GetUsingPartID(choice.type);
    choice.list->ScrollTo(0.0);
  }
}

void PopupReSelect::OnClose() {
  UICanvas::OnClose();
  // Raised after OK and after a plain close alike.
  EventManager::TriggerEvent("Resetup");
}

PopupReSelect::Choice* PopupReSelect::Of(PartType type) {
  const auto found = std::ranges::find(m_Choices, type, &Choice::type);
  return found == m_Choices.end() ? nullptr : &*found;
}

// The lists grow into view one after the other.
void PopupReSelect::Setup() {
  double delay = 0;
  for (Choice& choice : m_Choices) {
    choice.list->GetObject()->SetLocalScale(0);
    // The delays are 0, 0.1 and 0.2, so the last list reaches full size at 0.5.
    ScaleTo(choice.list->GetObject(), {1, 1}, 0.3).Delay(delay).Real();
    delay += 0.1;
    Fill(choice);
  }
  MyWallet().m_UsingThisReplaceTime = 1;
}

void PopupReSelect::Fill(Choice& choice) {
  const PlayerMachines& profile = MyMachines();
  const std::vector<int>& ids = *Catalogue().GetActiveMachine(choice.type);
  // Caps the picture's stage, which rises every ten levels: level 9 gives 1, level 10 gives 2, and
  // level 60 gives 6 for wingmen but 5 for the others.
  const int stages = choice.type == PartType::SUB ? 6 : 5;
  FillList(choice.parts, choice.sample, ids.size(), [&](UIReplacePart& row, int i) {
    const int id = ids[size_t(i)];
    const int level = profile.GetPartLevelByID(id, choice.type), rank = profile.GetMachineRankByID(id, choice.type);
    row.Setup(id, SpriteManager::GetMachineSprite(id, rank, std::min(level / 10 + 1, stages), choice.type),
              id == profile.GetUsingPartID(choice.type) ? SelectState::USING : SelectState::NOT_USING, choice.type,
              profile.IsDefaultPart(id, choice.type), !profile.IsUnlockMachine(id, choice.type));
  });
}

void PopupReSelect::OnSelectDevice(int id, PartType type) {
  Choice* choice = Of(type);
  if (!choice) return;
  choice->id = id;
  for (const auto& part : choice->parts) part->SetState(part->ID() == id ? SelectState::USING : SelectState::NOT_USING);
}

void PopupReSelect::SetDefault(int _id, PartType _pt) {
  Choice* choice = Of(_pt);
  if (!choice) return;
  for (const auto& part : choice->parts) {
    part->ShowDefault(part->ID() == _id);
    // Goes through Select so that the pick and the highlight follow the default mark. A locked row
    // gets the mark but is not picked.
    if (part->ID() == _id) part->Select();
  }
}

void PopupReSelect::OnSelect() {
  // A second tap while the page closes must not save and raise the events again.
  if (IsClosing) return;
  for (const Choice& choice : m_Choices) {
    ProfileManager::Instance()->SelectPart(choice.id, choice.type);
    MyMachines().SetPernamentPart(choice.id, choice.type);
  }
  EventManager::TriggerEvent("CoopUpdateShip");
  OnClose();
}
