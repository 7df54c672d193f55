/*
 * Checks the catalogue that says which bundles exist, what they hold and how far each has been
 * downloaded and loaded. The tests share one JSON text with four bundles, two of which are
 * variants of texts, so three are current once a language is chosen. The fixture imports it anew
 * for each test and names the folder where the downloaded files are looked for. Bundles carry
 * their own states and sizes, and the catalogue adds them up in its DownloadInfo when
 * UpdateDownloadInfo or SetCurrentVariants is called.
 */
#include "assets/catalogue/AllPatchInfo.h"
#include "tests/core/ClientFixture.h"

using namespace game;

namespace {

// The tests lean on several oddities here. The ui bundle and texts.ko-kr depend on each other, the
// Texts folder lies inside the folder of ui, and Lobby is listed twice. The download of ui is
// smaller than its file, 10 against 100, while the others have the same size both ways.
constexpr const char* Json = R"({"dateTime": "today", "unknown": 1, "allPatchInfo": [
  {"fullName": "ui", "name": "ui", "directories": ["Assets/Resources/UI", "Assets/Resources/One.png"],
   "dependencies": ["texts.ko-kr", "fonts"], "fileInfo": {"nameWithExtension": "ui", "size": 100},
   "downloadFileInfo": {"nameWithExtension": "ui.zip", "size": 10}, "compressZipOption": 1},
  {"fullName": "texts.ko-kr", "name": "texts", "variants": [{"key": "language", "value": "ko-kr"}],
   "directories": ["Assets/Resources/UI/Texts"], "dependencies": ["ui"],
   "fileInfo": {"nameWithExtension": "tk", "size": 200}, "downloadFileInfo": {"nameWithExtension": "tk", "size": 200}},
  {"fullName": "texts.ja-jp", "name": "texts", "variants": [{"key": "language", "value": "ja-jp"}],
   "directories": ["Assets/Resources/UI/Texts"],
   "fileInfo": {"nameWithExtension": "tj", "size": 300}, "downloadFileInfo": {"nameWithExtension": "tj", "size": 300}},
  {"fullName": "fonts", "name": "fonts", "fileInfo": {"nameWithExtension": "f", "size": 1},
   "downloadFileInfo": {"nameWithExtension": "f", "size": 1}}],
  "allSceneInfo": [{"sceneName": "Lobby", "assetBundleName": "old"}, {"sceneName": "Lobby", "assetBundleName": "ui"}]})";

class CatalogueTest : public ClientFixture {
protected:
    CatalogueTest() { m_catalogue->InitializeInPlayer("http://cdn", m_folder.Path()); }

    // Gives an empty name where no bundle holds the path.
    std::string NameByPath(std::string_view path) {
        const auto bundle = m_catalogue->TryGetPatchInfoByAssetPath(path);
        return bundle ? bundle->fullName : "";
    }

    std::shared_ptr<AllPatchInfo> m_catalogue = AllPatchInfo::ImportFromJson(Json);
};

} // namespace

TEST_F(CatalogueTest, ServesTheCurrentVariant) {
    EXPECT_EQ(m_catalogue->TryGetPatchInfoByName("texts")->fullName, "texts.ko-kr")
        << "the first, before any is chosen";
    // Before a language is chosen both variants of texts count: 10 + 200 + 300 + 1 = 511.
    // Afterwards the Korean one drops out, which leaves 311.
    EXPECT_EQ(m_catalogue->downloadInfo().totalDownloadFileSize, 511);
    // The catalogue has no variants by quality, and a key that it doesn't know does no harm.
    m_catalogue->SetCurrentVariants({{"language", "ja-jp"}, {"quality", "low"}});
    EXPECT_EQ(m_catalogue->TryGetPatchInfoByName("texts")->fullName, "texts.ja-jp");
    EXPECT_EQ(m_catalogue->totalCount(), 3);
    EXPECT_EQ(m_catalogue->downloadInfo().totalDownloadFileSize, 311);
    // A variant that isn't current can still be reached by its full name, and the search by
    // keyword finds both, whatever the case of the letters.
    EXPECT_EQ(m_catalogue->TryGetPatchInfoByFullName("texts.ko-kr")->fileInfo.size, 200);
    EXPECT_EQ(m_catalogue->TryGetPatchInfosByKeyword("TEXTS").size(), 2u);
}

