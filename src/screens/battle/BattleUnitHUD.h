/// What floats over a fighting actor: hit points, shield, the active skill's charge, its kind and its buffs.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/VarianceDeltaImp.h"
#include "engine/math/Curve.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasGroup;
class ClipPlayer;
class Image;
} // namespace engine

namespace game {

class BuffIconsHUD;
class MUEffect;
class MUFollowWorldTransform;
class QZActor;
class TagTargetFollowArrowHUD;

/// What stands above a unit. It closes itself when its actor dies, leaves or needs it no more.
class BattleUnitHUD : public ViewControllerInGame {
    ENGINE_CLASS(BattleUnitHUD, ViewControllerInGame)

public:
    enum class InfoType : std::int32_t { Playable = 0, Alience = 1, Enemy = 2, SummonAlience = 3, SummonEnemy = 4 };

    /// The bar in the look of one side.
    struct HPGaugeInfo {
        ENGINE_RECORD(HPGaugeInfo)

        InfoType infoType = InfoType::Playable;
        engine::Ref<engine::Image> gaugeBack;
        engine::Ref<engine::Image> gaugeEffect;
        engine::Ref<engine::Image> gauge;
    };

    using ViewControllerInGame::Open;
    void Open(const engine::Ref<QZActor>& actor, ShowNow show);
    virtual void AttachActor(const engine::Ref<QZActor>& actor);

    engine::Ref<QZActor> attachActor() const { return m_attachActor; }
    /// -1 without an actor.
    std::int32_t attachActorTriggerUnitGroupID() const;
    const engine::Ref<BuffIconsHUD>& buffIcons() const { return m_buffIcons; }

    /// Without a bar of that kind the present one stays.
    void RefreshCurrentGauge(InfoType kind);
    void ShowAllEffect(bool show, bool showChargeEffect);
    void RefreshBuffIcons();
    /// The cool time counts up; the skill is ready when it has stopped.
    void UpdateActiveInfo(const DeltaImp& activeCoolTime, bool isModify, bool isSillence);

    engine::Ref<TagTargetFollowArrowHUD> followArrowHUD;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    using ImageRef = engine::Ref<engine::Image>;

    void AttachSkill(QZActor& actor);
    void CheckLife();
    /// True when the bar has moved.
    bool UpdateHP();
    void UpdateHeartbeat();
    void UpdateShield();
    void UpdateSkill(bool hasHPChanged);
    void UpdateReadyIndicator(const DeltaImp& activeCoolTime, bool isSillence);

    std::vector<HPGaugeInfo> gaugeInfo;
    ImageRef skillGauge;
    ImageRef hpGaugeAlert;
    ImageRef sillenceHud;
    engine::Ref<engine::GameObject> unitTypeRoot;
    ImageRef skillReadyRoot;
    engine::Ref<engine::ClipPlayer> skillReadyAniRoot; // its clips: ready, used
    ImageRef shieldGauge;
    ImageRef shieldGaugeEffect;
    engine::Ref<MUEffect> skillGaugeMaintenanceEffect;
    engine::Ref<MUEffect> skillChargeSpotEffect;
    engine::Ref<MUEffect> skillChargeMaintenanceEffect;
    // The heartbeat: its strength by the hit points left, one beat, and a beat's seconds by the hit points left.
    engine::Curve hpAlertBaseAlphaCurve{{0.0f, 1.0f}, {0.2f, 1.0f, -1.0f, -1.0f}, {1.0f, 0.0f}};
    engine::Curve hpAlertHeartbeatCurve{{0.0f, 0.7f}, {0.25f, 1.0f}, {0.5f, 0.7f}, {0.75f, 0.4f}, {1.0f, 1.0f}};
    engine::Curve hpAlertIntervalCurve{{0.0f, 0.5f}, {0.2f, 1.0f, -1.0f, -1.0f}, {1.0f, 0.0f}};
    engine::Ref<engine::GameObject> timeGaugeRoot; // what is left of a summon's life
    ImageRef timeGauge;
    std::string attachBoneName;
    std::string skillReadyAttachBoneName;
    engine::Vector3 skillReadyPivotOffset;

    ImageRef m_hpGauge;
    ImageRef m_hpGaugeEffect; // trails behind it
    engine::Ref<MUFollowWorldTransform> m_followBase;
    VarianceDeltaImp m_hpGaugeEffectImp = VarianceDeltaImp::one();
    DeltaImp m_hpAlertDelta{1.0f, VariationType::Loop, false};
    bool m_destroySelf = false;
    float m_lastHPValue = -1.0f;
    float m_lastSkillValue = -1.0f;
    engine::Ref<engine::CanvasGroup> m_groupBase;
    std::vector<std::string> m_skillReadyAniClipName;
    engine::Ref<MUFollowWorldTransform> m_skillReadyFollowBase;
    Held<QZActor> m_attachActor;
    engine::Ref<BuffIconsHUD> m_buffIcons;
    engine::Vector3 m_origLocalPos; // of the ready indicator
    bool m_refresIcons = false;
};
ENGINE_ENUM(BattleUnitHUD::InfoType)

} // namespace game
