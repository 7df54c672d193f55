/// The phone's small services: storage, gallery, clipboard, vibration, other applications. Reached through
/// `Plugins::utility()`. The bodies of this base need no native side.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/objects/Routine.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace game {

enum class AppType : std::int32_t { Line = 0, Twitter = 1 };

/// Whether the back key closes a message box of the system, which counts as its cancel button.
enum class Cancelable { No, Yes };

class NativeUtilityBase {
public:
    using Callback = std::function<void()>;

    virtual ~NativeUtilityBase() = default;

    virtual std::string GetModelName() const;
    virtual std::string GetOsName() const;
    virtual bool EnabledRemoteNotification() const { return true; }
    /// IPv4; "0.0.0.0" outside of any network.
    virtual std::string GetIPAddress() const;
    virtual std::string GetSystemVersion() const { return {}; }

    /// A box that the system draws, with two buttons. One that is still open is cancelled first.
    virtual void MessageBox(const std::string& title, const std::string& msg, Cancelable cancelable,
                            const std::string& confirm, const std::string& cancel, Callback callbackConfirm,
                            Callback callbackCancel) {}

    /// In MiB, below the folder of persistent data; 0 when the system can't tell.
    virtual float GetAvailableStorageSize() const { return 0.0f; }
    /// Where the player's pictures go, with a slash at its end.
    virtual std::string GetMediaPath() const { return {}; }
    /// Shows a new file in the gallery. A failure reaches the caller.
    virtual void RefreshMediaFile(std::string_view path) {}
    /// Offers a file to other applications; false where there are none.
    virtual bool ShareMediaFile(std::string_view path, std::string_view subject) { return false; }

    virtual bool IsARSupported() const { return true; }
    /// The system's own sign of being busy.
    virtual void ShowActivityIndicator(bool active) {}
    virtual bool IsAppInstalled(AppType appType) const { return false; }
    /// The link that the game was opened with.
    virtual std::string GetDeeplinkURI(bool clearSavedURI) { return {}; }
    virtual std::string GetClipboardText() const = 0;
    /// A failure reaches the caller.
    virtual void SetClipboardText(std::string_view text) = 0;
    virtual void SendSceheme(std::string_view uri) {}
    /// A short buzz.
    virtual void CallVibrate() {}
    virtual std::int32_t ReportMemory() const { return 0; }
    /// Android has none.
    virtual engine::NullableText GetApplicationSupportDirectory() const { return std::nullopt; }

    /// Asks the player to rate the game, unless that has been done often enough, and calls back either way.
    virtual void ShowReview(const Callback& callback) = 0;
    /// Looks the advertising id up and leaves it, or else the default, in `platformADID`.
    virtual engine::Routine GetPlatformADID(std::string defaultValue) = 0;

    /// Hands the text to the messenger, where the player chooses who gets it.
    void OpenLineToInvite(std::string_view message) const;
    // The game's pages at the streaming service.
    void OpenMirrativToBroadcast() const;
    void OpenMirrativToWatch() const;

    std::string platformADID;

protected:
    static bool EnableReview();
    static void IncreaseReviewCount();
    static std::int32_t GetReviewCount();
};

} // namespace game
