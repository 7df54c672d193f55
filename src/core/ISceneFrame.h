/// Stands beside the base of a component on a scene's root object that has things to load after the scene is there. The
/// loading screen stays for it.
#pragma once

namespace game {

class ISceneFrame {
public:
    virtual bool isLoadingComplete() = 0;
    /// False, once that is complete, for a scene that goes nowhere without the stage that couldn't be made.
    virtual bool hasItsStage() { return true; }

protected:
    ~ISceneFrame() = default;
};

} // namespace game
