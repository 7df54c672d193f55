/// The phone's small services, by calls on the common plug-in.
#pragma once

#include "engine/input/Input.h"
#include "engine/input/WorldTracking.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

// TODO: these bodies wait for the native layer.
class NativeUtilityAndroid : public NativeUtilityBase {
public:
    std::string GetSystemVersion() const override { return engine::SystemFacts::Current().systemVersion; }
    float GetAvailableStorageSize() const override {
        return static_cast<float>(engine::FreeDiskSpace(engine::Folders::PersistentData()).value_or(0)) / 1048576;
    }
    std::string GetMediaPath() const override { return engine::Folders::PersistentData() + "/Pictures/Tallyforge/"; }
    bool IsARSupported() const override { return engine::WorldTracking::Session() != nullptr; }
    std::string GetClipboardText() const override { return engine::Clipboard::Text(); }
    void SetClipboardText(std::string_view text) override { engine::Clipboard::SetText(text); }
    void ShowReview(const Callback& callback) override { callback(); }
    engine::Routine GetPlatformADID(std::string defaultValue) override {
        platformADID = std::move(defaultValue);
        co_return;
    }
};

} // namespace game
