/*
 * Plays the change of a machine's picture in two steps: Setup shows the old picture and starts the
 * clip, and OnChangeImage swaps in the new one with the effect and title of its rank.
 */
#include "ui/hangar/UIUpgradeSuccess.h"

#include "core/SoundManager.h"
#include "data/PartType.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIUpgradeSuccess)

void UIUpgradeSuccess::Setup(Picture oldSprite, Picture newSprite, int newRank) {
  rank = newRank;
  m_NewSprite = newSprite;
  m_ImageIcon->SetPicture(oldSprite);
  // The effects are cleared here because the object can still show those of an earlier upgrade.
  for (const Ref<Object>& effect : {ssEffect, sssEffect, legendEffect, m_RankTitleLegend}) effect->SetActive(false);
  m_RankTitleSSS->SetActive(rank == level_rank_L); // what it leaves behind
  SetActive(true);
  Need<Animator>(*this).Play("Change");
}

void UIUpgradeSuccess::OnChangeImage() {
  SoundManager::OnUpgradeSuccess();
  m_ImageIcon->SetPicture(m_NewSprite);
  ssEffect->SetActive(rank == level_rank_SS);
  sssEffect->SetActive(rank == level_rank_SSS);
  legendEffect->SetActive(rank == level_rank_L);
  m_RankTitleSSS->SetActive(rank == level_rank_SSS);
  m_RankTitleLegend->SetActive(rank == level_rank_L);
}
