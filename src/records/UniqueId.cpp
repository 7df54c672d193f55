#include "records/UniqueId.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"
#include "state/UserInfoTF.h"

namespace game::unique {

id id::Create(std::int64_t osn) {
    return {UserInfoTF::usn, osn};
}

std::vector<id> id::Create(const std::vector<std::int64_t>& osns) {
    std::vector<id> ids;
    for (const std::int64_t osn : osns)
        ids.push_back(Create(osn));
    return ids;
}

std::optional<id> id::TryParse(std::string_view text) {
    const std::vector<std::string_view> pieces = StringExtension::Split(text, ' ');
    if (pieces.size() < 2) return std::nullopt;
    const std::optional<std::int64_t> usn = engine::ParseInt64(pieces[0]);
    const std::optional<std::int64_t> osn = engine::ParseInt64(pieces[1]);
    if (!usn || !osn) return std::nullopt;
    return id(*usn, *osn);
}

} // namespace game::unique
