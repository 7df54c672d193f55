/// What BatteryInfo and NetworkInfo share: a plug-in that reports on the device, and those who listen to it.
#pragma once

#include "engine/objects/Component.h"
#include "sdk/native/Native.h"
#include "sdk/native/NativeNames.h"
#include "sdk/plugins/Listeners.h"

namespace game::Zanthor::Utilities {

/// Failures of the plug-in's calls reach the caller.
template <class Callback>
class DeviceWatch {
public:
    /// While it checks, the plug-in reports by itself.
    bool IsChecking() const { return m_plugin.Call<bool>("isChecking"); }
    /// Starts and stops are counted: only the first start and the last stop reach the plug-in, and answer true.
    bool StartCheck() {
        if (startCount++ > 0) return false;
        m_plugin.Call("startCheck");
        return true;
    }
    bool StopCheck() {
        if (--startCount > 0) return false;
        m_plugin.Call("stopCheck");
        return true;
    }
    void GetAllInfoAsync() const { m_plugin.Call("getAllInfoAsync"); }

    bool AddCallback(Callback& callback) { return callbacks.Add(callback); }
    bool RemoveCallback(Callback& callback) { return callbacks.Remove(callback); }

protected:
    void OpenPlugin(std::string_view plugin, const std::string& hostName) {
        m_plugin = NativeClass(NativeNames::Plugin(plugin)).Make();
        m_plugin.Call("initialize");
        m_plugin.Call("setCallback", hostName);
    }

    NativeObject m_plugin;
    Listeners<Callback> callbacks;

private:
    std::int32_t startCount = 0;
};

} // namespace game::Zanthor::Utilities
