#pragma once

#include <string>

#include "core/AssetsBundleManager.h"
#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// The screen between two scenes, with a tip, the version and a line while something is being downloaded.
class PopupLoading : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextTip, m_TextVersion, m_TextDownloading, m_ImageLoading)

  void Created() override;
  void EachFrame() override;
  void OnStartOpen() override;

  void SetTip(const std::string& tip) { m_TextTip->Set(tip); }
  void SetDownloading(bool isDownloading);

  bool IsDownloadingAsset = false;
  DownloadStatus m_DownloadStatus = DownloadStatus::Waiting;

 private:
  Ref<Text> m_TextTip, m_TextVersion, m_TextDownloading;
  Ref<Image> m_ImageLoading;
  double _fill = 0; // ever slower towards the end, which nobody knows
};
