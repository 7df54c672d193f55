/*
 * Makes small cells of UI parts from text descriptions, hands them records of quests, stages,
 * maps, seasons or opponents, and compares what Seen reads off the cell with an expected string.
 * In those strings a bare letter is a visible object, "=" or "T=" introduces a text, and "hidden"
 * is the cell itself switched off. Most checks run through Follow, which reuses one cell for
 * several records, so a part that keeps something of an earlier record fails at the next step.
 * Parts also read state outside their record, which the tests set up beforehand with AddTable,
 * Holder<StageTF>() and replies from m_server.Deliver.
 */
#include "engine/canvas/Canvas.h"
#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/rows/StageRuleRows.h"
#include "tests/ui/parts/PartsFixture.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/widgets/ContentsBlock.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/families/CollectionParts.h"
#include "ui/parts/families/OpponentParts.h"
#include "ui/parts/families/QuestParts.h"
#include "ui/parts/families/SeasonParts.h"
#include "ui/parts/popups/RewardPopupHelper.h"
#include "ui/parts/stages/MapParts.h"
#include "ui/parts/stages/WantedDungeonParts.h"

namespace game {

/// The parts of quests, stages, maps and seasons.
class ProgressPartTest : public PartsFixture {
protected:
    using Steps = std::vector<std::pair<ComponentItemDataRef, std::string>>;

    /// One cell gets the records in turn, as a list's cell does.
    void Follow(const std::string& broadcaster, const std::string& components, const Steps& steps) {
        // The family name completes the broadcaster's, so "Quest" makes SetToAllQuestComponents,
        // through which a given record reaches the parts of the cell.
        const ObjectRef cell = Make(components, "SetToAll" + broadcaster + "Components");
        // A failed ASSERT_TRUE leaves Follow but not the test that called it, so later Follow
        // calls still run; the message tells which components could not be made.
        ASSERT_TRUE(cell) << components;
        // The order of the steps is part of the check: a step that expects an empty result after a
        // filled one proves that the part cleans up.
        for (const auto& [record, expected] : steps) {
            Give(cell, record);
            EXPECT_EQ(Seen(cell), expected) << components << " for " << record->GetStringID();
        }
    }

    // Makes a default record and lets fill change it through a reference before it is shared. Fill
    // runs at once, so the lambdas passed here may capture locals by reference.
    template <class Record, class Fill>
    static std::shared_ptr<Record> Filled(Fill fill) {
        const auto record = std::make_shared<Record>();
        fill(*record);
        return record;
    }
    // Wraps a QuestInfo as the server would send it, with the state as its number. The fields that
    // are not named stay at their defaults, and the count matters just to parts that show progress
    // or compare it with the goal.
    static QuestRef QuestAt(std::int32_t id, QuestClearState state, std::int32_t count = 0) {
        const QuestInfo info{.qID = id, .qcnt = count, .qst = static_cast<std::int32_t>(state)};
        return Filled<QuestData>([&](QuestData& quest) { quest.Set(std::make_shared<QuestInfo>(info), false); });
    }
    // The answer of SetStageID is dropped on purpose of use: StageOf(9) still returns a record,
    // one without a table row, which the tests use as the empty stage.
    static std::shared_ptr<StageData> StageOf(std::int32_t id) {
        return Filled<StageData>([&](StageData& stage) { stage.SetStageID(id); });
    }
    // Takes the row from the season pass table and passes the position counted from zero beside
    // it, so grade 1 goes in with 0. The lookup uses at, which throws for a grade that is not in
    // the table.
    static std::shared_ptr<SeasonGradeData> GradeOf(std::int32_t grade) {
        const auto& grades = Holder<SeasonPassTF>().seasonGradeItemDic();
        return Filled<SeasonGradeData>([&](SeasonGradeData& data) { data.SetData(grades.at(grade), grade - 1); });
    }

