/*
 * Checks that game options and the preferences of each user outlive a restart, and that damaged
 * values give way to defaults. Values are set through GameOption or UserPlayerPrefs and end up in
 * the engine's settings, where some tests look at them directly under their full keys. Restart
 * begins again on the same folder, so what was only changed in memory is lost. Two tests also
 * switch the global number format before the restart, because stored numbers must read the same in
 * any country.
 */
#include "core/prefs/GameOption.h"
#include "core/prefs/LocalSavePrefs.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "core/sound/SoundMng.h"
#include "engine/draw/device/Quality.h"
#include "engine/draw/device/Screen.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tests/ExpectedErrors.h"
#include "tests/SampleTables.h"
#include "tests/core/ClientFixture.h"

#include <fstream>
#include <locale>

using namespace game;
using Type = GameOption::Type;

namespace {

// Writes 1234.5 as 1.234,5. The "\3" is a group size of three and not the digit 3.
struct CommaNumbers : std::numpunct<char> {
    char do_decimal_point() const override { return ','; }
    char do_thousands_sep() const override { return '.'; }
    std::string do_grouping() const override { return "\3"; }
};

/// The player moves to a country that writes numbers another way.
void UseCommas() {
    // The locale takes ownership of the new facet, so nothing has to delete it here.
    std::locale::global(std::locale(std::locale::classic(), new CommaNumbers));
}

void UseDevice(int processors, int megabytes) {
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.processorCount = processors;
    facts.memoryInMegabytes = megabytes;
    engine::SystemFacts::Use(facts);
}

class GameOptionTest : public ClientFixture {
protected:
    // The base restarts the engine first, since LoadSetting needs its settings to read from. The
    // options object stays the same one throughout, and this call is what brings the stored values
    // back into it.
    void Restart() {
        ClientFixture::Restart();
        m_options.LoadSetting();
    }

