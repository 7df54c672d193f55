// The library's clients against the stand-ins of their services.

#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "devtools/UploadLog.h"
#include "devtools/studio/Global.h"
#include "devtools/studio/network/NetworkManager.h"
#include "devtools/studio/network/WebServices.h"
#include "devtools/studio/release/Programs.h"
#include "devtools/studio/release/QZAkamai.h"
#include "devtools/studio/release/StorageOperations.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"
#include "engine/platform/SystemFacts.h"
#include "sample/servers/services/Services.h"
#include "tests/devtools/ToolFixture.h"

namespace game {

namespace {

using namespace Zanthor::AmazonAWS;
using namespace Vantor;
namespace Account = standin::ServiceAccount;
using standin::Fault;

class Services : public ToolTest {
public:
    Services() {
        standin::ServeServices(server, Path("services"));
        storage = new Settings(Account::AccessKeyID, Account::SecretAccessKey, Account::Bucket,
                               server.Url(standin::StoragePath), "root");
        storage->SetDistributionID(Account::Distribution);
        storage->SetInvalidationDomain(server.Url(""));
    }

    /// The settings as a release machine has them.
    void ShipStorageSettings() const {
        Ship("Developer/StorageSettings.asset",
             engine::Format(R"(AmazonAWS.Settings {{ m_AccessKeyID = "{0}", m_SecretAccessKey = "{1}",
                                   m_BucketName = "{2}", m_BucketDomain = "{3}", m_DistributionID = "{4}",
                                   m_InvalidationDomain = "{5}" }})",
                            Account::AccessKeyID, Account::SecretAccessKey, Account::Bucket, storage->bucketDomain(),
                            Account::Distribution, server.Url("")));
    }

    void Answer(const std::string& path, int status, std::string body) {
        server.SetFault(path, {.kind = Fault::Kind::Answer, .answer = {status, std::move(body), {}}});
    }
    void Settle() {
        RunUntil([] { return engine::Http::ActiveCount() == 0; });
        m_engine.RunFrame();
    }

    // Each of these runs a client, and gives in words how that went.

    std::string PostLog(std::string_view name, std::string_view key = Account::LogKey) const {
        const UploadLog::Posting posting = UploadLog::PostLog("DEV", tools.logUploadURL, key, name, "one\r\n--two");
        return (posting ? "stored: " : "failed: ") + posting.text;
    }
    std::string Await(const std::shared_ptr<Operation>& operation) {
        if (!operation) return "nothing";
        RunUntil([&] { return !operation->keepWaiting(); });
        return engine::ToText(operation->responseCode());
    }
    std::string Put(std::string_view remotePath, const std::string& content = "content") {
        return Await(PutObject::CreateAsyncOperation(storage, folder.Write("upload", content), remotePath));
    }
    std::string Translate(std::string_view text, std::string_view to) {
        Ship(tools);
        std::string translated = "no call";
        GoogleTranslationAPI::Translate(text, "en", to, [&](const std::string& result) { translated = result; });
        Settle();
        return translated;
    }
    std::string ReportBug() {
        Ship(tools);
        BugTracking::Test();
        Settle();
        return Read("services/bugs.txt");
    }
    std::string Purge(std::vector<std::string> commandLine) {
        Ship(tools);
        engine::SystemFacts facts;
        facts.commandLine = std::move(commandLine);
        engine::SystemFacts::Use(facts);
        const bool isPurged = QZAkamai::CommandPurge_Patch();
        return (isPurged ? "purged " : "failed ") + Read("services/purges.txt");
    }
    std::string PurgeBy(const std::string& script) {
        tools.purgeProgram = folder.Write("program", "#!/bin/sh\n" + script);
        std::filesystem::permissions(tools.purgeProgram, std::filesystem::perms::owner_all);
        return Purge({"-android", "true"});
    }

    standin::Server server;
    ToolSettings tools = [this] {
        ToolSettings settings = standin::ToolSettingsFor(server, "sample");
        settings.cdnHost = "http://cdn";
        return settings;
    }();
    engine::AssetRef<Settings> storage;
};

struct Case {
    const char* name;
    std::string (*run)(Services&);
    const char* expected;
};

