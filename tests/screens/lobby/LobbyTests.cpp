#include "assets/loader/AssetLoads.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/GCamera.h"
#include "camera/rig/LobbyCameras.h"
#include "client/script/ObjectQuery.h"
#include "core/CustomEventManager.h"
#include "core/scene/SceneObjects.h"
#include "effects/reflection/PlanarReflection.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/objects/Scenes.h"
#include "records/items/ItemData.h"
#include "records/server/StageRecords.h"
#include "screens/lobby/LobbyUI.h"
#include "screens/lobby/balloons/Balloons.h"
#include "screens/lobby/balloons/LobbyNavigationItem.h"
#include "screens/lobby/menu/WatchLevelupUI.h"
#include "screens/lobby/visit/FriendInvenDetailEquip.h"
#include "screens/lobby/visit/FriendLobbyUI.h"
#include "screens/medal/inventory/InventoryDetailEquip.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "state/Holder.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/QZItem.h"
#include "tables/localize/LocalizeText.h"
#include "tests/effects/TemplateText.h"
#include "tests/screens/lobby/LobbyFixture.h"
#include "tests/triggers/TriggerFixture.h"
#include "triggers/engine/ViewProperty.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {
namespace {

using Characters = std::vector<std::int32_t>;

class LobbyTest : public LobbyFixture, public TriggerScripts {
protected:
    /// In place of the garden's own script.
    void Do(const std::string& action) {
        Host(On(1,
                "<Action Type='" + action.substr(0, action.find(' ')) + "'" + action.substr(action.find(' ')) + "/>"));
        Send(1);
        Steps();
    }
    static engine::Ref<engine::GameObject> BuiltIn(const std::string& slot) {
        return Decorations().GetProp(slot)->goBuild();
    }
    static std::shared_ptr<ItemData> Item(std::int32_t id) {
        const auto item = std::make_shared<ItemData>();
        item->Set(GTableMng::Instance().Key2Item<THItemList>(id));
        return item;
    }
    void Visit() {
        m_server.Deliver("FriendLobby", R"({"accountInfo": {"userNo": 100, "nick": "Um9iaW4=", "lobbyData": "{}"}})");
        Play("wait for FriendLobbyUI\nwait gone LoadingScreen\nwait 1s");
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
    Holder<LobbyTF>().SetDeck(3, unique::id::zero);
    LobbyFrame::Instance()->AddActorJob({.charListTableID = Fernling, .deckIndex = 5, .unitGroupID = 116});
    Run(LobbyFrame::Instance()->WaitCreateQueueAll());
    EXPECT_EQ(Residents(), (Characters{Embercub, Tideling, Mosshorn, Capling, Fernling}));
}

TEST_F(LobbyTest, ANewDeckTakesThePlaceOfOneThatIsStillComingIn) {
    Enter();
    WaitForResidents(2);
    for (int slot = 0; slot < LobbyTF::deckCount; ++slot)
        Holder<LobbyTF>().SetDeck(slot, slot == 4 ? unique::id{UserNo, 6} : unique::id::zero);
    m_server.Deliver("ChangeLobbyDeck", "{}");
    WaitUntil([] { return Residents() == Characters{Fernling}; });
    Pass(3);
    EXPECT_EQ(Residents(), Characters{Fernling});
}

TEST_F(LobbyTest, EditsOfADeckThatWereNotSavedEndWithTheirScene) {
    const auto deck = Holder<LobbyTF>().deckHelper();
    deck->Set(0, {UserNo, 6});
    Enter();
    EXPECT_EQ(deck->tempDeck(), deck->deck());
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

TEST_F(LobbyTest, ASlotThatTheDataLeavesOutIsEmptyAndKeepsNothingOfAnotherOwner) {
    Enter();
    Decorations().Init("goods1", nullptr);
    Garden().BuildDecoProp("goods1", TeaTable);
    m_server.Deliver("FriendLobby", R"({"accountInfo": {"userNo": 8, "avatarInfo": "what.1",
        "lobbyData": "{\"wall\": 90101, \"floor\": 5, \"desk\": \"x\", \"attic\": 90801, \"lobbyitem\": 90801}"}})");
    Play("wait for FriendLobbyUI\nwait gone LoadingScreen");
    for (const char* slot : {"wall", "lobbyitem", "goods1"})
        EXPECT_TRUE(BuiltIn(slot)) << slot;
    for (const char* slot : {"floor", "desk", "table"})
        EXPECT_FALSE(BuiltIn(slot)) << slot;

