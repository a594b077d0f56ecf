/*
 * Shows the profile of the player or of somebody else: name, numbers, parts and devices. Setup
 * collects the player's own data and goes through ShowPlayer like any other profile, which calls
 * ShowParts for each kind of part and then ShowDevices. Parts and devices travel as texts
 * separated by commas, where the position tells which part or slot is meant. The workshop buttons
 * also serve as the sign that the player's own profile is on show.
 */
#include "social/PopupProfile.h"

#include <sstream>

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/MyImageLoader.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/HubRecords.h"
#include "game/Shortcuts.h"
#include "online/FlagManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupEquipment.h"
#include "ui/hangar/UIPartItem.h"

REGISTER(UIBestPart)
REGISTER(PopupProfile)

namespace {

constexpr size_t kLongestName = 15;
constexpr double kPageWay = 2000, kPageSeconds = 0.4;
// Turns the picture of a part that the player hasn't got into a black shape.
constexpr Color kMissing{0, 0, 0, 1};

// Empty parts in the middle are kept, so positions hold: "a,,b" gives three. An empty text gives
// none, and a mark at the end adds none.
std::vector<std::string> Split(const std::string& text, char mark) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, mark);) parts.push_back(part);
  return parts;
}

struct Part {
  int level = 0, rank = 1;
  int64_t exp = 0;
};

// "12-2-340" is level 12, rank 2, experience 340; "7" is level 7 with rank 1 and no experience. An
// empty text gives level 0, which means that the part is missing. Levels are held to 1000 and
// ranks to 1 to 100, and what isn't a number counts as 0 before that.
Part Read(const std::string& text) { // "12-2-340", or the level alone
  const auto numbers = Split(text, '-');
  const auto at = [&](size_t i, int64_t otherwise) {
    return i < numbers.size() ? std::max<int64_t>(std::strtoll(numbers[i].c_str(), nullptr, 10), 0) : otherwise;
  };
  return {int(std::min<int64_t>(at(0, 0), 1000)), int(std::clamp<int64_t>(at(1, 1), 1, 100)), at(2, 0)};
}

Picture PictureOf(PartType type, int id, const Part& part) {
  if (type == PartType::DRONE) return SpriteManager::GetSpriteByName("pet_" + std::to_string(id));
  // The third step goes up every ten levels: 9 / 10 + 1 is 1, and 10 / 10 + 1 is 2.
  return SpriteManager::GetMachineSprite(id, part.rank, part.level / 10 + 1, type);
}

void ShowExperience(int64_t exp, const Ref<Image>& icon, const Ref<Text>& title) {
  const ExpInfo* info = Catalogue().GetExpInfoByExp(exp);
  // Without an entry for this experience the icon is hidden, and the title keeps its old text.
  icon->SetActive(info);
  if (!info) return;
  icon->SetPicture(info->GetIconSprite());
  title->Set(std::to_string(info->m_Level));
}

}

void UIBestPart::Show(Picture picture, int rank, int64_t exp) {
  for (const Ref<Image>& image : m_Images) image->SetPicture(picture);
  m_Effect->SetActive(rank > 2);
  ShowExperience(exp, m_ExpIcon, m_ExpLevel);
}

void PopupProfile::Created() {
  Init(false);
  // Devices can change while the profile exists, and the slots have to follow.
  EventManager::StartListening("UpdateEquipStatus", this, &PopupProfile::UpdateOwnDevices);
}

void PopupProfile::Setup() {
  ShowPlayer(GetSharableUserProfile(), ProfileManager::Instance()->GetPlayerName(), Profile().m_FacebookID,
             FlagManager::Instance()->GetMyCountryCode(), {});
}

void PopupProfile::ShowPlayer(const UserProfile& player, const std::string& userName, const std::string& id,
                              const std::string& countryCode, Picture avatar) {
  // A new image for each player: a picture may still be on its way to the old one.
  Object* face = Img_FbAvatar->GetObject();
  // Copied before the old object is destroyed, as that is what the copy is made from.
  Img_FbAvatar = Object::Copy(*face)->Get<Image>();
  face->Destroy();
  Img_FbAvatar->SetPicture(avatar);
  if (avatar) // it stays when the row that lent it goes
    MyImageLoader::Show(*Img_FbAvatar, avatar.Name());
  else
    Hub().GetProfilePictureById(id, Img_FbAvatar);

  const Picture flag = FlagManager::Instance()->GetCountryFlag(countryCode);
  // A country without a flag gets the world's picture.
  Img_Flag->SetPicture(flag ? flag : Picture("ico-world"));
  const std::string country = FlagManager::Instance()->GetCountryNane(countryCode);
  Txt_National->Set(country == "unknown" ? GameText(2013) : country);
  Img_VIP->SetActive(player.vip > 0);
  Txt_VIP->Set(std::to_string(player.vip));
  // Counted and cut in code points, so that no letter is split in the middle of its bytes. 15 stay
  // whole; of 16 the first 15 are shown, with dots.
  const std::u32string name = CodePoints(userName);
  Txt_Name->Set(name.size() > kLongestName ? Utf8(name.substr(0, kLongestName)) + "..." : userName);
  for (const auto& [label, value] : {std::pair(&Txt_Level, player.lv),
                                     {&Txt_Medal, player.med},
                                     {&Txt_Star, player.star},
                                     {&Txt_Endless, player.endl},
                                     {&Txt_PvPPoint, player.pP},
                                     {&Txt_CombatPower, player.cp}})
    (*label)->Set(std::to_string(value));
  Txt_UserID->Set(id);
  // Only on the player's own profile, and not while his id is "-1".
  PanelUserID->SetActive(id == Profile().m_FacebookID && id != "-1");

  ShowParts(PartType::MAIN, player.spshp, MainParent, PanelBestMain);
  ShowParts(PartType::SUB, player.tishp, SubParent, PanelBestSub);
  ShowParts(PartType::DRONE, player.drn, DroneParent, PanelBestDrone);
  // Power cores have no showcase, so ShowParts stops after the rows.
  ShowParts(PartType::COREPOWER, player.core, CoreParent, {});
  ShowDevices(player);
  const bool hasWorkshop = id == Profile().m_FacebookID && Tutorials().IsGoodToUnlockCraftingMode();
  for (const Ref<Object>& button : m_OwnButtons) button->SetActive(hasWorkshop);
}

