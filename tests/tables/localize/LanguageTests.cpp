// Which language the client speaks, and its texts, fonts and word lists.

#include "core/config/Config.h"
#include "engine/platform/SystemFacts.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeUtility.h"
#include "tests/tables/localize/LanguageFixture.h"

using namespace game;

namespace {

// Drives the shared language, text and table managers through their start, and checks what they
// answer before, between and after the stages of loading. A language is chosen first, because its
// variant decides which texts, fonts and word lists are read. StringMng then loads what ships with
// the client, and after that what is downloaded. These managers outlive a test, so some tests
// begin with Finalization or put back what they changed. Expected log lines have to be collected
// with TakeProblems, since any that remain fail the test.
TEST_F(LanguageTest, TheStartChoosesByBuildThenPlayerThenServiceThenDevice) {
    struct Case {
        const char* build;
        const char* saved;
        engine::SystemLanguage device;
        const char* language;
        const char* variant;
    };
    using engine::SystemLanguage;
    // The first row has nothing saved, so the jp service beats the Korean device. Thai isn't on
    // offer and ends in English. A saved "Elvish" stays the language, but its variant falls back
    // to en-us, while an unknown custom language of the build is passed over for the saved one.
    const Case cases[] = {
        {R"(m_ServiceCode = "jp")", "", SystemLanguage::Korean, "Japanese", "ja-jp"},
        {R"(m_ServiceCode = "global")", "", SystemLanguage::Korean, "Korean", "ko-kr"},
        {R"(m_ServiceCode = "global")", "", SystemLanguage::Thai, "English", "en-us"},
        {R"(m_ServiceCode = "jp")", "English", SystemLanguage::Korean, "English", "en-us"},
        {R"(m_ServiceCode = "jp")", "Elvish", SystemLanguage::Korean, "Elvish", "en-us"},
        {R"(m_UseCustomLanguage = true m_CustomLanguage = "Chinese")", "English", SystemLanguage::Korean, "Chinese",
         "zh-cn"},
        {R"(m_UseCustomLanguage = true m_CustomLanguage = "Elvish")", "English", SystemLanguage::Korean, "English",
         "en-us"},
    };
    LocalizationManager& localization = LocalizationManager::Instance();
    for (const Case& one : cases) {
        SCOPED_TRACE(std::string(one.build) + " " + one.saved);
        const std::string build = std::string("MainFrameSettings { ") + one.build + " }";
        Config::Instance().SetBuildConfig(engine::TextForm::ReadDataAsset(File(build))->As<MainFrameSettings>());
        // Initialization writes its choice back, so each row has to set the saved language again
        // or it would start from the previous row's result.
        engine::Settings::SetText("Language", one.saved);
        engine::SystemFacts facts = engine::SystemFacts::Current();
        facts.language = one.device;
        engine::SystemFacts::Use(facts);

        localization.Initialization();
        EXPECT_EQ(localization.currentLanguage(), one.language);
        EXPECT_EQ(localization.variant(), one.variant);
        // The choice is saved even if the player made none: row two starts with "" and ends with
        // "Korean".
        EXPECT_EQ(engine::Settings::GetText("Language"), one.language);
    }
    // The config is shared, so the last row's custom language would otherwise reach the tests that
    // follow.
    Config::Instance().SetBuildConfig(nullptr);
}

TEST_F(LanguageTest, WithoutTheTableNothingIsChosenAndThePlayersChoiceStays) {
    // Only the test's own folder is searched now, and no language table has been written there.
    engine::Resources::SetFolders({m_folder.Path()});
    engine::Settings::SetText("Language", "Korean");
    LocalizationManager& localization = LocalizationManager::Instance();
    localization.Initialization();
    EXPECT_EQ(TakeProblems().size(), 1u);
    // Without a table there is no variant to switch to, so the call must neither set one nor
    // overwrite the saved "Korean".
    localization.ChangeLanguage("English");
    EXPECT_EQ(localization.variant(), "");
    EXPECT_EQ(engine::Settings::GetText("Language"), "Korean");
}

TEST_F(LanguageTest, TextsComeInStages) {
    StringMng& texts = StringMng::Instance();
    // Back to the state before any start, in which a lookup gives an empty text and not the key.
    texts.Finalization();
    EXPECT_EQ(texts.GetString("BTN_OK"), "");
    EXPECT_EQ(texts.GetBuiltInString("BUILT_IN_TITLE"), "");

    // After the first stage only the client's own texts and fonts are there. A key from the other
    // table comes back as itself, which is how a missing text shows.
    const auto expectBuiltIn = [&] {
        EXPECT_EQ(texts.GetBuiltInString("BUILT_IN_TITLE"), "알림");
        EXPECT_EQ(texts.GetBuiltInString("BTN_OK"), "BTN_OK");
        EXPECT_EQ(texts.GetString("BTN_OK"), "BTN_OK");
        EXPECT_TRUE(texts.GetMeshTextFontInfo("BuiltIn").font);
        EXPECT_FALSE(texts.GetMeshTextFontInfo("Title").font);
        EXPECT_FALSE(texts.isInitializedPost());
    };
    // After the second stage GetString reads the downloaded texts. It still doesn't look among the
    // built-in ones, so BUILT_IN_TITLE comes back unchanged.
    const auto expectAll = [&] {
        EXPECT_TRUE(texts.isInitializedPost());
        EXPECT_EQ(texts.GetString("BTN_OK"), "확인");
        EXPECT_EQ(texts.GetString("BUILT_IN_TITLE"), "BUILT_IN_TITLE");
        EXPECT_EQ(texts.GetFormattedString("BUILT_IN_PUSH_INFO_1", "2030.01.05"),
                  "2030.01.05 알림 수신에 동의했습니다.");
        EXPECT_TRUE(texts.GetMeshTextFontInfo("Title").look);
        EXPECT_FALSE(texts.GetMeshTextFontInfo("Title").isBuiltIn);
        EXPECT_TRUE(texts.GetEngineFontInfo("Content").font);
        EXPECT_TRUE(texts.GetEngineFontInfo("Default").isBuiltIn);
    };
    Serve("sample/content");
    texts.Initialization();
    texts.GetString("NO_SUCH_KEY");
    // This sentence has no text either, yet only NO_SUCH_KEY is reported.
    texts.GetString("A text, or E0010001");
    EXPECT_EQ(TakeProblems(), std::vector<std::string>{"There is no text for the key NO_SUCH_KEY"});
    // The checks below ask for absent keys on purpose, and their log lines would fail the test.
    StringMng::SetMissingTextsAreErrors(false);

    engine::Settings::SetText("Language", "Korean");
    LocalizationManager::Instance().Initialization();
    texts.Initialization();
    expectBuiltIn();
    texts.InitializationPost();
    expectAll();

    Run(LocalizationManager::Instance().InitializationAsync());
    // Starting again after a full load drops back to the first stage: BTN_OK is its own key once
    // more until both later steps have run.
    Run(texts.InitializationAsync());
    expectBuiltIn();
    Run(texts.InitializationPostFontAsync());
    Run(texts.InitializationPostStringAsync());
    expectAll();
    EXPECT_TRUE(texts.GetMeshTextFontInfo("BuiltIn").font);
}

TEST_F(LanguageTest, TextsAreTakenFromTheFirstRowWithTheirLineFeeds) {
    StringMng& texts = StringMng::Instance();
    Speak("English"); // nothing is downloaded yet
    // The second stage finds no string table and logs it. It stays unfinished, so it can be called
    // again once the file is served.
    EXPECT_EQ(TakeProblems().size(), 1u);
    EXPECT_FALSE(texts.isInitializedPost());
    EXPECT_EQ(texts.GetString("A"), "A");

    // The first two rows are column names and types. The doubled backslash puts a backslash and an
    // n into the file, which become a line feed on reading, while the plain ones end the rows. A
    // appears twice to show that its first row counts.
    m_folder.Write("content/Assets/Resources/Table/Variants/en-us/StringTable_New.csv",
                   "Key,text\nstring,string\nA,one\\ntwo\nA,three\nODD,{0} of {1}\n");
    Serve(m_folder.Path() + "/content");
    texts.InitializationPost();
    EXPECT_EQ(texts.GetString("A"), "one\ntwo");
    // One argument can't fill two placeholders, so the format is returned whole and not as "1 of
    // {1}".
    EXPECT_EQ(texts.GetFormattedString("ODD", 1), "{0} of {1}");
    EXPECT_EQ(texts.GetFormattedString("NOWHERE", 1), "NOWHERE");
    EXPECT_EQ(texts.GetString(""), "");
    EXPECT_TRUE(StringMng::Has("A"));
    EXPECT_FALSE(StringMng::Has("BUILT_IN_TITLE"));
}

TEST_F(LanguageTest, FontsOfAScreenGoWithIt) {
    // Three looks share one font file. Loud and Quiet also share a look file, and the file of Gone
    // is never written.
    m_folder.Write("client/Table/LocalizeTable.asset", R"(LocalizeTable {
        m_BuiltInFontResourceDirectory = "Fonts"
        m_MeshTextFonts = [{
            m_FontFileName = "Comic.font" m_loadType = Webtoon
            m_Materials = [{ m_MaterialName = "Loud" m_MaterialFileName = "Loud.asset" },
                           { m_MaterialName = "Quiet" m_MaterialFileName = "Loud.asset" },
                           { m_MaterialName = "Gone" m_MaterialFileName = "Gone.asset" }]
        }]
    })");
    m_folder.Write("client/Fonts/Comic.font", "face \"NotoSansCJK-Regular.ttc\"\n");
    m_folder.Write("client/Fonts/Loud.asset", "TextLook { m_outlineWidth = 9 }");
    engine::Resources::SetFolders({m_folder.Path() + "/client"});
    StringMng& texts = StringMng::Instance();
    texts.Finalization();
    LocalizationManager::Instance().Initialization();

