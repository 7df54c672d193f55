/*
 * Tests the components that start sounds and music when an object is switched on or off, clicked,
 * or shown as a view. Prefabs are written as text into a temporary folder and instantiated, and
 * the result is read from the level of the mix: 0.2 is Door, 0.1 is Day and 0.4 is Castle. A frame
 * lasts 0.05 seconds unless told otherwise, so 40 frames outlast the two seconds of a clip. The
 * last test runs a whole client instead, as its music depends on a message box that is really
 * open.
 */
#include "assets/pools/ObjectPoolMng.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/content/Resources.h"
#include "engine/objects/Instantiate.h"
#include "state/Holder.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "tables/GTableMng.h"
#include "tests/ExpectedErrors.h"
#include "tests/assets/ServeBundle.h"
#include "tests/client/RunningClient.h"
#include "tests/core/sound/SoundFixture.h"
#include "ui/components/lifecycle/MusicComponents.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

using engine::GameObject;
using engine::Ref;

namespace {

/// Each clip has a level of its own, so that the mix tells which one plays.
class SoundComponentsTest : public SoundFixture {
protected:
    SoundComponentsTest() {
        engine::RegisterSoundAssets();
        AddSound("Sounds/Door.wav", 0.2);
        AddSound("Sounds/Day.wav", 0.1);
        AddSound("Assets/Resources/Sounds/Castle.wav", 0.4);
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
    }

    void AddSound(const std::string& path, double level) {
        // One channel at 48000 frames a second, two seconds long, with the same value throughout.
        m_folder.Write("content/" + path,
                       engine::test::MakeFile(engine::test::Wav, 48000, 1, 48000 * 2, [level](int) { return level; }));
    }

    /// What isn't built in comes from a bundle of the catalogue.
    void ServeBundle() {
        const std::string list = m_folder.Write("bundles.txt", "sounds [ \"Assets/Resources/Sounds/**\" ]");
        const auto packed = engine::PackBundles(list, m_folder.Path() + "/content/Assets", m_folder.Path());
        ASSERT_TRUE(packed);
        game::ServeBundle(m_folder.Path(), packed->front(), "Assets/Resources/Sounds");
    }

    Ref<GameObject> Make(const std::string& components) {
        m_folder.Write("content/Thing.prefab", "object Thing { " + components + " }");
        // The folders are set again after the prefab is written, and each call overwrites the same
        // Thing.prefab, so an object has to be instantiated before the next call.
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
        const auto thing = engine::Instantiate(engine::Resources::Load<GameObject>("Thing"));
        EXPECT_TRUE(thing);
        return thing;
    }
};

/// Fills a pool of its own as it is made, as whoever throws things does.
class Quiver : public engine::Component {
    ENGINE_CLASS(Quiver, engine::Component)

protected:
    // If this runs while the pool is copying an object with a Quiver, one Allocation starts inside
    // another. Whatever the outer one keeps to silence its copies has to outlast the inner one.
    void OnCreate() override { game::ObjectPoolMng::Instance().Allocation(GameObject::Make("Arrow"), ++s_arrows); }

private:
    // Shared by all Quivers, so each asks for one arrow more than the one before.
    static inline int s_arrows = 0;
};
CLASS_TABLE(Quiver)

TEST_F(SoundComponentsTest, AThingInTheGameSoundsOnceWheneverItIsSwitchedOn) {
    Frames(1);
    const auto door = Make(R"(PlaySoundInActive { objectType = IngameObject audioClip = "Sounds/Door" })");
    Frames(2);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    Frames(40);
    EXPECT_EQ(Level(), 0.0f);
    // Switching on again sounds at once, with no frame in between; the first clip has run out by
    // then, so the level isn't doubled.
    door->SetActive(false);
    door->SetActive(true);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);

