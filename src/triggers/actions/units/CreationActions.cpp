// A script makes new units, of a character or of one of its stage's mobs.
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/QZMedal.h"
#include "triggers/actions/units/UnitActions.h"

#include <set>

namespace game {

namespace {

/// Puts `Count` units of one team into an area, as members of a group.
struct CreateInArea : TriggerAction {
    // A value outside the two names places nothing: DrawPosition returns no position for it.
    enum class GenRangeTypeEnum : std::int32_t { Center, Random };
    enum class TeamEnum : std::int32_t { Enemy, Alience, Neutral };
    // Ground puts the unit at height 0 whatever the area says, while OfArea keeps the height that
    // was drawn from the area.
    enum class Height { OfArea, Ground };
    PARAMETERS((Area, AreaName), (GenRangeTypeEnum, GenRangeType), (Variable, Count), (Variable, GroupID),
               (TeamEnum, Team))

    std::int32_t TeamNumber() const {
        // The enemy is worked out from the local player's own team: with localPlayerTeam 1 it is
        // abs(1 - 1) = 0, with localPlayerTeam 0 it is abs(0 - 1) = 1.
        if (data().Team == TeamEnum::Enemy) return std::abs(QZActor::localPlayerTeam - 1);
        // Neutral comes out as 0, and so does a number that is not in TeamEnum.
        return data().Team == TeamEnum::Alience ? QZActor::localPlayerTeam : 0;
    }

    /// None for a range that isn't known: the unit then stays where it was made.
    std::optional<engine::Vector3> DrawPosition(const TriggerEventArea& area) const {
        // IgnoreYAxis::No asks the area for a position with its height, so that Place can decide
        // whether to keep it.
        constexpr auto withHeight = TriggerEventArea::IgnoreYAxis::No;
        if (data().GenRangeType == GenRangeTypeEnum::Random) return area.GetRandomPosition(withHeight);
        if (data().GenRangeType != GenRangeTypeEnum::Center) return std::nullopt;
        return area.GetCenterPosition(withHeight, TriggerEventArea::MicroRandom::Yes);
    }

    // Draws a position of its own for the unit, so the units of one batch do not share a single
    // draw. Without a position the unit still gets the area's direction and the group's number.
    // Announcing the unit is left to the caller, which does it after this.
    void Place(QZActor& unit, const TriggerEventArea& area, std::int32_t groupID, Height height) const {
        if (const std::optional<engine::Vector3> position = DrawPosition(area))
            unit.Owner().SetPosition({position->x, height == Height::Ground ? 0.0f : position->y, position->z});
        unit.Owner().SetForward(area.direction);
        unit.triggerUnitGroupID = groupID;
    }
};

// By character

struct CreateCharacters : CreateInArea {
    // UnitID is a character's number, unlike the mob's number that the stage's actions below take.
    MORE_PARAMETERS(CreateInArea, (Variable, UnitID))
    static constexpr std::int32_t SkillLevel = 1;

    // Any rule other than the lobby's counts as a battle. The rule is read afresh on each call, so
    // preloading and making agree on the type as long as the rule stays the same between them.
    static UsingType Use() {
        return Holder<BattleRuleTF>().ruleType() == BattleRuleType::Lobby ? UsingType::Lobby : UsingType::Battle;
    }

    // Completes a unit that CreateActor or CreateActorAsync made without a team. It has to run
    // before AnnounceUnits, so that team, position and group are set by the time the unit is
    // announced.
    void Enlist(QZActor& unit, const TriggerEventArea& area, std::int32_t groupID) const {
        unit.stateBase()->team = TeamNumber();
        Place(unit, area, groupID, Height::Ground);
    }
};

/// When a unit can't be made, those before it stay, but are not announced.
struct TriggerAction_CreateUnitInArea : CreateCharacters {
    /// The characters that a lobby's script has begun to preload.
    static inline std::set<std::int32_t> dicDoCaching;

    // Makes the whole batch within one call and announces it once at the end.
    bool Doing() override {
        const TriggerEventArea& area = *data().AreaName;
        const std::int32_t groupID = data().GroupID.Int();
        std::vector<unique::id> made;
        // A Count of zero or less makes nothing, and the announcement then carries an empty list.
        for (std::int32_t left = data().Count.Int(); left > 0; --left) {
            const auto unit = QZActor::CreateActor(data().UnitID.Int(), SkillLevel, {.usingType = Use()});
            // The action counts as done even so: the script goes on instead of trying again. With
            // a Count of 3 and a failure at the second, one unit stands in the area and
            // AnnounceUnits is not reached.
            if (!unit) return true;
            Enlist(*unit, area, groupID);
            made.push_back(unit->uniqueID());
        }
        AnnounceUnits(triggerSystem(), groupID, made);
        return true;
    }

