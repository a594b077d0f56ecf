/*
 * Gives each kind of pickup its item type, its look and its way off the lists of ItemManager.
 * Setup or SetPart stores what the pickup stands for and then calls UpdateImage, which reads those
 * fields, so they must be set first. UpdateImage finds the sprite by a built name or by the item
 * and switches frames and effects to match. When no picture is found, the renderer keeps the one
 * it has.
 */
#include "combat/player/Pickups.h"

#include "combat/entities/ItemManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Register.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(PowerBoosterItem)
REGISTER(PartItem)
REGISTER(MiscItem)
REGISTER(IngameEventItem)
REGISTER(RecoveryItem)
REGISTER(ItemPet)
REGISTER(BossModeReward)

PowerBoosterItem::PowerBoosterItem() : IngameItem({ItemType::POWER_BOOSTER, 3}) {}
PartItem::PartItem() : IngameItem({ItemType::FIGHER_PART, 1.5}) {}
MiscItem::MiscItem() : IngameItem({ItemType::MISC, 5}) {}
RecoveryItem::RecoveryItem() : IngameItem({ItemType::RECOVERY}) {}
ItemPet::ItemPet() : IngameItem({ItemType::PET_BOOSTER, 1}) {}
BossModeReward::BossModeReward() : IngameItem({ItemType::REWARD_BOSS_MODE_2, 1}) {}

// Each kind must leave the list that fits it. The boss reward shares the list of the boosters.
void PowerBoosterItem::Unlist() { ItemManager::Instance()->RemoveActiveBooster(this); }
void BossModeReward::Unlist() { ItemManager::Instance()->RemoveActiveBooster(this); }
void PartItem::Unlist() { ItemManager::Instance()->RemoveActivePartItem(this); }
void ItemPet::Unlist() { ItemManager::Instance()->RemoveActiveDroneItem(this); }

void PowerBoosterItem::Setup(int powerID) {
  m_PowerID = powerID;
  Reset();
  UpdateImage();
}

void PowerBoosterItem::UpdateImage() {
  const Picture picture = SpriteManager::GetSpriteByName(m_PowerID == 1 ? "B" : m_PowerID == 2 ? "SS" : "");
  if (picture && m_SpriteRenderer) m_SpriteRenderer->Image = picture;
}

void PartItem::SetPart(int partID, ::PartType type) {
  m_MachineID = partID;
  m_PartType = type;
  UpdateImage();
}

void PartItem::UpdateImage() {
  // How each kind of machine is framed.
  struct Frame {
    ::PartType type;
    const char* picture;
    int order;
    Ref<Object> PartItem::*border;
  };
  // A core has no rank in its picture name and a ship has: core 3 asks for "S3", main ship 3 of
  // rank 1 for "main_3_1".
  static const Frame kFrames[] = {{::PartType::MAIN, "main_", 11, &PartItem::m_BorderShipItem},
                                  {::PartType::SUB, "sub_", 6, &PartItem::m_BorderSubShip},
                                  {::PartType::COREPOWER, "S", 8, &PartItem::m_BorderPowerCore}};
  const bool isCore = m_PartType == ::PartType::COREPOWER;
  // The loop doesn't stop at the matching kind, because the borders of the other two have to be
  // switched off as well. Otherwise a pickup that is set to another kind would show two borders.
  for (const Frame& frame : kFrames) {
    const bool isShown = frame.type == m_PartType;
    if (this->*frame.border) (this->*frame.border)->SetActive(isShown);
    if (!isShown || !m_SpriteRenderer) continue;
    // Pictures are asked for only up to rank 2, so a machine of rank 4 looks like one of rank 2.
    const int rank = std::min(MyMachines().GetMachineRankByID(m_MachineID, m_PartType), 2);
    const std::string name = frame.picture + std::to_string(m_MachineID) + (isCore ? "" : "_" + std::to_string(rank));
    if (const Picture picture = SpriteManager::GetSpriteByName(name)) m_SpriteRenderer->Image = picture;
    m_SpriteRenderer->SetSorting(m_SpriteRenderer->SortingLayer, frame.order);
  }
  if (m_AuraItem) m_AuraItem->SetLocalPosition({0, m_PartType == ::PartType::SUB ? 0.13 : 0});
  if (m_SparkParticle) m_SparkParticle->SetActive(!isCore);
  if (!m_GlowParticle) return;
  m_GlowParticle->SetActive(isCore);
  m_GlowParticle->Tint = GameData::GetAuraItemColor(isCore ? m_MachineID : 1);
  // The circles are counted from 1 and the vector from 0: core 1 takes element 0. A core outside
  // the vector leaves the circles as they are.
  if (!isCore || !m_BorderPowerCore || m_MachineID < 1 || m_MachineID > int(m_PowerCoreCircleSprites.size())) return;
  for (Sprite* circle : m_BorderPowerCore->GetAllInChildren<Sprite>())
    circle->Image = m_PowerCoreCircleSprites[size_t(m_MachineID - 1)];
}

// Only a lost main ship sets the cooldown; the other kinds of machine leave it alone.
void PartItem::OnLost() {
  if (m_PartType == ::PartType::MAIN) Hub().SetDropMainWeaponCooldown(30);
}

void MiscItem::Init() {
  IngameItem::Init();
  SetSpeed(2);
}

void MiscItem::Setup(Item miscType, int amount) {
  m_MiscType = miscType;
  m_Amount = amount;
  SetSpeed(2);
  UpdateImage();
}

void MiscItem::UpdateImage() {
  const bool isGold = m_MiscType == Item::GOLD;
  if (m_GoldAnim) m_GoldAnim->SetActive(isGold);
  if (!m_SpriteRenderer) return;
  // Gold shows its animated object in place of the sprite. The renderer is switched on again for
  // the rest, so a pickup that was gold before becomes visible in its new role.
  m_SpriteRenderer->SetEnabled(!isGold);
  if (isGold || m_MiscType == Item::BOSS_DUEL_TICKET || m_MiscType == Item::EVENT_XMAS) return; // have their own
  if (const Picture picture = SpriteManager::GetItemSprite(m_MiscType)) m_SpriteRenderer->Image = picture;
}
