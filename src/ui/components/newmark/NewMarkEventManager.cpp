/*
 * Turns server replies into recounts of the badges. The class table ties a list of commands to
 * OnRefresh, the MessageListener made in Initialization stands for this object towards the
 * network, and a successful reply ends in a RefreshNewMark event on the bus that the badges listen
 * to. Code that changes a new state locally calls Dispatch directly.
 */
#include "ui/components/newmark/NewMarkEventManager.h"

#include "core/CustomEventManager.h"
#include "net/http/HttpPackets.h"

namespace game {

// After the holders and the screens have taken the reply.
#define RECOUNT_AFTER(command) PROTOCOL_METHOD(command, RefreshNewMark)
// A command whose reply changes what some badge counts has to be listed here, or that badge keeps
// its old number until something else refreshes it. ListWantedStage is bound to the phase Second,
// the others to RefreshNewMark.
CLASS_TABLE(NewMarkEventManager, METHOD(OnRefresh), PROTOCOL_METHOD("ListWantedStage", Second),
            RECOUNT_AFTER("AcceptFriend"), RECOUNT_AFTER("AcquireMailItem"), RECOUNT_AFTER("AcquireFriendshipPoint"),
            RECOUNT_AFTER("FriendRequestList"), RECOUNT_AFTER("BuyGoods"),
            RECOUNT_AFTER("ChangeUserRepresentativeMedal"), RECOUNT_AFTER("ChargeEnergyByItem"),
            RECOUNT_AFTER("CompleteGeneralPage"), RECOUNT_AFTER("CompleteLegendPage"), RECOUNT_AFTER("CompleteQuest"),
            RECOUNT_AFTER("CreateSoul"), RECOUNT_AFTER("DeleteFriend"), RECOUNT_AFTER("EnchantItem"),
            RECOUNT_AFTER("ExchangeWantedItem"), RECOUNT_AFTER("ExpandInventory"), RECOUNT_AFTER("ExpUpFennikByItem"),
            RECOUNT_AFTER("EquipItem"), RECOUNT_AFTER("EquipSoul"), RECOUNT_AFTER("FinishStage"),
            RECOUNT_AFTER("FriendList"), RECOUNT_AFTER("FusionFennik"), RECOUNT_AFTER("GetQuestList"),
            RECOUNT_AFTER("GetQuestReward"), RECOUNT_AFTER("GetMailList"), RECOUNT_AFTER("LockFennik"),
            RECOUNT_AFTER("Login"), RECOUNT_AFTER("NonSyncPVPEnterLobby"), RECOUNT_AFTER("NonSyncPVPFinish"),
            RECOUNT_AFTER("PossibleStage"), RECOUNT_AFTER("RankUpFennik"), RECOUNT_AFTER("SellItem"),
            RECOUNT_AFTER("SellMedal"), RECOUNT_AFTER("SendFriendshipPoint"), RECOUNT_AFTER("SkillUpFennikByItem"),
            RECOUNT_AFTER("SkillUpFennik"), RECOUNT_AFTER("SyncPVPFinish"), RECOUNT_AFTER("UnlockUserCharParts"),
            RECOUNT_AFTER("UnlockUserLobbyPart"), RECOUNT_AFTER("FennikLevelup"), RECOUNT_AFTER("AttendanceInfo"),
            RECOUNT_AFTER("CheckRMReward"), RECOUNT_AFTER("AccessReward"), RECOUNT_AFTER("ReadNotice"))
#undef RECOUNT_AFTER

void NewMarkEventManager::Initialization() {
    Singleton::Initialization();
    m_listener = std::make_unique<MessageListener>(*this);
}

void NewMarkEventManager::Finalization() {
    // Undoes Initialization in reverse: the listener is finalized and freed before the singleton's
    // own part ends. The check covers a call without a listener.
    if (m_listener) m_listener->Finalization();
    m_listener.reset();
    Singleton::Finalization();
}

void NewMarkEventManager::Dispatch() {
    if (const auto events = CustomEventManager::Instance()) events->Dispatch(CustomEvent::Type::RefreshNewMark);
}

void NewMarkEventManager::DispatchWhenDestroy() {
    // Dispatch goes straight to Instance, so the bus's existence is asked here first.
    if (CustomEventManager::IsCreated()) Dispatch();
}

void NewMarkEventManager::OnRefresh(const HttpResponsePacket& response) {
    // A failed reply causes no recount, and the badges stay as they are.
    if (response.IsSuccess()) Dispatch();
}

} // namespace game
