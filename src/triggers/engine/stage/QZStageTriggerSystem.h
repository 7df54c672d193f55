/// The script of a battle stage, the lobby or the avatar's dressing room. It runs on the stage's timer.
#pragma once

#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/stage/QZTriggerOnClickButtonSystem.h"

namespace game {

class QZStageTriggerSystem : public TriggerSystem {
public:
    struct ReservedUnitGroup {
        unique::id uniqueID;
        std::int32_t unitGroupID = 0;
    };

    float timer() const override;
    void Free() override;
    /// Each slow step raises the game-time and keep-inside events.
    bool Update() override;

    /// Notes the group that a unit leaves, in place of an earlier note of that unit.
    void ReserveUnitGroup(const unique::id& uniqueID, std::int32_t unitGroupID);

    QZTriggerOnClickButtonSystem onClickButtonSystem{*this};
    /// For each unit that was moved to another group, the group that it had before its latest move.
    std::vector<ReservedUnitGroup> listReservedUnitGroupInfo;

protected:
    void CreateDefaultEvent() override;
    void OnPreEvent(EventType eventType, TriggerArguments& arguments) override;
};

} // namespace game
