#include "assets/bundles/AssetBundleManager.h"
#include "assets/thumbnails/ThumbnailTF.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "engine/base/Files.h"
#include "engine/canvas/Image.h"
#include "engine/platform/Http.h"
#include "records/UserPartsData.h"
#include "sample/servers/StandInServer.h"
#include "tests/core/ClientFixture.h"

using namespace game;
using engine::Ref;

namespace {

constexpr UserPartsData Anna = {1, 2, 3, 4, 5, 6, 7, 8};
constexpr const char* AnnasPicture = "/1/3/1.2.3.4.0.0.7.8_Low.png";

std::string PictureOf(int width) {
    return engine::Picture(width, 4).ToPng();
}

class ThumbnailTest : public ClientFixture {
protected:
    ThumbnailTest() {
        const auto config = std::make_shared<CDNConfig>();
        config->avatarThumbnailRootURL = m_server.Url("");
        config->useThumbnailCache = true;
        Config::Instance().SetCdnConfig(config);
        const auto catalogue = std::make_shared<AllPatchInfo>();
        const auto bundle = std::make_shared<PatchInfo>();
        bundle->name = bundle->fullName = "actor_npc_0";
        bundle->fileInfo = {"actor_npc_0", 1, "first"};
        catalogue->allPatchInfo = {bundle};
        catalogue->InitializeInPlayer("", m_folder.Path());
        AssetBundleManager::Instance()->SetAllPatchInfo(catalogue);
        m_server.Handle(AnnasPicture, [this](const standin::Request& request) {
            m_keysAskedWith.push_back(request.Header("If-None-Match"));
            standin::Response response{.body = m_picture};
            if (!m_key.empty()) response.headers = {{"ETag", m_key}};
            return response;
        });
        Open();
    }

    /// The holder, as it is made at each start.
    void Open() { m_thumbnails = engine::GameObject::Make("ThumbnailTF")->AddComponent<ThumbnailTF>(); }
    void Reopen() {
        engine::DestroyNow(&m_thumbnails->Owner());
        Open();
    }
    static void ChangeAvatars(const std::string& hash) {
        AssetBundleManager::Instance()->allPatchInfo()->allPatchInfo[0]->fileInfo.hash = hash;
    }

    /// The width of the picture that comes, or 0 for none.
    int Fetch(const UserPartsData& parts) {
        Ref<engine::Texture> shown;
        m_thumbnails->GetThumbnailAsync(
            parts, ThumbnailTF::ThumbnailLoaded([&](const Ref<engine::Texture>& texture) { shown = texture; }));
        EXPECT_FALSE(shown);
        // A frame in which an answer is due doesn't count.
        for (int frame = 0; frame < 100 && !shown; frame += engine::Http::ActiveCount() == 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            RunFrame(0.01);
        }
        return shown ? shown->Width() : 0;
    }
    std::vector<std::string> TakeKeysAskedWith() { return std::exchange(m_keysAskedWith, {}); }
    std::string StoredFile() const {
        return engine::Folders::PersistentData() + "/LocalCache/ThumbnailTF/" +
               std::to_string(UserPartsData{1, 2, 3, 4, 0, 0, 7, 8}.GetHashCode());
    }

    standin::Server m_server;
    std::string m_picture = PictureOf(8);
    std::string m_key = "\"one\"";
    std::vector<std::string> m_keysAskedWith; // one for each request that came
    Ref<ThumbnailTF> m_thumbnails;
};

using Keys = std::vector<std::string>;

} // namespace

TEST_F(ThumbnailTest, FetchesAPictureOnceAndAsksAgainWhenAvatarsChange) {
    EXPECT_EQ(Fetch(Anna), 8);
    UserPartsData otherShoes = Anna;
    otherShoes.shoes = 99;
    EXPECT_EQ(Fetch(otherShoes), 8);
    Reopen();
    EXPECT_EQ(Fetch(Anna), 8);
    EXPECT_EQ(TakeKeysAskedWith(), Keys{""});

    ChangeAvatars("second");
    Reopen();
    EXPECT_EQ(Fetch(Anna), 8); // the server says that it is still the latest
    EXPECT_EQ(TakeKeysAskedWith(), Keys{"\"one\""});

    ChangeAvatars("third");
    m_picture = PictureOf(16);
    m_key = "\"two\"";
    Reopen();
    EXPECT_EQ(Fetch(Anna), 16);

    // Without a key nothing says that a picture is the last one.
    m_key.clear();
    for (const int width : {24, 32}) {
        m_picture = PictureOf(width);
        ChangeAvatars(std::to_string(width));
        Reopen();
        EXPECT_EQ(Fetch(Anna), width);
    }
}

