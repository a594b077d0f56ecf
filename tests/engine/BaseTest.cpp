/*
 * Checks the engine's basic parts: turning records into text and back, dates, hashes and
 * encryption, files, settings and random numbers. Much of it is about bad input and failed writes,
 * after which the caller's value or the old file must be as it was. The tests use real files under
 * the saves folder, and the one that limits the size of files puts the limit back before it judges
 * the result.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/Crypto.h"
#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Places.h"
#include "engine/Random.h"
#include "engine/SavesLock.h"

namespace {

// Has one field for each kind of conversion: whole number, fraction, list, map with number keys,
// optional value and time.
struct Card {
  int id = 0;
  double power = 1;
  std::vector<std::string> tags;
  std::map<int, bool> seen;
  std::optional<int> rank;
  DateTime found;
  RECORD(id, power, tags, seen, rank, found)
};

TEST(Fields, RecordsSurviveTheWayThroughText) {
  // The values are awkward ones: 0.1 has no exact binary form, the quotes and the line break need
  // escaping, and the number key has to become text in JSON.
  const Card card{7, 0.1, {"a", "\"b\"\n"}, {{3, true}}, 5, DateTime(2026, 12, 22, 23, 59, 59)};
  Data data;
  ASSERT_TRUE(Data::Parse(ToData(card).Write(), data));
  Card copy;
  ASSERT_TRUE(FromData(data, copy));
  // Card has no comparison of its own, so both are compared as Data.
  EXPECT_EQ(ToData(copy), ToData(card));
  EXPECT_EQ(copy.found.Text(), "2026-12-22T23:59:59.000");
}

TEST(Fields, ValuesOfAnotherKindLeaveTheFieldAlone) {
  Data data;
  ASSERT_TRUE(Data::Parse(R"({"id": "seven", "power": 1e99, "tags": 3, "unknown": 1})", data));
  Card card{.id = 2, .tags = {"kept"}};
  FromData(data, card);
  EXPECT_EQ(card.id, 2);
  EXPECT_EQ(card.power, 1e99);
  EXPECT_EQ(card.tags.size(), 1u);
  // A number too large for an int is cut to the largest one and does not wrap around.
  EXPECT_EQ(data["power"].Int(), 2147483647);
}

TEST(Fields, AMistakeInAListOfTheContentMovesNothing) {
  const Data data = Data::List{1, "two", 3};
  std::vector<int> numbers;
  ASSERT_TRUE(FromData(data, numbers)); // a save or a message, perhaps of another version
  // The unreadable entry is left out and the 3 moves up.
  EXPECT_EQ(numbers, (std::vector{1, 3}));
  // It is handed to nobody: while it lives, FromData keeps the place of a bad entry with a 0 and
  // notes the reason here. In the content the place of an entry can carry meaning.
  const Refusals content;
  ASSERT_TRUE(FromData(data, numbers));
  EXPECT_EQ(numbers, (std::vector{1, 0, 3}));
  EXPECT_EQ(content.reasons, std::vector<std::string>{"\"two\" is not a number"});
}

TEST(Data, ReadsWhatItHasWritten) {
  const Data value = Data::Table{{"\"quoted\"\\\n\t\x01", "\u00fc\u5b57"},
                                 {"numbers", Data::List{int64_t{INT64_MIN}, -0.1, 1e300, 7}},
                                 {"nothing", Data::List{Data(), Data::List{}, Data::Table{}, true}}};
  // The indent may change the layout but not what is read back.
  for (const int indent : {-1, 0, 2}) {
    Data read;
    std::string error;
    EXPECT_TRUE(Data::Parse(value.Write(indent), read, &error)) << error;
    EXPECT_EQ(read, value);
  }
  EXPECT_EQ(Data(Data::Table{{"a", Data::List{1, true}}}).Write(), R"({"a":[1,true]})");
  // The byte FF never occurs in UTF-8, so the replacement character is written for it.
  EXPECT_EQ(Data("a\xFF").Write(), "\"a\uFFFD\"");
}

TEST(Data, SaysWhereAFileIsBroken) {
  // The 5 is there to show that a failed parse leaves the old value.
  Data data = 5;
  std::string error;
  EXPECT_FALSE(Data::Parse("{\n \"a\": }", data, &error));
  EXPECT_NE(error.find("line 2"), error.npos) << error;
  EXPECT_EQ(data.Int(), 5);
}

TEST(DateTime, CalendarAndText) {
  const DateTime leap(2024, 2, 29, 12);
  // From 29 February 2024 it is one day to 1 March and 365 more to the next.
  EXPECT_EQ(leap.AddDays(366).Text(), "2025-03-01T12:00:00.000");
  EXPECT_EQ(leap.DayOfYear(), 60);
  // The day is a Tuesday, so Monday counts as 1.
  EXPECT_EQ(DateTime(2026, 12, 22).DayOfWeek(), 2);
  EXPECT_EQ(DateTime().Year(), 1);
  DateTime time = leap;
  for (const char* bad : {"", "2026-02-30", "12/22/2026", "2026-01-01T25:00:00"})
    EXPECT_FALSE(DateTime::Parse(bad, time)) << bad;
  EXPECT_EQ(time, leap);
}

TEST(Crypto, KnownAnswersAndDamagedInput) {
  EXPECT_EQ(Hex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
  std::string cipher, plain;
  ASSERT_TRUE(TripleDesEncrypt("saved game", Md5("key"), cipher));
  ASSERT_TRUE(TripleDesDecrypt(cipher, Md5("key"), plain));
  EXPECT_EQ(plain, "saved game");
  // Triple DES works in blocks of 8 bytes, and with one byte gone the text no longer divides into
  // them.
  EXPECT_FALSE(TripleDesDecrypt(cipher.substr(1), Md5("key"), plain));
  // The ß stays as it is, while accented and Cyrillic letters are changed.
  EXPECT_EQ(UpperCase("straße é я"), "STRAßE É Я");
  // The emoji needs two UTF-16 units, which must be joined again on the way back.
  EXPECT_EQ(FromUtf16Bytes(Utf16Bytes("a😀я")), "a😀я");
  // C0 80 is a forbidden long form of zero; each of its bytes gives one replacement character.
  EXPECT_EQ(Utf8(CodePoints("\xC0\x80x")), "\uFFFD\uFFFDx");
}

TEST(Files, OutsideNamesStayInside) {
  EXPECT_TRUE(Files::IsInside("levels/a.json"));
  // The last one looks harmless at its start and climbs out only with the second "..".
  for (const char* bad : {"", "/etc/passwd", "../x", "a/../../x"}) EXPECT_FALSE(Files::IsInside(bad)) << bad;
  EXPECT_EQ(Files::PlainName("ab-1"), "ab-1");
  EXPECT_TRUE(Files::IsPlainName(Files::PlainName("../x")));
}

// Mistakes in the content are told with their line, or with the nearest that can be named.
TEST(Files, AValueHasAPlace) {
  const std::string path = Files::Saves() + "/places.json";
  // The string with a brace and an escaped quote would mislead a search that merely counts
  // brackets.
  ASSERT_TRUE(Files::Write(path, R"({
  "a": [1, "}\"", {"b": -2.5e1,
    "c": {}}],
  "b": {"c":
    3}
})"));
  const std::pair<JsonWay, int> cases[] = {
      {{}, 1}, {{"a", "2", "c"}, 3}, {{"a", "2", "d"}, 2}, {{"b", "c"}, 5}, {{"b", "c", "d"}, 5}};
  for (const auto& [way, line] : cases) EXPECT_EQ(PlaceIn(path, way), " (" + path + ":" + std::to_string(line) + ")");
  EXPECT_EQ(PlaceIn(path + "x", {}), "");
}

TEST(Files, AFullDiskLeavesTheOldFileWhole) {
  const std::string path = Files::Saves() + "/whole";
  ASSERT_TRUE(Files::Write(path, "the old one"));
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // The hard limit stays as it was, because an ordinary process could not raise it again.
  const rlimit full{1000, before.rlim_max};
  const auto signal = std::signal(SIGXFSZ, SIG_IGN); // writing more then fails, as on a full disk
  setrlimit(RLIMIT_FSIZE, &full);
  // The result is judged after the limit is lifted, since the limit would also hit whatever the
  // test program writes itself.
  const bool isWritten = Files::Write(path, std::string(5000, 'x'));
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, signal);
  EXPECT_FALSE(isWritten);
  std::string text;
  EXPECT_TRUE(Files::Read(path, text));
  EXPECT_EQ(text, "the old one");
  EXPECT_FALSE(Files::Exists(path + ".new"));
}

TEST(Files, TheSavesBelongToOneGame) {
  EXPECT_TRUE(LockSaves());
  EXPECT_FALSE(LockSaves()); // as another process would
}

TEST(Settings, ADamagedFileIsKeptAside) {
  const std::string path = Files::Saves() + "/settings.json";
  ASSERT_TRUE(Files::Write(path, "{\"a\": 1"));
  Settings::Load();
  EXPECT_EQ(Settings::GetInt("a", 3), 3);
  // The damaged file is moved to a numbered name, so the save below doesn't destroy it.
  EXPECT_TRUE(Files::Exists(path + ".broken-1"));
  Settings::SetInt("a", 4);
  ASSERT_TRUE(Settings::Save());
  Settings::Load();
  EXPECT_EQ(Settings::GetInt("a"), 4);
}

TEST(Random, RangesAndRepetition) {
  Random::Seed(1);
  const int first = RandomInt(0, 1000);
  for (int i = 0; i < 100; ++i) {
    const int drawn = RandomInt(-2, 1);
    // The upper end is never drawn: the range gives -2, -1 or 0.
    EXPECT_TRUE(drawn >= -2 && drawn < 1);
  }
  // An empty range gives its lower end.
  EXPECT_EQ(RandomInt(5, 5), 5);
  Random::Seed(1);
  EXPECT_EQ(RandomInt(0, 1000), first);
}

}
