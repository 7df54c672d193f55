// What the journey "deck" can't reach: the decks for PvP, lent and fixed medals, and what tutorials set.

#include "client/script/ObjectQuery.h"
#include "core/time/TimeManager.h"
#include "screens/deck/EditDeckItems.h"
#include "screens/stage/StageUI.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "tests/screens/deck/DeckFixture.h"
#include "triggers/engine/ViewProperty.h"
#include "ui/parts/lists/MyMedalItems.h"

namespace game {
namespace {

class EditingDecks : public DeckFixture {
protected:
    template <class T>
    static void Write(const engine::Ref<EditDeckUI>& screen, const std::string& property, T value) {
        ViewProperty::Find("EditDeckUI." + property).Write(screen, value);
    }
    static engine::Ref<EditDeckMine> EditorOf(const engine::Ref<EditDeckUI>& screen) {
        return screen->Owner().GetComponentInChildren<EditDeckMine>();
    }
    std::shared_ptr<FriendMedalData> MedalOfFriend(std::int64_t usn) {
        const auto medal = std::make_shared<FriendMedalData>();
        medal->Set(Holder<FriendsInfoTF>().SearchFriendInfoAll(usn), false);
        return medal;
    }
};

TEST_F(EditingDecks, EachDeckForPvpIsSentByItsOwnCommandAndOnlyWhenItHasChanged) {
    const std::tuple<engine::Routine (*)(), std::int32_t, const char*> decks[] = {
        {EditDeckUI::OpenDefensePVPDeck, DeckHelper::DefenceDeckType, "NonSyncPVPChangeDefenceDeck"},
        {EditDeckUI::OpenSyncPVPDeck, DeckTF::GetSyncPVPDeckType(), "ChangeSyncPVPDeck"}};
    for (const auto& [open, type, command] : decks) {
        UseDeck(type);
        Run(open());
        Play("touch Apply\nexpect MessageAlarmUI $PVP_CHAR_SUCCESS\nwait gone MessageAlarmUI");
        EXPECT_TRUE(m_server.Posted().empty());

        Play("drag DeckMedal=$CHAR_EMBERCUB to DeckMedal=$CHAR_CAPLING\ntouch Apply");
        EXPECT_EQ(m_server.Commands(), std::vector<std::string>{command});
        EXPECT_EQ(m_server.LastBody(),
                  R"({"medalNo1":5,"medalNo2":2,"medalNo3":3,"medalNo4":4,"medalNo5":1,"medalNo6":6})");
        m_server.Reply();
        Play("expect MessageAlarmUI $PVP_CHAR_SUCCESS\nwait gone MessageAlarmUI");
        ObjectQuery::Find("EditDeckUI").front()->GetComponent<EditDeckUI>()->Close(Tween::No);
    }
}

TEST_F(EditingDecks, ADropEmptiesBothSlotsBeforeTheDeckIsAsked) {
    GiveMedal(10, Embercub, 9)->data()->customizedName = "Twin";
    OpenEditor(DeckHelper::DefenceDeckType);
    Play("drag DeckChoiceCell=$CHAR_TIDELING to DeckMedal=$CHAR_LUMIPIP after 0.5s");
    EXPECT_EQ(Slots(), "1 0 3 2 5 6");
    Play("drag DeckChoiceCell=Twin to DeckMedal=$CHAR_CAPLING after 0.5s\n"
         "expect MessageAlarmUI $ALERT_SAME_CHARACTER_IN_DECK");
    EXPECT_EQ(Slots(), "1 0 3 2 0 6");

    Play("touch DeckSlot#5\ntouch DeckChoiceCell=$CHAR_LUMIPIP");
    EXPECT_EQ(Slots(), "1 0 3 2 4 6") << "the touched slot, not the first empty one";
}

TEST_F(EditingDecks, OneFriendLendsAMedalUnlessItStillRests) {
    m_server.Deliver("FriendList", R"({"friends": [
        {"userNo": 1001, "medal": {"medalNo": 71, "fennikID": 1007, "lv": 3}},
        {"userNo": 1002, "medal": {"medalNo": 72, "fennikID": 1008, "lv": 3}}]})");
    const engine::Ref<EditDeckUI> screen = OpenEditor(DeckHelper::DefenceDeckType);
    const engine::Ref<EditDeckMine> editor = EditorOf(screen);
    Play("touch DeckMedal=$CHAR_EMBERCUB\ntouch DeckMedal=$CHAR_TIDELING");
    std::int64_t& restsUntil = Holder<FriendsInfoTF>().SearchFriendInfoAll(1001)->ntTime;

