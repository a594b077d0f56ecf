#pragma once

#include <vector>

#include "core/Telegram.h"
#include "engine/Component.h"

enum class IngameType;

// Delivers telegrams to one entity, at once or later, or to every entity of a kind.
class MessageDispatcher : public Component {
 public:
  static MessageDispatcher* Instance(); // made on first use in a scene
  static constexpr double SEND_MSG_IMMEDIATELY = 0;

  void DispatchMessage(double delay, int sender, int receiver, MessageTypes message, Object* extraObject = nullptr,
                       Vec2 extraVector = {});
  void DispatchMessage(IngameType receiverType, MessageTypes message, Object* extraObject = nullptr,
                       Vec2 extraVector = {});

  void Created() override;
  void EachFrame() override;

 private:
  std::vector<Telegram> PriorityQ; // the earliest first
};
