#include "online/CrossAdsManager.h"

CrossAdsManager* CrossAdsManager::Instance() {
  static CrossAdsManager instance;
  return &instance;
}
