// Screens that the game's own code can open, while the sample's buttons call most of them by name.
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "screens/gacha/GachaUI.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "screens/lobby/menu/LobbySubMenuPopup.h"
#include "screens/lobby/visit/FriendLobbyUI.h"
#include "screens/medal/enchant/Enhance.h"
#include "screens/profile/UserProfileUI.h"
#include "screens/pvp/PVPMatchingPopups.h"
#include "screens/stage/train/MurrowTrainUI.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {
namespace {

using Openers = PlayerFixture;

TEST_F(Openers, EachBringsItsScreen) {
    // Each class is paired with the function that opens its screen. Lambdas fit in here as long as
    // they capture nothing, since the type is a plain function pointer.
    const std::tuple<const engine::ClassTable&, engine::Routine (*)()> cases[] = {
        {Enhance::Class(), Enhance::CreateAndOpenAsync},
        {FriendLobbyUI::Class(), FriendLobbyUI::OpenView},
        {GachaTurnUI::Class(), [] { return GachaTurnUI::OpenMine(nullptr); }},
        {GachaUI::Class(), GachaUI::Open},
        {LobbySubMenuPopup::Class(), LobbySubMenuPopup::OpenView},
        {MurrowTrainUI::Class(), MurrowTrainUI::Open},
    };
    for (const auto& [screen, open] : cases) {
        SCOPED_TRACE(screen.name);
        // Requests left by the case before are dropped, so the loop below answers just what this
        // screen asks for.
        m_server.Posted().clear();
        Run(open());
        // Runs until nothing is left, so a request that is posted because of a reply gets its
        // answer too.
        while (!m_server.Posted().empty()) // a screen may wait for what it asks
            m_server.Reply();
        Pass(1.0);
        const engine::Ref<ViewController> view = UI::Manager::GetPlaying(screen);
        // Stops the whole test, not just this case, because the view is used right below.
        ASSERT_TRUE(view && view->IsShown());
        view->Close();
        Pass(1.0);
        EXPECT_FALSE(UI::Manager::GetPlaying(screen));
    }
}

TEST_F(Openers, NewOpponentsArePaidForWhileTheirOfferLasts) {
    m_server.Deliver("BuyGoods", R"({"cInfo": {"cash": 200}})");
    int refreshes = 0;
    // Used twice with the same counter, so the second offer shows whether anything was added to
    // the 1 from the first. Each offer ends five seconds after it is made, by the server's clock.
    const auto offer = [&] {
        const auto box = CreateUIView<PVPMatchingRefreshPopup>();
        box->SetPositiveButton("", [&] { ++refreshes; });
        box->SetRemainingTime(ServerNow() + 5);
        box->Open();
    };
    offer();
    // The first offer is accepted: the callback must run once, after the purchase has been
    // confirmed in its own popup.
    Play("expect PVPMatchingRefreshPopup $PVP_LIST_REFRESH_POP_MSG\n"
         "touch PVPMatchingRefreshPopup/Positive\ntouch BuyPopup/Positive\nwait gone PVPMatchingRefreshPopup");
    EXPECT_EQ(refreshes, 1);
    offer();
    // Nobody touches the second offer. It has 5 seconds to live, so it must be gone by itself
    // within 8, without a refresh.
    Play("wait for PVPMatchingRefreshPopup\nwait gone PVPMatchingRefreshPopup within 8s");
    EXPECT_EQ(refreshes, 1);
}

TEST_F(Openers, AnAvatarMovesWhenItIsTouchedAndTurnsWhenItIsDragged) {
    Holder<UserInfoTF>().SetUserCustomizeInfo(UserPartsData::FromText("1.71011.72011.73011.74011.75011.0.0"));
    Run(UserProfileUI::Open());
    const auto screen = UI::Manager::GetPlaying<UserProfileUI>();
    // Looked up again at each use, because the model may not exist yet when the screen is already
    // open. The wait below therefore tests the model before it asks for its actor.
    const auto model = [&] { return screen->Owner().GetComponentInChildren<UserAvatarModel>(); };
    WaitUntil([&] { return model() && model()->createdActor(); });
    Pass(1.0);
    const auto action = [&] { return model()->createdActor()->actionBase()->GetCurrentAction(); };
    const auto yaw = [&] { return model()->Root()->LocalEulerAngles().y; };
    const float rest = yaw();

    Play("drag UserProfileUI/Picture by 120 0 in 0.5s");
    // A drag must not count as a touch as well, so the creature still stands after it has been
    // turned.
    EXPECT_EQ(action(), "Stand");
    // DeltaAngle takes the short way round: from 350 to 15 degrees is 25, where a plain
    // subtraction would give 335.
    EXPECT_GT(std::abs(engine::DeltaAngle(rest, yaw())), 20.0f);
    Play("touch UserProfileUI/Picture");
    EXPECT_NE(action(), "Stand");
}

} // namespace
} // namespace game
