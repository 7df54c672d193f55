/// What follows the way in which the phone is held. Without a gyroscope all of it rests.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

/// A layer below a ParallexManager.
class ParallexObject : public engine::Component {
    ENGINE_CLASS(ParallexObject, engine::Component)

public:
    /// How far it moves at full tilt.
    engine::Vector2 boundSize;
};

/// Shifts the layers of a picture against one another, which gives it depth.
class ParallexManager : public engine::Component {
    ENGINE_CLASS(ParallexManager, engine::Component)

public:
    /// Gathers the layers below it, each with the place that it has now.
    void SearchObj();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    struct ObjectData {
        engine::Ref<ParallexObject> obj;
        engine::Vector2 initPos;
    };

    std::vector<ObjectData> objs_;
    float deltaX_ = 0.0f; // the tilt, from -1 to 1
    float deltaY_ = 0.0f;
    bool fix_x = false; // holds all layers at 0
    bool fix_y = false;
};

/// Sums up how the phone turns in the shaders' value "_GlobalGyRotation".
class GyRotate : public engine::Component {
    ENGINE_CLASS(GyRotate, engine::Component)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Vector2 gyroSensitive{-0.02f, -0.02f};
    engine::Vector4 currentVector;
};

} // namespace game
