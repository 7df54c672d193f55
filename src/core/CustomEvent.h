/// What happens in the client that other parts of it may want to hear of.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace game {

class CustomEvent {
public:
    enum class Type : int32_t {
        DayChanged,
        RefreshGoods,
        SwitchLobbyFrame, ///< "isVisit": bool, true when a friend's lobby is entered
        RefreshShop,
        RefreshNewMark,
        ChangeFriendLobby, ///< "isCapture": bool
        OnLobbyViewWillAppear,
        ConnectToChannelAndSelectOption,
        RefreshChannelDisconnected,
        RefreshHushelGuide,
        RefreshPeriodAccountEffect,
        BuyGoods,
        FirstLobbyEnter,
        RefreshFriendMatchInfo, ///< "targetUserNo": int64_t
    };

    using Value = std::variant<bool, int64_t>;
    using Arguments = std::vector<std::pair<std::string, Value>>;

    explicit CustomEvent(Arguments arguments = {}) : m_arguments(std::move(arguments)) {}

    /// The first argument of that name; none when there is none, or it is no T.
    template <class T>
    std::optional<T> GetArgumentValue(std::string_view key) const {
        for (const auto& [name, value] : m_arguments) {
            if (name != key) continue;
            const T* argument = std::get_if<T>(&value);
            return argument ? std::optional<T>(*argument) : std::nullopt;
        }
        return std::nullopt;
    }

private:
    Arguments m_arguments;
};

using CustomEventType = CustomEvent::Type;
ENGINE_ENUM(CustomEventType)

} // namespace game