    bool needCaching() const override { return true; }
    // Loads at once and leaves dicDoCaching alone, which serves only the routine below.
    void Caching() override {
        const std::int32_t character = data().UnitID.Int();
        if (NeedsLoading(character)) QZActor::CachedActor(character, Use());
    }
    // Ends without loading when there is no need, or when another action of a lobby's script has
    // already begun on the same character.
    engine::Routine CachingAsync() override {
        const std::int32_t character = data().UnitID.Int();
        if (!NeedsLoading(character)) co_return;
        // insert reports whether the number was new. If two actions ask for character 7, the first
        // loads it and the second ends here, without waiting for that load. Outside the lobby the
        // set is neither read nor filled.
        if (Use() == UsingType::Lobby && !dicDoCaching.insert(character).second) co_return;
        co_await QZActor::CachedActorAsync(character, Use());
    }
    // The set is static and outlives the script. If the number stayed in it, a later lobby script
    // would take the character for one that is being preloaded and skip it.
    void Destroy() override {
        if (!dicDoCaching.empty() && data().UnitID) dicDoCaching.erase(data().UnitID.Int());
    }

    // Zero and negative numbers stand for no character. In the lobby an existing pool makes
    // loading needless; in a battle a positive number is passed on for loading whether there is a
    // pool or not.
    static bool NeedsLoading(std::int32_t character) {
        return character > 0 && !(Use() == UsingType::Lobby && HasActorPool(character));
    }
};

/// Announces each unit as it arrives, and is done when all have.
struct TriggerAction_CreateUnitInAreaAsync : CreateCharacters {
    // True while a batch is under way, which keeps the next call of Doing from starting a second
    // one.
    bool doCreate = false;
    std::vector<engine::RoutineHandle> creations;

    // The first call starts the batch and the later ones only look how far it is. With a Count of
    // 3, Doing returns false until the third routine has ended, whatever order they end in. Since
    // doCreate is false again by then, running the action anew starts a new batch. A Count of zero
    // is done in the first call.
    bool Doing() override {
        if (!doCreate) Start();
        // A routine that ended without a unit is dropped like the others, so a failure cannot hold
        // up the script.
        std::erase_if(creations, [](const engine::RoutineHandle& creation) { return !creation.IsRunning(); });
        doCreate = !creations.empty();
        return !doCreate;
    }

    void Start() {
        // A copy, because the callback below may run after this method has returned.
        const TriggerEventArea area = *data().AreaName;
        const std::int32_t groupID = data().GroupID.Int();
        // Area and group are captured by value, but Enlist reads the team and the kind of range
        // from the action when the unit arrives. The action therefore has to outlive its routines.
        const auto onMade = [=, this](const engine::Ref<QZActor>& unit) {
            // One failure costs one unit: the other routines go on and their units are still
            // announced.
            if (!unit) return;
            Enlist(*unit, area, groupID);
            AnnounceUnits(triggerSystem(), groupID, {unit->uniqueID()});
        };
        for (std::int32_t left = data().Count.Int(); left > 0; --left)
            creations.push_back(
                StartRoutine(QZActor::CreateActorAsync(data().UnitID.Int(), SkillLevel, {.usingType = Use()}, onMade)));
    }
};

// By the stage's mobs

struct TriggerAction_CreateUnitByTriggerMobIDInArea : CreateInArea {
    MORE_PARAMETERS(CreateInArea, (Variable, TriggerMobID))

    bool Doing() override {
        // CreateMobs uses the stage without a check, so its callers have to make sure that there
        // is one.
        if (QZStage::currentStage()) CreateMobs();
        return true;
    }

    /// Stops at the first that can't be made, and announces those before it.
    std::vector<unique::id> CreateMobs() const {
        const QZStageMonsterControl& mobs = QZStage::currentStage()->monsterControl();
        const TriggerEventArea& area = *data().AreaName;
        const std::int32_t groupID = data().GroupID.Int();
        std::vector<unique::id> made;
        for (std::int32_t left = data().Count.Int(); left > 0; --left) {
            // The team is given at the making, so there is no need for Enlist here.
            const auto mob = mobs.CreateActorByTriggerMobID(data().TriggerMobID.Int(), TeamNumber());
            // Leaves the loop but not the method, so that the mobs already made are still
            // announced and returned.
            if (!mob) break;
            Place(*mob, area, groupID, Height::OfArea);
            mob->SetActionQueue("Stand", QZActor::SameAction::Ignore);
            made.push_back(mob->uniqueID());
        }
        AnnounceUnits(triggerSystem(), groupID, made);
        // The ids let a derived action go on with exactly the mobs of this batch.
        return made;
    }

