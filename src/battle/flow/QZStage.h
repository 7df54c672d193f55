/// The stage that a battle or the lobby is played on.
#pragma once

namespace game {

class QZStage {
public:
    /// Switches all cameras of the current stage; without a stage nothing happens.
    // TODO: switch the cameras of the current stage.
    static void SetActiveCamera(bool active) {}
};

} // namespace game
