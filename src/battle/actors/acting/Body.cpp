// An actor's body: its exchange for another character's, its tint, and what triggers force upon it.

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/kinds/ShieldAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/projectiles/QZProjectile.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/CutsceneSlots.h"
#include "core/CommonConst.h"
#include "core/scene/SceneObjects.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/base/Saturate.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "screens/battle/DamageTextHUD.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

using engine::Ref;

namespace {

// A forced change leaves at least this share of the maximum HP: 50 of 5000. It can't bring the HP
// down to zero.
constexpr float LeastForcedHpRatio = 0.01f;

/// Null unless the actor is one of the stage's mobs.
const QZStageMonsterControl::MonsterInfo* MobInfoOf(const QZActor& actor) {
    const Ref<QZStage> stage = QZStage::currentStage();
    return !actor.isPlayableActor && stage ? stage->monsterControl().GetMonsterInfo(actor.triggerMobID) : nullptr;
}

/// The character's skills at the levels of the actor's first body.
std::vector<std::int32_t> SkillsInBody(const QZActor& actor, std::int32_t charListTableID) {
    // The levels are read from the skills once, at the first exchange, and CarryOver passes them
    // on. Later bodies then use the levels of the first one and not those of the body just left.
    // The list must hold at least three levels, as at() throws otherwise. A character without a
    // skill table gets an empty list.
    std::vector<std::int32_t>& levels = actor.stateBase()->originalTransActorSkillsLevel;
    if (levels.empty()) levels = actor.skillBase()->GetSkillLevelArray();
    return MASkillBase::GetSkillTableIDList(charListTableID, levels.at(0), levels.at(1), levels.at(2))
        .value_or(MASkillBase::Numbers{});
}

QZActor::Actor CreateBody(const QZActor& old, std::int32_t charListTableID, const QZActor::BodyChange& change) {
    const MAState& state = *old.stateBase();
    const auto* mob = MobInfoOf(old);
    // Handed to CreateActor as a callback, so that the role and the mob id are set in the course
    // of creation and not after it.
    const auto takeRole = [&](QZActor& body) {
        body.isPlayableActor = old.isPlayableActor;
        if (mob) body.triggerMobID = old.triggerMobID;
    };
    // A mob takes the level in its stage entry, unless the original status is to be kept. In that
    // case, and for actors that aren't mobs, the old body's level stands. The scale also comes
    // from the stage entry, or is 1 without one.
    const QZActor::Actor body =
        QZActor::CreateActor({.charListTableID = charListTableID,
                              .level = mob && !change.maintainOrigStatus ? mob->level : state.level,
                              .curRank = state.rank,
                              .skillList = SkillsInBody(old, charListTableID),
                              .soulID = state.soulID,
                              .itemID = state.itemID,
                              .optionData = state.optionData},
                             {.usingType = change.curUsingType,
                              .defaultTeam = state.team,
                              .scaleFactor = mob ? mob->scaleFactor : 1.0f,
                              .justBeforeByPostAction = takeRole});
    if (!body) return nullptr;
    if (!body->initializeComplete) { // it has no stats at that level
        // The unfinished body must leave the quadtree before it is destroyed, just as the old body
        // does in ChangeBody.
        body->RemoveQuadtreeObject();
        SundriesFunc::DestroyImmediate(&body->Owner());
        return nullptr;
    }

    if (change.maintainOrigStatus) {
        // The new body takes the stats of the old character, except on the way back to the first
        // one, whose own stats are right already.
        if (charListTableID != state.originalTransActorCharListTableID)
            body->stateBase()->RefreshActorStatusBase(old.charListTableID(), state.level, state.rank, true);
        // The HP is taken over as an amount here. CarryOver sets it again as a share of the
        // maximum whenever the old maximum is above zero.
        body->stateBase()->status.hp = state.status.hp;
    }
    if (mob) {
        // The stage's corrections for the mob come after the stats have been settled, because a
        // later refresh of the stats would work from the character's tables again.
        QZStage::currentStage()->monsterControl().RefreshCorrecion(body);
        if (mob->mobType == TableEnum::mobType::lastBoss) body->needBattleUnitHUD = false;
    }
    return body;
}

// A timer kept in transActorActiveCoolTime shows that there is a cooldown to bring back; without
// one, the return to the first body changes nothing. On the way out it holds a copy of the new
// skill's timer, or the old skill's timer if the new body has no active skill.
void CarryActiveCooltime(MASkillBase& from, MASkillBase& to, bool changesBack) {
    const auto oldSkill = from.GetSkillInfo(TableEnum::SkillType::Active, 0);
    const auto newSkill = to.GetSkillInfo(TableEnum::SkillType::Active, 0);
    if (changesBack) {
        if (!newSkill || !from.transActorActiveCoolTime) return;
        // In a body with an active skill of its own, it is that skill's timer that counts.
        const DeltaImp& carried = oldSkill ? oldSkill->coolTime : *from.transActorActiveCoolTime;
        // The value is worked out on the carried timer's scale: a maximum of 20 at a ratio of 0.5
        // gives 10. The kept timer is then dropped, so that it isn't carried twice.
        newSkill->coolTime.SetValue(carried.maxValue() * carried.ratio());
        from.transActorActiveCoolTime.reset();
    } else if (oldSkill && newSkill) {
        DeltaImp& own = newSkill->coolTime;
        own.SetValue(std::min(own.maxValue(), own.maxValue() * own.ratio()));
        to.transActorActiveCoolTime = own;
    } else if (oldSkill) {
        to.transActorActiveCoolTime = oldSkill->coolTime;
    }
}

/// The old body's own log goes to the pool with it; a summon writes to its parent's.
void CarryBattleLog(const QZActor& old, QZActor& body) {
    const Ref<MABattleLog>& log = old.battleLogBase();
    if (!log) return;
    // A log on another object is shared by reference. A body's own log hands over only its
    // counters: the cast limits the assignment to the BattleCounters part, and the rest of the new
    // log stays its own.
    if (&log->Owner() != &old.Owner())
        body.SetBattleLogBase(log);
    else if (body.battleLogBase())
        static_cast<BattleCounters&>(*body.battleLogBase()) = *log;
}

/// All that makes the new body the same fighter, but for its ids.
void CarryOver(const QZActor& old, QZActor& body, const QZActor::BodyChange& change) {
    body.triggerUnitGroupID = old.triggerUnitGroupID;
    body.Owner().SetPosition(old.Owner().Position());
    body.Owner().SetRotation(old.Owner().Rotation());

    const MAState& from = *old.stateBase();
    MAState& to = *body.stateBase();
    const std::int32_t firstBody = from.originalTransActorCharListTableID;
    const bool changesBack = body.charListTableID() == firstBody;
    // Zero means that the actor is in its first body. Going from 101 to 102 stores 101, going on
    // to 103 keeps 101, and going back to 101 stores 0, as if there had been no exchange.
    to.originalTransActorCharListTableID = firstBody == 0 ? old.charListTableID() : changesBack ? 0 : firstBody;
    to.originalTransActorSkillsLevel = from.originalTransActorSkillsLevel;

    // Running abilities and condition skills go along only in battle; in other uses the new body
    // starts with its own.
    if (change.curUsingType == UsingType::Battle) {
        from.abilityStateBase->Clone(*to.abilityStateBase);
        old.skillBase()->conditionSkillBase()->Clone(*body.skillBase()->conditionSkillBase());
    }
    // The share of HP is kept, not the amount: 300 of 1000 becomes 600 of 2000. If the old maximum
    // is zero there is no share to take, and the new body keeps the HP it has.
    if (from.status.maxHp > 0.0f) to.status.hp = to.status.maxHp * (from.status.hp / from.status.maxHp);
    to.enableMetabolism = from.enableMetabolism;
    to.enableMass = from.enableMass;
    CarryBattleLog(old, body);
    if (change.preserveActiveCooltime) CarryActiveCooltime(*old.skillBase(), *body.skillBase(), changesBack);
}

// The old body gives up both ids before the new one takes them, so the two never hold the same id
// at once. The short id is cleared first and set last, around the change of the unique id.
void HandOverIdentity(const QZActor::Actor& old, const QZActor::Actor& body) {
    const unique::id id = old->uniqueID();
    const std::uint16_t shortID = old->shortUniqueID();
    old->SetShortUniqueID(0);
    old->SetUniqueID({});
    body->SetShortUniqueID(0);
    body->SetUniqueID(id);
    body->SetShortUniqueID(shortID);
    body->dontDestroyImmediate = std::exchange(old->dontDestroyImmediate, false);

    // From here on, those who still refer to the old body are pointed to the new one: the decks,
    // projectiles, AIs that target it and cutscenes. This has to happen before ChangeBody destroys
    // the old body.
    if (old->battleDeckTF()) old->battleDeckTF()->RefreshDeckActor(old, body);
    if (old->asyncTF()) old->asyncTF()->RefreshDeckActor(old, body);
    QZProjectile::ApplyChangeActorToTarget(old, body);
    QZActor::ApplyChangeActorToAITarget(old, body);
    body->aiBase()->SetEnabled(old->aiBase()->IsEnabled());
    QZCutsceneActor::ApplyChangeActor(*old, body);
}

} // namespace

