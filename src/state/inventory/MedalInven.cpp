#include "state/inventory/MedalInven.h"

#include "core/time/TimeUtility.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "records/server/ListForms.h"
#include "records/server/PacketUtility.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/MovePopup.h"

namespace game {

// clang-format off
CLASS_TABLE(MedalInven,
    METHOD(OnRecvMedalInvenList), PROTOCOL_METHOD("Login", First),
    METHOD(OnReceiveMedalInfo), PROTOCOL_METHOD("BuyGoods", First), PROTOCOL_METHOD("ChoiceItem", First),
        PROTOCOL_METHOD("CompleteGeneralPage", First), PROTOCOL_METHOD("CompleteLegendPage", First),
        PROTOCOL_METHOD("CompleteQuest", First), PROTOCOL_METHOD("ExpUpFennikByItem", First),
        PROTOCOL_METHOD("GetQuestReward", First), PROTOCOL_METHOD("GetSeasonPassReward", First),
        PROTOCOL_METHOD("NonSyncPVPFinish", First), PROTOCOL_METHOD("RandomPickByItem", First),
        PROTOCOL_METHOD("ReadNotice", First), PROTOCOL_METHOD("SkillUpFennik", First),
        PROTOCOL_METHOD("SkillUpFennikByItem", First), PROTOCOL_METHOD("SyncPVPFinish", First),
        PROTOCOL_METHOD("FinishStage", Second), PROTOCOL_METHOD("MurrowTrainFinish", Second),
        PROTOCOL_METHOD("AcquireMailItem", Last),
    METHOD(OnRecvFennikLevelUp), PROTOCOL_METHOD("FennikLevelup", First),
    METHOD(OnRecvRequestRankUp), PROTOCOL_METHOD("RankUpFennik", First),
    METHOD(OnRecvRequestFusion), PROTOCOL_METHOD("FusionFennik", First),
    METHOD(OnRecvSkillUpFennik), PROTOCOL_METHOD("SkillUpFennik", Second),
    METHOD(OnRecvLockFennik), PROTOCOL_METHOD("LockFennik", First),
    METHOD(OnRecvExpandInventory), PROTOCOL_METHOD("ExpandInventory", First),
    METHOD(OnRecvSellMedal), PROTOCOL_METHOD("SellMedal", First),
    METHOD(OnRecvRequestCreateSoul), PROTOCOL_METHOD("CreateSoul", First),
    METHOD(OnRecvExchangeWantedItem), PROTOCOL_METHOD("ExchangeWantedItem", First),
        PROTOCOL_METHOD("ExchangeSeasonPoint", First),
    METHOD(OnRecvEquipItem), PROTOCOL_METHOD("EquipItem", First),
    METHOD(OnRecvChangeUserRepresentativeMedal), PROTOCOL_METHOD("ChangeUserRepresentativeMedal", First),
    METHOD(OnRecvChangeMedalName), PROTOCOL_METHOD("ChangeMedalName", First),
    METHOD(OnRecvMurrowTrainEnterLobby), PROTOCOL_METHOD("MurrowTrainEnterLobby", First),
    METHOD(OnRecvRemainHpList), PROTOCOL_METHOD("MurrowTrainStart", First), PROTOCOL_METHOD("PossibleStage", First),
        PROTOCOL_METHOD("MurrowTrainFinish", Third),
    METHOD(OnRecvReviveAndHealByItem), PROTOCOL_METHOD("ReviveAndHealByItem", First))
// clang-format on

void MedalInven::OnDestroy() {
    RemoveAll();
    ListeningComponent::OnDestroy();
}

void MedalInven::UpdateLastUpdatedTime() {
    m_lastUpdatedTime = TimeUtility::GetEngineTime();
    ++m_changeCount;
}

// Questions

engine::Ref<QZMedal> MedalInven::Search(const unique::id& uniqueID) const {
    const auto found = std::ranges::find(m_medals, uniqueID, &QZMedal::ownID);
    return found == m_medals.end() || uniqueID == unique::id::zero ? nullptr : *found;
}

engine::Ref<QZMedal> MedalInven::Search(std::int32_t charListItemID) const {
    const auto found = std::ranges::find(m_medals, charListItemID, &QZMedal::charListTableID);
    return found == m_medals.end() ? nullptr : *found;
}

MedalInven::Medals MedalInven::SearchAll(std::int32_t charListItemID) const {
    Medals found = m_medals;
    std::erase_if(found, [charListItemID](const auto& medal) { return medal->charListTableID() != charListItemID; });
    return found;
}

engine::Ref<QZMedal> MedalInven::SearchLatest(std::int32_t charListItemID) const {
    const Medals found = SearchAll(charListItemID);
    return found.empty() ? nullptr
                         : std::ranges::max(found, {}, [](const auto& medal) { return medal->uniqueID().osn; });
}

engine::Ref<QZMedal> MedalInven::GetTopMedal() const {
    if (m_medals.empty()) return nullptr;
    return std::ranges::max(m_medals, {},
                            [](const auto& medal) { return std::pair(medal->baseRank(), medal->level()); });
}

bool MedalInven::CheckInvenToGet(bool showPopup, std::int32_t count) {
    if (InvenTF::Medals()->GetEmptySpace() >= count) return true;
    if (showPopup) ShopTF::ShowInventoryFullPopup(TableEnum::InvenType::MEDAL);
    return false;
}

bool MedalInven::CheckMedalIsLocked(const engine::Ref<QZMedal>& medal, bool showAlert) const {
    using enum TableEnum::LockState_Test;
    static constexpr std::pair<TableEnum::LockState_Test, const char*> Reasons[] = {
        {Represent, "INVEN_POP_SELL_CHAR_REP"},
        {Locked, "INVEN_POP_SELL_CHAR_LOCKED"},
        {LobbyDeck, "INVEN_POP_SELL_CHAR_LOBBY"},
        {PVPDefenceDeck, "INVEN_POP_SELL_CHAR_PVP"},
    };
    const std::int32_t lockStates = medal ? medal->GetLockStatesFlag() : 0;
    for (const auto& [state, textID] : Reasons) {
        if ((lockStates & static_cast<std::int32_t>(state)) == 0) continue;
        if (!showAlert) return true;
        MessageAlarmUI::Refuse(textID);
        engine::AsyncStepExecutor::Start(MovePopupToUnlockMedal::Open(lockStates, medal->uniqueID()));
        return true;
    }
    return false;
}

// Changes

bool MedalInven::Add(const engine::Ref<QZMedal>& medal) {
    if (!medal) return false;
    medal->Owner().SetParent(&Owner(), engine::KeepPlace::Local);
    m_medals.push_back(medal);
    UpdateLastUpdatedTime();
    return true;
}

bool MedalInven::Remove(engine::Ref<QZMedal> medal) {
    if (!medal) return false;
    std::erase(m_medals, medal);
    QZMedal::Remove(medal);
    UpdateLastUpdatedTime();
    return true;
}

void MedalInven::Remove(const std::vector<unique::id>& uniqueIDs) {
    for (const unique::id& uniqueID : uniqueIDs)
        Remove(uniqueID);
}

void MedalInven::RemoveAll() {
    for (const engine::Ref<QZMedal>& medal : std::exchange(m_medals, {}))
        QZMedal::Remove(medal);
    UpdateLastUpdatedTime();
}

void MedalInven::AddOrUpdateMedal(const std::shared_ptr<MedalInfo>& info, bool isNew, QZMedal::RemainHp remainHp) {
    if (!info) return;
    if (const engine::Ref<QZMedal> known = Association<QZMedal>::SearchOwner(unique::id::Create(info->medalNo))) {
        known->Initialize(UserInfoTF::usn, *info, false, remainHp);
        UpdateLastUpdatedTime();
        return;
    }
    Add(QZMedal::Create(UserInfoTF::usn, *info, isNew));
}

void MedalInven::AddOrUpdateMedals(const RecordList<MedalInfo>& infos, bool isNew) {
    for (const auto& info : infos)
        AddOrUpdateMedal(info, isNew);
}

void MedalInven::ParsingRemainHP(std::string_view pairs) {
    for (const auto& [medalNo, ratio] : ListForms::ReadPairList(pairs))
        if (const engine::Ref<QZMedal> medal = Search(unique::id::Create(medalNo)))
            medal->remainHpRatio = static_cast<std::int32_t>(ratio);
}

// Requests

void MedalInven::RequestLock(const unique::id& medal, Callback callback) {
    LockFennikRequest request;
    request.medalNo = medal.osn;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void MedalInven::RequestExtend(Callback callback) {
    ExpandInventoryRequest request;
    request.invenType = TableEnum::InvenType::MEDAL;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void MedalInven::RequestRepresent(const unique::id& medal, Callback callback) {
    ChangeUserRepresentativeMedalRequest request;
    request.medalNo = medal.osn;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void MedalInven::RequestSell(const std::vector<unique::id>& medals, Callback callback) {
    SellMedalRequest request;
    request.medalNo = ListForms::SerialList(medals);
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void MedalInven::RequestSkillLevelUpByMedal(const unique::id& medal, const unique::id& material, Callback callback) {
    SkillUpFennikRequest request;
    request.medalNo = medal.osn;
    request.delMedal = material.osn;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void MedalInven::RequestSkillLevelUpByQZItem(const unique::id& medal, const unique::id& item, Callback callback) {
    SkillUpFennikByItemRequest request;
    request.medalNo = medal.osn;
    request.items = PacketUtility::PairToStringWithToken(item.osn, 1, '-');
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

// Replies

void MedalInven::OnRecvMedalInvenList(const LoginResponse& response) {
    if (response.IsFail() || !response.accountInfo) return;
    RemoveAll();
    m_maxMedalCount = response.accountInfo->maxMedalCnt;
    m_representativeMedalNo = response.accountInfo->titleMedalNo;
    AddOrUpdateMedals(response.medals, false);
}

void MedalInven::OnReceiveMedalInfo(const MedalInfoResponseBundle& response) {
    if (response.IsFail()) return;
    AddOrUpdateMedals(response.medals, true);
    AddOrUpdateMedal(response.medal, true);
}

void MedalInven::OnRecvFennikLevelUp(const FennikLevelUpResponse& response) {
    if (response.IsFail()) return;
    AddOrUpdateMedal(response.medal, true);
    Remove(unique::id::Create(response.delMedals));
}

void MedalInven::OnRecvRequestRankUp(const RankUpResponse& response) {
    if (response.IsFail()) return;
    AddOrUpdateMedal(response.medal, true);
    Remove(unique::id::Create(response.delMedals));
}

void MedalInven::OnRecvRequestFusion(const FusionResponse& response) {
    if (response.IsFail()) return;
    Remove(unique::id::Create(response.baseMedalNo));
    if (QZMedal::IsQZMedalType(static_cast<TableEnum::ItemType>(response.materialType)))
        Remove(unique::id::Create(response.materialNo));
    AddOrUpdateMedal(response.medal, true);
}

void MedalInven::OnRecvSkillUpFennik(const SkillUpFennikResponse& response) {
    if (response.IsSuccess()) Remove(unique::id::Create(response.delMedal));
}

void MedalInven::OnRecvLockFennik(const LockFennikResponse& response) {
    if (response.IsFail() || !response.medal) return;
    const engine::Ref<QZMedal> medal = Search(unique::id::Create(response.medal->medalNo));
    if (!medal) return;
    medal->locked = response.medal->locked();
    UpdateLastUpdatedTime();
}

void MedalInven::OnRecvExpandInventory(const ExpandInventoryResponse& response) {
    if (response.IsSuccess() && response.maxMedalCnt > 0) m_maxMedalCount = response.maxMedalCnt;
}

void MedalInven::OnRecvSellMedal(const SellMedalResponse& response) {
    if (response.IsSuccess()) Remove(unique::id::Create(response.delMedals));
}

void MedalInven::OnRecvRequestCreateSoul(const CreateSoulResponse& response) {
    if (response.IsSuccess()) Remove(unique::id::Create(response.medalNo));
}

void MedalInven::OnRecvExchangeWantedItem(const ExchangeWantedItemResponse& response) {
    if (response.IsSuccess()) AddOrUpdateMedals(response.medals, true);
}

void MedalInven::OnRecvEquipItem(const EquipItemResponse& response) {
    if (response.IsSuccess()) AddOrUpdateMedals(response.medals, false);
}

void MedalInven::OnRecvChangeUserRepresentativeMedal(const ChangeUserRepresentativeMedalResponse& response) {
    if (response.IsFail()) return;
    m_representativeMedalNo = response.medalNo;
    UpdateLastUpdatedTime();
}

void MedalInven::OnRecvChangeMedalName(const ChangeMedalNameResponse& response) {
    if (response.IsSuccess()) AddOrUpdateMedal(response.medal, false, QZMedal::RemainHp::Kept);
}

void MedalInven::OnRecvMurrowTrainEnterLobby(const MurrowTrainEnterLobbyResponse& response) {
    if (response.IsSuccess() && response.mtPlayInfo) ParsingRemainHP(response.mtPlayInfo->usedMedal);
}

void MedalInven::OnRecvRemainHpList(const MedalRemainHpResponseBundle& response) {
    if (response.IsSuccess()) ParsingRemainHP(response.hpInfo);
}

void MedalInven::OnRecvReviveAndHealByItem(const ReviveAndHealByItemResponse& response) {
    if (response.IsFail()) return;
    ParsingRemainHP(response.resultHp);
    UpdateLastUpdatedTime();
}

} // namespace game
