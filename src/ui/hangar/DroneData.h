#pragma once

#include <string>
#include <vector>

#include "engine/Fields.h"

// What there is to tell about drones, in a form that can be stored and sent.
struct DroneData {
  int ID = 0, requiredDroneID = 0;
  bool isLock = false;
  std::string droneName, droneDescription;
  float fireRate = 0, damage = 0, shieldDuration = 0, shieldRadius = 0, lightningBallRadius = 0;
  RECORD(ID, isLock, requiredDroneID, droneName, droneDescription, fireRate, damage, shieldDuration, shieldRadius,
         lightningBallRadius)
};
struct DroneUserData {
  std::vector<DroneData> droneData;
  RECORD(droneData)
};
