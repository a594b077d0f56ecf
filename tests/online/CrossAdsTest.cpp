/*
 * Checks how other games are advertised, with a fetcher that answers in place of the web: a list
 * of three games and two pictures, or an error while isThere is false. The one test goes from a
 * failed load to a good one, then through the order of turns, a tap on the button and the rows of
 * the full list. All steps share the one manager, so each starts from what the step before has
 * left.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "engine/Controls.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Web.h"
#include "online/CrossAdsManager.h"

namespace {

// The percentages are shares, not parts of a hundred: 3 and 1 give the first game three turns in
// four. A 0 keeps the third game off the button but not out of the list. The second has a file
// address, which a click has to refuse.
constexpr const char* kGames = R"({"changeAdsDuration": 10, "adsList": [
  {"percentage": 3, "adsTitle": "Deep Diver", "adsDescription": "A submarine among glowing fish", "floatAdsImageUrl": "http://127.0.0.1/a.png",
   "adsIconUrl": "http://127.0.0.1/a.png", "adsUrl": "https://store.example/app?id=deep.diver"},
  {"percentage": 1, "adsTitle": "Tower of Tea", "adsDescription": "Stack cups until they fall", "floatAdsImageUrl": "http://127.0.0.1/b.png",
   "adsIconUrl": "http://127.0.0.1/b.png", "adsUrl": "file:///etc/passwd"},
  {"percentage": 0, "adsTitle": "Quiet Chess", "adsDescription": "Never on the button", "adsUrl": "https://store.example/app?id=quiet"}]})";

// Two small PNG files.
constexpr const char* kDiver =
    "iVBORw0KGgoAAAANSUhEUgAAADAAAAAwCAMAAABg3Am1AAAACVBMVEUid6pTlbz7/P1s5sh2AAAAXElEQVRIx+2TOQ6AQAwDY///0QgatCsC"
    "mSINytQeWcoRMQydyCdSMe4bGC8pNjNsZtjQeBQE828VVFAiCBbkFX8Q8JT6F8dviV8r/gf+cfyn120U4pcifU1nGHYOJYADz4pCaRUAAAAA"
    "SUVORK5CYII=";
constexpr const char* kTower =
    "iVBORw0KGgoAAAANSUhEUgAAADAAAAAwCAMAAABg3Am1AAAADFBMVEWqVSK8elLLmHn9/Pth94c9AAAAcUlEQVRIx+2TUQ7AIAhDodz/znPL"
    "EjcnSJP5x/tuLcUgUhQbUcAayMqtk3rdnqxTbITVx45hnnsqzfXtBAabQwYEEXAMoA1ehHmQnX807C9NfxxvUFI/bxHfEBkg/MV9plrq3yGa"
    "0bdlXacKJOVFcXIAsdwFtKW8gPQAAAAASUVORK5CYII=";

std::string Decoded(const char* text) {
  std::string file;
  Base64Decode(text, file);
  return file;
}

TEST(CrossAdsTest, OtherGamesTakeTurnsOnTheButton) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(9));
  bool isThere = false;
  // isThere is captured by reference, so setting it later changes the answers of the fetcher
  // already installed.
  SetFetcher([&isThere](const WebRequest& request) {
    if (!isThere) return WebReply{.error = "offline"};
    const bool isList = request.url.ends_with(".txt");
    return WebReply{.status = 200, .body = isList ? kGames : Decoded(request.url.ends_with("a.png") ? kDiver : kTower)};
  });
  CrossAdsManager& games = *CrossAdsManager::Instance();
  const auto load = [&] {
    games.Preload("http://127.0.0.1/games.txt", "");
    game.Wait(0.2);
    games.ShowFloatAds();
    game.Wait(0.2);
    game.Picture("other-games-button");
    return Harness::FindControl("AdsIcon") != nullptr;
  };
  EXPECT_FALSE(load());
  isThere = true;
  ASSERT_TRUE(load()) << "a later try counts";

  // The first one has had its turn when the button appeared.
  std::string turns = "D";
  // Shares of 3 and 1 make a round of four, D T D D, and the next round begins with D T again. A
  // turn for Quiet Chess would show as Q.
  for (int i = 0; i < 5; ++i) turns += games.NextAd()->item.adsTitle[0];
  EXPECT_EQ(turns, "DTDDDT");

  game.Tap("AdsIcon");
  EXPECT_TRUE(Log::Has("Opens https://store.example/app?id=deep.diver"));
  games.HideFloatAds();
  EXPECT_FALSE(Harness::FindControl("AdsIcon"));

  games.ShowAdList();
  game.Wait(0.5);
  game.Picture("other-games-list");
  int rows = 0;
  // Hidden rows aren't counted, since && stops before ++rows. The second row that counts is Tower
  // of Tea, the one with the file address.
  for (const Object* root : Scene::Roots())
    for (CrossAdsItem* row : root->GetAllInChildren<CrossAdsItem>())
      if (row->IsActive() && ++rows == 2) row->OnButtonClick();
  EXPECT_EQ(rows, 3);
  EXPECT_TRUE(Log::Has("This is no web page"));
  ASSERT_TRUE(game.Tap("ButtonClose"));
  game.Wait(0.2);
  EXPECT_FALSE(Harness::FindControl("ButtonClose"));
}

}
