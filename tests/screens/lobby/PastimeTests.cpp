// Decorating and taking pictures, where a journey can't stage it.

#include "camera/rig/GCamera.h"
#include "camera/rig/LobbyCameras.h"
#include "engine/input/CameraFeed.h"
#include "engine/objects/Scenes.h"
#include "screens/lobby/decorate/LobbyTrophyUI.h"
#include "screens/lobby/photo/MyLobbyCaptureUI.h"
#include "screens/lobby/photo/PhoneCamera.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "tables/rows/LobbyRows.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {
namespace {

class PastimeTest : public LobbyFixture {
protected:
    void TalkToAMedal() {
        Enter();
        WaitForResidents(2);
        Play("device pretend\ntouch Tideling/Model\nwait for Talk");
    }
};

TEST_F(PastimeTest, ACameraThatDoesNotStartLeavesTheScreenReadyForAnotherTry) {
    TalkToAMedal();
    const std::vector<engine::CameraDevice> cameras = engine::CameraFeed::Devices();
    engine::CameraFeed::SetDevices({});
    Play("touch Seek\nexpect MessageAlarmUI $LOBBY_QZ_CAM_ERROR\nwait for Talk\nexpect no Shutter");

    engine::CameraFeed::SetDevices(cameras);
    Play("touch Seek\nwait for HidingPlace/Tideling within 5s");
    engine::Scenes::Find<PhoneCamera>().front()->Capture();
    EXPECT_EQ(engine::Files::List(Plugins::utility().GetMediaPath())->size(), 1u);
}

TEST_F(PastimeTest, TheDeckButtonLeadsToTheLobbysDeckAndBackToTheGarden) {
    TalkToAMedal();
    Play("touch Play/Deck\nwait for EditDeckUI\nwait 1s\nback\nwait for LobbyUI\nwait 2s");
    Play("expect no LobbyUnitInteractionUI");
}

TEST_F(PastimeTest, TheScreenOfAMedalThatHasLeftTheGardenGoesToo) {
    TalkToAMedal();
    Play("open InventoryUI\nwait 1s");
    for (int slot = 0; slot < LobbyTF::deckCount; ++slot)
        Holder<LobbyTF>().SetDeck(slot, slot == 4 ? unique::id{UserNo, 6} : unique::id::zero);
    m_server.Deliver("ChangeLobbyDeck", "{}");
    WaitForResidents(1);
    Play("back\nwait for LobbyUI\nwait 1s\nexpect no LobbyUnitInteractionUI");
}

TEST_F(PastimeTest, APictureThatCanNotBeWrittenIsToldAndNotOfferedForSharing) {
    Enter();
    std::string gallery = Plugins::utility().GetMediaPath();
    gallery.pop_back();
    ASSERT_TRUE(engine::Files::Delete(gallery));
    ASSERT_TRUE(engine::Files::Write(gallery, "a file in the folder's place"));
    const ExpectedErrors expected("can't be");
    Play("open MyLobbyCaptureUI\ntouch Shutter\nexpect MessageAlarmUI $FRIENDLOBBY_GALLERY_ERR\nexpect no Share");

    SundriesFunc::FindChildObject(&UI::Manager::GetPlaying<MyLobbyCaptureUI>()->Owner(), "Streaming")
        ->SendMessage("OnClickButton");
    Play("wait 1s\nexpect no MessageBox"); // nothing asks to record what can't be recorded
}

TEST_F(PastimeTest, ThePieceThatCompletesASetIsSavedAloneAndBringsItsMusic) {
    engine::JsonValue slots = engine::JsonValue::Object();
    for (const auto* piece : GTableMng::Instance().FindItems<THLobbyDecoTable>(
             [](const THLobbyDecoTable& row) { return row.decoGroupID == 2; }))
        slots[LobbyDecoManager::SlotName(piece->decoType)] = piece->key;
    slots["trophy2"] = 99001;
    const auto reply = [&slots] {
        engine::JsonValue body = *engine::JsonValue::Parse(R"({"item": {"isn": 1, "itemID": 90202, "qty": 1}})");
        body["lobbyData"] = slots.ToText();
        return body.ToText();
    };
    const std::string wholeSet = reply();
    slots["floor"] = 90201;
    m_server.Deliver("UnlockUserLobbyPart", reply());
    Enter();
    m_server.Posted().clear();

    Play("open LobbyCustomizeUI\ntouch FurnitureTypeCell=$LOBBYDECO_FLOOR\ntouch FurnitureCell=$ITEM_STARLIGHT_FLOOR\n"
         "touch Pieces/Confirm");
    for (const char* member : {R"("wall":0,)", R"("floor":90202,)", R"("trophy2":99001,)"})
        EXPECT_NE(m_server.LastBody().find(member), std::string::npos) << m_server.LastBody();
    m_server.Reply(wholeSet);
    Play("expect MessageBox $BGMDECO_POP_DESC\ntouch MessageBox/Positive\nwait for FurnitureTypeCell\n"
         "expect music StarlightTheme");
}

TEST_F(PastimeTest, AFriendsTrophiesStayOnTheirShelvesAndExplainThemselves) {
    Enter();
    m_server.Deliver("FriendLobby", R"({"accountInfo": {"userNo": 8, "lobbyData": "{\"trophy1\": 99002}"}})");
    Play("wait for FriendLobbyUI\nwait gone LoadingScreen\nopen LobbyTrophyUI\ntouch Shelves/trophy1\n"
         "expect no LobbyTrophyUI/Sheet\nwait 1s\nwait for Decorations/TrophyBronze within 1s");
    const auto screen = UI::Manager::GetPlaying<LobbyTrophyUI>();
    screen->OnLongPressToolTip("trophy1");
    Play("expect NewToolTip $ITEM_TROPHY_BRONZE");
    screen->OnLongPressCancelToolTip();
    Play("wait gone NewToolTip\nback\nwait gone LobbyTrophyUI\nwait 1s\nwait for Decorations/TrophyBronze within 1s");
}

