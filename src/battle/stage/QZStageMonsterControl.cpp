#include "battle/stage/QZStageMonsterControl.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleObserver.h"
#include "battle/skills/MASkillBase.h"
#include "engine/base/Log.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

void QZStageMonsterControl::Initialize(std::int32_t stageTableID) {
    for (const THStageBalance* row : GTableMng::Instance().Value2Items<THStageBalance>("stageID", stageTableID)) {
        const THCharList* character = QZActor::GetCharListItem(row->charID);
        if (!character || !QZActor::GetActorTableItem(character)) {
            engine::Log::Warning("stage " + std::to_string(stageTableID) + ": the mob " +
                                 std::to_string(row->triggerMobID) + " has no character or no actor");
            continue;
        }
        dicMonsterInfo.insert(
            {row->triggerMobID, {row->charID, row->level, row->rankUp, row->key, row->stageUnitSize, row->type}});
    }
}

engine::Ref<QZActor> QZStageMonsterControl::CreateActorByTriggerMobID(std::int32_t triggerMobID,
                                                                      std::int32_t team) const {
    const MonsterInfo* mob = GetMonsterInfo(triggerMobID);
    if (!mob) return nullptr;
    const ActorBuild build{.charListTableID = mob->charTableID,
                           .level = mob->level,
                           .curRank = mob->rank,
                           .skillList =
                               MASkillBase::GetSkillTableIDList(mob->charTableID, 1).value_or(MASkillBase::Numbers())};
    const engine::Ref<QZActor> actor = QZActor::CreateActor(
        build, {.usingType = UsingType::Battle,
                .defaultTeam = team,
                .scaleFactor = mob->scaleFactor,
                .justBeforeByPostAction = [=](QZActor& made) { made.triggerMobID = triggerMobID; }});
    if (!actor) return nullptr;

    actor->stateBase()->RefreshCorrection(MAState::StateCorrectionType::StageMonster, mob->balanceTableID);
    if (actor->skillBase()) actor->skillBase()->CreateSkillCutscene();
    // The last boss has the gauge at the top of the screen.
    if (mob->mobType == TableEnum::mobType::lastBoss) actor->needBattleUnitHUD = false;
    BattleObserver::Current().OnMobMade(actor);
    return actor;
}

bool QZStageMonsterControl::RefreshCorrecion(const engine::Ref<QZActor>& actor) const {
    const MonsterInfo* mob = IsInPlay(actor) ? GetMonsterInfo(actor->triggerMobID) : nullptr;
    if (!mob) return false;
    actor->stateBase()->RefreshCorrection(MAState::StateCorrectionType::StageMonster, mob->balanceTableID);
    return true;
}

std::int32_t QZStageMonsterControl::GetCharListTableIDByTriggerMobID(std::int32_t triggerMobID) const {
    const MonsterInfo* mob = GetMonsterInfo(triggerMobID);
    return mob ? mob->charTableID : -1;
}

const QZStageMonsterControl::MonsterInfo* QZStageMonsterControl::GetMonsterInfo(std::int32_t triggerMobID) const {
    const auto found = dicMonsterInfo.find(triggerMobID);
    return found == dicMonsterInfo.end() ? nullptr : &found->second;
}

const QZStageMonsterControl::MonsterInfo*
QZStageMonsterControl::GetMonsterInfoByMobType(TableEnum::mobType mobType) const {
    for (const auto& [id, mob] : dicMonsterInfo)
        if (mob.mobType == mobType) return &mob;
    return nullptr;
}

const QZStageMonsterControl::MonsterInfo*
QZStageMonsterControl::GetMonsterInfoByCharListID(std::int32_t charListID) const {
    for (const auto& [id, mob] : dicMonsterInfo)
        if (mob.charTableID == charListID) return &mob;
    return nullptr;
}

} // namespace game
