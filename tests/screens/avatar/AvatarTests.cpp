/*
 * Tries the dressing room with avatars that are whole, partly unknown or unknown altogether. A
 * test calls EnterAs first, which stores the avatar, loads the scene and fills the screen pointer
 * that the hair lookup depends on. From there the tests call the screen's methods directly or play
 * touches, and compare the meshes shown or the request sent to the server. Creating a user and the
 * popup for locked parts are tested without EnterAs.
 */
#include "battle/actors/looks/MAPartsBody.h"
#include "client/script/ObjectQuery.h"
#include "engine/canvas/widgets/Toggle.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Scenes.h"
#include "records/items/ItemData.h"
#include "records/items/WealthType.h"
#include "screens/avatar/UserCustomizeUI.h"
#include "state/Holder.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/popups/CustomizeUnlockPopup.h"

namespace game {
namespace {

class DressingRoomTest : public LobbyFixture {
protected:
    static constexpr std::int32_t SpikyHair = 71041, StrawHat = 76011, RoundGlasses = 77011;

    void EnterAs(std::string_view avatar) {
        // Stored before the scene is loaded, since the body in the dressing room is dressed from
        // it.
        Holder<UserInfoTF>().SetUserCustomizeInfo(UserPartsData::FromText(avatar));
        Play("load CustomizeScene\nwait for Greeting\nwait gone LoadingScreen\ntouch Greeting/Open");
        m_screen = engine::Scenes::Find<UserCustomizeUI>().front();
        // Drops what was posted on the way in, so that an empty list later means that the test
        // itself caused no request.
        m_server.Posted().clear();
    }
    static UserCustomizeUI::Item PartItem(std::int32_t itemID) {
        const auto item = std::make_shared<MyItemData>();
        item->SetItemID(itemID);
        return item;
    }
    engine::SkinnedRenderer& Hair() const { return *m_screen->partsBody()->GetParts(TableEnum::Parts::Hair)->smr; }

    engine::Ref<UserCustomizeUI> m_screen;
};

TEST_F(DressingRoomTest, UnknownAndMissingPartsShowTheBodysOwnAlsoAfterAnotherWasTried) {
    // Body 1 with a hair number that no part has, followed by text that is no number at all.
    EnterAs("1.5.nonsense");
    // The mesh shown for the unknown hair is the body's own. It is kept to tell the trial from the
    // return.
    const engine::Ref<engine::Mesh> ownHair = Hair().GetMesh();
    ASSERT_TRUE(ownHair);
    m_screen->OnClickChangeParts(PartItem(SpikyHair));
    EXPECT_NE(Hair().GetMesh(), ownHair);

    m_screen->ResetUserCharacter();
    Steps();
    // The mesh alone would not be enough: the hair must also be switched on and have a material to
    // be seen.
    EXPECT_TRUE(Hair().Owner().IsActive());
    EXPECT_EQ(Hair().GetMesh(), ownHair);
    EXPECT_TRUE(Hair().SharedMaterial());
}

TEST_F(DressingRoomTest, AnUnknownBodyStillLetsThePlayerGoHome) {
    EnterAs("77.71011");
    // The first back leads from the tab to the greeting, the second from there to the lobby.
    Play("touch CapTab\nback\nwait for Greeting\nback\nwait for LobbyUI\nwait gone LoadingScreen");
    WaitForResidents(6);
}

TEST_F(DressingRoomTest, WhatIsOnlyTriedOnIsNeverSavedAlongWithAnotherChange) {
    // In the order of the request below: body, hair, eyes, top, bottom, shoes, hat, glasses. The
    // straw hat is worn and there are no glasses.
    EnterAs("1.71011.72011.73011.74011.75011.76011.0");
    m_screen->OnClickChangeParts(PartItem(SpikyHair));
    m_screen->OnClickChangeParts(PartItem(RoundGlasses));
    m_screen->OnClickConfirmCustomize();
    Play("wait 1s\nexpect no BuyPopup");
    // Neither the hair nor the glasses are bought, so confirming sends nothing.
    EXPECT_TRUE(m_server.Posted().empty());

    m_screen->UndressParts(PartItem(StrawHat));
    // Taking off the hat is the one change that is sent: the hair is still 71011 and not the tried
    // 71041, and the glasses are still 0.
    EXPECT_EQ(m_server.LastBody(),
              R"({"charID":1,"hair":71011,"eye":72011,"top":73011,"bottom":74011,"shoes":75011,"hat":0,"glasses":0})");
}

TEST_F(DressingRoomTest, ABodyStaysChosenWhenItIsTouchedAgain) {
    CreateUIView<ViewController>("UserCreateUI")->Open();
    // The second touch on the same toggle would switch it off if it were not held on, leaving no
    // body chosen.
    Play("touch Boy\ntouch Girl twice");
    EXPECT_TRUE(ObjectQuery::Find("Girl").front()->GetComponent<engine::Toggle>()->IsOn());
}

TEST_F(DressingRoomTest, ALockedPartTellsWhatItTakes) {
    using enum TableEnum::unlockType;
    const auto hat = std::make_shared<ItemData>();
    hat->Set(GTableMng::Instance().Key2Item<THItemList>(StrawHat));
    const struct {
        TableEnum::unlockType type;
        std::int32_t value;
        const char* seen;
        const char* hidden;
    } cases[] = {{GOODS, static_cast<std::int32_t>(WealthType::Gold), "Gold", "Crystals"},
                 {GOODS, static_cast<std::int32_t>(WealthType::Cash), "Crystals", "Gold"},
                 {QUEST, 1501, "Quest", "Achievement"},
                 {QUEST, 5501, "Achievement", "Quest"}};
    for (const auto& [type, value, seen, hidden] : cases) {
        Run(CustomizeUnlockPopup::Open(hat, type, value, 1500));
        // Goods show the price of 1500 with its separator, while a quest shows its own text, such
        // as QUEST_1501, and the price plays no part.
        Play("expect CustomizeUnlockPopup/Title ITEM_CAP_STRAW\nexpect CustomizeUnlockPopup/Need " +
             (type == GOODS ? std::string("1,500") : "QUEST_" + std::to_string(value)));
        Play(std::string("wait for Need/") + seen + "\nexpect no Need/" + hidden +
             "\ntouch CustomizeUnlockPopup/Close\nwait gone CustomizeUnlockPopup");
    }
}

} // namespace
} // namespace game
