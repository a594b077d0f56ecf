#pragma once

#include "engine/Ref.h"
#include "engine/Vec2.h"

class Object;

enum class MessageTypes {
  Msg_None,
  Msg_Follow,
  Msg_Chase,
  Msg_MoveToTarget,
  Msg_MoveOut,
  Msg_MoveIn,
  Msg_ActiveAppearTinyEffect,
  Msg_Dead,
  Msg_BossMoveOut
};

// What one thing in a battle tells another. Sender and receiver are entity ids, -1 for none.
struct Telegram {
  int Sender = -1;
  int Receiver = -1; // an IngameType's number when it goes to a whole kind
  MessageTypes Msg = MessageTypes::Msg_None;
  double DispatchTime = -1; // in game time
  Ref<Object> ExtraObject = {};
  Vec2 ExtraVector = {};

  static constexpr double SmallestDelay = 0.25;
  bool equals(const Telegram& other) const {
    return std::abs(DispatchTime - other.DispatchTime) < SmallestDelay && Sender == other.Sender &&
           Receiver == other.Receiver && Msg == other.Msg;
  }
};
