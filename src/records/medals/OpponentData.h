/// A character as a stage sets it against the player.
#pragma once

#include "records/medals/MedalData.h"

namespace game {

struct THStageBalance;
struct THStageInfo;
struct THStatus;

/// Where a row is missing, a `Set` clears the record and answers false.
class OpponentData : public CharacterData {
public:
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<OpponentData>(*this); }
    /// True for the same character by the very same three rows.
    bool Equals(const BaseItemData& other) const override;

    using CharacterData::Set;
    virtual bool Set(const THStageBalance* row);
    /// Takes that row alone.
    bool SetStageBalance(const THStageBalance* row);
    /// The opponent is at level 1.
    bool SetStatus(std::int32_t statusID, std::int32_t rank);
    /// A stage that describes no opponent at all answers false too, but the record stays.
    bool SetStageInfo(std::int32_t stageID, const THStageBalance* row);

    const THStageBalance* stageBalanceItem = nullptr;
    const THStatus* statusItem = nullptr;
    const THStageInfo* stageInfoItem = nullptr;
};

} // namespace game
