/*
 * Checks the life of objects and components: the order of their hooks, what references say once
 * their object is destroyed, and what is logged about a faulty template. Witness components add
 * their hook calls to g_Calls; Calls joins them into one line and empties the list, so a
 * comparison covers what happened since the one before. The fixture opens the App for a test and
 * closes it afterwards.
 */
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Register.h"
#include "engine/Tween.h"

namespace {

std::vector<std::string> g_Calls;

std::string Calls() {
  std::string all;
  for (const std::string& call : g_Calls) all += (all.empty() ? "" : " ") + call;
  g_Calls.clear();
  return all;
}

class Witness : public Component {
 public:
  bool HidesItself = false;
  Ref<Object> m_Gun;
  std::vector<Ref<Witness>> m_Seats;
  ::Picture m_Look;
  std::vector<Vec2> m_Marks;
  FIELDS(Component, HidesItself, m_Gun, m_Seats, m_Look, m_Marks)
  HANDLERS(Component, Fire)

  void Fire(int shots) { Tell("fire" + std::to_string(shots)); }
  void Created() override {
    Tell("created");
    // Switches the object off while its tree is still being created, before Enabled has run for
    // any part of it.
    if (HidesItself) SetActive(false);
  }
  void Enabled() override { Tell("enabled"); }
  void Disabled() override { Tell("disabled"); }
  void FirstFrame() override { Tell("first"); }
  void EachFrame() override { Tell("each"); }
  void Destroyed() override { Tell("destroyed"); }

 private:
  void Tell(const std::string& what) { g_Calls.push_back(Name() + ":" + what); }
};
REGISTER(Witness)

Data Node(const char* text) {
  Data data;
  std::string error;
  EXPECT_TRUE(Data::Parse(text, data, &error)) << error;
  return data;
}

class WorldTest : public testing::Test {
 protected:
  void SetUp() override { App::Open({.hasWindow = false}); }
  void TearDown() override {
    App::Close();
    // Closing the App can still run hooks of objects that are left, so the list is emptied after
    // it.
    g_Calls.clear();
  }
};

TEST_F(WorldTest, HooksOfATreeInOrder) {
  Templates::Add("Ship", Node(R"({"Witness": {}, "children": [
      {"name": "Gun", "Witness": {}, "children": [{"name": "Tip", "Witness": {}}]},
      {"name": "Spare", "active": false, "Witness": {}}]})"));
  Object* ship = Template("Ship").Make();
  ASSERT_TRUE(ship);
  // The whole tree is created before its first part is enabled, parents before children. Spare is
  // inactive and gets neither call, not even created.
  EXPECT_EQ(Calls(), "Ship:created Gun:created Tip:created Ship:enabled Gun:enabled Tip:enabled");
  // The template does not mention m_Gun, so the reference was filled with the child called Gun.
  EXPECT_EQ(ship->Get<Witness>()->m_Gun.Get(), ship->Find("Gun"));
  App::Step();
  EXPECT_EQ(Calls(), "Ship:first Gun:first Tip:first Ship:each Gun:each Tip:each");
  ship->SetActive(false);
  EXPECT_EQ(Calls(), "Ship:disabled Gun:disabled Tip:disabled");
  // Spare's first activation makes up for its creation, but enabled has to wait until the ship
  // above it is active too.
  ship->Find("Spare")->SetActive(true);
  EXPECT_EQ(Calls(), "Spare:created");
  ship->SetActive(true);
  EXPECT_EQ(Calls(), "Ship:enabled Gun:enabled Tip:enabled Spare:enabled");
  App::Step();
  // FirstFrame comes once in a life: those that were hidden and shown again go straight on with
  // EachFrame, and Spare alone still has its first.
  EXPECT_EQ(Calls(), "Spare:first Ship:each Gun:each Tip:each Spare:each");
  const Ref<Object> gun = ship->Find("Gun");
  ship->Destroy();
  // References are empty as soon as Destroy returns, without a step in between. The hooks make two
  // passes over the tree, so no part is destroyed before all are disabled.
  EXPECT_FALSE(gun);
  EXPECT_EQ(Calls(),
            "Ship:disabled Gun:disabled Tip:disabled Spare:disabled "
            "Ship:destroyed Gun:destroyed Tip:destroyed Spare:destroyed");
}

