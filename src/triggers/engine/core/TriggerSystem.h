/// One set of triggers that runs together: a stage's, a quest's, an actor's.
#pragma once

namespace game {

class TriggerSystem {
public:
    /// Sorts the classes of trigger components by what they are and their names, once.
    // TODO: sort the classes.
    static void GenerateClassCaching() {}
    // TODO: drop them.
    static void ClearGeneratedClassCaching() {}
};

} // namespace game
