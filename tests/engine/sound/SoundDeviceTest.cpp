/*
 * Checks what moves a mixer's clock: the seconds handed to the device, or an audio output that
 * runs by itself. If the speakers can't be opened, the device falls back to being stepped, so
 * sounds still come to an end.
 */
#include "engine/sound/SoundDevice.h"

#include "tests/engine/sound/TestSounds.h"

#include <chrono>
#include <cstdlib>
#include <thread>

namespace engine::test {

TEST(SoundDevice, StepsWithTheFrameClock) {
    Mixer mixer;
    SoundDevice device(mixer, SoundOutput::Stepped);
    const Voice voice = mixer.Play(MakeConstant(0.5, 24000));
    // 29 steps are about 0.483 seconds, just short of the sound's 0.5.
    for (int frame = 0; frame < 29; ++frame)
        device.Step(1.0 / 60.0);
    EXPECT_NEAR(mixer.Clock(), 29.0 / 60.0, 1.0 / 48000);
    EXPECT_TRUE(mixer.IsPlaying(voice));
    device.Suspend();
    // This step would end the sound if a suspended device counted it.
    device.Step(0.5);
    EXPECT_TRUE(mixer.IsPlaying(voice));
    device.Resume();
    device.Step(0.1);
    EXPECT_FALSE(mixer.IsPlaying(voice));
}

TEST(SoundDevice, PlaysByItselfAndDoesWithoutAnOutput) {
    struct Case {
        const char* driver;
        SoundOutput output;
    };
    for (const Case& each : {Case{"no such driver", SoundOutput::Stepped}, Case{"dummy", SoundOutput::Speakers}}) {
        // SDL looks at this when audio is opened, so it must be set before the device is made.
        setenv("SDL_AUDIODRIVER", each.driver, 1);
        Mixer mixer;
        SoundDevice device(mixer, SoundOutput::Speakers);
        EXPECT_EQ(device.Output(), each.output) << each.driver;
        const Voice voice = mixer.Play(MakeConstant(0.5, 4800));
        // Stepping serves the fallback and sleeping serves the running output, so one loop fits
        // both. The sound lasts 0.1 seconds; the bound keeps a silent failure from hanging.
        for (int frame = 0; frame < 500 && mixer.IsPlaying(voice); ++frame) {
            device.Step(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        EXPECT_FALSE(mixer.IsPlaying(voice)) << each.driver;
    }
}

} // namespace engine::test
