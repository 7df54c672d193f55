/*
 * Finds out whether the game has a native side, and registers the handlers through which its
 * replies reach the kits.
 */
#include "sdk/core/Kit.h"

#include "engine/base/Log.h"
#include "engine/platform/SystemFacts.h"

namespace game::ZanthorS {

bool ClassLoader::ContainsKit(std::string_view className) {
    return NativeClass(NativeNames::Player).Call<bool>("containsKit", className);
}

bool ClassLoader::HasNativeSide() {
    return engine::SystemFacts::Current().platform == "android";
}

bool ClassLoader::HasNativeSideOrWarn() {
    if (HasNativeSide()) return true;
    // Goes to the engine's log directly, so it shows even while the SDK's log switch is off.
    engine::Log::Warning("[ClassLoader] Not supported platform");
    return false;
}

std::string VersionLine(std::string_view tag, std::string_view version, std::string_view nativeVersion) {
    return engine::Format("[{0}] Plugin Version : {1}({2})", tag, version, nativeVersion);
}

std::int32_t AddReplyHandler(std::string name, CallbackManager::OnResponse decode) {
    return CallbackManager::AddHandler(
        [name = std::move(name), decode = std::move(decode)](const CallbackMessage& reply) {
            // Logged before decoding, so that a reply whose decoding fails has still been written.
            Log::Debug(name + ": " + reply.ToLogText());
            decode(reply);
        });
}

} // namespace game::ZanthorS
