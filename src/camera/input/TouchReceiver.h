/// A thing in the 3D scene that hears of touches.
#pragma once

namespace game {

class TouchReceiver {
public:
    /// A step of a tutorial has taken all touches.
    // TODO: the component itself, which reads this.
    static inline bool disableAllReceiver = false;
};

} // namespace game
