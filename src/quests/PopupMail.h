#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// A message with rewards. It grants nothing itself: whoever opens it says what "claim" does.
class PopupMail : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextMessage, m_UIItemPackagePrefab)
  HANDLERS(UICanvas, OnClaim)

  void Setup(const std::string& message, const std::vector<ItemPackage>& rewards, std::function<void()> claimCallback);
  void OnClaim();

 private:
  Ref<Text> m_TextMessage;
  Ref<UIItemPack> m_UIItemPackagePrefab;
  std::vector<Ref<UIItemPack>> m_UIItemPackagePools;
  std::function<void()> m_ClaimCallback;
};
