#include "camera/input/TouchReceiver.h"
#include "camera/rig/LobbyCameras.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"
#include "engine/objects/Scenes.h"
#include "records/ItemData.h"
#include "screens/lobby/balloons/Balloons.h"
#include "screens/lobby/balloons/LobbyNavigationItem.h"
#include "screens/lobby/menu/WatchLevelupUI.h"
#include "tables/localize/LocalizeText.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {
namespace {

using Characters = std::vector<std::int32_t>;

class LobbyTest : public LobbyFixture {
protected:
    static std::shared_ptr<ItemData> Item(std::int32_t id) {
        const auto item = std::make_shared<ItemData>();
        item->Set(GTableMng::Instance().Key2Item<THItemList>(id));
        return item;
    }
    static int TransparentUses() { return QZStage::GetUsingLayerObjectCount("Terrain_Transparent"); }
    static std::string ShaderOf(const std::string& slot) {
        return Decorations().GetProp(slot)->RendererList().front()->SharedMaterial()->ShaderName();
    }

    static float BalloonOver(std::string_view prop) {
        for (const auto& balloon : engine::Scenes::Find<ObjectTooltipBalloonUI>())
            if (const auto thing = balloon->GetComponent<MUFollowWorldTransform>()->AttachTransform();
                thing && thing->Name() == prop)
                return balloon->alpha();
        return -1.0f;
    }
    static engine::Ref<LobbyNavigationItem> Marker(NAVIGATION_TYPE type) {
        for (const auto& marker : engine::Scenes::Find<LobbyNavigationItem>())
            if (NAVIGATION_TYPE(marker->naviType()) == type) return marker;
        return nullptr;
    }
};

TEST_F(LobbyTest, TheQueuePassesOverASlotThatHasLostItsMedalAndACharacterThatWaits) {
    Enter();
    WaitForResidents(1);
    The<LobbyTF>()->SetDeck(3, unique::id::zero);
    LobbyFrame::Instance()->AddActorJob({.charListTableID = Fernling, .deckIndex = 5, .unitGroupID = 116});
    Run(LobbyFrame::Instance()->WaitCreateQueueAll());
    EXPECT_EQ(Residents(), (Characters{Embercub, Tideling, Mosshorn, Capling, Fernling}));
}

TEST_F(LobbyTest, ANewDeckTakesThePlaceOfOneThatIsStillComingIn) {
    Enter();
    WaitForResidents(2);
    for (int slot = 0; slot < LobbyTF::deckCount; ++slot)
        The<LobbyTF>()->SetDeck(slot, slot == 4 ? unique::id{UserNo, 6} : unique::id::zero);
    m_server.Deliver("ChangeLobbyDeck", "{}");
    WaitUntil([] { return Residents() == Characters{Fernling}; });
    Pass(3);
    EXPECT_EQ(Residents(), Characters{Fernling});
}

TEST_F(LobbyTest, ASlotsNameChoosesItsTableAndAnUnknownIdEmptiesIt) {
    Enter();
    Decorations().Init("goods1", nullptr);
    Garden().BuildDecoProp("goods1", TeaTable);
    EXPECT_TRUE(Decorations().GetProp("goods1")->goBuild());
    EXPECT_FALSE(Decorations().GetProp("goods1")->itemData());

    const auto table = Decorations().GetProp("table");
    EXPECT_EQ(table->itemData()->key, TeaTable);
    Garden().BuildDecoProp("table", 12345);
    EXPECT_FALSE(table->goBuild());
    Garden().ResetDecoProp(TableEnum::decoType::Table);
    EXPECT_EQ(table->DecoTableID(), TeaTable);

    Run(Garden().BuildDecoPropAsync("bed", TeaTable));
    EXPECT_EQ(Decorations().GetProp("bed")->goBuild()->Name(), table->goBuild()->Name());
}

TEST_F(LobbyTest, ATrophyTakesTheFirstFreeShelf) {
    Enter();
    Decorations().BuildProp("trophy1", DecoContent(Item(90101)));
    Decorations().BuildProp("trophy3", DecoContent(Item(90201)));
    EXPECT_EQ(Decorations().GetTrophyEmptySlotIndex(), 1);
    EXPECT_TRUE(Decorations().SetTrophy(Item(90301)));
    EXPECT_EQ(Decorations().GetTrophySlotName(*Item(90301)), "trophy2");
    EXPECT_TRUE(Decorations().SetTrophy(Item(90401)));
    EXPECT_FALSE(Decorations().SetTrophy(Item(90501)));
    EXPECT_EQ(Decorations().GetTrophySlotName(*Item(90501)), "");
}

TEST_F(LobbyTest, AFadedSlotGivesBackJustTheUseOfTheLayerThatItTook) {
    Enter();
    GCamera::main()->FindCamera<GLobbyRootCamera>()->SetRotate(20, 0); // towards the table
    const int uses = TransparentUses();
    Decorations().CullingFrustum(3, 0.2f);
    EXPECT_EQ(TransparentUses(), uses) << "it is further away";

    Decorations().CullingFrustum(30, 0.2f);
    Pass(0.5);
    EXPECT_EQ(ShaderOf("table"), "Extern/Background/VertexLitTransparentFade");
    EXPECT_EQ(ShaderOf("bed"), "Extern/Background/VertexLit") << "its row doesn't let it fade";
    Decorations().RestoreCulledObject(1);
    Pass(0.3);
    Decorations().CullingFrustum(30, 0.2f);
    Pass(0.5);
    EXPECT_EQ(TransparentUses(), uses + 1);

    Garden().ChangeDecoProp("table", TeaTable);
    Steps(2);
    Garden().ChangeDecoProp("table", TeaTable); // the faded copy comes back from its pool
    EXPECT_EQ(TransparentUses(), uses);
    EXPECT_EQ(ShaderOf("table"), "Extern/Background/VertexLit");
}

TEST_F(LobbyTest, EachKindOfFurnitureHasACloseUp) {
    Enter();
    for (std::int32_t type = 1; type <= 12; ++type) {
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnLobbyDecoSelectType, {TableEnum::decoType(type)});
        Pass(1);
        const auto pose = Garden().Owner().FindByName("Look" + engine::EnumText(TableEnum::decoType(type)));
        EXPECT_LT(Distance(GCamera::main()->Owner().Position(), pose->Position()), 0.05f) << pose->Name();
    }
}

