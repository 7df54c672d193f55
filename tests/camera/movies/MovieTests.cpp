#include "assets/loader/ResMng.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "camera/movies/MovieCaptionUI.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "camera/rig/GCamera.h"
#include "core/sound/SoundMng.h"
#include "engine/base/Files.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioClip.h"
#include "tests/client/RunningClient.h"
#include "tests/engine/video/TestMovie.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/Fade.h"

namespace game {

TEST(SmiParserTest, ReadsTheCaptionsOfOneLanguage) {
    const engine::Engine engine;
    const std::string head = "<SAMI>\r\n<SYNC Start=1><P Class=ENCC>head\r<BODY>\n";
    const std::string line = "<SYNC Start=5><P Class=ENCC>";
    const struct {
        std::string file;
        std::vector<std::string> captions;
        const char* language = "English";
    } cases[] = {
        {"\xEF\xBB\xBF" + head + line + "a\n<SYNC Start=5><P Class=KRCC>k\n" + line + "x&nbsp;", {"a\n", ""}},
        {head + line + "a<br>\nb\nc\n</BODY>\n" + line + "late", {"a\r\n\nb\n"}},
        {head + line + "\ntext\n" + line + "a<br>\n" + line + "b<br>", {"text\n", "a\r\n\n", "b\r\n\n"}},
        {head + "<SYNC Start=x><P Class=ENCC>a\n<SYNC Start=5><P Class=ENCC\n" + line + "b", {"b\n"}},
        {head + "<SYNC Start=900><P Class=ENCC>a\n" + line + "waits", {}},
        {"<SAMI> \n<BODY>\n" + line + "a", {}},
        {head + "<SYNC Start=5><P Class=CNCC>c", {"c\n"}, "Chinese"},
        {head + "<SYNC Start=5><P Class=CNCC>c", {"c\n"}, "ChineseSimplified"},
        {head + "<SYNC Start=5><P Class=>a", {}, "French"},
    };
    for (const auto& [file, captions, language] : cases) {
        SmiParser parser;
        parser.LoadSmi(engine::TextAsset::Make("Captions", file), language);
        EXPECT_FALSE(parser.GetCurrentString(4));
        std::vector<std::string> read;
        while (const auto caption = parser.GetCurrentString(5))
            read.push_back(*caption);
        EXPECT_EQ(read, captions) << file;
    }
}

class MovieTest : public RunningClient {
protected:
    MovieTest() {
        m_folder.Write("Content/UI/Captions.prefab", R"(object MovieCaptionUI {
            MovieCaptionUI { captionBase = @Text:LocalizeText, touchButton = @Skip, skipButton = @Skip }
            copy "UI/Parts/LocalizeText" Text {}
            copy "UI/Parts/Button" Skip {}
        })");
        m_folder.Write("Content/UI/Cover.prefab", "object Cover { ViewControllerInMain { transparent = true } }");
        m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable {
            m_Views = [
                { m_ItemName = "MovieCaptionUI", m_ResourcePath = "UI/Captions", m_IsBuiltIn = true }
                { m_ItemName = "MessageBox", m_ResourcePath = "UI/MessageBox", m_IsBuiltIn = true }
                { m_ItemName = "Cover", m_ResourcePath = "UI/Cover", m_IsBuiltIn = true }
            ]
        })");
        ServeContent();
        UI::Manager::Instance();
        m_camera->AddComponent<engine::Camera>();
        m_camera->AddComponent<GCamera>();
        m_sounds.Initialization();
        m_sounds.SetBgmVolume(0.6f);
        m_sounds.PlayBGM(engine::Resources::Load<engine::AudioClip>("Sound/MenuTheme"));
        EXPECT_TRUE(engine::Files::MakeFolders(VideoPlayerComponent::GetDirectory()));
        WriteTestMovie(VideoPlayerComponent::GetDirectory() + "/short.mp4", 30);
        Pass(0.1);
    }

    void Start(const char* name) { engine::AsyncStepExecutor::Start(m_movies.Play(name, "No/Such/Captions", {})); }

    void ExpectAllGivenBack() {
        Pass(0.7);
        EXPECT_FALSE(m_movies.IsPlaying());
        EXPECT_EQ(m_sounds.bgmVolume(), 0.6f);
        EXPECT_TRUE(m_camera->IsActiveSelf());
        EXPECT_TRUE(UI::Manager::IsEnableTouch());
        EXPECT_FALSE(UI::Manager::GetPlaying<MovieCaptionUI>());
        EXPECT_FALSE(UI::Manager::loadingManager()->fade()->Owner().IsActiveSelf());
    }

    MoviePlayerMng& m_movies = MoviePlayerMng::Instance();
    SoundMng& m_sounds = SoundMng::Instance();
    engine::Ref<engine::GameObject> m_camera = engine::GameObject::Make("Camera");
};

