/// Plays a recorded battle back. Its `doUpdate` is on from the loading of a replay to the end of its battle.
///
/// Another player's client wrote the record, so it is heard as a peer is: only units get anything of it.
#pragma once

#include "battle/pvp/BattleRecord.h"
#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"

#include <deque>

namespace game {

struct NonSyncPVPGetReplayDataResponse;

class ReplayControlTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(ReplayControlTF, ListeningComponent)

public:
    /// More than a battle makes in a second. A forged flood waits for later frames, so that the player can leave.
    static constexpr std::size_t MostRecordsInAFrame = 256;

    /// The holder's `doUpdate`; false without a holder.
    static bool IsReplay();

    /// The reply leads to the battle's scene, or to a message if its record can't be played.
    void RequestAsyncPvPReplay(std::int64_t replayID, std::function<void(bool succeeded)> callback = nullptr);

    // Both take the unpacked bytes of a record. They answer false, and change nothing, for one of another version and
    // for a damaged one.

    bool ReplayAsyncPvP(std::string_view bytes);
    bool LoadReplayData(std::string_view bytes);

    /// Hands the units the records that are due by the replay's timer.
    void UpdateSequence();

    /// The records are being fed.
    bool play = false;

    void OnBattleEnded() override;

protected:
    void OnFrame() override;

private:
    void OnRecvAsyncPvPReplay(const NonSyncPVPGetReplayDataResponse& response);
    void OnCmdTag(std::uint16_t toDeactiveUnitUniqueID, float sendTick, std::uint16_t toActiveUnitUniqueID,
                  engine::Vector3 dropPos, engine::Vector3 dir, float hp, float coolTimeRatio);

    std::deque<RecordInfo> listReplayData; // not fed yet
};

} // namespace game
