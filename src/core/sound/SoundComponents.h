/// Components that play a sound when something happens to their object.
#pragma once

#include "core/ComponentEx.h"
#include "core/sound/SoundMng.h"
#include "engine/classes/EnumTable.h"
#include "engine/math/Vector2.h"
#include "engine/sound/AudioClip.h"

namespace game {

/// When it is switched on. In the interface, a view that moves only once is heard only then.
class PlaySoundInActive : public ComponentEx {
    ENGINE_CLASS(PlaySoundInActive, ComponentEx)

public:
    enum class ObjectType : std::int32_t { UIorUIEffectObject = 0, IngameObject = 1 };

    /// The copies that pools are making ahead, one maybe inside another. They are switched on only to be put aside.
    static inline int copiesInMaking = 0;

    /// Silent while a scene is being loaded.
    void PlaySound() { PlaySoundAndReturnAudioSource(); }
    SoundMng::SourceRef PlaySoundAndReturnAudioSource();
    void SetAudioClip(const engine::Ref<engine::AudioClip>& clip) { audioClip = clip; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    bool IsInGame() const { return objectType == ObjectType::IngameObject; }
    bool IsBelowUIManager() const;

    ObjectType objectType = ObjectType::UIorUIEffectObject;
    engine::AssetRef<engine::AudioClip> audioClip;
    engine::Vector2 volume = {1.0f, 1.0f}; ///< From and to, drawn anew each time.
    engine::Vector2 pitch = {1.0f, 1.0f};
    bool playAutomatically = true;
    bool needPlaySound = true; ///< A view that is merely covered and shown again stays silent.
    bool isView = false;
};
ENGINE_ENUM(PlaySoundInActive::ObjectType)

/// When it is switched off, if it was there for at least a frame.
class PlaySoundInDeactive : public engine::Component {
    ENGINE_CLASS(PlaySoundInDeactive, engine::Component)

protected:
    void OnEnable() override { updateFirst = false; }
    void OnFrame() override { updateFirst = true; }
    void OnDisable() override;

private:
    engine::AssetRef<engine::AudioClip> audioClip;
    engine::Vector2 volume = {1.0f, 1.0f};
    engine::Vector2 pitch = {1.0f, 1.0f};
    bool updateFirst = false;
};

/// Plays a sound when an event or an animation calls it.
class PlaySoundOnEvent : public engine::Component {
    ENGINE_CLASS(PlaySoundOnEvent, engine::Component)

public:
    void OnPlay();

private:
    engine::AssetRef<engine::AudioClip> clip;
};

/// When the button on its object is clicked: one sound or another, by whether a thing is switched on.
class ClickSoundByActive : public ComponentEx {
    ENGINE_CLASS(ClickSoundByActive, ComponentEx)

public:
    void PlaySound();

protected:
    void OnFirstFrame() override;

private:
    engine::AssetRef<engine::AudioClip> activeSound;
    engine::AssetRef<engine::AudioClip> deactiveSound;
    engine::Ref<engine::GameObject> activeCheckTarget;
};

} // namespace game
