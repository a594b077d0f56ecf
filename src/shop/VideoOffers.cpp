/*
 * Offers rewards for watching videos: an epic box with a cooldown, and packages with a daily
 * limit. The two panels redraw their state each frame, since cooldowns run out without an event. A
 * press hands AdsManager a callback, and the reward is granted inside it, not at the press. A
 * small component for buttons tints them while no video is ready.
 */
#include "shop/VideoOffers.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/PlayerProfile.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIAdsEpicChest)
REGISTER(UIPanelAdsPackage)

namespace {

// Every button for a video looks switched off while there is none. A press says why.
class UIVideoButton : public Component {
 public:
  FIELDS(Component)
  void EachFrame() override {
    const AdsManager* ads = AdsManager::Instance();
    const Button& button = Need<Button>(*this);
    // The button stays interactable and merely looks pale, so a press still gets through.
    const bool isPale = ads && !ads->IsReadyToShowRewardVideo() && button.IsInteractable;
    Need<Image>(*this).Tint = isPale ? button.DisabledTint : Color();
  }
};
REGISTER(UIVideoButton)

}

// Without the network's clock nobody can say when the next one comes.
void UIAdsEpicChest::EachFrame() {
  const bool isConnected = DateTimeManager::Instance()->IsConnectedTimeToNetwork;
  const bool isReady = Profile().GetAdsEpicBox() > 0;
  m_TextCooldown->SetActive(isConnected && !isReady);
  m_TextCooldown->Set(Profile().GetTimeToNextAdsEpicBox());
  m_ReadyEffect->SetActive(isConnected && isReady);
  m_AnimatorFloating->SetEnabled(isReady);
  m_ImageBox->Tint.a = isReady ? 1 : 0.5f;
  m_ButtonWatch->IsInteractable = isReady;
}

void UIAdsEpicChest::OnWatch() {
  if (Profile().GetAdsEpicBox() < 1) return;
  AdsManager& ads = *AdsManager::Instance();
  // The loading screen comes up only when a video is ready; the callback sends the event that
  // hides it.
  if (ads.IsReadyToShowRewardVideo()) EventManager::TriggerEvent("ShowIAPLoading");
  ads.ShowRewardVideo(VideoRewardType::EPIC_BOX, [] {
    // The hub keeps the address of this pack after the callback has returned, so it has to be
    // static.
    static const IAPPackage reward = [] {
      IAPPackage pack(0, "", 0, 0, IAP_TYPE::NORMAL, 211);
      pack.AddItemPackages(std::make_shared<ItemPackage>(Item::EPIC_BOX, 1));
      return pack;
    }();
    PlayerProfile& profile = Profile();
    profile.ConsumeAdsEpicBox();
    profile.AddStorageEpicBox(1);
    Hub().currentIPAPackage = &reward;
    // The box is in store before "UpdateBox" goes out, as listeners read the new count at once.
    for (const char* event : {"HideIAPLoading", "UpdateBox"}) EventManager::TriggerEvent(event);
    AnalyticsManager::LogWatchVideoEpicBoxSuccess();
  });
}

void UIPanelAdsPackage::Setup(std::shared_ptr<AdsPackage> adsPackage) {
  m_AdsPackage = std::move(adsPackage);
  // With no current offer, the tile keeps what it showed.
  if (const AdsSalePackage* offer = m_AdsPackage->GetCurrentAdsSalePackage()) m_UIItemReward->Setup(*offer->ip);
  m_TextDescription->Set(GameText(231));
  m_TextLimit->Set(GameText(1352) + " " + m_AdsPackage->GetLimitedProgress());
}

void UIPanelAdsPackage::EachFrame() {
  m_TextTimeToNextDay->Set(GameText(2016) + " " + Profile().GetDayResetTime());
  // Frames can pass before Setup has given a package; until then only the time to the next day is
  // shown.
  if (!m_AdsPackage) return;
  m_TextCooldownTime->SetActive(m_AdsPackage->IsWaitingTime());
  m_TextCooldownTime->Set(m_AdsPackage->GetCurrentReloadTime());
  m_PanelTicked->SetActive(m_AdsPackage->IsBoughtAllPackage());
  m_ButtonWatch->SetActive(m_AdsPackage->IsReadyToWatch());
}

void UIPanelAdsPackage::OnWatch() {
  // The callback shares ownership of the package, so the reward can be given even if the panel has
  // gone meanwhile.
  AdsManager::Instance()->ShowRewardVideo([self = Ref<UIPanelAdsPackage>(this), package = m_AdsPackage] {
    // The reward is copied before BoughtPackage, after which the current offer may be another.
    const ItemPackage reward = *package->GetCurrentAdsSalePackage()->ip;
    package->BoughtPackage();
    GiveReward(reward, PACK_SOURCE::IAP_PACKAGE, self ? self->m_ButtonWatch->Position() : Vec2());
    if (self) self->Setup(package);
  });
}
