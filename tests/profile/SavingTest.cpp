/*
 * Checks when the profile is written and which copy a new start believes. The profile lies on the
 * disk twice, in its own encoded file and as text inside settings.json, and the tests damage, age
 * or remove one or both. HasWritten tells whether a write took place, while Crash puts the disk
 * back to the state before closing, lets the test change it and opens the game again. The last
 * tests use a killed child process, the whole game, and SavingMachine on its own.
 */
#include <signal.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>

#include "Harness.h"
#include "ProfileFixture.h"
#include "core/Utilss.h"
#include "engine/Random.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/DateTimeManager.h"
#include "profile/SavingMachine.h"
#include "ui/base/UIID.h"

class SavingTest : public ProfileTest {
 protected:
  static std::string File() { return ProfileManager::GetObfuscatePlayerFile(); }
  // Deletes the file while answering, so the next call sees later writes only. Tests also call it
  // just for that and drop the answer.
  static bool HasWritten() { // since the last question
    const bool isThere = Files::Exists(File());
    Files::Delete(File());
    return isThere;
  }
  // Files set aside stay there over later starts, so the number adds up within a test.
  static int KeptAside() {
    const auto names = Files::List(ProfileManager::GetDataFolderPath());
    return int(std::ranges::count_if(names, [](const auto& name) { return name.find(".broken") != name.npos; }));
  }
  // The process ends without a word; the next one finds what is on the disk.
  template <class Change>
  static void Crash(Change change) {
    // The copy is made before closing, because closing may still write. Whatever it writes is
    // thrown away with the old folder.
    const std::string saves = Files::Saves(), copy = saves + "-copy";
    std::error_code hasChanged; // a file that is written meanwhile gets its name at the end
    // Starts over with an empty copy when a file disappears while it is being copied. The error
    // code is set anew by each try and keeps copy from throwing.
    do {
      std::filesystem::remove_all(copy);
      std::filesystem::copy(saves, copy, std::filesystem::copy_options::recursive, hasChanged);
    } while (hasChanged);
    // The next start gets the time of the crash, so that no time seems to have gone by.
    const DateTime now = Clock::Utc();
    App::Close();
    std::filesystem::remove_all(saves);
    std::filesystem::rename(copy, saves);
    // Must come after the rename and before Open: it works on the files that the next start reads.
    change();
    Open(now);
  }
  static void Damage() { Files::Write(File(), "no save at all"); }
};

TEST_F(SavingTest, ForcedSavesMakeOneWriteAtTheEndOfTheFrame) {
  Play(0.1);
  HasWritten();
  // A hundred requests within one frame write nothing yet. The next step makes one write for all
  // of them, and the step after that none.
  for (int i = 0; i < 100; ++i) Profile().SaveDataToLocal(false);
  EXPECT_FALSE(HasWritten());
  Play(Time::kStep);
  EXPECT_TRUE(HasWritten());
  Play(Time::kStep);
  EXPECT_FALSE(HasWritten());
}

TEST_F(SavingTest, ASaveThatCameTooSoonIsMadeLater) {
  // Longer than the 5 seconds that must lie between two saves, so the next request is met at once.
  Play(6);
  HasWritten();
  Profile().SaveDataToLocal(true);
  Play(0.1);
  EXPECT_TRUE(HasWritten());
  Profile().SaveDataToLocal(true);
  // The second request waits: nothing is there after 4 seconds, and one more second brings the
  // write. No further one follows, as nothing new was asked.
  Play(4);
  EXPECT_FALSE(HasWritten());
  Play(1);
  EXPECT_TRUE(HasWritten());
  Play(6);
  EXPECT_FALSE(HasWritten());
}

TEST_F(SavingTest, CountersOfABattleWaitASecondOrForItsEnd) {
  GameManager& hub = Hub();
  Play(0.1);
  hub.SetGameState(GameState::INGAME);
  HasWritten();
  Profile().SaveCounters();
  Play(0.8);
  EXPECT_FALSE(HasWritten());
  // Must not start the second anew: 0.8 + 0.3 is 1.1 since the first request, but only 0.3 since
  // this one.
  Profile().SaveCounters();
  Play(0.3);
  EXPECT_TRUE(HasWritten()) << "a second after the first";
  Profile().SaveCounters();
  // The end of the battle brings the waiting counters out with the next step instead of after a
  // second.
  hub.Level().IsWon = true;
  Play(Time::kStep);
  EXPECT_TRUE(HasWritten());
  hub.Level().IsWon = false;
  Profile().SaveCounters();
  // Pausing writes at once, without a step in between, since the game may not get another one.
  App::Pause(true);
  EXPECT_TRUE(HasWritten());
  App::Pause(false);
  hub.SetGameState(GameState::MENU);
}

