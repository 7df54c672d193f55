/// The native side of the SDK's views: each is a Sheet, which reports OPENED and then CLOSED. The two that ask a
/// question report CLOSED for a yes and FAILED for a no.
#pragma once

#include "engine/classes/ClassTable.h"

namespace game::Desktop {

struct ViewsState {
    ENGINE_RECORD(ViewsState)
    static constexpr const char* Section = "views";
    /// Off, the views that come up by themselves report FAILED and don't show: the notices of the start, promotions,
    /// and the request for a rating.
    bool showsUnasked = true;
};

} // namespace game::Desktop