    // The fonts to load are known only after Initialization, so this earlier request has no effect
    // and isn't remembered.
    texts.LoadFontByLoadType(LoadType::Webtoon, FontData::From::Client);
    EXPECT_FALSE(texts.GetMeshTextFontInfo("Loud").font) << "before the start";
    texts.Initialization();
    EXPECT_FALSE(texts.GetMeshTextFontInfo("Loud").font);
    texts.LoadFontByLoadType(LoadType::Webtoon, FontData::From::Client);
    const engine::Ref<engine::FontAsset> font = texts.GetMeshTextFontInfo("Loud").font;
    EXPECT_TRUE(font);
    EXPECT_EQ(texts.GetMeshTextFontInfo("Quiet").font, font);
    // The font file is there, but without its look the entry offers no font.
    EXPECT_FALSE(texts.GetMeshTextFontInfo("Gone").font);
    texts.UnloadFontByLoadType(LoadType::Webtoon);
    EXPECT_FALSE(texts.GetMeshTextFontInfo("Loud").font);
    // Holding a Ref doesn't keep the font alive; it turns false when the asset goes.
    EXPECT_FALSE(font) << "nobody uses it any more";
}

// Adds small word lists whose answers can be worked out by hand. Tests that need them call
// LoadLists; the others check what happens without them.
class WordTest : public LanguageTest {
protected:
    /// With a list of allowed characters too, and fonts that draw only "A" to "G" and the letter U+1F600.
    void LoadLists() {
        m_folder.Write("client/Table/LocalizeTable.asset", R"(LocalizeTable {
            m_DefaultLocaleVariant = "Test"
            m_ContainedCharactersAssetPath = "Assets/Resources/Table/Characters.txt"
            m_Data = [{
                m_Key = "Test"
                m_BanWordPath = "Assets/Resources/Table/BanWords.csv"
                m_WhitewordListPath = "Assets/Resources/Table/KanjiWords.csv"
            }]
        })");
        m_folder.Write("content/Assets/Resources/Table/BanWords.csv", "Key,text\nint,string\n1,Troll\n2,ばか\n");
        // The second column is a UTF-16 unit in hex. For 😀 it has just the first of two units, yet
        // the whole letter is accepted. The row with "AB" allows neither letter by itself, so B
        // stays refused below.
        m_folder.Write("content/Assets/Resources/Table/KanjiWords.csv",
                       "Key,utf16,text\nint,string,string\n1,41,A\n2,64,d\n3,6D77,海\n4,D83D,😀\n5,0,AB\n");
        // One bit for each UTF-16 unit: 8192 bytes of 8 bits make 65536.
        std::string characters(8192, '\0');
        // The highest bit of a byte comes first. 0x41 / 8 is byte 8, which covers 0x40 to 0x47,
        // and 0x7F leaves out only the first, so "A" to "G" remain.
        characters[0x41 / 8] = 0x7F;
        // U+1F600 needs both its units, D83D and DE00. D83D has remainder 5, the sixth bit from
        // the top, which is 1 << 2; DE00 has remainder 0, the top bit.
        characters[0xD83D / 8] = 1 << 2;
        characters[0xDE00 / 8] = static_cast<char>(0x80);
        m_folder.Write("content/Assets/Resources/Table/Characters.txt", characters);
        engine::Resources::SetFolders({m_folder.Path() + "/client"});
        Serve(m_folder.Path() + "/content");
        LocalizationManager::Instance().Initialization();
        // The paths of the lists come from the language table, so this has to follow
        // Initialization.
        Run(StringMng::Instance().LoadBanAndWhiteStringsAsync());
    }
};