TEST_F(PastimeTest, WhatIsOnlyTriedStaysUnderAnotherScreenAndGoesWithItsOwn) {
    Enter();
    Play("open LobbyCustomizeUI\ntouch FurnitureTypeCell=$LOBBYDECO_FLOOR\ntouch FurnitureCell=$ITEM_STARLIGHT_FLOOR\n"
         "wait for Decorations/StarlightFloor");
    const auto above = CreateUIView<ViewController>("UserFrameUI");
    above->Open(Tween::No);
    Steps(5);
    above->Close(Tween::No);
    Play("wait 1s\nexpect Sheet $ITEM_STARLIGHT_FLOOR\nwait for Decorations/StarlightFloor\n"
         "open /LobbyUI\nwait gone LobbyCustomizeUI\nwait 2s\nexpect no Decorations/StarlightFloor");
    EXPECT_TRUE(GCamera::main()->IsActive<GLobbyRootCamera>());

    m_server.Deliver("UnlockUserLobbyPart", R"({"item": {"isn": 50, "itemID": 99002, "qty": 1}})");
    Play("open LobbyTrophyUI\ntouch TrophyCell=$ITEM_TROPHY_BRONZE\nwait for Decorations/TrophyBronze\n"
         "open /LobbyUI\nwait gone LobbyTrophyUI\nwait 2s\nexpect no Decorations/TrophyBronze");
    EXPECT_TRUE(GCamera::main()->IsActive<GLobbyRootCamera>());
}

TEST_F(PastimeTest, ALinkLeadsHomeFromAFriendsGardenWhereNoSeasonHasAPoster) {
    Enter();
    m_server.Deliver("AccessReward", R"({"sp": {"spNo": 0}})");
    m_server.Deliver("FriendLobby", R"({"accountInfo": {"userNo": 8, "lobbyData": "{\"trophy1\": 99002}"}})");
    Play("wait for FriendLobbyUI\nwait gone LoadingScreen\nwait for Decorations/TrophyBronze\nopen /LobbyUI\n"
         "wait gone FriendLobbyUI\nwait gone Decorations/TrophyBronze\nexpect no Obj_Poster");
    EXPECT_FALSE(LobbyFrame::Instance()->IsVisitFriendLobby());
}

} // namespace
} // namespace game
