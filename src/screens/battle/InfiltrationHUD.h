/// Over a guard of an infiltration stage: a mark when it grows wary or sees the player, and then a gauge of its alarm.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actors/control/MAMods.h"
#include "core/util/VarianceDeltaImp.h"
#include "records/UniqueId.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class MUEffect;
class MUFollowWorldTransform;
class QZActor;

class InfiltrationHUD : public ViewControllerInGame {
    ENGINE_CLASS(InfiltrationHUD, ViewControllerInGame)

public:
    using ViewControllerInGame::Open;
    void Open(const engine::Ref<QZActor>& actor, ShowNow show);
    /// Changes nothing for the actor that it has.
    virtual void AttachActor(const engine::Ref<QZActor>& actor);

    engine::Ref<QZActor> attachActor() const { return m_attachActor; }
    /// -1 without an actor.
    std::int32_t attachActorTriggerUnitGroupID() const;
    unique::id attachActorUniqueID() const;

    // The stage's triggers set these.

    std::int32_t gaugeMaxValue = 0;
    std::int32_t gaugeCurrentValue = 0;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnViewWillDisappear(bool last) override;

private:
    void UpdateAlertState();
    void UpdateGauge();

    engine::Ref<MUEffect> warningIcon;
    engine::Ref<MUEffect> exposureIcon;
    engine::Ref<engine::GameObject> gaugeRoot;
    engine::Ref<engine::Image> gauge;

    Held<QZActor> m_attachActor;
    engine::Ref<MUFollowWorldTransform> m_followBase;
    bool m_destorySelf = false;
    MAModInfiltration::AlertState m_prevState = MAModInfiltration::AlertState::None;
    engine::Ref<MAModInfiltration> m_modBase;
    VarianceDeltaImp m_gaugeEffectImp = VarianceDeltaImp::zero();
};

} // namespace game
