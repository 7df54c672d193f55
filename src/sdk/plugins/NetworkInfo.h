/// The phone's network, read at once or reported to listeners.
#pragma once

#include "core/ComponentSingleton.h"
#include "sdk/plugins/DeviceWatch.h"

namespace game::Zanthor::Utilities {

enum class NetworkType : std::int32_t { Unknown, Mobile, Wifi };
// Made from a number in the same way, so a new state belongs at the end, where it doesn't shift
// the others.
enum class NetworkConnection : std::int32_t { Unknown, Disconnected, Connecting, Connected };

class NetworkInfo;

class NetworkInfoCallback {
public:
    virtual void OnGetNetworkType(NetworkInfo& networkInfo, NetworkType type) = 0;
    virtual void OnGetNetworkConnection(NetworkInfo& networkInfo, NetworkConnection connection) = 0;
    virtual void OnGetNetworkSignalStrength(NetworkInfo& networkInfo, double signalStrength) = 0;

protected:
    // Keeps listeners from being deleted through this interface, as the list of them owns nothing.
    ~NetworkInfoCallback() = default;
};

class NetworkInfo : public engine::Component,
                    public ComponentSingleton<NetworkInfo>,
                    public DeviceWatch<NetworkInfoCallback> {
    ENGINE_CLASS(NetworkInfo, engine::Component)

public:
    NetworkType Type() const { return m_plugin.Call<NetworkType>("getNetworkType"); }
    NetworkConnection Connection() const { return m_plugin.Call<NetworkConnection>("getNetworkConnection"); }
    /// From 0 to 1.
    double SignalStrength() const { return m_plugin.Call<double>("getNetworkSignalStrength"); }
    void GetTypeAsync() const { m_plugin.Call("getNetworkTypeAsync"); }
    // The text must match the plug-in's own method name, which the compiler can't check.
    void GetConnectionAsync() const { m_plugin.Call("getConnectionAsync"); }
    void GetSignalStrengthAsync() const { m_plugin.Call("getSignalStrengthAsync"); }

    // The plug-in's messages. A text that is no number counts as 0.

    void OnGetNetworkTypeAsText(const std::string& value);
    void OnGetNetworkConnectionAsText(const std::string& value);
    void OnGetNetworkSignalStrengthAsText(const std::string& value);

protected:
    // Makes the plug-in's object, which the calls above need, and names this object as the
    // receiver of its messages.
    void OnCreate() override { OpenPlugin("NetworkInfo", Name()); }
};

} // namespace game::Zanthor::Utilities
