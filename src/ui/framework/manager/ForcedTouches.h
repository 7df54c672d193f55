/// A dialog's or a guide's hold on the input layer that overrides all others.
#pragma once

namespace game::UI {

/// The layer stays on until the last hold is given back: the next guide often opens while the one before it fades.
class ForcedTouches {
public:
    void Take();
    /// Does nothing unless it was taken.
    void GiveBack();

private:
    static inline int s_takenCount = 0;
    bool m_isTaken = false;
};

} // namespace game::UI
