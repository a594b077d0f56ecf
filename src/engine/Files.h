#pragma once

#include <string>
#include <string_view>
#include <vector>

// Files under the game's own folders. Writing goes to a temporary name first, so a crash or a full
// disk leaves the old file whole.
class Files {
 public:
  static std::string Assets();                     // what ships with the game
  static std::string Saves();                      // what must survive
  static std::string Cache();                      // what can be fetched again
  static void SetSaves(const std::string& folder); // tests give each run a folder of its own

  static bool Exists(const std::string& path);
  static bool Read(const std::string& path, std::string& content);
  // Waits for the disk, which takes milliseconds, unless another copy does.
  static bool Write(const std::string& path, std::string_view content, bool isPrivate = false,
                    bool hasOtherCopy = false);
  static void Delete(const std::string& path);
  static bool MakeFolder(const std::string& path);
  static std::vector<std::string> List(const std::string& folder); // names, sorted
  // Renames a file that can't be read to "name.broken-1" and so on, and gives the new name.
  static std::string KeepAside(const std::string& path);
  // Letters, digits, "-" and "_": fit to stand in a path made from outside text.
  static bool IsPlainName(std::string_view name);
  // The name itself when it is plain, else a hash of it.
  static std::string PlainName(std::string_view name);
  // False for absolute paths and those that climb with "..".
  static bool IsInside(std::string_view path);
};

// The device's key-value store: options, one-time flags, counters.
class Settings {
 public:
  static bool Has(std::string_view key);
  static int GetInt(std::string_view key, int otherwise = 0);
  static double GetFloat(std::string_view key, double otherwise = 0);
  static std::string GetText(std::string_view key, std::string_view otherwise = "");
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, double value);
  static void SetText(std::string_view key, std::string_view value);
  static void Delete(std::string_view key);
  static void DeleteAll();
  // Changes reach the disk at the latest a second later, at pause and at quit; Save writes them now.
  static bool Save();
  static void SaveBeside(); // while the game goes on, which waits for no disk
  static void Load();       // from the saves folder, at start-up
};