TEST_F(LobbyTest, AThingHasABalloonWhileItIsInSightAndAMarkerWhileItIsNot) {
    Enter();
    Pass(1);
    const auto marker = Marker(NAVIGATION_TYPE::UPGRADEBOX);
    EXPECT_EQ(BalloonOver("Obj_UpgradeBox"), 0.0f);
    EXPECT_NEAR(marker->alpha(), 1.0f, 0.001f);
    EXPECT_GT(marker->Owner().LocalPosition().x, 0.0f);
    EXPECT_LT(Marker(NAVIGATION_TYPE::USERCUMA)->Owner().LocalPosition().x, 0.0f);

    GCamera::main()->FindCamera<GLobbyRootCamera>()->SetRotate(-22, 0);
    Steps();
    EXPECT_EQ(BalloonOver("Obj_UpgradeBox"), 1.0f);
    EXPECT_EQ(marker->alpha(), 0.0f);

    Play("touch LobbyUI/Menu\nwait for LobbySubMenuPopup\nwait 0.5s");
    EXPECT_EQ(BalloonOver("Obj_UpgradeBox"), 0.0f);
    EXPECT_EQ(Marker(NAVIGATION_TYPE::USERCUMA)->alpha(), 0.0f);
}

TEST_F(LobbyTest, ATapOnAMedalBringsTheCameraCloseUnlessTouchesAreTaken) {
    Enter();
    WaitForResidents(2);
    TouchReceiver::disableAllReceiver = true;
    Play("touch Tideling/Model\nwait 0.5s");
    EXPECT_TRUE(GCamera::main()->IsActive<GLobbyRootCamera>());

    TouchReceiver::disableAllReceiver = false;
    Play("touch Tideling/Model\nwait 1s");
    EXPECT_TRUE(GCamera::main()->IsActive<GLobbyZoomInCamera>());
    EXPECT_GT(GCamera::main()->Owner().Position().x, 0.5f) << "it stands to the right";
    EXPECT_EQ(BalloonOver("Obj_WorldMap"), 0.0f);
}

TEST_F(LobbyTest, TheLevelUpPopupTellsANewLevelFromTheWatch) {
    Enter();
    const auto textsAtLevel = [](std::int32_t level) {
        The<UserInfoTF>()->SetUserLevel(level, 0);
        const auto popup = CreateUIView<WatchLevelupUI>();
        popup->Open(Tween::No);
        const std::string message = popup->Owner().FindByName("Message")->GetComponent<LocalizeText>()->text();
        popup->Close(Tween::No);
        return message;
    };
    EXPECT_EQ(textsAtLevel(1), "TUTORIAL_TEXT_ORBELT_MSG");
    EXPECT_TRUE(textsAtLevel(2).starts_with("USER_LEVEL_UP\nUSER_LEVEL_UP_MSG\n"));
}

} // namespace
} // namespace game
