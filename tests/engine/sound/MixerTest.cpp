/*
 * Holds the mixer's output against waves worked out by formula. Each test makes its own mixer,
 * starts generated sounds, renders a chosen number of frames and compares the samples, so no
 * device or real time is involved. Rendering is what moves the clock, at 48000 frames a second.
 * The output alternates left and right, and the helpers that measure errors and steps look at the
 * left channel.
 */
#include "engine/sound/Mixer.h"

#include "tests/engine/sound/TestSounds.h"

namespace engine::test {

TEST(Mixer, StartsToTheSampleAndEndsByItself) {
    // Starts such as 1, 255 and 12345 would be missed if the time were rounded to anything coarser
    // than a frame.
    for (const int startFrame : {0, 1, 255, 256, 4800, 12345}) {
        Mixer mixer;
        VoiceSettings settings;
        settings.startTime = startFrame / 48000.0;
        const Voice voice = mixer.Play(MakeConstant(0.25, 1000), settings);
        EXPECT_TRUE(mixer.IsPlaying(voice)) << "a voice that waits for its time counts as playing";

        // Leaves 500 frames of silence after the sound. With a start at 256, frames 256 to 1255
        // hold 0.25 and the others exactly zero.
        const std::vector<float> output = mixer.Render(startFrame + 1500);
        EXPECT_EQ(LargestError(
                      output, [&](int frame) { return frame >= startFrame && frame < startFrame + 1000 ? 0.25 : 0.0; }),
                  0.0)
            << "start at " << startFrame;
        EXPECT_FALSE(mixer.IsPlaying(voice));
        EXPECT_DOUBLE_EQ(mixer.Clock(), (startFrame + 1500) / 48000.0);
    }
}

TEST(Mixer, ResamplesRateAndPitchCleanly) {
    struct Case {
        int sampleRate;
        float pitch;
        double frequency;
    };
    for (const Case& each : {Case{44100, 1.0f, 1000.0}, Case{44100, 1.0f, 9000.0}, Case{22050, 1.0f, 3000.0},
                             Case{48000, 1.5f, 2000.0}, Case{48000, 0.75f, 5000.0}}) {
        Mixer mixer;
        VoiceSettings settings;
        settings.pitch = each.pitch;
        // One second of sound at its own rate. Pitch 1.5 shortens it to 32000 output frames, still
        // more than the 20032 rendered here.
        mixer.Play(MakeSine(each.frequency, each.sampleRate, each.sampleRate), settings);
        mixer.Render(32); // there are no samples to look at before the first
        const std::vector<float> output = mixer.Render(20000);
        // Pitch multiplies the tone: 2000 Hz at 1.5 is heard as 3000 Hz. The 32 frames already
        // rendered are added to the time.
        const double error =
            LargestError(output, [&](int frame) { return Sine(each.frequency * each.pitch, (frame + 32) / 48000.0); });
        EXPECT_LT(error, 0.002) << each.sampleRate << " Hz, pitch " << each.pitch << ", tone " << each.frequency;
    }
}

TEST(Mixer, LoopSectionHasNoSeam) {
    // 441 Hz has 100 frames a cycle, so a section of whole cycles goes on for ever.
    const std::shared_ptr<const SoundData> sound = MakeSine(441.0, 40000, 44100);
    Mixer mixer;
    VoiceSettings settings;
    // The section is 20000 frames, or 200 cycles, long. Three seconds of output pass its end six
    // times, so a faulty seam would show in the error.
    settings.loop = LoopSection{10000 / 44100.0, 30000 / 44100.0};
    const Voice voice = mixer.Play(sound, settings);
    mixer.Render(32);
    const std::vector<float> output = mixer.Render(48000 * 3);
    EXPECT_LT(LargestError(output, [](int frame) { return Sine(441.0, (frame + 32) / 48000.0); }), 0.001);
    EXPECT_TRUE(mixer.IsPlaying(voice));
    EXPECT_GE(mixer.Position(voice), 10000 / 44100.0);
    // The end of the section doesn't belong to it: a voice that reaches it is back at the
    // beginning.
    EXPECT_LT(mixer.Position(voice), 30000 / 44100.0);

    mixer.SetLoop(voice, std::nullopt);
    // At most 30000 frames of the sound are left, about 0.68 seconds, so one second is enough.
    mixer.Render(48000);
    EXPECT_FALSE(mixer.IsPlaying(voice)) << "without its loop it runs on to the sound's end";
}

TEST(Mixer, VoicesFollowOneAnotherWithoutSeam) {
    const std::shared_ptr<const SoundData> sound = MakeSine(441.0, 30050, 44100);
    Mixer mixer;
    VoiceSettings next;
    // The first sound ends after 300.5 cycles and the second begins 100.5 cycles in, so the wave
    // goes on at the same point of its cycle.
    next.position = 10050 / 44100.0;
    {
        // Both starts must count from the same moment, so the clock is held from its reading until
        // both voices are in. The scope ends before the rendering to let it go.
        const auto held = mixer.HoldClock();
        // This is about 32707.5 output frames, so the join falls between two samples, which is why
        // the tolerance below is wider than for the loop.
        next.startTime = mixer.Clock() + 30050 / 44100.0;
        mixer.Play(sound);
        mixer.Play(sound, next);
    }
    mixer.Render(32);
    const std::vector<float> output = mixer.Render(50000);
    // The wave's own step from one sample to the next is 0.029: half of it at a single sample is no click.
    EXPECT_LT(LargestError(output, [](int frame) { return Sine(441.0, (frame + 32) / 48000.0); }), 0.016);
}

TEST(Mixer, FadesEvenly) {
    Mixer mixer;
    VoiceSettings settings;
    settings.volume = 0.0f;
    const Voice voice = mixer.Play(MakeConstant(0.5, 48000), settings);
    mixer.FadeVolume(voice, 1.0f, 0.5);
    // Half a second is 24000 frames and the volume grows by an equal part with each: at frame
    // 11999 it is one half, which gives 0.25.
    EXPECT_LT(LargestError(mixer.Render(24000), [](int frame) { return 0.5 * (frame + 1) / 24000.0; }), 0.0005);
    EXPECT_EQ(LargestError(mixer.Render(4800), [](int) { return 0.5; }), 0.0);
}

TEST(Mixer, NoChangeIsHeardAsAClick) {
    struct Case {
        const char* name;
        std::function<void(Mixer&, Voice)> change;
        // The level once the change has settled, starting from a constant 0.5.
        double volumeAfter;
    };
    const Case cases[] = {
        {"volume", [](Mixer& mixer, Voice voice) { mixer.SetVolume(voice, 0.5f); }, 0.25},
        {"master volume", [](Mixer& mixer, Voice) { mixer.SetMasterVolume(0.5f); }, 0.25},
        {"pause", [](Mixer& mixer, Voice voice) { mixer.Pause(voice); }, 0.0},
        {"stop", [](Mixer& mixer, Voice voice) { mixer.Stop(voice); }, 0.0},
        {"jump", [](Mixer& mixer, Voice voice) { mixer.SetPosition(voice, 0.1); }, 0.5},
        {"place", [](Mixer& mixer, Voice voice) { mixer.SetPlace(voice, SoundPlace{{0.0f, 0.0f, 2.0f}}); }, 0.25},
    };
    for (const Case& each : cases) {
        Mixer mixer;
        const Voice voice = mixer.Play(MakeConstant(0.5, 96000));
        // The voice must already be sounding, so that the change meets a steady level.
        mixer.Render(1000);
        each.change(mixer, voice);
        const std::vector<float> output = mixer.Render(2000);
        // Going from 0.5 to 0.25 within one sample would be a step of 0.25, fifty times what is
        // allowed.
        EXPECT_LT(LargestStep(output), 0.005) << each.name;
        EXPECT_NEAR(output.back(), each.volumeAfter, 0.001) << each.name;
    }
}

TEST(Mixer, PausesAndGoesOnWhereItWas) {
    Mixer mixer;
    const Voice voice = mixer.Play(MakeSine(100.0, 48000));
    mixer.Render(12000);
    mixer.Pause(voice);
    EXPECT_FALSE(mixer.IsPlaying(voice));
    EXPECT_TRUE(mixer.IsPaused(voice));
    mixer.Render(100000);
    // 12000 frames are 0.25 seconds. Neither the fading out after the pause nor the long wait may
    // move the position.
    EXPECT_DOUBLE_EQ(mixer.Position(voice), 0.25);

    mixer.Resume(voice);
    EXPECT_TRUE(mixer.IsPlaying(voice));
    mixer.Render(4800);
    EXPECT_DOUBLE_EQ(mixer.Position(voice), 0.35);

    mixer.SetPosition(voice, 0.9);
    EXPECT_DOUBLE_EQ(mixer.Position(voice), 0.9);
    // From 0.9 there are 4800 frames left, so 5400 run past the end.
    mixer.Render(5400);
    EXPECT_FALSE(mixer.IsPlaying(voice));
}

TEST(Mixer, StaleVoiceLeavesItsSuccessorAlone) {
    const std::shared_ptr<const SoundData> sound = MakeConstant(0.5, 48000);
    Mixer mixer;
    const Voice first = mixer.Play(sound);
    mixer.Stop(first);
    EXPECT_FALSE(mixer.IsPlaying(first));
    mixer.Render(1000);
    const Voice second = mixer.Play(sound);
    // Only a reused slot makes the checks below meaningful: the old handle must then be told from
    // the new one by more than its slot.
    ASSERT_EQ(first.slot, second.slot);

    mixer.Stop(first);
    mixer.SetVolume(first, 0.0f);
    EXPECT_FALSE(mixer.IsPlaying(first));
    EXPECT_TRUE(mixer.IsPlaying(second));
    EXPECT_EQ(mixer.Render(1000).back(), 0.5f);
    EXPECT_FALSE(mixer.IsPlaying(Voice{}));
    // A missing sound gives a voice that doesn't play, instead of an error.
    EXPECT_FALSE(mixer.IsPlaying(mixer.Play(nullptr)));
}

TEST(Mixer, PlaceIsHeard) {
    const std::shared_ptr<const SoundData> sound = MakeConstant(0.5, 1000);
    // A fresh mixer for each place, and the very first frame is read: a place given at the start
    // applies at once, without gliding there.
    const auto hear = [&](const Vector3& position) {
        Mixer mixer;
        mixer.SetListener({{10.0f, 0.0f, 0.0f}, Vector3::Right()});
        VoiceSettings settings;
        settings.place = SoundPlace{position, 2.0f};
        mixer.Play(sound, settings);
        const std::vector<float> output = mixer.Render(10);
        return std::pair(output[0], output[1]);
    };
    EXPECT_EQ(hear({10.0f, 0.0f, 0.0f}), std::pair(0.5f, 0.5f));
    // Eight units away with a distance of 2, the level is 0.5 * 2 / 8 = 0.125.
    EXPECT_EQ(hear({10.0f, 0.0f, 8.0f}), std::pair(0.125f, 0.125f));
    const auto [left, right] = hear({11.0f, 0.0f, 0.0f});
    EXPECT_LT(left, right);
    // The mirrored place must swap the two sides exactly.
    EXPECT_EQ(hear({9.0f, 0.0f, 0.0f}), std::pair(right, left));
}

TEST(Mixer, ManyLoudVoicesAreTurnedDown) {
    Mixer mixer;
    // Five equal waves with a peak of 0.5 would add up to 2.5.
    for (int i = 0; i < 5; ++i)
        mixer.Play(MakeSine(200.0, 4800));
    // The sounds last 0.1 seconds of these two; the silence after them gives the mixer time to
    // return to full volume.
    const std::vector<float> output = mixer.Render(96000);
    EXPECT_LE(*std::max_element(output.begin(), output.end()), 0.8001f) << "a device rises above its samples";
    mixer.Play(MakeConstant(0.5, 1000));
    EXPECT_NEAR(mixer.Render(10)[0], 0.5f, 0.001f) << "the full volume comes back";
}

} // namespace engine::test
