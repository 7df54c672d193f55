/*
 * Checks sound data from the bytes of a file to the samples that a mixer plays. Short files show
 * which properties are read and which input is refused with null. Long sounds are played through a
 * mixer, because their samples are decoded while a voice runs and are given up after the last
 * voice is gone.
 */
#include "engine/sound/SoundData.h"

#include "engine/sound/Mixer.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/sound/TestSounds.h"

namespace engine::test {

TEST(SoundData, TellsWhatTheFileHolds) {
    for (const int format : {Wav, Ogg}) {
        const auto sound = SoundData::Read("click", MakeFile(format, 44100, 2, 11025, [](int) { return 0.1; }));
        ASSERT_TRUE(sound);
        EXPECT_EQ(sound->Name(), "click");
        // 11025 frames at 44100 a second are a quarter of a second, which a float holds exactly.
        EXPECT_EQ(sound->Length(), 0.25f);
        EXPECT_EQ(sound->SampleRate(), 44100);
        EXPECT_EQ(sound->Channels(), 2);
    }
}

TEST(SoundData, BrokenFileGivesNothing) {
    const ExpectedErrors expected("can't be played");
    const auto silence = [](int) { return 0.0; };
    const std::string wav = MakeFile(Wav, 48000, 1, 1000, silence);
    const std::string ogg = MakeFile(Ogg, 48000, 1, 1000, silence);
    // The first seven are empty, bare markers or cut short. The last two are whole files of a kind
    // that isn't taken: six channels, and AIFF.
    const std::string broken[] = {
        "",
        "RIFF",
        "OggS",
        "no sound at all",
        wav.substr(0, 30),
        wav.substr(0, 44),
        ogg.substr(0, 60),
        MakeFile(Wav, 48000, 6, 100, silence),
        MakeFile(SF_FORMAT_AIFF | SF_FORMAT_PCM_16, 48000, 1, 100, silence),
    };
    for (const std::string& file : broken) {
        EXPECT_EQ(SoundData::Read("broken", file), nullptr) << file.size() << " bytes: " << file.substr(0, 4);
    }
}

TEST(SoundData, ClaimedLengthTakesNoMemory) {
    const ExpectedErrors expected("longer than half an hour");
    std::string ogg = MakeFile(Ogg, 48000, 1, 1000, [](int) { return 0.0; });
    // The last page says how long the sound is; the file's checksums then fail, or the length is refused.
    const size_t page = ogg.rfind("OggS");
    // In an Ogg page the position is an eight-byte number, lowest byte first, from byte 6 on.
    // Filling seven bytes makes it huge while the top byte, and so the sign, stays as it was.
    std::fill_n(ogg.begin() + static_cast<ptrdiff_t>(page) + 6, 7, '\x7f');
    const auto sound = SoundData::Read("liar", ogg);
    // Either answer will do, as long as the claimed length isn't believed.
    EXPECT_TRUE(!sound || sound->Frames() < 100000);
}

TEST(SoundData, LongSoundIsDecodedWhileItPlays) {
    const std::shared_ptr<const SoundData> music = MakeSine(441.0, 44100 * 20, 44100, Ogg);
    ASSERT_TRUE(music);
    EXPECT_EQ(music->Length(), 20.0f);
    Mixer mixer;
    VoiceSettings late;
    // Starts in the last second, so decoding must also begin correctly far into the file.
    late.position = 19.0;
    for (const VoiceSettings& settings : {VoiceSettings{}, late}) {
        const Voice voice = mixer.Play(music, settings);
        mixer.Render(32);
        // With the 32 frames rendered before, this stops 32 short of the end: the voice must still
        // play, and be over after 100 more.
        const auto frames = static_cast<int>((20.0 - settings.position) * 48000) - 64;
        const double error = LargestError(
            mixer.Render(frames), [&](int frame) { return Sine(441.0, settings.position + (frame + 32) / 48000.0); });
        // Wider than for the WAV sounds, since Vorbis doesn't keep the samples exactly.
        EXPECT_LT(error, 0.05) << "from second " << settings.position;
        EXPECT_TRUE(mixer.IsPlaying(voice));
        mixer.Render(100);
        EXPECT_FALSE(mixer.IsPlaying(voice));
    }
}

TEST(SoundData, SamplesOfALongSoundGoWithItsLastVoice) {
    const std::shared_ptr<const SoundData> music = MakeSine(441.0, 48000 * 11);
    Mixer mixer;
    const Voice voice = mixer.Play(music);
    // A weak pointer watches the samples without keeping them alive.
    const std::weak_ptr<const SoundSamples> samples = music->Samples();
    EXPECT_FALSE(samples.expired());
    mixer.Stop(voice);
    mixer.Render(1000);
    // Stopping alone isn't enough: the voice first fades out while rendering, then its hold on the
    // samples is released here. The sound itself is still alive at that point.
    mixer.ReleaseEnded();
    EXPECT_TRUE(samples.expired());
}

} // namespace engine::test
