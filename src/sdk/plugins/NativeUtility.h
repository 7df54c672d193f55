/// What the device tells about itself beyond the engine, and small services of its system.
#pragma once

#include "core/util/TextFunctions.h"
#include "engine/input/Input.h"
#include "engine/input/WorldTracking.h"
#include "engine/objects/Routine.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"

#include <functional>
#include <string>
#include <string_view>

namespace game {

enum class AppType : std::int32_t { Line = 0, Twitter = 1 };

class NativeUtilityBase {
public:
    virtual ~NativeUtilityBase() = default;

    virtual std::string GetModelName() const { return engine::SystemFacts::Current().deviceModel; }
    virtual std::string GetSystemVersion() const { return engine::SystemFacts::Current().systemVersion; }

    /// Where the player's pictures go, with a slash at its end.
    virtual std::string GetMediaPath() const { return engine::Folders::PersistentData() + "/Pictures/Tallyforge/"; }
    virtual void SetClipboardText(std::string_view text) { engine::Clipboard::SetText(text); }
    /// The link that the game was opened with; a desktop has none.
    virtual std::string GetDeeplinkURI(bool clearSavedURI) { return {}; }
    /// A desktop has none of a phone's applications.
    virtual bool IsAppInstalled(AppType appType) const { return false; }
    /// Hands the text to the messenger, where the player chooses who gets it.
    void OpenLineToInvite(std::string_view message) {
        engine::OpenWebAddress("line://msg/text/" + SundriesFunc::GetCustomEscapedText(message));
    }
    /// A short buzz; a desktop has nothing to shake.
    virtual void CallVibrate() {}
    /// Shows a new file in the phone's gallery; a desktop has none.
    virtual void RefreshMediaFile(std::string_view path) {}

    /// Offers a file to the phone's other applications; false where there are none, as on a desktop.
    virtual bool ShareMediaFile(std::string_view path, std::string_view message) { return false; }
    virtual bool IsARSupported() const { return engine::WorldTracking::Session() != nullptr; }
    /// Asks the player to rate the game in its store, and calls back afterwards.
    // TODO: open the SDK's view while the configuration allows it and "REVIEW_COUNT_MAX" isn't reached.
    virtual void ShowReview(const std::function<void()>& callback) { callback(); }

    /// Looks the advertising id up and leaves it in `platformADID`. A desktop has none.
    virtual engine::Routine GetPlatformADID(std::string defaultValue) {
        platformADID = std::move(defaultValue);
        co_return;
    }
    std::string platformADID;
};

} // namespace game
