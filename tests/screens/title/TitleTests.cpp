// What the journeys through the title don't reach: other splashes, full devices, and comics that aren't there.

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "client/script/ObjectQuery.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/sound/SoundMng.h"
#include "engine/canvas/Label.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/Settings.h"
#include "engine/video/VideoPlayer.h"
#include "screens/title/CompanySplash.h"
#include "screens/title/PatchInWebToonUI.h"
#include "screens/title/TitleSequences.h"
#include "screens/webtoon/WebToonUI.h"
#include "screens/webtoon/WebtoonCommonImage.h"
#include "sdk/desktop/Desktop.h"
#include "tests/client/RunningClient.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/PushInfoToast.h"

namespace game {
namespace {

using engine::Ref;
using State = PatchInfo::DownloadAndLoadState;
// Products with it are computed in 32 bits, which holds for counts below 2048. The largest here is
// 5.
constexpr std::int32_t Mebibyte = 1024 * 1024;

// Runs a client with its sound and UI manager made and one frame run, but without opening the
// title. Replace and UseCatalogue prepare the templates and the bundles, so they are called before
// the view or sequence that uses them is started. After that the tests play through scripts, and
// look into the objects where a script can't.
class TitleTest : public RunningClient {
protected:
    TitleTest() {
        SoundMng::Instance().Initialization();
        UI::Manager::Instance();
        m_engine.RunFrame();
    }

    /// In the place of the sample's template of that path.
    void Replace(const std::string& path, const std::string& text) {
        // Whatever is made from this path later uses the new text, so call this before the view is
        // created.
        m_folder.Write("Content/" + path + ".prefab", text);
        ServeContent();
    }

    /// Bundles of 2 MiB each.
    static void UseCatalogue(std::initializer_list<std::pair<const char*, State>> bundles) {
        const auto catalogue = std::make_shared<AllPatchInfo>();
        for (const auto& [name, state] : bundles) {
            const auto bundle = catalogue->allPatchInfo.emplace_back(std::make_shared<PatchInfo>());
            bundle->fullName = bundle->name = name;
            // Both file records get the same size of 2 MiB and no hash.
            bundle->downloadFileInfo = bundle->fileInfo = {name, 2 * Mebibyte, ""};
        }
        // The states are set in a second pass, by name, after the catalogue has been initialized.
        // The download info is brought up to date after that, so that it is reckoned from these
        // states.
        catalogue->InitializeInPlayer("", "");
        for (const auto& [name, state] : bundles)
            catalogue->TryGetPatchInfoByName(name)->downloadAndLoadState = state;
        catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::Yes);
        // The catalogue is handed over when it is complete.
        AssetBundleManager::Instance()->SetAllPatchInfo(catalogue);
    }

    Ref<WebToonUI> OpenReader(WebToonUI::Options options) {
        Ref<WebToonUI> reader;
        // The routine writes to the local variable through its callback, so this function must not
        // return before the routine has ended.
        const engine::RoutineHandle opening = engine::AsyncStepExecutor::Start(
            WebToonUI::OpenMine(options, [&reader](const Ref<WebToonUI>& opened) { reader = opened; }));
        WaitUntil([&] { return !opening.IsRunning(); });
        return reader;
    }
};

// The splash

TEST_F(TitleTest, TheSplashShowsItsItemsInTurnAndWaitsForAPlayerWhoIsAway) {
    // Other is left out by its platform flag, and Lost is passed over because its movie doesn't
    // exist, so First is the first to be seen. It lasts for a second, but what follows it is held
    // back while the player is away.
    Replace("UI/Splash/CompanySplash", R"(object CompanySplash {
        CompanySplash { items = [@Other:CompanySplashItem, @Lost:CompanySplashItem, @First:CompanySplashItem, @Last:CompanySplashItem] }
        OnApplicationFocusChange { onChange = [@First:CompanySplashItemWithImage.OnApplicationFocusChange] }
        object Other { CompanySplashItemWithImage { showIfAndroid = false } }
        object Lost {
            VideoPlayer {}
            CompanySplashItemWithVideo { videoPlayer = @Lost:VideoPlayer, streamingPathOfVideo = "none.mp4", waitForEnd = 0 }
        }
        object First { CompanySplashItemWithImage { waitForEnd = 1, hideAfterDone = true } }
        object Last { CompanySplashItemWithImage {} }
    })");
    CreateUIView<CompanySplash>()->OpenAsFirst();
    Play("wait for First within 2s\nexpect no Other\nwait 0.2s");
    engine::Engine::SetFocus(false);
    Play("wait 5s\nexpect no Last");
    engine::Engine::SetFocus(true);
    // The five seconds away count towards First's time: Last comes within 0.2 s, though 0.8 s of
    // that time were left when the focus went. First is hidden because of hideAfterDone. Last is
    // still there after two more seconds, and the splash then closes within another.
    Play("wait for Last within 0.2s\nexpect no First\nwait 2s\nwait for CompanySplash within 0s\n"
         "wait gone CompanySplash within 1s");
}

