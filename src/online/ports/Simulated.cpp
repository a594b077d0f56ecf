#include "online/ports/Simulated.h"

#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "online/ports/AdsPort.h"
#include "online/ports/StorePort.h"
#include "online/ports/TestMark.h"

namespace {

class SimulatedStore : public StorePort {
 public:
  explicit SimulatedStore(std::string outcome) : m_Outcome(std::move(outcome)) {}

  void Open(std::vector<StoreProduct> products, StoreListener listener) override {
    // m_Products stays empty on this path, so a later Buy finds no product and does nothing.
    if (m_Outcome == "none") return StorePort::Open(std::move(products), std::move(listener));
    for (StoreProduct& product : products) {
      product.isAvailable = true;
      product.price = 0.01;
      product.priceText = "TEST 0.01$";
      product.currencyCode = "USD";
    }
    m_Products = std::move(products);
    m_Listener = std::move(listener);
    PostToFrameLoop([onReady = m_Listener.onReady, ready = m_Products] { onReady(ready); });
    // A purchase that was paid but not granted before comes back here with its old transaction, by
    // which the listener can tell that it is the same one. It is posted after onReady, so that the
    // products are announced first.
    const auto open = std::ranges::find(m_Products, Settings::GetText(kOpenPurchase), &StoreProduct::id);
    if (open == m_Products.end()) return;
    StoreProduct left = *open;
    left.transaction = Settings::GetText(kTransaction);
    PostToFrameLoop([this, left] { Finish(left); });
  }

  void Buy(const std::string& productID) override {
    const auto product = std::ranges::find(m_Products, productID, &StoreProduct::id);
    if (product == m_Products.end()) return;
    const bool isCancelled = m_Outcome == "cancel";
    StoreProduct bought = *product;
    bought.transaction = Hex(SecureRandom(8));
    // Kept before the mark is shown: if the game ends during that half second, the next Open still
    // finds the purchase. A cancelled one was never paid and leaves nothing behind.
    if (!isCancelled) Keep(bought);
    TestMark::Show("TEST STORE\n" + productID, 0.5, [this, isCancelled, bought] {
      isCancelled ? m_Listener.onFailed(bought, "UserCancelled") : Finish(bought);
    });
  }

 private:
  // Paid, and not granted yet.
  static constexpr const char *kOpenPurchase = "test_store_open", *kTransaction = "test_store_transaction";

  static void Keep(const StoreProduct& purchase) {
    Settings::SetText(kOpenPurchase, purchase.id);
    Settings::SetText(kTransaction, purchase.transaction);
    Settings::Save();
  }
  void Finish(const StoreProduct& product) {
    // When the listener returns false, the settings keep the purchase for the next Open. An empty
    // product clears both entries.
    if (m_Listener.onPurchased(product)) Keep({});
  }

  std::string m_Outcome;
  std::vector<StoreProduct> m_Products;
  StoreListener m_Listener;
};

class SimulatedAds : public AdsPort {
 public:
  explicit SimulatedAds(std::string outcome) : m_Outcome(std::move(outcome)) {}

  void Open(const std::string&, std::function<void(const AdEvent&)> onEvent) override {
    m_OnEvent = std::move(onEvent);
    Tell(AdEvent::Kind::READY, AdType::INTERSTITIAL);
  }
  void Load(AdType type, const std::string&) override {
    const bool isThere = m_Outcome != "none";
    // The flag changes at once while the event waits for the frame loop, so IsLoaded may already
    // be true before LOADED arrives.
    IsReady(type) = isThere;
    Tell(isThere ? AdEvent::Kind::LOADED : AdEvent::Kind::LOAD_FAILED, type);
  }
  bool IsLoaded(AdType type, const std::string&) const override { return m_IsReady[int(type)]; }
  void Show(AdType type, const std::string&) override {
    // One load serves one showing, even a failed one; the next needs another Load.
    IsReady(type) = false;
    if (m_Outcome == "fail") return Tell(AdEvent::Kind::DISPLAY_FAILED, type);
    Tell(AdEvent::Kind::DISPLAYED, type);
    const bool isReward = type == AdType::REWARD;
    const bool isWatched = isReward && m_Outcome == "watch";
    // The closure holds a copy of the listener and not this object. REWARDED comes before HIDDEN,
    // so the reward is known when the advert closes. With "close", or for an interstitial, HIDDEN
    // comes alone.
    TestMark::Show(isReward ? "TEST VIDEO" : "TEST ADVERT", 1, [onEvent = m_OnEvent, type, isWatched] {
      if (isWatched) onEvent({AdEvent::Kind::REWARDED, type});
      onEvent({AdEvent::Kind::HIDDEN, type});
    });
  }

 private:
  bool& IsReady(AdType type) { return m_IsReady[int(type)]; }
  void Tell(AdEvent::Kind kind, AdType type) {
    PostToFrameLoop([onEvent = m_OnEvent, event = AdEvent{kind, type, "simulated"}] { onEvent(event); });
  }

  std::string m_Outcome;
  std::function<void(const AdEvent&)> m_OnEvent;
  // Indexed by the number of the AdType, which therefore has to be 0 or 1.
  std::array<bool, 2> m_IsReady{};
};

}

void UseSimulatedServices() {
  if (const std::string outcome = Settings::GetText("test_store"); !outcome.empty())
    StorePort::Use(std::make_unique<SimulatedStore>(outcome));
  if (const std::string outcome = Settings::GetText("test_ads"); !outcome.empty())
    AdsPort::Use(std::make_unique<SimulatedAds>(outcome));
}
