/// What the SDK adds to every log by itself.
#pragma once

#include "engine/base/NullableText.h"

#include <functional>

namespace game::ZanthorS {

class CommonLog {
public:
    using UpdateEventDelegate = std::function<void()>;
    using ElementsDelegate = std::function<void(const engine::NullableText& elements)>;

    static constexpr const char* VERSION = "1.2.0.4102.1";

    /// The callback hears of every change of the elements.
    static void SetCommonLogUpdateEventDelegate(UpdateEventDelegate callback);
    static void GetElements(ElementsDelegate callback);
};

} // namespace game::ZanthorS
