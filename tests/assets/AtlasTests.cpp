/*
 * Checks how an atlas item chooses among its variants, and how pictures get their sprites and
 * textures from atlases in a bundle. The fixture packs the sample's atlases together with the
 * sprite table and serves them, but stops after Initialization. The table is read by
 * InitializationPost or its async twin, and each test that needs ui_icons runs one of them itself,
 * so the time before can be tested too. Loads over frames move on while the test runs frames, and
 * the tests look at the state both in between and at the end.
 */
#include "assets/atlases/AtlasComponents.h"
#include "assets/atlases/LoadAsyncImage.h"
#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/atlases/SpriteAtlasCache.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/SystemFacts.h"
#include "tests/assets/ServeBundle.h"
#include "tests/core/ClientFixture.h"

using namespace game;
using engine::GameObject;
using engine::Ref;

// TryGet gets the wanted words, here a quality and a language, and gives back a pointer to the
// chosen variant or null.
TEST(SpriteAtlasItemTest, ChoosesTheFileForQualityAndLanguage) {
    using Words = std::vector<std::string>;
    struct Case {
        std::vector<Words> files;
        Words wanted;
        int chosen; // -1 for none
    };
    // A wanted word that no file carries is passed over: en-us is nowhere, so Normal decides alone
    // and the first file, 0, wins. If each word is on some file, one file has to carry them
    // together, so Low and ko-kr on two different files give -1. Words are compared whole, which
    // keeps NormalWide from passing for Normal. A file without words fits any wish.
    const Case cases[] = {
        {{{"Normal", "ko-kr"}, {"Normal", "ja-jp"}}, {"Normal", "ja-jp"}, 1},
        {{{"Normal", "ko-kr"}, {"Normal", "ja-jp"}}, {"Normal", "en-us"}, 0}, // no file has that language
        {{{"ko-kr"}, {"ja-jp"}}, {"Low", "ja-jp"}, 1},
        {{{"Normal", "ko-kr"}, {"Low", "ja-jp"}}, {"Low", "ko-kr"}, -1}, // both are there, but apart
        {{{"NormalWide"}, {"Normal"}}, {"Normal"}, 1},
        {{{}}, {"Normal", "ja-jp"}, 0},
        {{}, {"Normal", "ja-jp"}, -1},
    };
    for (const Case& one : cases) {
        SpriteAtlasItem item;
        for (const Words& words : one.files)
            item.m_Variants.emplace_back().m_Variants = words;
        const VariantAndItem* chosen = item.TryGet(one.wanted);
        // The distance from the first variant turns the pointer into an index, and the message
        // names the row of the table that failed.
        EXPECT_EQ(chosen ? chosen - item.m_Variants.data() : -1, one.chosen) << &one - cases;
    }
}

namespace {

/// The sample's icons.
class AtlasTest : public ClientFixture {
protected:
    // The list puts the atlases and the sprite table into one bundle, ui, which is why the first
    // packed one is enough to serve.
    AtlasTest() {
        engine::Classes::RegisterListed();
        engine::RegisterDrawAssets();
        engine::Resources::SetFolders({"sample/content/Resources"});
        const std::string list = m_folder.Write(
            "bundles.txt", "ui [ \"Assets/Resources/UI/Atlas/**\", \"Assets/Resources/ViewTable/Sprite*\" ]");
        const auto packed = engine::PackBundles(list, "sample/content/Assets", m_folder.Path());
        ServeBundle(m_folder.Path(), packed.value().front(), "Assets/Resources");
        m_atlases.Initialization();
    }

    // The graphic goes on first and the loader second, on the same object. The loader's portrait()
    // or image() then leads to that graphic.
    template <class Loader, class Graphic = engine::Image>
    static Ref<Loader> MakeImage() {
        const Ref<GameObject> object = GameObject::Make("Picture");
        object->AddComponent<Graphic>();
        return object->AddComponent<Loader>();
    }

    SpriteAtlasCache& m_atlases = SpriteAtlasCache::Instance();
};

} // namespace

