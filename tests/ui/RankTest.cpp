/*
 * Spends pieces, stones, stars, gold and gems in the hangar's popups and checks that a purchase is
 * paid for exactly or not made at all. The tests share the fixture's machine: they put it and the
 * purse into a state right at a limit, open a screen, tap its button and read the machine and the
 * purse back. Rows on either side of a limit differ by a single piece, level or coin, so a price
 * that is off by one shows up. The state has to be set before the screen is opened.
 */
#include "HangarRoom.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "profile/MachinePart.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

// Adds to the hangar one main machine that can be put into a chosen state. The tests change it
// through the pointer, and the popups change the same machine.
class RankTest : public HangarRoom {
 protected:
  // The experience that a machine of this level has gathered.
  static int64_t Experience(int level) {
    // Adds up what the levels cost one by one, the asked one included. If levels 1 and 2 cost 100
    // and 150, level 2 gives 250.
    int64_t total = 0;
    for (const ExpInfo& info : Catalogue().GetExpInfos())
      if (info.m_Level <= level) total += info.m_LevelExp;
    return total;
  }
  // Fetched once the base class has been constructed, so the profile must hold machine 1 by then.
  std::shared_ptr<MachinePart> ship = Profile().GetMachinePartById(1, PartType::MAIN);

  // The rank's level is written directly, but the expert level comes from experience, which has to
  // start at 0 or the row before would count too. The pieces come last, as targetPiece is read for
  // the new rank after Init. With a target of 40 and 1 missing the machine has 39.
  void Set(int rank, int level, int expert, int missing) {
    ship->rank = rank, ship->level = level, ship->currentEXP = 0;
    ship->AddEXP(Experience(expert));
    ship->Init();
    ship->piece = ship->targetPiece - missing;
  }
};

TEST_F(RankTest, EveryRankAsksForItsOwn) {
  const int ionOnes = Catalogue().GetUnlockCondition(1, PartType::MAIN)->requiredEnergyStone;
  // Otherwise the rows with one stone too few would ask for a negative number.
  ASSERT_GT(ionOnes, 0);
  // Most rows come in pairs around a limit: level 60 passes and 59 doesn't, expert level 23 passes
  // and 22 doesn't. The last rank takes three times the stones, so if one step costs 10, then 30
  // pass and 29 don't.
  struct {
    int rank, level, expert, missing, ionOnes, next; // the rank afterwards
  } const cases[] = {{level_rank_A, 1, 0, 0, 0, level_rank_S},
                     {level_rank_A, 40, 0, 1, 0, level_rank_A},
                     {level_rank_S, 60, 0, 0, 0, level_rank_SS},
                     {level_rank_S, 59, 0, 0, 0, level_rank_S},
                     {level_rank_SS, 80, 23, 0, ionOnes, level_rank_SSS},
                     {level_rank_SS, 80, 22, 0, ionOnes, level_rank_SS},
                     {level_rank_SS, 80, 23, 0, ionOnes - 1, level_rank_SS},
                     {level_rank_SSS, 100, 28, 0, 3 * ionOnes, level_rank_L},
                     {level_rank_SSS, 100, 28, 0, 3 * ionOnes - 1, level_rank_SSS}};
  for (const auto& row : cases) {
    Set(row.rank, row.level, row.expert, row.missing);
    Profile().SetIonOne(row.ionOnes);
    Open(UIID::UPGRADE_RANK, ToData(std::array{1, 0}));
    const Control* button = Harness::FindControl("PopupUpgradeRank/ButtonUpgrade");
    ASSERT_TRUE(button);
    // Kept before the first tap, so that the second lands on the same spot even if the popup has
    // changed or gone.
    const Vec2 place = Camera::ToView(button->Position());
    game.Picture("rank-" + std::to_string(row.rank));
    game.TapAt(place);
    game.TapAt(place); // a double tap takes nothing twice
    game.Wait(0.2);
    if (row.next != row.rank) game.Wait(1.5), game.Picture("reached-" + std::to_string(row.next));
    EXPECT_EQ(ship->rank, row.next) << row.rank << " " << row.level << " " << row.expert;
    // A row that passes owns exactly the price, so nothing may be left; a refused one must keep
    // its stones.
    EXPECT_EQ(Profile().GetIonOne(), row.next == row.rank ? row.ionOnes : 0);
    // A second payment would have pushed the pieces below zero.
    EXPECT_GE(ship->piece, 0);
  }
}

// At rank A a purchase is the next rank; later it is pieces, and more of them for higher ranks.
TEST_F(RankTest, PiecesForMoneyComeOnceAndOnlyWhereTheyWereBought) {
  struct {
    int rank, next, pieces;
  } const cases[] = {{level_rank_A, level_rank_S, 40},
                     {level_rank_S, level_rank_S, 40},
                     {level_rank_SS, level_rank_SS, 60},
                     {level_rank_SSS, level_rank_SSS, 80}};
  for (const auto& row : cases) {
    Set(row.rank, 40, 0, 0);
    // Overrides the full set of pieces from Set, so that what is counted at the end comes from the
    // purchase.
    ship->piece = 0;
    Open(UIID::UPGRADE_RANK, ToData(std::array{1, 0}));
    ASSERT_TRUE(game.Tap("ButtonBuyMore"));
    game.Wait(0.8);
    game.Picture("pieces-" + std::to_string(row.rank));
    // Bought past the open popup, through the manager. The popup must stay open, and its own
    // purchase must still bring its pieces once: 60 at rank SS, not 120.
    ProfileManager::Instance()->BuyIAPItem("com.quillor.iap.pack2"); // somewhere else
    game.Wait(2);
    EXPECT_TRUE(Harness::IsOpen(UIID::POPUP_UPGRADE_RANK_IAP));
    ASSERT_TRUE(game.Tap("PopupUpgradeRankIAP/ButtonUpgrade"));
    game.Wait(3);
    ASSERT_TRUE(game.Tap("PanelIAPReward/ButtonOK")); // what the pack has brought
    EXPECT_EQ(ship->rank, row.next);
    EXPECT_EQ(ship->piece, row.pieces);
    if (row.rank != row.next) game.Back(); // out of the celebration, into the hangar
    game.Wait(0.5);
    EXPECT_FALSE(Harness::IsOpen(UIID::POPUP_UPGRADE_RANK_IAP));
    // The rank popup is still there when only pieces were added, but not after the rank itself has
    // changed.
    EXPECT_EQ(Harness::IsOpen(UIID::UPGRADE_RANK), row.rank == row.next);
  }
}

