/// A boss's wide gauge, and the banner with its name.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/VarianceDeltaImp.h"
#include "records/UniqueId.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class BuffIconsHUD;
class LocalizeText;
class QZActor;

/// Measures what has to be worn down next: the barrier, else the shield, else the hit points.
class BossGaugeHUD : public ViewControllerInGame {
    ENGINE_CLASS(BossGaugeHUD, ViewControllerInGame)

public:
    enum class GaugeMode : std::int32_t { none = 0, hp = 1, shield = 2, barrier = 3 };

    void OpenUI(const engine::Ref<QZActor>& actor);
    void AttachActor(const engine::Ref<QZActor>& actor);
    /// The first of the group that is there.
    void AttachActorByTriggerGroupID(std::int32_t groupID);
    engine::Ref<QZActor> attachActor() const { return m_attachActor; }

    GaugeMode gaugeMode() const { return m_gaugeMode; }
    /// With an actor it holds only until the next frame.
    void SetGaugeMode(GaugeMode mode) { ChangeGaugeMode(mode, Tween::Yes); }
    /// Without a tween the new mode's icon is there at once.
    void ChangeGaugeMode(GaugeMode mode, Tween tween);
    float CalculateTargetValue() const;
    void RefreshBuffIcons();

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    using ImageRef = engine::Ref<engine::Image>;
    struct Gauge {
        ImageRef icon;
        ImageRef bar;
        ImageRef underlay;
    };

    // Triggers know numbers only.
    std::int32_t GaugeModeNumber() const { return static_cast<std::int32_t>(m_gaugeMode); }
    void SetGaugeModeNumber(std::int32_t mode) { SetGaugeMode(static_cast<GaugeMode>(mode)); }

    Gauge GaugeOf(GaugeMode mode) const;
    void CheckDestroy();
    void UpdateGauge();

    ImageRef hpGaugeImage;
    ImageRef hpGaugeEffectImage;
    ImageRef shieldGaugeImage;
    ImageRef shieldGaugeEffectImage;
    ImageRef barrierGaugeImage;
    ImageRef barrierGaugeEffectImage;
    ImageRef hpGaugeIcon;
    ImageRef shieldGaugeIcon;
    ImageRef barrierGaugeIcon;
    engine::Ref<BuffIconsHUD> buffIcons;

    Gauge m_current;
    Held<QZActor> m_attachActor;
    unique::id m_attachActorUniqueID;
    VarianceDeltaImp m_gaugeImp = VarianceDeltaImp::one();       // the bar's glide
    VarianceDeltaImp m_gaugeEffectImp = VarianceDeltaImp::one(); // the underlay's fade
    bool m_destroySelf = false;
    float m_lastTargetValue = 0.0f;
    GaugeMode m_gaugeMode = GaugeMode::none;
};

/// Stays for as long as it takes to appear and to disappear.
class BossNameUI : public ViewControllerInCommon {
    ENGINE_CLASS(BossNameUI, ViewControllerInCommon)

public:
    void AttachActorByTriggerMobID(std::int32_t mobID);
    void RefreshName(std::int32_t charListTableID);

protected:
    void OnViewDidAppear(bool first) override;

private:
    engine::Ref<LocalizeText> bossNameText;
};

} // namespace game
