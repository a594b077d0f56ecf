/*
 * Gets a bundle of templates from the cache folder or the web and holds it in its slot. Load
 * starts Download, which tries the stored file first, then fetches until a reply passes the check
 * in Open. A good reply is written to the cache for the next run. The callback hears of each
 * failure, and at the end of the success.
 */
#include "core/AssetsBundleManager.h"

#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Web.h"
#include "ui/base/GUIManager.h"

REGISTER(AssetsBundleManager)

namespace {

constexpr size_t kMaxBytes = 32 << 20;

Ref<AssetsBundleManager> g_Bundles;

// Nothing for a file that was damaged on its way, isn't the one asked for, or holds no templates.
std::optional<AssetBundle> Open(const std::string& text, const BundleSource& source) {
  Data content;
  // The hash is compared as text, so the expected one must be spelled the way Hex writes it. It
  // comes before parsing, so that a damaged file is never parsed.
  if (Hex(Sha256(text)) != source.sha256 || !Data::Parse(text, content) || !content.IsTable()) return {};
  return AssetBundle(content);
}

}

AssetBundle::AssetBundle(const Data& content) {
  // The templates go into the common registry and stay there when the slot is emptied; opening the
  // bundle again adds nothing twice.
  for (const auto& [name, node] : content.Rows())
    if (!Templates::Exists(name)) Templates::Add(name, node);
}

AssetsBundleManager* AssetsBundleManager::Instance() { return g_Bundles.Get(); }

void AssetsBundleManager::Created() {
  g_Bundles = this;
  GetObject()->KeepAcrossScenes();
}

void AssetsBundleManager::Load(BundleSlot& slot, DownloadBundleCallback callback) {
  // Without an address an empty bundle fills the slot, so Download skips cache and web and reports
  // success.
  if (slot.source.url.empty()) slot.bundle.emplace();
  Start(Download(&slot, std::move(callback)));
}

Routine AssetsBundleManager::Download(BundleSlot* slot, DownloadBundleCallback callback) {
  const BundleSource& source = slot->source;
  const std::string path = Files::Cache() + "/" + slot->name + "_" + std::to_string(source.version) + ".json";
  if (std::string stored; !slot->bundle && Files::Read(path, stored)) slot->bundle = Open(stored, source);
  while (!slot->bundle) {
    // Shared with the web callback, so that a late answer still has a place to go if this routine
    // has ended.
    const auto reply = std::make_shared<std::optional<WebReply>>();
    Fetch({.url = source.url, .maxBytes = kMaxBytes}, [reply](const WebReply& answer) { *reply = answer; });
    const auto hasReply = [reply] { return reply->has_value(); };
    co_await Until(hasReply);
    if (**reply) slot->bundle = Open((*reply)->body, source);
    if (slot->bundle) {
      Files::Write(path, (*reply)->body);
      break;
    }
    Log::Warn(std::string("The bundle ") + slot->name + " couldn't be fetched: " + (*reply)->error);
    if (callback) callback(DownloadStatus::Failed, nullptr);
    const auto isConfirmed = std::make_shared<bool>(false);
    GUIManager::Instance()->ShowErrorNetworkConnection([isConfirmed] { *isConfirmed = true; });
    const auto confirmed = [isConfirmed] { return *isConfirmed; };
    co_await Until(confirmed);
  }
  if (callback) callback(DownloadStatus::Success, slot->Get());
}
