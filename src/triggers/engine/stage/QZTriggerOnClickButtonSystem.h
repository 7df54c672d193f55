/// The buttons whose clicks the triggers of one stage or quest wait for.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

class TriggerSystem;

class QZTriggerOnClickButtonSystem {
public:
    explicit QZTriggerOnClickButtonSystem(TriggerSystem& triggerSystem) : triggerSystem(triggerSystem) {}

    void Finalization() { dicReserveOnClickEvent.clear(); }

    /// By the name of a view, the names of its children, once for each event that waits for a click.
    std::map<std::string, std::vector<std::string>, std::less<>> dicReserveOnClickEvent;
    TriggerSystem& triggerSystem;
    /// Another copy of the script answers the clicks.
    bool isMuted = false;
};

} // namespace game
