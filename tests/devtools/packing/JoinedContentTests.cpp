#include "battle/actions/files/ActionScript.h"
#include "battle/actions/files/BinaryActions.h"
#include "devtools/packing/ActionCheck.h"
#include "devtools/packing/ContentCheck.h"
#include "devtools/packing/JoinedContent.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/bundles/PackBundles.h"
#include "engine/draw/assets/Picture.h"
#include "engine/draw/device/Display.h"
#include "engine/platform/Folders.h"
#include "tables/TableFile.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "tests/tables/TableFixture.h"

#include <filesystem>

namespace game {

namespace {

class JoinedContentTest : public TableTest {
protected:
    JoinedContentTest() { engine::RegisterDrawAssets(); }

    void Write(const std::string& path, const std::string& text) { m_folder.Write("Assets/Resources/" + path, text); }

    std::shared_ptr<JoinedContent> Join() const {
        return std::make_shared<JoinedContent>(m_folder.Path(), JoinedContent::Half::Downloaded);
    }

    auto Pack() const { return engine::PackBundles(m_list, Join(), m_folder.Path() + "/packed", ShippedTable); }

    TemporaryFolder m_folder;
    const std::string m_list = m_folder.Write("bundles.txt", R"(models ["**/Model/*"] rest ["**"])");
};

TEST_F(JoinedContentTest, SmallFilesBecomeWhatTheClientLoads) {
    Write("Texts/Mail.texts", R"(MAIL "Mail, new\nand old" "우편" "メール" "邮件")");
    Write("UI/Shop.texts", R"(SHOP "Shop" "상점" "ショップ" "商店")");
    Write("Table/Prices.csv", "Key,gold\nint,int\n1,10");
    Write("Table/Prices/Shop.csv", "Key,gold\nint,int\n2,20\n");
    Write("Table/Prices.xml", R"(<Table InverseSearchField="gold"/>)");
    m_folder.Write("Resources/UI/Base.prefab", "object Base { LoadingScreen {} }");
    Write("UI/Shop.prefab", R"(copy "UI/Base" Shop {})");
    Write("UI/Plain.prefab", "object Plain { object LoadingScreen { LoadingScreen {} } }");
    Write("UI/Goods.atlas", "");
    Write("UI/Goods/Apple.png", engine::Picture(300, 2).ToPng());
    Write("UI/Goods/Sheet.png", engine::Picture(8, 8).ToPng());
    Write("UI/Goods/Sheet.atlas", "texture \"UI/Goods/Sheet.png\"\nsprite Pear 0 0 4 4");

    const auto content = Join();
    const auto text = [&](const std::string& path) {
        const auto found = std::ranges::find(content->Paths(), "Assets/Resources/" + path);
        return found == content->Paths().end() ? "none" : *content->Read(found - content->Paths().begin());
    };
    EXPECT_EQ(text("Table/Variants/en-us/StringTable_New.csv"),
              "Key,text\nstring,string\nMAIL,\"Mail, new\\nand old\"\nSHOP,Shop\n");
    EXPECT_EQ(text("Table/Variants/zh-cn/StringTable_New.csv"), "Key,text\nstring,string\nMAIL,邮件\nSHOP,商店\n");
    EXPECT_EQ(text("Table/Prices.csv"), "Key,gold\nint,int\n1,10\n2,20\n");
    EXPECT_EQ(text("Table/Prices/Shop.csv"), "none");
    EXPECT_EQ(text("UI/Goods.atlas"), "\ntexture \"UI/Goods/Sheet.png\"\nsprite Pear 0 0 4 4"
                                      "\ntexture \"UI/Goods/Apple.png\"\nsprite \"Apple\" 0 0 300 2");
    const auto has = [&](const std::string& path, const char* part) {
        return text(path).find(part) != std::string::npos;
    };
    EXPECT_TRUE(has("Table/TableList.xml",
                    R"(InverseSearchField="gold" Name="prices" FileName="Assets/Resources/Table/Prices.csv")"));
    EXPECT_TRUE(has("ViewTable/ViewTable.asset", "Assets/Resources/UI/Shop.prefab"));
    EXPECT_FALSE(has("ViewTable/ViewTable.asset", "Plain"));
    EXPECT_TRUE(has("ViewTable/SpriteAtlasTable.asset", "\"Assets/Resources/UI/Goods\""));
    EXPECT_FALSE(has("ViewTable/SpriteAtlasTable.asset", "Sheet"));
}

TEST_F(JoinedContentTest, PlayersMayTypeWhatTheTextFontsOfAllLanguagesCanDraw) {
    engine::RegisterCanvasAssets();
    engine::Folders::Use(engine::Folders::Below(m_folder.Path() + "/client"));
    Write("Fonts/Variants/en-us/Content.font", "face \"NanumSquareRoundR.ttf\"\nface \"NotoSansCJK-Regular.ttc\"");
    Write("Fonts/Variants/ko-kr/Content.font", "face \"NanumSquareRoundR.ttf\"");
    const auto content = Join();
    const auto found = std::ranges::find(content->Paths(), "Assets/Resources/Table/Glyphs.bytes");
    ASSERT_NE(found, content->Paths().end());
    const std::string bits = *content->Read(found - content->Paths().begin());
    ASSERT_EQ(bits.size(), 8192u);
    std::u16string drawn;
    for (const char16_t unit : std::u16string(u"Az9 가龘ส😀"))
        if (bits[unit / 8] & 0x80 >> unit % 8) drawn += unit;
    EXPECT_EQ(engine::ToUtf8(drawn), "Az9 가");
}

TEST_F(JoinedContentTest, OneRunNamesAllFaults) {
    Write("A.texts", "SHORT \"a\" \"b\"\nKEY \"a\" \"b\" \"c\" \"d\"");
    Write("B.texts", R"(KEY "a" "b" "c" "d")");
    Write("Table/Prices.csv", "Key,gold\nint,int\n");
    Write("Table/Prices/Mail.csv", "Key,gems\nint,int\n");
    Write("Table/Tolls.csv", "Kye,gold\nint,int\n");
    Write("Table/Tolls/Gate.csv", "Key,gold\nint,int\n");
    Write("Table/Prices/Shop.csv", "Key,gold\nint,int\nx,1\n2,2\ny,3\n");
    Write("Twisted.atlas", "sprite Early 0 0 1 1");
    Write("Typo.prefab", "object Typo {\nLable {}\nLabel { m_txet = \"\", m_fontSize = big }\n}");
    Write("Unbound.prefab", "object Unbound { ToolTip {} }");
    EXPECT_FALSE(Pack());

    const std::vector<std::string> problems = TakeProblems();
    const std::vector<std::string> expected{"A.texts:1:1: here stands KEY",
                                            "B.texts: KEY is in Assets/Resources/A.texts already",
                                            "Mail.csv: its two head lines",
                                            "Shop.csv: line 3: the key \"x\" is no whole number; line 5",
                                            "Tolls.csv: neither a packed table nor a text that begins with Key,",
                                            "Nothing goes into the bundle models",
                                            "the texture must come first",
                                            "Typo.prefab:2:1: there is no component Lable",
                                            "Typo.prefab:3:9: Label has no field m_txet",
                                            "Typo.prefab:3:35:",
                                            "Unbound.prefab:1:26: ToolTip needs description"};
    ASSERT_EQ(problems.size(), expected.size()) << testing::PrintToString(problems);
    for (size_t index = 0; index < expected.size(); ++index)
        EXPECT_NE(problems[index].find(expected[index]), std::string::npos) << problems[index];
}

TEST_F(JoinedContentTest, SlipsThatTheClientPassesOverAreTold) {
    Write("Texts/Names.texts", "NAME_PIP \"Pip\" \"Pip\" \"Pip\" \"Pip\"\nNAME_PIP \"P\" \"P\" \"P\" \"P\"");
    Write("UI/Faces/Pip.png", engine::Picture(8, 8).ToPng());
    Write("UI/Signs.atlas", "texture \"UI/Faces/Pip.png\"\nsprite Mail 0 0 4 4");
    Write("UI/Hello.prefab", "object Hello {\nView {}\nobject Text { LocalizeMeshText { id = \"NAME_PPI\" } }\n"
                             "StageEnvironment { presetName = \"Day\" }\n"
                             "ToolTip { description = \"NAME_PUP\" }\nContentsBlock { questKey = \"NAME_PIN\" }\n}");
    Write("Rules.asset", "ZanthorSRuleTable { m_Domains = [{\nm_Domain = \"PIP_DOMAIN\"\n"
                         "m_Conditions = [{ m_DefaultMessage = \"NAME_PAP\" }]\n}] }");
    Write("MovieFile/Opening.bytes", "");
    Write("Spin.anim", "");
    Write("Shot.xml", R"(<?xml version="1.0"?>
<Actions><Action UsingGroup="A" Name="Fly" LinkAni="Spin" NextAction="Hit" Length="9" BlendFrame="0" NextActionFrame="0">
<Signal Name="AbilityAlarm" StartFrame="0" EndFrame="1" Order="0" FixedFrameCheck="True"><Value stringID="NAME_PYP" Type="String"/></Signal></Action>
<Action UsingGroup="A" Name="Hit" LinkAni="Spni" NextAction="Fyl" Length="9" BlendFrame="0" NextActionFrame="0"/></Actions>)");
    Write("Table/Grounds.csv", "Key,preset,actionName,resource\nint,string,string,string\n"
                               "1,Day,Fly,\n2,Dya,Htt,Opning.mp4\n");
    Write("Table/CharList.csv", "Key,name,face\nint,string,string\n"
                                "1,NAME_PIP,UI/Faces/Pip\n2,NAME_POP,UI/Faces/Pop\n2,7,UI/Signs/Mail\n");
    Write("Table/Waves.csv", "Key,charID2\nint,int\n1,2\n2,0\n");
    Write("Table/Waves/Night.csv", "Key,charID2\nint,int\n3,1\n4,3\n");
    Write("Table/Wave/Day.csv", "Key,charID2\nint,int\n5,1\n");
    Write("Table/Waves.xml", R"(<Table InverseSearchField="charID2,charId"/>)");
    Write("Table/Kinds.csv", "Kye,name\nint,string\n");
    Write("Table/AreaTable.csv", "Key,step\nint,int\n8,1\n");
    Write("Table/GoalTable.csv", "Key,goalValue1Type\nint,int\n4,18\n");
    Write("Table/Quests.csv", "Key,directType,directValue,goal,goalValue1\nint,int,int,int,int\n"
                              "1,1,7,4,8\n2,5,7,4,9\n3,5,8,0,0\n");
    Write("Table/ItemList.csv", "Key,rank\nint,int\n3,1\n");
    Write("Table/RewardList.csv", "Key,itemType,itemValue\nint,int,int\n1,600,1\n2,600,3\n3,300,3\n4,300,1\n");
    Write("Table/SkillAbility.csv", "Key,time\nint,int\n1,1\n");
    Write("Trigger/Waves.xml", R"(<TriggerSystem Group="Stage">
<Waves><CustomValue Name="hint" Type="UserValue.String" Default="NAME_PUP"/>
<Trigger Repeat="True">
<Actoin Type="Delay"/>
<Event Type="OnGamStart"/>
<Condition Type="OperatorCustomValueInteger" Value1="CustomValue.Integer:hnit" Operator="SystemValue.Operator:Equl"/>
<Action Type="ShowMessageAlarm" StringTableID="CustomValue.String:hint"/>
<Action Type="ApplyAbilityByGroupID" SkillAbilityID="UserValue.Integer:4" Durtion="UserValue.Float:1"/>
</Trigger>
<CustomValue Name="delay" Type="UserValue.Float" Default="one"/>
<Trigger Repeat="Ture"><Action Type="Delay" Delay="UserValue.Float:0,5"/></Trigger></Waves></TriggerSystem>)");
    Write("Trigger/Torn.xml", "<TriggerSystem>\n<Trigger></TriggerSystem>");
    const JoinedContent builtIn(m_folder.Path(), JoinedContent::Half::BuiltIn);
    CheckContent(m_folder.Path(), *Join(), builtIn);
    const std::string tables = "Assets/Resources/Table/";
    const std::string ground = tables + "Grounds.csv: line 4: ";
    const std::string shot = "Assets/Resources/Shot.xml: ";
    const std::string hello = "Assets/Resources/UI/Hello.prefab:";
    const std::string waves = "Assets/Resources/Trigger/Waves.xml: line ";
    EXPECT_EQ(TakeProblems(),
              (std::vector<std::string>{
                  "Assets/Resources/Texts/Names.texts:2:1: NAME_PIP is in this file already",
                  tables + "Kinds.csv: neither a packed table nor a text that begins with Key,",
                  tables + "Wave/Day.csv: nobody reads it. Tables lie in " + tables +
                      ", further rows of one in a folder with its name",
                  tables + "CharList.csv: line 4: there is no NAME_POP, which name names; NAME_PIP comes near",
                  tables + "CharList.csv: line 4: there is no UI/Faces/Pop, which face names; ui/faces/pip comes near",
                  tables + "CharList.csv: line 5: the key 2 is in this file already",
                  tables + "CharList.csv: line 5: there is no 7, which name names",
                  ground + "there is no movie Opning.mp4; Opening.mp4 comes near",
                  tables + "Quests.csv: line 4: there is no AreaTable 7, which directValue names",
                  tables + "Quests.csv: line 4: there is no AreaTable 9, which goalValue1 names",
                  tables + "RewardList.csv: line 4: there is no CharList 3, which itemValue names",
                  tables + "RewardList.csv: line 6: there is no ItemList 1, which itemValue names",
                  tables + "Waves/Night.csv: line 4: there is no CharList 3, which charID2 names",
                  shot + "line 4: there is no action Fyl, which NextAction names; Fly comes near",
                  shot + "line 2: there is no NAME_PYP, which stringID names; NAME_PIP comes near",
                  tables + "Waves.xml: the table has no column charId",
                  "Assets/Resources/Trigger/Torn.xml: line 2 is no XML: Start-end tags mismatch",
                  waves + "4: there is no element Actoin; Action comes near",
                  waves + "5: there is no Event OnGamStart; OnGameStart comes near",
                  waves + "6: Value1: there is no CustomValue hnit; hint comes near",
                  waves + "6: Operator: there is no operator Equl; Equal comes near",
                  waves + "7: there is no NAME_PUP, which StringTableID names; NAME_PIP comes near",
                  waves + "8: SkillAbilityID: it takes only a CustomValue",
                  waves + "8: there is no SkillAbility 4, which SkillAbilityID names",
                  waves + "8: it has no parameter Durtion; Duration comes near",
                  waves + "10: \"one\" is no number",
                  waves + "11: \"Ture\" is no True or False",
                  waves + "11: Delay: \"0,5\" has a comma where a point parts the decimals",
                  "Assets/Resources/Rules.asset:3:39: there is no text NAME_PAP; NAME_PIP comes near",
                  hello + "3:40: there is no text NAME_PPI; NAME_PIP comes near",
                  hello + "5:26: there is no text NAME_PUP; NAME_PIP comes near",
                  hello + "6:29: there is no text NAME_PIN; NAME_PIP comes near",
                  hello + " nobody sees the view, for it has no CanvasRect",
                  ground + "there is no preset Dya, which preset names; Day comes near",
                  ground + "there is no action Htt, which actionName names; Hit comes near",
                  shot + "line 4: there is no clip Spni, which LinkAni names; Spin comes near"}));
}

TEST_F(JoinedContentTest, NamesThatScriptsGiveToScenesScreensAndObjectsAreChecked) {
    Write("Scenes/Hall.scene", "object Hall {}");
    Write("UI/Hello.prefab",
          "object Hello { CanvasRect {} LoadingScreen {} object Door { OpenScene { sceneName = \"Hal\" } }"
          " OpenViewByDeepLink { deeplink = \"Hall/Helo?page=1\" } }");
    Write("Table/EventBanner.csv", "Key,directBtn\nint,string\n1,Hall/Hello\n2,https://example.org/Hal\n3,Hlelo\n");
    Write("UI/Torn.png", engine::Picture(8, 8).ToPng().substr(0, 60));
    Write("UI/Loud.PNG", engine::Picture(8, 8).ToPng());
    Write("Trigger/Guide.xml", R"(<TriggerSystem Group="Quest"><Trigger Repeat="False">
<Action Type="MoveToScene" SceneName="UserValue.String:Hal"/>
<Action Type="QuestHighlightUIButton" ChildName="UserValue.String:Hello/Dor"/>
<Action Type="QuestHighlightUIButton" UIViewObject="SystemValue.GameObject:Assets/Resources/UI/Helo.prefab"/>
<Action Type="ActiveCamera" CameraName="UserValue.String:Dor"/>
<Condition Type="CheckUIViewProperty" PropertyName="SystemValue.Property:PhaseAlarmUI.phaseCont"/>
</Trigger></TriggerSystem>)");
    const JoinedContent builtIn(m_folder.Path(), JoinedContent::Half::BuiltIn);
    CheckContent(m_folder.Path(), *Join(), builtIn);
    const std::string resources = "Assets/Resources/";
    const std::string guide = resources + "Trigger/Guide.xml: line ";
    EXPECT_EQ(
        TakeProblems(),
        (std::vector<std::string>{
            resources + "Table/EventBanner.csv: line 5: there is no view Hlelo, which directBtn names; "
                        "Hello comes near",
            guide + "2: there is no scene Hal, which SceneName names; Hall comes near",
            guide + "4: there is no view " + resources + "UI/Helo.prefab; " + resources + "UI/Hello.prefab comes near",
            guide + "5: CameraName: it takes only a CustomValue",
            guide + "6: PropertyName: PhaseAlarmUI offers no property phaseCont to triggers; phaseCount comes near",
            resources + "UI/Hello.prefab:1:86: there is no scene Hal, which sceneName names; Hall comes near",
            resources + "UI/Hello.prefab:1:128: there is no view Helo, which deeplink names; Hello comes near",
            resources + "UI/Torn.png: the picture is cut off",
            resources + "UI/Loud.PNG: nobody reads it, for its ending isn't .png",
            guide + "3: there is no object Dor, which ChildName names; Door comes near",
            guide + "5: there is no object Dor, which CameraName names; Door comes near"}));
}

/// Nobody would find the one that matters among thousands of warnings, nor wait for them.
TEST_F(JoinedContentTest, ALanguageThatLacksTextsIsToldOnce) {
    const char* english = "Key,text\nstring,string\nSHOP_OPEN,Open\nSHOP_SHUT,Shut";
    Write("Table/Variants/en-us/StringTable_New.csv", TableFile::FromText(english)->ToBinary());
    Write("Table/Variants/ko-kr/StringTable_New.csv", "Key,text\r\nstring,string\r\nSHOP_OPEN,\r\n\r\n");
    Write("Table/Variants/zh-cn/StringTable_New.csv", "");
    Write("Shop.prefab", "object Shop { LocalizeMeshText { id = \"SHOP_SHUT\" } }");
    const JoinedContent builtIn(m_folder.Path(), JoinedContent::Half::BuiltIn);
    CheckContent(m_folder.Path(), *Join(), builtIn);
    const std::string variants = "Assets/Resources/Table/Variants/";
    EXPECT_EQ(TakeProblems(),
              (std::vector<std::string>{
                  variants + "zh-cn/StringTable_New.csv: neither a packed table nor a text that begins with Key,",
                  variants + "ko-kr/StringTable_New.csv: 1 texts of other languages aren't here, such as SHOP_SHUT"}));
}

TEST_F(JoinedContentTest, UnusualContentIsNoSlip) {
    Write("Texts/Names.texts", R"(NAME_PIP "Pip" "Pip,, the first" "Pip" "")");
    Write("Table/Feats.csv", "Key,name,boardAOS,directBtn\nint,string,string,string\n1,NAME_PIP,FIRST_FEAT,\n\n");
    Write("Table/Feats/Mine.csv",
          "Key,name,boardAOS,directBtn\r\nint,string,string,string\r\n2,,,Feats/Feats?tabIndex=2\r\n");
    Write("Table/Packed.csv", TableFile::FromText("Key,name\nint,string\n1,\"a,b\"")->ToBinary());
    Write("Etc/Notes.csv", "a,b\n1,2\n");
    // A package may be given like any item. A page that calls for a medal has a number of its own.
    Write("Table/ItemList.csv", "Key,rank\nint,int\n3,1\n");
    Write("Table/Package.csv", "Key,packID\nint,int\n1,701\n");
    Write("Table/RewardList.csv", "Key,itemType,itemValue\nint,int,int\n1,1000,701\n");
    Write("Table/CharList.csv", "Key,rank\nint,int\n1,1\n");
    Write("Table/LegendaryPage.csv", "Key,legendaryID\nint,int\n1,9\n");
    // A lent action goes on to one of who borrows it. A binary file may have any name.
    const auto action = [](const std::string& name) {
        return "<?xml version=\"1.0\"?><Actions><Action UsingGroup=\"A\" Name=\"" + name +
               "\" LinkAni=\"None\" NextAction=\"Stand\" Length=\"9\" BlendFrame=\"0\" "
               "NextActionFrame=\"0\"/></Actions>";
    };
    ActionScript wolf;
    wolf.Append(*OpenActionFile("Wolf.xml", action("Stand")));
    Write("Wolf.bytes", BinaryActions::Write(wolf));
    Write("Knack.xml", action("Knack"));
    Write("Wolf.anim", "");
    Write("Table/ConditionSkill.csv",
          "Key,actorName,actionName\nint,string,string\n1,Assets/Resources/Knack.xml,Knack\n");
    Write("Table/ActorTable.csv", "Key,actionName,preset\nint,string,int\n1,Assets/Resources/Wolf.bytes,3\n");
    Write("Table/CharSkill.csv", "Key,actionName\nint,string\n1,Stand\n");
    // A script fills the number before it is read.
    Write("Trigger/Flag.xml", R"(<TriggerSystem Group="Stage">
<CustomValue Name="flag" Type="UserValue.String" Default="SAW_CAVE"/>
<CustomValue Name="kind" Type="UserValue.Integer" Default="777"/>
<Trigger Repeat="False"><Action Type="CopyCurrentBattlePhaseToCustomValueInteger" CustomValue="CustomValue.Integer:kind"/>
<Action Type="ApplyAbilityByGroupID" SkillAbilityID="CustomValue.Integer:kind"/>
<Action Type="Delay" Delay="UserValue.Float:1,500.5"/>
<Action Type="ShowHideObject" ObjectName="SystemValue.GameObject:Gate/Hinge"/>
<Action Type="ShowHideObject" ObjectName="SystemValue.GameObject:Assets/Resources/Stage/Gate.glb"/>
<Action Type="QuestHighlightUIButton" ChildName="UserValue.String:Feats/Lv. 2"/>
<Action Type="QuestHighlightUIButton" ChildName="UserValue.String:LoadingScreen"/></Trigger></TriggerSystem>)");
    Write("Stage/Gate.glb", R"(glTF {"nodes": [{"mesh": 0, "name": "Hinge"}]})");
    Write("Table/SkillAbility.csv", "Key,time\nint,int\n1,1\n");
    Write("Table/GameConfig.csv", TableFile::FromText("Key,valueInt\nstring,int\nFEATS_QUEST,7")->ToBinary());
    Write("Feats.prefab", "object Feats { ContentsBlock { questKey = \"FEATS_QUEST\" } object \"FEATS_LIST\" {} "
                          "CanvasRect {} LoadingScreen {} BlockButtonsExceptOneComponent { buttonTag = \"SHOP_OPEN\" } "
                          "SetParameters { m_SetBoolParameterData = [{ m_Key = \"SHOW_ALL\" }] } object \"Lv. 2\" {} "
                          "ModelPrefabParts { customizedActions = [\"HIT_HEAD\"] } }");
    Write("Main.asset", "MainFrameSettings { m_DefinedServerTarget = [\"LIVE_JP\"], m_CdnZone = \"QA_JP\" }");
    const JoinedContent builtIn(m_folder.Path(), JoinedContent::Half::BuiltIn);
    const auto content = Join();
    EXPECT_TRUE(content->isWhole());
    CheckContent(m_folder.Path(), *content, builtIn);
    EXPECT_EQ(TakeProblems(), std::vector<std::string>());
}

TEST_F(JoinedContentTest, ASpriteThatItsAtlasLacksIsToldUntilItIsThere) {
    engine::RegisterCanvasAssets();
    Write("UI/Signs.atlas", "texture \"UI/Mail.png\"\nsprite Mail 0 0 4 4");
    Write("UI/Mail.png", engine::Picture(8, 8).ToPng());
    Write("UI/Letter.prefab", "object Letter { Image { m_sprite = \"UI/Signs/Mial\" } }");
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(Pack());
        EXPECT_EQ(TakeProblems(),
                  (std::vector<std::string>{
                      "Nothing goes into the bundle models",
                      "Assets/Resources/UI/Letter.prefab: there is no Sprite \"UI/Signs/Mial\" among the content"}));
    }
    Write("UI/Letter.prefab", "object Letter { Image { m_sprite = \"UI/Signs/Mail\" } }");
    EXPECT_TRUE(Pack());
    EXPECT_EQ(TakeProblems().size(), 1u);
}

TEST_F(JoinedContentTest, OnlyTheBundleOfAChangedFileIsPackedAgain) {
    const auto packedAt = [&](const char* bundle) {
        return std::filesystem::last_write_time(m_folder.Path() + "/packed/" + bundle);
    };
    Write("Shop.prefab", "object Shop {}");
    Write("Model/Tree.prefab", R"(copy "Shop" Tree {})");
    ASSERT_TRUE(Pack());
    const auto longAgo = packedAt("models") - std::chrono::hours(1);
    for (const char* bundle : {"models", "rest"})
        std::filesystem::last_write_time(m_folder.Path() + "/packed/" + bundle, longAgo);

    Write("Shop.prefab", "object Shop { active false }");
    EXPECT_EQ(Pack().value().front().dependencies, std::vector<std::string>{"rest"});
    EXPECT_EQ(packedAt("models"), longAgo);
    EXPECT_NE(packedAt("rest"), longAgo);
}

} // namespace

} // namespace game
