/// A client whose sound can be measured: it goes as far as the frames do.
#pragma once

#include "core/sound/SoundMng.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "tests/core/ClientFixture.h"
#include "tests/engine/sound/TestSounds.h"

class SoundFixture : public ClientFixture {
protected:
    SoundFixture() {
        engine::Sound::Join(*m_engine, engine::SoundOutput::Stepped);
        m_sounds.Initialization();
    }
    ~SoundFixture() override { m_sounds.Finalization(); }

    /// A steady level, so that the mix tells what is playing, and how loud.
    static engine::Ref<engine::AudioClip> Clip(const char* name, double level, double seconds = 60.0) {
        return engine::AudioClip::Make(name, engine::test::MakeConstant(level, static_cast<int>(seconds * 48000)));
    }

    void Frames(int count, double seconds = 0.05) {
        for (int i = 0; i < count; ++i) {
            RunFrame(seconds);
            m_sounds.Update();
        }
    }

    /// What is heard now, once changes have been rounded off.
    static float Level() { return engine::Sound::GetMixer()->Render(480).back(); }

    game::SoundMng& m_sounds = game::SoundMng::Instance();
};