TEST_F(TitleTest, TheSplashsMoviePausesWhileThePlayerIsAway) {
    Replace("UI/Splash/CompanySplash", R"(object CompanySplash {
        CompanySplash { items = [@Movie:CompanySplashItem] }
        OnApplicationFocusChange { onChange = [@Movie:CompanySplashItemWithVideo.OnApplicationFocusChange] }
        object Movie {
            VideoPlayer {}
            CompanySplashItemWithVideo {
                videoPlayer = @Movie:VideoPlayer, cover = @Cover, waitForEnd = 0
                streamingPathOfVideo = "../Assets/Resources/MovieFile/TagHelp.bytes"
            }
            object Cover {}
        }
    })");
    CreateUIView<CompanySplash>()->OpenAsFirst();
    // The cover hides the movie until it has a picture, so its going shows that the movie is
    // running.
    Play("wait for Cover\nwait gone Cover");
    const auto movie = ObjectQuery::Find("Movie").front()->GetComponent<engine::VideoPlayer>();
    engine::Engine::SetFocus(false);
    // The time is read after the focus has gone, and has to be the same a second later.
    const double pausedAt = movie->Time();
    Pass(1);
    EXPECT_EQ(movie->Time(), pausedAt);
    engine::Engine::SetFocus(true);
    // Goes to five frames before the end, so that the test needn't sit through the movie. The
    // splash closes when the movie has ended.
    movie->SetFrame(movie->FrameCount() - 5);
    Play("wait gone CompanySplash within 3s");
}

TEST_F(TitleTest, ACustomTitleTakesThePlaceOfWhatItHas) {
    const std::string logo = "Assets/Resources/Event/EventLogo.prefab";
    // The bundle holds a logo but no background animation. The title should thus take the logo
    // from the bundle and fall back to its default for the animation, although the config asks for
    // a custom title as a whole.
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/event", {{logo, "object EventLogo {}"}}));
    ServeBundles(m_folder.Path(), {{"event", "event", {logo}, {}}});
    CDNConfig config;
    config.useCustomTitle = true;
    // The config is replaced as a whole by a copy with the flag set.
    Config::Instance().SetCdnConfig(std::make_shared<const CDNConfig>(config));
    Replace("UI/Title/Title", R"(object Title {
        Title {
            pathOfCustomGameLogo = "Assets/Resources/Event/EventLogo.prefab", defaultGameLogo = "UI/Title/TitleLogo"
            pathOfCustomBackgroundAnimation = "Assets/Resources/Event/None.prefab"
            defaultBackgroundAnimation = "UI/Title/TitlePetals", parentOfGameLogo = @/, parentOfBackgroundAnimation = @/
        }
    })");
    CreateUIView<CompanySplash>()->OpenAsFirst(); // the title goes no further while it shows
    DeepLinkManager::MoveWithDeepLink("/Title?initializeAssetBundles=false");
    Play("wait for EventLogo within 1s\nwait for TitlePetals within 1s\nexpect no TitleLogo");
}

// The steps

