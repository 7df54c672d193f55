/*
 * Checks which source a setting comes from, how encrypted configuration files are read back and
 * how client versions are compared. The fixture puts a built-in settings asset into the test
 * folder and hands the downloaded files over as finished objects, so a test can put the same
 * questions to Config before and after they arrive. Developer preferences lie in the engine
 * settings and win only in a debug build. The encryption tests pass what GetEncryptedData returns
 * on to the Read functions, which give a null pointer for a file they can't use.
 */
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "engine/platform/SystemFacts.h"
#include "tests/core/ClientFixture.h"

using namespace game;

namespace {

// Changes one fact in a copy and puts the whole copy back, so that the other facts of the device
// stay as they are. It works in the middle of a test too, since Config looks at the flag again
// when it is next asked.
void SetDebugBuild(bool isDebugBuild) {
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.isDebugBuild = isDebugBuild;
    engine::SystemFacts::Use(facts);
}

class ConfigTest : public ClientFixture {
protected:
    ConfigTest() {
        m_folder.Write(
            "content/MainFrameSettings.asset",
            R"(MainFrameSettings { m_CdnURL = "http://built/in" m_UseZanthorS = true m_ServiceCode = "kr" })");
    }

    /// Sets the configuration as it is after the downloads.
    static void UseFiles(const CDNConfig& config) {
        Config::Instance().SetCdnConfig(std::make_shared<CDNConfig>(config));
        Config::Instance().SetCdnServerConfig(
            std::make_shared<CDNServerConfig>(CDNServerConfig{"http://from/file", true}));
    }
};

TEST_F(ConfigTest, ReleaseBuildAsksFilesThenBuildThenConstants) {
    engine::Settings::SetText("CDNURL", "http://developer"); // counts for nothing here
    const Config& config = Config::Instance();
    EXPECT_EQ(config.cdnURL(), "http://built/in");
    EXPECT_EQ(config.webServerURL(), "");
    // No file has been set yet and the asset doesn't name these, so the constants 10, 3 and 30 are
    // what is left.
    EXPECT_EQ(config.webServerTimeout(), 10);
    EXPECT_EQ(config.webServerRetryCount(), 3);
    EXPECT_EQ(config.bundleRequestTimeout(), 30);
    EXPECT_EQ(config.zanthorSZone(), "dev");
    EXPECT_TRUE(config.useDebugLog());
    EXPECT_TRUE(config.titleChannelConnect());
    EXPECT_FALSE(config.saveLogFile());
    EXPECT_FALSE(config.isService_Japan());
    EXPECT_EQ(config.assetBundleRemoteDirectory(), "1.0.0/android");

    CDNConfig file;
    file.bundleParallelDownloadCount = -1;
    file.titleChannelConnect = true;
    file.webServerPacketEachTimeout.dictionary["GetNotice"] = 25;
    UseFiles(file);
    EXPECT_EQ(config.webServerURL(), "http://from/file");
    EXPECT_EQ(config.webServerTimeout(), 10); // 0 makes no sense here
    // A packet's own entry goes before the general timeout: GetNotice has one and gets 25, Login
    // has none and gets the 10 from above.
    EXPECT_EQ(config.GetWebServerTimeout("Login"), 10.0f);
    EXPECT_EQ(config.GetWebServerTimeout("GetNotice"), 25.0f);
    // Here the file's 0 is taken as an answer and replaces the constant 3, unlike the timeout's 0.
    // The parallel download count of -1 is passed over again and gives 3.
    EXPECT_EQ(config.webServerRetryCount(), 0);
    EXPECT_EQ(config.bundleParallelDownloadCount(), 3);
    EXPECT_FALSE(config.titleChannelConnect()); // without the game centre
    // This was true while there was no file. The false that the file holds by default counts as a
    // value, not as a gap.
    EXPECT_FALSE(config.useDebugLog());
}

TEST_F(ConfigTest, DevelopersGoFirstButNotBeforeAFileTheyAskedFor) {
    SetDebugBuild(true);
    engine::Settings::SetText("CDNURL", "http://developer");
    engine::Settings::SetText("CustomWebServerURL", "http://own/server");
    engine::Settings::SetInt("ZanthorSZone", 1);
    engine::Settings::SetInt("SetConfigurationsBy", static_cast<int>(SetConfigurationsBy::Customized));
    Config& config = Config::Instance();
    // The files are there from the start, so the developer's values below have to win against them
    // and not merely fill gaps.
    UseFiles({});
    EXPECT_EQ(config.cdnURL(), "http://developer");
    EXPECT_EQ(config.webServerURL(), "http://own/server");
    EXPECT_EQ(config.zanthorSZone(), "real");
    EXPECT_TRUE(config.useDebugLog());

    // From here the file decides on the web server and the debug log, while the CDN address
    // remains the developer's.
    config.testConfig().setConfigurationsByPref.Set(static_cast<int>(SetConfigurationsBy::CDN));
    EXPECT_EQ(config.cdnURL(), "http://developer");
    EXPECT_EQ(config.webServerURL(), "http://from/file");
    EXPECT_FALSE(config.useDebugLog());
    // While the file's values are chosen, the preference refuses a new address and says so by
    // returning false. The old one is kept and appears again below.
    EXPECT_FALSE(config.testConfig().webServerURLPref.Set("http://other"));

    // The developer's values start from the file's, for the time when they count again.
    config.SetTestConfigByCDNConfig();
    // The debug log now has the false copied from the file, where it was true before. The
    // developer's own server address was not overwritten by that copy.
    config.testConfig().setConfigurationsByPref.Set(static_cast<int>(SetConfigurationsBy::BuiltIn));
    EXPECT_FALSE(config.useDebugLog());
    EXPECT_EQ(config.webServerURL(), "http://own/server");

    // The preferences are still stored; the build flag alone is enough to send the question back
    // to the asset.
    SetDebugBuild(false);
    EXPECT_EQ(config.cdnURL(), "http://built/in");
}

TEST_F(ConfigTest, BuildSettingsAreACopyOfTheirOwn) {
    MainFrameSettings::Stamp stamp;
    stamp.fileName = "b17";
    stamp.convertForAssetBundle = true;
    const engine::Ref<MainFrameSettings> settings = MainFrameSettingsFactory::Get();
    // The stamp changes only the object held here. The next Get returns another one, whose file
    // name is still empty.
    settings->Set(stamp);
    EXPECT_EQ(MainFrameSettingsFactory::Get()->fileName(), "");
    EXPECT_EQ(settings->loadTableType(), LoadTextAssetType::DataAsset);
    EXPECT_EQ(settings->loadActionType(), LoadTextAssetType::TextOrBinary);
    EXPECT_EQ(settings->cdnURL(), "http://built/in");
}

TEST_F(ConfigTest, PreferenceThatMayNotBeChangedIsNotRead) {
    bool mayChange = false;
    const auto make = [&] { return BoolPref("Dialog_IsAuto", true, [&] { return mayChange; }); };
    // The default is true and the stored 2 reads as false, so the result shows whether the stored
    // value was looked at: true while changes are forbidden, false once they are allowed.
    engine::Settings::SetInt("Dialog_IsAuto", 2); // only 1 is true
    BoolPref preference = make();
    EXPECT_TRUE(preference.value());
    EXPECT_FALSE(preference.Set(false));
    EXPECT_TRUE(preference.value());

    mayChange = true;
    // The lambda holds mayChange by reference, so an object made now finds the new permission.
    preference = make();
    EXPECT_FALSE(preference.value());
    // This succeeds but leaves the stored 2 alone, and a new object reads false once more. After
    // Reset a new object has the default true again.
    EXPECT_TRUE(preference.SetAsDefaultValue());
    EXPECT_FALSE(make().value()); // still stored
    preference.Reset();
    EXPECT_TRUE(make().value());
}

// Holds an unknown field with a list in it and a null. Read has to get past both, or the test
// below would have no configuration to look at.
constexpr const char* Json =
    R"({"webServerTarget": "live", "webServerTimeout": 15, "unknown": [1, 2], "marketURL": null,
    "webServerPacketEachTimeout": {"keys": [], "dictionary": {"Login": 30}}, "useMirrativ": true})";

