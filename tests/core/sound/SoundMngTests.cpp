/*
 * Tests how the sound manager plays effects and background music, by measuring the mix. Clips have
 * a constant level, so sounds that play together simply add up, and a fade shows as a share of the
 * level. A call of Frames moves the clock by 0.05 seconds a frame and updates the manager, which
 * is what carries fades and waiting music forward. The tests cover limits on repeated effects, ids
 * of reused sources, volumes, looping, fades and music asked for during a scene change.
 */
#include "engine/content/Resources.h"
#include "engine/objects/Clock.h"
#include "tests/ExpectedErrors.h"
#include "tests/core/sound/SoundFixture.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/manager/Manager.h"

using engine::AudioClip;
using engine::Ref;
using game::SoundMng;

namespace {

class SoundMngTest : public SoundFixture {};

TEST_F(SoundMngTest, AClipBeginsOnceAFrameAndPlaysThreeTimesAtMost) {
    const Ref<AudioClip> clip = Clip("Hit", 0.1, 1.0);
    EXPECT_TRUE(m_sounds.PlaySound(clip));
    // The same clip is refused within a frame, while another clip is let through.
    EXPECT_FALSE(m_sounds.PlaySound(clip));
    EXPECT_TRUE(m_sounds.PlaySound(Clip("Other", 0.1, 0.01)));
    EXPECT_FALSE(m_sounds.PlaySound(nullptr));
    Frames(4);
    EXPECT_TRUE(m_sounds.PlaySound(clip));
    Frames(1);
    EXPECT_TRUE(m_sounds.PlaySound(clip));
    Frames(1);
    // Three are still sounding, begun at 0, 0.2 and 0.25 seconds, so a fourth is refused at 0.3.
    // Other has long ended and adds nothing to the level.
    EXPECT_FALSE(m_sounds.PlaySound(clip));
    EXPECT_NEAR(Level(), 0.3f, 0.01f);
    // 0.3 + 15 * 0.05 = 1.05 seconds, just past the first one's length of 1. That frees a place
    // for the next.
    Frames(15); // the first one ends
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    EXPECT_TRUE(m_sounds.PlaySound(clip));
    Frames(30);
    EXPECT_EQ(Level(), 0.0f);
}

TEST_F(SoundMngTest, AnEffectAtAPlaceIsAsLoudAsAnyOther) {
    const SoundMng::SourceRef source = m_sounds.PlaySound(Clip("Far", 0.2), engine::Vector3(0, 0, 50));
    EXPECT_EQ(source->Owner().Position().z, 50.0f);
    // A source that is heard everywhere doesn't grow quieter with distance, whatever its position.
    EXPECT_EQ(source->Space(), engine::SoundSpace::Everywhere);
}

TEST_F(SoundMngTest, AnOldIdStopsNothing) {
    const Ref<AudioClip> typing = Clip("Typing", 0.2, 0.1);
    const SoundMng::SourceRef source = m_sounds.PlaySound(typing, 1.0f, 1.0f, SoundMng::Repeat::Forever);
    // The id belongs to one playing, not to the source. It has to be kept by the caller, as the
    // source gets a new one when it is used again.
    const int oldID = m_sounds.GetUniqueID(source);
    Frames(10);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    m_sounds.StopSound(source, oldID);
    EXPECT_EQ(Level(), 0.0f);

    ASSERT_EQ(m_sounds.PlaySound(typing, 1.0f, 1.0f, SoundMng::Repeat::Forever), source) << "used again";
    // Neither the source nor the clip's name is enough to stop the new sound with the old id.
    m_sounds.StopSound(source, oldID);
    m_sounds.StopSound("Typing", oldID);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    m_sounds.StopSound("Typing", m_sounds.GetUniqueID(source));
    EXPECT_EQ(Level(), 0.0f);
}

TEST_F(SoundMngTest, TheEffectVolumeIsHeardAtOnce) {
    // The sound's own volume and the overall one are multiplied: 0.5 * 0.8 = 0.4, and half of it
    // is 0.2. The 0.8 must be kept apart, or going back to 1 would give 0.5.
    m_sounds.PlaySound(Clip("Wind", 0.5), 0.8f);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);
    m_sounds.SetEffectVolume(0.5f);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    m_sounds.SetEffectVolume(1.0f);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);
}

