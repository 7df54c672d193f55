/// What the device tells about itself beyond the engine, and small services of its system.
#pragma once

#include "engine/platform/SystemFacts.h"

#include <string>

namespace game {

class NativeUtilityBase {
public:
    virtual ~NativeUtilityBase() = default;

    virtual std::string GetModelName() const { return engine::SystemFacts::Current().deviceModel; }
    virtual std::string GetSystemVersion() const { return engine::SystemFacts::Current().systemVersion; }
};

} // namespace game
