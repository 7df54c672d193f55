#include "screens/title/ServerErrors.h"

#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "net/http/HttpPackets.h"
#include "net/login/NetworkFramePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/shop/ShopTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/NoticePopup.h"

#include <algorithm>

namespace game::ServerErrors {

namespace {

using Reply = const HttpResponsePacket&;
using Wealth = WealthTF::WealthType;

constexpr const char* Maintenance = "E0050025";
constexpr const char* Sanction = "E0050024";

void Restart() {
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

void OpenLobby(std::string deepLink) {
    UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = std::move(deepLink)});
}

void ShowError(Reply reply, Action onConfirm = {}) {
    MessageBox::ShowError(reply.command, reply.err, reply.desc, std::move(onConfirm));
}

void ShowErrorAndRestart(Reply reply) {
    MessageBox::ShowError(reply.command, reply.err, reply.desc, Restart, {.outlivesScenes = true});
}

void ShowErrorAndOpenLobby(Reply reply, const char* deepLink) {
    ShowError(reply, [deepLink] { OpenLobby(deepLink); });
}

void ShowMaintenance(Reply reply) {
    if (UserInfoTF::login)
        ShowMessageBoxAndRestart("ERROR_TITLE", Maintenance);
    else
        engine::AsyncStepExecutor::Start(ShowMaintenancePopup());
}

void ShowClosedWanted(Reply reply) {
    ShowError(reply, [] {
        StageTF::SetWorldType(TableEnum::WorldMode::Night);
        OpenLobby("/LobbyUI/WorldMapUI");
    });
}

void LeaveSeasonPass(Reply reply, std::string_view message) {
    const auto leave = [] {
        OpenLobby("");
        MessageBox::Clear();
    };
    MessageBox::Refuse(StringMng::Get("ERROR_TITLE"), StringMng::Get(message), leave);
    ShowError(reply);
}

/// Where the player goes once he has read of the failure.
enum class Then { Stays, Leaves };

struct Reaction {
    std::vector<std::string_view> codes;
    void (*start)(Reply);
    Then then = Then::Stays;
};

const std::vector<Reaction>& Reactions() {
    static const std::vector<Reaction> reactions{
        {{ClientError::NotRetried, "W0060021", "W0060022", "E0042015", "E0140008"}, [](Reply) {}},

        // The session and the account
        {{ClientError::GivenUp, "E0050049", "E0050045", "E0050044", "E0050006", "E0050002", "E0050000", "E0050004",
          "E0050023", "E0000000"},
         ShowErrorAndRestart,
         Then::Leaves},
        {{"E0050052"}, [](Reply reply) { ShowMessageBoxAndGoToLastState("ERROR_TITLE", reply.desc); }, Then::Leaves},
        {{Maintenance}, ShowMaintenance, Then::Leaves},
        {{Sanction}, [](Reply) { ShowMessageBoxAndRestart("SANCTION_POP_TITLE", "SANCTION_POP_MSG"); }, Then::Leaves},

        // Too little, too much
        {{"E0040001"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::Gold); }},
        {{"E0040002"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::Cash); }},
        {{"E0040008"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::FriendPoint); }},
        {{"E0040007"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::PvPCoin); }},
        {{"E0040006"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::Energy); }},
        {{"E0040014"}, [](Reply) { WealthTF::ShowWealthLackPopup(Wealth::PvPBattery); }},
        {{"E0040016"}, [](Reply) { WealthTF::ShowWealthOverPopup(Wealth::Energy); }},
        {{"E0040017"}, [](Reply) { WealthTF::ShowWealthOverPopup(Wealth::PvPBattery); }},
        {{"E0080003"}, [](Reply) { ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::MEDAL); }},
        {{"E0080004"}, [](Reply) { ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::COMMON); }},

        // What the client shows is out of date
        {{"E0042000"}, [](Reply reply) { ShowError(reply, [] { Holder<ShopTF>().RequestGoodsList(true); }); }},
        {{"E0210004", "E0210008"}, ShowClosedWanted, Then::Leaves},
        {{"W0160003"},
         [](Reply reply) { ShowErrorAndOpenLobby(reply, "/LobbyUI/WorldMapUI/SelectPVPPopup/PVPMatchingUI_Async"); },
         Then::Leaves},
        {{"E0320000"},
         [](Reply reply) { ShowErrorAndOpenLobby(reply, "/LobbyUI/WorldMapUI/MurrowTrainUI"); },
         Then::Leaves},
        {{"E0330001"}, [](Reply) { MessageAlarmUI::Refuse("RANKING_DECKINFO_REFRESH_MSG"); }},

        // The season pass
        {{"E0310000", "E0310003", "E0310004", "E0310014", "E0310015", "E0310022", "E0310023", "E0310024", "E0310025"},
         [](Reply reply) { LeaveSeasonPass(reply, reply.desc); },
         Then::Leaves},
        {{"E0310026"}, [](Reply reply) { LeaveSeasonPass(reply, "SPASS_SEASON_END_POPUP"); }, Then::Leaves},
        {{"E0310001", "E0310002", "E0310006", "E0310007", "E0310008", "E0310009", "E0310012", "E0310013", "E0310016",
          "E0310017", "E0310018", "E0310021"},
         ShowErrorAndRestart,
         Then::Leaves},
    };
    return reactions;
}

