#include "engine/base/Log.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/crash/Secrets.h"
#include "sdk/crash/ZTCrashAndroid.h"
#include "sdk/desktop/Desktop.h"
#include "tests/ExpectedErrors.h"
#include "tests/SampleContent.h"
#include "tests/SpendProcess.h"

#include <sstream>

namespace game {

// The two are outside of the nameless namespace, so that a stack can name them.
struct CrashingPart {
    // Must not be inlined: it needs a frame of its own for the stacks to show its name.
    [[gnu::noinline]] static engine::Error Fail(const std::string& message);
};
// A type derived from engine::Error, which the reporter treats differently from engine::Error
// itself when nobody catches it.
struct SpecialError : engine::Error {
    using Error::Error;
};

engine::Error CrashingPart::Fail(const std::string& message) {
    return engine::Error(message);
}

namespace {

class CrashReporter : public testing::Test {
protected:
    CrashReporter() {
        SpendProcess();
        engine::Folders::Use(engine::Folders::Below(m_folder.Path()));
        Desktop::Natives();
        ZTCrashAndroid::SetOutput(&m_output);
    }
    // The library was given the address of m_output, so it is withdrawn here, before the members
    // are destroyed.
    ~CrashReporter() override { ZTCrashAndroid::SetOutput(nullptr); }

    // A missing file reads as an empty text, the same as no reports.
    static std::string File() {
        const auto text = engine::Files::Read(engine::Folders::PersistentData() + "/CrashReports.jsonl");
        return text ? *text : "";
    }
    /// Gives that member of each report.
    static std::vector<std::string> Reported(const char* member) {
        // Each line must be JSON that holds the member as text, since the results are used without
        // a check.
        std::vector<std::string> values;
        std::istringstream lines(File());
        for (std::string line; std::getline(lines, line);)
            values.push_back(*engine::JsonValue::Parse(line)->Find(member)->AsText());
        return values;
    }