    restsUntil = TimeManager::Instance()->now() + 600;
    editor->OnSelectedMedal(MedalOfFriend(1001));
    Play("expect MessageAlarmUI $COMMU_FRND_MSG_MEDALCOOLTIME");
    restsUntil = 0;
    editor->OnSelectedMedal(MedalOfFriend(1001));
    editor->OnSelectedMedal(MedalOfFriend(1002));
    Play("expect MessageAlarmUI $COMMU_FRND_MSG_MEDALLIMIT\nwait for DeckMedal/Lent");
    EXPECT_EQ(Slots(), "71 0 3 4 5 6");
    Write(screen, "slot6ByFriendUsn", 1002);
    EXPECT_EQ(Slots(), "71 0 3 4 5 72") << "a tutorial asks no rules";
}

TEST_F(EditingDecks, TheMedalThatARentalStageFixesStaysInItsSlot) {
    AddRows("StageList", "1,91,0,0,0,0,1,0,,91,,,0,0,0,0,,0,0,,0,1002,2,0", "area");
    Holder<StageTF>().SetStageID(1);
    OpenEditor(static_cast<std::int32_t>(TableEnum::StageDeck::EventRental));
    for (const std::string gesture : {"touch DeckMedal=$CHAR_TIDELING", "touch DeckChoiceCell=$CHAR_TIDELING",
                                      "drag DeckMedal=$CHAR_TIDELING to DeckMedal=$CHAR_CAPLING",
                                      "drag DeckMedal=$CHAR_CAPLING to DeckMedal=$CHAR_TIDELING"}) {
        Play(gesture + "\nexpect MessageAlarmUI $ALERT_FIXEDSLOT_KEYUNIT\nwait gone MessageAlarmUI");
        EXPECT_EQ(Slots(), "1 2 3 4 5 6") << gesture;
    }
}

TEST_F(EditingDecks, AStageLendsItsMedalAgainAfterAnotherHasLentOne) {
    AddRows("StageList",
            "1,91,0,0,0,0,1,0,,91,,,0,0,0,0,,0,0,,0,1007,2,0\n2,91,0,0,0,0,1,0,,91,,,0,0,0,0,,0,0,,0,1008,1,0", "area");
    m_deck = Holder<DeckTF>().GetDeckHelper(static_cast<std::int32_t>(TableEnum::StageDeck::EventRental));
    const auto lend = [this](const std::string& character) {
        ASSERT_EQ(m_server.Commands(), std::vector<std::string>{"PossibleStageForNewMedal"});
        m_server.Reply(R"({"sampleSystemFriend": {"userNo": 91, "medal": {"lv": 3, "medalNo": )" + character +
                       R"(, "fennikID": )" + character + "}}}");
        Steps();
    };
    const auto open = [](std::int32_t stageID) {
        Holder<StageTF>().SetStageID(stageID);
        const engine::Ref<StageUI> screen = CreateUIView<StageUI>();
        screen->Open(Tween::No);
        return screen;
    };
    open(1);
    lend("1007");
    m_deck->Set(0, Own(1));
    const engine::Ref<StageUI> above = open(2);
    lend("1008");
    EXPECT_EQ(Slots(), "1008 0 0 0 0 0");
    above->Close(Tween::No);
    lend("1007");
    EXPECT_EQ(Slots(), "0 1007 0 0 0 0");

    m_deck->Set(0, Own(1));
    CreateUIView<UpgradeUI>()->Open(Tween::No);
    Steps();
    ObjectQuery::Find("UpgradeUI").front()->GetComponent<UpgradeUI>()->Close(Tween::No);
    Steps();
    EXPECT_EQ(Slots(), "1 1007 0 0 0 0") << "which keeps what the player has added";
}

TEST_F(EditingDecks, ARentalStageHasItsMedalAgainAfterALookAtAnotherStage) {
    const auto open = [this](std::int32_t stageID, const char* reply) {
        Holder<StageTF>().SetStageID(stageID);
        const engine::Ref<StageUI> screen = CreateUIView<StageUI>();
        screen->Open(Tween::No);
        m_server.Reply(reply);
        return screen;
    };
    constexpr const char* Lender = R"({"stageID": 1010302, "sampleSystemFriend":
        {"userNo": 91, "nick": "Wren", "medal": {"medalNo": 1012, "fennikID": 1012, "rank": 2, "lv": 1}}})";
    open(1010302, Lender);
    Play("expect StageUI/Deck Wren");
    const engine::Ref<StageUI> above = open(1010101, R"({"stageID": 1010101})");
    Play("wait 1s");
    above->Close(Tween::No);
    WaitUntil([this] { return !m_server.Posted().empty(); });
    m_server.Reply(Lender);
    Play("wait gone StageUI#2\nexpect StageUI/Deck Wren");
    EXPECT_TRUE(QZMedal::Search(Holder<DeckTF>().GetCurrentDeck().front()));
}

