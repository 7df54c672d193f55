/// What the actions on units share: walking a trigger unit group or all units, and announcing new ones.
#pragma once

#include "battle/actors/QZActor.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

class QZAbility;

/// As a fraction.
constexpr float Percent(std::int32_t percent) {
    return static_cast<float>(percent) * 0.01f;
}

/// An action on the members of a group, done in its first poll. A group that the system doesn't know has none.
struct UnitGroupAction : TriggerAction {
    PARAMETERS((Variable, GroupID))

    using SearchHistory = TriggerSystem::SearchHistory;

    // Each gives true, as `Doing` must. A member is looked up and tested when its turn comes, since a command to one
    // unit can kill or replace another.

    template <class Visitor>
    bool ForMembers(const Visitor& visit, SearchHistory history = SearchHistory::No) const {
        if (const auto members = triggerSystem().GetUnitListByGroupID(data().GroupID.Int(), history))
            for (const unique::id& id : *members)
                if (const engine::Ref<QZActor> unit = QZActor::Search(id)) visit(*unit);
        return true;
    }
    template <class Visitor>
    bool ForLiving(const Visitor& visit) const {
        return ForMembers([&](QZActor& unit) {
            if (!unit.IsDie()) visit(unit);
        });
    }
    /// The dead leave their group, and are reached only once none of it is left.
    template <class Visitor>
    bool ForDead(const Visitor& visit) const {
        const auto ifDead = [&](QZActor& unit) {
            if (unit.IsDie()) visit(unit);
        };
        return ForMembers(ifDead, SearchHistory::Yes);
    }
};

/// Visits every unit that there is now, in the order of their registration.
template <class Visitor>
void ForAllUnits(const Visitor& visit) {
    for (const engine::Ref<QZActor>& unit : QZActor::Actors(Association<QZActor>::listObject))
        if (IsInPlay(unit)) visit(*unit);
}

/// Tells the script and the quests of new members of a group. Their records of the group are up to date at once.
void AnnounceUnits(TriggerSystem& system, std::int32_t groupID, const std::vector<unique::id>& units);

/// An ability as a script gives it: without end for a duration below 0, and played or not. Null for an unknown id.
std::shared_ptr<QZAbility> MakeScriptAbility(std::int32_t skillAbilityID, float duration, bool showEffect);

/// Whether the object pool of a character's template has been filled.
bool HasActorPool(std::int32_t charListTableID);

} // namespace game
