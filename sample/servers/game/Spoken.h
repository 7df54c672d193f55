/// The words that the server puts into the player's language itself.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// English, Korean, Japanese and Chinese.
using Wording = std::array<const char*, 4>;

/// The wording in the player's language; in English for one that the sample hasn't.
inline game::Base64String Spoken(Call& call, const Wording& wording) {
    constexpr std::array<std::string_view, 4> Languages = {"en", "ko", "ja", "zh"};
    const auto language = std::ranges::find(Languages, call.account().language);
    return game::Base64String::FromText(
        wording[static_cast<std::size_t>(language == Languages.end() ? 0 : language - Languages.begin())]);
}

} // namespace standin