TEST_F(ConfigTest, EncryptedFileComesBack) {
    const std::string file = Config::GetEncryptedData(Json, CDNConfig::GetAESKey()).value();
    const std::shared_ptr<CDNConfig> config = CDNConfig::Read(file);
    ASSERT_TRUE(config);
    EXPECT_EQ(config->webServerTarget, "live");
    EXPECT_EQ(config->webServerTimeout, 15);
    EXPECT_EQ(config->webServerPacketEachTimeout.dictionary.at("Login"), 30);
    EXPECT_TRUE(config->useMirrativ);
    // A field that the text doesn't name keeps its initial value.
    EXPECT_EQ(config->bundleParallelDownloadCount, 0);
    EXPECT_FALSE(CDNZoneConfig::Read(file)); // has another key
}

TEST_F(ConfigTest, DamagedFilesAreNoFiles) {
    const std::string key = CDNConfig::GetAESKey();
    const std::string file = Config::GetEncryptedData(Json, key).value();
    EXPECT_FALSE(CDNConfig::Read(""));
    EXPECT_FALSE(CDNConfig::Read(Json));
    // Tries each cut, from an empty text to one that lacks just the last byte.
    for (size_t length = 0; length < file.size(); ++length)
        EXPECT_FALSE(CDNConfig::Read(file.substr(0, length)));
    for (size_t index = 0; index < file.size(); ++index) {
        std::string damaged = file;
        damaged[index] ^= 1;
        (void)CDNConfig::Read(damaged); // whatever it says, it is read safely
    }
    // JSON allows blanks after the value, so the padding makes the text long enough without
    // changing its meaning.
    const std::string blanks(200, ' '); // what is too short can't be written
    // These decrypt well and fail later: a number given as text, a list and a null where an object
    // is needed.
    for (const char* json : {R"({"webServerTimeout": "15"})", "[1, 2]", "null"})
        EXPECT_FALSE(CDNConfig::Read(Config::GetEncryptedData(json + blanks, key).value())) << json;
    // The key has 17 characters, a length AES doesn't know, so there is no result at all.
    EXPECT_FALSE(Config::GetEncryptedData(Json, "no key of sixteen"));
    EXPECT_FALSE(CDNServerConfig::CreateByJson("{\"webServerURL\": \"http://cut"));
    EXPECT_TRUE(CDNServerConfig::CreateByJson(R"({"webServerURL": "http://whole", "useSecurityHttp": false})"));
}

TEST(CDNZoneConfigTest, ComparesVersions) {
    CDNZoneConfig zone;
    EXPECT_EQ(zone.GetVersionCheckResult("1.0.0"), VersionCheckResult::UpdateForcibly); // the file says nothing
    zone.clientMinVer = "1.0.0";
    zone.clientRecommendedVer = "1.2.0";
    const struct {
        const char* version;
        VersionCheckResult result;
    } cases[] = {{"0.9.9", VersionCheckResult::UpdateForcibly},    {"1.2", VersionCheckResult::UpdateForcibly},
                 {"1.1.5", VersionCheckResult::UpdateRecommended}, {"1.2.0", VersionCheckResult::Success},
                 {"1.10.0", VersionCheckResult::Success},          {"1.x.3", VersionCheckResult::Success}};
    // Versions are compared as numbers with two digits for each later part: 1.10.0 is 11000 and
    // passes 1.2.0, which is 10200, although it would sort before it as text. With only two parts,
    // 1.2 counts as too old.
    for (const auto& [version, result] : cases)
        EXPECT_EQ(zone.GetVersionCheckResult(version), result) << version;
    EXPECT_EQ(CDNZoneConfig::GetVersionValue("1.2.3"), 10203);
    EXPECT_EQ(CDNConfig::GetRemoteFilePath("dev", "1.2.3", "android"), "dev/1.2.3/config_android.json");
    EXPECT_EQ(CDNConfig::GetFileName("None"), "config.json");
}

} // namespace
