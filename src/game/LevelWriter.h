#pragma once

#include <map>
#include <random>
#include <string>

#include "engine/Data.h"
#include "engine/Vec2.h"
#include "game/WorldStyle.h"

enum class EnemyType;

// Writes what a player meets on the way up, from a plan that has a letter for each wave:
//   s a stream of small ships   p one from either side   f a falling row   w a wall with a gap   k files at both edges
//   r rocks   R a storm of them   t towers   T three of them
//   m a medium ship   M two   h three   c the drone carrier   B the boss   . a breath and then a booster
// A + lets the next wave come at the same time. How its ships fly is the world's style.
class LevelWriter {
 public:
  struct Order {
    std::string name;      // for the log
    int world = 1;         // whose enemies come
    int level = 1;         // theirs
    int bossLevel = 1;     // and their boss's
    bool isFitted = false; // they are as strong as those of the world that the player has reached
    unsigned chance = 0;   // the same number writes the same each time
    double start = 17;     // the height of the first wave: what stands at 17 comes after three seconds
  };
  explicit LevelWriter(Order order);

  void Add(const char* plan);
  void AddEnd();
  void AddBoss(const std::string& name, char standIn); // by its template; a wave comes until that is there
  Data::List Take() { return std::move(m_Nodes); }

 private:
  struct Opponent;
  static const std::vector<Opponent>& Opponents();

  const WorldStyle& Style() const { return WorldStyle::Of(m_Order.world); }
  int Pick(size_t end) { return int(m_Chance() / 64 % end); }
  double Place(double low, double high);
  const Opponent* Choose(EnemyType type);
  Data::Table Spawner(int id, const std::string& model) const;
  void AddNode(const char* base, const char* kind, Data::Table fields, Data::List children = {});
  void AddWave(char wave);
  void AddStreams(const Opponent& ship, int count);
  void AddFile(const Opponent& ship, Vec2 from, double slant, int amount);
  void AddRow(const Opponent& ship);
  void AddWall(const Opponent& ship);
  void AddRocks(int count, double fastest);
  void AddOnce(EnemyType type, std::vector<Vec2> points);

  Order m_Order;
  std::minstd_rand m_Chance;
  std::map<EnemyType, unsigned> m_Turns;
  double m_Height;
  bool m_HasBooster = false;
  Data::List m_Nodes;
};
