/*
 * Moves a bar towards full by a fixed share of what is left, and shows a line of text while a
 * download is pending.
 */
#include "ui/menus/PopupLoading.h"

#include "engine/App.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"

REGISTER(PopupLoading)

void PopupLoading::Created() {
  Init(true);
  IsAvoidBackKey = true;
  m_TextVersion->Set("v" + App::Version());
}

void PopupLoading::OnStartOpen() {
  UICanvas::OnStartOpen();
  m_ImageLoading->Fill = _fill = 0; // at once: a bar that ran back would be seen
}

void PopupLoading::SetDownloading(bool isDownloading) {
  IsDownloadingAsset = isDownloading;
  m_DownloadStatus = isDownloading ? DownloadStatus::Busy : DownloadStatus::Success;
}

void PopupLoading::EachFrame() {
  // From 0 the fill goes 0.02, 0.0396, 0.0588; it follows frames, not real progress.
  _fill += (1 - _fill) * 0.02;
  m_ImageLoading->Fill = _fill;
  const bool isBusy = IsDownloadingAsset && m_DownloadStatus != DownloadStatus::Success;
  m_TextDownloading->Set(isBusy ? GameText(600) : "");
}