    using Texts = std::vector<std::string>;
    TemporaryFolder m_folder;
    std::ostringstream m_output;
};

TEST_F(CrashReporter, ReportsComeWithWhatLedToThemAndWithoutSecrets) {
    // Leaves no trace: the names expected below start with "slow".
    ZTCrash::ReportCustomLog("too early", "");
    ZTCrash::Init("game");
    ZTCrash::Init("game");
    EXPECT_EQ(m_output.str(), "ZTCrash is already initialized.");
    ZTCrash::SetUserKey("player");
    ZTCrash::LeaveBreadcrumb("[Scene] Title->Lobby otp=hush");
    ZTCrash::ReportCustomLog("slow", "https://host/a?token=hush");
    ZTCrash::LogHandledException(CrashingPart::Fail(R"(bad {"gameToken": "hush"})"));
    ZTCrash::LogHandledException(std::out_of_range("loginKey: hush"));

    const ExpectedErrors expected;
    // Makes no report. The two of kind "crash" come from the Assert and the Exception after it.
    engine::Log::Error("only an error");
    engine::Log::Write(engine::LogType::Assert, "key=hush");
    engine::Log::SetStackKind(engine::LogType::Exception, engine::StackKind::ScriptOnly);
    engine::Log::Exception(CrashingPart::Fail("key=hush"), "A step");

    EXPECT_EQ(Reported("kind"), (Texts{"custom", "handled", "handled", "crash", "crash"}));
    EXPECT_EQ(Reported("name"), (Texts{"slow", "Error", "out_of_range", "key=***", "A step: engine::Error: key=***"}));
    const Texts stacks = Reported("stack");
    // The stack of a handled engine error starts at the function that made it, written with a dot
    // and without the namespace. The logged exception at index 4 keeps the C++ spelling.
    EXPECT_TRUE(stacks.at(1).starts_with("CrashingPart.Fail\n")) << stacks[1];
    // Index 2 is the standard exception and index 3 the Assert; neither brings a stack.
    EXPECT_EQ(stacks.at(2) + stacks.at(3), "");
    EXPECT_NE(stacks.at(4).find("CrashingPart::Fail"), std::string::npos);
    // Only the value after "otp=" is masked; the rest of the breadcrumb stays readable.
    EXPECT_NE(File().find(R"("user":"player"},"breadcrumbs":["[Scene] Title->Lobby otp=***"])"), std::string::npos);
    EXPECT_EQ(File().find("hush"), std::string::npos);
}

TEST_F(CrashReporter, OnlyThePlainErrorIsReportedWhenNobodyHandlesIt) {
    const auto crash = [](auto error) noexcept {
        ZTCrash::Init("game");
        // An exception that leaves a thread's function ends in std::terminate. On the test's own
        // thread the framework could catch it first.
        std::thread([&] { throw error; }).join();
    };
    GTEST_FLAG_SET(death_test_style, "fast"); // the child writes to this test's folder
    EXPECT_DEATH(crash(SpecialError("special")), "special");
    EXPECT_DEATH(crash(engine::Error("plain")), "plain");
    // Both children wrote to the same folder, yet there is one report: SpecialError ended its
    // process without any.
    EXPECT_EQ(Reported("message"), Texts{"plain"});
}

TEST_F(CrashReporter, ALibraryThatFailsStopsNothing) {
    ZTCrash::Init("game");
    // Removed only after Init has succeeded, so it is the later report that fails. The failure
    // becomes a message in the output and does not reach the caller of Log::Write.
    Desktop::Natives().Remove(ZTCrashAndroid::EntryClass);
    const ExpectedErrors expected("broken");
    engine::Log::Write(engine::LogType::Assert, "broken");
    EXPECT_NE(m_output.str().find("Unable to log a crash exception"), std::string::npos);
}

TEST_F(CrashReporter, DoesNotStartOnAnotherPlatformOrWithoutItsLibrary) {
    engine::SystemFacts otherPhone;
    otherPhone.platform = "ios";
    engine::SystemFacts::Use(otherPhone);
    ZTCrash::Init("game");
    // Back to the default facts, so that the removed class is what stops the second Init.
    engine::SystemFacts::Use({});
    Desktop::Natives().Remove(ZTCrashAndroid::EntryClass);
    ZTCrash::Init("game");
    ZTCrash::LeaveBreadcrumb("dropped");
    // The text runs from the end of the first message straight into the second, which proves both,
    // their order, and that nothing was written between them.
    EXPECT_NE(m_output.str().find("will not be enabledZTCrash failed to initialize."), std::string::npos);
}

TEST_F(CrashReporter, TheInnermostErrorStandsFirst) {
    try {
        try {
            throw std::out_of_range("inner");
        } catch (...) {
            // The object thrown here is a wrapper that derives from SpecialError and carries the
            // inner exception; the text still names SpecialError.
            std::throw_with_nested(SpecialError("outer"));
        }
    } catch (const std::exception& error) {
        const std::string text = ZTCrashAndroid::makeStacktrace(error);
        EXPECT_TRUE(text.starts_with("std.out_of_range : inner\r\n\r\ngame.SpecialError : outer\r\n")) << text;
    }
}

TEST(Secrets, AreHiddenByTheirNames) {
    // Pairs of a text and what may be shown of it. A text that is JSON as a whole loses its
    // spacing, while other text keeps it around the mask. JSON within a string keeps its escapes,
    // null and empty values stay, and a value cut off before its closing quote is still hidden. In
    // an address the mask reaches to the last @ before the path, so "me:p@ss@host/a@b" becomes
    // "***@host/a@b".
    const std::pair<const char*, const char*> cases[] = {
        {R"({"gameToken":"a b", "level": 3, "gameKey": 77})", R"({"gameToken":"***","level":3,"gameKey":"***"})"},
        {R"(body "{\"otp\":\"123\"}")", R"(body "{\"otp\":\"***\"}")"},
        {R"({"password":"a\"b\\", "next": "c"})", R"({"password":"***","next":"c"})"},
        {"{\"otp\"\n:\t\"HUSH\"}", R"({"otp":"***"})"},
        {R"({"token":{"value":"HUSH"},"otp":["HUSH"],"sessID":"S-1","reply":"{\"clientID\" : \"C-1\"}","key":null})",
         R"({"token":"***","otp":"***","sessID":"***","reply":"{\"clientID\":\"***\"}","key":null})"},
        {"Failed : {\"otp\"\t:\n[\"HUSH\"]}", "Failed : {\"otp\"\t:\n***"},
        {R"("{\"secret\":\"a\\\"b\"}" token="cut o)", R"("{\"secret\":\"***\"}" token="***)"},
        {"https://host:80/a?Signature=x==&b=1", "https://host:80/a?Signature=***&b=1"},
        {"ftp://me:p@ss@host/a@b", "ftp://***@host/a@b"},
        {R"("token": "", "next": "a")", R"("token": "", "next": "a")"},
        {"engine::Key::Name at 10:30, code=5, key=", "engine::Key::Name at 10:30, code=5, key="},
    };
    for (const auto& [text, shown] : cases)
        EXPECT_EQ(WithoutSecrets(text), shown);
}

} // namespace
} // namespace game
