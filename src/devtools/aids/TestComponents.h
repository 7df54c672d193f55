/// Components for the authors' test scenes.
#pragma once

#include "engine/math/Vector3.h"
#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

namespace engine {
class MeshRenderer;
class SceneLabel;
} // namespace engine

namespace game {

class QZActor;

/// Marks one side of a collision that is tried out.
class ColCheck : public engine::Component {
    ENGINE_CLASS(ColCheck, engine::Component)

public:
    std::int32_t type = 0;
    engine::Ref<ColCheck> targetObj;
    engine::Ref<QZActor> testActor;
    engine::Vector3 velocity;
    engine::Vector3 resistance;
    // Components of its own object, looked up in each frame.
    engine::Ref<engine::SceneLabel> textMesh;
    engine::Ref<engine::MeshRenderer> meshRenderer;

protected:
    void OnFrame() override;
};

/// Has the font of its object's label drawn from a prepared texture.
class TestFontScript : public engine::Component {
    ENGINE_CLASS(TestFontScript, engine::Component)

public:
    static engine::Routine WaitOneFrame();

protected:
    void OnCreate() override;
};

} // namespace game
