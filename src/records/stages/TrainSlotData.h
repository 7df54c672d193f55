/// One stage of the train, as its cell shows it.
#pragma once

#include "records/ComponentItemData.h"

namespace game {

struct TrainSlotData : ComponentItemData {
    TrainSlotData() = default;
    TrainSlotData(std::int32_t stageId, bool clear, bool lock, bool selected) {
        SetData(stageId, clear, lock, selected);
    }

    void SetData(std::int32_t stageId, bool clear, bool lock, bool selected) {
        stageID = stageId;
        isClear = clear;
        isLock = lock;
        isSelected = selected;
    }

    std::int32_t stageID = 0;
    bool isClear = false;
    bool isLock = false;
    bool isSelected = false;

    std::string_view prefix() const override { return "TrainSlot"; }
};

} // namespace game
