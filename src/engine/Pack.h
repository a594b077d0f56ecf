#pragma once

#include "engine/Data.h"

// MessagePack: a value as few bytes, for what travels between the game and its server. Whole numbers take their
// shortest signed form, decimal ones 4 bytes when nothing is lost by it.
std::string Pack(const Data& value);
// False, and `value` stays, when the bytes are anything but one whole value, or there are more than so many inside it.
bool Unpack(std::string_view bytes, Data& value, size_t mostValues = SIZE_MAX);
bool UnpackNext(std::string_view& bytes, Data& value, size_t mostValues = SIZE_MAX); // the first of several, which it
                                                                                     // takes away
