/*
 * Plays a small generated movie through a whole engine and checks which picture is shown, how it
 * keeps to its sound and how it ends. The movie has 60 frames at 30 a second, so two seconds.
 * Before each engine frame the tests wait until the thread pool is idle, so decoding doesn't fall
 * behind and frame numbers can be predicted. Sound is stepped and moves by the same frame times as
 * the picture.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/draw/device/Display.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/platform/ThreadPool.h"
#include "engine/sound/Sound.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "tests/engine/video/TestMovie.h"

#include <gtest/gtest.h>

#include <thread>

namespace engine {

class VideoPlayerTest : public testing::Test {
protected:
    VideoPlayerTest() {
        Sound::Join(m_engine, SoundOutput::Stepped);
        WriteTestMovie(m_path, 60);
        m_player->SetAudioSource(m_source);
        m_player->SetUrl("file://" + m_path);
        m_player->Ended().Add({m_player, [this](Ref<VideoPlayer>) { ++m_ends; }});
    }

    /// With all the time that the decoder wants.
    void Run(int frames, double seconds = 1.0 / 30) {
        for (int frame = 0; frame < frames; ++frame) {
            while (ThreadPool::IsBusy())
                std::this_thread::yield();
            m_engine.RunFrame(seconds);
        }
    }
    void Begin() {
        m_player->Play();
        // Frames of zero seconds let the player open the file and decode its first pictures before
        // any time passes.
        Run(3, 0);
    }

    // The order of these members matters: the path needs the folder, and the display and the
    // player come after the engine. They are destroyed in reverse, so the folder is removed last.
    TemporaryFolder m_folder;
    std::string m_path = m_folder.Path() + "/movie.mp4";
    Engine m_engine;
    Display m_display{m_engine, {.width = 96, .height = 48}};
    Ref<VideoPlayer> m_player = GameObject::Make("Player")->AddComponent<VideoPlayer>();
    Ref<AudioSource> m_source = m_player->Owner().AddComponent<AudioSource>();
    int m_ends = 0;
};

TEST_F(VideoPlayerTest, ShowsTheFrameThatIsDueUprightAndBetweenBars) {
    const Ref<Camera> camera = GameObject::Make("Camera")->AddComponent<Camera>();
    camera->SetClearColor({0, 1, 0, 1});
    m_player->SetTargetCamera(camera);
    // The movie must run on although the game's time stands still.
    Clock::SetTimeScale(0);
    Begin();
    EXPECT_EQ(m_player->FrameCount(), 60);
    Run(40);
    EXPECT_EQ(m_player->ShownFrame(), 40);

    const Picture seen = camera->TakePicture(96, 48);
    // Frame 40 has a red of 40 * 4 = 160. Rows count from the bottom, so row 40 lies in the red
    // upper half and row 8 in the blue lower one.
    EXPECT_NEAR(seen.At(48, 40).r, 160, 3);
    EXPECT_NEAR(seen.At(48, 8).b, 255, 4);
    // At full height the movie is 32 wide and covers columns 32 to 63; 30 and 66 lie in the bars,
    // which keep the camera's green.
    EXPECT_EQ(seen.At(30, 24).g, 255);
    EXPECT_EQ(seen.At(66, 24).g, 255);
}

TEST_F(VideoPlayerTest, FollowsItsSoundThroughStallsAndPauses) {
    Begin();
    Run(10);
    m_source->SetPosition(1.0); // as if the device had gone on while the game stalled
    Run(6);
    // The tolerance is a little more than one movie frame of 0.033 seconds.
    EXPECT_NEAR(m_player->Time(), m_source->Position(), 0.035);
    EXPECT_EQ(m_player->ShownFrame(), m_player->Frame());
    // The sound jumped to second 1.0, which is frame 30, and six more frames follow; the picture
    // must have skipped ahead with it.
    EXPECT_GE(m_player->Frame(), 34);

    m_player->Pause();
    const double paused = m_player->Time();
    Run(10);
    EXPECT_FALSE(m_source->IsPlaying());
    m_player->Play();
    // Playing again puts the sound back to the time at which the picture was paused.
    EXPECT_NEAR(m_source->Position(), paused, 0.001);
    // Switched off and on with no frame between, the sound must be playing again at once.
    m_player->Owner().SetActive(false);
    m_player->Owner().SetActive(true);
    EXPECT_TRUE(m_source->IsPlaying());

    Run(40);
    EXPECT_EQ(m_ends, 1);
    // At the end the frame stays at the count, one past the last picture's number.
    EXPECT_EQ(m_player->Frame(), 60);
    EXPECT_FALSE(m_player->IsPlaying());
}

TEST_F(VideoPlayerTest, LoopsAndJumpsBack) {
    m_player->SetLooping(true);
    Begin();
    Run(70);
    // Each pass through the movie reports its end, even when looping: 70 frames are one pass and
    // 10 more.
    EXPECT_EQ(m_ends, 1);
    EXPECT_NEAR(m_player->ShownFrame(), 10, 1);

    m_player->SetFrame(1);
    m_player->Pause();
    // The picture jumped to must still be decoded and shown while paused.
    Run(4);
    EXPECT_EQ(m_player->ShownFrame(), 1);
}

TEST_F(VideoPlayerTest, FailsOrEndsWithADamagedFile) {
    const std::string whole = ReadText(m_path);
    // Written over the fixture's movie before playing begins, so the address already set now leads
    // to the shortened file.
    m_folder.Write("movie.mp4", whole.substr(0, whole.size() * 2 / 3));
    Begin();
    Run(50);
    EXPECT_EQ(m_ends, 1) << "it ends where the file does";

    std::vector<std::string> files = {"", "#EXTM3U\nfile:///etc/hostname\n", whole.substr(0, 200)};
    // Spreads the damage over the movie, with a run of 48 bytes overwritten at a different place
    // in each copy.
    for (size_t place = 40; place < whole.size(); place += whole.size() / 23)
        files.push_back(std::string(whole).replace(place, 48, 48, '\xff'));
    for (const std::string& file : files) {
        m_ends = 0;
        m_player->SetUrl(m_folder.Write("damaged.mp4", file));
        Begin();
        // Three seconds, longer than the movie, so a file that still plays has reached its end.
        Run(15, 0.2);
        // Failing and ending once are both accepted; hanging or ending twice is not. The number
        // printed is the file's index in the list.
        EXPECT_TRUE(m_player->HasFailed() || m_ends == 1) << &file - files.data();
    }
}

} // namespace engine