TEST_F(AtlasTest, ShowsThePictureOfAPath) {
    m_atlases.InitializationPost();
    const Ref<LoadSpriteInSpriteAtlasImage> picture = MakeImage<LoadSpriteInSpriteAtlasImage>();
    // A picture that has nothing to show switches its object off, so an inactive owner reads as no
    // name at all.
    const auto shown = [&] { return picture->Owner().IsActive() ? picture->portrait()->GetSprite()->Name() : ""; };

    EXPECT_TRUE(picture->LoadAndSetPortrait("Assets/Resources/UI/Icon/Coin.png"));
    EXPECT_EQ(shown(), "Coin");
    EXPECT_EQ(picture->portrait()->GetSprite()->Width(), 64.0f);
    // The result says whether a new sprite was set, not whether one is visible: the same path
    // again gives false and the coin stays.
    EXPECT_FALSE(picture->LoadAndSetPortrait("Assets/Resources/UI/Icon/Coin.png")); // nothing new
    EXPECT_EQ(shown(), "Coin");
    EXPECT_TRUE(picture->LoadAndSetPortrait("ui_icons", "gem")); // tables are written by hand
    EXPECT_EQ(shown(), "Gem");
    // Here false means that nothing was found, and the old sprite must not stay visible. The tries
    // cover a missing file in the right folder, a folder that isn't served and a bare name.
    for (const char* missing : {"Assets/Resources/UI/Icon/Pearl.png", "Assets/Elsewhere/Coin.png", "Coin", ""}) {
        EXPECT_FALSE(picture->LoadAndSetPortrait(missing)) << missing;
        EXPECT_EQ(shown(), "") << missing;
    }
    // Gem was the last sprite that was found, but the failures since then have hidden the picture,
    // so it counts as new and shows again.
    EXPECT_TRUE(picture->LoadAndSetPortrait("ui_icons", "Gem"));
}

TEST_F(AtlasTest, APictureOfAFixedAtlasFollowsItsName) {
    m_atlases.InitializationPost();
    const Ref<ImageWithSpriteAtlas> picture = MakeImage<ImageWithSpriteAtlas>();
    picture->SetSpriteName("Coin");
    // A name without an atlas gives no sprite, and the name is kept until the atlas comes.
    EXPECT_FALSE(picture->image()->GetSprite());
    picture->SetAtlas(m_atlases.GetOrAdd("ui_icons"));
    // The frame comes between the new atlas and the check. The changes of name below show without
    // one.
    RunFrame();
    EXPECT_EQ(picture->image()->GetSprite()->Name(), "Coin");
    picture->SetSpriteName("Gem");
    EXPECT_EQ(picture->image()->GetSprite()->Name(), "Gem");
    // An unknown name clears the picture instead of leaving Gem there.
    picture->SetSpriteName("Pearl");
    EXPECT_FALSE(picture->image()->GetSprite());
}

TEST_F(AtlasTest, TheAtlasOfTheLoadingScreenOutlivesTheScene) {
    const std::string loading = SpriteAtlasCache::LoadingAtlas;
    EXPECT_TRUE(m_atlases.GetOrAdd(loading));
    EXPECT_FALSE(m_atlases.GetOrAdd("ui_icons")); // the table comes with the bundles
    const engine::RoutineHandle start = engine::AsyncStepExecutor::Start(m_atlases.InitializationPostAsync());
    ASSERT_TRUE(RunUntil([&] { return !start.IsRunning(); }));

    // Asked for while it is being loaded.
    const engine::RoutineHandle ahead = engine::AsyncStepExecutor::Start(m_atlases.AddAsync("ui_icons"));
    // The atlas is wanted at once while AddAsync is still on its way, so this call has to finish
    // the work itself.
    const Ref<engine::SpriteAtlas> icons = m_atlases.GetOrAdd("ui_icons");
    ASSERT_TRUE(icons);
    ASSERT_TRUE(RunUntil([&] { return !ahead.IsRunning(); }));
    // The load over frames must end with the atlas that is already there. A second one in its
    // place would leave earlier users with another object.
    EXPECT_EQ(m_atlases.GetOrAdd("ui_icons"), icons);

    const Ref<engine::SpriteAtlas> ring = m_atlases.GetOrAdd(loading);
    // Clearing drops the cache's hold and UnloadUnused then destroys what nobody holds. A Ref
    // doesn't count as a hold, so icons turns empty although the test still has it. The loading
    // atlas needs its own call below.
    m_atlases.ClearAtlantes();
    engine::Resources::UnloadUnused();
    EXPECT_FALSE(icons);
    EXPECT_TRUE(ring);
    m_atlases.ClearLoadingAtlantes();
    engine::Resources::UnloadUnused();
    EXPECT_FALSE(ring);
}

