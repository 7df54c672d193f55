/*
 * Checks icons whose data may lack a row or arrive late: skills, stage buffs, timed skills, big
 * portraits and stage drops. Tests that need a prefab or material from a bundle first call
 * Download, and then let time pass so that the asynchronous load can finish before they look at
 * the cell. Small tables written in the tests replace the sample's where the exact rows decide the
 * result.
 */
#include "core/scene/SceneObjects.h"
#include "records/server/UserRecords.h"
#include "tests/assets/ServeBundle.h"
#include "tests/ui/parts/PartsFixture.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SkillIcons.h"

namespace game {

class IconTest : public PartsFixture {
protected:
    /// One file of the downloaded content, by its path below the resources.
    void Download(const std::string& path, const std::string& text) {
        // Each call writes bundles.txt afresh with a single bundle that holds just this file, so a
        // test gets no other downloaded content by accident.
        m_folder.Write("Assets/Resources/" + path, text);
        const std::string list = m_folder.Write("bundles.txt", "own [ \"Assets/Resources/" + path + "\" ]");
        const auto packed = engine::PackBundles(list, m_folder.Path() + "/Assets", m_folder.Path());
        ServeBundle(m_folder.Path(), packed.value().front(), "Assets/Resources");
    }
};

TEST_F(IconTest, ASkillsIconIsHiddenWithoutItsRow) {
    const ObjectRef cell = Make("SkillIcon { lvText = @T }");
    // Without a row, 555 hides the cell, but its text keeps the 2 of the step before. The last
    // step shows the cell again and turns the text off, because no level is wanted.
    for (const auto& [skill, showsLevel, seen] :
         {std::tuple(100112, true, "T=2"), {555, true, "hidden T=2"}, {100101, false, ""}}) {
        PartOf<Parts::SkillIcon>(cell)->Set(skill, showsLevel);
        EXPECT_EQ(Seen(cell), seen);
    }
}

TEST_F(IconTest, ABuffWithoutItsRowHasNoIconAndNoText) {
    const ObjectRef cell = Make("CanvasRect {} OneTimeStageBuffIcon { icon = @F }");
    const auto buff = PartOf<Parts::OneTimeStageBuffIcon>(cell);
    buff->SetData(555, 0.15f, TableEnum::BuffTitle::Friend);
    EXPECT_EQ(Seen(cell), "F");
    EXPECT_EQ(buff->Description(), "");

    buff->SetData(104, 0.15f, TableEnum::BuffTitle::Friend);
    EXPECT_EQ(Seen(cell), "F=0");
    EXPECT_EQ(buff->Description(), "STAGE_BUFF_TITLE_FRIEND\nSTAGE_BUFF_DESC_FRIEND");
    // Selecting the icon opens its tooltip. CloseToolTip reports whether there was one to close,
    // so this both checks and cleans up.
    buff->OnSelected(&buff->Owner());
    EXPECT_TRUE(ToolTip::CloseToolTip());
}

TEST_F(IconTest, AGroupMakesOnlyTheIconsThatAreStillWanted) {
    Download("UI/OutGame/Common/Views/PeriodSkillIcon.prefab", "object PeriodSkillIcon { PeriodSkillIcon {} }");
    const auto skill = [](std::int32_t id) {
        const auto info = std::make_shared<PeriodSkillInfo>();
        info->id = id;
        info->expireTime = Now + 600;
        return info;
    };
    const auto doomed = PartOf<Parts::PeriodSkillIconGroup>(Make("PeriodSkillIconGroup {}"));
    const auto group = PartOf<Parts::PeriodSkillIconGroup>(Make("PeriodSkillIconGroup {}"));
    // One group is destroyed and the other cleared right after asking for an icon, before the
    // prefab has had time to load. Neither request may still add a child. Of the three skills
    // asked for next, 555 has no row, which leaves two.
    doomed->Set({skill(1)});
    SundriesFunc::DestroyImmediate(doomed);
    group->Set({skill(1)});
    group->Clear();
    group->Set({skill(11), skill(555), skill(12)});
    Pass(1.0);
    EXPECT_EQ(group->Owner().ChildCount(), 2u);

    group->Clear();
    Pass(0.1);
    EXPECT_EQ(group->Owner().ChildCount(), 0u);

    // The two delivered skills differ in their stage type, and only one of them fits the holder's
    // AsyncPvp, so its inner group gets a single child.
    m_server.Deliver("AbilityActivateByItem", R"({"userPeriodSkillList": [
        {"id": 11, "stageType": 3, "expireTime": 1700009999}, {"id": 1, "stageType": 997, "expireTime": 1700009999}]})");
    const ObjectRef holder = Make("PeriodSkillIconGroupPerfabParts { m_InternalParts = @Arena, stageType = AsyncPvp } "
                                  "object Arena { PeriodSkillIconGroup {} }");
    Pass(1.0);
    EXPECT_EQ(holder->FindByName("Arena")->ChildCount(), 1u);
}

TEST_F(IconTest, TheBigPortraitIsThatOfTheFirstSkillWithACutScene) {
    Download("Big/Cub.mat", *engine::Files::Read("sample/content/Resources/Materials/CharacterBody.mat"));
    // Only Big/Cub is downloaded in this test, so a portrait that followed the row of 100112,
    // though it stands first in the table, would have no material to load.
    AddTable("CutSceneTable", "Key,delayTime,portraitMaterial,basicPreFab,name\nint,float,string,string,string\n"
                              "100112,0,Big/Other,,\n100111,0,Big/Cub,,\n");
    const ObjectRef cell = Make("RawImage {} LoadMaterialAsyncImage {} BigPortrait {} CharacterBigPortrait {}",
                                "SetToAllCharacterComponents");
    for (const auto& [medal, seen] : {std::pair(1, ""), {2, "hidden"}}) {
        Give(cell, Medal(medal));
        Pass(0.5);
        EXPECT_EQ(Seen(cell), seen);
    }
}

TEST_F(IconTest, AStageListsWhatItDropsOfTheWantedTypes) {
    AddTable("Obtain",
             "Key,obtainValue,itemType,itemID,obtainType,obtainString,itemGroup\n"
             "int,int,Enum_ItemType,int,Enum_ObtainType,string,int\n"
             "1,5,200,20011,1,,0\n2,5,600,1002,1,,0\n3,5,600,1003,3,,0\n4,6,300,30001,1,,0\n",
             "obtainValue");
    // An empty type list filters nothing, so stage 5 gives its item and its character. Row 3 has
    // the same value 5 but another way of obtaining, and stays out. With Char alone stage 6 has
    // nothing to list, and then the title is hidden too.
    const std::tuple<std::string, std::int32_t, Numbers> cases[] = {
        {"", 5, {20011, 1002}}, {"Char", 5, {1002}}, {"Char", 6, {}}};
    for (const auto& [types, stage, listed] : cases) {
        const ObjectRef cell = Make("CanvasRect {} StageRewards { title = @A, itemTypes = [" + types + "] }");
        const auto rewards = PartOf<Parts::StageRewards>(cell);
        rewards->SetItems(stage);
        EXPECT_EQ(Each(rewards->Items(), &BaseItemData::ItemID), listed);
        EXPECT_EQ(Seen(cell), listed.empty() ? "" : "A");
        rewards->SetItems();
        EXPECT_EQ(Seen(cell), "") << "outside of stages";
    }
}

} // namespace game
