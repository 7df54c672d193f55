/// The round shadow under an actor: it lies on the slope, and grows small and faint as the actor is lifted. In battle
/// it also darkens an actor that stands in baked shade.
#pragma once

#include "core/ComponentEx.h"
#include "engine/math/Color.h"

namespace engine {
class MeshRenderer;
} // namespace engine

namespace game {

class QZActor;

class ActorShadowControl : public ComponentEx {
    ENGINE_CLASS(ActorShadowControl, ComponentEx)

public:
    engine::Ref<QZActor> attachActor() const { return m_attachActor; }
    void SetAttachActor(const engine::Ref<QZActor>& actor) { m_attachActor = actor; }
    /// Fades the shadow together with its actor.
    float rootAlpha() const { return m_rootAlpha; }
    void SetRootAlpha(float alpha) { m_rootAlpha = alpha; }

    /// Below the root bone, at the height of the actor's feet.
    engine::Vector3 GetShadowPosition();

    void UpdatePositionAndAngle();
    void UpdateAlphaAndScale();
    void UpdateAttachActorInsideLightmapShade();
    /// Tints the actor if it stands on ground with baked light, and tells whether it does.
    bool CheckUpdateAttachActorInsideLightmapShade();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    engine::Ref<QZActor> m_attachActor;
    float minShadowAlpha = 0.15f;
    float minShadowScale = 0.7f;
    engine::Ref<engine::MeshRenderer> rendererBase;
    engine::Color origColor;
    engine::Vector3 origScale = engine::Vector3::One();
    float dragOffsetHeight = 0.0f; // at which the shadow is smallest
    engine::Ref<engine::GameObject> offsetDummyTrans;
    engine::Ref<engine::GameObject> rootBoneTrans;
    float m_rootAlpha = 1.0f;
    engine::Vector3 shadowPos;
};

} // namespace game