TEST_F(TitleTest, APatchNeedsMoreRoomThanItTakes) {
    // Each bundle takes 2 MiB. Two that are missing need 4, for which exactly 4 free is too little
    // and 5 is enough, so download and unpacking aren't counted separately. A bundle that is
    // already unpacked needs nothing: with one such, 3 MiB are enough for the other. A downloaded
    // one still needs its room, so two of them don't fit into 3.
    const struct {
        State first, second;
        std::int64_t freeBytes;
        bool fits;
    } cases[] = {
        {State::NotDownloaded, State::NotDownloaded, 4 * Mebibyte, false},
        {State::NotDownloaded, State::NotDownloaded, 5 * Mebibyte, true},
        {State::NotDownloaded, State::Decompressed, 3 * Mebibyte, true},
        {State::Downloaded, State::Downloaded, 3 * Mebibyte, false}, // all is here, and has to be unpacked
        {State::Downloaded, State::Decompressed, 3 * Mebibyte, true},
        {State::Downloaded, State::Decompressed, 0, false},
    };
    for (const auto& [first, second, freeBytes, fits] : cases) {
        UseCatalogue({{"first", first}, {"second", second}});
        // The native method that reports the free space is replaced in each round. The number is
        // copied into the lambda, which is called after this statement.
        Desktop::Natives()
            .Class(NativeNames::Plugin("PluginCommon"))
            .Static("CalculateAvailableStorageSize", [bytes = freeBytes](const std::string&) { return bytes; });
        EXPECT_EQ(TitleSequence::CheckStorageSize(), fits) << freeBytes;
    }

    Config::Instance().buildConfig()->SetSetConfigurationsBy(SetConfigurationsBy::Customized);
    const auto sequence = TitleSequence::Start();
    Play("expect MessageBox_Build/Title $BUILT_IN_DATA_DL_FAIL_TITLE");
    // The sequence goes on waiting behind the message, so nothing that follows it can start.
    EXPECT_TRUE(sequence->keepWaiting());
}

TEST_F(TitleTest, WithoutRoomForAPatchThePlayerIsToldAndStartsAgain) {
    UseCatalogue({{"first", State::NotDownloaded}});
    Desktop::Natives()
        .Class(NativeNames::Plugin("PluginCommon"))
        .Static("CalculateAvailableStorageSize", [](const std::string&) { return std::int64_t{Mebibyte}; });
    Config::Instance().buildConfig()->SetSetConfigurationsBy(SetConfigurationsBy::Customized); // without a CDN
    const auto sequence = TitleSequence::Start();
    // The player hears of it before any comic is opened, as the patch can't be downloaded anyway.
    Play("expect MessageBox_Build/Message \"There is no room*\"\nexpect no WebToonUI");
    EXPECT_TRUE(sequence->keepWaiting());
    // The reference turns empty when the manager is destroyed. That is how the test sees that
    // going back from the message has begun a new start.
    const Ref<UI::Manager> manager = UI::Manager::Instance();
    Play("wait 1s\nback");
    WaitUntil([&] { return !manager; });
}

TEST_F(TitleTest, MoviesAreWrittenOnceForEachNewBundle) {
    const std::string asset = "Assets/Resources/MovieFile/Intro.bytes";
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/movies", {{asset, "frames"}}));
    ServeBundles(m_folder.Path(), {{"moviefile", "movies", {asset}, {}}});
    // This is a reference into the catalogue in use, so assigning to it below makes the bundle
    // look like a new one without serving it again.
    std::string& hash = AssetBundleManager::Instance()->allPatchInfo()->allPatchInfo.front()->fileInfo.hash;
    const std::string folder = VideoPlayerComponent::GetDirectory();

    hash = "one";
    EXPECT_TRUE(TitlePostSequence::UpdateMovies());
    // The asset Intro.bytes is written as intro.mp4, in lower case and with another extension.
    EXPECT_EQ(*engine::Files::Read(folder + "/intro.mp4"), "frames");
    // A file that belongs to no bundle shows whether the folder has been touched. With the same
    // hash the update returns false and leaves the file alone; with a new hash it writes the
    // movies again and the file is gone.
    ASSERT_TRUE(engine::Files::Write(folder + "/old.mp4", "old"));
    EXPECT_FALSE(TitlePostSequence::UpdateMovies());
    EXPECT_TRUE(engine::Files::Exists(folder + "/old.mp4"));
    hash = "two";
    EXPECT_TRUE(TitlePostSequence::UpdateMovies());
    EXPECT_FALSE(engine::Files::Exists(folder + "/old.mp4"));
}

