/// Records the commands of a battle against a stored deck, for its replay. Its `doUpdate` is on while it records.
#pragma once

#include "battle/pvp/BattleRecord.h"
#include "core/ComponentEx.h"
#include "core/ITFBase.h"

namespace game {

struct HttpPacketHeader;

class PacketRecordTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(PacketRecordTF, ComponentEx)

public:
    /// Begins with an empty list.
    void StartRecording();
    void Reset() { listRecordPacket.clear(); }
    void OnBattleEnded() override;

    /// Only the commands of units: the record goes to another player, and the chat's login passes here too.
    void AddPacket(ProtoBufPacket packet);
    void AddPacket(const HttpPacketHeader& packet);
    /// The stage's time; 0 without timers.
    static float GetTick();

    /// The text that goes to the server with the result; "empty" when there is nothing, or it can't be written.
    std::string CreateRecordData() const;

private:
    std::vector<RecordInfo> listRecordPacket;
};

} // namespace game
