// A desktop protects nothing that the game asks for. The pretend device may have an owner who refuses it all.

#include "engine/input/PretendDevice.h"
#include "sdk/desktop/StandIns.h"
#include "sdk/plugins/Permission.h"

#include <set>

namespace game::Desktop {

namespace {

// Answers permission calls from the pretend device's mode: in the refusing mode everything is
// declined, otherwise everything is granted. The mode is read anew at each call, so a change shows
// at once. What an instance remembers is the permissions it has refused, which decides whether a
// rationale should be shown.
struct PermissionPlugin : NativeInstance {
    explicit PermissionPlugin(std::string host) : host(std::move(host)) {}

    std::string host;
    std::set<std::string> refused;
};

bool OwnerRefuses() {
    return engine::PretendDevice::GetMode() == engine::PretendDevice::Mode::Refusing;
}

void AnswerPermissionRequest(PermissionPlugin& plugin, const std::string& text) {
    const auto request = RequestPermissions::FromJsonString(text);
    OnGetResult answer;
    answer.key = request.key;
    // One result covers the whole request, as the owner refuses everything or nothing.
    answer.result = static_cast<std::int32_t>(OwnerRefuses() ? OnGetResult::Result::DECLINE : OnGetResult::Result::GET);
    // Set before the loop, so a request that names no permissions is answered with an empty list.
    answer.permissionInfo = engine::NullableList<PermissionInfo>::Empty();
    for (const std::string& permission : request.permissions) {
        answer.permissionInfo.push_back({permission, !OwnerRefuses()});
        // Nothing is taken out again, so a rationale is still advised after the owner has stopped
        // refusing.
        if (OwnerRefuses()) plugin.refused.insert(permission);
    }
    PostEngineMessage(plugin.host, "OnGetResult", answer.ToJsonString());
}

} // namespace

void AddPermissionPlugin(NativeRegistry& natives) {
    natives.Class(NativeNames::Plugin("Permission"))
        .Constructor([](const std::string& host) { return std::make_shared<PermissionPlugin>(host); })
        .Method("needsToAskPermission", [](PermissionPlugin&) { return OwnerRefuses(); })
        .Method("isPermissionGranted", [](PermissionPlugin&, const std::string& permission) { return !OwnerRefuses(); })
        .Method(
            "shouldShowRequestPermissionRationale",
            [](PermissionPlugin& plugin, const std::string& permission) { return plugin.refused.contains(permission); })
        .Method("requestPermissions", &AnswerPermissionRequest);
}

} // namespace game::Desktop
