/// Which atlas holds the sprites of a folder, and where single pictures of it lie.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace game {

class SpriteAtlasTables {
public:
    /// The folder with the single pictures of `directory`, for the first of the variants that there is; none for a
    /// folder without any.
    std::optional<std::string> GetSingleSpriteDirectory(std::string_view directory,
                                                        std::span<const std::string> variants) const {
        return std::nullopt;
    }
};

} // namespace game