TEST_F(TitleTest, TwoConsentsMakeOneToastWithTheNewerText) {
    PushInfoToast::Show(true, PushInfoToast::PrefabType::Build);
    PushInfoToast::Show(false, PushInfoToast::PrefabType::Build);
    // The second call changes the toast that is already there, so there is no second one and the
    // text is that of the later consent.
    Play("wait 2s\nexpect PushInfoToast_Build \"2*.*.*: Notifications are off.\" within 0s\n"
         "expect no PushInfoToast_Build#2");
    // The toast from above is still up and takes this text, though another type is asked for,
    // which is why it is still found under its former name. Its time starts anew: it is there
    // after two seconds more and gone after three.
    PushInfoToast::Show(true, PushInfoToast::PrefabType::Bundle);
    Play("wait 2s\nexpect PushInfoToast_Build PUSH_INFO_1 within 0s\nwait 1s");
    EXPECT_FALSE(UI::Manager::GetPlaying<PushInfoToast>());
}

TEST_F(TitleTest, AStartThatHasToWaitForThePlayerHurriesNoMore) {
    const int usual = engine::Engine::TargetFrameRate();
    DeepLinkManager::MoveWithDeepLink("/Title");
    // The start changes the frame rate while it is busy. Without this wait the check at the end
    // could pass before anything had been changed.
    WaitUntil([&] { return engine::Engine::TargetFrameRate() != usual; });
    // The message waits for the player, who gives no answer here, so the usual rate has to come
    // back while it is still open.
    Play("wait for MessageBox_Build within 60s\nwait 3s");
    EXPECT_EQ(engine::Engine::TargetFrameRate(), usual);
}

// The patch view

TEST_F(TitleTest, ThePatchViewOfASceneKeepsItsLinkAndOnlyWaits) {
    // The bundle is on its way already, so there is no download left to ask about.
    UseCatalogue({{"first", State::Downloading}});
    // The link travels inside another link, and its own ?, & and = must not be taken for parts of
    // the outer one. It has to be decoded just once as well, or %3F would come back as a question
    // mark.
    const std::string link = "/LobbyUI/ShopUI?tab=2&note=100%3F";
    const std::vector<std::string> groups = {"All", "Other"};
    DeepLinkManager::MoveWithDeepLink(PatchInWebToonUI::GetDeepLink("LobbyScene", link, groups, false));
    const auto view = UI::Manager::GetPlaying<PatchInWebToonUI>();
    ASSERT_TRUE(view);
    EXPECT_EQ(view->nextScene(), "LobbyScene");
    EXPECT_EQ(view->nextDeepLink(), link);
    EXPECT_EQ(view->assetBundleGroups(), groups);

    for (int page = 0; page < 5; ++page)
        Play("touch WebToonUI/Next");
    // The pages have been turned without the question about a download coming up.
    Play("wait 1s\nexpect no MessageBox_Build");
    // While it is still open, where the system may end the client.
    EXPECT_EQ(engine::Settings::GetInt(PatchInWebToonUI::chapterPrefsKey), 1);
    EXPECT_EQ(engine::Settings::GetInt(PatchInWebToonUI::pagePrefsName), 1);
    view->Close();
    Play("wait gone WebToonUI");
}

