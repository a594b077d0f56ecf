#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"

#include "engine/Register.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

REGISTER(PopupUnlockSkill_ShipSucess)

void PopupUnlockSkill_ShipSucess::Open(const std::string& des, Picture sprite) {
  auto* notice = GUIManager::Instance()->Get<PopupUnlockSkill_ShipSucess>(UIID::UnlockSkill_ShipSucess);
  if (!notice) return;
  notice->SetView(des, sprite);
  GUIManager::Instance()->ShowUIPopup(notice, false);
}

void PopupUnlockSkill_ShipSucess::SetView(const std::string& des, Picture sprite) {
  _txtDesUnlock->Set(des);
  _imgItemUnlock->SetPicture(sprite);
}

void PopupUnlockSkill_ShipSucess::OnStartOpen() {
  UICanvas::OnStartOpen();
  OpenScaled(0.25);
}