TEST_F(RankTest, SkillsArePaidInFullOrNotAtAll) {
  const SkillInfo& skill = *Catalogue().GetFighterInfo(1)->GetSkillInfos()[0];
  // All prices come from the catalogue, so the rows stay at the limit if the data changes.
  const int gold = skill.GetPrice(1), gems = GameData::ConvertGoldPriceToGemPrice(gold),
            stars = skill.GetRequiredStar(1);
  // Gold needs the stars as well: one star or one coin too few is refused. Gems do without stars,
  // so 0 stars pass, while 999 don't help if one gem is missing.
  struct {
    const char* button;
    int gold, gems, stars;
    bool isPaid;
  } const cases[] = {{"Skills/ButtonUseGold", gold, 0, stars - 1, false},
                     {"Skills/ButtonUseGold", gold - 1, 0, stars, false},
                     {"Skills/ButtonUseGem", 0, gems - 1, 999, false},
                     {"Skills/ButtonUseGem", 0, gems, 0, true},
                     {"Skills/ButtonUseGold", gold, 0, stars, true}};
  for (const auto& row : cases) {
    // Without this a skill bought in an earlier row would pass for a new purchase.
    Profile().m_Skills.clear();
    Own(row.gold, row.gems, row.stars);
    Open(UIID::UPGRADE);
    ASSERT_TRUE(game.Tap("Bought/Border"));
    game.Wait(0.3);
    game.Picture("skill");
    ASSERT_TRUE(game.Tap(row.button));
    game.Wait(0.5);
    EXPECT_EQ(Profile().GetOwnedSkillByID(skill.id) != nullptr, row.isPaid) << row.button << row.gold;
    EXPECT_EQ(Harness::IsOpen(UIID::UnlockSkill_ShipSucess), row.isPaid);
    EXPECT_EQ(Harness::IsOpen(UIID::MESSAGE), !row.isPaid);
    // A row owns gold or gems but not both, so the sum tells enough: 0 after a purchase, the
    // untouched amount after a refusal.
    EXPECT_EQ(Profile().GetGold().ToInt() + Profile().GetGem(), row.isPaid ? 0 : row.gold + row.gems);
  }
}

// There no VIP rank stands in for stars, as it does one machine at a time.
TEST_F(RankTest, TheListOfSkillsTakesThePlayersOwnStars) {
  Profile().AddVipPoint(10'000'000);
  // Makes sure that the VIP points do stand in for stars elsewhere; otherwise the refusal below
  // would prove nothing.
  ASSERT_TRUE(ProfileManager::Instance()->IsEnoughStar(1'000'000));
  Own(1'000'000, 10'000);
  Open(UIID::UPGRADE_SKILL);
  ASSERT_TRUE(game.Tap("PopupUpgradeSkill/ButtonGold"));
  game.Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE));
  EXPECT_TRUE(Profile().m_Skills.empty());
  // Takes the message away, so that the gem button beneath can be reached.
  game.Back();
  ASSERT_TRUE(game.Tap("PopupUpgradeSkill/ButtonGem"));
  EXPECT_EQ(Profile().m_Skills.size(), 1u);
}

// Whoever opens the list for the first time stays until he has pressed the button that he is shown.
TEST_F(RankTest, TheListOfMachinesLeadsToTheFirstUpgrade) {
  Settings::SetInt("IsShowTutButtonUpgrade", 1);
  Own(1'000'000, 0);
  // The second round opens the same list without the tutorial, as the first has completed it.
  for (const bool isFirst : {true, false}) {
    Open(UIID::SHOP);
    EXPECT_EQ(Harness::IsOpen(UIID::Tutorial), isFirst);
    if (isFirst) FindScreen(UIID::SHOP)->GetObject()->GetInChildren<ScrollList>()->ScrollTo(1.0);
    // Taps the middle at each check until the tutorial has closed, however many steps it has.
    ASSERT_TRUE(game.WaitFor([this] {
      if (Harness::IsOpen(UIID::Tutorial)) game.TapAt({0.5, 0.5});
      return !Harness::IsOpen(UIID::Tutorial);
    }));
    game.Wait(0.5);
    game.Picture("machine-list");
    const int level = Profile().GetPartLevelByID(1, PartType::MAIN);
    // This press must have no effect: the list is still expected to be open. The one after the
    // upgrade has to close it.
    if (isFirst) game.Back();
    game.Wait(0.5);
    EXPECT_TRUE(Harness::IsOpen(UIID::SHOP));
    ASSERT_TRUE(game.Tap("PopupMachineList/ButtonGold"));
    EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::MAIN), level + 1);
    game.Back();
    game.Wait(0.5);
    EXPECT_FALSE(Harness::IsOpen(UIID::SHOP));
  }
}

}
