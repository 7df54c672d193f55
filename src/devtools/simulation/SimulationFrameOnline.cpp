// The account of an online plan: signing in, and having the GM tool give it the test's team.

#include "battle/flow/BattleDeckTF.h"
#include "devtools/simulation/GMTool.h"
#include "devtools/simulation/SimulationFrame.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFramePackets.h"
#include "net/packets/MedalPackets.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "state/stages/StageTF.h"

namespace game {

using LogSimulator::SimulationTest;
using LogSimulator::SimulationUnit;

namespace {

// An account that lacks even one of these characters keeps the lobby deck it has.
constexpr std::int32_t LobbyCharacters[] = {10028, 10003, 10043, 10001, 10044, 10053};

/// For a step that stands between others: `flag` stays true only while all of them succeed.
SimulationFrame::Result AndInto(bool& flag) {
    // Once false, the flag stays false: true, false, true ends as false. It is held by reference,
    // so it has to outlive the request; the callers keep it in the routine that waits for the
    // answer.
    return [&flag](bool succeeded) { flag = flag && succeeded; };
}

} // namespace

// The plan's start

void SimulationFrame::StartSimulation_Online() {
    // GetPID's text is passed by value, as the routine still needs it after this call has
    // returned.
    StartRoutine(CreateAccount(GetPID(), std::bind_front(&SimulationFrame::OnCreateAccount, this)));
}

void SimulationFrame::OnCreateAccount(bool result, std::int64_t createdUserNo) {
    if (!result) return Fail("The account can't be made.");
    // Stored before the first test, because the requests to the GM tool carry this number.
    userNo = createdUserNo;
    StartSimulationTest(0);
}

std::string SimulationFrame::GetPID() const {
    // The custom ID counts only if it is both switched on and filled in; otherwise the plan's own
    // is used.
    if (useCustomPID && !customPID.empty()) return customPID;
    return simulation ? simulation->pid : "";
}

/// Leaves `session` absent if it fails.
engine::Routine SimulationFrame::SignIn(std::string pID, std::optional<PreLoginResponse>& session) {
    using namespace NetworkFramePackets;
    // The three requests depend on each other: the account's info gives the user number for the
    // pre-login, and the login is sent only after the pre-login has succeeded.
    const auto account = SendGetAccountInfoAsyncOperation::Start(pID, true);
    co_await account;
    const auto preLogin = SendPreLoginAsyncOperation::Start(pID, account->response().GetUserNo(0), 0);
    co_await preLogin;
    if (!preLogin->isSuccess()) co_return;
    const auto login = SendLoginAsyncOperation::Start(pID);
    co_await login;
    // Set only when the login has succeeded too, but filled from the pre-login, whose reply tells
    // CreateAccount the user number and whether the account is new.
    if (login->isSuccess()) session = preLogin->response();
}

// Signs in, gives a new account its character and sets the lobby deck. It calls result once on
// each way out, with user number 0 on failure.
engine::Routine SimulationFrame::CreateAccount(std::string pID, std::function<void(bool, std::int64_t)> result) {
    using namespace NetworkFramePackets;
    std::optional<PreLoginResponse> session;
    co_await SignIn(std::move(pID), session);
    if (!session) co_return result(false, 0);

    if (session->IsNew()) {
        const auto character =
            CreateUserCharacterAsyncOperation::Start("simul", 101, 10101001, 10102001, 10103001, 10104001, 10105001);
        co_await character;
        if (!character->isSuccess()) co_return result(false, 0);
    }
    // An account without the full set skips this step and still succeeds; only a change that the
    // server turns down is a failure.
    if (const auto deck = GetLobbyDeck(LobbyCharacters)) {
        const auto change = ChangeLobbyDeckAsyncOperation::Start(*deck);
        co_await change;
        if (!change->isSuccess()) co_return result(false, 0);
    }
    result(true, session->userNo);
}

// The same sign-in for an account that exists already. It serves to load the account again after
// the GM tool has changed it on the server.
engine::Routine SimulationFrame::Login(std::string pID, Result result) {
    std::optional<PreLoginResponse> session;
    co_await SignIn(std::move(pID), session);
    result(session.has_value());
}

// All or nothing: one missing medal gives no deck at all. Otherwise the medals stand in the order
// of the characters.
std::optional<std::vector<unique::id>> SimulationFrame::GetLobbyDeck(std::span<const std::int32_t> characters) {
    std::vector<unique::id> deck;
    for (const std::int32_t character : characters) {
        const engine::Ref<QZMedal> medal = InvenTF::Medals()->Search(character);
        if (!medal) return std::nullopt;
        deck.push_back(medal->uniqueID());
    }
    return deck;
}

// A test's start

engine::Routine SimulationFrame::StartSimulationTest_Online(SimulationTest& testData) {
    bool isWell = true;
    co_await GMToolRequest_AccountSetting(testData, AndInto(isWell));
    if (!isWell) co_return Fail("The GM tool can't set the account up.");
    // What the client holds dates from before the GM tool's change, so it is dropped before the
    // login brings in the new state.
    Holder<UserInfoTF>().ResetAccount();
    co_await Login(GetPID(), AndInto(isWell));
    if (!isWell) co_return Fail("The account can't be loaded anew.");
    StartStage(0);
}

engine::Routine SimulationFrame::GMToolRequest_AccountSetting(const SimulationTest& testData, Result result) const {
    GMTool::RequestAccountSetting request;
    request.userNo = std::to_string(userNo);
    request.accountInfo = GMTool::CreateAccountInfo();
    // The account's medals and items are deleted along with adding the team, so that nothing from
    // an earlier test remains. An account named in customPID therefore loses its collection.
    request.medalDeleteAll = 1;
    request.itemDeleteAll = 1;
    request.medalAdd = GMTool::CreateMedalArray(testData.playerTeam.units);
    request.SetAllMainQuestClear();
    co_await GMTool::Post(request.GetJsonString(), std::move(result));
}

// A battle's start

engine::Routine SimulationFrame::StartStage_Online(SimulationTest& testData) {
    // Matched anew for each battle, since the medals may have changed since the last one.
    SetPlayerSimulationUnits(testData);
    // The rank depends on the medal's level, so a level gained in the last battle can call for a
    // new rank here. If all ranks fit, the GM tool and the second login are skipped.
    if (RankTargets rankUpTargets = FindRankUpTargets(playerSimulationUnits); !rankUpTargets.empty()) {
        bool isWell = true;
        co_await GMToolRequest_RankUp(std::move(rankUpTargets), AndInto(isWell));
        if (!isWell) co_return Fail("The GM tool can't raise a rank.");
        co_await Login(GetPID(), AndInto(isWell));
        if (!isWell) co_return Fail("The account can't be loaded anew.");
    }
    Holder<BattleDeckTF>().userAITableID = testData.playerTeam.tagAI;
    // The server learns of the deck with the request below, so it has to be set first.
    SetDeck(playerSimulationUnits);
    Holder<StageTF>().RequestStartStage(false, [self = engine::Ref(this)](bool isStarted) {
        // The reply may come after the frame has been destroyed, and then there is nothing left to
        // start.
        if (!self) return;
        if (isStarted)
            self->LoadBattle();
        else
            self->Fail("The server refuses to start stage " + std::to_string(self->curStageID()) + ".");
    });
}

/// Of two units of one character only the first gets the medal, as a deck can't hold both.
void SimulationFrame::SetPlayerSimulationUnits(SimulationTest& testData) {
    // The map points into the test's own units, so it mustn't keep any from another test. A unit
    // whose character has no medal is left out, and the deck is then shorter.
    playerSimulationUnits.clear();
    for (SimulationUnit& unit : testData.playerTeam.units)
        if (const auto medal = InvenTF::Medals()->SearchLatest(unit.charID))
            playerSimulationUnits.insert({medal->uniqueID(), &unit});
}

auto SimulationFrame::FindRankUpTargets(const Units& units) -> RankTargets {
    RankTargets targets;
    for (const auto& [id, unit] : units) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(id);
        if (!medal) continue;
        const TableEnum::RANK rank = unit->GetRank(medal->level());
        // Any difference counts, so a rank above what the level calls for is a target too.
        if (static_cast<std::int32_t>(rank) == medal->curRank()) continue;
        unit->curRank = rank;
        targets.emplace_back(medal, rank);
    }
    return targets;
}