TEST_F(AtlasTest, TheSpritesOfTemplatesGetTheAtlasOfThePlayersQuality) {
    // These sprite files hold no picture, just the name of their atlas. The area of each sprite
    // has to come from there.
    for (const char* name : {"Coin", "Gem"})
        m_folder.Write(std::string("Built/Icon/") + name + ".sprite", "atlas ui_icons");
    m_folder.Write("Built/Purse.prefab", R"(object Purse {
        object Coin { Image { m_sprite = "Icon/Coin" } }
        object Gem { Image { m_sprite = "Icon/Gem" } }
    })");
    engine::Resources::SetFolders({m_folder.Path() + "/Built"});
    const Ref<GameObject> purse = engine::Instantiate(engine::Resources::Load<GameObject>("Purse"));
    const auto pixels = [&](const char* name) {
        return purse->FindByPath(name)->GetComponent<engine::Image>()->GetSprite()->Pixels();
    };
    EXPECT_EQ(pixels("Coin").width, 0.0f) << "the table comes with the bundles";

    // The purse was made before the table was there, and its images must still get their areas
    // now, without being made again.
    m_atlases.InitializationPost();
    EXPECT_EQ(pixels("Coin").width, 64.0f);
    // Both are 64 wide, so comparing the areas shows that the two names lead to different places
    // in the atlas.
    EXPECT_NE(pixels("Gem"), pixels("Coin"));
    EXPECT_EQ(pixels("Gem").width, 64.0f);

    engine::SystemFacts facts = engine::SystemFacts::Current();
    // The facts say debug build before the test config is set to Low.
    facts.isDebugBuild = true;
    engine::SystemFacts::Use(facts);
    Config::Instance().testConfig().useCustomUIQualityPref.SetValue(true);
    Config::Instance().testConfig().customUIQualityPref.SetValue(static_cast<int>(UIQuality::Low));
    // The cached atlas has to go before another quality can take its place. Switching the purse
    // off and on then makes its images show the new one, where Coin is 32 wide instead of 64.
    m_atlases.ClearAtlantes();
    purse->SetActive(false);
    purse->SetActive(true);
    EXPECT_EQ(pixels("Coin").width, 32.0f);
}

TEST_F(AtlasTest, TheLatestRequestOfAnImageCounts) {
    const Ref<LoadTextureAsyncImage> picture = MakeImage<LoadTextureAsyncImage, engine::RawImage>();
    const auto height = [&] { return picture->portrait()->GetTexture()->Height(); };
    EXPECT_TRUE(picture->LoadAndSetPortrait("Assets/Resources/UI/Atlas/Normal/Icons"));
    EXPECT_FALSE(picture->Owner().IsActive());
    // The second request starts while the first is still under way, and the picture stays hidden
    // until one has arrived.
    EXPECT_TRUE(picture->LoadAndSetPortrait("Assets/Resources/UI/Atlas/Low/Icons"));
    ASSERT_TRUE(RunUntil([&] { return picture->Owner().IsActive(); }));
    // Five more frames give the overtaken request time to arrive late. The height must stay 32,
    // that of Low, and not become 64, that of Normal.
    m_engine->RunFrames(5);
    EXPECT_EQ(height(), 32);
    // A path with its extension means the same texture as one without, so there is nothing new to
    // load.
    EXPECT_FALSE(picture->LoadAndSetPortrait("Assets/Resources/UI/Atlas/Low/Icons.png"));

    using Load = LoadAsyncImage::Load;
    EXPECT_TRUE(picture->LoadAndSetPortrait("Assets/Resources/UI/Atlas/Normal/Icons", Load::AtOnce));
    EXPECT_EQ(height(), 64);
    // Unlike the sprite loader above, this one answers true for a path that leads nowhere, since
    // it tells of a new request. The hidden picture is what shows the failure.
    EXPECT_TRUE(picture->LoadAndSetPortrait("Assets/Resources/UI/Nothing", Load::AtOnce));
    EXPECT_FALSE(picture->Owner().IsActive());

    // The object dies with a request under way, and the frames after that have to pass without it.
    picture->LoadAndSetPortrait("Assets/Resources/UI/Atlas/Low/Icons");
    engine::DestroyNow(&picture->Owner());
    m_engine->RunFrames(5);
}
