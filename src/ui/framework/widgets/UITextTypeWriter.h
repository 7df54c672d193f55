/// Writes a message letter by letter, with a sound.
#pragma once

#include "core/sound/SoundMng.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioClip.h"

namespace engine {
class Label;
} // namespace engine

namespace game {

class UITextTypeWriter : public engine::Component {
    ENGINE_CLASS(UITextTypeWriter, engine::Component)

public:
    void TypeText(std::string msg);
    /// Shows the rest at once.
    void Skip();
    void PlaySound();
    void StopSound();

protected:
    void OnDisable() override { StopSound(); }

private:
    engine::Routine Type();

    engine::Ref<engine::Label> text;
    float letterPause = 0.125f;
    engine::AssetRef<engine::AudioClip> typingSound;

    std::string m_message;
    engine::RoutineHandle m_typing;
    SoundMng::SourceRef m_updateSource;
    int m_soundID = SoundMng::AnyPlay;
};

} // namespace game
