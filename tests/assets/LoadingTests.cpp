/*
 * Checks how assets come out of bundles, at once through SundriesFunc::LoadAsset or over frames
 * through LoadAssetAsyncOperation, and how they are let go again. The fixture writes small
 * prefabs, packs them into three bundles and serves these. The screen Shop copies a frame from
 * another bundle, so loading it has to bring in both. Both ways of loading work on the state that
 * each bundle keeps in its PatchInfo, and Flush takes a loaded bundle back to Decompressed. The
 * later tests follow pools, template loaders and views that are fed from the same content.
 */
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/AssetLoads.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "assets/loader/TemplateLoader.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actors/GlobalResourceTF.h"
#include "engine/animation/Animator.h"
#include "engine/base/Files.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Instantiate.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/ExpectedErrors.h"
#include "tests/assets/ServeBundle.h"
#include "tests/core/ClientFixture.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/views/ViewController.h"

using namespace game;
using engine::GameObject;
using engine::Ref;
using State = PatchInfo::DownloadAndLoadState;

namespace {

constexpr const char* Screen = "Assets/Resources/Screens/Shop.prefab";

/// A screen in one bundle is made from a frame in another.
class LoadingTest : public ClientFixture {
protected:
    // The files have to be written before Serve, which packs what lies in the folder at that
    // moment.
    LoadingTest() {
        engine::Classes::RegisterListed();
        Write("Frames/Frame.prefab", "object Frame { object Close {} }");
        Write("Screens/Shop.prefab", "object Shop { copy \"Frames/Frame.prefab\" Frame {} }");
        Write("Effect/Smoke.prefab", "object Smoke { ParticleSystem { m_loop = true m_rate = 20 } }");
        Write("ViewTable/EffectTable.asset", "EffectTable {}");
        Write("Actor/Shadow/ActorShadowPrefab.prefab", "object ActorShadowPrefab {}");
        Serve();
    }

