/*
 * Decides when a boss's guns open, fire and bring on the next phase, as told by a GunTable whose
 * groups share their positions with the slots. Begin fills the intervals and shuts the weapons,
 * Arrive opens the first phase, and Tick then moves the clocks of open groups and starts a volley
 * when an interval is full. Each gun that is opened gets two callbacks that lead back here: one
 * may start clocks, the other counts the loss, may open more groups and can end the boss. Only a
 * pointer to the table is kept, so the table has to outlive the schedule.
 */
#include "combat/bosses/GunSchedule.h"

#include <numeric>

#include "combat/bosses/Boss.h"
#include "combat/bosses/BossWeapon.h"
#include "combat/entities/CharacterStates.h"
#include "engine/Template.h"
#include "engine/Time.h"

namespace {

constexpr double kShortest = 0.2; // seconds between two volleys

}

int GunTable::CountBreakable() const {
  return std::accumulate(groups.begin(), groups.end(), 0,
                         [](int sum, const GunGroup& group) { return sum + int(group.guns.size()); });
}

int GunTable::CountFired() const {
  int count = 0;
  for (const GunGroup& group : groups) {
    count = std::max({count, group.interval + 1, CountGuns(group.volley)});
    for (const auto& share : group.guns) count = std::max(count, share.gun + 1);
  }
  return count;
}

void GunSchedule::Begin(const GunTable& table) {
  m_Table = &table;
  _CountWeaponDestroy = 0;
  m_Slots.assign(table.groups.size(), {});
  for (size_t i = 0; i < m_Slots.size(); ++i) {
    const GunGroup& group = table.groups[i];
    // The interval gun named by the group wins; without one the first of its guns sets the pace.
    // Neither matters if the group gives its seconds outright.
    const int timed = group.interval >= 0 || group.guns.empty() ? group.interval : group.guns.front().gun;
    if (group.seconds > 0)
      m_Slots[i]._TimeAttack = group.seconds;
    else if (MainPart* gun = Gun(timed))
      m_Slots[i]._TimeAttack = std::max(gun->GetAttackSpeed(), kShortest);
  }
  for (const GunGroup& group : table.groups)
    for (const auto& share : group.guns)
      if (MainPart* gun = Gun(share.gun); gun && gun->As<BossWeapon>()) gun->As<BossWeapon>()->Shut();
  for (const int gun : table.hidden)
    if (Gun(gun)) Gun(gun)->SetActive(false);
}

void GunSchedule::Arrive() { StartPhases(-1); }

// A phase with a without list comes when the last gun on that list falls, any other when the
// number of losses matches exactly. The isNew test passes over a phase whose groups have nothing
// left to open.
void GunSchedule::StartPhases(int fallen) {
  for (const GunPhase& phase : m_Table->phases) {
    const bool isDue = phase.without.empty()
                           ? phase.fallen == _CountWeaponDestroy
                           : std::ranges::find(phase.without, fallen) != phase.without.end() &&
                                 std::ranges::none_of(phase.without, [this](int gun) { return IsStanding(gun); });
    const bool isNew = std::ranges::any_of(phase.opens, [this](int id) { return HasShut(id); });
    if (!isDue || !isNew) continue;
    if (fallen >= 0) m_Boss.ChangeStage();
    const auto begin = [this, &phase] {
      if (*phase.clip) m_Boss.Play(phase.clip);
      for (const int id : phase.opens) Open(id);
    };
    if (*phase.change)
      m_Boss.m_Image->PlayAnimation(phase.change, false, begin);
    else
      begin();
  }
}

MainPart* GunSchedule::Gun(int index) const { return m_Boss.Gun(size_t(index)); }

bool GunSchedule::IsStanding(int index) const {
  MainPart* gun = Gun(index);
  return gun && !gun->IsDead();
}

// A group opened only in part still counts as shut, so a later phase can bring out the rest: with
// two guns and atOnce 1, the first call to Open leaves opened at 1.
bool GunSchedule::HasShut(int id) const {
  for (size_t i = 0; i < m_Slots.size(); ++i) {
    const GunGroup& group = m_Table->groups[i];
    if (group.id == id && (group.guns.empty() ? !m_Slots[i]._IsOpenWeapon : m_Slots[i].opened < group.guns.size()))
      return true;
  }
  return false;
}

void GunSchedule::Open(int id) {
  for (size_t i = 0; i < m_Slots.size(); ++i)
    if (m_Table->groups[i].id == id) Open(i);
}

bool GunSchedule::IsTimedFromOpen(size_t group) const {
  const GunGroup& timed = m_Table->groups[group];
  return timed.isTimedFromOpen || (m_Table->isTimedFromOpen && !timed.guns.empty());
}