    // Puts a label on the cell itself, whose text Seen then writes behind a bare "=". The trailing
    // space matters, because further components are appended directly to this string.
    const std::string Text = "Label {} LocalizeMeshText {} ";
};

TEST_F(ProgressPartTest, QuestPartsFollowTypeAndState) {
    using enum QuestClearState;
    const auto none = std::make_shared<QuestData>();
    // Cleared stands in both lists and is expected hidden, so hiding wins over showing. Rewarded
    // stands in neither and is visible after Playing. The free quest between the two premium ones
    // checks that the cell comes back and is hidden again.
    Follow("Quest", "Quests.ShowOrHideByClearState { showStates = [Playing, Cleared], hideStates = [Cleared] }",
           {{QuestAt(1501, Cleared), "hidden"},
            {QuestAt(4502, Playing), "hidden"}, // premium, without the pass
            {QuestAt(1501, Playing), ""},
            {QuestAt(1501, Rewarded), ""},
            {QuestAt(4502, Playing), "hidden"}, // in the cell of a free one
            {none, "hidden"}});
    // Two entries name Main_Quest, and the first one decides alone: Playing finds no state there
    // and is hidden, although the second entry would show it by default. Quest 2501 matches
    // neither entry and is shown through m_DefaultData.
    Follow("Quest", R"(QuestShowOrHideByQuestTypesAndClearStates { m_Data = {
               m_Data = [{ m_QuestTypes = [Main_Quest], m_Data = { m_Data = [{ m_ClearState = Cleared, m_Show = true }] } },
                         { m_QuestTypes = [Main_Quest], m_Data = { m_DefaultShow = true } }],
               m_DefaultData = { m_DefaultShow = true } } })",
           {{QuestAt(1501, Playing), "hidden"},
            {QuestAt(1501, Cleared), ""},
            {none, "hidden"},
            {QuestAt(2501, Playing), ""}});
    Follow("Quest", "QuestMoveButton { m_MoveButton = @A }",
           {{QuestAt(1501, Playing), "A"}, {QuestAt(5501, Playing), ""}});
    // The count of 10 completes quest 5501, whose remainder is 7 at a count of 3.
    Follow("Quest", "IsNewQuest {}", {{QuestAt(5501, Playing), "hidden"}, {QuestAt(5501, Cleared, 10), ""}});
}

TEST_F(ProgressPartTest, AQuestsPartsReadItsRowAndCount) {
    using enum QuestClearState;
    const auto none = std::make_shared<QuestData>();
    // A copy of the table's row, so the changes below do not reach the table. The record is given
    // its address, so the copy has to live as long as special is used.
    THQuestList row = *Parts::RowOf<THQuestList>(1501);
    row.nameTag = "HELP_RANK";
    row.specialReward = "UI/Kit/Star";
    const auto special = Filled<QuestData>([&](QuestData& quest) { quest.Set(&row, false); });
    // Quest 1501 has no tag of its own, so the second step must both empty the text and switch off
    // the parent object that the first step turned on.
    Follow("Quest", Text + "QuestNameTag { m_ParentObject = @A }",
           {{special, "=HELP_RANK A"}, {QuestAt(1501, Playing), "="}});
    // The repeat row is set on the record after Set, because it is a separate field; the text
    // expected next carries the key 1 of this row.
    special->optionalQuestRepeatTableItem = Parts::RowOf<THQuestRepeat>(1);
    Follow("Quest", "QuestWaitingMent { m_WaitingMentText = @T }", {{special, "T=QUEST_REPEAT_1_WAITING"}});
    // With 3 of 10 done the remainder is 7. The empty record must then give 0, not the 7 of the
    // quest before it.
    Follow("Quest", "Label {} LocalizeMeshText { id = \"{0} left\" } CurrentCount { m_ShowRemaining = true }",
           {{QuestAt(5501, Playing, 3), "=7 left"}, {none, "=0 left"}});
    Follow("Quest", "QuestLevel { m_LevelText = @T }", {{special, "T=LEVEL_MARK"}, {none, "T=LEVEL_MARK"}});
    // One sprite each for main quests and achievements, and the common one for a kind that is
    // neither, here quest 10501. Seen names a sprite by the last piece of its path, so
    // "UI/Kit/Home" reads as Home.
    Follow("Quest", R"(QuestBackgroundSprite { background = @F, mainBackgroundSprite = "UI/Kit/Home"
                           achievementBackgroundSprite = "UI/Kit/Star", commonBackgroundSprite = "UI/Kit/Bag" })",
           {{special, "F=Home"}, {QuestAt(5501, Playing), "F=Star"}, {QuestAt(10501, Playing), "F=Bag"}});
    // The main quest comes back as the third step, so the part has to hide again after showing. An
    // empty record has no listed type and follows showDefault.
    Follow("Quest", "QuestShowOrHide { showDefault = true, hideQuestTypes = [Main_Quest] }",
           {{special, "hidden"}, {QuestAt(2501, Playing), ""}, {special, "hidden"}, {none, ""}});
    Follow("Quest", "IsNewAchievement {}",
           {{QuestAt(5501, Cleared), ""}, {QuestAt(5501, Playing), "hidden"}, {QuestAt(1501, Cleared), "hidden"}});

    // Here the number of reward items is checked, not what is seen: the one special reward of the
    // first quest must be gone after a quest without any, leaving 0.
    const ObjectRef cell = Make("CanvasRect {} SpecialRewards {} SpecialRewardsByQuest {}", "SetToAllQuestComponents");
    for (const auto& [quest, count] : {std::pair(special, 1u), {QuestAt(1501, Playing), 0u}}) {
        Give(cell, quest);
        EXPECT_EQ(PartOf<Parts::SpecialRewards>(cell)->Items().size(), count);
    }
}

