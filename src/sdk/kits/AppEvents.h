/// Events that the SDK raises by itself. A callback hears each of them, for as long as the process lives.
#pragma once

#include "engine/base/NullableText.h"

#include <functional>

namespace game::ZanthorS {

class AppEvents {
public:
    /// An absolute address, or none.
    using DeepLinkDelegate = std::function<void(const engine::NullableText& uri)>;
    using RewardDelegate = std::function<void()>;

    /// The application was opened with a link.
    static void SetDeepLinkDelegate(DeepLinkDelegate callback);
    /// A reward waits at the server.
    static void SetRewardDelegate(RewardDelegate callback);
};

} // namespace game::ZanthorS