// Sends one request per medal, each after the answer to the last. A failure doesn't stop the rest,
// but the result is true only if all succeeded.
engine::Routine SimulationFrame::GMToolRequest_RankUp(RankTargets targetMedals, Result result) const {
    bool requestResult = true;
    for (const auto& [medal, rank] : targetMedals) {
        GMTool::RequestMedalUpgrade request;
        request.userNo = std::to_string(userNo);
        request.medalUpdate = GMTool::CreateMedalUpdateInfo(*medal, rank);
        co_await GMTool::Post(request.GetJsonString(), AndInto(requestResult));
    }
    result(requestResult);
}

// Puts the units' medals into the first slots, in the map's order. From a deck of A, B, C, D, E
// and units C and F comes C, F, empty, D, E. More units than slots make at() throw.
void SimulationFrame::SetDeck(const Units& simulationUnits) {
    const DeckTF::HelperRef helper = Holder<DeckTF>().GetCurrentDeckHelper();
    DeckTF::Deck deck = helper->deck();
    std::size_t slot = 0;
    for (const auto& [id, unit] : simulationUnits)
        deck.at(slot++) = id;
    // The slots behind them keep what they hold, unless that has moved up: the server refuses a medal that stands
    // twice.
    for (; slot < deck.size(); ++slot)
        if (simulationUnits.contains(deck[slot])) deck[slot] = {};
    helper->SetDeck(std::move(deck));
    helper->isForceModify = true; // the server learns of it with the start
}

