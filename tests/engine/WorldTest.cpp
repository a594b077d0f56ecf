#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Register.h"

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
  FIELDS(Component, HidesItself, m_Gun, m_Seats)
  HANDLERS(Component, Fire)

  void Fire(int shots) { Tell("fire" + std::to_string(shots)); }
  void Created() override {
    Tell("created");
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
    g_Calls.clear();
  }
};

TEST_F(WorldTest, HooksOfATreeInOrder) {
  Templates::Add("Ship", Node(R"({"Witness": {}, "children": [
      {"name": "Gun", "Witness": {}, "children": [{"name": "Tip", "Witness": {}}]},
      {"name": "Spare", "active": false, "Witness": {}}]})"));
  Object* ship = Template("Ship").Make();
  ASSERT_TRUE(ship);
  EXPECT_EQ(Calls(), "Ship:created Gun:created Tip:created Ship:enabled Gun:enabled Tip:enabled");
  EXPECT_EQ(ship->Get<Witness>()->m_Gun.Get(), ship->Find("Gun"));
  App::Step();
  EXPECT_EQ(Calls(), "Ship:first Gun:first Tip:first Ship:each Gun:each Tip:each");
  ship->SetActive(false);
  EXPECT_EQ(Calls(), "Ship:disabled Gun:disabled Tip:disabled");
  ship->Find("Spare")->SetActive(true);
  EXPECT_EQ(Calls(), "Spare:created");
  ship->SetActive(true);
  EXPECT_EQ(Calls(), "Ship:enabled Gun:enabled Tip:enabled Spare:enabled");
  App::Step();
  EXPECT_EQ(Calls(), "Spare:first Ship:each Gun:each Tip:each Spare:each");
  const Ref<Object> gun = ship->Find("Gun");
  ship->Destroy();
  EXPECT_FALSE(gun);
  EXPECT_EQ(Calls(),
            "Ship:disabled Gun:disabled Tip:disabled Spare:disabled "
            "Ship:destroyed Gun:destroyed Tip:destroyed Spare:destroyed");
}

TEST_F(WorldTest, ARootThatHidesItselfWhileItIsCreated) {
  Templates::Add("Shy", Node(R"({"Witness": {"HidesItself": true}, "children": [{"name": "Gun", "Witness": {}}]})"));
  Object* shy = Template("Shy").Make();
  EXPECT_EQ(Calls(), "Shy:created Gun:created");
  App::Step();
  EXPECT_EQ(Calls(), "");
  shy->SetActive(true);
  EXPECT_EQ(Calls(), "Shy:enabled Gun:enabled");
}

}