TEST_F(SavingTest, WhatWasBoughtIsThereAfterTheFrame) {
  Profile().ConsumeLife(10);
  Play(2);
  Profile().AddLife(5);
  Service().AddGem(60, CURRENCY_CHANNEL::NONE, false);
  Service().ConsumeGem(10, CONSUME_CHANNEL::ASK_LIFE, false);
  // One step must carry all three changes to the disk: 20 - 10 + 5 lives and 60 - 10 gems.
  Play(Time::kStep);
  Crash([] {});
  EXPECT_EQ(Profile().GetGem(), 50);
  EXPECT_EQ(Profile().GetCurrentLife(), 15);
}

TEST_F(SavingTest, ADamagedFileIsKeptAndTheOtherCopyUsed) {
  Profile().AddGem(33);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  // Brings the second copy to the disk. Without it there would be nothing to fall back on once the
  // file is damaged.
  Settings::Save(); // as it happens every second
  Crash(Damage);
  EXPECT_EQ(Profile().GetGem(), 33);
  EXPECT_EQ(KeptAside(), 1);
  // Nothing was saved since the last start, so the 33 gems must come from the disk a second time.
  Crash([] {});
  EXPECT_EQ(Profile().GetGem(), 33) << "also when the game ends before it has written again";
  Profile().AddGem(1);
  Profile().SaveDataToLocal(false);
  Play(Time::kStep);
  Crash([] {});
  EXPECT_EQ(Profile().GetGem(), 34) << "from then on the file counts again";
  Play(0.1);
  Settings::Save();
  // With both copies damaged the player begins anew, and the second damaged file is kept beside
  // the first.
  Crash([] {
    Damage();
    Files::Write(Files::Saves() + "/settings.json", "{");
  });
  EXPECT_EQ(Profile().GetGem(), 0);
  EXPECT_TRUE(Profile().IsNewPlayer);
  EXPECT_EQ(KeptAside(), 2);
}

TEST_F(SavingTest, AFlippedLetterIsNoticed) {
  // Decodes the file, changes one digit and encodes it again with the same key. The result is
  // still a readable record, so only a check of its content can tell.
  const auto flip = [] { // 33 gems become 73
    std::string bytes, key;
    ASSERT_TRUE(Files::Read(File(), bytes) && Files::Read(ProfileManager::GetDataFolderPath() + "/mi.key", key));
    std::string text = Utilss::DeCryptMD5(Utilss::GetString(bytes), key);
    const size_t place = text.find(R"("m_Diamond":33)");
    ASSERT_NE(place, text.npos);
    // The quoted name and the colon take 12 characters, so this is the first digit of 33.
    text[place + 12] = '7';
    Files::Write(File(), Utilss::GetBytes(Utilss::EnCryptMD5(text, key)));
  };
  Profile().AddGem(33);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  struct stat file;
  ASSERT_EQ(stat(File().c_str(), &file), 0);
  // Only the owner may read and write the file.
  EXPECT_EQ(file.st_mode & 0777, 0600u);
  Settings::Save();
  Crash(flip);
  EXPECT_EQ(Profile().GetGem(), 33);
  Play(0.1);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  Crash([&flip] {
    flip();
    // Without the settings the changed file is the only copy left, and then it is used after all.
    Files::Delete(Files::Saves() + "/settings.json");
  });
  EXPECT_EQ(Profile().GetGem(), 73) << "better than nothing";
}

TEST_F(SavingTest, ANewerCopyWithAFlippedLetterIsNotTrusted) {
  Profile().AddGem(33);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  const std::string old = File() + "-old";
  // The readable file with 33 gems is put away, so that the write with 34 fails and only the
  // settings get the newer state.
  std::filesystem::rename(File(), old);
  std::filesystem::create_directories(File() + "/full"); // nothing can take its place
  Profile().AddGem(1);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  Crash([&old] {
    std::filesystem::remove_all(File());
    std::filesystem::rename(old, File());
    const std::string path = Files::Saves() + "/settings.json";
    std::string settings;
    ASSERT_TRUE(Files::Read(path, settings));
    // The profile is a text within the JSON of the settings, so its quotes have backslashes before
    // them.
    const std::string_view gems = R"(\"m_Diamond\":34)";
    const size_t place = settings.find(gems);
    ASSERT_NE(place, settings.npos);
    // Two from the end is the 3 of 34, which makes 94. This copy is newer but doesn't pass, so the
    // older file with 33 gems wins.
    settings[place + gems.size() - 2] = '9';
    Files::Write(path, settings);
  });
  EXPECT_EQ(Profile().GetGem(), 33);
}

