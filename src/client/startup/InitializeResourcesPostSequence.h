/// A step of the title: brings up the resource loader, copies the bundles that ship with the client to the downloaded
/// ones, once for each version, and then loads fonts and tables.
#pragma once

#include "engine/objects/Routine.h"

#include <memory>

namespace game {

class InitializeResourcesPostSequence : public engine::AsyncOperation {
public:
    static std::shared_ptr<InitializeResourcesPostSequence> Start();
    ~InitializeResourcesPostSequence() override { m_routine.Stop(); }

    bool keepWaiting() override { return m_wait; }

    /// "patch.txt" in the client's own folder of bundles names them. What is there already is left alone.
    static engine::Routine CopyFirstAssetBundles();

private:
    engine::Routine DoSequence();

    bool m_wait = false;
    engine::RoutineHandle m_routine;
};

} // namespace game