TEST_F(SoundMngTest, ASceneEndsItsEffectsButNotTheMusic) {
    // Each needs a clip of its own, as one clip begins just once a frame.
    for (int i = 0; i < 25; ++i) // more than were made in advance
        EXPECT_TRUE(m_sounds.PlaySound(Clip(std::to_string(i).c_str(), 0.01, 2.0)));
    m_sounds.PlayBGM(Clip("Music", 0.1), 0.0f);
    Frames(1);
    // 25 * 0.01 from the effects and 0.1 from the music.
    EXPECT_NEAR(Level(), 0.35f, 0.01f);
    m_sounds.Finalization(SoundMng::Music::GoesOn);
    EXPECT_NEAR(Level(), 0.1f, 0.01f);
    // Effects can be played after Finalization without another Initialization.
    EXPECT_TRUE(m_sounds.PlaySound(Clip("Next", 0.2)));
    EXPECT_NEAR(Level(), 0.3f, 0.01f);
    m_sounds.Finalization();
    EXPECT_EQ(Level(), 0.0f);

    m_sounds.PlayBGM(Clip("Last", 0.1), 0.0f);
    Frames(1);
    m_sounds.StopBGM(0.5f);
    // The fade began before this call, so it goes on: after 5 frames half of the 0.1 is left.
    m_sounds.Finalization();
    Frames(5);
    EXPECT_NEAR(Level(), 0.05f, 0.01f) << "what fades out isn't cut off";
    Frames(6);
    EXPECT_EQ(Level(), 0.0f);
}

TEST_F(SoundMngTest, MusicRepeatsFromItsLoopStartWithoutASeam) {
    constexpr int length = 48000;
    constexpr int loopStart = 12000;
    // The loudness grows along the piece, so a jump to the wrong place shows. A plain sine
    // wouldn't do: the loop of 36000 frames holds exactly 330 of its periods.
    const auto wave = [](int frame) { return engine::test::Sine(440.0, frame / 48000.0) * frame / length; };
    const auto music = AudioClip::Make(
        "Music", engine::SoundData::Read("Music", engine::test::MakeFile(engine::test::Wav, 48000, 1, length, wave)));
    const double start = engine::Sound::Clock();
    m_sounds.PlayBGM(music, 0.0f, SoundMng::Repeat::Forever, loopStart / 48000.0f);
    Frames(2);
    // Frames the clock has passed since the start, so that the comparison begins where the render
    // does.
    const int heard = static_cast<int>(std::lround((engine::Sound::Clock() - start) * 48000));
    const std::vector<float> mix = engine::Sound::GetMixer()->Render(3 * length);
    EXPECT_LT(engine::test::LargestError(mix,
                                         [&](int frame) {
                                             const int played = heard + frame;
                                             if (played < length) return wave(played);
                                             // Frame 48000 is heard as 12000, and so is frame
                                             // 84000. Three lengths of mix go over this seam three
                                             // times.
                                             return wave(loopStart + (played - length) % (length - loopStart));
                                         }),
              0.001);
}