TEST_F(ProgressPartTest, AQuestMarksThePlaceWhereItLeads) {
    // Unlocking the area comes before RefreshCleared, and both come before the quest list arrives,
    // so the marks are worked out for an area that is already open.
    Holder<StageTF>().UnlockArea(10101);
    Holder<StageTF>().RefreshCleared();
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 2501}]}})");
    // Unlike Follow, this makes a new cell for each call, so a result cannot come from the record
    // before. The canvas sits on the child object Mark, and its enabled flag tells whether the
    // icon shows.
    const auto isMarked = [&](const std::string& family, const std::string& part, const ComponentItemDataRef& record) {
        const ObjectRef cell = Make(part + " {} QuestIcons { types = [{ m_QuestType = Sub_Quest, m_Canvas = "
                                           "@Part/Mark }] } object Mark { Canvas {} }",
                                    "SetToAll" + family + "Components");
        Give(cell, record);
        return PartOf<engine::Canvas>(cell)->IsEnabled();
    };
    EXPECT_TRUE(isMarked("Quest", "QuestIconsByQuest", QuestAt(2501, QuestClearState::Playing)));
    EXPECT_FALSE(isMarked("Quest", "QuestIconsByQuest", QuestAt(3501, QuestClearState::Playing)));
    // The quest was delivered as running, and it leads to stage 1010102 in the open area; stage
    // 1020101 lies elsewhere and stays unmarked.
    EXPECT_TRUE(isMarked("Stage", "QuestIconsByStage", StageOf(1010102)));
    EXPECT_FALSE(isMarked("Stage", "QuestIconsByStage", StageOf(1020101)));

    const auto area = Filled<AreaData>([](auto& data) { data.SetAreaID(10101); });
    const auto locked = Filled<AreaData>([](auto& data) { data.SetAreaID(10201); });
    // Two broadcasters work in a row: the area reaches QuestInArea, which passes the quest it
    // finds to SetToAllQuestComponents, and that feeds the name part. The locked area must empty
    // the label that the first one filled.
    Follow("Area", Text + "QuestInArea {} SetToAllQuestComponents {} QuestNPCName {}",
           {{area, "=CHAR_MOSSHORN"}, {locked, "="}});
}

TEST_F(ProgressPartTest, ASpecialPrizeShowsWhereverItsQuestLeads) {
    // The piece of the quest's row that ends just before the column of its special reward. It has
    // to match the sample table letter for letter, so a change to that row must be repeated here.
    const std::string before = "QUEST_2501_STORY,0,0,,,";
    std::string rows = *engine::Files::Read("sample/content/Assets/Resources/Table/QuestList.csv");
    // The sprite path is inserted into the text read from the table, not into the file on disk.
    // The insert returns the whole changed text, which is what AddTable receives.
    AddTable("QuestList", rows.insert(rows.find(before) + before.size(), "UI/Kit/Star"));
    Holder<StageTF>().UnlockArea(10101);
    Holder<StageTF>().RefreshCleared();
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 2501}]}})");
    const auto prizes = [&](const std::string& family, const ComponentItemDataRef& record) {
        const ObjectRef cell = Make("CanvasRect {} SpecialRewards {} SpecialRewardsBy" + family + " {}",
                                    "SetToAll" + family + "Components");
        Give(cell, record);
        return PartOf<Parts::SpecialRewards>(cell)->Items().size();
    };
    // The ids nest: chapter 101, area 10101 and stage 1010102 share their leading digits, and the
    // one prize of quest 2501 shows at all three levels. Area 10201 was not unlocked and has none.
    EXPECT_EQ(prizes("Chapter", Filled<ChapterData>([](auto& data) { data.SetChapterID(101); })), 1u);
    EXPECT_EQ(prizes("Area", Filled<AreaData>([](auto& data) { data.SetAreaID(10101); })), 1u);
    EXPECT_EQ(prizes("Area", Filled<AreaData>([](auto& data) { data.SetAreaID(10201); })), 0u);
    EXPECT_EQ(prizes("Stage", StageOf(1010102)), 1u);
}

