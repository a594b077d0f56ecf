/*
 * Lends HP bars from a free list and keeps those on loan in a second one. Init has to run first,
 * or PullHpBar finds nothing to lend. A returned bar joins the end of the free list while pulls
 * take from the front, so the bars take turns.
 */
#include "combat/entities/HpBarManager.h"

#include "core/SpriteManager.h"
#include "engine/Object.h"
#include "engine/Register.h"

REGISTER(HpBarManager)

namespace {

Ref<HpBarManager> g_HpBarManager;

}

HpBarManager* HpBarManager::Instance() {
  if (!g_HpBarManager) g_HpBarManager = Object::Make("HpBarManager")->Add<HpBarManager>();
  return g_HpBarManager.Get();
}

void HpBarManager::Created() { g_HpBarManager = this; }

void HpBarManager::Init(int amount) {
  const Template bar = SpriteManager::GetPrefabByName("HpBar");
  for (int i = 0; i < amount; ++i) {
    Object* object = bar.Make();
    if (!object) return;
    object->SetActive(false);
    m_FreeHpBarList.emplace_back(object->Get<HPBar>());
  }
}

HPBar* HpBarManager::PullHpBar(int size) {
  while (!m_FreeHpBarList.empty()) {
    const Ref<HPBar> bar = m_FreeHpBarList.front();
    m_FreeHpBarList.pop_front();
    if (!bar) continue;
    constexpr double kWidth = 2.5, kHeight = 0.25;
    // Size 2 gives 3.5 by 0.35; size 3 gets one unit extra in width and gives 5 by 0.4.
    bar->GetObject()->SetLocalScale({kWidth + 0.5 * size + (size == 3 ? 1 : 0), kHeight + 0.05 * size});
    bar->SetActive(true);
    m_CurrentHpBarList.push_back(bar);
    return bar.Get();
  }
  return nullptr;
}

void HpBarManager::PushHpBar(HPBar* bar) {
  // A bar that isn't on loan stops here, so pushing it twice can't put it on the free list twice.
  if (!bar || !std::erase(m_CurrentHpBarList, Ref<HPBar>(bar))) return;
  m_FreeHpBarList.emplace_back(bar);
  bar->SetActive(false);
}
