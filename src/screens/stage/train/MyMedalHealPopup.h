/// Lets the player heal a medal that the train has worn out.
#pragma once

#include <memory>

namespace game {

class MyMedalData;

// TODO: the popup itself.
class MyMedalHealPopup {
public:
    static void Open(std::shared_ptr<MyMedalData> data) {}
};

} // namespace game
