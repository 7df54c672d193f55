/// Lets the player read while asset bundles are being downloaded, then goes on to a scene or a view.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace game {

class PatchInWebToonUI {
public:
    /// The link that opens it. The next link is escaped in it, with "%" and two digits for each sign that means
    /// something in a link.
    static std::string GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                   std::span<const std::string> assetBundleGroups, bool askDownload);
};

} // namespace game
