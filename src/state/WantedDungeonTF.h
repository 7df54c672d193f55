/// The wanted dungeons that the player may enter.
#pragma once

#include <functional>

namespace game {

class WantedDungeonTF {
public:
    /// Asks the server for the list. Who wants it listens to the command "ListWantedStage".
    static void RequestListWantedStage(const std::function<void(bool)>& callback = nullptr) {
        if (callback) callback(false);
    }
};

} // namespace game