TEST_F(CatalogueTest, FindsBundlesByWhatTheyHold) {
    EXPECT_EQ(NameByPath("Assets/Resources/UI/Box/Frame.png"), "ui");
    // Both ui and texts hold this path, and the deeper folder wins. Case doesn't matter, as the
    // next line shows.
    EXPECT_EQ(NameByPath("Assets/Resources/UI/Texts/A.csv"), "texts.ko-kr");
    EXPECT_EQ(NameByPath("assets/resources/ui/TEXTS/A.csv"), "texts.ko-kr");
    // An entry in directories may also be a single file, and then its neighbours, such as Two.png,
    // belong to no bundle.
    EXPECT_EQ(NameByPath("Assets/Resources/One.png"), "ui");
    EXPECT_EQ(NameByPath("Assets/Resources/Two.png"), "");
    // Of two entries for a scene the later one counts.
    EXPECT_EQ(m_catalogue->GetSceneAssetBundle("Lobby")->assetBundleName, "ui");

    std::string order;
    // What a bundle needs comes before it and the bundle itself comes last, so loading in this
    // order works. The circle between ui and texts must end, with each of them listed once.
    for (const auto& bundle : m_catalogue->GetDependencies(*m_catalogue->TryGetPatchInfoByName("ui")))
        order += bundle->name + " ";
    EXPECT_EQ(order, "fonts texts ui ");
}

TEST_F(CatalogueTest, CountsWhatIsDone) {
    using State = PatchInfo::DownloadAndLoadState;
    // The text is 10 bytes long, just the download size of ui. The other file has 15 bytes where
    // 200 are expected, so the check deletes it and reports it as not downloaded.
    m_folder.Write("ui.zip", "ten bytes!");
    m_folder.Write("tk", "of another size");
    for (const auto& [name, bundle] : m_catalogue->currentPatchInfo())
        bundle->CheckDownloadState();
    EXPECT_EQ(m_catalogue->TryGetPatchInfoByName("ui")->downloadAndLoadState, State::Downloaded);
    EXPECT_EQ(m_catalogue->TryGetPatchInfoByName("texts")->downloadAndLoadState, State::NotDownloaded);
    EXPECT_FALSE(engine::Files::Exists(m_folder.Path() + "/tk"));

    // With Yes, what is on the device now, the 10 bytes of ui, becomes the starting amount. The
    // later call with No must leave that alone.
    m_catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::Yes);
    const auto texts = m_catalogue->TryGetPatchInfoByName("texts");
    texts->downloadAndLoadState = State::Downloading;
    texts->downloadedLocalFileSize = 20;
    texts->downloadingFileSize = 30;
    m_catalogue->TryGetPatchInfoByName("fonts")->downloadAndLoadState = State::Loaded;
    m_catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
    const DownloadInfo& info = m_catalogue->downloadInfo();
    EXPECT_EQ(info.initialiDownloadedFileSize, 10);
    // The sum takes 10 for ui, 20 + 30 for the running download of texts and 1 for fonts, which
    // makes 61.
    EXPECT_EQ(info.downloadingOrDownloadedFileSize(), 61);
    // Download sizes count here, 10 for ui and 200 for texts. The loaded fonts are past this step
    // and appear in the two sums below.
    EXPECT_EQ(info.needsToDecompressedFileSize, 210);
    EXPECT_EQ(info.decompressedFileSize, 1);
    EXPECT_EQ(info.loadedOrLoadingFileSize(), 1);
}

TEST_F(CatalogueTest, ComesBackAsItWasWritten) {
    ASSERT_TRUE(m_catalogue->Export(m_folder.Path() + "/copy.json"));
    const std::string text = *engine::Files::Read(m_folder.Path() + "/copy.json");
    const auto copy = AllPatchInfo::ImportFromJson(text);
    ASSERT_TRUE(copy);
    // The order of the bundles survives the way out and back, so the index from the text above
    // still fits.
    EXPECT_EQ(copy->allPatchInfo[1]->variants[0].value, "ko-kr");
    EXPECT_EQ(copy->allPatchInfo[0]->compressZipOption, PatchInfo::CompressZipOption::Zip);
    // Text that isn't a catalogue gives null, and so does a list with a single entry that is null
    // or has no fields.
    for (const char* damaged : {"", "[]", "{}", R"({"allPatchInfo": [null]})", R"({"allPatchInfo": [{}]})"})
        EXPECT_FALSE(AllPatchInfo::ImportFromJson(damaged)) << damaged;
}
