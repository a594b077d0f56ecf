/*
 * Keeps the settings as one table in memory and writes it as JSON to the saves folder. Changes
 * only raise g_IsChanged; Save writes on the caller's thread, SaveBeside on another. At most one
 * write beside the game is under way, and each path that touches the file first collects its
 * result through EndWriting.
 */
#include <future>

#include "engine/Data.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

Data g_Values = Data::Table{};
bool g_IsChanged = false;
std::future<bool> g_Writing; // beside the game

std::string FileName() { return Files::Saves() + "/settings.json"; }

// What a write beside the game could not bring to the disk is still to be written.
void EndWriting() {
  // Taking the result waits for the write and leaves the future invalid, so a failure counts once.
  if (g_Writing.valid() && !g_Writing.get()) g_IsChanged = true;
}

void SetValue(std::string_view key, Data value) {
  // An equal value raises no flag and so costs no write.
  if (g_Values[key] == value) return;
  g_Values.Set(key, std::move(value));
  g_IsChanged = true;
}

}

bool Settings::Has(std::string_view key) { return g_Values.Has(key); }
int Settings::GetInt(std::string_view key, int otherwise) { return g_Values[key].Int(otherwise); }
double Settings::GetFloat(std::string_view key, double otherwise) { return g_Values[key].Decimal(otherwise); }

std::string Settings::GetText(std::string_view key, std::string_view otherwise) {
  const Data& value = g_Values[key];
  return value.IsText() ? value.Text() : std::string(otherwise);
}

void Settings::SetInt(std::string_view key, int value) { SetValue(key, value); }
void Settings::SetFloat(std::string_view key, double value) { SetValue(key, value); }
void Settings::SetText(std::string_view key, std::string_view value) { SetValue(key, std::string(value)); }

void Settings::Delete(std::string_view key) {
  if (!g_Values.Has(key)) return;
  g_Values.Remove(key);
  g_IsChanged = true;
}

void Settings::DeleteAll() {
  g_Values = Data::Table{};
  g_IsChanged = true;
}

bool Settings::Save() {
  // Two writes to the same file must not overlap, and a failed one has to raise the flag before it
  // is tested.
  EndWriting();
  if (!g_IsChanged) return true;
  if (!Files::Write(FileName(), g_Values.Write(1), true)) {
    Log::Error("The settings can't be written to " + FileName());
    return false;
  }
  g_IsChanged = false;
  return true;
}

void Settings::SaveBeside() {
  // While a write is still running the flag stays up, so a later call writes what has changed
  // since.
  if (g_Writing.valid() && g_Writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  EndWriting();
  // Lowered before the write begins: a change made meanwhile raises it again, and so does
  // EndWriting if the write fails.
  if (!std::exchange(g_IsChanged, false)) return;
  // The text is made here, on the caller's thread, so the other thread never touches g_Values.
  g_Writing = std::async(std::launch::async,
                         [path = FileName(), text = g_Values.Write(1)] { return Files::Write(path, text, true); });
}

void Settings::Load() {
  EndWriting();
  g_Values = Data::Table{};
  g_IsChanged = false;
  if (!Files::Exists(FileName())) return;
  std::string text;
  Data values;
  if (Files::Read(FileName(), text) && Data::Parse(text, values) && values.IsTable()) {
    g_Values = std::move(values);
  } else {
    // A file that can't be read as a table is put aside, and the settings start empty.
    Files::KeepAside(FileName());
  }
}
