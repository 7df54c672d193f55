#include "state/UniqueId.h"

#include "core/util/StringExtension.h"
#include "engine/base/NumberParse.h"

namespace game::unique {

std::optional<id> id::TryParse(std::string_view text) {
    const std::vector<std::string_view> pieces = StringExtension::Split(text, ' ');
    if (pieces.size() < 2) return std::nullopt;
    const std::optional<std::int64_t> usn = engine::ParseInt64(pieces[0]);
    const std::optional<std::int64_t> osn = engine::ParseInt64(pieces[1]);
    if (!usn || !osn) return std::nullopt;
    return *osn == 0 ? id{} : id{*usn, *osn};
}

} // namespace game::unique