TEST_F(WordTest, WhatPlayersTypeIsChecked) {
    const StringMng& texts = StringMng::Instance();
    std::string error;
    const TextRules rules{.minCharacterLength = 2, .maxCharacterLength = 6, .checkSame = true, .checkWhiteSpace = true};
    EXPECT_FALSE(texts.IsAvaliable("", "Ada", rules, error)) << "the list of words isn't loaded yet";
    EXPECT_EQ(error, "NICKNAME_MSG_FAIL2");

    LoadLists();
    // Lengths count UTF-16 units: three 😀 make 6 and pass, one more A makes 7. An empty text gets
    // the error for blanks and not the one for the minimum, so blanks are checked before length. B
    // fails because the list of allowed characters lacks it.
    const std::pair<const char*, const char*> cases[] = {
        {"", "E0010004"},
        {"A", "ENTER_MSG_FAIL_MIN"},
        {"AdAdAd", ""},
        {"AdAdAdA", "ENTER_MSG_FAIL_MAX"},
        {"😀😀😀", ""}, // two units each
        {"😀😀😀A", "ENTER_MSG_FAIL_MAX"},
        {"AAdd", "E0010005"}, // as before
        {"A d", "E0010004"},
        {"\u3000\u3000", "E0010004"}, // wide blanks
        {"\u3164\u200B", "E0010004"}, // an empty syllable, and nothing at all
        {"海A", ""},
        {"海B", "NICKNAME_MSG_FAIL2"},
    };
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(texts.IsAvaliable("AAdd", text, rules, error), *expected == '\0') << text;
        // The same string is used for each case, so a success has to clear the error left by the
        // one before.
        EXPECT_EQ(error, expected) << text;
    }
    // Banned words are found inside longer texts and in any case, but a blank within the word
    // breaks the match.
    EXPECT_TRUE(texts.CheckBanWordIsContained("xxtRoLLxx"));
    EXPECT_TRUE(texts.CheckBanWordIsContained("ばかり"));
    EXPECT_FALSE(texts.CheckBanWordIsContained("T roll"));

    std::string filtered = "ABXY😀海G";
    // Input and output are the same string here, so the result mustn't be cleared before the input
    // is read. X, Y and 海 have no bit and drop out.
    EXPECT_FALSE(texts.HasAllContainedCharacters(filtered, filtered));
    EXPECT_EQ(filtered, "AB😀G");

    StringMng::Instance().UnloadBanAndWhiteStrings();
    // Unloaded isn't the same as empty: without its list the ban check reports even "Ada", while
    // the other two checks let everything here pass.
    EXPECT_TRUE(texts.CheckBanWordIsContained("Ada"));
    EXPECT_TRUE(texts.CheckWhitelistIsContained("anything"));
    EXPECT_TRUE(texts.HasAllContainedCharacters("XY", filtered));
}