TEST_F(EditingDecks, TutorialsFillAndLockSlots) {
    GiveMedal(10, 1012, 30);
    const engine::Ref<EditDeckUI> screen = OpenEditor(DeckHelper::DefenceDeckType);
    Write(screen, "emptyBattleDeck", true);
    Write(screen, "slot2ByCharTableID", std::int32_t{Capling});
    Write(screen, "slot3ByCharTableID", 9999);
    Write(screen, "slot4ByCurrentMedalListSlotIndex", 0);
    Write(screen, "slot5ByCurrentMedalListSlotIndex", 99);
    EXPECT_EQ(Slots(), "0 5 0 10 0 0");
    EXPECT_EQ(screen->GetDeckByMyCharTableID(1), Tideling) << "of the stored deck";

    Write(screen, "disableSlotClickEventIndex", 1);
    Write(screen, "disableSlotIndex", 3);
    Play("touch DeckMedal=$CHAR_CAPLING\ndrag DeckMedal=$CHAR_CAPLING to DeckMedal=$CHAR_BLOOMWYRM");
    EXPECT_EQ(Slots(), "0 5 0 10 0 0");
    Write(screen, "enableSlotIndex", 3);
    Play("drag DeckMedal=$CHAR_CAPLING to DeckMedal=$CHAR_BLOOMWYRM");
    EXPECT_EQ(Slots(), "0 10 0 5 0 0");
    Write(screen, "resetToDefenceDeck", true);
    EXPECT_EQ(Slots(), "1 2 3 4 5 6");

    // While the screen is covered, its cells are in their pool.
    const engine::Ref<UpgradeUI> above = OpenScreen("3");
    Steps(30);
    above->Close(Tween::No);
    Steps(30);
    Play("touch DeckMedal=$CHAR_TIDELING\nwait 0.6s");
    EXPECT_EQ(Slots(), "1 2 3 4 5 6");

    const auto cell = ObjectQuery::Find("DeckMedal=$CHAR_MOSSHORN").front()->GetComponent<EditDeckItem>();
    cell->SetPosition(12, 34);
    EXPECT_EQ(cell->Owner().LocalPosition(), (engine::Vector3{12, 34, 0}));
    EditorOf(screen)->RemoveAllViews();
    Play("expect no DeckMedal\nexpect no DeckSlot");
}

TEST_F(EditingDecks, OnlyTheSavedGardenKeepsItsMedalsFromASale) {
    constexpr std::int32_t Noctuft = 1009;
    GiveMedal(10, Noctuft, 1);
    UseDeck(DeckHelper::LobbyDeckType);
    Run(EditDeckUI::OpenLobbyDeck());
    Play("drag DeckChoiceCell=$CHAR_NOCTUFT to DeckMedal=$CHAR_CAPLING after 0.5s");
    ASSERT_EQ(Slots(), "1 2 3 4 10 6");
    const auto isLocked = [](std::int64_t serial) { return QZMedal::Search(Own(serial))->GetLockStatesFlag() != 0; };
    EXPECT_FALSE(isLocked(10));
    EXPECT_TRUE(isLocked(5));
}

TEST_F(EditingDecks, ATutorialsSortPutsRepeatedCharactersLastJustOnce) {
    GiveMedal(10, Embercub, 9);
    GiveMedal(11, Embercub, 8);
    const engine::Ref<EditDeckUI> screen = OpenEditor(DeckHelper::DefenceDeckType);
    const auto list = screen->Owner().GetComponentInChildren<MyMedalItems>();
    Write(screen, "sortType", 0);
    EXPECT_EQ(FindIndexByUniqueID(list->Items(), Own(10)), 0);
    EXPECT_EQ(FindIndexByUniqueID(list->Items(), Own(11)), 6);
    list->Sort();
    EXPECT_EQ(FindIndexByUniqueID(list->Items(), Own(11)), 1);
}

TEST_F(EditingDecks, ATutorialSortsTheListOfTheStagesScreenToo) {
    GiveMedal(10, Embercub, 9);
    GiveMedal(11, Embercub, 8);
    const engine::Ref<StageUI> screen = CreateUIView<StageUI>();
    screen->Open(Tween::No);
    m_server.Reply(R"({"stageID": 1010101})");
    Play("wait for StageUI\ntouch StageUI/Edit\nwait for DeckChoiceCell");
    ViewProperty::Find("StageUI.sortType").Write(screen, std::int32_t{0});
    const auto list = screen->Owner().GetComponentInChildren<MyMedalItems>();
    EXPECT_EQ(FindIndexByUniqueID(list->Items(), Own(10)), 0);
    EXPECT_EQ(FindIndexByUniqueID(list->Items(), Own(11)), 6);
}

} // namespace
} // namespace game
