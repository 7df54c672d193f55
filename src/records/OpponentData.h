/// A character as a stage sets it against the player.
#pragma once

#include "records/MedalData.h"

namespace game {

struct THStageBalance;
struct THStageInfo;
struct THStatus;

// TODO: Set from a balance row, and equality by the character and the three rows.
class OpponentData : public CharacterData {
public:
    const THStageBalance* stageBalanceItem = nullptr;
    const THStatus* statusItem = nullptr;
    const THStageInfo* stageInfoItem = nullptr;
};

} // namespace game