    Play("wait 1s\nback\nwait gone FriendLobbyUI");
    EXPECT_TRUE(BuiltIn("table"));
    EXPECT_FALSE(BuiltIn("lobbyitem"));

    Garden().ChangeDecoProp("trophy2", TeaTable);
    Garden().ResetDecoProps();
    EXPECT_FALSE(BuiltIn("trophy2"));
}

TEST_F(LobbyTest, ScriptsPlaceGoodsAndHideThemAlsoWhileTheyFade) {
    Enter();
    const int uses = TransparentUses();
    Do("InitLobbyDeco BuildKey='#goods1'");
    Do("BuildLobbyDecoGoodsByTable BuildKey='#goods1' DecoTableID='=90801' ShowHide='=True'");
    ASSERT_TRUE(BuiltIn("goods1"));

    Do("CullingLobbyDeco Distance='#30.0' Duration='#1.0' ShowHide='=False'");
    Pass(0.3);
    EXPECT_EQ(ShaderOf("goods1"), "Extern/Background/VertexLitTransparentFade");
    Garden().ResetDecoProp(TableEnum::decoType::Bed); // looks for transparent things while some have only faded
    Steps();
    Do("LobbyShowHideDeco BuildKey='#goods1' ShowHide='=False'");
    EXPECT_FALSE(BuiltIn("goods1")->IsActive());
    Do("CullingLobbyDeco Duration='#0.1' ShowHide='=True'");
    Pass(0.3);
    Do("LobbyShowHideDeco BuildKey='#goods1' ShowHide='=True'");
    EXPECT_EQ(ShaderOf("goods1"), "Extern/Background/VertexLit");
    EXPECT_EQ(TransparentUses(), uses);

    Do("BuildLobbyDecoGoodsByTable BuildKey='#goods1' ShowHide='=False'");
    EXPECT_FALSE(BuiltIn("goods1"));
}

TEST_F(LobbyTest, AMirrorShowsTheOtherFurnitureAndTheUnitsAsTheyChange) {
    Serve({{"Pond.prefab", R"(object Pond {
        MeshRenderer { m_mesh = "Stage/Common/Quad", m_materials = ["Stage/Furniture/Painted"] }  PlanarReflection {}
    })"}});
    Enter();
    const auto pond = Decorations().BuildProp("lobbyitem", DecoContent("Pond"));
    const auto isMirrored = [&](const engine::GameObject& thing) {
        const auto& shown = pond->goBuild()->GetComponent<PlanarReflection>()->ReflectionRenderers;
        return std::ranges::any_of(
            thing.GetComponentsInChildren<engine::Renderer>(engine::Search::WithInactive), [&](const auto& part) {
                return std::ranges::count(shown, part, &PlanarReflection::RendererMaterials::renderer) == 1;
            });
    };
    Garden().PostBuildProcess();
    EXPECT_TRUE(isMirrored(*BuiltIn("bed")));
    EXPECT_FALSE(isMirrored(*pond->goBuild()));

    WaitForResidents(6);
    for (const Actor& unit : QZActor::Actors(Association<QZActor>::listObject))
        EXPECT_TRUE(unit->triggerUnitGroupID < 111 || isMirrored(unit->Owner())) << unit->Name();

    const auto table = BuiltIn("table");
    Decorations().SelectProp("table");
    Garden().ChangeDecoProp("table", 90401);
    EXPECT_TRUE(isMirrored(*BuiltIn("table")));
    EXPECT_FALSE(table && isMirrored(*table));
}

TEST_F(LobbyTest, ALobbyThatIsBuiltOverFramesIsFurnishedAndItsLampsBurnAtNightOnly) {
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1503, "qst": 2}]}})");
    Enter();
    const auto isLampOn = [] { return BuiltIn("lightstand")->FindByName("Light")->IsActive(); };
    EXPECT_FALSE(isLampOn());

    ASSERT_TRUE(StageTF::SetWorldType(TableEnum::WorldMode::Night));
    SundriesFunc::DestroyImmediate(QZStage::currentStage());
    Run(LobbyFrame::Instance()->CreateLobbyAsync());
    Steps();
    EXPECT_TRUE(isLampOn());
    EXPECT_GE(BalloonOver("Obj_WorldMap"), 0.0f);

    StageTF::SetWorldType(TableEnum::WorldMode::Day);
    EXPECT_FALSE(isLampOn());
}

