#include "sdk/kits/AppEvents.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

namespace {

/// A scheme, a colon and something after it.
bool IsAbsoluteAddress(std::string_view text) {
    constexpr std::string_view Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    const size_t colon = text.find_first_not_of(std::string(Letters) + "0123456789+-.");
    return text.find_first_of(Letters) == 0 && colon < text.size() - 1 && text[colon] == ':';
}

NativeText ReadDeepLink(const CallbackMessage& reply) {
    const NativeText uri = reply.GetString("uri");
    if (engine::IsNoneOrEmpty(uri)) return std::nullopt;
    if (!IsAbsoluteAddress(*uri)) throw engine::Error("\"uri\" in a reply of the SDK is no absolute address");
    return uri;
}

struct IAppEvents : KitImplementation {
    virtual void SetDeepLinkDelegate(AppEvents::DeepLinkDelegate callback) {}
    virtual void SetRewardDelegate(AppEvents::RewardDelegate callback) {}
};

struct AppEventsPlatform final : IAppEvents {};

struct AppEventsAndroid final : AndroidKit<IAppEvents> {
    AppEventsAndroid() : AndroidKit("AppEvents") {}

    void SetDeepLinkDelegate(AppEvents::DeepLinkDelegate callback) override {
        Call("ztg_appEvents_setDeepLinkDelegate",
             AddEventHandler("[AppEventsCallback] DeepLinkCallback", callback, &ReadDeepLink));
    }
    void SetRewardDelegate(AppEvents::RewardDelegate callback) override {
        Call("ztg_appEvents_setRewardDelegate", AddEventHandler("[AppEventsCallback] RewardCallback", callback));
    }
};

constinit Kit<IAppEvents, AppEventsAndroid, AppEventsPlatform> appEventsKit("AppEvents");

} // namespace

void AppEvents::SetDeepLinkDelegate(DeepLinkDelegate callback) {
    appEventsKit.Logged("SetDeepLinkDelegate").SetDeepLinkDelegate(std::move(callback));
}

void AppEvents::SetRewardDelegate(RewardDelegate callback) {
    appEventsKit.Logged("SetRewardDelegate").SetRewardDelegate(std::move(callback));
}

} // namespace game::ZanthorS
