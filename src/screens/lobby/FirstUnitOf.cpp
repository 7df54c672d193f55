#include "screens/lobby/FirstUnitOf.h"

#include "battle/actors/QZActor.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

engine::Ref<QZActor> FirstUnitOf(std::int32_t groupID) {
    QZStageTriggerSystem* triggers = QZTriggerSystem::Instance();
    const auto members =
        triggers ? triggers->GetUnitListByGroupID(groupID, TriggerSystem::SearchHistory::No) : std::nullopt;
    for (const unique::id& id : members.value_or(std::vector<unique::id>()))
        if (const engine::Ref<QZActor> unit = QZActor::Search(id); IsInPlay(unit)) return unit;
    return nullptr;
}

} // namespace game