TEST_F(TitleTest, WithoutAChapterToReadTheDownloadIsOfferedAtOnceAndUntilItIsTaken) {
    // The one name in the list belongs to no chapter, so the reader has nothing to show. All its
    // parts are the same object, as the reader isn't expected to appear.
    Replace("UI/WebToon/WebToonUI", R"(object WebToonUI {
        WebToonUI {
            m_InteractiveWebtoonNames = ["Unknown"], m_parent = @Part, m_nextButton = @Part, m_closeButton = @Part
            m_downloadButtonToggle = @Part, m_skipButtonToggle = @Part
        }
        object Part {}
    })");
    UseCatalogue({{"first", State::NotDownloaded}});
    const auto patch = PatchInWebToonUI::OpenAndWaitAsyncOperation::Start("Title", {"All"}, true);
    Play("expect MessageBox_Build/Message \"Another 2.00 MB*\"\nexpect no WebToonUI");
    // Refusing doesn't end the matter: the same question is back within a second. The 2.00 MB are
    // the size of the one missing bundle.
    Play("touch MessageBox_Build/Negative\nwait 1s\nexpect MessageBox_Build/Message \"Another 2.00 MB*\"");
}

TEST_F(TitleTest, WhoHasHadAPatchIsAskedAboutTheNextOneAtOnce) {
    UseCatalogue({{"first", State::NotDownloaded}});
    const std::shared_ptr<AllPatchInfo> catalogue = AssetBundleManager::Instance()->allPatchInfo();
    // Recording the date of a catalogue marks the player as one who has had a patch before. The
    // question then comes while the first page is shown, without a page being turned.
    catalogue->dateTime = "yesterday";
    catalogue->UpdateLastDateTime();
    const auto patch = PatchInWebToonUI::OpenAndWaitAsyncOperation::Start("Title", {"All"}, true);
    Play("wait for WebToon_Chapter01/Page1\nwait for MessageBox_Build");
}

// The reader

TEST_F(TitleTest, AChapterThatIsReadAloneClosesTheReader) {
    // Chapters and pages count from 0 here and from 1 in the names, so chapter 1 and page 2 open
    // WebToon_Chapter02/Page3. One touch of Next there closes the reader instead of going on to
    // another chapter.
    const Ref<WebToonUI> reader = OpenReader({.targetChapter = 1, .targetpage = 2});
    bool wasShownAtClose = false;
    // Records whether the reader is still shown when OnClose is called, since it is gone by the
    // time the test can ask.
    reader->OnClose = [&] { wasShownAtClose = reader->IsShown(); };
    Play("wait for WebToon_Chapter02/Page3\ntouch WebToonUI/Next\nwait gone WebToonUI within 1s");
    EXPECT_TRUE(wasShownAtClose);

    // There is no chapter 7, so the reader starts at the beginning, and the page that was asked
    // for is dropped too.
    OpenReader({.targetChapter = 7, .targetpage = 2});
    Play("wait for WebToon_Chapter01/Page1 within 1s");
}

TEST_F(TitleTest, JapaneseComicsRunDownwardsAndFromRightToLeft) {
    // In Japanese each character is followed by a tab and a line break, so that the text runs
    // downwards, while !? stays together as one step of the column. The English text is left as it
    // is.
    const struct {
        const char *language, *text;
        bool isTurned;
    } cases[] = {{"Japanese", "今\t\n日\t\n!?\t\n", true}, {"English", "TODAY?!", false}};
    for (const auto& [language, text, isTurned] : cases) {
        LocalizationManager::Instance().ChangeLanguage(language);
        // The strings are set up again after the language has changed and before the reader opens,
        // so that its balloons get the texts of that language.
        StringMng::Instance().Initialization();
        const Ref<WebToonUI> reader = OpenReader({.targetpage = 1});
        Play("wait for Page2/Lower/Balloon1");
        const Ref<engine::GameObject> balloon = ObjectQuery::Find("Page2/Lower/Balloon1").front();
        const Ref<engine::GameObject> words = balloon->FindByName("Text");
        EXPECT_EQ(words->GetComponent<engine::Label>()->Text(), text);
        // A turned balloon is mirrored by a negative scale. Its words are mirrored once more
        // within it, so their scale in the world stays positive and they can be read.
        EXPECT_EQ(balloon->WorldScale().x < 0, isTurned);
        EXPECT_GT(words->WorldScale().x, 0);
        // Removes this reader so that the next round doesn't find its balloon.
        reader->Destroy();
    }
}

