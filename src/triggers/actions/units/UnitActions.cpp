#include "triggers/actions/units/UnitActions.h"

#include "assets/pools/ObjectPoolMng.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

#include <filesystem>

namespace game {

void AnnounceUnits(TriggerSystem& system, std::int32_t groupID, const std::vector<unique::id>& units) {
    const TriggerArguments arguments{groupID, units, true};
    system.OnEvent(TriggerEventType::OnUnitCreate, arguments);
    QZQuestTriggerManager::OnEvent(TriggerEventType::OnUnitCreate, arguments);
}

bool HasActorPool(std::int32_t charListTableID) {
    const GTableMng& tables = GTableMng::Instance();
    const THCharList* character = tables.Key2Item<THCharList>(charListTableID);
    const THActorTable* actor = character ? tables.Key2Item<THActorTable>(character->actorTableID) : nullptr;
    if (!actor) return false;
    return ObjectPoolMng::Instance().GetPoolCapacity(std::filesystem::path(actor->prefabName).stem().string()) > 0;
}

} // namespace game