    // Lets the last sound end, or the check for silence below would hear it.
    Frames(40);
    door->AddComponent<Quiver>();
    game::ObjectPoolMng::Instance().Allocation(door, 2);
    EXPECT_EQ(Level(), 0.0f) << "those that a pool has ready";
    // Taking a copy out of the pool counts as switching it on, so this is where the sound belongs.
    game::ObjectPoolMng::Instance().Instantiate("Thing");
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    game::ObjectPoolMng::Instance().Finalization();
}

TEST_F(SoundComponentsTest, APartOfTheInterfaceSoundsOnceItIsInIt) {
    const ExpectedErrors expected("ViewControllerGroup");
    engine::Classes::RegisterListed();
    // Written before Make, which sets the folders anew, so that the manager's prefab is there when
    // Instance() is called.
    m_folder.Write("content/UIManager.prefab", "object UIManager { UI.Manager {} }");
    // No objectType is given, unlike in the test above; such a sound waits until the object is
    // below the interface.
    const auto part = Make(R"(PlaySoundInActive { audioClip = "Sounds/Door" })");
    part->SetParent(&game::UI::Manager::Instance()->Owner());
    EXPECT_EQ(Level(), 0.0f);
    Frames(2);
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
    Make(R"(PlaySoundInActive { audioClip = "Sounds/Door" })");
    Frames(2);
    // A second Door would add up to 0.4.
    EXPECT_NEAR(Level(), 0.2f, 0.01f) << "a spare one outside is silent";
}

TEST_F(SoundComponentsTest, AThingThatWasThereSoundsWhenItGoes) {
    const auto door = Make(R"(PlaySoundInDeactive { audioClip = "Sounds/Door" volume = (0.5, 0.5) })");
    // Going away in the same frame in which it came makes no sound; after one frame it does, at
    // 0.2 * 0.5 = 0.1.
    door->SetActive(false);
    EXPECT_EQ(Level(), 0.0f) << "not for a frame";
    door->SetActive(true);
    Frames(1);
    door->SetActive(false);
    EXPECT_NEAR(Level(), 0.1f, 0.01f);
}

TEST_F(SoundComponentsTest, AButtonSoundsWhenItIsClickedUnlessItIsOff) {
    const auto button = Make(R"(Button {} ClickSoundByActive { deactiveSound = "Sounds/Door" })");
    Frames(1);
    const Ref<engine::Button> control = button->GetComponent<engine::Button>();
    control->SetInteractable(false);
    // A click on a button that isn't interactable must not reach the sound.
    control->Click();
    EXPECT_EQ(Level(), 0.0f);
    control->SetInteractable(true);
    control->Click();
    EXPECT_NEAR(Level(), 0.2f, 0.01f);
}

TEST_F(SoundComponentsTest, AViewWithoutMusicHasSilence) {
    Make(R"(PlayBGMInView { audioClip = "Sounds/Day" })")->GetComponent<game::PlayBGMInView>()->Call(true);
    Frames(11);
    EXPECT_NEAR(Level(), 0.1f, 0.01f);
    // Without a clip, the view fades out what plays: after 5 frames, or 0.25 seconds, half of the
    // 0.1 is left, and after 11 nothing. GetComponent finds the derived component by its base
    // class.
    Make("PlayBGMInViewDayAndNight {}")->GetComponent<game::PlayBGMInView>()->Call(true);
    Frames(5);
    EXPECT_NEAR(Level(), 0.05f, 0.01f);
    Frames(6);
    EXPECT_EQ(Level(), 0.0f);
}

TEST_F(SoundComponentsTest, MusicComesWithItsThingAndEndsWithItsView) {
    // PlayBGM needs no Call, it begins with its object. StopBGMInView is silent after a single
    // frame, so it doesn't use the half-second fade of the test above.
    Make(R"(PlayBGM { audioClip = "Sounds/Day" })");
    Frames(12);
    EXPECT_NEAR(Level(), 0.1f, 0.01f);
    Make("StopBGMInView {}")->GetComponent<game::StopBGMInView>()->Call(true);
    Frames(1);
    EXPECT_EQ(Level(), 0.0f);
}