TEST_F(MovieTest, HasTheScreenAndTheMusicUntilItEnds) {
    Start("Movie/../Short.MP4");
    EXPECT_TRUE(m_movies.IsPlaying());
    engine::Engine::SetFocus(false); // while it is being prepared
    Pass(3);
    EXPECT_TRUE(m_movies.IsPlaying());
    EXPECT_FALSE(m_camera->IsActiveSelf());
    EXPECT_EQ(m_sounds.bgmVolume(), 0.0f);
    engine::Engine::SetFocus(true);
    Pass(0.2);

    engine::Engine::SetFocus(false);
    Pass(3);
    EXPECT_TRUE(m_movies.IsPlaying());
    engine::Engine::SetFocus(true);
    WaitUntil([&] { return !m_movies.IsPlaying(); });

    Start("Short.mp4"); // in the same frame, as a script's next action does
    Pass(0.8);
    EXPECT_TRUE(m_movies.IsPlaying());
    Pass(1);
    ExpectAllGivenBack();
}

TEST_F(MovieTest, GivesAllBackAfterAStopAtAnyFrame) {
    for (const auto when : {MoviePlayerMng::When::Immediate, MoviePlayerMng::When::AfterFade})
        for (int frames = 0; frames < 12; ++frames) {
            SCOPED_TRACE(frames);
            Start("Short.mp4");
            Pass(frames / 60.0);
            engine::Engine::SetFocus(true);
            m_movies.Stop(when);
            Pass(1.1);
            ExpectAllGivenBack();
        }
}

TEST_F(MovieTest, EndsWhenAnotherViewIsLaidOverIt) {
    Start("Short.mp4");
    WaitUntil([&] { return !m_camera->IsActiveSelf(); });
    CreateUIView<ViewController>("Cover")->Open();
    Pass(1.1);
    ExpectAllGivenBack();
}

TEST_F(MovieTest, EndsWithoutAMovieAlsoWhileTimeStandsStill) {
    ASSERT_TRUE(engine::Files::Write(VideoPlayerComponent::GetMoviePath("Damaged.mp4"), "no movie"));
    for (const char* name : {"Missing.mp4", "Damaged.mp4", ""}) {
        SCOPED_TRACE(name);
        engine::Clock::SetTimeScale(0);
        Start(name);
        WaitUntil([&] { return !m_movies.IsPlaying(); });
        ExpectAllGivenBack();
    }
}

TEST_F(MovieTest, PutsOffTheUnpackingOfDownloadsOnlyWhileItPlays) {
    DownloadAndDecompressAssetBundlesAsyncOperation::Start({}, WhenFailed::Restart);
    Start("Short.mp4");
    WaitUntil([] { return ResMng::Instance().PostponementDecompressing(); });
    WaitUntil([&] { return !m_movies.IsPlaying(); });
    ExpectAllGivenBack();
    EXPECT_FALSE(ResMng::Instance().PostponementDecompressing());
}

TEST_F(MovieTest, WaitsBehindTheQuestionWhetherToSkip) {
    const auto hasBegun = [&] { return !m_camera->IsActiveSelf(); };
    Start("Short.mp4");
    WaitUntil(hasBegun);
    UI::Manager::GetPlaying<MovieCaptionUI>()->OnClickSkip();
    Play("wait for MessageBox \n wait 2s");
    EXPECT_TRUE(m_movies.IsPlaying());

    // The focus lets it go on to its end. A late answer leaves the next movie alone.
    engine::Engine::SetFocus(false);
    engine::Engine::SetFocus(true);
    WaitUntil([] { return !UI::Manager::GetPlaying<MovieCaptionUI>(); });
    Start("Short.mp4");
    WaitUntil(hasBegun);
    m_movies.Pause();
    Play("touch MessageBox/Positive \n wait gone MessageBox");
    EXPECT_TRUE(m_movies.IsPlaying());

    UI::Manager::GetPlaying<MovieCaptionUI>()->OnClickSkip();
    Play("touch MessageBox/Negative \n wait gone MessageBox");
    WaitUntil([] { return !UI::Manager::GetPlaying<MovieCaptionUI>(); });

    Start("Short.mp4");
    WaitUntil(hasBegun);
    UI::Manager::GetPlaying<MovieCaptionUI>()->OnClickSkip();
    Play("touch MessageBox/Positive");
    ExpectAllGivenBack();
}

} // namespace game
