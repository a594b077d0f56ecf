/*
 * Fixes the byte form of packed data, which follows MessagePack, and the way requests and replies
 * are turned into it and back. Values go through Pack and are compared as hex, then Unpack has to
 * return an equal value. Damaged input must be refused without changing the target.
 */
#include <gtest/gtest.h>

#include "engine/Crypto.h"
#include "engine/Pack.h"
#include "online/QuillorClient.h"

namespace {

std::string Packed(const Data& value) { return Hex(Pack(value)); }

TEST(PackingTest, RequestsHaveTheirFixedForm) {
  // The whole text is compared, so a renamed, added or reordered field shows up.
  const QuillorClient::DeleteFriendReqRequest request{QuillorClient::RequestType::DELETE_FRIEND_REQUEST, "abc"};
  EXPECT_EQ(Packed(ToData(request)),
            "82a47479706510a572657149"
            "64a3616263");
  Data reply;
  ASSERT_TRUE(Unpack("\x81\xa6status\x05", reply));
  EXPECT_EQ(reply["status"].Int(), 5);
  QuillorClient::QuillorMultiResponse<FriendRequest> list;
  // The literal is split after \xa5 because the c of count would be read as a further hex digit.
  Unpack(
      "\x82\xa5"
      "count\x01\xa7records\x90",
      reply); // keys that nobody knows, and none that he does
  ASSERT_TRUE(FromData(reply, list));
  EXPECT_EQ(list.status, 0);
  EXPECT_TRUE(list.records && list.records->empty());
  const Data friendRequest = ToData(FriendRequest{.fId = "7", .tName = "==="});
  // Fields that weren't set are counted too, and reqId is there as none.
  EXPECT_EQ(friendRequest.Count(), 7u);
  EXPECT_TRUE(friendRequest["reqId"].IsNone());
}

TEST(PackingTest, ValuesAreShortAndComeBack) {
  // Each number takes the shortest form that holds it: 127 and -32 fit in one byte, 40000 is above
  // 32767 and needs four bytes after its mark. 0.5 is exact as a float, 0.1 isn't and stays a
  // double.
  const std::pair<Data, const char*> cases[] = {
      {0, "00"},
      {127, "7f"},
      {-32, "e0"},
      {128, "d10080"},
      {-33, "d0df"},
      {-129, "d1ff7f"},
      {40000, "d200009c40"},
      {int64_t{1} << 40, "d30000010000000000"},
      {true, "c3"},
      {{}, "c0"},
      {0.5, "ca3f000000"},
      {3.0, "ca40400000"}, // a decimal stays one
      {0.1, "cb3fb999999999999a"},
      {"é", "a2c3a9"},
      {Data::List{1, "a"}, "9201a161"},
  };
  for (const auto& [value, hex] : cases) {
    EXPECT_EQ(Packed(value), hex);
    Data back;
    EXPECT_TRUE(Unpack(Pack(value), back));
    EXPECT_EQ(back, value);
  }
  // Longer than 65535, so the length itself no longer fits in two bytes.
  const Data longText = std::string(70000, 'x');
  Data back;
  EXPECT_TRUE(Unpack(Pack(longText), back));
  EXPECT_EQ(back, longText);
  ASSERT_TRUE(Unpack("\xcc\xff", back)); // also what others write
  EXPECT_EQ(back.Int(), 255);
}

TEST(PackingTest, DamagedBytesAreRefused) {
  Data value = 7;
  // A hundred thousand lists inside each other would exhaust the stack of a reader without a
  // limit. The cut one ends right after its key.
  const std::string deep(100'000, '\x91'), cut = Pack(Data::Table{{"name", "Ada"}}).substr(0, 6);
  for (const std::string& bytes :
       {std::string(), cut, deep, std::string("\x00\x00", 2), std::string("\xdd\xff\xff\xff\xff"),
        std::string("\xdb\xff\xff\xff\xff"), std::string("\x81\x01\x01"), std::string("\xc1")})
    EXPECT_FALSE(Unpack(bytes, value));
  EXPECT_EQ(value, 7);
}

}
