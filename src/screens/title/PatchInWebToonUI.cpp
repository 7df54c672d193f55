#include "screens/title/PatchInWebToonUI.h"

namespace game {

namespace {

std::string EscapeLink(std::string_view link) {
    std::string escaped;
    for (const char sign : link) {
        switch (sign) {
        case '%':
            escaped += "%25";
            break;
        case '&':
            escaped += "%26";
            break;
        case '=':
            escaped += "%3D";
            break;
        case '?':
            escaped += "%3F";
            break;
        default:
            escaped += sign;
        }
    }
    return escaped;
}

} // namespace

std::string PatchInWebToonUI::GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                          std::span<const std::string> assetBundleGroups, bool askDownload) {
    std::string groups;
    for (const std::string& group : assetBundleGroups)
        groups += (groups.empty() ? "" : ",") + group;
    return "/PatchInWebToonUI?nextScene=" + std::string(nextScene) + "&nextDeepLink=" + EscapeLink(nextDeepLink) +
           "&assetBundleGroups=" + groups + "&askDownload=" + (askDownload ? "True" : "False");
}

} // namespace game