TEST_F(ProgressPartTest, AnEntryIsLockedUntilItsQuestIsDone) {
    // The table maps the key to quest 1501; the first two lines hold the column names and their
    // types, so the data starts on the third.
    AddTable("GameConfig", "Key,valueInt,valueFloat,valueString\nstring,int,float,string\nENTRY_QUEST,1501,0,\n");
    // Makes a new block on each call, so it reads the state of the quest at that moment and
    // nothing has to refresh it.
    const auto seen = [&](const std::string& fields) {
        return Seen(Make("ContentsBlock { questKey = \"ENTRY_QUEST\", " + fields + " }"));
    };
    EXPECT_EQ(seen("icon = @A") + "," + seen("type = Hide"), "A,hidden");
    // The toggle switch records which event ran: a click that gets through shows A, and a refused
    // one shows B.
    const auto heard = [&] {
        const ObjectRef entry = Make(R"(ContentsBlock {
            questKey = "ENTRY_QUEST", failDescription = "BTN_CLOSE"
            onClickEvent = [@Part:ToggleSwitch.Show(0)], onClickFailEvent = [@Part:ToggleSwitch.Show(1)]
        } ToggleSwitch { toggleList = [@A, @B] })");
        PartOf<ContentsBlock>(entry)->OnClick();
        return Seen(entry);
    };
    EXPECT_EQ(heard(), "B");
    // Listing 1501 under comIDs marks the quest as done. The same checks then turn round: the icon
    // is off, the block of type Hide is visible, and the click gets through.
    m_server.Deliver("GetQuestReward", R"({"quest": {"comIDs": [1501], "qInfo": []}})");
    EXPECT_EQ(seen("icon = @A") + "," + seen("type = Hide"), ",");
    EXPECT_EQ(heard(), "A");
}

TEST_F(ProgressPartTest, RewardsBecomeRecordsInTheirOrder) {
    RewardPopup::Records items;
    // A quest with rewards gives experience first and then item 1. The second call gets the same
    // filled list and must empty it when it answers false, otherwise old rewards would show for
    // quest 6501.
    EXPECT_TRUE(RewardPopupHelper::SetByQuest(1501, items));
    EXPECT_EQ(Each(items, &BaseItemData::ItemID), (Numbers{BaseItemData::ITEM_ID_EXP, 1}));
    EXPECT_FALSE(RewardPopupHelper::SetByQuest(6501, items));
    EXPECT_TRUE(items.empty());

    using enum TableEnum::ItemType;
    RecordList<RewardInfo> given;
    given.push_back(std::make_shared<RewardInfo>(RewardInfo{.isn = 5, .itemID = 1009, .qty = 3, .itemType = Char}));
    given.push_back(std::make_shared<RewardInfo>(RewardInfo{.isn = 6, .itemID = 1, .qty = 500, .itemType = Goods}));
    items = RewardPopup::GetDataList(given);
    // The order of the server's list is kept. A character counts as 1 although its qty says 3,
    // while goods keep their 500.
    EXPECT_EQ(Each(items, [](const auto& item) { return item->HasItem() ? item->Quantity() : 0; }), (Numbers{1, 500}));
    // A character carries its serial number 5 over into the record; for goods it is 0, although
    // the server sent 6.
    EXPECT_EQ(Each(items, [](const auto& item) { return item->UniqueID().osn; }), (Numbers{5, 0}));
}

TEST_F(ProgressPartTest, EveryLinkAfterARewardGoesOnWhenItHasNothingToShow) {
    using namespace RewardPopupHelper;
    int ends = 0;
    // The chain is built from its end: the counter is the last link, the tutorial popup goes
    // before it, the channel reward before that, and the level up and medal list comes first.
    const Action tutorials = GetShowTutorialPopup([&] { ++ends; });
    GetLevelUpAndNewMedalListAction({}, GetShowChannelConnectRewardPopup(HasTargetQuest::Yes, tutorials))();
    // Links may go on in later frames, so time has to pass before counting. Exactly 1 means that
    // no link broke the chain and none called the next one twice.
    Pass(1.0);
    EXPECT_EQ(ends, 1);
}

TEST_F(ProgressPartTest, AMissionAsksBeforeItsOwnPointsPassTheLastGrade) {
    // Together the two tables make quest 10501 give points: the group row ties it to reward list
    // 1, whose minimum and maximum are both 5000, so the quantity is fixed.
    AddTable("RewardGroup",
             "Key,rewardType,contentsID,rewardListID,prob\nint,Enum_rewardType,int,int,int\n1,2,10501,1,0\n",
             "contentsID");
    AddTable("RewardList",
             "Key,rewardListID,itemType,itemValue,itemQtyMin,itemQtyMax,prob,icon\n"
             "int,int,Enum_ItemType,int,int,int,int,string\n1,1,400,8,5000,5000,0,\n",
             "rewardListID");
    const ObjectRef cell = Make("GetSeassonMissionRewardButton {}", "SetToAllQuestComponents");
    // The quest is given as Cleared, so its reward can be claimed, and the button's handler is
    // called directly.
    const auto click = [&](std::int32_t questID) {
        Give(cell, QuestAt(questID, QuestClearState::Cleared));
        PartOf<Parts::Quests::GetSeassonMissionRewardButton>(cell)->OnClick();
    };
    const auto requests = [&] { return std::ranges::count(m_server.Commands(), "GetQuestReward"); };

    click(10501);
    // Decline returns the text of the question that was open and turns it down. The count after it
    // must still be 0, because the request may go out only once the player agrees.
    EXPECT_EQ(Decline(), "/SPASS_ALT_OVERSTACK_QUEST");
    EXPECT_EQ(requests(), 0);
    click(11501); // gives no points
    EXPECT_EQ(requests(), 1);
}