TEST_F(SoundComponentsTest, AWholeSetOfDecorationsHasItsMusic) {
    engine::Classes::RegisterListed();
    const auto addTable = [this](const std::string& name, const std::string& text) {
        m_folder.Write("content/Table/" + name + ".csv", text);
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
        // inverseSearchField lets rows be found by their group as well as by key, which is how the
        // members of a set are gathered.
        EXPECT_TRUE(game::GTableMng::Instance().LoadAndAddTable(
            {.path = "Table/" + name, .name = name, .inverseSearchField = "decoGroupID", .isBuiltIn = true}));
    };
    // Wall 7 and floor 8 are of group 3, floor 9 is of group 4. Group 3 has the Castle music, and
    // the configuration asks for 2 pieces of a set.
    addTable("LobbyDecoTable",
             "Key,decoType,prefabName,unlockType,unlockValue1,unlockValue2,visibleCheck,decoGroupID\n"
             "int,int,string,int,int,int,int,int\n7,1,Wall,1,0,0,0,3\n8,2,Floor,1,0,0,0,3\n9,2,Floor,1,0,0,0,4\n");
    addTable("BgmDecoTable", "Key,decoGroupID,bgmTitle,musicRsc\nint,int,string,string\n"
                             "1,3,Castle,Assets/Resources/Sounds/Castle.wav\n");
    addTable("GameConfig", "Key,valueInt,valueFloat,valueString\nstring,int,float,string\nDECO_BGM_SET_QTY,2,0,\n");
    ServeBundle();

    const auto view = Make(R"(PlayBGMInViewLobbySetEffect { audioClip = "Sounds/Day" })");
    game::TFMng::Instance().CreateTF<game::UserInfoTF>(true);
    game::UserInfoTF& user = game::Holder<game::UserInfoTF>();
    const auto levelWith = [&](const char* decorations) {
        // The decorations are set before Call, which chooses the music by them.
        user.SetLobbyCustomize(0, decorations);
        view->GetComponent<game::PlayBGMInView>()->Call(true);
        int framesLeft = 100; // by the clock: the music is loaded beside them
        RunUntil([&] { return --framesLeft == 0; });
        return Level();
    };
    EXPECT_EQ(levelWith(R"({"floor": 8})"), 0.0f) << "nothing is known of the walls yet";
    // Groups 3 and 4 make no whole set, so the view's own Day plays. With 7 and 8 both of group 3
    // the count of 2 is reached and Castle replaces it.
    EXPECT_NEAR(levelWith(R"({"wall": 7, "floor": 9})"), 0.1f, 0.01f);
    EXPECT_NEAR(levelWith(R"({"wall": 7, "floor": 8})"), 0.4f, 0.01f);
}

using ViewMusicTest = game::RunningClient;

TEST_F(ViewMusicTest, MayWaitUntilOtherViewsHaveGone) {
    m_folder.Write("Content/Thing.prefab", R"(object Thing { PlayBGMInViewAfterCloseOtherView {
        audioClip = "Sound/MenuTheme", otherViewSceneObjects = ["UI/MessageBox_Build"] } })");
    ServeContent();
    game::UI::Manager::Instance();
    // The box has to be open before the view is called, since it is what holds the music back.
    game::MessageBox::ShowBuiltIn("Title", "Message", "BUILT_IN_CONTENT_BTN_OK", {});
    Pass(1.0);
    const auto thing = engine::Instantiate(engine::Resources::Load<GameObject>("Thing"));
    thing->GetComponent<game::PlayBGMInView>()->Call(true);
    Pass(1.0);
    EXPECT_FALSE(game::SoundMng::Instance().IsPlayingBGM());
    // Closes the box by its button and waits until it has gone; the music then starts without
    // another Call.
    Play("touch MessageBox_Build/Positive\nwait gone MessageBox_Build");
    Pass(1.0);
    EXPECT_TRUE(game::SoundMng::Instance().IsPlayingBGM());
}

} // namespace