TEST_F(SoundMngTest, NewMusicFadesInWhileTheOldFadesOut) {
    engine::Clock::SetTimeScale(0.0f); // a paused game has music too
    const Ref<AudioClip> lobby = Clip("Lobby", 0.4);
    m_sounds.PlayBGM(lobby, 0.5f);
    // A fade starts from silence, then gains 0.4 * 0.25 / 0.5 = 0.2 in five frames.
    EXPECT_EQ(Level(), 0.0f);
    Frames(5);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    m_sounds.SetBgmVolume(0.5f);
    // The music volume acts on top of the fade without disturbing it, so the fade later ends at
    // the full 0.4.
    EXPECT_NEAR(Level(), 0.1f, 0.01f);
    m_sounds.SetBgmVolume(1.0f);
    Frames(5);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);

    m_sounds.PlayBGM(lobby); // changes nothing
    Frames(1);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);
    m_sounds.PlayBGM(Clip("Battle", 0.2), 1.0f);
    Frames(5);
    // A quarter of the second has passed: the old piece is at 0.4 * 0.75, the new one at 0.2 *
    // 0.25.
    EXPECT_NEAR(Level(), 0.3f + 0.05f, 0.01f);
    Frames(16);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    // Pins the number of sources after a change of music, so sources left over from fades would be
    // noticed.
    EXPECT_EQ(m_sounds.rootHierarchy()->GetComponentsInChildren<engine::AudioSource>().size(), 21U);

    // No clip means fading out to silence.
    m_sounds.PlayBGM(nullptr);
    Frames(11);
    EXPECT_EQ(Level(), 0.0f);
    EXPECT_FALSE(m_sounds.IsPlayingBGM());
}

// The clip is taken by value, so the routine holds it while it waits; a reference might not
// outlive the caller.
engine::Routine PlayInNextFrame(Ref<AudioClip> clip) {
    co_await engine::NextFrame();
    SoundMng::Instance().PlayBGM(clip, 0.0f);
}

TEST_F(SoundMngTest, APieceThatFadesOutComesBackWhenItIsAskedFor) {
    const Ref<AudioClip> lobby = Clip("Lobby", 0.4);
    m_sounds.PlayBGM(lobby, 0.0f);
    Frames(2);
    m_sounds.StopBGM(1.0f);
    Frames(10);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    // The piece turns round at 0.2 instead of starting again from silence, and regains the other
    // half in 0.5 seconds, the rest of a one-second fade.
    m_sounds.PlayBGM(lobby, 1.0f);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    Frames(10);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);

    // Also in the frame in which it falls silent.
    m_sounds.StopBGM(0.0f);
    engine::AsyncStepExecutor::Start(PlayInNextFrame(lobby));
    Frames(4);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);

    const Ref<AudioClip> fanfare = Clip("Fanfare", 0.2, 0.3);
    m_sounds.PlayBGM(fanfare, 0.0f, SoundMng::Repeat::Once);
    // One second is well past the 0.3 of the fanfare, yet asking for it again doesn't replay it.
    Frames(20);
    m_sounds.PlayBGM(fanfare, 0.0f, SoundMng::Repeat::Once);
    Frames(2);
    EXPECT_EQ(Level(), 0.0f) << "what is to play once isn't heard at each return";
}

TEST_F(SoundMngTest, MusicForTheNextSceneWaitsUntilItIsThere) {
    const ExpectedErrors expected("ViewControllerGroup"), alsoExpected("scene");
    engine::Classes::RegisterListed();
    m_folder.Write("content/UIManager.prefab", "object UIManager { UI.Manager {} }");
    engine::Resources::SetFolders({m_folder.Path() + "/content"});
    game::UI::Manager::Instance();
    m_sounds.PlayBGM(Clip("Before", 0.1), 0.0f);
    Frames(2);
    // A loading screen alone doesn't hold music back or end it; a scene being loaded does.
    engine::GameObject::Make("Screen")->AddComponent<game::LoadingScreen>()->Show(); // no scene is loaded below it
    Frames(20);
    EXPECT_NEAR(Level(), 0.1f, 0.01f);

    game::UI::Manager::LoadSceneAsync("Lobby");
    // If nothing were loading, the loop below would check nothing.
    ASSERT_TRUE(game::UI::Manager::doSceneLoading());
    m_sounds.PlayBGM(Clip("Lobby", 0.4), 0.0f);
    Frames(1);
    // While the scene loads, the old music has ended and the new one waits. The limit of 100 keeps
    // a load that doesn't finish from hanging the test.
    for (int i = 0; i < 100 && game::UI::Manager::doSceneLoading(); ++i) {
        EXPECT_EQ(Level(), 0.0f);
        Frames(1);
    }
    Frames(2);
    EXPECT_NEAR(Level(), 0.4f, 0.01f);
}

} // namespace
