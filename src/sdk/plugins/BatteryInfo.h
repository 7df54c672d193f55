/// The phone's battery, read at once or reported to listeners.
#pragma once

#include "core/ComponentSingleton.h"
#include "sdk/plugins/DeviceWatch.h"

namespace game::Zanthor::Utilities {

// The order of the names matters, since each one's number is what crosses from the plug-in: 2 is
// Charging. Unknown is 0, the number that an unreadable text also counts as.
enum class BatteryStatus : std::int32_t { Unknown, Unplugged, Charging, Full };

class BatteryInfo;

class BatteryInfoCallback {
public:
    virtual void OnGetBatteryStatus(BatteryInfo& batteryInfo, BatteryStatus status) = 0;
    virtual void OnGetBatteryLevel(BatteryInfo& batteryInfo, float level) = 0;

protected:
    // Protected and not virtual, so nobody can delete a listener through this interface; the list
    // of listeners holds plain pointers and owns none of them.
    ~BatteryInfoCallback() = default;
};

class BatteryInfo : public engine::Component,
                    public ComponentSingleton<BatteryInfo>,
                    public DeviceWatch<BatteryInfoCallback> {
    ENGINE_CLASS(BatteryInfo, engine::Component)

public:
    BatteryStatus Status() const { return m_plugin.Call<BatteryStatus>("getBatteryStatus"); }
    /// From 0 to 1.
    float Level() const { return m_plugin.Call<float>("getBatteryLevel"); }
    void GetStatusAsync() const { m_plugin.Call("getBatteryStatusAsync"); }
    void GetLevelAsync() const { m_plugin.Call("getBatteryLevelAsync"); }

    // The plug-in's messages. A text that is no number counts as 0.

    void OnGetBatteryStatusAsText(const std::string& value);
    void OnGetBatteryLevelAsText(const std::string& value);

protected:
    // The plug-in's object exists only from here on, so the calls above need this step first.
    // Name() tells the plug-in which object gets its messages.
    void OnCreate() override { OpenPlugin("BatteryInfo", Name()); }
};

} // namespace game::Zanthor::Utilities
