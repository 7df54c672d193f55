/// A single gauge that a stage's triggers put over an actor.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "records/UniqueId.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

namespace game {

class MUFollowWorldTransform;
class QZActor;

/// Stands beside the gauge and tells what it measures.
class BattleUnitGaugeUpdater : public engine::Component {
    ENGINE_CLASS(BattleUnitGaugeUpdater, engine::Component)

public:
    virtual void SetTarget(const engine::Ref<QZActor>& target) = 0;
    /// 0 to 1.
    virtual float Calculate() = 0;
};

/// How far the active skill has charged.
class BattleUnitSkillCooltimeUpdater : public BattleUnitGaugeUpdater {
    ENGINE_CLASS(BattleUnitSkillCooltimeUpdater, BattleUnitGaugeUpdater)

public:
    void SetTarget(const engine::Ref<QZActor>& target) override;
    float Calculate() override;

private:
    Held<QZActor> m_targetUnit;
};

class BattleUnitGaugeHUD : public ViewControllerInGame {
    ENGINE_CLASS(BattleUnitGaugeHUD, ViewControllerInGame)

public:
    using ViewControllerInGame::Open;
    void Open(const engine::Ref<QZActor>& actor, ShowNow show);
    virtual void AttachActor(const engine::Ref<QZActor>& actor);

    engine::Ref<QZActor> attachActor() const { return m_attachActor; }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void CheckDestroy();
    void UpdateProgress();

    std::string attachBoneName;
    engine::Ref<engine::Image> baseGauge;

    Held<QZActor> m_attachActor;
    engine::Ref<MUFollowWorldTransform> m_followBase;
    engine::Ref<engine::CanvasGroup> m_groupBase;
    engine::Ref<BattleUnitGaugeUpdater> m_updater;
    bool m_destorySelf = false;
    unique::id m_attachActorUniqueID;
};

} // namespace game