    bool needCaching() const override { return true; }
    // The script names a mob, but loading goes by character, so the stage has to translate the
    // number first.
    void Caching() override {
        if (const std::int32_t character = Character(); character > 0) QZActor::CachedActor(character, UsingType::None);
    }
    engine::Routine CachingAsync() override {
        if (const std::int32_t character = Character(); character > 0)
            co_await QZActor::CachedActorAsync(character, UsingType::None);
    }

    // Gives -1 without a stage, which the callers' test for a number above zero turns into no
    // preloading.
    std::int32_t Character() const {
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        return stage ? stage->monsterControl().GetCharListTableIDByTriggerMobID(data().TriggerMobID.Int()) : -1;
    }
};

// Sends the event after the whole batch has been made, placed and announced, so the first mob does
// not receive it before the last one exists.
struct TriggerAction_CreateUnitByTriggerMobIDInAreaAndSendEventToAI : TriggerAction_CreateUnitByTriggerMobIDInArea {
    MORE_PARAMETERS(TriggerAction_CreateUnitByTriggerMobIDInArea, (Variable, EventID))

    bool Doing() override {
        if (!QZStage::currentStage()) return true;
        const std::vector<unique::id> made = CreateMobs();
        const std::int32_t eventID = data().EventID.Int();
        // The mobs are searched for again by id, and one that is no longer found or has died by
        // now is passed over.
        for (const unique::id& id : made)
            if (const auto mob = QZActor::Search(id); mob && !mob->IsDie())
                mob->OnAIEvent(TriggerEventType::OnRecvEvent, {eventID});
        return true;
    }
};

/// Lends the player a mob for one slot of the deck. All of that happens while the script is preloaded.
struct TriggerAction_CreateLocalDeckByTriggerMobID : TriggerAction {
    PARAMETERS((Variable, DeckIndex), (Variable, TriggerMobID))
    static constexpr std::int64_t FirstMedalSerial = 300000;

    bool needCaching() const override { return true; }
    // Both ways of preloading build the same medal, add it to the local player's deck and pass the
    // resulting unit to Adopt; only the waiting differs.
    void Caching() override {
        if (const engine::Ref<QZMedal> medal = MakeMedal())
            Adopt(Holder<BattleDeckTF>().AddDeck(medal, data().DeckIndex.Int(), QZActor::localPlayerTeam));
    }
    engine::Routine CachingAsync() override {
        const engine::Ref<QZMedal> medal = MakeMedal();
        if (!medal) co_return;
        co_await Holder<BattleDeckTF>().AddDeckAsync(medal, data().DeckIndex.Int(), QZActor::localPlayerTeam,
                                                     [this](const engine::Ref<QZActor>& unit) { Adopt(unit); });
    }

    // Builds a medal from the stage's mob, with the mob's character and level. Without a stage, or
    // for a number the stage has no mob for, there is no medal and the deck stays as it is.
    engine::Ref<QZMedal> MakeMedal() const {
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        const auto* mob = stage ? stage->monsterControl().GetMonsterInfo(data().TriggerMobID.Int()) : nullptr;
        if (!mob) return nullptr;
        // A character without a skill list gets an empty one, so the medal is made all the same.
        const auto skills =
            MASkillBase::GetSkillTableIDList(mob->charTableID, 1, 1, 1).value_or(MASkillBase::Numbers());
        constexpr std::int32_t experience = 0, rank = 1, skillPoints = 0, noEquipment = 0, noSoul = 0;
        // The slot is added to the base to keep the serials of lent medals apart: slot 0 gets
        // 300000 and slot 2 gets 300002.
        return QZMedal::Create(UserInfoTF::usn, FirstMedalSerial + data().DeckIndex.Int(), mob->charTableID, mob->level,
                               experience, rank, skills, skillPoints, noEquipment, noSoul, false, "", false);
    }

    // Marks the unit as the stage's mob before the stage refreshes it, so the number is already
    // there during the refresh. Without a stage only the mark is set.
    void Adopt(const engine::Ref<QZActor>& unit) const {
        if (!unit) return;
        unit->triggerMobID = data().TriggerMobID.Int();
        if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->monsterControl().RefreshCorrecion(unit);
    }
};

} // namespace

// The actions live in an unnamed namespace, so this function is the way for other files to reach
// them. A new action has to join the list; the shared bases CreateInArea and CreateCharacters stay
// out of it.
void RegisterCreationActions(TriggerRegistry& registry) {
    registry
        .Add<TriggerAction_CreateUnitInArea, TriggerAction_CreateUnitInAreaAsync,
             TriggerAction_CreateUnitByTriggerMobIDInArea, TriggerAction_CreateUnitByTriggerMobIDInAreaAndSendEventToAI,
             TriggerAction_CreateLocalDeckByTriggerMobID>();
}

} // namespace game
