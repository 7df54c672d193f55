/// Keeps the particles and animators of its tree at the speed of real time, also while the stage stands still.
#pragma once

#include "core/ComponentEx.h"

namespace engine {
class ParticleSystem;
} // namespace engine

namespace game {

class UnscaledParticleObject : public ComponentEx {
    ENGINE_CLASS(UnscaledParticleObject, ComponentEx)

protected:
    void OnCreate() override;
    void OnEnable() override { Adjust(1.0f); }
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Adjust(float speed);

    std::vector<engine::Ref<engine::ParticleSystem>> listParticle; // all of the tree, unless the template names some
    float startPlaybackSpeed = 1.0f; // the time scale that was last made up for; 0 while they are moved by hand
};

} // namespace game
