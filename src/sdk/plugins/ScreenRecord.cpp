#include "sdk/plugins/ScreenRecord.h"

#include "core/config/Config.h"
#include "core/log/DeviceException.h"

namespace game {

ENUM_TABLE(RecordState, MEMBER(Enable), MEMBER(NotSuported), MEMBER(Recording), MEMBER(ContentsOff))

bool ScreenRecordBase::EnableStartRecording() const {
    return IsRecordingAvailableOS() && IsSupportedDevice() && CheckContentsOnOff();
}

bool ScreenRecordBase::IsSupportedDevice() const {
    return !DeviceException::IsRecordingUnsupportDevice();
}

bool ScreenRecordBase::CheckContentsOnOff() const {
    return Config::Instance().useReplayKit();
}

RecordState ScreenRecordBase::GetRecordState() const {
    if (!CheckContentsOnOff()) return RecordState::ContentsOff;
    if (!EnableStartRecording()) return RecordState::NotSuported;
    return IsRecording() ? RecordState::Recording : RecordState::Enable;
}

} // namespace game
