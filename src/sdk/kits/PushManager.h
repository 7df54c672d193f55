/// The game's push policy: it keeps the player's consent in step with the SDK, and has the phone tell a player who is
/// away when the arena's tickets are full again.
#pragma once

#include "core/Singleton.h"
#include "engine/base/NullableText.h"
#include "engine/classes/EnumTable.h"

#include <functional>
#include <optional>
#include <vector>

namespace engine {
class JsonValue;
}

namespace game {

/// A member's name is also the key of its notification's text.
enum class LocalPushType : std::int32_t { PUSH_PVP_TICKET_FULL_ALERT = 1 };
ENGINE_ENUM(LocalPushType)

/// A notification that the phone is to show.
struct LocalPushData {
    ENGINE_RECORD(LocalPushData)

    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    /// The device's own date and time, as `tick` counts it.
    static std::int64_t Now();

    std::string ToString() const;

    LocalPushType type{};
    std::int64_t tick = 0;        ///< when it fires, in local time since the first day of the year 1
    std::int32_t localPushID = 0; ///< by which the SDK cancels it
};

class PushManager : public Singleton<PushManager> {
public:
    /// Hears whether the SDK took the change.
    using Answer = std::function<void(bool)>;

    static constexpr const char* LOCALPUSH_DATA_KEY = "LocalPushDataList";

    /// Whether the last question for the player's consent was answered with success.
    bool authenticated() const { return m_authenticated; }
    bool allowLocalPush() const;
    /// Lets local notifications through whatever the player's option says.
    bool debugMode = false;

    /// Takes the consent into the player's options, and cancels what an earlier run has scheduled.
    void Load();
    void Save();
    void Finalization() override;

    /// A failure switches both push options off, whatever `setGameOption` says.
    void RefreshPushState(bool setGameOption);
    /// Notices by night follow the game's own.
    void AllowNoticeAndGamePush(bool allowNoticePush, bool allowGamePush, Answer result);
    void AllowPush(bool allowNoticePush, bool allowGamePush, bool allowNightNoticePush, Answer callback);

    /// Works out when the notification is due, and tells whether it was scheduled.
    bool RegistLocalPush(LocalPushType type);
    /// Replaces the scheduled notification of the same type. `tick` counts as LocalPushData's.
    bool RegistLocalPush(LocalPushType pushType, std::int64_t tick, const std::string& message,
                         const engine::NullableText& soundName, const engine::JsonValue& extras);
    /// The store keeps the cancelled entries until the next `Save`.
    void ClearLocalPush();

private:
    friend Singleton;
    PushManager() = default;

    bool MayRegist() const;

    bool m_authenticated = false;
    int m_consentChoices = 0;                                // how often the player has chosen
    std::optional<std::vector<LocalPushData>> localPushList; // absent until `Load`
};

} // namespace game
