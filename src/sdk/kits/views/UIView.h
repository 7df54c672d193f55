/// Shows one of the SDK's own screens by its location, and reports its states.
#pragma once

#include <cstdint>
#include <functional>

namespace game::ZanthorS {

enum class UIViewState : std::int32_t { OPENED, CLOSED, FAILED, REWARDED };

class UIView {
public:
    using UIViewDelegate = std::function<void(UIViewState uiViewState)>;

    /// Locations come from the kits that own the screens. The callback runs for each state; without one, the screen's
    /// rotation isn't looked after either.
    static void Show(std::int32_t location, UIViewDelegate callback);
};

/// Gives the handler number for a view's states; 0 without a callback.
class UIViewCallback {
public:
    static std::int32_t SetUIViewCallback(UIView::UIViewDelegate callback);
    /// Also frees the orientation while the view is open, if its location rotates.
    static std::int32_t SetUIViewCallback(std::int32_t location, UIView::UIViewDelegate callback);
};

} // namespace game::ZanthorS