void GunSchedule::Open(size_t index) {
  const GunGroup& group = m_Table->groups[index];
  size_t& opened = m_Slots[index].opened;
  if (!IsTimedFromOpen(index) && opened == 0) StartTime(index);
  for (const size_t end = std::min(opened + group.atOnce, group.guns.size()); opened < end;) {
    const auto& [place, hp] = group.guns[opened++];
    MainPart* part = Gun(place);
    if (!part) continue;
    part->SetActive(true);
    // Set before the weapon is told to open, so that one which is done at once is not missed.
    part->_OpenWeaponDone = [this, index, gun = place] { OnOpened(index, gun); };
    if (BossWeapon* weapon = part->As<BossWeapon>()) weapon->Open();
    m_Boss.MakeTarget(*part, m_Boss.GetMaxHP() * (hp / 100), [this, index, gun = place] { OnFallen(index, gun); });
  }
}

void GunSchedule::OnOpened(size_t index, int gun) {
  for (size_t i = 0; i < m_Slots.size(); ++i) {
    const GunGroup& group = m_Table->groups[i];
    const bool isItsTime = i == index || std::ranges::find(group.livesWith, gun) != group.livesWith.end();
    if (IsTimedFromOpen(i) && isItsTime) StartTime(i);
  }
  m_Boss.OnGunOpened(gun);
}

void GunSchedule::StartTime(size_t index) {
  Slot& slot = m_Slots[index];
  if (std::exchange(slot._IsOpenWeapon, true)) return;
  // With an interval of 5 and a head start of 0.8 the clock begins at 4, so the first volley is
  // due after one second.
  slot._CountDownTime = slot._TimeAttack * m_Table->groups[index].headStart;
}

void GunSchedule::Hurry(int id, double factor, double seconds) {
  for (size_t i = 0; i < m_Slots.size(); ++i)
    if (m_Table->groups[i].id == id)
      m_Slots[i]._TimeAttack = std::max(m_Slots[i]._TimeAttack * factor - seconds, kShortest);
}

void GunSchedule::SetInterval(int id, int gun) {
  for (size_t i = 0; i < m_Slots.size(); ++i)
    if (m_Table->groups[i].id == id && Gun(gun))
      m_Slots[i]._TimeAttack = std::max(Gun(gun)->GetAttackSpeed(), kShortest);
}

// The id has to be in the table, or there is no slot to read.
double GunSchedule::TimeLeft(int id) const {
  const size_t i = size_t(std::ranges::find(m_Table->groups, id, &GunGroup::id) - m_Table->groups.begin());
  return m_Slots[i]._TimeAttack - m_Slots[i]._CountDownTime;
}

void GunSchedule::Delay(int id, double seconds) {
  for (size_t i = 0; i < m_Slots.size(); ++i)
    if (m_Table->groups[i].id == id) m_Slots[i]._CountDownTime -= seconds;
}

void GunSchedule::Tick() {
  for (size_t i = 0; i < m_Slots.size(); ++i) {
    const GunGroup& group = m_Table->groups[i];
    Slot& slot = m_Slots[i];
    if (!slot._IsOpenWeapon || slot.isFiring) continue;
    if (!group.livesWith.empty() &&
        std::ranges::none_of(group.livesWith, [this](int gun) { return IsStanding(gun); })) {
      slot._IsOpenWeapon = false;
      continue;
    }
    slot._CountDownTime += Time::Delta;
    if (slot._CountDownTime < slot._TimeAttack) continue;
    const auto isBusy = [this](int gun) { return IsStanding(gun) && !Gun(gun)->IsShotFinished(); };
    // The clock stays full meanwhile, so the volley follows in the first tick in which none of
    // these guns is busy.
    if (std::ranges::any_of(group.waitsFor, isBusy)) continue;
    slot._CountDownTime = 0;
    m_Boss.Start(Fire(i));
  }
}

Routine GunSchedule::Fire(size_t index) {
  const GunGroup& group = m_Table->groups[index];
  // Only a group that rests is held back; another may start its next volley while this one still
  // runs.
  m_Slots[index].isFiring = group.restsMeanwhile;
  co_await m_Boss.Volley(group);
  m_Slots[index].isFiring = false;
}

void GunSchedule::OnFallen(size_t index, int gun) {
  const GunGroup& group = m_Table->groups[index];
  if (group.hidesFallen) {
    Gun(gun)->SetActive(false);
    if (Object* scar = Template("BossScar").Make(Gun(gun)->GetObject()->Parent()))
      scar->SetLocalPosition(Gun(gun)->GetObject()->LocalPosition());
  }
  Hurry(group.id, group.hurry);
  // Counted before StartPhases, which compares this number. The fourth loss of 16 guns shows
  // wounds of 0.25.
  m_Boss.ShowWounds(double(++_CountWeaponDestroy) / m_Table->CountBreakable());
  const auto stands = [this](const auto& share) { return IsStanding(share.gun); };
  if (std::ranges::none_of(group.guns, stands)) {
    m_Slots[index]._IsOpenWeapon = false;
    for (const int id : group.then) Open(id);
  }
  StartPhases(gun);
  m_Boss.OnGunFallen(gun);
  // Comes last, so the boss's own OnGunFallen still runs for the final gun.
  if (_CountWeaponDestroy == m_Table->CountBreakable() && !m_Table->outlivesGuns)
    m_Boss.GetFSM().ChangeState(CharacterDeadState::Instance());
}
