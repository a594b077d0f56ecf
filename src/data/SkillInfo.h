#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "data/Item.h"
#include "data/PartType.h"
#include "engine/Fields.h"
#include "engine/Picture.h"

enum class GAME_EVENT_TYPE;

// The prices of a skill's or a card's levels.
struct ShopPrice {
  int m_ID = 0;
  int m_Level = 0;
  std::vector<int> m_Price;
  std::vector<int> m_DiamondPrice;
  void init(int level, std::vector<int> prices) { m_Level = level, m_Price = std::move(prices); }
  void SetDiamondPrice(std::vector<int> prices) { m_DiamondPrice = std::move(prices); }
};

// A skill of one machine.
struct SkillInfo {
  int id = 0;
  std::string name;
  std::array<float, 5> skillValues{};
  std::array<int, 5> requiredStars{};
  int titleID = 2;
  int descriptionID = 2;
  CURRENCY_UNIT currencyUnit = CURRENCY_UNIT::BOTH;
  int partID = 2;
  PartType partType = PartType::NONE;
  const ShopPrice* m_ShopPrice = nullptr;

  float GetValueByLevel(int level) const; // counted from 0: a skill of level 1 reads the second value
  int GetPrice(int level) const;
  int GetDiamondPrice(int level) const;
  int GetRequiredStar(int level) const;
  CURRENCY_UNIT GetCurrencyUnity() const { return currencyUnit; }
  PartType GetRequiredType() const { return partType; }
  bool IsGoodToUnlockSkill() const;
  std::string GetSubRequire() const;
  const std::string& GetRequiredString() const;
  const std::string& GetTitle() const;
  // A screen may fix the text it has formatted; it stays for the run.
  void SetDescription(const std::string& text) const { description = text, isFixedDescription = true; }
  const std::string& GetDescription() const;
  std::string GetBaseSpriteName() const;
  Picture GetSprite() const;
  Picture GetSkillBorderSprite(int level) const;

 private:
  mutable bool isFixedDescription = false;
  mutable std::string description;
};

// A skill that the player owns.
struct Skill {
  int id = 0;
  int level = 0;
  RECORD(id, level)
  const SkillInfo* skillInfo = nullptr;
  float currentValue = 0;

  void InitSkillInfo();
  void UpdateValue();
  void LevelUp();
  float GetValue() const { return currentValue; }
};

enum class REQUIRED_TYPE { STAR, EVENT_ITEM, TEXT };

// A collectable bonus with up to three levels.
struct CardInfo {
  int id = 0;
  std::string name;
  std::vector<float> cardValues; // one for each level that the card has
  std::array<REQUIRED_TYPE, 3> requiredTypes{};
  std::array<int, 3> requiredDeses{};
  std::vector<int> requiredValues;
  int requireVip = 0;
  int titleID = 2;
  int descriptionID = 2;
  std::string attributeString;
  CURRENCY_UNIT currencyUnit = CURRENCY_UNIT::BOTH;
  GAME_EVENT_TYPE gameEventType{};
  const ShopPrice* shopPrice = nullptr;

  float GetValueByLevel(int level) const;
  int GetCardCount() const { return int(cardValues.size()); }
  int GetRequiredValue(int level) const;
  const std::string& GetRequiredDescription(int level) const;
  std::string GetDescription(int level) const;
  const std::string& GetTitle() const;
  const std::string& GetName() const { return name; }
  const std::string& GetAttributeString() const { return attributeString; }
  int GetVip() const { return requireVip; }
  CURRENCY_UNIT GetCurrencyUnity() const { return currencyUnit; }
  int GetID() const { return id; }
  int GetPrice(int level) const;
  int GetDiamondPrice(int level) const;
};

// A card that the player owns.
struct Card {
  int id = 0;
  int level = 0;
  RECORD(id, level)
  const CardInfo* cardInfo = nullptr;
  float currentValue = 0;

  void InitCardInfo();
  void UpdateValue();
  float GetValue() const { return currentValue; }
};
