#include "screens/social/OtherPlayers.h"

#include "core/text/StringExtension.h"
#include "engine/fonts/EscapeMarkup.h"

namespace game::OtherPlayers {

UserPartsData AvatarOf(std::string_view avatarInfo) {
    constexpr std::size_t NumbersOfAnAvatar = 8;
    const bool isWhole = StringExtension::SplitAsIntArray(avatarInfo, '.').size() == NumbersOfAnAvatar;
    return isWhole ? UserPartsData::FromText(avatarInfo) : UserPartsData();
}

std::string NameInSentence(std::string_view nick) {
    constexpr int MostLetters = 20;
    std::string name;
    int letters = 0;
    for (const char byte : nick) {
        const auto value = static_cast<unsigned char>(byte);
        const bool beginsLetter = (value & 0xC0) != 0x80;
        if (beginsLetter && ++letters > MostLetters) return engine::EscapeMarkup(name) + "…";
        name += value < ' ' ? ' ' : byte;
    }
    return engine::EscapeMarkup(name);
}

} // namespace game::OtherPlayers
