/// Knows the address that each command goes to.
#pragma once

#include "core/Singleton.h"

namespace game {

class UriMapper : public Singleton<UriMapper> {
public:
    /// `url`, unless the command has an address of its own there.
    std::string GetUri(std::string url, std::string_view commandHeader) const;

private:
    friend Singleton;
    UriMapper() = default;
};

} // namespace game
