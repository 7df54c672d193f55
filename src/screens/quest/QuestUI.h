/// The screen of quests.
#pragma once

namespace game {

class QuestUI {
public:
    /// Opens it on a tab, or moves an open one there.
    // TODO: open the screen.
    static void OpenView(int firstTab) {}
};

} // namespace game
