/// The SDK's own view in which the player connects the account to a sign-in channel.
#pragma once

#include "sdk/kits/views/ViewConfigurations.h"

namespace game::ZanthorS {

class ChannelConnect {
public:
    static constexpr const char* VERSION = "1.0.0.4300.1";

    // The view's three locations, for `UIView::Show`.
    static std::int32_t DEFAULT();
    static std::int32_t GUEST();
    static std::int32_t LINK();

    /// Also says whether the screen may turn while one of the three is open.
    static void SetViewConfiguration(const ChannelConnectViewConfiguration& configuration);
};

} // namespace game::ZanthorS
