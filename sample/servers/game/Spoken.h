/// The words that the server puts into the player's language itself.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// English, Korean, Japanese and Chinese.
using Wording = std::array<const char*, 4>;

/// In English for a language that the sample hasn't.
inline game::Base64String SpokenIn(std::string_view language, const Wording& wording) {
    constexpr std::array<std::string_view, 4> Languages = {"en", "ko", "ja", "zh"};
    const auto known = std::ranges::find(Languages, language);
    return game::Base64String::FromText(
        wording[static_cast<std::size_t>(known == Languages.end() ? 0 : known - Languages.begin())]);
}

/// The wording in the player's language.
inline game::Base64String Spoken(Call& call, const Wording& wording) {
    return SpokenIn(call.account().language, wording);
}

} // namespace standin
