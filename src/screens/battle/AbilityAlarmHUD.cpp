#include "screens/battle/AbilityAlarmHUD.h"

#include "battle/actors/QZActor.h"
#include "core/scene/SceneObjects.h"
#include "core/util/SafeGet.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/canvas/TextHolder.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {

using engine::Color;
using engine::Ref;

CLASS_TABLE(AbilityAlarmHUD, NEEDED_FIELD(alarmController), FIELD(duplicatePivotOffset))
CLASS_TABLE(AbilityAlarmPoolUI, NEEDED_FIELD(baseObject))

// AbilityAlarmHUD

void AbilityAlarmHUD::CreateAbilityAlarm(std::int32_t aniType, const Ref<QZActor>& attachActor,
                                         const std::string& stringID, const Color& topColor, const Color& bottomColor) {
    AbilityAlarmPoolUI::CreateAbilityAlarm(aniType, attachActor, stringID, topColor, bottomColor);
}

void AbilityAlarmHUD::OnCreate() {
    Base::OnCreate();
    m_groupBase = GetComponent<engine::CanvasGroup>();
    m_followBase = Owner().GetComponentInChildren<MUFollowWorldTransform>(engine::Search::WithInactive);
    m_text3D = Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive);
    m_animator = Owner().GetComponentInChildren<engine::Animator>(engine::Search::WithInactive);
}

void AbilityAlarmHUD::OpenUI(std::int32_t aniType, const Ref<QZActor>& attachActor, const std::string& stringID,
                             const Color& topColor, const Color& bottomColor,
                             const Ref<AbilityAlarmPoolUI>& parentPoolBase) {
    m_groupBase->SetAlpha(1.0f);
    m_attachActor = attachActor;
    const std::int32_t steps = attachActor ? attachActor->activeAbilityAlarmCount : 0;
    m_followBase->SetAttachTransform(attachActor ? &attachActor->Owner() : nullptr);
    m_followBase->SetPivotOffset(engine::Vector3::Up() * (static_cast<float>(steps) * duplicatePivotOffset));

    m_text3D->SetTextByTableID(stringID);
    m_text3D->label()->SetGradient(engine::TextHolder::Gradient{
        .lowerLeft = bottomColor, .upperLeft = topColor, .upperRight = topColor, .lowerRight = bottomColor});
    const float lifetime = Play(aniType);
    m_followBase->UpdatePosition();
    m_delta.Reset(lifetime, VariationType::Decrease, true);

    if (attachActor) ++attachActor->activeAbilityAlarmCount;
    m_parentPoolBase = parentPoolBase;
    m_doOpen = true;
}

float AbilityAlarmHUD::Play(std::int32_t aniType) {
    const Ref<engine::AnimatorController> controller = SundriesFunc::SafeGet(alarmController, aniType);
    if (!controller) engine::Log::Warning("An ability alarm has no animation of type " + std::to_string(aniType));
    m_animator->SetController(controller);
    return m_animator->StateLength();
}

void AbilityAlarmHUD::OnFrame() {
    if (!m_doOpen) return m_groupBase->SetAlpha(0.0f);
    if (m_groupBase->Alpha() <= 0.0f) return;
    m_delta.Update(1.0f);
    if (m_delta.isActive()) return;

    if (m_attachActor) --m_attachActor->activeAbilityAlarmCount;
    m_groupBase->SetAlpha(0.0f);
    m_doOpen = false;
    // An unused alarm costs nothing while it neither follows nor moves.
    m_followBase->SetAttachTransform(nullptr);
    m_animator->SetController(nullptr);
    if (m_parentPoolBase)
        m_parentPoolBase->Destroy(this);
    else
        Close(Tween::No);
}

// AbilityAlarmPoolUI

void AbilityAlarmPoolUI::CreateAbilityAlarm(std::int32_t aniType, const Ref<QZActor>& attachActor,
                                            const std::string& stringID, const Color& topColor,
                                            const Color& bottomColor) {
    if (const Ref<AbilityAlarmPoolUI> pool = Instance())
        pool->Create(aniType, attachActor, stringID, topColor, bottomColor);
}

void AbilityAlarmPoolUI::Create(std::int32_t aniType, const Ref<QZActor>& attachActor, const std::string& stringID,
                                const Color& topColor, const Color& bottomColor) {
    const Ref<AbilityAlarmHUD> alarm = Take();
    alarm->OpenUI(aniType, attachActor, stringID, topColor, bottomColor, this);
    BringToFront(*alarm);
}

void AbilityAlarmPoolUI::Destroy(const Ref<AbilityAlarmHUD>& textBase) {
    std::erase(m_listUsed, textBase);
    m_listUnused.push_back(textBase);
}

} // namespace game