void PrintTo(const Case& each, std::ostream* stream) {
    *stream << each.name;
}

const Case Cases[] = {
    {"LogArrivesUnderItsTarget",
     [](Services& test) {
         const std::string outcome = test.PostLog("a.log");
         return outcome + ' ' + test.Read("services/logs/dev/a.log");
     },
     "stored: success one\r\n--two"},
    {"LogNameStaysOneName",
     [](Services& test) {
         test.PostLog("../Phone \"X\"\r\n.log");
         return engine::Files::List(test.Path("services/logs/dev"))->at(0);
     },
     "..%2FPhone %22X%22%0D%0A.log"},
    {"LogWithAnotherKey", [](Services& test) { return test.PostLog("a.log", "000000000"); }, "failed: wrong hash"},
    {"LogMeetsAnErrorPage",
     [](Services& test) {
         test.Answer(standin::LogUploadPath, 500, "no success");
         return test.PostLog("a.log");
     },
     "failed: HTTP status 500"},
    {"LogGetsNoReply",
     [](Services& test) {
         test.server.SetFault(standin::LogUploadPath, {.kind = Fault::Kind::Stall});
         return UploadLog::PostLog("dev", test.tools.logUploadURL, "1", "a.log", "", std::chrono::milliseconds(50))
             .text;
     },
     "timeout!"},
    {"LogFileGoesByTheSettings",
     [](Services& test) {
         const auto config = std::make_shared<CDNConfig>();
         config->webServerTarget = "Live";
         Config::Instance().SetCdnConfig(config);
         const std::string file = test.folder.Write("Log.txt", "lines");
         const bool withoutSettings = UploadLog::PostLogFile("a.log", file);
         test.Ship(test.tools);
         const bool withoutFile = UploadLog::PostLogFile("a.log", test.Path("missing"));
         const bool withBoth = UploadLog::PostLogFile("a.log", file);
         return engine::Format("{0} {1} {2} {3}", withoutSettings, withoutFile, withBoth,
                               test.Read("services/logs/live/a.log"));
     },
     "False False True lines"},
    {"LogTextGoesToTheZone",
     [](Services& test) {
         const auto config = std::make_shared<CDNConfig>();
         config->webServerTarget = "NotTheZone";
         Config::Instance().SetCdnConfig(config);
         test.Ship(test.tools);
         UploadLog::PostLogText("a.log", "한 line");
         return test.Read("services/logs/" + engine::ToLower(Config::Instance().cdnZone()) + "/a.log");
     },
     "한 line"},

    {"ObjectIsPutReadAndDeleted",
     [](Services& test) {
         const std::string path = "/a b/100%+#한?.txt";
         std::string story = test.Put(path);
         story += ' ' + test.Read("services/storage/root" + path);
         const auto get = GetObject::CreateAsyncOperation(test.storage, path);
         story += ' ' + test.Await(get);
         story += ' ' + get->responseAsText();
         story += ' ' + test.Await(DeleteObject::CreateAsyncOperation(test.storage, path));
         return story + ' ' + test.Await(GetObject::CreateAsyncOperation(test.storage, path));
     },
     "200 content 200 content 204 404"},
    {"EmptyObjectIsPut", [](Services& test) { return test.Put("empty", ""); }, "200"},
    {"ObjectWithAnotherSecret",
     [](Services& test) {
         test.storage->SetSecretAccessKey("guess");
         return test.Put("a");
     },
     "403"},
    {"ObjectOutsideTheRoot", [](Services& test) { return test.Put("a/../../b"); }, "nothing"},
    {"InvalidationListsItsPaths",
     [](Services& test) {
         const std::string code = test.Await(CreateInvalidation::CreateAsyncOperation(test.storage, {"a", "//<b>&"}));
         return code + ' ' + test.Read("services/invalidations.txt");
     },
     "201 /a\n/<b>&\n"},
    {"InvalidationIsSignedAsCurlSignsIt",
     [](Services& test) {
         // Client and stand-in are both ours; this shows that the stand-in takes what another signer makes.
         return Programs::Run("/usr/bin/curl",
                              {"--silent", "--aws-sigv4", "aws:amz:us-east-1:cloudfront", "--user",
                               engine::Format("{0}:{1}", Account::AccessKeyID, Account::SecretAccessKey), "--header",
                               "Content-Type: text/xml", "--data",
                               "<InvalidationBatch><Paths><Quantity>0</Quantity></Paths></InvalidationBatch>",
                               test.server.Url("/2018-11-05/distribution/SAMPLEDISTRIBUTION/invalidation")})
             .value()
             .standard;
     },
     "<Invalidation><Status>Completed</Status></Invalidation>"},
    {"ProceduresNeedTheReleaseSettings",
     [](Services& test) {
         std::ofstream(engine::Folders::ApplicationData() + "/link.xml") << "<link/>";
         std::string story = engine::ToText(PutObject::Test());
         test.ShipStorageSettings();
         for (const auto procedure :
              {PutObject::Test, GetObject::Test, DeleteObject::Test, GetObject::Test, CreateInvalidation::Test})
             story += ' ' + engine::ToText(procedure());
         return story;
     },
     "False True True True False True"},
    {"ListingThatNeverEnds",
     [](Services& test) {
         test.ShipStorageSettings();
         test.Answer(standin::StoragePath + std::string("/"), 200,
                     "<ListBucketResult><NextContinuationToken>again</NextContinuationToken></ListBucketResult>");
         return engine::ToText(ListObjects::Test());
     },
     "False"},

    {"BugIsReported", [](Services& test) { return test.ReportBug(); },
     R"({"gamecode":"sample","bundleVer":"1.2.0","platform":"Android","pid":"test","type":0,"context":"testtesttest"})"
     "\n"},
    {"SentencesAreTranslated",
     [](Services& test) { return test.Translate("Thank you. R&D + 1%. Good morning.", "ko"); },
     "고맙습니다. R&D + 1%. 좋은 아침입니다."},
    {"LanguageAddsNoParameter", [](Services& test) { return test.Translate("Thank you.", "ko&q=other"); },
     "Thank you."},
    {"TranslationOfAnotherShape",
     [](Services& test) {
         test.Answer("/translate_a/single", 200, R"([[["a","b",null,null,1]],null])");
         return test.Translate("b", "ko");
     },
     ""},
    {"RequestTellsAReplyFromNone",
     [](Services& test) {
         test.Answer("/page", 404, "not here");
         test.server.SetFault("/gone", {.kind = Fault::Kind::Refuse});
         std::string story;
         NetworkRequest request;
         request.OnSuccess = [&](const NetworkRequest&, const std::string& result) { story += result; };
         request.OnFail = [&](const NetworkRequest&) { story += ", failed"; };
         for (const char* path : {"/page", "/gone"}) {
             request.uri = test.server.Url(path);
             Global::System().Network().Send(request);
             test.Settle();
         }
         return story;
     },
     "not here, failed"},

    {"PurgeOfBothPlatforms",
     [](Services& test) {
         return test.Purge({"-ios", "true", "-android", "!false", "-cdnZone", "dev", "-version", "1"});
     },
     "purged http://cdn/dev/1/android/patch_android.json\nhttp://cdn/dev/1/android/assetBundleGroups.json\n"
     "http://cdn/dev/1/ios/patch_ios.json\nhttp://cdn/dev/1/ios/assetBundleGroups.json\n"},
    {"PurgeZoneIsNoCommand",
     [](Services& test) { return test.Purge({"-ios", "true", "-cdnZone", "\" --host \"$(id)", "-version", "1"}); },
     "purged http://cdn/\" --host \"$(id)/1/ios/patch_ios.json\n"
     "http://cdn/\" --host \"$(id)/1/ios/assetBundleGroups.json\n"},
    {"PurgeZoneAddsNoAddress", [](Services& test) { return test.Purge({"-ios", "true", "-cdnZone", "a,http://b"}); },
     "failed "},
    {"PurgeOfNoPlatform", [](Services& test) { return test.Purge({"-cdnZone", "dev"}); }, "failed "},
    {"PurgeWithAnotherSecret",
     [](Services& test) {
         test.tools.purgeSecret = "guess";
         return test.Purge({"-ios", "true"});
     },
     "failed "},
    {"PurgeWithoutItsProgram",
     [](Services& test) {
         test.tools.purgeProgram = test.Path("missing");
         return test.Purge({"-ios", "true"});
     },
     "failed "},
    {"PurgeProgramWritesMuch",
     [](Services& test) { return test.PurgeBy(R"(seq 100000; echo '<p>{"a":[{"httpStatus":"201"}]}<')"); }, "purged "},
    {"PurgeProgramWarnsMuch",
     [](Services& test) { return test.PurgeBy(R"(seq 100000 >&2; echo '<p>{"httpStatus":201}<')"); }, "failed "},
    {"PurgeBodyIsJson", [](Services&) { return QZAkamai::CreateRequestData({"http://cdn/a", "\"b"}); },
     R"({"objects":["http://cdn/a","\"b"]})"},
    {"PurgeAnswerHasNoEnd", [](Services& test) { return test.PurgeBy(R"(echo '<p>{"httpStatus":201}')"); }, "failed "},
};

class ServiceCases : public Services, public testing::WithParamInterface<Case> {};

TEST_P(ServiceCases, Ends) {
    EXPECT_EQ(GetParam().run(*this), GetParam().expected);
}

INSTANTIATE_TEST_SUITE_P(Each, ServiceCases, testing::ValuesIn(Cases),
                         [](const auto& each) { return each.param.name; });

TEST_F(Services, PruningGoesThroughAllPagesAndKeepsTheLastTwoHours) {
    const std::string build = "services/storage/fennik/qa_google/1.0.0/android/";
    const auto newest = std::chrono::floor<std::chrono::seconds>(std::filesystem::file_time_type::clock::now());
    const auto add = [&](const std::string& name, int minutesOlder) {
        std::filesystem::last_write_time(folder.Write(build + name, ""), newest - std::chrono::minutes(minutesOlder));
    };
    for (int number = 0; number < 1500; ++number)
        add("old & " + std::to_string(number), 121);
    add("kept", 120);
    add("newest", 0);
    add("../beside", 500);

    ShipStorageSettings();
    EXPECT_TRUE(ListObjects::Test());
    EXPECT_EQ(*engine::Files::List(Path(build)), (std::vector<std::string>{"kept", "newest"}));
    EXPECT_TRUE(Has(build + "../beside"));
    EXPECT_EQ(server.RequestCount(standin::StoragePath + std::string("/")), 2 + 2);
}

TEST_F(Services, AScriptIsStartedWithoutWaitingAndWithoutAShell) {
    EXPECT_FALSE(Utils::ExecuteBat(Path("missing")));
    const std::string script = folder.Write("a; b", R"(#!/bin/sh
        cd "${0%/*}" || exit
        while [ -e "$0" ] && [ ! -e go ]; do sleep 0.01; done
        : > done)");
    std::filesystem::permissions(script, std::filesystem::perms::owner_all);
    ASSERT_TRUE(Utils::ExecuteBat(script));
    folder.Write("go", "");
    RunUntil([this] { return Has("done"); });
}

// The stand-in shares its digests with the client. These values were worked out with other programs.
TEST_F(Services, SignaturesAndKeysAreTheKnownOnes) {
    const std::string date = Settings::GetDate(1551794587);
    EXPECT_EQ(date, "Tue, 05 Mar 2019 14:03:07 GMT");
    EXPECT_EQ(storage->GetAuthorization("PUT", "md5", "text/plain", date, "root", "/a"),
              "AWS SAMPLEKEYID:94POM2y+w3TJkGmqI2hKzdbNMIA=");
    EXPECT_EQ(Utils::ToHex(UploadLog::KeyFromKey("123456789", 40)),
              "25f9e794323b453885f5181f1b624d0b5927c5d64d94a5786f90003aa26d01590806c3aa40616a69");
    EXPECT_NE(UploadLog::GenerateCryptoHash("log", "1"), UploadLog::GenerateCryptoHash("log", "1"));

    storage->SetBucketDomain("bucket.example");
    storage->SetRootDirectory("");
    EXPECT_EQ(storage->GetRemoteURL("/a"), "https://bucket.example/a");
}

} // namespace

} // namespace game
