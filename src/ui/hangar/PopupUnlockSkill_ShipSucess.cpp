/*
 * Announces something new, either with a given text and picture or as a run of new machines.
 * ShowNewMachines takes one machine, shows it and leaves a close callback that calls it again,
 * until none is left and onEnd runs. With two new machines the player sees two pages, then onEnd
 * follows.
 */
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"

#include "core/SoundManager.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMiniSelector.h"

REGISTER(PopupUnlockSkill_ShipSucess)

void PopupUnlockSkill_ShipSucess::Open(const std::string& des, Picture sprite) {
  auto* notice = GUIManager::Instance()->Get<PopupUnlockSkill_ShipSucess>(UIID::UnlockSkill_ShipSucess);
  if (!notice) return;
  notice->SetView(des, sprite);
  // ShowNewMachines uses the page under the same id, so a callback it left must go, or closing
  // this notice would carry on that run.
  notice->m_CloseCallback = {};
  GUIManager::Instance()->ShowUIPopup(notice, false);
}

void PopupUnlockSkill_ShipSucess::ShowNewMachines(std::function<void()> onEnd) {
  auto* notice = GUIManager::Instance()->Get<PopupUnlockSkill_ShipSucess>(UIID::UnlockSkill_ShipSucess);
  // Without the page no machine is taken, and onEnd still runs.
  const auto machine = notice ? MyMachines().TakeNewMachine() : std::nullopt;
  if (!machine) {
    if (onEnd) onEnd();
    return;
  }
  notice->SetMachine(machine->first, machine->second);
  notice->m_CloseCallback = [onEnd] { ShowNewMachines(onEnd); };
  GUIManager::Instance()->ShowUIPopup(notice, false);
  SoundManager::OnUpgradeSuccess();
}

void PopupUnlockSkill_ShipSucess::SetView(const std::string& des, Picture sprite) {
  _txtDesUnlock->Set(des);
  _imgItemUnlock->SetPicture(sprite);
  m_Stage->SetActive(true);
  m_MachineStage->SetActive(false);
  m_TextAbout->SetActive(false);
}

void PopupUnlockSkill_ShipSucess::SetMachine(int id, PartType type) {
  const Picture picture = UIMiniSelector::PictureOf(id, type);
  // Comes first, because SetView turns the machine stage and the text off.
  SetView(Catalogue().GetMachineTitle(type, id), picture);
  m_Stage->SetActive(false);
  m_MachineStage->SetActive(true);
  for (size_t i = 0; i < m_MachineImages.size(); ++i) {
    // Wingmen light up the images from 1 on, a ship or a core image 0 alone.
    m_MachineImages[i]->SetActive((i > 0) == (type == PartType::SUB));
    m_MachineImages[i]->SetPicture(picture);
  }
  m_TextAbout->SetActive(true);
  m_TextAbout->Set(Catalogue().GetUpgradeInfomation(type, id));
}

void PopupUnlockSkill_ShipSucess::OnStartOpen() {
  UICanvas::OnStartOpen();
  OpenScaled(0.25);
}
