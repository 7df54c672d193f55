#include "net/http/UriMapper.h"

#include "core/config/Config.h"
#include "core/text/StringExtension.h"

#include <algorithm>

namespace game {

namespace {

struct UriInfo {
    std::string_view command;
    bool useHttps;
    std::string_view uri; ///< follows the server's address
};

// The reply to PreLogin carries the session's key.
constexpr UriInfo Uris[] = {{"PreLogin", true, ""}};

} // namespace

std::string UriMapper::GetUri(std::string url, std::string_view commandHeader) const {
    const UriInfo* info = std::ranges::find(Uris, commandHeader, &UriInfo::command);
    if (info == std::end(Uris)) return url;
    if (info->useHttps && (!info->uri.empty() || Config::Instance().useSecurityHttp()))
        StringExtension::ReplaceAll(url, "http://", "https://");
    return url.append(info->uri);
}

} // namespace game