TEST_F(TitleTest, ABundleOfTheWebtoonCountsWhenAllItsFilesAreUnpacked) {
    UseCatalogue({{"webtoon_common", State::Loaded},
                  {"webtoon_chapter02", State::Decompressed},
                  {"webtoon_chapter02_sound", State::Downloaded}});
    // The name is found whatever its capitals, and a loaded bundle counts as unpacked.
    EXPECT_TRUE(WebToonUI::IsDecompressedBundle("WebToon_Common"));
    // The chapter itself is unpacked, but its sound bundle is merely downloaded, and that holds
    // back the whole.
    EXPECT_FALSE(WebToonUI::IsDecompressedBundle("webtoon_chapter02"));
    // The catalogue has no bundle for this chapter, so there is nothing left to unpack.
    EXPECT_TRUE(WebToonUI::IsDecompressedBundle("webtoon_chapter03"));
    EXPECT_FALSE(WebToonUI::IsDecompressedBundle(""));
}

TEST_F(TitleTest, APictureOfAComicKeepsOnePathForEachLanguage) {
    const auto object = engine::GameObject::Make("Picture");
    object->SetActive(false);
    const Ref<WebtoonCommonImage> picture = object->AddComponent<WebtoonCommonImage>();
    // The second Default replaces a with c and keeps its place at the front, so there are two
    // entries and not three.
    for (const auto& [key, path] : {std::pair("Default", "a"), {"Korean", "b"}, {"Default", "c"}})
        EXPECT_EQ(picture->Add(key, path), path);
    picture->Set("Korean", "d");
    // Set changes entries but adds none: French isn't among the keys, and index 2 is past the end
    // of the two entries, so both calls leave the picture as it was.
    picture->Set("French", "e");
    picture->Set(2, "e");
    std::string kept;
    // Runs from one before the first entry to one past the last. Both of these give no key and no
    // path, which shows as -=- at either end of the text.
    for (std::int32_t index = -1; index <= picture->Count(); ++index)
        kept += picture->GetKey(index).value_or("-") + "=" + (*picture)[index].value_or("-") + " ";
    EXPECT_EQ(kept, "-=- Default=c Korean=d -=- ");
}

TEST_F(TitleTest, APictureOfAComicFollowsTheLanguage) {
    // The first case is the one that gets its own picture: it is localized and has an entry for
    // the language in use. Without the flag, or with an entry for Korean alone, the picture falls
    // back to Default, which is the coin.
    const struct {
        const char *isLocalized, *language, *path, *shown;
    } cases[] = {{"true", "English", "Assets/Resources/UI/Kit/Gem.png", "Gem"},
                 {"false", "English", "Assets/Resources/UI/Kit/Gem.png", "Coin"},
                 {"true", "Korean", "Assets/Resources/UI/Kit/Gem.png", "Coin"},
                 {"true", "English", "", "Coin"}};
    int number = 0;
    for (const auto& [isLocalized, language, path, shown] : cases) {
        // A new name in each round keeps a round from loading the prefab of the one before.
        const std::string name = "Picture" + std::to_string(++number);
        // The braces of the template are doubled because Format reads single ones as places for
        // its arguments.
        Replace(name, engine::Format(R"(object Picture {{
            Image {{}}
            LoadSpriteInSpriteAtlasImage {{}}
            WebtoonCommonImage {{
                isLocalized = {0}, localizedNameList = ["Default", "{1}"]
                localizedPathList = ["Assets/Resources/UI/Kit/Coin.png", "{2}"]
            }}
        }})",
                                     isLocalized, language, path));
        const auto picture = engine::Instantiate(engine::Resources::Load<engine::GameObject>(name));
        EXPECT_EQ(picture->GetComponent<engine::Image>()->GetSprite()->Name(), shown) << name;
    }
}

} // namespace
} // namespace game