TEST_F(ProgressPartTest, OverloadSwitchesOnlyWhileThereIsAnItem) {
    THStageList row = *Parts::RowOf<THStageList>(1010102);
    // The item is set on a copy of the row; the stage built from the table further down has the
    // same id and goes without this change.
    row.overloadItemID = 30001;
    const ObjectRef cell =
        Make("StageOverloadButton { check = @A, hideWhenToggleOn = [@B] }", "SetToAllStageComponents");
    Give(cell, Filled<StageData>([&](StageData& stage) { stage.Set(&row); }));
    // B is hidden while the toggle is on and A is its check mark, so "B" reads as off and "A" as
    // on.
    EXPECT_EQ(Seen(cell), "B");
    PartOf<Parts::Stages::StageOverloadButton>(cell)->OnClickToggle();
    EXPECT_EQ(Seen(cell), "A");

    // The cell was left switched on. The plain stage must reset it, and with no item the click
    // that follows must not turn it on again.
    Give(cell, StageOf(1010102));
    PartOf<Parts::Stages::StageOverloadButton>(cell)->OnClickToggle();
    EXPECT_EQ(Seen(cell), "B");
}

TEST_F(ProgressPartTest, TheBookNamesOnlyWhatIsCollected) {
    // Both entries have the same target 1001, so the state alone decides between the real name and
    // the placeholder.
    const auto entry = [](CollectionState state) {
        const Collection collection{.collectionTargetID = 1001, .state = state};
        return Filled<CollectionData>([&](CollectionData& data) {
            data.Set(std::make_shared<Collection>(collection), CollectionGroup({}, 1, 1, {}));
        });
    };
    Follow("Collection", "CollectionCharacterName { text = @T }",
           {{entry(CollectionState::Get), "T=CHAR_EMBERCUB"},
            {entry(CollectionState::NotGet), "T=CODEXA_UNKNOWN_MEDAL_NAME"}});
}

TEST_F(ProgressPartTest, StagePartsKeepNothingOfTheStageBefore) {
    // Stages with a ticket price alternate with one that has none and one without a row, so both
    // the icon and the number have to go away and come back.
    Follow("Stage", "TicketCount { pveTicketIcon = @A, pvpTicketIcon = @B, ticketCountText = @T }",
           {{StageOf(1010101), "A T=-5"}, {StageOf(1010302), "T="}, {StageOf(1020101), "A T=-7"}, {StageOf(9), "T="}});
    Follow("Stage", "StageShowOrHideByStageType { showByStageTypes = [AllPve], hideByStageTypes = [Wanted] }",
           {{StageOf(3010101), "hidden"}, {StageOf(1010101), ""}, {StageOf(9), "hidden"}});
    // Stage 1010101 is shown by AllPve in the part above but hidden here: this part compares the
    // listed types one by one and does not treat AllPve as a group.
    Follow("Stage", "StageShowOrHideSimple { showStageTypes = [AllPve, Event] }",
           {{StageOf(1010101), "hidden"}, {StageOf(1010301), ""}});
    // No replay is running, so m_ShowWhenReplayMode keeps the stage hidden although All covers its
    // type. The variant for versus types further down is held to the same rule.
    Follow("Stage", "StageShowOrHideByStageTypeForReplayMode { showByStageTypes = [All], m_ShowWhenReplayMode = true }",
           {{StageOf(1010101), "hidden"}});
    Follow("Stage", "RentalStageTitle { root = @A }", {{StageOf(1010302), "A"}, {StageOf(1010301), ""}});
    Follow("Stage", "StageShowOrHideByStageVersusType { m_ShowByStageVersusTypes = [Pve] }",
           {{StageOf(201), "hidden"}, {StageOf(1010101), ""}});
    Follow("Stage",
           "StageShowOrHideByStageVersusTypeForReplayMode { m_ShowByStageVersusTypes = [Pve], m_ShowWhenReplayMode = "
           "true }",
           {{StageOf(1010101), "hidden"}});
    Follow("Stage", "StageShowOrHideStageLevel {}", {{StageOf(1010302), "hidden"}, {StageOf(1010101), ""}});

    THStageList festival = *Parts::RowOf<THStageList>(1010301);
    festival.bannerImg = "UI/Kit/Star";
    // The banner is an exception to the name of this test: a stage without a row leaves the last
    // sprite in place.
    Follow("Stage", "Image {} LoadSpriteInSpriteAtlasImage {} StageBannerImage {}",
           {{Filled<StageData>([&](StageData& stage) { stage.Set(&festival); }), "=Star"}, {StageOf(9), "=Star"}});

    // This cell gets no record. SetByCurrentStage takes the stage from the holder, and the unknown
    // id 9 must leave the name of stage 1010102 standing.
    const ObjectRef current = Make(Text + "StageName {}", "SetToAllStageComponents");
    for (const auto& [stageID, name] : {std::pair(1010102, "=STAGE_1010102"), {9, "=STAGE_1010102"}}) {
        Holder<StageTF>().SetStageID(stageID);
        PartOf<SetToAllStageComponents>(current)->SetByCurrentStage();
        EXPECT_EQ(Seen(current), name);
    }

    // Making the stage the current one does not count as a visit, so it is still new here. Giving
    // it to SetStageVisited is what marks it, which is why the two checks stand on either side.
    EXPECT_TRUE(StageTF::IsNewStage(1010102));
    Follow("Stage", "SetStageVisited {}", {{StageOf(1010102), ""}});
    EXPECT_FALSE(StageTF::IsNewStage(1010102));
}

