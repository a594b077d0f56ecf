// The catalogue's colours, and the places of weapons on a ship.
#include "core/Utilss.h"
#include "data/GameData.h"

namespace {

// Channels from 0 to 255, as plain numbers so that the tables can be constexpr. The conversion is
// implicit, which lets a function that returns a Color return an Rgb.
struct Rgb {
  int r, g, b;
  operator Color() const { return Utilss::GetColor(r, g, b); }
};

// The entry of a table; the nearest one for a number outside it.
template <size_t N>
Color Pick(const Rgb (&table)[N], int index) {
  // In a table of six, index 9 gives the last entry and -1 the first.
  return table[std::clamp(index, 0, int(N) - 1)];
}

// Bullets and explosions share this table, so a change here shows in both.
constexpr Rgb kBullets[] = {{255, 142, 0},  {0, 97, 255},   {250, 247, 91},
                            {101, 247, 97}, {167, 87, 247}, {244, 89, 238}};

}

Color GameData::GetBulletColor(int milestone) {
  // Outside the table this has a colour of its own instead of the nearest entry. The 6 has to
  // match the length of kBullets.
  return milestone >= 0 && milestone < 6 ? Pick(kBullets, milestone) : Color(Rgb{0, 234, 255});
}

Color GameData::GetExplosionColor(int index) { return Pick(kBullets, index); }

Color GameData::GetBullet12MainColor(int level) {
  static constexpr Rgb kColors[] = {{141, 198, 255}, {255, 255, 80}, {86, 255, 115}, {192, 114, 255}, {255, 70, 255}};
  // Levels count from 1, the table from 0.
  return Pick(kColors, level - 1);
}

Color GameData::GetBullet12OuterColor(int level) {
  static constexpr Rgb kColors[] = {{0, 155, 255}, {255, 255, 0}, {20, 255, 0}, {141, 0, 255}, {255, 0, 255}};
  return Pick(kColors, level - 1);
}

Color GameData::GetAuraItemColor(int id) {
  static constexpr Rgb kColors[] = {{50, 255, 0}, {255, 40, 0}, {255, 255, 0}, {0, 255, 255}};
  return Pick(kColors, id - 1);
}

Color GameData::GetShieldAuraColor(int index) {
  static constexpr Rgb kColors[] = {{255, 121, 0}, {30, 150, 30}, {0, 192, 255}};
  // Unlike the levels and ids above, this index already counts from 0.
  return Pick(kColors, index);
}

Color GameData::GetItemColor(Item item) {
  switch (item) {
    case Item::GEM: return Rgb{0, 255, 182};
    case Item::GOLD: return Rgb{255, 255, 0};
    case Item::REMOVE_ADS: return Rgb{255, 25, 25};
    default: return {};
  }
}

Color GameData::GetRankTitleColor(int rank) {
  switch (rank) {
    // A Color's own channels run from 0 to 1, so these aren't on the scale of Rgb.
    case level_rank_A: return {0, 1, 0, 1};
    case level_rank_S: return {1, 0.92156863f, 0.015686275f, 1};
    case level_rank_SS:
    case level_rank_SSS: return {1, 0, 0, 1};
    case level_rank_L: return Rgb{255, 128, 0};
    default: return {};
  }
}

Color GameData::GetRarityColor(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare: return Rgb{2, 107, 255};
    case Rarity::Epic: return Rgb{156, 23, 219};
    case Rarity::Legendary: return Rgb{236, 30, 58};
    default: return {};
  }
}

// Only the second weapon has a place of its own, at its last level.
Vec2 GameData::GetMainPosition(int weaponID, int level) { return {0, weaponID == 2 && level == 5 ? -0.375 : 0}; }

Vec2 GameData::GetShieldPosition(int id, int level) {
  // A row for each id and a column for each level, both from 1: id 2 at level 5 is -0.296.
  static constexpr double kHeights[3][5] = {
      {-0.147, 0.087, 0.087, 0.087, 0.127}, {0.127, 0.087, 0.087, 0.087, -0.296}, {-0.3, -0.3, -0.3, -0.3, -0.3}};
  // The table is indexed directly, so numbers outside it have to leave here.
  if (id < 1 || id > 3 || level < 1 || level > 5) return {};
  return {0, kHeights[id - 1][level - 1]};
}
