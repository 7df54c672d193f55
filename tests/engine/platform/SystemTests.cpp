/*
 * Checks three platform services against an environment the tests control: the choice of folders,
 * the language of a locale and the opening of web addresses. Values go into the process
 * environment through a scoped guard that puts the former state back, so one test doesn't leak
 * into the next. The opening test goes from end to end: a shell script placed first on PATH acts
 * as the opener and writes its arguments to a file, which the test waits for and reads.
 */
#include "engine/platform/AddressOpener.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

/// Sets a variable of the environment for as long as it lives.
class Variable {
public:
    Variable(const char* name, const std::string& value) : m_name(name) {
        if (const char* const before = std::getenv(name)) {
            // Copied, since the text behind getenv's pointer may change with the setenv below.
            m_before = before;
        }
        setenv(name, value.c_str(), 1);
    }
    // A variable that was not set before is removed again, not left empty, since getenv tells the
    // two apart.
    ~Variable() { m_before ? setenv(m_name, m_before->c_str(), 1) : unsetenv(m_name); }

private:
    const char* m_name;
    std::optional<std::string> m_before;
};

TEST(Folders, DesktopFoldersFollowTheUsersChoice) {
    const Variable home("HOME", "/home/player");
    const Variable data("XDG_DATA_HOME", "/elsewhere/data");
    // A cache path must be absolute to count, so the expected cache folder falls back to .cache
    // under HOME.
    const Variable cache("XDG_CACHE_HOME", "relative/is/ignored");
    const FolderSet folders = Folders::OnDesktop("game");
    EXPECT_EQ(folders.persistentData, "/elsewhere/data/game");
    EXPECT_EQ(folders.temporaryCache, "/home/player/.cache/game");
    // Files are deleted two levels above the application's data, so that level must still be ours.
    const auto twoAbove = std::filesystem::path(folders.applicationData).parent_path().parent_path().string();
    EXPECT_TRUE(twoAbove.starts_with("/elsewhere/data/game"));
}

TEST(SystemFacts, KnowsTheLanguageOfALocale) {
    const std::pair<const char*, SystemLanguage> cases[] = {
        {"ko_KR.UTF-8", SystemLanguage::Korean},
        {"ja", SystemLanguage::Japanese},
        {"zh_CN.UTF-8", SystemLanguage::SimplifiedChinese},
        {"zh_TW", SystemLanguage::TraditionalChinese},
        {"de_AT@euro", SystemLanguage::German},
        {"C.UTF-8", SystemLanguage::Unknown},
        {"", SystemLanguage::Unknown},
    };
    for (const auto& [locale, language] : cases) {
        EXPECT_EQ(LanguageOfLocale(locale), language) << locale;
    }
}

TEST(SystemFacts, OpensAllowedAddressesAsOneArgument) {
    const TemporaryFolder folder;
    const std::string opened = folder.Path() + "/opened";
    // Each argument is written with a bar after it, so an address split in two would read as
    // "a|b|". The text goes to another name first and is then moved, so the waiting loop below
    // can't find a half-written file.
    const std::string opener = folder.Write("xdg-open", "#!/bin/sh\nprintf '%s|' \"$@\" >" + opened + ".new\nmv " +
                                                            opened + ".new " + opened + "\n");
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    // The system's folders stay on the path because the script calls mv.
    const Variable path("PATH", folder.Path() + ":/bin:/usr/bin");

    EXPECT_FALSE(OpenWebAddress("https://example.com/before-an-opener-is-named"));
    AddressOpener::UseTheSystem();
    for (const char* const refused : {"file:///etc/passwd", "javascript:alert(1)", "-h", "http", "http://a b", ""}) {
        EXPECT_FALSE(OpenWebAddress(refused)) << refused;
    }
    // A shell would expand or split on these characters, so getting them back unchanged shows that
    // none has read the address.
    const std::string address = "https://example.com/?a=$(id)&b=;'\"`ls`";
    EXPECT_TRUE(OpenWebAddress(address));
    // The script may finish after the call has returned; the wait ends after 500 rounds of 10 ms,
    // about five seconds.
    for (int i = 0; i < 500 && !std::filesystem::exists(opened); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(ReadText(opened), address + "|");
    AddressOpener::Use(nullptr);
}

} // namespace