TEST_F(LobbyTest, ACloseUpMakesWayForAVisitAndReturns) {
    Enter();
    for (const char* closeUp :
         {"open LobbyCustomizeUI\ntouch FurnitureTypeCell=$LOBBYDECO_DESK", "open LobbyTrophyUI"}) {
        Play(std::string(closeUp) + "\nwait 2s");
        EXPECT_TRUE(GCamera::main()->IsActive<GLobbyZoomInCamera>()) << closeUp;
        Visit();
        EXPECT_TRUE(GCamera::main()->IsActive<GLobbyRootCamera>()) << closeUp;
        Play("back\nwait gone FriendLobbyUI\nwait 2s");
        EXPECT_TRUE(GCamera::main()->IsActive<GLobbyZoomInCamera>()) << closeUp;
    }
}

TEST_F(LobbyTest, WhatACloseUpHasFadedComesBackAlsoIfAnotherScreenCoveredIt) {
    Enter();
    Play("open LobbyCustomizeUI\ntouch FurnitureTypeCell=$LOBBYDECO_DESK\nwait 2s");
    EXPECT_EQ(ShaderOf("lightstand"), "Extern/Background/VertexLitTransparentFade");
    Play("open UserProfileUI\nwait 1s\nback\nwait gone UserProfileUI\nwait 2s\nback\nwait 1s");
    EXPECT_EQ(ShaderOf("lightstand"), "Extern/Background/VertexLit");
}

TEST_F(LobbyTest, ThePosterOfASeasonStandsWhileItRunsAndNotInAFriendsGarden) {
    const auto poster = [] { return Garden().Owner().FindByName("Obj_Poster"); };
    Enter();
    ASSERT_TRUE(poster()->IsActive());
    m_server.Deliver("AccessReward", "{}");
    Visit();
    Play("back\nwait gone FriendLobbyUI\nwait 1s");
    EXPECT_FALSE(poster()->IsActive());

    Play("load LobbyScene\nwait 2s");
    EXPECT_FALSE(poster()->IsActive());
    m_server.Deliver("AccessReward", R"({"sp": {"spNo": 2}})");
    EXPECT_TRUE(poster()->IsActive());
    Visit();
    EXPECT_FALSE(poster()->IsActive());
    m_server.Deliver("AccessReward", "{}");
    m_server.Deliver("AccessReward", R"({"sp": {"spNo": 3}})");
    EXPECT_FALSE(poster()->IsActive());
    Play("back\nwait gone FriendLobbyUI\nwait 1s");
    EXPECT_TRUE(poster()->IsActive());
}

TEST_F(LobbyTest, TimedSkillsHaveIconsAndRowsAndAnOfferACounter) {
    Enter();
    for (int times = 0; times < 2; ++times)
        m_server.Deliver("AbilityActivateByItem", R"({"userPeriodSkillList": [
            {"id": 1, "stageType": 997, "expireTime": 1700010000}, {"id": 11, "stageType": 3, "expireTime": 1700090000},
            {"id": 1, "stageType": 997, "expireTime": 1700000000}]})");
    Pass(1);
    const auto icons = engine::Scenes::Find<Parts::PeriodSkillIcon>();
    ASSERT_EQ(icons.size(), 1u) << "one has run out, and one is for matches";
    EXPECT_EQ(icons[0]->Owner().FindByName("Sign")->GetComponent<engine::Image>()->GetSprite()->Name(), "AttackUp");
    UI::Manager::GetPlaying<LobbyUI>()->SetPeriodSkillUI();
    Pass(0.1);
    EXPECT_EQ(engine::Scenes::Find<Parts::PeriodSkillIcon>().size(), 1u);

    Play("expect no Shop/Offer");
    m_server.Deliver("GetGoodsList", R"({"popupGoods": [{"gID": 1, "vlt": 1700010000}]})");
    Play("expect Shop/Offer *TIME_*\nexpect no Shop/Sale");
    m_server.Deliver("GetGoodsList", "{}");
    Play("wait gone Shop/Offer");
    m_server.Deliver("GetGoodsList",
                     engine::Format(R"({{"popupGoods": [{{"gID": 1, "vlt": {0}}}, {{"gID": 2, "vlt": {1}}}]}})",
                                    ServerNow() - 1, ServerNow() + 3));
    Play("wait for Shop/Offer\nwait gone Shop/Offer within 5s");

    Play("touch LobbyUI/Menu\ntouch Blessings\nexpect FixedTermUI EFFECT_ATTACK_DESC\nwait 1s");
    EXPECT_FALSE(Garden().IsVisibleStageCamera());
    Play("back\nwait gone FixedTermUI");
    EXPECT_TRUE(Garden().IsVisibleStageCamera());
}

