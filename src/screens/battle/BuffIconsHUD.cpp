#include "screens/battle/BuffIconsHUD.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "engine/animation/ClipPlayer.h"
#include "screens/battle/Hud.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(BuffIconsHUD, NEEDED_FIELD(buffIcons))
CLASS_TABLE_NAMED("BuffIconInfo", BuffIconsHUD::BuffIconInfo, NEEDED_FIELD(icon), NEEDED_FIELD(overlapCount),
                  NEEDED_FIELD(aniBase))

// BuffIconInfo

void BuffIconsHUD::BuffIconInfo::Initialize() {
    aniName = Hud::ClipNames(aniBase);
}

void BuffIconsHUD::BuffIconInfo::Active(const std::string& buffIconName, std::int32_t viewCount, std::int32_t stacks,
                                        bool isNew) {
    Parts::SetPicture(icon, buffIconName);
    overlapCount->SetText(std::to_string(viewCount));
    Parts::Show(overlapCount, stacks > 1);
    Parts::Show(icon, true);
    if (isNew)
        Show();
    else
        Idle();
}

engine::Routine BuffIconsHUD::BuffIconInfo::Hide() {
    co_await engine::WaitSeconds(Play(2));
}

float BuffIconsHUD::BuffIconInfo::Play(size_t clip) {
    return Hud::PlayClip(aniBase, aniName, clip);
}

// BuffIconsHUD

void BuffIconsHUD::OnCreate() {
    Base::OnCreate();
    for (BuffIconInfo& place : buffIcons)
        place.Initialize();
    m_listOverlap.assign(buffIcons.size(), {});
}

void BuffIconsHUD::OnEnable() {
    m_seenIconChanges.reset();
    ClearBuffIcons(Redraw::Now);
}

void BuffIconsHUD::SetBuffIcon(const std::shared_ptr<QZAbility>& ability, Redraw redraw) {
    if (ability->iconName().empty()) return;
    m_buffAbilityList.push_back(ability);
    if (redraw == Redraw::Now) UpdateBuffIcons();
}

void BuffIconsHUD::ClearBuffIcons(Redraw redraw) {
    m_buffAbilityList.clear();
    if (redraw == Redraw::Now) UpdateBuffIcons();
}

void BuffIconsHUD::ShowBuffsOf(QZActor& actor) {
    m_seenIconChanges = actor.stateBase()->abilityStateBase->iconChangeCount();
    ClearBuffIcons(Redraw::Later);
    for (const std::shared_ptr<QZAbility>& ability : actor.stateBase()->abilityStateBase->GetBuffIcons())
        SetBuffIcon(ability, Redraw::Later);
    UpdateBuffIcons();
}

bool BuffIconsHUD::IsOutdated(const QZActor& actor) const {
    return m_seenIconChanges != actor.stateBase()->abilityStateBase->iconChangeCount();
}

void BuffIconsHUD::UpdateBuffIcons() {
    const std::optional<AbilityID> removed = TakeRemovedID();
    // A row that is switched off can't wait for a clip.
    if (removed && Owner().IsActive()) {
        m_removeRoutine.Stop();
        m_removeRoutine = StartRoutine(Disappear(*removed));
        return;
    }
    Group();
    Draw();
}

std::optional<BuffIconsHUD::AbilityID> BuffIconsHUD::TakeRemovedID() {
    m_listCurUpdateAbility.clear();
    for (const std::shared_ptr<QZAbility>& ability : m_buffAbilityList)
        if (ability->abilityID() != AbilityID::None && !Parts::Contains(m_listCurUpdateAbility, ability->abilityID()))
            m_listCurUpdateAbility.push_back(ability->abilityID());
    const auto gone = std::ranges::find_if(
        m_listLastUpdateAbility, [this](AbilityID id) { return !Parts::Contains(m_listCurUpdateAbility, id); });
    const auto removed = gone == m_listLastUpdateAbility.end() ? std::nullopt : std::optional(*gone);
    m_listLastUpdateAbility = m_listCurUpdateAbility;
    return removed;
}

void BuffIconsHUD::Group() {
    for (OverlapInfo& entry : m_listOverlap)
        entry.abilityID = AbilityID::None;
    for (const std::shared_ptr<QZAbility>& ability : m_buffAbilityList) {
        const AbilityID id = ability->abilityID();
        if (id == AbilityID::None) continue;
        auto entry = std::ranges::find(m_listOverlap, id, &OverlapInfo::abilityID);
        if (entry == m_listOverlap.end()) {
            entry = std::ranges::find(m_listOverlap, AbilityID::None, &OverlapInfo::abilityID);
            if (entry == m_listOverlap.end()) continue;
            entry->Init(id, ability->abnormalStackMax(), ability->isNew);
        } else if (!ability->isNew) {
            entry->isNew = false;
        }
        ++entry->overlapCount;
        ability->isNew = false;
    }
}

void BuffIconsHUD::Draw() {
    for (size_t place = 0; place < m_listOverlap.size(); ++place) {
        const OverlapInfo& entry = m_listOverlap[place];
        if (entry.abilityID == AbilityID::None) {
            Parts::Show(buffIcons[place].icon, false);
            continue;
        }
        const auto first = std::ranges::find(m_buffAbilityList, entry.abilityID, &QZAbility::abilityID);
        buffIcons[place].Active((*first)->iconName(), entry.viewCount(), entry.overlapCount, entry.isNew);
    }
}

engine::Routine BuffIconsHUD::Disappear(AbilityID abilityID) {
    const auto entry = std::ranges::find(m_listOverlap, abilityID, &OverlapInfo::abilityID);
    // An id that had no place has no clip to play, but the others may have changed with it.
    if (entry != m_listOverlap.end() && --entry->overlapCount < 1)
        co_await buffIcons[static_cast<size_t>(entry - m_listOverlap.begin())].Hide();
    UpdateBuffIcons();
}

} // namespace game