// The new body is made in full before the old one gives anything up. If that fails the result is
// null and the old body fights on, with only its hit colour restored. After a success the caller
// must go on with the returned actor, as this one has been destroyed.
QZActor::Actor QZActor::ChangeBody(std::int32_t changeCharListTableID, const BodyChange& change) {
    if (changeCharListTableID == 0) return nullptr;
    if (m_hitMatBase) m_hitMatBase->RestoreHitColor();
    const Actor body = CreateBody(*this, changeCharListTableID, change);
    if (!body) return nullptr;
    CarryOver(*this, *body, change);
    HandOverIdentity(this, body);

    // The old body is cleaned up once the new one has its identity. Mixed actions and material
    // effects end first, while the object they belong to still exists.
    EndMixedActions();
    m_materialChangerBase->RevertAllMaterialEffect();
    RemoveQuadtreeObject(); // a new copy waits for its first frame before it goes to its pool
    SundriesFunc::DestroyImmediate(&Owner());

    // Only the new body is used from here on. Its group id was copied in CarryOver, so triggers
    // find the same unit as before.
    if (!change.actionName.empty()) body->CmdAction(change.actionName);
    QZTriggerSystem::OnEvent(TriggerEventType::OnTransActor, {body->triggerUnitGroupID});
    return body;
}

