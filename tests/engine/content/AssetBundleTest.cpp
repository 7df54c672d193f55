/*
 * Packs small bundles into a temporary folder, opens them and checks what comes out: lookup by
 * path and name, unloading, loading over frames, references between bundles, damaged files and the
 * packer. The fixture collects warnings and errors and fails a test that leaves some behind, so a
 * test that provokes them has to take them. Opening a file whose bundle is still open gives the
 * same bundle, which is why tests that rewrite a file unload it first.
 */
#include "engine/content/bundles/AssetBundle.h"
#include "engine/content/TextAsset.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/content/bundles/PackBundles.h"
#include "engine/objects/Scenes.h"
#include "tests/engine/content/ContentFixture.h"

#include <cstring>
#include <zlib.h>

namespace engine {

namespace {

class AssetBundleTest : public ContentTest {
protected:
    // Returns the path even when writing fails. The failure is only noted, because gtest's ASSERT
    // macros cannot be used in a function that returns a value.
    std::string Pack(const std::string& name, const std::vector<BundledFile>& files) {
        const std::string file = m_folder.Path() + "/" + name;
        EXPECT_TRUE(WriteBundleFile(file, files));
        return file;
    }
};

TEST_F(AssetBundleTest, AssetsAreFoundByPathThenByName) {
    const Ref<AssetBundle> bundle =
        AssetBundle::LoadFromFile(Pack("ui.bundle", {{"Assets/Resources/A/Note.txt", "a"},
                                                     {"Assets/Resources/B/Note.txt", std::string(5000, 'b')},
                                                     {"Assets/Resources/B/Note.asset", "Table { m_rows = [{}] }"},
                                                     {"Assets/Resources/Scenes/Shop.scene", "object Counter {}"}}));
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Name(), "ui.bundle");
    EXPECT_EQ(bundle->Load<TextAsset>("Assets/Resources/B/Note.txt")->Bytes(), std::string(5000, 'b'));
    // A full path is matched without regard to case.
    EXPECT_EQ(bundle->Load<TextAsset>("assets/resources/b/note.txt")->Bytes().size(), 5000u);
    // No such path is in the bundle, so the file name alone decides, and the first Note.txt in the
    // order of packing is taken.
    EXPECT_EQ(bundle->Load<TextAsset>("Elsewhere/Note.txt")->Bytes(), "a");
    EXPECT_EQ(bundle->Load<TextAsset>("Note"), bundle->Load<TextAsset>("Assets/Resources/A/Note.txt"));
    // The class takes part in the search by name: both texts called Note are passed over for the
    // table.
    EXPECT_TRUE(bundle->Load<Table>("Note"));
    // A path that matches exactly settles the search. The table of the same name in folder B is
    // not offered instead.
    EXPECT_FALSE(bundle->Load<Table>("Assets/Resources/A/Note.txt"));
    // Four files went in, but the scene is not listed among the assets.
    EXPECT_EQ(bundle->AssetPaths().size(), 3u);

