/// Opens views by a short text: "/LobbyUI/ShopUI?tabIndex=2".
///
/// View names stand between slashes, in the order in which the back key leads back. With a slash in front they take the
/// place of what is on their stack. Behind the question mark stand parameters for all of them, joined by "&". There is
/// no escaping. A link with a key that stands twice opens nothing.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "ui/framework/Tween.h"
#include "ui/framework/views/ViewParameters.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

struct DeepLinkParts {
    std::vector<std::string> viewNames;
    ViewParameters parameters;
    bool isFirst = false; ///< The views take the place of what is on their stack.
};

class DeepLinkManager : public ComponentEx, public ComponentSingleton<DeepLinkManager> {
    ENGINE_CLASS(DeepLinkManager, ComponentEx)

public:
    /// Opens it over frames, behind a busy indicator.
    static void MoveWithDeepLinkAsync(std::string deepLink, Tween tween = Tween::No);
    /// Opens the link over frames, and ends when that is done.
    static engine::Routine MoveWithDeepLinkByCoroutine(std::string deepLink, Tween tween = Tween::No);
    /// Opens it at once.
    static void MoveWithDeepLink(std::string_view deepLink, Tween tween = Tween::No);

    /// None for a link that opens nothing.
    static std::optional<DeepLinkParts> Parse(std::string_view deepLink);
    /// None for a key that stands twice.
    static std::optional<ViewParameters> GetParameters(std::string_view text);

    /// The phone opened the client by a link. Triggers hear of it; the link itself isn't opened.
    void OnEventIntentDeeplink(const std::string& uri);
};

} // namespace game