TEST_F(ProgressPartTest, ARecordThatIsRefilledWithoutARowIsEmpty) {
    const auto stage = StageOf(1010101);
    // The record held a valid row before. A failed SetStageID must also drop that row, or the
    // label would still name stage 1010101.
    EXPECT_FALSE(stage->SetStageID(404));
    Follow("Stage", Text + "StageName {}", {{stage, "="}});

    AreaData area;
    ASSERT_TRUE(area.SetAreaID(StageTF::GetAreaID(1010101)));
    // The left side runs first, so hasItem is asked after the failed refill and sees its effect.
    EXPECT_FALSE(area.SetAreaID(404) || area.hasItem());
}

TEST_F(ProgressPartTest, ACheckRepeatsUntilItIsStoppedOrItsPartIsGone) {
    const ObjectRef cell = Make("StageObjectName {}");
    const auto part = PartOf<SetByStage>(cell);
    Parts::RepeatedCheck check;
    int count = 0;
    // The check runs at once on each Restart, which makes 2, and the second Restart ends the first
    // repetition. After 1.5 seconds the remaining one has run once more, giving 3; two live
    // repetitions would give 4.
    for (int restart = 0; restart < 2; ++restart)
        check.Restart(part.Get(), 1.0f, [&] { ++count; });
    Pass(1.5);
    EXPECT_EQ(count, 3);
    // The check object outlives the part here, and its repetition must end with the part: two more
    // seconds add nothing to the count.
    engine::DestroyNow(cell);
    Pass(2.0);
    EXPECT_EQ(count, 3);
}

TEST_F(ProgressPartTest, MapPartsShowWhatAnOpenAreaOffers) {
    Holder<StageTF>().UnlockArea(10101);
    Holder<StageTF>().RefreshCleared();
    const auto chapter = [](std::int32_t id) {
        return Filled<ChapterData>([&](auto& data) { data.SetChapterID(id); });
    };
    const auto area = [](std::int32_t id) { return Filled<AreaData>([&](auto& data) { data.SetAreaID(id); }); };
    // Chapter 9 has no row and counts as locked. The stage check below agrees with this, as stage
    // 9 is hidden when unlocked stages are to be shown.
    Follow("Chapter", "ChapterShowOrHideByLockState { showWhenAndHideElse = Locked }",
           {{chapter(101), "hidden"}, {chapter(102), ""}, {chapter(9), ""}});

    Follow(
        "Chapter",
        "ChapterBalloon { balloon = @F, chapterTypeAndColor = [{ chapterType = Normal, sprite = \"UI/Kit/Star\" }] }",
        {{chapter(101), "F=Star"}});
    Follow("Stage", "StageShowOrHideByLockState { showWhenAndHideElse = Unlocked }",
           {{StageOf(1020101), "hidden"}, {StageOf(1010101), ""}, {StageOf(9), "hidden"}});

    const std::string level = Text + "Level { showOnlyNumber = true } AreaLevel {}";
    Follow("Area", level, {{area(10101), "=1"}, {area(10201), "=1"}});
    // The running quest widens the level range of the area from 1 to 1~2. The cell is made anew
    // afterwards, so it reads the new quest list.
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 2501}]}})");
    Follow("Area", level, {{area(10101), "=1~2"}});
}

