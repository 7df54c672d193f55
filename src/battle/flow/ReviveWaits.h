/// The dead whom abilities revive: all that are added in one frame rise together at its end.
#pragma once

#include "core/ComponentEx.h"
#include "engine/base/OrderedMap.h"
#include "records/UniqueId.h"

namespace game {

class QZActor;

class ReviveWaits {
public:
    /// The frame's end is waited for by a routine of `holder`, which outlives this.
    explicit ReviveWaits(ComponentEx& holder) : m_holder(holder) {}

    /// A caster revives the `applyCount` units that died last, or all for 0. On false the caller cancels its ability.
    bool Add(const engine::Ref<QZActor>& caster, const engine::Ref<QZActor>& reviveActor, std::int32_t applyCount);
    void Clear();

private:
    using ReviveWaitList = std::vector<engine::Ref<QZActor>>;

    bool AddReviveWaitList(ReviveWaitList& list, const engine::Ref<QZActor>& actor, std::int32_t applyCount);
    engine::Routine OnReviveRoutine();
    void OnReviveStart();

    ComponentEx& m_holder;
    engine::OrderedMap<unique::id, ReviveWaitList> reviveWaitDic;
    engine::RoutineHandle m_reviveRoutine;
};

} // namespace game
