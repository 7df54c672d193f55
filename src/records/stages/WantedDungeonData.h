/// A boss stage that one player has opened for a while, and that friends may join.
#pragma once

#include "records/UserPartsData.h"
#include "records/stages/StageData.h"

namespace game {

struct THWantedGroup;
struct WantedStageInfo;

class WantedDungeonData : public StageData {
public:
    std::string_view prefix() const override { return "WantedDungeon"; }
    /// Friends' stages of one kind share their key.
    std::string Identity() const override { return ""; }
    bool hasItem() const override { return StageData::hasItem() && wantedGroupTableItem; }

    // Unlike a stage's, the mark is in the record alone.

    NewState newState() const override { return m_newState; }
    void SetNewState(NewState state) override { m_newState = state; }
    bool isNew() const { return m_newState != NewState::Old; }
    void SetIsNew(bool isNew) { m_newState = isNew ? NewState::New : NewState::Old; }

    /// The player has opened it.
    bool isMine() const;
    bool isJoinedStage() const;

    /// Without the row of its group or stage, clears the record and answers false.
    bool Set(std::shared_ptr<WantedStageInfo> info);
    void Clear() override;
    void Refresh() override { Set(wantedStageInfo); }

    // Whether the player may enter.

    bool CheckOpenTime(bool showMessage) const;
    bool CheckGuestCount(bool showMessage) const;

    std::int32_t wantedDungeonID = NO_ID; ///< In THWantedGroup; also the record's key.
    std::shared_ptr<WantedStageInfo> wantedStageInfo;
    const THWantedGroup* wantedGroupTableItem = nullptr;
    // Who has opened it.
    UserPartsData userPartsData;
    std::int32_t thumbnailFrameID = 0;
    bool isNewInPoster = false; ///< It hasn't been seen on the notice board.

private:
    NewState m_newState = NewState::Old;
};

} // namespace game
