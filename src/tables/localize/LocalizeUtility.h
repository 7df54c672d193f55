/// Which characters may be typed into input fields.
#pragma once

#include <string_view>

namespace game::LocalizeUtility {

bool IsValidChat(char32_t character);
bool IsValidNickname(char32_t character);
/// Whether nothing of the text can be seen, however long it is.
bool IsBlank(std::string_view text);

// The rules of the Japanese service, where a list allows more (StringMng), and those of all others, which let every
// character into chats.

bool IsValidChat_JP(char32_t character);
bool IsValidNickname_JP(char32_t character);
bool IsValidNickname_GL(char32_t character);

} // namespace game::LocalizeUtility
