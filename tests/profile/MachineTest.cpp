/*
 * Checks how machines are found, unlocked, ranked up and refunded, and how devices are equipped.
 * Most tests change the running record and read it back, while the rules for ranks are tried on
 * loose parts that belong to no record. The catalogue supplies ids, prices and experience levels,
 * so those tests follow its data.
 */
#include "RunningProfile.h"
#include "data/GameData.h"
#include "game/GameManager.h"

namespace {

using MachineTest = RunningProfile;

TEST_F(MachineTest, PiecesMakeAMachineKnownAndAnUnlockMakesItFly) {
  Profile().AddSubShipPiece(3, 10);
  const auto seen = Profile().GetMachinePartById(3, PartType::SUB);
  ASSERT_TRUE(seen);
  EXPECT_EQ(seen->level, 0);
  EXPECT_FALSE(Profile().IsUnlockSubShip(3));
  Profile().UnlockSubShip(3);
  EXPECT_TRUE(Profile().IsUnlockSubShip(3));
  // The entry was fetched before the unlock and shows the new level, so unlocking changes it in
  // place and keeps its ten pieces.
  EXPECT_EQ(seen->level, 1);
  EXPECT_EQ(seen->piece, 10);

  Profile().AddMainShipPiece(4, 1);
  Profile().UnlockSuperMainShip(4);
  EXPECT_EQ(Profile().GetPartLevelByID(4, PartType::MAIN), 40);
  EXPECT_EQ(Profile().GetMachineRankByID(4, PartType::MAIN), level_rank_S);
  // For a machine that is already owned the super unlock does nothing: it stays at level 1 and
  // doesn't jump to 40 as the one above did.
  Profile().UnlockSuperMainShip(1); // owned already
  EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::MAIN), 1);
  Profile().AddEXPtoMainShip(500, 1);
  // Pieces are added after the experience to show that they don't reset it.
  Profile().AddMainShipPiece(1, 5);
  EXPECT_EQ(Profile().GetMainShipEXPs(1), 500);
}

TEST_F(MachineTest, EveryObtainableMachineIsInTheCatalogue) {
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER}) {
    EXPECT_TRUE(Catalogue().IsMachineTableComplete(type));
    for (const int id : *Catalogue().GetActiveMachine(type)) {
      Profile().UnlockMachine(id, type);
      EXPECT_TRUE(Profile().IsUnlockMachine(id, type)) << int(type) << " " << id;
    }
  }
}

TEST_F(MachineTest, RanksAskForPiecesLevelsAndExperience) {
  int64_t expert = 0; // enough for every EXP level
  for (const ExpInfo& info : Catalogue().GetExpInfos()) expert += info.m_LevelExp;
  struct {
    int rank, level, piece;
    int64_t exp;
    bool isGood;
  } const cases[] = {{1, 5, 40, 0, true},          {1, 5, 39, 0, false},         {2, 60, 120, 0, true},
                     {2, 59, 120, 0, false},       {3, 80, 240, expert, true},   {3, 80, 240, 0, false},
                     {67, 100, 300, expert, true}, {87, 140, 999, expert, false}};
  // The rows sit at the limits: at rank 1, 40 pieces are enough and 39 are not; at rank 2, level
  // 59 fails where 60 passes. Rank 3 asks for experience as well. Rank 87 is refused even with
  // everything in plenty.
  for (const auto& row : cases) {
    MachinePart part;
    part.level = row.level, part.rank = row.rank, part.piece = row.piece, part.expData = std::to_string(row.exp);
    // Init comes after the fields are set because it works from them; the experience is held as
    // text.
    part.Init();
    EXPECT_EQ(part.IsGoodToRankUp(), row.isGood) << "rank " << row.rank << " level " << row.level;
  }
  MachinePart part;
  part.rank = level_rank_SSS, part.level = 100, part.piece = 310;
  part.Init();
  // The step up costs 300 of the 310 pieces, so ten are left over, and the new rank raises the
  // highest level to 140.
  part.RankUp();
  EXPECT_EQ(part.rank, level_rank_L);
  EXPECT_EQ(part.piece, 10);
  EXPECT_EQ(part.maxLevel, 140);
}

TEST_F(MachineTest, TheRefundPaysForOwnedMachinesOnce) {
  Profile().GetMachinePartById(1, PartType::MAIN)->isOwn = 1;
  const int price = Catalogue().GetPernamentSelectPrice(1, PartType::MAIN), gems = Profile().GetGem();
  Profile().RefundOwnedMachine();
  // The second call must find nothing left to pay, so the gems grow by one price only.
  Profile().RefundOwnedMachine();
  EXPECT_EQ(Profile().GetGem(), gems + price);
}

TEST_F(MachineTest, EquippedDevicesCountByRarityAcrossAllSlots) {
  std::vector<std::shared_ptr<DeviceItem>> rare;
  for (const PartType type : {PartType::MAIN, PartType::MAIN, PartType::MAIN, PartType::SUB, PartType::SUB}) {
    const DeviceItemData* data = Catalogue().GetRandomDeviceItem(Rarity::Rare, 1, type);
    ASSERT_TRUE(data);
    rare.push_back(Profile().AddDeviceItem(data->id));
  }
  // Slots are counted separately for each type: the first three belong to main ships, and the last
  // two start again at 0 for sub ships.
  const int slots[] = {0, 1, 2, 0, 1};
  for (size_t i = 0; i < rare.size(); ++i) {
    // Asked before each device goes in, so even four of the five must not be enough.
    EXPECT_FALSE(Profile().IsGoodToUnlockRareCombo());
    Profile().EquipDeviceItem(rare[i], slots[i]);
  }
  EXPECT_TRUE(Profile().IsGoodToUnlockRareCombo());
  EXPECT_EQ(Profile().GetEquippedMainShipDeviceItem(1), rare[0]);
  EXPECT_TRUE(Profile().GetUnUsedDeviceItems().empty());
}

}
