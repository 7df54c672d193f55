/// Lets a prop fade while it stands between the camera and a fighter.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "effects/layers/StageLayerUse.h"
#include "effects/materials/MadeMaterials.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/physics/Colliders.h"

namespace game {

class QZActor;

/// Colliders and renderer are those of its own object. It does nothing for shaders without a fading twin.
class RaycastAlphaProp : public ComponentEx {
    ENGINE_CLASS(RaycastAlphaProp, ComponentEx)

public:
    enum class State {
        Visible = 0,
        Invisible = 1,
        VisibleWait = 2,   ///< Fading back in.
        InvisibleWait = 3, ///< Fading out.
    };

    State GetState() const { return state; }

    /// Whether it hides any actor of the battle.
    bool UpdateCollision();
    /// Whether it lies on the line from the camera through the actor's top, be that behind the actor.
    bool CheckCollision(const QZActor& actor);
    void UpdateState(bool checkCollision);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    void MakeAlphaMaterials();
    void TurnTransparent();
    void TurnOpaque();
    /// Moves the fade on by a frame, up (1) or down (-1). False once it is at that end.
    bool Fade(float direction);

    float duration = 1.0f;
    float alphaValue = 0.2f; // "_Fade" at its faintest

    std::vector<engine::Ref<engine::Collider>> listCollider;
    State state = State::Visible;
    engine::Ref<engine::Renderer> renderBase;
    std::vector<engine::AssetRef<engine::Material>> origMaterials;
    std::vector<engine::Ref<engine::Material>> alphaMaterials; // for each slot; empty while none can fade
    MadeMaterials validMaterials;                              // those of them that fade
    DeltaImp delta = DeltaImp::zero();                         // its ratio is 1 for opaque
    engine::Ray sourceRay;
    std::optional<engine::RayHit> hitInfoQueue;
    StageLayerUse m_layerUse;
};

} // namespace game