/// Null for a code with no more than the plain box.
const Reaction* ReactionTo(Reply reply) {
    const auto found = std::ranges::find_if(
        Reactions(), [&](const Reaction& each) { return std::ranges::count(each.codes, reply.desc) > 0; });
    return found == Reactions().end() ? nullptr : &*found;
}

bool LoginWaits() {
    return !NetworkFramePackets::CommandOfLoginStep().empty();
}

bool StrandsLogin(Reply reply) {
    // Maintenance and sanction have a way to the title of their own.
    return LoginWaits() && reply.command == NetworkFramePackets::CommandOfLoginStep() && !reply.HasError(Maintenance) &&
           !reply.HasError(Sanction);
}

} // namespace

bool CheckHttpPacketError(const HttpResponsePacket* response) {
    if (!response) {
        MessageBox::ShowError("", 0, ClientError::GivenUp);
        return false;
    }
    const Reaction* reaction = ReactionTo(*response);
    if (response->IsAccountBlocked())
        MessageBox::Show(StringMng::Get("ERROR_TITLE"), response->blockMsg(), "", Restart,
                         {.outlivesScenes = true, .isRefusal = true});
    else if (StrandsLogin(*response))
        ShowErrorAndRestart(*response);
    else if (reaction)
        reaction->start(*response);
    else
        ShowError(*response);
    return true;
}

bool LeadsAway(Reply response) {
    if (response.IsSuccess()) return false; // whatever else it says: no box tells of it
    const Reaction* reaction = ReactionTo(response);
    return response.IsAccountBlocked() || (reaction && reaction->then == Then::Leaves);
}

void ShowMessageBoxAndGoToLastState(std::string_view title, std::string_view message) {
    MessageBox::Refuse(StringMng::Get(title), StringMng::Get(message), UI::Manager::GoToLastState);
}

void ShowMessageBoxAndRestart(std::string_view title, std::string_view message) {
    MessageBox::Show(StringMng::Get(title), StringMng::Get(message), "", Restart,
                     {.outlivesScenes = true, .isRefusal = true});
}

engine::Routine ShowMaintenancePopup() {
    const auto download = DownloadMaintenanceMsgAsyncOperation::Start();
    co_await download;
    if (download->result() == DownloadRetryAsyncOperation::Result::DOWNLOAD_AND_SET_SUCCESS)
        co_await NoticePopup::OpenAndWait(Config::Instance().maintenanceMessage());
    else if (LoginWaits())
        ShowMessageBoxAndRestart("ERROR_TITLE", Maintenance);
}

} // namespace game::ServerErrors
