#include "engine/fonts/EscapeMarkup.h"

namespace engine {

std::string EscapeMarkup(std::string_view text) {
    std::string escaped;
    for (const char byte : text) {
        escaped += byte;
        if (byte == '<') escaped += "\u200D"; // a joiner, which doesn't show: no tag begins with one
    }
    return escaped;
}

} // namespace engine
