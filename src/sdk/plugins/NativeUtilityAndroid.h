/// The phone's small services, by calls on the common plug-in. A call that fails there gives an empty answer, unless
/// the base says that the failure reaches the caller.
#pragma once

#include "sdk/native/Native.h"
#include "sdk/plugins/NativeUtility.h"

namespace game {

class NativeUtilityAndroid : public NativeUtilityBase {
public:
    NativeUtilityAndroid();

    std::string GetSystemVersion() const override;
    void MessageBox(const std::string& title, const std::string& msg, Cancelable cancelable, const std::string& confirm,
                    const std::string& cancel, Callback callbackConfirm, Callback callbackCancel) override;
    float GetAvailableStorageSize() const override;
    std::string GetMediaPath() const override;
    void RefreshMediaFile(std::string_view path) override;
    bool ShareMediaFile(std::string_view path, std::string_view subject) override;
    /// No phone of this platform has it; only the pretend device does.
    bool IsARSupported() const override;
    void ShowActivityIndicator(bool active) override;
    bool IsAppInstalled(AppType appType) const override;
    std::string GetDeeplinkURI(bool clearSavedURI) override;
    std::string GetClipboardText() const override;
    void SetClipboardText(std::string_view text) override;
    void CallVibrate() override;
    void ShowReview(const Callback& callback) override;
    engine::Routine GetPlatformADID(std::string defaultValue) override;

    // Free bytes.

    std::int64_t GetAvailableInternalStorageSize() const;
    std::int64_t GetAvailableExternalStorageSize() const;
    std::int64_t CalculateAvailableStorageSize(std::string_view path) const;

private:
    NativeObject currentActivity;
    NativeClass m_plugin;
};

} // namespace game
