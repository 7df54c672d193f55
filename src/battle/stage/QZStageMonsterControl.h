/// The mobs that a stage can field, by the ids that its triggers call them. When and where they come is the triggers'
/// business.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/objects/Ref.h"
#include "tables/TableEnum.h"

namespace game {

class QZActor;

class QZStageMonsterControl {
public:
    struct MonsterInfo {
        std::int32_t charTableID = 0;
        std::int32_t level = 0;
        std::int32_t rank = 0;
        std::int32_t balanceTableID = 0; ///< THStageBalance
        float scaleFactor = 1.0f;
        TableEnum::mobType mobType{};
    };

    /// Takes the key of THStageList. Of two rows for one mob the first counts.
    void Initialize(std::int32_t stageTableID);

    /// Makes a mob with its stats corrected for this stage; absent for an id that the stage doesn't have.
    engine::Ref<QZActor> CreateActorByTriggerMobID(std::int32_t triggerMobID, std::int32_t team) const;
    /// Corrects the stats of one of its mobs again. False for any other actor.
    bool RefreshCorrecion(const engine::Ref<QZActor>& actor) const;

    /// -1 for none.
    std::int32_t GetCharListTableIDByTriggerMobID(std::int32_t triggerMobID) const;
    // The first in the table's order; null for none.
    const MonsterInfo* GetMonsterInfo(std::int32_t triggerMobID) const;
    const MonsterInfo* GetMonsterInfoByMobType(TableEnum::mobType mobType) const;
    const MonsterInfo* GetMonsterInfoByCharListID(std::int32_t charListID) const;

private:
    engine::OrderedMap<std::int32_t, MonsterInfo> dicMonsterInfo;
};

} // namespace game
