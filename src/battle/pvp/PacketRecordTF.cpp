#include "battle/pvp/PacketRecordTF.h"

#include "battle/flow/GameTimerTF.h"
#include "core/text/CompressUtil.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/SystemFacts.h"
#include "net/http/HttpPackets.h"

namespace game {

CLASS_TABLE(PacketRecordTF)

void PacketRecordTF::StartRecording() {
    Reset();
    doUpdate = true;
    // The lobby's clock may still run. A command that bore its time would hold back all those of the battle.
    if (const auto timers = GameTimerTF::Instance()) timers->ResetTimer(TimerType::Stage, GameTimerTF::Enable::No);
}

void PacketRecordTF::OnBattleEnded() {
    Reset();
    doUpdate = false; // it is still on when no result was sent
}

void PacketRecordTF::AddPacket(ProtoBufPacket packet) {
    if (doUpdate && BattleRecord::IsUnitCommand(packet.header.command))
        listRecordPacket.emplace_back(RecordSocketInfo{{GetTick()}, std::move(packet)});
}

void PacketRecordTF::AddPacket(const HttpPacketHeader& packet) {
    if (doUpdate) listRecordPacket.emplace_back(RecordHttpInfo{{GetTick()}, engine::ToJsonText(packet)});
}

float PacketRecordTF::GetTick() {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    return timers ? timers->GetTime(TimerType::Stage) : 0.0f;
}

std::string PacketRecordTF::CreateRecordData() const {
    if (listRecordPacket.empty()) return BattleRecord::NoRecord;
    const std::optional<std::string> bytes =
        BattleRecord::Write(listRecordPacket, engine::SystemFacts::Current().applicationVersion);
    return (bytes ? CompressUtil::CompressAndBase64Encoding(*bytes) : std::nullopt).value_or(BattleRecord::NoRecord);
}

} // namespace game