TEST_F(WorldTest, ARootThatHidesItselfWhileItIsCreated) {
  Templates::Add("Shy", Node(R"({"Witness": {"HidesItself": true}, "children": [{"name": "Gun", "Witness": {}}]})"));
  Object* shy = Template("Shy").Make();
  // The root's hiding does not stop the creation of its child; it holds back enabled for both
  // until the root is shown.
  EXPECT_EQ(Calls(), "Shy:created Gun:created");
  App::Step();
  EXPECT_EQ(Calls(), "");
  shy->SetActive(true);
  EXPECT_EQ(Calls(), "Shy:enabled Gun:enabled");
}

TEST_F(WorldTest, WhoeverKeepsAReferenceLetsGoOfWhatIsGone) {
  Object* keeper = Object::Make("Keeper");
  Object* ship = Object::Make("Ship");
  Witness* witness = ship->Add<Witness>();
  Witness* holder = keeper->Add<Witness>();
  holder->m_Gun = ship;
  holder->m_Seats = {witness, holder};
  // The call keeps a Ref instead of a pointer. It runs on the keeper's timer after the ship is
  // gone, and using the empty Ref is logged under the keeper's name rather than reaching Fire.
  const auto call = [kept = Ref<Witness>(witness)] { kept->Fire(1); };
  holder->After(0.01, call);
  witness->After(0.01, [] { g_Calls.push_back("timer"); });
  Change(ship, 0, 1, 1, [](double) { g_Calls.push_back("tween"); });
  // The delayed end is still pending when Destroy ends the ship at once.
  ship->DestroyAfter(0.1);
  ship->Destroy();
  EXPECT_FALSE(holder->m_Gun);
  EXPECT_FALSE(holder->m_Seats[0]);
  EXPECT_TRUE(holder->m_Seats[1]);
  const Ref<Object> late = ship; // it is freed only at the end of the step
  EXPECT_FALSE(late);
  // Throws away what Destroy has written, so that the search below sees the steps alone.
  Calls();
  for (int i = 0; i < 10; ++i) App::Step();
  EXPECT_EQ(Calls().find("timer"), std::string::npos);
  EXPECT_TRUE(Log::Has("Keeper: an empty reference was used"));
  // New objects may land in the memory of the freed ship. A reference that went by the address
  // alone would seem filled again.
  for (int i = 0; i < 5; ++i) Object::Make("Next"); // in its place
  EXPECT_FALSE(late);
  EXPECT_FALSE(holder->m_Gun);
}

TEST_F(WorldTest, MistakesInATemplateAreNamedWithTheNearestName) {
  Templates::Add("Shops", Node(R"({})"));
  Templates::Add(
      "Typo",
      Node(
          R"({"layer": "nine", "anchor": "topp", "rect": [1, 2], "Witnes": {}, "Witness": {"HidesItself": "yes", "HidesItselv": true,
      "m_Gun": "Gunn", "m_Look": "LightSpott", "m_Marks": [[1, 2], [3]]}, "children": [{"name": "Gun"}, {"base": "Shopz"}, {"base": 5}]})"));
  Templates::Add("Heir", Node(R"({"base": "Typo"})")); // repeats none of them
  ASSERT_TRUE(Template("Heir").Make());                // with what can be made of it
  // Exactly one line for each mistake: none would mean that it went unnoticed, two that it was
  // reported again for the heir.
  for (const char* mistake :
       {"in layer: \"nine\" is not a number", "in anchor: there is no anchor \"topp\"; is it \"top\"?",
        "in rect: [1,2] is not [x, y, width, height]", "in base: 5 is not a text",
        "the unknown part \"Witnes\"; is it \"Witness\"?", "in Witness.HidesItself: \"yes\" is not true or false",
        "the unknown field Witness.\"HidesItselv\"; is it \"HidesItself\"?", "\"Gunn\"; is it \"Gun\"?",
        "in Witness.m_Look: there is no picture \"LightSpott\"", "in Witness.m_Marks: [3] is not [x, y]",
        "the unknown \"Shopz\"; is it \"Shops\"?"})
    EXPECT_EQ(std::ranges::count_if(Log::Lines(),
                                    [mistake](const std::string& line) { return line.find(mistake) != line.npos; }),
              1)
        << mistake;
  EXPECT_FALSE(Template("Nothing").Make());
  EXPECT_TRUE(Log::Has("There is no template \"Nothing\""));
  Templates::Add("Typo", Node(R"({})")); // another test checks them all
}

}