TEST_F(SavingTest, SettingsThatCannotBeReadAreKeptAndNamed) {
  const std::string path = Files::Saves() + "/settings.json";
  // An empty file, a cut object, a list instead of an object, and an object without its end.
  for (const char* damaged : {"", "{", "[1]", "{\"Music\": 1"}) {
    Crash([&] { Files::Write(path, damaged); });
    std::string kept;
    EXPECT_TRUE(Files::Read(path + ".broken-1", kept)) << damaged;
    EXPECT_EQ(kept, damaged);
    EXPECT_TRUE(Log::Has(path + ".broken-1")) << damaged;
    // Frees the name, so that the next round gets number 1 again.
    Files::Delete(path + ".broken-1");
  }
}

TEST_F(SavingTest, OneStartWithTheClockBehindChangesNothing) {
  constexpr double kDay = 86400;
  Profile().m_IndexLevelPass = 40;
  Profile().OfferInvestPack();
  Profile().OnClaimDailyGift(DateTimeManager::Now());
  Profile().m_DailyBoughtBox = 7;
  Profile().SaveDataToLocal(false);
  Play(0.1);
  // First 20 days back, then 20 forward to the right time. After either start the gift, the daily
  // count and the offer must stand as before.
  for (const double days : {-20, 20}) {
    ComeBack(days * kDay);
    Play(1);
    EXPECT_FALSE(Profile().IsLoginInNewDay(DateTimeManager::Now())) << days;
    EXPECT_EQ(Profile().GetDailyBoughtBox(), 7) << days;
    EXPECT_EQ(Profile().GetInvestPackState(), 1) << days;
  }
  // After a gift that was taken while the clock was years ahead, the next one comes on the third day.
  Profile().OnClaimDailyGift(DateTimeManager::Now().AddDays(1000));
  Profile().SaveDataToLocal(false);
  Play(0.1);
  int days = 0;
  // Each round is a start one day later. The limit of 9 ends the loop if the next gift never
  // comes.
  for (; days < 9 && !Profile().IsLoginInNewDay(DateTimeManager::Now()); ++days) ComeBack(kDay);
  EXPECT_EQ(days, 3);
}

TEST_F(SavingTest, FreeReselectsOfAnEarlyVersionMoveIntoTheRecordOnce) {
  Service().AddFreeReselect(1);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  // The 3 under the old settings key join the 1 in the record. The second start must still give 4,
  // so the key is not counted again.
  Settings::SetInt("key_free_reselect", 3);
  Settings::Save();
  for (int start = 0; start < 2; ++start) {
    Crash([] {});
    EXPECT_EQ(Service().GetFreeReselect(), 4);
  }
  EXPECT_EQ(PlayerProfile::FromJsonString(Profile().ToJsonString())->freeReselect, 4) << "they come along";
}

TEST_F(SavingTest, TimeSpentInMenusIsSaved) {
  // Nothing here asks for a save, so the time must have been written by the game itself, at most
  // about 2 seconds before the end.
  Play(61);
  Crash([] {});
  EXPECT_GE(Profile().GetTotalPlayTime(), 59);
}

TEST_F(SavingTest, AfterAFailedWriteTheNewerCopyWins) {
  Play(0.1);
  const std::string old = File() + "-old";
  std::filesystem::rename(File(), old);
  std::filesystem::create_directories(File() + "/full"); // nothing can take its place
  Profile().AddGem(12);
  Profile().SaveDataToLocal(false);
  Play(0.1);
  Crash([&old] {
    std::filesystem::remove_all(File());
    std::filesystem::rename(old, File());
  });
  // The old file can be read without fault, but the settings hold the later state, and that one
  // counts.
  EXPECT_EQ(Profile().GetGem(), 12);
}

TEST_F(SavingTest, APlainSaveOfAnEarlyVersionMovesIn) {
  Profile().AddGem(5);
  Profile().PrepareDataToSave();
  const std::string text = Profile().ToJsonString();
  Crash([&text] {
    // Leaves the plain text as the only save. The start reads it, writes the encoded file and
    // removes the plain one.
    std::filesystem::remove_all(Files::Saves());
    Files::Write(ProfileManager::GetPlayerCacheFile(), text);
  });
  EXPECT_EQ(Profile().GetGem(), 5);
  EXPECT_FALSE(Files::Exists(ProfileManager::GetPlayerCacheFile()));
  EXPECT_TRUE(Files::Exists(File()));
}

