/// The bookkeeping events that stages and quests dispatch ahead of some raised events, so that a script which hears of
/// a death, say, finds the unit gone from its group already.
#pragma once

#include "triggers/engine/core/TriggerEvent.h"

namespace game {

/// The twin that the raiser asked for by a flag among the arguments, if any. The flag is lowered, so that an event
/// which is queued doesn't ask again.
inline std::optional<TriggerEvent::EventType> TakeSystemTwin(TriggerEvent::EventType raised,
                                                             TriggerArguments& arguments) {
    using enum TriggerEvent::EventType;
    const auto take = [&](int flagSlot, TriggerEvent::EventType twin) -> std::optional<TriggerEvent::EventType> {
        if (!arguments.Get<bool>(flagSlot)) return std::nullopt;
        arguments[static_cast<std::size_t>(flagSlot)] = false;
        return twin;
    };
    switch (raised) {
    case OnUnitCreate:
        return take(2, OnUnitCreateSystem);
    case OnUnitDead:
        return take(2, OnUnitDeadSystem);
    case OnUnitRevive:
        return take(2, OnUnitReviveSystem);
    case QuestOnOpenCloseUI:
        return take(4, OnOpenCloseUISystem);
    case OnPlayerTag:
        return take(3, OnPlayerTagSystem);
    case QuestOnCancelTag:
        return take(1, OnPlayerTagCancelSystem);
    default:
        return std::nullopt;
    }
}

} // namespace game
