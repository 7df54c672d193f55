/// The root of the avatar's scene. An account without an avatar makes one here; any other gets the dressing room, which
/// its stage's trigger file runs.
#pragma once

#include "core/ComponentEx.h"
#include "core/ISceneFrame.h"

namespace game {

class UserCustomizeFrame : public ComponentEx, public ISceneFrame {
    ENGINE_CLASS(UserCustomizeFrame, ComponentEx)

public:
    bool isLoadingComplete() override { return completeLoadScene; }
    bool hasItsStage() override { return !m_lacksDressingRoom; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    engine::Routine OpenCreation();
    engine::Routine LoadDressingRoom();

    bool completeLoadScene = false;
    bool m_lacksDressingRoom = false;
};

} // namespace game
