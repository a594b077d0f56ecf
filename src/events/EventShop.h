#pragma once

// What a seasonal event's currency buys.
class EventShop {
 public:
  virtual ~EventShop() = default;
  virtual void Setup() {}
  virtual void ResetShopItem() {} // draws new offers
};

class EventHalloweenShop : public EventShop {};
class EventChrismasShop : public EventShop {};
class EventLostRingShop : public EventShop {};
class EventDarkRiseShop : public EventShop {};
