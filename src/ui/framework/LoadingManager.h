/// Tells the player that the client is busy, on behalf of many who name themselves.
#pragma once

#include "core/ComponentEx.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace game {

class LoadingManager : public ComponentEx {
    ENGINE_CLASS(LoadingManager, ComponentEx)

public:
    enum class Object : std::int32_t { None = 0, Indicator = 1, UIIndicator = 2, Screen = 3 };
    using Callback = std::function<void()>;

    /// True when this show made the indicator needed. Each show wants a hide of the same name.
    bool ShowLoadingIndicator(std::string_view name, const Callback& onViewDidAppear = nullptr);
    /// True when nobody needs the indicator any more.
    bool HideLoadingIndicator(std::string_view name, const Callback& onViewDidDisappear = nullptr);

private:
    std::map<std::string, int, std::less<>> m_counts;
};

} // namespace game
