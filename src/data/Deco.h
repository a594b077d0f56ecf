/*
 * Holds a decoration's component and the record of where decorations stand on a map. Positions are
 * saved as text, and the numbers that GetLocalPosition returns are made from it.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Picture.h"

class Sprite;

// A decoration of a background.
class Deco : public Component {
 public:
  FIELDS(Component, m_SpriteRenderer, m_DecoID)
  void Setup(Picture sprite);

  Ref<Sprite> m_SpriteRenderer;
  int m_DecoID = 0;

 private:
  double m_Width = 0, m_Heigh = 0;
};

// Where decorations stand.
struct DecoMap {
  std::string m_Name;
  std::vector<int> m_MapIDs;
  std::vector<std::string> m_MapLocalPositionsX, m_MapLocalPositionsY;
  // The numeric positions aren't part of the record, so call ReloadPosition after reading one or
  // after changing the texts.
  RECORD(m_Name, m_MapIDs, m_MapLocalPositionsX, m_MapLocalPositionsY)

  void SetName(std::string name) { m_Name = std::move(name); }
  void AddDeco(int id, double x, double y, double z);
  void ReloadPosition();
  const std::vector<Vec2>& GetLocalPosition() const { return m_MapLocalPosition; }
  std::string ToJsonString() const { return ::ToData(*this).Write(); }
  void SaveDataToLocal(const std::string& path) const { SaveDataToJsonFile(path, ToJsonString()); }
  static void SaveDataToJsonFile(const std::string& path, const std::string& text);

 private:
  // Has to match the text lists; AddDeco extends both together.
  std::vector<Vec2> m_MapLocalPosition;
};

class DecoController : public Component {
 public:
  FIELDS(Component)
};
