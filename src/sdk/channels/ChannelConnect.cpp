/*
 * Hands out the numeric locations of three native views and passes their configuration on. The kit
 * looks a location up by name, and on Android the names lead to native getters. The same three
 * locations are also given a rotation setting, first when the Android kit is constructed and again
 * with each configuration.
 */
#include "sdk/channels/ChannelConnect.h"

#include "sdk/kits/views/UIViewRotation.h"
#include "sdk/kits/views/ViewKit.h"

namespace game::ZanthorS {

namespace {

void SetRotationOfLocations(const IViewKit& kit, bool rotate) {
    // These names are also the keys of the table in ChannelConnectAndroid and the arguments of the
    // three getters, so a change must be made in all of them.
    for (const char* name : {"DEFAULT", "GUEST", "LINK"})
        UIViewRotation::Instance().SetRotation(kit.Location(name), rotate);
}

struct ChannelConnectAndroid final : ViewKitAndroid<> {
    ChannelConnectAndroid()
        : ViewKitAndroid("ChannelConnect",
                         {{"DEFAULT", "ztg_channel_connect_get_default_popup"},
                          {"GUEST", "ztg_channel_connect_get_guest_popup"},
                          {"LINK", "ztg_channel_connect_get_link_popup"}},
                         "ztg_channel_connect_setViewConfiguration") {
        // Until SetViewConfiguration is called, the rotation of a default-made configuration
        // applies.
        SetRotationOfLocations(*this, ChannelConnectViewConfiguration().UseRotation());
    }
};

// Adds nothing, so the defaults of IViewKit answer where this implementation is chosen.
struct ChannelConnectPlatform final : IViewKit {};

constinit Kit<IViewKit, ChannelConnectAndroid, ChannelConnectPlatform> channelConnectKit("ChannelConnect",
                                                                                         ChannelConnect::VERSION);

} // namespace

std::int32_t ChannelConnect::DEFAULT() {
    return channelConnectKit->Location("DEFAULT");
}

std::int32_t ChannelConnect::GUEST() {
    return channelConnectKit->Location("GUEST");
}

std::int32_t ChannelConnect::LINK() {
    return channelConnectKit->Location("LINK");
}

void ChannelConnect::SetViewConfiguration(const ChannelConnectViewConfiguration& configuration) {
    Log::Debug("[ChannelConnect] SetViewConfiguration");
    if (configuration.UseRotation()) Log::Debug("ChannelConnect SetAutoRotation");
    SetRotationOfLocations(channelConnectKit.Get(), configuration.UseRotation());
    channelConnectKit->SetViewConfiguration(configuration.ToJsonString());
}

} // namespace game::ZanthorS
