/*
 * Shows a message with its reward tiles and, on a claim, runs the stored callback and closes.
 */
#include "quests/PopupMail.h"

#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupMail)

void PopupMail::Setup(const std::string& message, const std::vector<ItemPackage>& rewards,
                      std::function<void()> claimCallback) {
  m_TextMessage->Set(message);
  FillList(m_UIItemPackagePools, m_UIItemPackagePrefab, rewards.size(),
           [&rewards](UIItemPack& widget, int i) { widget.Setup(rewards[i]); });
  m_ClaimCallback = std::move(claimCallback);
}

void PopupMail::OnClaim() {
  // Another tap during the closing must not run the callback again.
  if (IsClosing) return;
  if (m_ClaimCallback) m_ClaimCallback();
  OnClose();
}
