#pragma once

// Development forms of the store and the ad network, for a game without either. The settings choose what happens, and
// the screen says what is only a test:
//   "test_store"  "buy", "cancel", or "none" for a device without a store
//   "test_ads"    "watch", "close" for a video that is closed early, "fail" for one that can't be shown, or "none"
// Without the settings nothing changes.
void UseSimulatedServices();
