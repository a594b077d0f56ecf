#pragma once

enum class Item;
enum class PartType;

// Items that are a machine or pieces of one. NONE for all others, and for random pieces.
PartType PartOf(Item item);
bool IsPiece(Item item);