TEST_F(ThumbnailTest, ADamagedPictureIsFetchedAnew) {
    EXPECT_EQ(Fetch(Anna), 8);
    for (const bool isGone : {false, true}) {
        Reopen();
        ASSERT_TRUE(engine::Files::Write(StoredFile(), "damaged"));
        if (isGone) std::filesystem::remove(StoredFile());
        TakeKeysAskedWith();
        EXPECT_EQ(Fetch(Anna), 8);
        EXPECT_EQ(TakeKeysAskedWith(), Keys{""});
    }
}

TEST_F(ThumbnailTest, AHugePictureIsNone) {
    m_picture = PictureOf(1025);
    EXPECT_EQ(Fetch(Anna), 0);
}

TEST_F(ThumbnailTest, GivesUpAfterThreeRequests) {
    m_server.SetFault(AnnasPicture, {.kind = standin::Fault::Kind::Refuse});
    EXPECT_EQ(Fetch(Anna), 0);
    EXPECT_EQ(m_server.RequestCount(AnnasPicture), 3);

    // Nobody asks for who has gone.
    const Ref<engine::GameObject> list = engine::GameObject::Make("List");
    m_thumbnails->GetThumbnailAsync(Anna, ThumbnailTF::ThumbnailLoaded(list, [](const Ref<engine::Texture>&) {}));
    engine::DestroyNow(list);
    m_engine->RunFrames(5);
    EXPECT_EQ(m_server.RequestCount(AnnasPicture), 3);
}

/// The list drops its own requests, also the one that is under way.
TEST_F(ThumbnailTest, AListThatClosesLeavesOthersTheirPictures) {
    std::string shown;
    const auto ask = [&](const char* name) {
        const Ref<engine::Component> part = engine::GameObject::Make(name)->AddComponent<engine::RawImage>();
        m_thumbnails->GetThumbnailAsync(
            Anna, ThumbnailTF::ThumbnailLoaded(part, [&shown, name](const Ref<engine::Texture>&) { shown += name; }));
        return part;
    };
    const Ref<engine::Component> cell = ask("cell ");
    ask("portrait ");
    m_engine->RunFrames(2);
    cell->Owner().SetActive(false);
    m_thumbnails->ClearCache();
    EXPECT_EQ(Fetch(Anna), 8);
    EXPECT_EQ(shown, "portrait ");
}

TEST_F(ThumbnailTest, APictureThatIsShownBeyondItsStoresEndGoesOnceItIsNot) {
    engine::AssetRef<engine::Texture> shown;
    {
        LocalCache cache("Shown", 1000);
        cache.Add(1, "key", PictureOf(8));
        shown = cache.GetAsTexture2D(1);
    }
    const Ref<engine::Texture> picture = shown;
    EXPECT_TRUE(picture);
    shown = nullptr;
    LocalCache("Shown", 1000).UnloadAll();
    EXPECT_FALSE(picture);
}

TEST_F(ThumbnailTest, ThePicturesStoredFirstGoFirst) {
    const auto store = [](int id) {
        LocalCache cache("Sizes", 250);
        cache.Add(id, "key", std::string(100, 'x'));
    };
    const std::string folder = engine::Folders::PersistentData() + "/LocalCache/Sizes/";
    for (const int id : {-1, 2, 3}) {
        store(id);
        std::filesystem::last_write_time(folder + std::to_string(id),
                                         std::filesystem::file_time_type::clock::now() - std::chrono::hours(10 - id));
    }
    store(3);
    EXPECT_FALSE(engine::Files::Exists(folder + "-1"));
    EXPECT_TRUE(engine::Files::Exists(folder + "2"));
    EXPECT_FALSE(LocalCache("Sizes", 250).GetValidKey(-1));
    EXPECT_EQ(LocalCache("Sizes", 250).GetValidKey(2), "key");
}