// Equipment

auto SimulationFrame::FindEquipTargets(const Units& units) -> EquipTargets {
    EquipTargets targets;
    for (const auto& [id, unit] : units) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(id);
        const LogSimulator::UnitEquipSetting* setting = medal ? unit->GetEquipSetting(medal->level()) : nullptr;
        if (!setting) continue;
        if (const auto worn = QZItem::Search(medal->equipIsn); worn && worn->itemID() == setting->equipItemID) continue;
        unit->curEquipDataID = setting->equipItemID;
        targets.emplace_back(medal, *setting);
    }
    return targets;
}

// Only adds the items to the account, one for each target, and doesn't put them on.
// RequestEquipItem looks for them in the client's inventory, so they have to be loaded there in
// between.
engine::Routine SimulationFrame::GMToolRequest_CreateEquip(EquipTargets targets, Result result) const {
    GMTool::RequestAddEquip request;
    request.userNo = std::to_string(userNo);
    request.itemDeleteAll = 1;
    for (const auto& [medal, setting] : targets) {
        GMTool::Item& item = request.itemAdd.emplace_back();
        item.itemID = std::to_string(setting.equipItemID);
        item.itemQty = 1;
        item.opt = ListForms::DottedNumbers(setting.optionData);
    }
    co_await GMTool::Post(request.GetJsonString(), std::move(result));
}

engine::Routine SimulationFrame::RequestEquipItem(EquipTargets targets, Result result) {
    bool isWell = true;
    for (const auto& [medal, setting] : targets) {
        const auto& items = InvenTF::Items()->listItems();
        // Takes the first free item of the wanted kind. Two medals that want the same kind get
        // different items only if the first one is marked as equipped by the time of the second
        // search.
        const auto item = std::ranges::find_if(items, [wanted = setting.equipItemID](const engine::Ref<QZItem>& each) {
            return !each->isEquipped && each->itemID() == wanted;
        });
        // A missing item makes the result false, but the other medals still get theirs.
        if (item == items.end()) {
            isWell = false;
            continue;
        }
        EquipItemRequest request;
        request.tMedalNo = medal->uniqueID().osn;
        request.itemNo = (*item)->uniqueID().osn;
        request.equipYn = 1;
        // A request that brings no answer counts as failed.
        isWell &= (co_await SessionManager::Instance().RequestHttpPostAsync(request)).value_or(false);
    }
    result(isWell);
}

} // namespace game