TEST_F(WordTest, NobodyIsCalledLikeACreature) {
    Serve("sample/content");
    Speak("English");
    GTableMng::Instance().Initialization();
    // A creature's name is also found inside a longer one, but case matters: "MyEmbercub" contains
    // "Embercub", "embercub" doesn't.
    for (const auto& [name, isTaken] : {std::pair("MyEmbercub", true), {"embercub", false}, {"Ada", false}}) {
        std::string error;
        // The word lists aren't loaded here, so their checks are off and only the creature names
        // can refuse.
        const TextRules rules{
            .maxCharacterLength = 12, .checkCharacterName = true, .checkBanWord = false, .checkWhitelist = false};
        EXPECT_EQ(StringMng::Instance().IsAvaliable("", name, rules, error), !isTaken) << name;
    }
    GTableMng::Instance().Finalization();
}

TEST_F(WordTest, WithoutDataNoWordIsBannedAndNoCharacterIsAllowed) {
    StringMng& texts = StringMng::Instance();
    texts.Finalization();
    EXPECT_FALSE(texts.CheckBanWordIsContained("Ada"));
    EXPECT_FALSE(texts.CheckWhitelistIsContained(U'A'));
    std::string error;
    // The two calls differ only in checkWhitelist, which is on by default, so the second refusal
    // comes from the list of allowed characters.
    EXPECT_TRUE(texts.IsAvaliable("", "Ada", {.maxCharacterLength = 6, .checkWhitelist = false}, error));
    EXPECT_FALSE(texts.IsAvaliable("", "Ada", {.maxCharacterLength = 6}, error));
}

