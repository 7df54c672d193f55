/// The texts of the current language, by their ids.
#pragma once

#include "core/Singleton.h"
#include "engine/base/NumberFormat.h"

#include <string>
#include <string_view>

namespace game {

class StringMng : public Singleton<StringMng> {
public:
    /// The id itself when there is no such text.
    std::string GetString(std::string_view id) const { return std::string(id); }
    static std::string Get(std::string_view id) { return Instance().GetString(id); }
    /// The texts that ship with the client, there before anything is downloaded.
    std::string GetBuiltInString(std::string_view id) const { return std::string(id); }

    template <class... Arguments>
    std::string GetFormattedString(std::string_view id, const Arguments&... arguments) const {
        return engine::Format(GetString(id), arguments...);
    }

private:
    friend Singleton;
    StringMng() = default;
};

} // namespace game