TEST_F(LobbyTest, TheArenasSignTellsWhenWinsEarnSomethingAgain) {
    Serve({{"Sign.prefab", R"(object Sign {
        LobbyPVPWinRewardIcon { rewardIcon = @Prize, timerIcon = @Clock, timer = @Clock:LocalizeText }
        object Prize {}
        object Clock { CanvasRect {}, Label {}, LocalizeMeshText {} }
    })"}});
    const auto sign =
        SundriesFunc::Instantiate(SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Sign.prefab"));
    const auto rest = [this](std::int64_t live, std::int64_t stored) {
        m_server.Deliver("SyncPVPFinish", engine::Format(R"({{"nextSyncPVPRewardTime": {0}}})", ServerNow() + live));
        m_server.Deliver("NonSyncPVPFinish",
                         engine::Format(R"({{"nextNonSyncPVPRewardTime": {0}}})", ServerNow() + stored));
        CustomEventManager::Instance()->Dispatch(CustomEvent::Type::OnLobbyViewWillAppear);
    };
    rest(60, -5);
    EXPECT_TRUE(sign->FindByName("Prize")->IsActiveSelf());
    rest(60, 4);
    EXPECT_FALSE(sign->FindByName("Prize")->IsActiveSelf());
    EXPECT_TRUE(sign->FindByName("Clock")->IsActiveSelf());
    Pass(7);
    EXPECT_TRUE(sign->FindByName("Prize")->IsActiveSelf());

    sign->SetActive(false); // another screen covers the lobby until it appears again
    rest(60, 4);
    sign->SetActive(true);
    EXPECT_TRUE(sign->FindByName("Clock")->IsActiveSelf());
    Pass(7);
    EXPECT_TRUE(sign->FindByName("Prize")->IsActiveSelf());
}

TEST_F(LobbyTest, AFriendsEquipmentOpensInDetail) {
    Enter();
    const auto item = std::make_shared<MyItemData>();
    item->Set(QZItem::Create(8, ItemInfo{.isn = 1, .itemID = 20013, .qty = 1, .opt = "4011.4021"}, false));
    engine::GameObject::Make("Medals")->AddComponent<FriendMedalUI>()->Open(item);
    Play("expect FriendInvenDetailEquip/Title ITEM_*\ntouch FriendInvenDetailEquip/Close\nwait gone "
         "FriendInvenDetailEquip");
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
    const auto closeUp = CreateUIView<ViewController>("LobbyUnitInteractionUI");
    ViewProperty::Find("LobbyUnitInteractionUI.cullingOnOff").Write(closeUp, true);
    Pass(0.3);
    Decorations().CullingFrustum(30, 0.2f);
    Pass(0.5);
    EXPECT_EQ(TransparentUses(), uses + 1);

    const engine::Ref<engine::Material> faded =
        Decorations().GetProp("table")->RendererList().front()->SharedMaterial();
    Garden().ChangeDecoProp("table", TeaTable);
    Steps(2);
    EXPECT_FALSE(faded) << "made for the copy that has gone";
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
    const engine::Vector3 medal = ObjectQuery::Find("Tideling/Model").front()->Position(); // it strolls about
    EXPECT_LT(Distance(GCamera::main()->Owner().Position(), medal), 6.0f);
    EXPECT_EQ(BalloonOver("Obj_WorldMap"), 0.0f);

    Play("wait for LobbyUnitInteractionUI\nwait 1s");
    CreateUIView<ViewController>("LobbySubMenuPopup")->Open();
    Play("wait gone LobbyUnitInteractionUI");
}

TEST_F(LobbyTest, TappingOnWhereAPopupHasClosedOpensNothing) {
    Enter();
    Play("wait for LobbyUI\nwait 1s");
    const auto mailbox = ObjectQuery::ReachFor(*ObjectQuery::Find("Obj_Mailbox").front());
    const auto popup =
        InstantiateText("object Popup { Canvas { m_sortingOrder = 1000 } object PopupButton { Image {} Button {} } }");
    const auto button = popup->Child(0);
    engine::CanvasRect::Of(*button).SetAnchoredPosition(mailbox.point.value() - engine::Screen::Size() * 0.5f);
    button->GetComponent<engine::Button>()->Clicked().Add(
        engine::BoundEvent<>::Listener([&] { engine::Destroy(popup); }));
    Play("tap PopupButton 3 times every 0.25s\nwait 0.5s\nexpect no PostUI");
    EXPECT_FALSE(popup);
    Play("touch Obj_Mailbox\nwait for PostUI");
}

TEST_F(LobbyTest, TheCurtainBeforeTheStoryLetsNoTouchThroughUntilItLifts) {
    Enter();
    Play("wait for LobbyUI\nwait 1s\nopen StoryCurtain\nwait for Sheet");
    const auto summon = ObjectQuery::Find("LobbyUI/Summon").front();
    EXPECT_FALSE(ObjectQuery::ReachFor(*summon).point);
    Play("wait gone StoryCurtain within 6s");
    EXPECT_TRUE(ObjectQuery::ReachFor(*summon).point);
}

TEST_F(LobbyTest, WhatIsLaidOverAPictureTurnsTheScreenBack) {
    using enum engine::ScreenOrientation;
    Enter();
    Play("open MyLobbyCaptureUI\nwait for Shutter\nwait 1s\ntouch Turn\nwait 0.5s");
    EXPECT_EQ(engine::Screen::Orientation(), LandscapeLeft);
    const auto resizing = engine::AsyncStepExecutor::Start(SundriesFunc::CheckChangeResolutionEvent(LandscapeLeft));
    CreateUIView<ViewController>("LobbySubMenuPopup")->Open();
    Pass(1);
    EXPECT_EQ(engine::Screen::Orientation(), Portrait);
    EXPECT_FALSE(resizing.IsRunning());

    for (const bool isLandscape : {true, false}) {
        Run(FriendLobbyUI::ChangeScreenOrientation(isLandscape));
        EXPECT_EQ(engine::Screen::Orientation(), isLandscape ? LandscapeLeft : Portrait);
    }
}

TEST_F(LobbyTest, TheDevelopersButtonsShowADialogAndTheLoadingScreen) {
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1501}]}})");
    Enter();
    UI::Manager::GetPlaying<LobbyUI>()->OnClickTestDialog();
    Play("expect DialogUI/Message STORY_111_1\ntouch DialogUI/Skip\ntouch SkipPopup/Positive\nwait gone DialogUI");
    UI::Manager::GetPlaying<LobbyUI>()->OnClickShowAndHideLoading();
    Play("wait for LoadingScreen\nwait gone LoadingScreen");
}

