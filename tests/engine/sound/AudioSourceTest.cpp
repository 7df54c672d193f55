/*
 * Drives audio sources through an engine with stepped sound, so the sound clock follows simulated
 * frames and not real time. The tests either run frames and ask a source for its state and
 * position, or render straight from the mixer and read how loud the result is. Rendering moves the
 * playing sounds on too, which is why the loudness tests use clips of a minute. A moved object is
 * heard at its new place after a frame has run.
 */
#include "engine/sound/AudioSource.h"
#include "engine/content/AssetLoaders.h"
#include "engine/objects/Engine.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/Sound.h"
#include "tests/engine/sound/TestSounds.h"

namespace engine {
namespace {

class AudioSourceTest : public testing::Test {
protected:
    AudioSourceTest() {
        Sound::Join(engine, SoundOutput::Stepped);
        engine.RunFrame();
    }

    /// A steady tone level, so that the mix tells how loud it is.
    static Ref<AudioClip> Clip(double seconds, double level = 0.5) {
        // The constant sound is made at 48000 frames a second, so 1.0 seconds gives 48000 frames.
        return AudioClip::Make("Tone", test::MakeConstant(level, static_cast<int>(seconds * 48000)));
    }
    static Ref<AudioSource> AddSource(const Ref<AudioClip>& clip) {
        const Ref<AudioSource> source = GameObject::Make("Source")->AddComponent<AudioSource>();
        source->SetClip(clip);
        return source;
    }
    /// Left and right once changes have been rounded off.
    static std::pair<float, float> Level() {
        // Left and right alternate, so the last two values are the final frame. 4800 frames are
        // 0.1 seconds, enough for a change of volume to settle.
        const std::vector<float> mix = Sound::GetMixer()->Render(4800);
        return {mix[mix.size() - 2], mix.back()};
    }

    Engine engine;
};

TEST_F(AudioSourceTest, TheBackgroundIsSilent) {
    GameObject::Make("Ears")->AddComponent<AudioListener>();
    const double clock = Sound::Clock();
    Engine::SetPaused(true);
    engine.RunFrames(5, 0.1);
    // Compared exactly: while paused, the clock must not move at all.
    EXPECT_EQ(Sound::Clock(), clock);
    Engine::SetPaused(false);
    engine.RunFrames(5, 0.1);
    EXPECT_GT(Sound::Clock(), clock);
}

TEST_F(AudioSourceTest, ASoundPlaysInStepWithTheFrames) {
    const Ref<AudioSource> source = AddSource(Clip(1.0));
    source->Play();
    // Nine frames of 0.1 seconds stop just short of the clip's end at 1.0.
    engine.RunFrames(9, 0.1);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Position(), 0.9, 0.01);
    source->Pause();
    engine.RunFrames(9, 0.1);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    // It went on from 0.9, so 0.1 seconds were left and two frames carry it past the end.
    engine.RunFrames(2, 0.1);
    EXPECT_FALSE(source->IsPlaying()) << "it ended by itself";

    source->SetPosition(0.5); // for the next time
    source->PlayAt(Sound::Clock() + 0.3);
    // The start is 0.3 seconds away and only 0.2 pass, so the position must still be the one set
    // above.
    engine.RunFrames(2, 0.1);
    EXPECT_TRUE(source->IsPlaying()) << "while it waits too";
    EXPECT_NEAR(source->Position(), 0.5, 0.001);
    // Now 0.9 seconds have passed since the call: 0.3 of waiting and the 0.5 left of the clip are
    // over.
    engine.RunFrames(7, 0.1);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSourceTest, VolumeAndPlaceAreHeard) {
    const Ref<AudioSource> source = AddSource(Clip(60.0));
    source->Play();
    EXPECT_NEAR(Level().first, 0.5f, 0.01f);
    source->SetVolume(0.5f);
    EXPECT_NEAR(Level().first, 0.25f, 0.01f);
    // The source's volume applies here as well: 0.25 from the first clip and 0.5 * 0.25 from this
    // one make 0.375.
    source->PlayOnce(Clip(60.0, 0.25));
    EXPECT_NEAR(Level().first, 0.375f, 0.01f);

    const Ref<AudioListener> ears = GameObject::Make("Ears")->AddComponent<AudioListener>();
    source->SetSpace(SoundSpace::World);
    // Far to the right of the ears: faint on both sides, but fainter on the left.
    source->Owner().SetPosition({50.0f, 0.0f, 0.0f});
    engine.RunFrame();
    const auto [left, right] = Level();
    EXPECT_LT(left, right);
    EXPECT_LT(right, 0.1f);
    ears->Owner().SetPosition({50.0f, 0.0f, 0.0f});
    engine.RunFrame();
    EXPECT_GT(Level().first, 0.2f);
}

TEST_F(AudioSourceTest, DestroyingASourceSilencesIt) {
    const Ref<AudioSource> source = AddSource(Clip(60.0));
    source->Play();
    // With this second clip the level can pass 0.5; the exact zero after the source is destroyed
    // needs both to be gone.
    source->PlayOnce(Clip(60.0));
    EXPECT_GT(Level().first, 0.5f);
    DestroyNow(&source->Owner());
    EXPECT_EQ(Level().first, 0.0f);
}

TEST_F(AudioSourceTest, SoundFilesAreAssets) {
    RegisterSoundAssets();
    for (const int format : {test::Wav, test::Ogg}) {
        // 44100 frames at 44100 a second are exactly one second, so the length can be compared
        // without a tolerance.
        const std::string bytes = test::MakeFile(format, 44100, 2, 44100, [](int) { return 0.1; });
        const std::string path = format == test::Wav ? "Sounds/Click.wav" : "Sounds/Click.ogg";
        const AssetSource file{.path = path, .bytes = bytes, .find = {}, .prepared = {}};
        const Ref<Object> clip = AssetLoaders::Load(file, AudioClip::Class());
        ASSERT_TRUE(clip);
        EXPECT_EQ(clip->Name(), "Click");
        EXPECT_EQ(clip->As<AudioClip>()->Length(), 1.0f);
    }
}

} // namespace
} // namespace engine
