#pragma once

#include <vector>

#include "data/PartType.h"
#include "engine/Picture.h"
#include "online/UserProfile.h"
#include "ui/base/UICanvas.h"

class Image;
class Text;
class UIDeviceItem;
class UIEquipSlot;

// The best machine of a kind, on a player's card.
class UIBestPart : public Component {
 public:
  FIELDS(Component, m_Images, m_Effect, m_ExpIcon, m_ExpLevel)
  void Show(Picture picture, int rank, int64_t exp);

 private:
  std::vector<Ref<Image>> m_Images;
  Ref<Object> m_Effect; // around one of a high rank
  Ref<Image> m_ExpIcon;
  Ref<Text> m_ExpLevel;
};

// A player's card, as others see him. It has two pages: what he flies and wears, and what he has reached and owns.
class PopupProfile : public UICanvas {
 public:
  FIELDS(UICanvas, Img_FbAvatar, Img_Flag, Img_VIP, Txt_VIP, Txt_Name, Txt_National, Txt_Star, Txt_Endless,
         Txt_PvPPoint, Txt_CombatPower, Txt_Level, Txt_Medal, Txt_UserID, PanelUserID, MainParent, SubParent,
         DroneParent, CoreParent, PanelBestMain, PanelBestSub, PanelBestDrone, m_MainShipSlot, m_SubShipSlot,
         m_PowerCoreSlot, m_OwnButtons, DevicePanel, ProfilePanel)
  HANDLERS(UICanvas, Setup, ShowTab, OnOpenCrafting, OnOpenEquipDetail)

  void Setup(); // the player's own card
  void ShowPlayer(const UserProfile& player, const std::string& userName, const std::string& id,
                  const std::string& countryCode, Picture avatar);
  void Created() override;
  void Enabled() override;
  void ShowTab();
  void OnOpenCrafting();
  void OnOpenEquipDetail(PartType type);

 private:
  // The part lists that came from another player may be of any length and hold any numbers.
  void ShowParts(PartType type, const std::string& list, const Ref<Object>& parent, const Ref<UIBestPart>& showcase);
  void ShowDevices(const UserProfile& player);
  void OnClickOnDevice(UIDeviceItem& item);
  void UpdateOwnDevices();

  Ref<Image> Img_FbAvatar, Img_Flag;
  Ref<Object> Img_VIP, PanelUserID, MainParent, SubParent, DroneParent, CoreParent, DevicePanel, ProfilePanel;
  Ref<Text> Txt_VIP, Txt_Name, Txt_National, Txt_Star, Txt_Endless, Txt_PvPPoint, Txt_CombatPower, Txt_Level, Txt_Medal,
      Txt_UserID;
  Ref<UIBestPart> PanelBestMain, PanelBestSub, PanelBestDrone;
  std::vector<Ref<UIEquipSlot>> m_MainShipSlot, m_SubShipSlot, m_PowerCoreSlot;
  std::vector<Ref<Object>> m_OwnButtons; // to the player's devices, from his own card
  bool isShowDeviceCraft = false;
};