TEST_F(LobbyTest, AWayToTheMapsLeadsOutOfAFriendsGarden) {
    Holder<StageTF>().UnlockStage(OpenStage::Chapter, 101);
    Holder<StageTF>().UnlockArea(10101);
    Holder<StageTF>().RefreshCleared();
    Enter();
    for (const char* above : {"FriendLobbyUI", "LobbyTrophyUI"}) {
        Visit();
        if (above != std::string_view("FriendLobbyUI")) Play(std::string("open ") + above + "\nwait 1s");
        EXPECT_TRUE(LobbyFrame::Instance()->IsVisitFriendLobby());
        Holder<StageTF>().ToggleAndMoveToChapterMap(10101, 0);
        Play("wait for ChapterMapUI\nexpect no FriendLobbyUI");
        EXPECT_FALSE(LobbyFrame::Instance()->IsVisitFriendLobby()) << above;
        Play("open /LobbyUI\nwait gone ChapterMapUI\nwait 1s");
        EXPECT_TRUE(BuiltIn("table")) << above;
    }
}

TEST_F(LobbyTest, ScreensThatOnlyTheirOpenersCanFillDontComeBackAfterABattle) {
    Enter();
    for (const char* name : {"InventoryUI", "SkillLevelupUI", "MovePopup", "FriendLobbyUI"})
        CreateUIView<ViewController>(name)->Open(Tween::No);
    InventoryDetailEquip::OpenToSelectAsyncOperation::Start(std::make_shared<MyItemData>(), {}, {}, false, {});
    Play("wait for InventoryDetailEquip");
    std::vector<std::string> names;
    for (const auto& view : UI::Manager::main()->GetViewControllerData())
        names.push_back(view->viewName());
    EXPECT_EQ(names, (std::vector<std::string>{"LobbyUI", "InventoryUI"}));
}