TEST_F(ProgressPartTest, AnEventShowsOnItsStageAndAllAroundIt) {
    Holder<StageTF>().UnlockArea(10101);
    // Area 10201 is opened too, so that its missing mark further down is due to the event and not
    // to a lock.
    Holder<StageTF>().UnlockArea(10201);
    Holder<StageTF>().RefreshCleared();
    // The clock is set between the event's sTime and eTime, so the event is running when the parts
    // look for it.
    m_server.Deliver("RenewTime", R"({"now": 1700006400, "midnight": 1700060400})");
    m_server.Deliver("FinishStage", R"({"events": {"events": [{"eNo": 1, "eType": 1, "eVal": 4, "sTime": 1,
        "eTime": 1800000000, "eHour": 23, "eMin": 59, "title": "QXNo", "stages": [1010101]}]}})");
    const std::string objects = " { showAndHideObjects = [@A] }";
    Follow("Stage", "Fever { objects = [@A] } ShowStageFever {}",
           {{StageOf(1010101), "A"}, {StageOf(1010102), ""}, {StageOf(1010101), "A"}, {StageOf(9), ""}});
    const auto area = [](std::int32_t id) { return Filled<AreaData>([&](auto& data) { data.SetAreaID(id); }); };
    // The event names a single stage, 1010101. The area and the chapter that contain it must show
    // the mark as well, while their neighbours stay off.
    Follow("Area", "ShowAreaFever" + objects, {{area(10101), "A"}, {area(10201), ""}});
    const auto chapter = [](std::int32_t id) {
        return Filled<ChapterData>([&](auto& data) { data.SetChapterID(id); });
    };
    Follow("Chapter", "ShowChapterFever" + objects, {{chapter(101), "A"}, {chapter(102), ""}});

    const ObjectRef cell = Make("CanvasRect {} Fever {} ShowStageFever {}", "SetToAllStageComponents");
    cell->SetParent(UI::Manager::childTransformOfCanvas());
    Give(cell, StageOf(1010101));
    const auto fever = PartOf<Parts::Fever>(cell);
    EXPECT_TRUE(fever->description().starts_with("Ash (")) << fever->description();
    // CloseToolTip answers true when there was a tooltip to close, which proves that the press
    // opened one. The second press opens it again for the check that follows.
    fever->OnPointerDown({});
    EXPECT_TRUE(ToolTip::CloseToolTip());
    fever->OnPointerDown({});
    // A reply with an empty events object ends the event. The tooltip must close by itself within
    // the time passed, so there is nothing left to close.
    m_server.Deliver("FinishStage", R"({"events": {}})");
    Pass(2.0);
    EXPECT_FALSE(ToolTip::CloseToolTip()) << "it went with its event";
}

TEST_F(ProgressPartTest, AWantedDungeonAlsoFeedsThePartsOfItsStage) {
    const auto info = std::make_shared<WantedStageInfo>();
    info->wantedID = 1;
    // The key is the player's own number, and its presence is what counts as joined; the value may
    // be 0.
    info->joiningUsers["7"] = 0;
    const auto joined = Filled<WantedDungeonData>([&](auto& data) { data.Set(info); });
    // TicketCount is a part for stages, yet it is filled here from a wanted dungeon. A stands
    // twice among the difficulties, so it must end up visible whichever of those two entries is
    // taken. The empty record switches off A and C and clears the text.
    Follow("WantedDungeon",
           "WantedDungeonDifficulty { difficulties = [@A, @A, @B] } IsJoinedWantedDungeon { target = @C } "
           "TicketCount { ticketCountText = @T }",
           {{joined, "A C T=-8"}, {std::make_shared<WantedDungeonData>(), "T="}});
}

