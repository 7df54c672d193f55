/// What an action player knows of the objects and sounds that its signals made.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actions/SimplePoolBase.h"

namespace engine {
class Animator;
class AudioSource;
class ClipPlayer;
class ParticleSystem;
} // namespace engine

namespace game {

class AutoDestroyObject;

struct MaintenanceEntry {
    /// First in the list, for an object that no change of action ends.
    static constexpr int AllActions = -666;

    std::string actionName; ///< that made it
    int signalIndex = 0;
    bool isMixedAction = false;
    std::vector<int> listMaintenanceAction; ///< the indexes of the actions that keep it
    engine::Ref<ObjectPoolComponent> poolBase;
};

struct GameObjectStruct : MaintenanceEntry, SimplePoolBase<GameObjectStruct> {
    /// Finds what plays in the object, and starts it at that speed.
    void Start(const engine::Ref<engine::GameObject>& object, float speed);
    void SetSpeed(float speed);
    /// True also when its pool has given the object to somebody else.
    bool IsGone() const { return !go; }

    /// Lets its particles fade first.
    void DestroyGameObjectMaintenance() const;
    void DestroyGameObject(float duration) const;
    void DestroyGameObjectImmediate() const;

    HeldCopy go;
    float startPlaybackSpeed = 0.0f; ///< the speed that it was given last
    bool maintenanceDestroyImmediate = false;
    bool affectedParentPlaybackSpeed = false;
    std::vector<engine::Ref<engine::ClipPlayer>> listAnimation;
    std::vector<engine::Ref<engine::Animator>> listAnimator;
    std::vector<engine::Ref<engine::ParticleSystem>> listParticle;
    engine::Ref<AutoDestroyObject> autoDestroyBase;
};

struct SoundStruct : MaintenanceEntry, SimplePoolBase<SoundStruct> {
    /// True also when the source has gone on to another sound.
    bool IsGone() const;
    void Stop() const;

    engine::Ref<engine::AudioSource> source;
    int sourceUniqueID = -1;
};

} // namespace game
