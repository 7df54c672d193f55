#include "sdk/plugins/BatteryInfo.h"

#include "engine/base/NumberParse.h"

namespace game::Zanthor::Utilities {

CLASS_TABLE_NAMED("Utilities.BatteryInfo", BatteryInfo, METHOD(OnGetBatteryStatusAsText),
                  METHOD(OnGetBatteryLevelAsText))

void BatteryInfo::OnGetBatteryStatusAsText(const std::string& value) {
    callbacks.Tell(&BatteryInfoCallback::OnGetBatteryStatus, *this,
                   BatteryStatus{engine::ParseInt32(value).value_or(0)});
}

void BatteryInfo::OnGetBatteryLevelAsText(const std::string& value) {
    callbacks.Tell(&BatteryInfoCallback::OnGetBatteryLevel, *this, engine::ParseFloat(value).value_or(0));
}

} // namespace game::Zanthor::Utilities
