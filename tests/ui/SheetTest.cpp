/*
 * Gathers the names of the game's pictures from its catalogue and its templates, checks that each
 * has a drawing, and lays them out on pages that are saved as images. Names go into sets, so a
 * picture used in many places is drawn once. The fixture keeps a running game, over whose start
 * menu a screen of its own is put. A second test paints each boss alone and looks at the pixels
 * around its guns.
 */
#include <gtest/gtest.h>

#include <set>

#include "Harness.h"
#include "combat/bosses/Boss.h"
#include "data/GameData.h"
#include "engine/Batches.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Painter.h"
#include "engine/Template.h"

namespace {

using Names = std::set<std::string>;

// What a node of a template shows, with everything below it.
void AddPictures(const Data& node, Names& names) {
  for (const auto& [key, value] : node.Rows()) {
    // A picture is named in one of two ways: under "Source" in a part called "Image", or under
    // "Image" in another part. Both {"Image": {"Source": "coin"}} and {"Sprite": {"Image":
    // "coin"}} give "coin".
    const std::string& picture = value[key == "Image" && value.Has("Source") ? "Source" : "Image"].Text();
    if (!picture.empty()) names.insert(picture);
    AddPictures(value, names);
  }
  // Children may also stand in lists, which have no keys, so these are walked separately.
  for (const Data& child : node.Items()) AddPictures(child, names);
}

template <class Choice>
Names PicturesOf(Choice choice) {
  Names names;
  // The choice is made for a whole template by its name and top node; what it accepts is then
  // searched to the bottom.
  for (const std::string& name : Templates::Names())
    if (const Data& node = Templates::Get(name); choice(name, node)) AddPictures(node, names);
  return names;
}

// Sheets with everything the game shows, side by side: what has no drawing, or can't be told apart, meets the eye.
class Sheet : public testing::Test {
 protected:
  Sheet() : game({.width = 1080, .height = 1920}) { game.WaitForScene("StartMenu"); }

  // Fills pages row by row from the top left and saves each as a picture with its number. A
  // missing drawing fails the test but doesn't stop it, so one run names them all.
  void Show(const std::string& title, const Names& names, int columns) {
    Object* screen = MakeScreen();
    Add(*screen, "BG1", {}, {1620, 3000});
    // Cells are square. Seven columns make them 154.3 wide, so 12 whole rows fit into 1920 and a
    // page holds 84 pictures.
    const double cell = 1080.0 / columns;
    int place = 0, page = 1;
    std::vector<Ref<Object>> shown;
    // Takes one step so that the new objects are drawn, saves the page, then clears it for the
    // next.
    const auto finish = [&] {
      game.Steps(1);
      game.Picture("sheet-" + title + "-" + std::to_string(page++));
      for (const Ref<Object>& object : shown) object->Destroy();
      shown.clear();
      place = 0;
    };
    for (const std::string& name : names) {
      EXPECT_TRUE(Picture::Exists(name)) << title << ": " << name;
      // The middle of the screen is 0, 0 and y points up. With seven columns the first picture is
      // at -462.9, 882.9, and number 8 is one cell to the right and one down from it.
      const Vec2 at{(place % columns + 0.5) * cell - 540, 960 - (place / columns + 0.5) * cell};
      shown.emplace_back(Add(*screen, name, at, {cell * 0.86, cell * 0.86}));
      if (++place == columns * int(1920 / cell)) finish();
    }
    // Saves a last page that isn't full. If the names ended exactly with a page, there is nothing
    // left to save.
    if (place > 0) finish();
    screen->Destroy();
  }

  static Object* MakeScreen() {
    Object* screen = Object::Make("Sheet");
    screen->Add<Rect>();
    // Puts the sheet in front of the start menu, which is still there.
    screen->Add<Canvas>()->SortingLayer = "Top";
    return screen;
  }

  static Object* Add(Object& screen, const std::string& name, Vec2 at, Vec2 size) {
    Object* object = Object::Make(name, &screen);
    Rect* rect = object->Add<Rect>();
    const Vec2 drawn = Picture(name).Size() * 100;
    // Shrinks what is too large for its cell but doesn't enlarge what is small, so sizes can still
    // be compared. KeepsShape keeps a shrunken drawing from being distorted.
    rect->SetSize(drawn.x > size.x || drawn.y > size.y ? size : drawn);
    rect->SetAnchoredPosition(at);
    Image* image = object->Add<Image>();
    image->Source = Picture(name);
    image->KeepsShape = true;
    return object;
  }

