/// The base of what triggers are made of: events, conditions and actions.
#pragma once

namespace game {

class TriggerComponent {
public:
    /// Collects the fields of all records that trigger files fill.
    // TODO: collect the fields.
    static void CachingTriggerClass() {}
    // TODO: drop them.
    static void ClearCachingTriggerClass() {}
};

} // namespace game
