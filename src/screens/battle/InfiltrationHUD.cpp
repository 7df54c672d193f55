#include "screens/battle/InfiltrationHUD.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Image.h"
#include "screens/battle/Hud.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InfiltrationHUD, NEEDED_FIELD(warningIcon), NEEDED_FIELD(exposureIcon), NEEDED_FIELD(gaugeRoot),
            NEEDED_FIELD(gauge), READ_ONLY_PROPERTY(attachActorTriggerUnitGroupID), TRIGGER_ACCESS,
            READ_ONLY_PROPERTY(attachActorUniqueID), TRIGGER_ACCESS, VARIABLE_PROPERTY(gaugeMaxValue), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(gaugeCurrentValue), TRIGGER_ACCESS)

void InfiltrationHUD::OnCreate() {
    Base::OnCreate();
    m_followBase = GetComponent<MUFollowWorldTransform>();
    gaugeRoot->SetActive(false);
}

void InfiltrationHUD::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    m_attachActor = nullptr;
}

std::int32_t InfiltrationHUD::attachActorTriggerUnitGroupID() const {
    return m_attachActor ? m_attachActor->triggerUnitGroupID : -1;
}

unique::id InfiltrationHUD::attachActorUniqueID() const {
    return m_attachActor ? m_attachActor->uniqueID() : unique::id::zero;
}

void InfiltrationHUD::Open(const Ref<QZActor>& actor, ShowNow show) {
    Open(Tween::Yes, show);
    AttachActor(actor);
}

void InfiltrationHUD::AttachActor(const Ref<QZActor>& actor) {
    if (actor == m_attachActor) return;
    Owner().SetLocalScale(engine::Vector3::One());
    m_destorySelf = false;
    m_attachActor = actor;
    m_followBase->SetAttachTransform(&actor->Owner());
    m_modBase = dynamic_cast<MAModInfiltration*>(actor->modBase().Get());
    gaugeMaxValue = gaugeCurrentValue = 0;
    m_prevState = MAModInfiltration::AlertState::None;
    UpdateGauge();
    m_gaugeEffectImp.Reset(0.0f, 0.2f, VariationType::Decrease, true);
    m_followBase->SetPivotOffset(Hud::OverHead(*actor));
}

void InfiltrationHUD::OnFrame() {
    if (!m_destorySelf && !(Hud::IsStanding(m_attachActor) && m_attachActor->stateBase()->enableMetabolism)) {
        m_destorySelf = true;
        Hud::CloseGently(*this);
    }
    if (m_attachActor && m_modBase) UpdateAlertState();
    UpdateGauge();
}

void InfiltrationHUD::UpdateAlertState() {
    using enum MAModInfiltration::AlertState;
    const MAModInfiltration::AlertState state = m_modBase->alertState();
    if (std::exchange(m_prevState, state) == state || state == None) return;
    if (state == Exposure) exposureIcon->CreateEffect();
    if (state == Warning) warningIcon->CreateEffect();
    gaugeRoot->SetActive(state == Exposure);
}

void InfiltrationHUD::UpdateGauge() {
    if (gaugeMaxValue == 0 && gaugeCurrentValue <= 0) return gauge->SetFillAmount(0.0f);
    const float target =
        gaugeMaxValue == 0 ? 1.0f : static_cast<float>(gaugeCurrentValue) / static_cast<float>(gaugeMaxValue);
    gauge->SetFillAmount(m_gaugeEffectImp.Update(target));
}

} // namespace game