TEST_F(WordTest, InputFieldsTakeTheCharactersOfTheService) {
    // The Japanese checks consult the list of allowed characters: 海 is on it and passes, 山 isn't
    // and fails.
    LoadLists();
    struct Case {
        char32_t character;
        bool chatInJapan;
        bool nameInJapan;
        bool nameElsewhere;
    };
    // A blank is fine in chat but not in names. The last row is a titlecase letter, neither upper
    // nor lower case, and is refused everywhere.
    const Case cases[] = {
        {U'a', true, true, true},    {U'7', true, true, true},    {U'ん', true, true, true},
        {U'ヶ', true, true, true},   {U'ー', true, true, true},   {U' ', true, false, false},
        {U'海', true, true, true}, // on the list
        {U'山', false, false, true}, {U'가', false, false, true}, {U'_', false, false, false},
        {U'ǅ', false, false, false},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(static_cast<uint32_t>(one.character));
        EXPECT_EQ(LocalizeUtility::IsValidChat_JP(one.character), one.chatInJapan);
        EXPECT_EQ(LocalizeUtility::IsValidNickname_JP(one.character), one.nameInJapan);
        EXPECT_EQ(LocalizeUtility::IsValidNickname_GL(one.character), one.nameElsewhere);
    }
}

} // namespace
