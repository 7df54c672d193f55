/// The view of a story's dialog.
#pragma once

namespace game {

class DialogUI {
public:
    /// There is one.
    // TODO: the view itself, which sets this.
    static inline bool activeDialogUI = false;
};

} // namespace game
