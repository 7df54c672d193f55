/// Whether the screen can be recorded, and the switch for it. Reached through `Plugins::screenRecord()`.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game {

enum class RecordState : std::int32_t {
    Enable,      ///< A recording can start.
    NotSuported, ///< This system or device can't record.
    Recording,
    ContentsOff, ///< The configuration has switched it off.
};
ENGINE_ENUM(RecordState)

/// What becomes of a recording that is stopped.
enum class Recorded { Kept, Discarded };

class ScreenRecordBase {
public:
    virtual ~ScreenRecordBase() = default;

    virtual bool IsRecordingAvailableOS() const = 0;
    virtual bool IsRecordingAvailable() const { return false; }
    virtual bool IsRecording() const { return false; }
    virtual void StartRecording() {}
    virtual void StopRecording(Recorded recorded) {}
    virtual bool EnableStartRecording() const;
    virtual bool EnableStopRecording() const { return IsRecording(); }

    bool IsSupportedDevice() const;
    virtual bool CheckContentsOnOff() const;
    RecordState GetRecordState() const;
};

class ScreenRecordAndroid : public ScreenRecordBase {
public:
    bool IsRecordingAvailableOS() const override { return false; }
};

} // namespace game
