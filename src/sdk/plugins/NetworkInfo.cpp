/*
 * Turns the plug-in's text messages into typed values and passes each to the listeners, along with
 * this object.
 */
#include "sdk/plugins/NetworkInfo.h"

#include "engine/base/NumberParse.h"

namespace game::Zanthor::Utilities {

CLASS_TABLE(NetworkInfo, METHOD(OnGetNetworkTypeAsText), METHOD(OnGetNetworkConnectionAsText),
            METHOD(OnGetNetworkSignalStrengthAsText))

void NetworkInfo::OnGetNetworkTypeAsText(const std::string& value) {
    // "2" becomes Wifi, and an unreadable text becomes Unknown through the 0. The number's range
    // isn't checked, so listeners may get a value that has no name.
    callbacks.Tell(&NetworkInfoCallback::OnGetNetworkType, *this, NetworkType{engine::ParseInt32(value).value_or(0)});
}

void NetworkInfo::OnGetNetworkConnectionAsText(const std::string& value) {
    callbacks.Tell(&NetworkInfoCallback::OnGetNetworkConnection, *this,
                   NetworkConnection{engine::ParseInt32(value).value_or(0)});
}

void NetworkInfo::OnGetNetworkSignalStrengthAsText(const std::string& value) {
    callbacks.Tell(&NetworkInfoCallback::OnGetNetworkSignalStrength, *this, engine::ParseDouble(value).value_or(0));
}

} // namespace game::Zanthor::Utilities
