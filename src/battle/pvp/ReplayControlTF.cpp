#include "battle/pvp/ReplayControlTF.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleStart.h"
#include "battle/flow/GameTimerTF.h"
#include "core/text/CompressUtil.h"
#include "engine/platform/SystemFacts.h"
#include "net/http/SessionManager.h"
#include "net/packets/PvpPackets.h"
#include "state/Holder.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

// The marks of a command's first handler hold for all, so those of "CmdTag" must be the same as the units' own.
// clang-format off
CLASS_TABLE(ReplayControlTF,
    METHOD(OnRecvAsyncPvPReplay), PROTOCOL_METHOD("NonSyncPVPGetReplayData", First),
    METHOD(OnCmdTag), PROTOCOL_METHOD("CmdTag", Last), HIDDEN_PARAMETER(0), HIDDEN_PARAMETER(1),
        COMPRESSED_PARAMETER(3, PacketCompressVector3ToPosition), COMPRESSED_PARAMETER(4, PacketCompressVector3ToYAngle),
        COMPRESSED_PARAMETER(6, PacketCompressFloatToShort2Decimal))
// clang-format on

bool ReplayControlTF::IsReplay() {
    const engine::Ref<ReplayControlTF> replay = FindHolder<ReplayControlTF>();
    return replay && replay->doUpdate;
}

void ReplayControlTF::RequestAsyncPvPReplay(std::int64_t replayID, std::function<void(bool succeeded)> callback) {
    NonSyncPVPGetReplayDataRequest request;
    request.replayID = replayID;
    BattleStart::Request(request, std::move(callback));
}

void ReplayControlTF::OnRecvAsyncPvPReplay(const NonSyncPVPGetReplayDataResponse& response) {
    if (response.IsFail()) return;
    const auto& replay = response.nsReplayData;
    std::optional<std::string> bytes;
    if (replay && replay->attakUserDetail && replay->defenceUserDetail)
        bytes = CompressUtil::Base64DecodingAndDecompress(replay->replayData, BattleRecord::MostBytes);
    if (bytes && ReplayAsyncPvP(*bytes)) return;
    MessageBox::Refuse(StringMng::Get("ERROR_TITLE"), StringMng::Get("PVP_REPLAY_UNREADABLE"));
}

bool ReplayControlTF::ReplayAsyncPvP(std::string_view bytes) {
    if (!LoadReplayData(bytes)) return false;
    doUpdate = true;
    play = false;
    return true;
}

bool ReplayControlTF::LoadReplayData(std::string_view bytes) {
    std::optional<std::vector<RecordInfo>> records =
        BattleRecord::Read(bytes, engine::SystemFacts::Current().applicationVersion);
    if (records) listReplayData.assign(std::move_iterator(records->begin()), std::move_iterator(records->end()));
    return records.has_value();
}

void ReplayControlTF::OnBattleEnded() {
    doUpdate = play = false;
    listReplayData.clear();
}

void ReplayControlTF::OnFrame() {
    if (doUpdate && play) UpdateSequence();
}

void ReplayControlTF::UpdateSequence() {
    const float time = std::max(Holder<GameTimerTF>().GetTime(TimerType::Replay), 0.0f);
    for (std::size_t fed = 0; fed < MostRecordsInAFrame && !listReplayData.empty(); ++fed) {
        if (BattleRecord::TickOf(listReplayData.front()) > time) break;
        RecordInfo record = std::move(listReplayData.front());
        listReplayData.pop_front();
        // Any other record would speak with a server's voice.
        if (auto* sent = std::get_if<RecordSocketInfo>(&record);
            sent && BattleRecord::IsUnitCommand(sent->packet.header.command))
            SessionManager::Instance().RecursiveRecvPacket(sent->packet.header.command,
                                                           std::move(sent->packet.body.datas));
    }
    if (listReplayData.empty()) play = false;
}

void ReplayControlTF::OnCmdTag(std::uint16_t toDeactiveUnitUniqueID, float sendTick, std::uint16_t toActiveUnitUniqueID,
                               engine::Vector3 dropPos, engine::Vector3 dir, float hp, float coolTimeRatio) {
    const engine::Ref<QZActor> outgoing = QZActor::SearchByShort(toDeactiveUnitUniqueID);
    if (!doUpdate || !outgoing || !outgoing->IsLocalActor()) return;
    BattleDeckTF& deck = Holder<BattleDeckTF>();
    deck.ChangeDeckStatus(deck.GetDeckIndex(outgoing), DeckStatus::Bench);
    deck.ChangeDeckStatus(deck.GetDeckIndex(QZActor::SearchByShort(toActiveUnitUniqueID)), DeckStatus::Active);
    deck.SpendTagGauge();
}

} // namespace game