TEST_F(SavingTest, WithoutAFileAPlayerIsNew) {
  Profile().AddGem(5);
  Play(0.1);
  Crash([] { Files::Delete(File()); });
  EXPECT_EQ(Profile().GetGem(), 0);
}

// Another process saves without a pause and is killed at any point. What it had saved is there, and whole.
TEST_F(SavingTest, AKilledProcessLeavesAWholeSave) {
  using namespace std::chrono;
  // The count of finished saves lies in memory shared with the child, so it outlives the kill and
  // can be compared with what the disk holds.
  int kills = 0;
  Play(0.1);
  auto* saved =
      static_cast<volatile int*>(mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  const auto end = steady_clock::now() + seconds(3);
  for (; kills < 100 && steady_clock::now() < end; ++kills) {
    const int before = *saved;
    const pid_t child = fork();
    if (child == 0) {
      // The count is raised only after Flush has returned, so it can be behind the disk by one
      // save but never ahead of it.
      for (int i = *saved + 1;; ++i) {
        Profile().AddGem(1);
        Profile().AddGoldenTicket(1);
        Profile().ConsumeLife(0);
        Service().SaveWithin(0);
        Service().Flush();
        *saved = i;
      }
    }
    while (*saved == before && waitpid(child, nullptr, WNOHANG) == 0) usleep(100);
    // Up to 3 milliseconds more, so that the kill falls on a different point of a save each time.
    usleep(useconds_t(RandomInt(0, 3000)));
    ::kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // The settings are read first because they hold the other copy that loading the profile may
    // choose.
    Settings::Load();
    Service().CreateOrLoadLocalProfile();
    // A save that was counted must be there; one more may have reached the disk before its count
    // was raised.
    ASSERT_GE(Profile().GetGem(), *saved);
    ASSERT_LE(Profile().GetGem(), *saved + 1);
    // Both grow by one before each save, so different numbers would mean a mixture of two saves.
    ASSERT_EQ(Profile().GetGoldenTicket(), Profile().GetGem());
    *saved = Profile().GetGem();
  }
  // A round waits for a finished save unless the child ends early, so there is at least one for
  // each kill.
  EXPECT_GE(*saved, kills);
  EXPECT_GT(kills, 0);
  EXPECT_EQ(KeptAside(), 0);
  munmap(const_cast<int*>(saved), sizeof(int));
}

TEST(SavingInTheGame, ASecondWindowSaysSoAndLeaves) {
  // The farewell runs without the game. After a second it is still on the screen, and then it
  // quits by itself.
  Harness game({.startsGame = false});
  StartFarewell();
  game.Wait(1);
  game.Picture("second-window");
  EXPECT_FALSE(App::IsQuitting());
  EXPECT_TRUE(game.WaitFor(App::IsQuitting));
}

TEST(SavingInTheGame, ThePlayerIsToldOnceThatNothingCanBeSaved) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(3));
  // Both places are blocked, since a save that reaches either of them would not be lost.
  Harness::BlockFile(ProfileManager::GetObfuscatePlayerFile());
  Harness::BlockFile(Files::Saves() + "/settings.json");
  Profile().SaveDataToLocal(false);
  EXPECT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::MESSAGE); }));
  game.Wait(1);
  game.Picture("cannot-save");
  game.Back();
  EXPECT_TRUE(game.WaitFor([] { return !Harness::IsOpen(UIID::MESSAGE); }));
  // Fails like the first one, but the message must not open again.
  Profile().SaveDataToLocal(false);
  game.Wait(1);
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE));
}

TEST(SavingMachine, MakesOneSaveAtOnceAndOneMoreLater) {
  int saves = 0;
  SavingMachine machine;
  machine.Setup(5, [&saves] { ++saves; });
  // The first request saves at once. The other two fall into the 5 seconds after it and are met by
  // a single save when they are over.
  for (int i = 0; i < 3; ++i) machine.Save();
  EXPECT_EQ(saves, 1);
  for (double time = 0; time < 5.1; time += Time::RealDelta) machine.Update();
  EXPECT_EQ(saves, 2);
  for (double time = 0; time < 5.1; time += Time::RealDelta) machine.Update();
  EXPECT_EQ(saves, 2);
  // Doesn't wait for the 5 seconds and needs no Update.
  machine.ForceSave();
  EXPECT_EQ(saves, 3);
}