TEST_F(ProgressPartTest, TheTowerFillsUpToThePlayersGrade) {
    m_server.Deliver("BuyGoods", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, "spPnt": 160, "lastGrd": 102}})");
    // With 160 points the first grade is full, the second is filled to 0.4 and the third is empty,
    // so the gauge stays between 0 and 1 for grades already passed and not yet begun.
    Follow("Season", "PointGauge { gauge = @F }", {{GradeOf(1), "F=1"}, {GradeOf(2), "F=0.4"}, {GradeOf(3), "F=0"}});
    Follow("Season", "FirstGradeGaugeBotton { descText = @T }",
           {{GradeOf(2), "hidden T=SPASS_BAR_PROGRESS"}, {GradeOf(1), "T=SPASS_BAR_PROGRESS"}});
    Follow("Season", "PremiumLock {}", {{GradeOf(1), ""}});
    Follow("Season", "LastGradeGaugeTop {}", {{GradeOf(9), "hidden"}, {GradeOf(10), ""}});
    // Grade 2 has position 1 and picks the second background, B. Grade 5 has position 4, past the
    // four backgrounds, and must leave them all off.
    Follow("Season", "TowerBackgroundChanger { bg = [@A, @B, @C, @D] }", {{GradeOf(2), "B"}, {GradeOf(5), ""}});
    // Grade 2 already counts as cleared although its gauge is not full; grade 3 is the first one
    // still locked.
    Follow("Season", "Seasons.ShowOrHideByClearState { showStates = [Cleared], hideStates = [Lock], addObject = [@A] }",
           {{GradeOf(1), "A"}, {GradeOf(2), "A"}, {GradeOf(3), "hidden"}});

    const ObjectRef cell = Make("GetSeasonTowerReward {}", "SetToAllSeasonComponents");
    Give(cell, GradeOf(1));
    PartOf<Parts::Seasons::GetSeasonTowerReward>(cell)->OnClickReceiveReward();
    EXPECT_EQ(m_server.Commands().back(), "GetSeasonPassReward");
}

TEST_F(ProgressPartTest, AnOpponentNeedsTheDescriptionOfItsCharacterAndKind) {
    THStageBalance row = *Parts::RowOf<THStageBalance>(101010102);
    OpponentData opponent;
    EXPECT_TRUE(opponent.Set(&row));
    // Set answers false here and again below, but the outcomes differ: for a stage that describes
    // nobody the record keeps its item, while a stage whose descriptions do not fit this kind
    // leaves it empty.
    row.stageID = 1010102; // describes nobody
    EXPECT_FALSE(opponent.Set(&row));
    EXPECT_TRUE(opponent.HasItem());
    row.stageID = 1010101;
    row.type = TableEnum::mobType::normal;
    EXPECT_FALSE(opponent.Set(&row));
    EXPECT_FALSE(opponent.HasItem());

    const auto opponentOf = [](std::int32_t balance) {
        return Filled<OpponentData>([&](auto& data) { data.Set(Parts::RowOf<THStageBalance>(balance)); });
    };
    const auto mob = opponentOf(101010101);
    const auto boss = opponentOf(101010102);
    Follow("Opponent", "ShowOrHideBoss { showMobTypes = [lastBoss], hideMobTypes = [normal] }",
           {{mob, "hidden"}, {boss, ""}});
    Follow("Opponent",
           "Stats { hpValue = @T, attackValue = @U, defenseValue = @V, criticalValue = @W } OpponentStats {}",
           {{mob, "T=955 U=241 V=171 W=9%"}, {boss, "T=7,538 U=369 V=350 W=6%"}});
    const ObjectRef cell = Make("OnSetOpponent {}", "SetToAllOpponentComponents");
    std::shared_ptr<OpponentData> told;
    // The listener has to be added before the record is given, because the event fires during
    // Give. Comparing the pointers shows that the very same record is passed on.
    PartOf<Parts::Opponents::OnSetOpponent>(cell)->onSetOpponent().Add(
        Parts::Opponents::OnSetOpponent::Event::Listener([&](auto record) { told = record; }));
    Give(cell, boss);
    EXPECT_EQ(told, boss);
    Follow("Opponent", "CanvasRect {} StageRewards { title = @A } OpponentStageRewards { setOnce = true }",
           {{boss, "A"}});
    // The description is copied, changed and put on the record in place of the table's, so the
    // copy must stay alive for the cells made below.
    THStageInfo info = *boss->stageInfoItem;
    info.skillID1 = info.skillID2 = 100112;
    boss->stageInfoItem = &info;
    // Both skills have the same id, so the flags decide: showSkillID2 is set for the last boss and
    // showSkillID1 is not, hence the first icon stays hidden and the second shows its level.
    Follow(
        "Opponent",
        "OpponentSkillsPrefabParts { m_InternalParts = @Skills, showSkills = [{ mobType = lastBoss, showSkillID2 = "
        "true }] } object Skills { OpponentSkills { skillIcons = [@First:SkillIcon, @Second:SkillIcon] } object First "
        "{ SkillIcon {} } object Second { SkillIcon { lvText = @Second/Level } object Level { " +
            Text + "} } }",
        {{boss, "Skills Second Level=2"}});

    // The stage passes through three hands: StageLastBossOpponent finds its last boss,
    // SetToAllOpponentComponents spreads that record, and OpponentLevel writes its level into the
    // label.
    Follow(
        "Stage",
        Text +
            "StageLastBossOpponent {} SetToAllOpponentComponents {} Level { showOnlyNumber = true } OpponentLevel {}",
        {{StageOf(1010101), "=2"}, {StageOf(1010102), "=3"}, {StageOf(1020101), "=5"}});
}

} // namespace game