    // Packs and serves the folder as it is now, so a test that changes a file must call this
    // again. The pattern of common covers the folders of the other two as well. The narrower lines
    // stand before it, and Frame and Shop go there.
    void Serve() {
        const std::string list = m_folder.Write("list.txt", R"(frames [ "Assets/Resources/Frames/*" ]
                                                               screens [ "Assets/Resources/Screens/*" ]
                                                               common [ "Assets/Resources/**" ])");
        ServeBundles(m_folder.Path(), engine::PackBundles(list, m_folder.Path() + "/Assets", m_folder.Path()).value());
    }

    void Write(const std::string& path, const std::string& text) { m_folder.Write("Assets/Resources/" + path, text); }

    // Looks the bundle up anew at each call, so it also fits after the content has been served a
    // second time.
    static std::shared_ptr<PatchInfo> Bundle(std::string_view name) {
        return AssetBundleManager::Instance()->allPatchInfo()->TryGetPatchInfoByName(name);
    }
    static State StateOf(std::string_view name) { return Bundle(name)->downloadAndLoadState; }

    // Runs frames until the load no longer waits. A load that fails also ends, with an empty
    // reference.
    Ref<GameObject> LoadOverFrames(const std::string& path) {
        const auto load = LoadAssetAsyncOperation<GameObject>::Start(path);
        EXPECT_TRUE(RunUntil([&] { return !load->keepWaiting(); }));
        return load->Asset();
    }
};

} // namespace

TEST_F(LoadingTest, AnAssetComesWithTheBundlesThatItNeeds) {
    // The Flush at the end of the first pass puts the bundles back, so the second pass really
    // loads again.
    for (const bool isOverFrames : {false, true}) {
        const Ref<GameObject> screen =
            isOverFrames ? LoadOverFrames(Screen) : SundriesFunc::LoadAsset<GameObject>(Screen);
        ASSERT_TRUE(screen);
        EXPECT_TRUE(screen->FindByPath("Frame/Close"));
        EXPECT_EQ(StateOf("frames"), State::Loaded);
        // Nothing in the screen comes from common, so that bundle must not be touched.
        EXPECT_EQ(StateOf("common"), State::None);
        // Assets::Destroy takes the loaded assets along with the bundles, so the reference that
        // the test still has turns empty.
        ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::No);
        EXPECT_EQ(StateOf("screens"), State::Decompressed);
        EXPECT_FALSE(screen);
    }
}

TEST_F(LoadingTest, AReferenceToBuiltInContentTakesNoFileOfTheSameNameElsewhere) {
    // Plain marks the built-in frame. The one beside the shop has no such child, so finding it
    // proves which file was taken.
    m_folder.Write("Built/Parts/Frame.prefab", "object Frame { object Plain {} }");
    engine::Resources::SetFolders({m_folder.Path() + "/Built"});
    Write("Screens/Shop.prefab", "object Shop { copy \"Parts/Frame\" Frame {} }");
    // This one has the same name and lies in the same folder and bundle as the shop, where a
    // search by name alone could find it first.
    Write("Screens/Frame.prefab", "object Frame {}");
    Serve();
    for (const bool isOverFrames : {false, true}) {
        const Ref<GameObject> screen =
            isOverFrames ? LoadOverFrames(Screen) : SundriesFunc::LoadAsset<GameObject>(Screen);
        EXPECT_TRUE(screen && screen->FindByPath("Frame/Plain"));
        ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::No);
    }
}

TEST_F(LoadingTest, WhatIsNotOnTheDeviceStaysAway) {
    // The catalogue still lists the bundle after its file is gone. The load has to notice that and
    // correct the state, rather than trust what was noted when it was served.
    std::filesystem::remove(Bundle("screens")->GetFilePath());
    EXPECT_FALSE(SundriesFunc::LoadAsset<GameObject>(Screen));
    EXPECT_FALSE(LoadOverFrames(Screen));
    EXPECT_EQ(StateOf("screens"), State::NotDownloaded);
    EXPECT_FALSE(SundriesFunc::LoadAsset<GameObject>("Assets/Nowhere.prefab"));
}

TEST_F(LoadingTest, ADamagedBundleThatCannotBeFetchedAgainLeadsToTheQuestion) {
    const ExpectedErrors expected("no asset bundle");
    const std::string file = Bundle("screens")->GetFilePath();
    // The damaged file keeps its size, so comparing sizes can't find the damage. It shows when the
    // bundle is opened.
    ASSERT_TRUE(engine::Files::Write(file, std::string(std::filesystem::file_size(file), 'x')));
    const auto load = LoadAssetAsyncOperation<GameObject>::Start(Screen);
    // The positive answer tries again, and as that fails too, the question must come back a second
    // time.
    for (int times = 0; times < 2; ++times) {
        ASSERT_TRUE(RunUntil([] { return static_cast<bool>(MessageBox::openedView()); }));
        EXPECT_TRUE(load->keepWaiting()) << "the game doesn't go on without it";
        EXPECT_FALSE(engine::Files::Exists(file));
        MessageBox::openedView()->OnClickPositiveButton();
        // Waits until the box is closed, or the next pass would take the old box for the new
        // question.
        ASSERT_TRUE(RunUntil([] { return !MessageBox::openedView(); }));
    }
}

TEST_F(LoadingTest, WhatNobodyHoldsIsForgottenButKeepsItsBundle) {
    DontDestroyManager& kept = DontDestroyManager::Instance();
    // The screen is noted with its bundle under PoolType::None. Freeing that type forgets the
    // asset, which is asked for by its bare name, Shop, but the bundle is still not to be
    // unloaded.
    kept.Add(DontDestroyManager::PoolType::None, Screen, "screens");
    kept.Free(DontDestroyManager::PoolType::None);
    EXPECT_FALSE(kept.NeedDontDestroy(DontDestroyManager::PoolType::None, "Shop"));
    EXPECT_TRUE(kept.NeedDontUnload("screens"));
}

TEST_F(LoadingTest, WhoCannotWaitOvertakesALoadOverFrames) {
    const auto load = LoadAssetAsyncOperation<GameObject>::Start(Screen);
    // No frame has run since the start, so the bundle is under way but not there yet.
    EXPECT_EQ(StateOf("screens"), State::Loading);
    // This call can't wait for frames and must finish a bundle that another load has begun.
    const Ref<GameObject> screen = SundriesFunc::LoadAsset<GameObject>(Screen);
    EXPECT_TRUE(screen);
    EXPECT_TRUE(RunUntil([&] { return !load->keepWaiting(); }));
    // Both get the same object. Two copies of one asset would mean that the bundle was loaded
    // twice.
    EXPECT_EQ(load->Asset(), screen);
}

TEST_F(LoadingTest, ALoadThatIsGivenUpLeavesTheBundleFree) {
    auto load = LoadRelatedAssetBundleAsyncOperation::Start(Bundle("screens"), WhenFailed::GoOn);
    EXPECT_EQ(StateOf("screens"), State::Loading);
    // Dropping the operation must take the state back from Loading, or the next load would wait
    // for one that no longer runs.
    load.reset();
    EXPECT_EQ(StateOf("screens"), State::Decompressed);
    EXPECT_TRUE(LoadOverFrames(Screen));
}

TEST_F(LoadingTest, WhatIsKeptStaysWhenTheSceneChanges) {
    using Kept = DontDestroyManager;
    // Keep::Yes files the screen under SceneObject, and it outlives each Flush until that type is
    // freed.
    const engine::AssetRef<GameObject> screen = SundriesFunc::LoadAsset<GameObject>(
        Screen, {.poolType = Kept::PoolType::SceneObject, .keep = ResMng::Keep::Yes});
    ResMng::Instance().LoadEffectTable();
    ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::Yes);
    EXPECT_TRUE(screen);
    // The bundle goes while the table that was read from it stays ready for use.
    EXPECT_EQ(StateOf("common"), State::Decompressed);
    EXPECT_TRUE(ResMng::Instance().isEffectTableInitialized());

    // Freeing destroys nothing by itself. It takes the protection away, and the next Flush does
    // the rest, even though the test still has its AssetRef.
    Kept::Instance().Free(Kept::PoolType::SceneObject);
    ResMng::Instance().Flush(PatchInfo::Assets::Destroy, PatchInfo::Manually::Yes);
    EXPECT_FALSE(screen);
}

TEST_F(LoadingTest, SharedTemplatesArePooledForAScene) {
    const Ref<GlobalResourceTF> shared = GameObject::Make("Shared")->AddComponent<GlobalResourceTF>();
    EXPECT_EQ(shared->runSpeedRatio(), 0.0f); // without tables
    const auto poolSize = [] { return ObjectPoolMng::Instance().GetPoolCapacity("ActorShadowPrefab"); };
    // For the value 3 no shadows are pooled. The capacities below are those of the whole pool, 6
    // after Lobby and 15 after Battle.
    Run(shared->InitializationAsync(static_cast<GlobalResourceTF::ResourceType>(3)));
    EXPECT_EQ(poolSize(), 0);
    Run(shared->InitializationAsync(GlobalResourceTF::ResourceType::Lobby));
    EXPECT_EQ(poolSize(), 6);
    const ExpectedErrors expected("PoolUI\" to be pooled"); // most of the battle's share is nowhere
    Run(shared->InitializationAsync(GlobalResourceTF::ResourceType::Battle));
    EXPECT_EQ(poolSize(), 15);
    EXPECT_FALSE(shared->tagAreaLoaded());
    // Finalization gives the pool back as well as the loaded shadow, so the capacity returns to 0.
    shared->Finalization();
    EXPECT_EQ(poolSize(), 0);
    EXPECT_FALSE(shared->actorShadowLoaded());
}

TEST_F(LoadingTest, ATemplateLoaderPlacesOneCopyHoweverOftenItIsPooled) {
    for (const char* isOverFrames : {"false", "true"}) {
        // The flag goes into the prefab as text, so the loader runs once at once and once over
        // frames.
        m_folder.Write("Built/Holder.prefab", std::string("object Holder { TemplateLoader { m_TemplatePath = "
                                                          "\"Frames/Frame\", m_LoadAsync = ") +
                                                  isOverFrames + " } }");
        engine::Resources::SetFolders({m_folder.Path() + "/Built"});
        const Ref<GameObject> loaded = engine::Resources::Load<GameObject>("Holder");
        // The second pass takes the holder after it has been given back to its pool. The loader's
        // steps run again then, and it must not add a second child.
        for (int times = 0; times < 2; ++times) {
            const Ref<GameObject> holder = SundriesFunc::Instantiate(loaded);
            EXPECT_TRUE(RunUntil([&] { return holder->ChildCount() > 0; }));
            // More frames give a second copy the time to appear if one was under way.
            m_engine->RunFrames(5);
            EXPECT_EQ(holder->ChildCount(), 1u) << isOverFrames;
            SundriesFunc::Destroy(holder);
        }
        // Pools go by name and both prefabs are called Holder, so the pool of the first has to go
        // before the second is tried.
        ObjectPoolMng::Instance().ResetPools();
    }
}

TEST_F(LoadingTest, AViewThatMovesOnlyOnceComesBackWithItsEffectsRunningAndItsAnimatorsOff) {
    m_folder.Write("Built/Chimney.prefab", R"(object Chimney {
        ViewControllerInMain { tweenFirstOnly = true }
        object Top { TemplateLoader { m_TemplatePath = "Effect/Smoke" } Animator {} AnimatorPlayer {} } })");
    engine::Resources::SetFolders({m_folder.Path() + "/Built"});
    const Ref<GameObject> chimney = engine::Instantiate(engine::Resources::Load<GameObject>("Chimney"));
    const auto view = chimney->GetComponent<ViewController>();
    view->Show(Tween::No);
    // Searches inactive objects too, so that the parts are found whatever the view has switched
    // off.
    const auto smoke = chimney->GetComponentInChildren<engine::ParticleSystem>(engine::Search::WithInactive);
    const auto animator = chimney->GetComponentInChildren<engine::Animator>(engine::Search::WithInactive);
    EXPECT_EQ(smoke->ParticleCount(), 0u);
    EXPECT_TRUE(animator->IsEnabled());

    view->Hide(Tween::No);
    chimney->SetActive(false);
    // With tweenFirstOnly the second Show skips the movement. No frame runs between it and the
    // check, so more than 10 particles mean that the smoke was advanced at once instead of
    // starting from nothing. The animator, which ran at the first Show, is now off.
    view->Show(Tween::No);
    EXPECT_GT(smoke->ParticleCount(), 10u);
    EXPECT_FALSE(animator->IsEnabled());
}