  Harness game;
};

TEST_F(Sheet, EverythingHasItsDrawing) {
  const GameData& data = Catalogue();
  Names ships, wings, enemies;
  for (const CharacterInfo& ship : data.GetFighterInfos())
    for (const char* stage : {"_1_1", "_1_3", "_1_5", "_2_5"}) ships.insert("main_" + std::to_string(ship.id) + stage);
  for (const CharacterInfo& ship : data.GetSubFighterInfos())
    for (const char* rank : {"_1", "_2"}) wings.insert("sub_" + std::to_string(ship.id) + rank);
  for (const CharacterInfo& ship : data.GetSatelliteInfos()) wings.insert("satellite_" + std::to_string(ship.id));
  for (const CharacterInfo& drone : data.GetPetInfos()) wings.insert("pet_" + std::to_string(drone.id));
  // The ids have gaps, for which the lookup gives null, so the whole range is tried.
  for (int id = 0; id < 1000; ++id)
    if (const CharacterInfo* enemy = data.GetEnemyInfo(id)) enemies.insert(std::string(enemy->assetName));
  Names skies;
  // Counts up to the first number without a picture, so a gap in the numbers would end the list
  // there.
  for (int world = 0; Picture::Exists("BG" + std::to_string(world)); ++world)
    skies.insert("BG" + std::to_string(world));
  Names gear;
  for (const SkillInfo& skill : data.GetListSkillInfo())
    if (skill.partID > 0) gear.insert(skill.GetBaseSpriteName());
  // Levels count from 1, and the last one is included.
  for (const CardInfo& card : data.GetCardInfoList())
    for (int level = 1; level <= card.GetCardCount(); ++level)
      gear.insert("card_" + std::to_string(card.id) + "_" + std::to_string(level));
  for (int id = 1; const DeviceItemData* device = data.GetDeviceItemDataByID(id); ++id) {
    gear.insert(device->GetSpriteName());
    // Several powers can lead to the same ability type; the set keeps one picture of it.
    for (const int power : device->abilityPowers)
      gear.insert("ability-type_" + std::to_string(int(data.GetAbilityPowerConfig(power)->abilityType)));
  }
  Show("skies", skies, 7);
  Show("ships", ships, 6);
  Show("companions", wings, 8);
  Show("enemies", enemies, 8);
  Show("gear", gear, 12);

  Show("bosses", PicturesOf([](const std::string& name, const Data& node) {
         return name.starts_with("Boss") && node["tag"].Text() == "Enemy";
       }),
       3);
  Show("bullets", PicturesOf([](const std::string&, const Data& node) { return node["tag"].Text() == "Bullet"; }), 9);
  Show("pickups", PicturesOf([](const std::string&, const Data& node) { return node["tag"].Text() == "IngameItem"; }),
       8);
  Show("controls", PicturesOf([](const std::string&, const Data& node) { return node.Has("rect"); }), 9);
}

// Around a gun's place some of the body's drawing must be below it.
TEST_F(Sheet, GunsStandOnTheirBosses) {
  // Searches depth first for the node "MainParts" and gives its children, or null if there is
  // none. A lambda can't name itself, so it is handed in as its own first argument, and the return
  // type has to be written out.
  const auto findGuns = [](const auto& self, const Data& node) -> const Data* {
    if (node["name"].Text() == "MainParts") return &node["children"];
    for (const Data& child : node["children"].Items())
      if (const Data* found = self(self, child)) return found;
    return nullptr;
  };
  Object* screen = MakeScreen();
  // A plain ground larger than the screen, behind the boss. The size given to Add is replaced at
  // once, since that would only limit it to the drawing's own.
  Add(*screen, "plain", {}, {0, 0})->Get<Rect>()->SetSize({2000, 3000});
  int count = 0;
  for (const std::string& boss : BossNames()) {
    const CharacterInfo* row = Catalogue().GetEnemyInfo(RowOfBoss(boss));
    const Data* guns = findGuns(findGuns, Templates::Get(boss));
    if (!row || !guns) continue;
    Object* body = Add(*screen, row->assetName, {}, {1080, 1920});
    // Painted here and now, so that the picture read below already holds this boss.
    Painter::Get().Paint();
    const Batches& drawn = Painter::Get().Picture();
    std::vector<uint32_t> pixels(size_t(drawn.Width()) * size_t(drawn.Height()));
    drawn.Rasterise(pixels.data(), drawn.Width());
    // Turns a place in the world into a pixel and tells whether it differs from the white ground.
    // Pixel rows count downwards, hence the minus for y. At 100 pixels per unit on 1080 by 1920,
    // the place 1, 2 is pixel 640, 760.
    const auto isOnBody = [&](Vec2 place) {
      const double unit = drawn.Height() / Camera::kHeight;
      const int x = int(drawn.Width() / 2 + place.x * unit), y = int(drawn.Height() / 2 - place.y * unit);
      return pixels[size_t(y) * size_t(drawn.Width()) + size_t(x)] != 0xffffffff;
    };
    for (const Data& gun : guns->Items()) {
      if (gun["Sprite"]["Image"].Text() == "boss_2_barrier") continue; // a plate that it raises around itself
      Vec2 place;
      FromData(gun["position"], place);
      bool isOn = false;
      // Looks at nine points up to 0.3 away from the gun, and one on the body is enough, so a
      // small hole in the drawing does no harm.
      for (const double x : {-0.3, 0.0, 0.3})
        for (const double y : {-0.3, 0.0, 0.3}) isOn |= isOnBody(place + Vec2{x, y});
      EXPECT_TRUE(isOn) << boss << " at " << place.x << ", " << place.y;
      ++count;
    }
    // The next boss is painted on the same ground, where this body would pass for a part of it.
    body->Destroy();
  }
  // Bosses without a row or guns are skipped above, so a floor for the count shows that enough
  // guns were really looked at.
  EXPECT_GT(count, 500);
}

}
