/*
 * Gives decorations their picture, and keeps a map's positions both as text and as numbers.
 */
#include "data/Deco.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Visuals.h"

REGISTER(Deco)
REGISTER(DecoController)

void Deco::Setup(Picture sprite) {
  // Without a picture the renderer is emptied, but the last size stays.
  if (m_SpriteRenderer) m_SpriteRenderer->Image = sprite;
  if (!sprite) return;
  m_Width = sprite.Size().x;
  m_Heigh = sprite.Size().y;
}

// The fourth number, the depth, isn't stored.
void DecoMap::AddDeco(int id, double x, double y, double) {
  m_MapIDs.push_back(id);
  m_MapLocalPositionsX.push_back(TextOf(x));
  m_MapLocalPositionsY.push_back(TextOf(y));
  m_MapLocalPosition.push_back({x, y});
}

void DecoMap::ReloadPosition() {
  m_MapLocalPosition.clear();
  // Stops at the shorter list, so an x without its y is dropped.
  for (size_t i = 0; i < std::min(m_MapLocalPositionsX.size(), m_MapLocalPositionsY.size()); ++i)
    m_MapLocalPosition.push_back(
        {GameData::ParseFloat(m_MapLocalPositionsX[i]), GameData::ParseFloat(m_MapLocalPositionsY[i])});
}

void DecoMap::SaveDataToJsonFile(const std::string& path, const std::string& text) { Files::Write(path, text); }
