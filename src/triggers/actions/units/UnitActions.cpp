/*
 * Does the work of unit actions that needs no template: it sends creation events, and turns table
 * ids into abilities and pool lookups, giving null or false where a record is missing.
 */
#include "triggers/actions/units/UnitActions.h"

#include "assets/pools/ObjectPoolMng.h"
#include "battle/abilities/QZAbility.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

#include <filesystem>
#include <limits>

namespace game {

void AnnounceUnits(TriggerSystem& system, std::int32_t groupID, const std::vector<unique::id>& units) {
    const TriggerArguments arguments{groupID, units, true};
    system.OnEvent(TriggerEventType::OnUnitCreate, arguments);
    // The quests hear of it after the script's own system, with the same arguments.
    QZQuestTriggerManager::OnEvent(TriggerEventType::OnUnitCreate, arguments);
}

std::shared_ptr<QZAbility> MakeScriptAbility(std::int32_t skillAbilityID, float duration, bool showEffect) {
    // The greatest float stands for no end; a duration of 0 stays 0.
    const float lifeTime = duration < 0.0f ? std::numeric_limits<float>::max() : duration;
    const AbilityPtr ability = QZAbility::CreateAbility(skillAbilityID, lifeTime, TableEnum::SkillType::Normal);
    if (ability && !showEffect) {
        ability->mixedActionName.clear();
        ability->reserveRemoveMixedActionName.clear();
    }
    return ability;
}

bool HasActorPool(std::int32_t charListTableID) {
    const GTableMng& tables = GTableMng::Instance();
    const THCharList* character = tables.Key2Item<THCharList>(charListTableID);
    const THActorTable* actor = character ? tables.Key2Item<THActorTable>(character->actorTableID) : nullptr;
    if (!actor) return false;
    // Pools go by the bare file name: a prefab "units/Foo.prefab" is looked up as "Foo".
    return ObjectPoolMng::Instance().GetPoolCapacity(std::filesystem::path(actor->prefabName).stem().string()) > 0;
}

} // namespace game