// Forced changes

void QZActor::ForceUpdateHPByRatio(float ratio, RatioOf ratioOf, ShowNumber showNumber) {
    MBStateBase& status = m_stateBase->status;
    const float change = (ratioOf == RatioOf::Current ? status.hp : status.maxHp) * ratio;
    // The result is held between the least share and the maximum. At 300 of 1000, a ratio of -0.5
    // of the maximum makes a change of -500, and the HP stops at 10.
    status.hp = std::min(std::max(status.hp + change, status.maxHp * LeastForcedHpRatio), status.maxHp);

    const float rounded = engine::RoundHalfToEven(change);
    // The number shown is the whole change and not what the limits left of it: 500 in that
    // example, though only 290 were lost. A change that rounds to zero shows nothing.
    if (showNumber == ShowNumber::Yes && rounded != 0.0f) {
        const DamageTextType loss = IsLocalActor() ? DamageTextType::Alliance : DamageTextType::Enemy;
        DamageTextHUD::CreateDamageText(engine::ToInt32(std::abs(rounded)), Actor(this),
                                        rounded > 0.0f ? DamageTextType::Heal : loss, 0);
    }
    // The log counts damage as positive, so the sign is turned and a heal goes in as a negative
    // number. As with the text, the limits are not taken into account.
    if (m_battleLogBase) m_battleLogBase->OnRecvDamage(engine::ToInt32(-rounded), 0);
}

void QZActor::ForceUpdateShieldByRatio(float ratio, RatioOf ratioOf) {
    MBStateBase& status = m_stateBase->status;
    const float change = (ratioOf == RatioOf::Current ? status.shieldPoint : status.maxShieldPoint) * ratio;
    status.shieldPoint = std::min(std::max(status.shieldPoint + change, 0.0f), status.maxShieldPoint);
    // What follows is for an empty shield, including one that was empty before the call. Ignoring
    // the same action keeps the break from starting again while it plays.
    if (status.shieldPoint > 0.0f) return;

    SetMixedActionQueue(CommonConst::ACTION_SHIELD_BREAK, SameAction::Ignore);
    // The ability that gave the shield ends with it, if the actor has one.
    if (const auto shield =
            m_stateBase->abilityStateBase->GetUpdateAbility<ShieldAbility>(TableEnum::AbilityID::Shield))
        shield->Uninitialize();
}

// Looks

void QZActor::RefreshRenderers() {
    // The material changer works from the renderers found here, so its materials are worked out
    // again right after. Inactive renderers are included, so parts that are hidden for now are
    // covered when they appear.
    rendererBase = Owner().GetComponentsInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    m_materialChangerBase->RecalculateMaterials();
}

void QZActor::ApplyTintColor(const engine::Color& color) {
    for (const Ref<engine::Material>& material : BodyMaterials()) {
        if (!material->HasProperty("_Color")) continue;
        material->SetColor("_Color", color);
        // The factor switches the tint on. RevertTintColor sets it back to 0 and leaves the colour
        // itself in the material.
        material->SetFloat("_ColorFactor", 1.0f);
    }
}

void QZActor::RevertTintColor() {
    for (const Ref<engine::Material>& material : BodyMaterials())
        if (material->HasProperty("_ColorFactor")) material->SetFloat("_ColorFactor", 0.0f);
}

// Gathered anew on each call from the renderers of the last RefreshRenderers, skipping those that
// are gone. A material that two renderers share is listed twice, which does no harm to callers
// that set fixed values.
std::vector<Ref<engine::Material>> QZActor::BodyMaterials() const {
    std::vector<Ref<engine::Material>> materials;
    for (const Ref<engine::SkinnedRenderer>& renderer : rendererBase) {
        if (!renderer) continue;
        for (const Ref<engine::Material>& material : renderer->Materials())
            if (material) materials.push_back(material);
    }
    return materials;
}

// A unit that is being dragged is where it would be dropped.

engine::Vector3 QZActor::GetTriggerEventAreaInsideCheckPosition() const {
    const bool isDragged = currentUsingType == UsingType::Exhibit && battleDeckTF();
    return isDragged ? battleDeckTF()->dropPickPosition : Owner().Position();
}

float QZActor::GetTriggerEventAreaInsideCheckUnitSize() const {
    // In an exhibit the unit counts as a point, so its position alone decides whether it is inside
    // an area.
    return currentUsingType == UsingType::Exhibit ? 0.0f : m_stateBase->unitSize();
}

} // namespace game
