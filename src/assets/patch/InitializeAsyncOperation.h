/// Brings up the patch catalogue and the groups of bundles at the start, tried again for as long as the player wants.
#pragma once

#include "core/config/WaitRetryAsyncOperation.h"

namespace game {

class InitializeAsyncOperation : public WaitRetryAsyncOperation {
public:
    static std::shared_ptr<InitializeAsyncOperation> Start();

    InitializeAsyncOperation();

protected:
    engine::Routine DoSomething() override;
};

} // namespace game
