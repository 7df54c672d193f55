/// Knows the address that each command goes to.
#pragma once

#include "core/Singleton.h"

namespace game {

class UriMapper : public Singleton<UriMapper> {
    friend Singleton;
    UriMapper() = default;
};

} // namespace game
