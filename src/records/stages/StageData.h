/// One stage, as maps, lists and result screens show it.
#pragma once

#include "records/ComponentItemData.h"
#include "records/NewState.h"
#include "tables/rows/StageRows.h"

namespace game {

class StageData : public ComponentItemData, public INewState {
public:
    static constexpr std::int32_t NO_ID = 0;

    /// Whether a stage of the `current` type is one that `defined` means, which may stand for many.
    static bool IsValidStageType(TableEnum::StageType defined, TableEnum::StageType current);

    std::string_view prefix() const override { return "Stage"; }
    virtual bool hasItem() const { return stageListTableItem != nullptr; }
    /// Whether the stage is played with a lent medal.
    bool isStandAlone() const;

    // The mark is kept for each user on the device.

    NewState newState() const override;
    void SetNewState(NewState state) override;

    // Without a row these clear the record and answer false.

    bool SetStageID(std::int32_t id, std::int64_t end = 0);
    bool Set(const THStageList* row, std::int64_t end = 0);
    /// The row and the end time stay.
    virtual void Clear() { key = stageID = areaID = NO_ID; }
    /// Forgets the end time.
    virtual void Refresh() { Set(stageListTableItem); }

    std::int32_t areaID = NO_ID;
    std::int32_t stageID = NO_ID;
    const THStageList* stageListTableItem = nullptr;
    std::int64_t endTime = 0; ///< When the event ends that offers the stage; 0 for none.
};

} // namespace game