TEST_F(LobbyTest, TheLevelUpPopupTellsANewLevelFromTheWatch) {
    Enter();
    const auto textsAtLevel = [](std::int32_t level) {
        Holder<UserInfoTF>().SetUserLevel(level, 0);
        const auto popup = CreateUIView<WatchLevelupUI>();
        popup->Open(Tween::No);
        const std::string message = popup->Owner().FindByName("Message")->GetComponent<LocalizeText>()->text();
        popup->Close(Tween::No);
        return message;
    };
    EXPECT_EQ(textsAtLevel(1), "TUTORIAL_TEXT_ORBELT_MSG");
    EXPECT_TRUE(textsAtLevel(2).starts_with("USER_LEVEL_UP\nUSER_LEVEL_UP_MSG\n"));
}

TEST_F(LobbyTest, TheSignOfWaitingTurnsWhereTheAvatarWillStand) {
    Enter();
    CreateUIView<ViewController>("UserProfileUI")->Open();
    Play("wait 1s");
    const auto avatar = engine::Scenes::Find<UserAvatarModel>().front();
    const engine::Vector2 pixel = engine::Canvas::Around(avatar->Owner())->WorldToScreen(avatar->Owner().Position());
    const engine::Vector3 sign = UI::Manager::loadingManager()->loadingIndicator()->Owner().Position();
    EXPECT_NEAR(sign.x, pixel.x, 1.0f);
    EXPECT_NEAR(sign.y, pixel.y, 1.0f);
}

TEST_F(LobbyTest, AVisitMayWaitForTheCreatureThatIsComingIn) {
    Enter();
    Run(FriendUserProfilePopup::OpenMine(100, "Robin", "", 3, "tag", 1, 0, {}, 0, ""));
    Play("wait for FriendUserProfilePopup");
    m_server.Posted().clear();
    Run(UI::Manager::GetPlaying<FriendUserProfilePopup>()->DoFriendLobby());
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>{"FriendLobby"});
    EXPECT_EQ(m_server.LastBody(), R"({"targetUserNo":100})");
    m_server.Refuse("E0000002");
}

/// Otherwise they would fill the pools until the player's own garden is left.
TEST_F(LobbyTest, TheCreaturesOfAFriendsGardenAreReleasedAfterAVisit) {
    Enter();
    m_server.Deliver("FriendLobby", R"({"accountInfo": {"userNo": 100, "nick": "Um9iaW4=", "lobbyData": "{}"},
        "medals": [{"medalNo": 1, "fennikID": 1009, "rank": 2, "lv": 1}], "userDeckInfo": [{"slot_1_medal_no": 1}]})");
    Play("wait for Noctuft/Model\nwait for FriendLobbyUI");
    ASSERT_TRUE(ObjectPoolMng::Instance().IsPoolObject("Noctuft"));
    Play("wait 1s\nback\nwait gone FriendLobbyUI\nwait 1s");
    EXPECT_FALSE(ObjectPoolMng::Instance().IsPoolObject("Noctuft"));
}

} // namespace
} // namespace game
