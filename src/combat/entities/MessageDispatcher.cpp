/*
 * Hands telegrams to entities through IngameEntityManager, at once or from a queue that EachFrame
 * empties as they fall due. A delayed telegram needs its receiver twice, when sent and when
 * delivered, and is dropped if the id leads nowhere.
 */
#include "combat/entities/MessageDispatcher.h"

#include "combat/entities/IngameEntityManager.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(MessageDispatcher)

namespace {

Ref<MessageDispatcher> g_MessageDispatcher;

}

MessageDispatcher* MessageDispatcher::Instance() {
  if (!g_MessageDispatcher) g_MessageDispatcher = Object::Make("MessageDispatcher")->Add<MessageDispatcher>();
  return g_MessageDispatcher.Get();
}

void MessageDispatcher::Created() { g_MessageDispatcher = this; }

void MessageDispatcher::DispatchMessage(double delay, int sender, int receiver, MessageTypes message,
                                        Object* extraObject, Vec2 extraVector) {
  IngameObject* entity = IngameEntityManager::Instance()->GetEntityFromID(receiver);
  if (!entity) return;
  Telegram telegram{sender, receiver, message, 0, extraObject, extraVector};
  if (delay <= SEND_MSG_IMMEDIATELY) {
    entity->HandleMessage(telegram);
    return;
  }
  telegram.DispatchTime = Time::Now + delay;
  // Goes behind those with the same time, so they arrive in the order sent: among 1, 2, 2, 3 a new
  // 2 lands just before the 3.
  PriorityQ.insert(std::ranges::upper_bound(PriorityQ, telegram.DispatchTime, {}, &Telegram::DispatchTime), telegram);
}

void MessageDispatcher::DispatchMessage(IngameType receiverType, MessageTypes message, Object* extraObject,
                                        Vec2 extraVector) {
  // Here the receiver field holds the number of the kind, not an entity id.
  const Telegram telegram{0, int(receiverType), message, 0, extraObject, extraVector};
  IngameEntityManager::Instance()->SendMessageToAll(receiverType, telegram);
}

void MessageDispatcher::EachFrame() {
  const double now = Time::Now;
  // A telegram due exactly now waits for a later frame.
  while (!PriorityQ.empty() && PriorityQ.front().DispatchTime < now) {
    const Telegram telegram = PriorityQ.front();
    // Copied and taken out before delivery, because the handler may dispatch another and so shift
    // the queue.
    PriorityQ.erase(PriorityQ.begin());
    if (IngameObject* entity = IngameEntityManager::Instance()->GetEntityFromID(telegram.Receiver))
      entity->HandleMessage(telegram);
  }
}