void PopupProfile::ShowParts(PartType type, const std::string& list, const Ref<Object>& parent,
                             const Ref<UIBestPart>& showcase) {
  const std::vector<int>& ids = *Catalogue().GetActiveMachine(type);
  std::vector<std::string> texts = Split(list, ',');
  // Text i belongs to id i of the catalogue. A short list is filled up with empty texts, which
  // read as missing parts, and a longer one is cut.
  texts.resize(ids.size());
  std::vector<Ref<UIProfilePartPrefab>> rows;
  for (Object* child : parent->Children()) rows.emplace_back(child->Get<UIProfilePartPrefab>());
  const Ref<UIProfilePartPrefab> sample = At(rows, 0);
  // The first child is the sample and is kept out of the list; the others are rows from an earlier
  // call. The parent must hold at least that one.
  rows.erase(rows.begin());
  int best = -1;
  FillList(rows, sample, ids.size(), [&](UIProfilePartPrefab& row, int i) {
    const Part part = Read(texts[size_t(i)]);
    row.Icon->SetPicture(PictureOf(type, ids[size_t(i)], part));
    row.Icon->Tint = part.level ? Color{} : kMissing;
    // The last part owned in the catalogue's order wins, not the one with the highest level:
    // levels 5, 0, 3 give index 2.
    if (part.level) best = i;
    // Drones show no experience, even when they are owned.
    const bool hasExperience = type != PartType::DRONE && part.level;
    if (hasExperience) ShowExperience(part.exp, row.ExpMedal, row.ExpLevel);
    if (!hasExperience) row.ExpMedal->SetActive(false);
    row.Rank->SetActive(part.rank > 2);
    const bool isLegend = part.rank == level_rank_L;
    // The badge serves two ranks. The legend's text appears on main ships only; other parts of
    // that rank show no badge.
    row.SSS->SetActive(part.rank == level_rank_SSS || (isLegend && type == PartType::MAIN));
    row.SSS->GetInChildren<Text>()->Set(isLegend ? GameText(2017) : "SSS");
  });
  if (!showcase) return;
  // Hidden when no part of this kind is owned, or the one of the player shown before would stay.
  showcase->SetActive(best >= 0);
  if (best < 0) return;
  Part part = Read(texts[size_t(best)]);
  const Picture picture = PictureOf(type, ids[size_t(best)], {.level = part.level - 1, .rank = part.rank});
  showcase->Show(picture, part.rank, part.exp);
}

void PopupProfile::ShowDevices(const UserProfile& player) {
  for (const auto& [list, slots] : {std::pair(&player.mainDevices, &m_MainShipSlot),
                                    {&player.subDevices, &m_SubShipSlot},
                                    {&player.coreDevices, &m_PowerCoreSlot}}) {
    std::vector<int> ids;
    for (const std::string& id : Split(*list, ',')) ids.push_back(std::atoi(id.c_str()));
    // Slots without an id get -1, and ids beyond the last slot are dropped. The loop below reads
    // one device for each slot.
    ids.resize(slots->size(), -1);
    const auto devices = Catalogue().GetDeviceItemByIDs(ids);
    for (size_t i = 0; i < slots->size(); ++i) {
      const Ref<UIEquipSlot>& slot = (*slots)[i];
      // A slot without a known device is cleared, since it may still hold one of the player shown
      // before.
      if (devices[i] && devices[i]->deviceItemData)
        slot->SetProfileSlot(devices[i], [this](UIDeviceItem& item) { OnClickOnDevice(item); });
      else
        slot->ClearSlot();
    }
  }
}

void PopupProfile::UpdateOwnDevices() {
  // The event is about the player's own devices. While the buttons are hidden, as on another
  // player's profile, his devices mustn't be drawn over the ones on show.
  if (At(m_OwnButtons, 0)->IsSelfActive()) ShowDevices(GetSharableUserProfile());
}

void PopupProfile::OnOpenCrafting() { OpenPopup(UIID::POPUP_CRAFTING_ITEM); }
void PopupProfile::OnOpenEquipDetail(PartType type) { OpenPopup(UIID::POPUP_EQUIP_ITEM_DETAILS, int(type)); }

void PopupProfile::OnClickOnDevice(UIDeviceItem& item) { PopupDeviceItemDetails::Open(item.GetDevice()); }

void PopupProfile::Enabled() {
  // ShowTab acts on the flag and then turns it round, so it names the next move. With false, each
  // opening begins on the device page.
  isShowDeviceCraft = false;
  ShowTab();
}

void PopupProfile::ShowTab() {
  const double devices = isShowDeviceCraft ? kPageWay : 0;
  // With false the device page goes to 0 and the profile page to -2000; with true they go to 2000
  // and 0. Both move by the same way, so they stay side by side, and each keeps its height.
  for (const auto& [page, x] : {std::pair(&DevicePanel, devices), {&ProfilePanel, devices - kPageWay}})
    MoveLocalTo(page->Get(), {x, (*page)->LocalPosition().y}, kPageSeconds).Real();
  isShowDeviceCraft = !isShowDeviceCraft;
}