    Resources::ServeScenes();
    Scenes::Load("Shop");
    // The scene asked for above is there only after a frame has run.
    m_engine.RunFrame();
    EXPECT_TRUE(Scenes::FindObject("Counter"));
}

TEST_F(AssetBundleTest, UnloadingKeepsOrTakesTheAssets) {
    const std::string file = Pack("a", {{"Assets/Resources/A.txt", "a"}});
    const Ref<AssetBundle> first = AssetBundle::LoadFromFile(file);
    EXPECT_EQ(AssetBundle::LoadFromFile(file), first);
    const Ref<TextAsset> kept = first->Load<TextAsset>("A");
    // With false only the bundle goes, and the Ref to it turns empty; assets already loaded live
    // on.
    first->Unload(false);
    EXPECT_FALSE(first);
    EXPECT_EQ(kept->Bytes(), "a");

    const Ref<TextAsset> taken = AssetBundle::LoadFromFile(file)->Load<TextAsset>("A");
    // The reopened bundle makes its own asset and does not pick up the one left over from before.
    EXPECT_NE(taken, kept);
    AssetBundle::UnloadAll(true);
    EXPECT_FALSE(taken);
    EXPECT_TRUE(AssetBundle::AllLoaded().empty());
    // A plain Ref does not keep an asset alive, so the one that outlived its bundle goes now.
    Resources::UnloadUnused();
    EXPECT_FALSE(kept);
}

TEST_F(AssetBundleTest, ALoadAtOnceFinishesTheOneUnderWay) {
    const std::string file = Pack("a", {{"Assets/Resources/A.prefab", "object A { Sample { m_template = \"A\" } }"}});
    const std::shared_ptr<AssetBundleLoad> load = AssetBundle::LoadFromFileOverFrames(file);
    EXPECT_FALSE(load->IsDone());
    // Opening the same file at once completes the load under way, without a frame being run.
    const Ref<AssetBundle> bundle = AssetBundle::LoadFromFile(file);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(load->GetBundle(), bundle);
    // Further frames must not open the file a second time.
    m_engine.RunFrames(3);
    EXPECT_EQ(AssetBundle::AllLoaded().size(), 1u);

    const std::shared_ptr<AssetLoad> asset = bundle->LoadOverFrames("Assets/Resources/A.prefab", Sample::Class());
    Finish(*asset);
    ASSERT_TRUE(asset->Get<Sample>());
    // The prefab names itself as its template, so the reference must lead back to the very asset
    // being loaded.
    EXPECT_EQ(asset->Get<Sample>()->m_template, asset->GetAsset());

    const std::shared_ptr<AssetBundleLoad> missing = AssetBundle::LoadFromFileOverFrames(file + "x");
    Finish(*missing);
    EXPECT_FALSE(missing->GetBundle());
    // A missing file still ends the load, with no bundle and a single logged problem.
    EXPECT_EQ(TakeProblems().size(), 1u);
}

TEST_F(AssetBundleTest, ReferencesAcrossBundlesWaitForTheTaking) {
    // Both bundles open before the one that they need.
    const Ref<AssetBundle> user =
        AssetBundle::LoadFromFile(Pack("user", {{"Assets/Resources/U.asset", "Table { m_other = \"Data/T\" }"},
                                                {"Assets/Resources/V.asset", "Table { m_other = \"Data/T\" }"}}));
    const Ref<Table> early = user->Load<Table>("U");
    // The bundle with Data/T is not open yet, so the reference stays empty. Nothing is logged
    // either, or the fixture would fail the test.
    EXPECT_FALSE(early->m_other);
    AssetBundle::LoadFromFile(Pack("data", {{"Assets/Resources/Data/T.asset", "Table { m_rows = [{}] }"}}));
    EXPECT_EQ(user->Load<Table>("V")->m_other->m_rows.size(), 1u);
    // References are resolved when an asset is loaded; opening the other bundle later does not
    // fill in one that was left empty.
    EXPECT_FALSE(early->m_other);
}

TEST_F(AssetBundleTest, DamageNeverCrashes) {
    const std::string whole = ReadText(Pack("whole", {{"Assets/Resources/A.txt", std::string(300, 'a')},
                                                      {"Assets/Resources/B.asset", "Table { m_rows = [{}, {}] }"}}));
    // Opens the given bytes as a bundle and returns how many of its two assets came through
    // unharmed. If the bundle opens, each asset must be either intact or logged: with one lost, 1
    // intact and 1 problem make 2. If it does not open, a single problem must say so.
    const auto tryOut = [this](const std::string& bytes) {
        const Ref<AssetBundle> bundle = AssetBundle::LoadFromFile(m_folder.Write("damaged", bytes));
        size_t intact = 0, expected = 1;
        if (bundle) {
            expected = 2;
            if (const Ref<TextAsset> text = bundle->Load<TextAsset>("A");
                text && text->Bytes() == std::string(300, 'a'))
                ++intact;
            if (const Ref<Table> table = bundle->Load<Table>("B"); table && table->m_rows.size() == 2) ++intact;
            // Without this the next call would get the bundle that is still open under this path,
            // and not the new bytes.
            bundle->Unload(true);
        }
        EXPECT_EQ(intact + TakeProblems().size(), expected); // a log line for each asset that is lost, or for the file
        return intact;
    };
    EXPECT_EQ(tryOut(whole), 2u);
    for (size_t place = 0; place < whole.size(); ++place) {
        std::string flipped = whole;
        // The remainder is taken before the shift, so the bit moves along with the place: at place
        // 10 it is bit 2, a mask of 4.
        flipped[place] = static_cast<char>(flipped[place] ^ (1 << place % 8));
        EXPECT_LT(tryOut(flipped), 2u) << place;
        EXPECT_LT(tryOut(whole.substr(0, place)), 2u) << place;
    }
}

TEST_F(AssetBundleTest, AForgedIndexNeverCrashes) {
    const std::string whole = ReadText(Pack("whole", {{"A.txt", std::string(300, 'a')}}));
    // As used here, the index begins at byte 16, its length stands at byte 8 and its checksum at
    // byte 12.
    constexpr size_t IndexStart = 16;
    uint32_t length = 0;
    std::memcpy(&length, whole.data() + 8, sizeof(length));
    for (size_t place = IndexStart; place < IndexStart + length; ++place) {
        for (const char forged : {'\x00', '\x01', '\x7F', '\xFF'}) {
            std::string bytes = whole;
            bytes[place] = forged;
            const auto* index = reinterpret_cast<const Bytef*>(bytes.data() + IndexStart);
            // The checksum is made anew over the changed index. Otherwise the bundle would be
            // refused for the mismatch and the reading of the index would not be put to the test.
            const auto checksum = static_cast<uint32_t>(crc32_z(0, index, length));
            std::memcpy(bytes.data() + 12, &checksum, sizeof(checksum));
            const Ref<AssetBundle> bundle = AssetBundle::LoadFromFile(m_folder.Write("forged", bytes));
            if (!bundle) continue;
            // Walks a copy of the paths, so the loop holds nothing inside the bundle while assets
            // load.
            for (const std::string& path : std::vector<std::string>(bundle->AssetPaths()))
                bundle->Load<TextAsset>(path);
            bundle->Unload(true);
        }
    }
    // How many problems arise depends on the forged bytes, so they are dropped uncounted; left in
    // place they would fail the test at its end.
    TakeProblems();
}

TEST_F(AssetBundleTest, ThePackerDistributesAndVerifies) {
    m_folder.Write("content/Resources/UI/Shop/View.prefab",
                   "object V { Sample { m_table = \"Table/T\" } copy \"UI/Frame\" {} }");
    m_folder.Write("content/Resources/UI/Frame.prefab", "object F { Label {} }");
    m_folder.Write("content/Resources/Table/T.asset", "Table {}");
    // A file goes to the first bundle with a fitting pattern. A single * stops at a folder's end,
    // so common takes UI/Frame.prefab but not UI/Shop/View.prefab, which is left for ui.
    const std::string list = m_folder.Write("bundles.txt", R"(
        // The frame goes with the tables
        common [ "Assets/Resources/UI/*.prefab", "Assets/Resources/T?ble/**" ]
        ui [ "Assets/Resources/**" ])");
    const std::string content = m_folder.Path() + "/content", output = m_folder.Path() + "/out/android";
    const auto bundles = PackBundles(list, content, output);
    ASSERT_TRUE(bundles);
    EXPECT_EQ((*bundles)[1].paths, std::vector<std::string>{"Assets/Resources/UI/Shop/View.prefab"});
    // The view refers to the table and copies the frame, both of which went to common.
    EXPECT_EQ((*bundles)[1].dependencies, std::vector<std::string>{"common"});

    const Ref<AssetBundle> ui = AssetBundle::LoadFromFile(output + "/ui");
    AssetBundle::LoadFromFile(output + "/common");
    const Ref<Sample> view = ui->Load<Sample>("Assets/Resources/UI/Shop/View.prefab");
    EXPECT_TRUE(view->m_table);
    // The one child is the frame copied in from the other bundle.
    EXPECT_EQ(view->Owner().ChildCount(), 1u);

    m_folder.Write("content/Resources/Table/T.asset", "Table { m_rows = 3 }");
    EXPECT_FALSE(PackBundles(list, content, output));
    EXPECT_EQ(TakeProblems(),
              std::vector<std::string>{"Assets/Resources/Table/T.asset:1:18: here stands a value of the "
                                       "kind \"list\", not a word"});
}

} // namespace

} // namespace engine
