/*
 * Tells callers which optional parts of the game are on. The switches with a key are read from the
 * settings at each question, so a change there takes effect at once.
 */
#pragma once

// The developer's switches. All are on in a fresh game.
class EditorManager {
 public:
  static EditorManager* Instance();
  // Where the settings keep them.
  static constexpr const char *active_slow = "active_slow", *active_rocket = "active_rocket",
                              *active_subship = "active_subship", *active_drone = "active_drone",
                              *active_golddrop = "active_golddrop";

  // Kept in memory only, so the HUD is on again at the next start.
  void SetActiveUI(bool isActive) { IsShowHUD = isActive; }
  bool IsActiveUI() const { return IsShowHUD; }
  bool IsActiveCollider() const; // god mode
  bool IsActiveSlowMotion() const { return IsOn(active_slow); }
  bool IsActiveRocket() const { return IsOn(active_rocket); }
  bool IsActiveSubship() const { return IsOn(active_subship); }
  bool IsActiveDrone() const { return IsOn(active_drone); }
  bool IsActiveDropItem() const { return IsOn(active_golddrop); }

 private:
  static bool IsOn(const char* key);
  bool IsShowHUD = true;
};