    GameOption& m_options = GameOption::Instance();
};

TEST_F(GameOptionTest, SurvivesARestartInAnotherCountry) {
    m_options.LoadSetting();
    m_options.SetValue(Type::Sound_BGM, "0.25", GameOption::ChangedBy::Player);
    m_options.SetValue(Type::GraphicFrame, "2", GameOption::ChangedBy::Player);
    m_options.SetValue(Type::Push_Game, GameOption::OFF, GameOption::ChangedBy::Player);
    m_options.SetValue(Type::GraphicImageProcess, "1", GameOption::ChangedBy::Player);
    // These two change only the running client and store nothing. After the restart the volume is
    // therefore 0.25 again and not 1, and the frame rate is the 20 that belongs to the stored "2".
    SoundMng::Instance().SetBgmVolume(1.0f);
    m_options.SetFrameRate(FrameRateEnum::High);

    UseCommas();
    Restart();
    EXPECT_EQ(SoundMng::Instance().bgmVolume(), 0.25f);
    // The effect volume was never set, so this is its default.
    EXPECT_EQ(SoundMng::Instance().effectVolume(), 0.5f);
    EXPECT_EQ(engine::Engine::TargetFrameRate(), 20);
    EXPECT_FALSE(m_options.allowGamePush());
    EXPECT_TRUE(m_options.allowNoticePush());
    EXPECT_EQ(m_options.imageProcess(), ImageProcessEnum::Off);
    EXPECT_EQ(m_options.imageEffect(), ImageEffectEnum::On);
    EXPECT_EQ(m_options.antiAlias(), AntiAliasEnum::Off);

    m_options.ClearSavedValues();
    Restart();
    EXPECT_EQ(SoundMng::Instance().bgmVolume(), 0.5f);
    EXPECT_TRUE(m_options.allowGamePush());
}

TEST_F(GameOptionTest, StartsAnewFromADamagedFile) {
    const ExpectedErrors expected("the file is damaged");
    m_options.SetValue(Type::Sound_BGM, "0.25", GameOption::ChangedBy::Player);
    // The engine goes first, so that it can't write its good settings over the damaged file.
    m_engine.reset();
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before the restart.
    std::ofstream(m_folder.Path() + "/persistent/Settings.txt") << "\x01\x02 no settings \xff";
    Restart();
    EXPECT_EQ(SoundMng::Instance().bgmVolume(), 0.5f);

    m_options.SetValue(Type::GraphicFrame, "fast", GameOption::ChangedBy::Player); // what is no number counts as 0
    EXPECT_EQ(engine::Engine::TargetFrameRate(), 45);
}

TEST_F(GameOptionTest, DefaultsSuitTheDevice) {
    // Either two processors or 512 megabytes is enough for the lowest choice, "2", whatever the
    // other number says. With 1024 megabytes only the image processing is held back. A memory size
    // of 0 is treated like plenty, with the same results as 3072.
    const struct {
        int processors, megabytes;
        const char *quality, *resolution, *imageProcess;
    } cases[] = {{2, 4096, "2", "2", "2"},
                 {4, 512, "2", "2", "2"},
                 {4, 1024, "1", "0", "1"},
                 {4, 3072, "1", "0", "0"},
                 {4, 0, "1", "0", "0"}};
    for (const auto& device : cases) {
        UseDevice(device.processors, device.megabytes);
        EXPECT_EQ(m_options.GetDefaultValue(Type::GraphicQuality), device.quality);
        EXPECT_EQ(m_options.GetDefaultValue(Type::Resolution), device.resolution);
        EXPECT_EQ(m_options.GetDefaultValue(Type::GraphicImageProcess), device.imageProcess);
    }
}

TEST_F(GameOptionTest, PicturesGiveThePlayersOptionsBack) {
    const int width = engine::Screen::NativeWidth();
    m_options.SetValue(Type::Resolution, "2", GameOption::ChangedBy::Player);
    m_options.SetValue(Type::GraphicQuality, "2", GameOption::ChangedBy::Player);
    // Resolution "2" is 0.625 of the native width, with the fraction cut off: 1000 would give 625.
    EXPECT_EQ(engine::Screen::Width(), static_cast<int>(static_cast<float>(width) * 0.625f));

    m_options.ApplyScreenshotQualitySettings();
    // The requests are counted. The first revert leaves the full width in place because one
    // picture is still open, and the second gives the player's options back.
    m_options.ApplyScreenshotQualitySettings(); // another one, before the first is done
    EXPECT_EQ(engine::Screen::Width(), width);
    EXPECT_EQ(engine::Quality::GetLevel(), engine::Quality::Level::High);
    m_options.RevertScreenshotQualitySettings();
    EXPECT_EQ(engine::Screen::Width(), width);
    m_options.RevertScreenshotQualitySettings();
    EXPECT_LT(engine::Screen::Width(), width);
    EXPECT_EQ(m_options.qualityLevel(), QualityLevelEnum::Low);
    EXPECT_EQ(engine::Quality::GetLevel(), engine::Quality::Level::Low);
}

TEST_F(GameOptionTest, AnotherPlayerIsNoticedOnce) {
    // The very first player is no change, as there is nobody to compare with. Asking also
    // remembers the player, so Bob is another one the first time and not the second.
    for (const auto& [player, isAnother] : {std::pair("Ann", false), {"Ann", false}, {"Bob", true}, {"Bob", false}}) {
        Plugins::zanthorS().SetClientID(player);
        EXPECT_EQ(m_options.IsAccountChanged(), isAnother) << player;
    }
}

using UserPlayerPrefsTest = ClientFixture;

TEST_F(UserPlayerPrefsTest, KeepsUsersApartAndSurvivesARestart) {
    // Load chooses the user whose name is put before each key: "sort" is stored as u1_sort here
    // and as u2_sort further down.
    UserPlayerPrefs::Load("u1");
    UserPlayerPrefs::SetInt("sort", 5);
    UserPlayerPrefs::SetLong("alarm", -1);
    UserPlayerPrefs::SetFloat("ratio", 0.5f);
    // The numbers are out of order so that the reading below also shows that their order is kept.
    UserPlayerPrefs::SetList<int>("seen", {3, 1, 2});
    UserPlayerPrefs::SetEnum("stage", NewState::New);
    UserPlayerPrefs::Load("u2");
    EXPECT_FALSE(UserPlayerPrefs::HasKey("sort"));
    UserPlayerPrefs::SetInt("sort", 7);

    UseCommas();
    Restart();
    UserPlayerPrefs::Load("u1");
    EXPECT_EQ(UserPlayerPrefs::GetInt("sort"), 5);
    // The fallback 7 differs from the stored -1, so a value that was lost would show.
    EXPECT_EQ(UserPlayerPrefs::GetLong("alarm", 7), -1);
    EXPECT_EQ(UserPlayerPrefs::GetFloat("ratio"), 0.5f);
    EXPECT_EQ(UserPlayerPrefs::GetList<int>("seen"), (std::vector<int>{3, 1, 2}));
    EXPECT_EQ(UserPlayerPrefs::GetEnum("stage", NewState::Old), NewState::New);
    EXPECT_EQ(engine::Settings::GetInt("u1_sort"), 5);
    // Each user has a list of the keys set so far, in the order they were first set. Deleting a
    // user goes by this list.
    EXPECT_EQ(engine::Settings::GetText("UserPrefsList_u1"), R"(["sort","alarm","ratio","seen","stage"])");

    UserPlayerPrefs::DeleteUserPlayerPrefsList("u1");
    EXPECT_FALSE(UserPlayerPrefs::HasKey("sort"));
    // The list goes along with the values, while the other user's value below is untouched.
    EXPECT_FALSE(engine::Settings::Has("UserPrefsList_u1"));
    EXPECT_EQ(engine::Settings::GetInt("u2_sort"), 7);
    // A key that is set again is listed again, and so goes with the user the next time.
    UserPlayerPrefs::SetInt("sort", 8);
    UserPlayerPrefs::DeleteUserPlayerPrefsList("u1");
    EXPECT_FALSE(UserPlayerPrefs::HasKey("sort"));
}

TEST_F(UserPlayerPrefsTest, WhatNoPlayerOwnsIsClearedByItsNames) {
    UseSampleTables(m_folder.Path());
    const char* const dialog = "100";
    for (const char* key : {"DAY_NIGHT", dialog, "other"})
        engine::Settings::SetInt(key, 1);
    // Clears by known names and doesn't empty the whole store, so "other" has to remain.
    LocalSavePrefs::DeleteAll();
    EXPECT_FALSE(engine::Settings::Has("DAY_NIGHT") || engine::Settings::Has(dialog));
    EXPECT_TRUE(engine::Settings::Has("other"));
}

TEST_F(UserPlayerPrefsTest, DamagedValuesReadAsNone) {
    // Each value is broken in its own way: a list of keys that is cut off, a word for a number, a
    // list with one wrong element, and a name that the enum doesn't have.
    engine::Settings::SetText("UserPrefsList_u1", R"(["sort", )");
    engine::Settings::SetText("u1_alarm", "noon");
    engine::Settings::SetText("u1_seen", "[1, \"two\"]");
    engine::Settings::SetText("u1_stage", "Newest");
    UserPlayerPrefs::Load("u1");
    EXPECT_EQ(UserPlayerPrefs::GetLong("alarm", 7), 7);
    // One wrong element spoils the whole list; the 1 before it isn't returned. A missing list
    // gives the same answer.
    EXPECT_EQ(UserPlayerPrefs::GetList<int>("seen"), std::nullopt);
    EXPECT_EQ(UserPlayerPrefs::GetList<int>("missing"), std::nullopt);
    EXPECT_EQ(UserPlayerPrefs::GetEnum("stage", NewState::OldButShowNew), NewState::OldButShowNew);
    UserPlayerPrefs::SetInt("sort", 1);
    // The broken list counted as empty, so the key is entered once in a new one.
    EXPECT_EQ(engine::Settings::GetText("UserPrefsList_u1"), R"(["sort"])");
}

} // namespace
