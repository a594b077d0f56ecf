/*
 * Turns telegrams into calls on the character, depending on the state that receives them.
 */
#include "combat/entities/CharacterStates.h"

bool CharacterGlobalState::OnMessage(Character& character, const Telegram& message) {
  character.OnHandleGlobalMessage(message);
  return true;
}

bool CharacterWaitState::OnMessage(Character& character, const Telegram& message) {
  switch (message.Msg) {
    case MessageTypes::Msg_Follow: character.FollowTarget(message.ExtraObject.Get(), message.ExtraVector); return true;
    case MessageTypes::Msg_Chase: character.ChaseToTarget(message.ExtraObject.Get()); return true;
    case MessageTypes::Msg_MoveToTarget: character.MoveToTarget(message.ExtraVector); return true;
    default: return false;
  }
}

// A new target goes straight into the running move. The answer is false even then, so it does not
// tell whether the message was used.
bool CharacterMoveState::OnMessage(Character& character, const Telegram& message) {
  if (message.Msg == MessageTypes::Msg_MoveToTarget) character.SetMovingTarget(message.ExtraVector);
  return false;
}
