/// The limits, colours, paths and names that screens and battle share.
#pragma once

#include "core/util/GameConfig.h"
#include "engine/math/Color.h"

#include <cstdint>
#include <limits>

namespace game::CommonConst {

// Equal to 9,223,372,036,854,775,807, so adding 1 to an amount at the limit overflows. Compare
// with what is left, GOLD_MAX minus the amount, before adding.
inline constexpr std::int64_t GOLD_MAX = std::numeric_limits<std::int64_t>::max();
// This and the next two follow GOLD_MAX; a lower gold limit lowers them too.
inline constexpr std::int64_t CASH_MAX = GOLD_MAX;
inline constexpr std::int64_t CASH_PAY_MAX = GOLD_MAX;
inline constexpr std::int64_t TOTAL_CASH_MAX = GOLD_MAX;
// Above the default display maximum of 30,000, so an amount of 31,000 is within the limit and by
// default shows as 30,000 with a "+".
inline constexpr std::int32_t STAMINA_MAX = 32767;
inline constexpr std::int32_t PVP_BATTERY_MAX = 32767;
inline constexpr std::int32_t PVP_COIN_MAX = std::numeric_limits<std::int32_t>::max();
inline constexpr std::int32_t MedalRemainHPMax = 100;

// Both marks are the same number, so a bare -1 doesn't tell which kind of ID is missing.
inline constexpr std::int32_t InvalidTriggerEventID = -1;
inline constexpr std::int32_t InvalidStageID = -1;

inline constexpr float ABILITY_DEFAULT_TIME = -999.0f; ///< Stands for the time in the ability's own row.
// ABILITY_DEFAULT_TIME lies below this and passes a check against the upper limit, so test for it
// before treating a time as a duration.
inline constexpr float ABILITY_MAX_TIME = 999.0f;

inline constexpr engine::Color normalColor{1.0f, 1.0f, 1.0f, 1.0f};
inline constexpr engine::Color disabledColor{0.78f, 0.78f, 0.78f, 0.5f};

inline constexpr const char* PATH_OF_EXP_SPRITE = "Assets/Resources/UI/Dynamic/Item/Exp/Sprite/ITEM_USER_XP.png";
// The {0} has to be filled in before this is a path: 3 gives "img_number_3.png".
inline constexpr const char* FORMAT_OF_GENERALPAGE_NUMBER_SPRITE =
    "Assets/Resources/UI/OutGame/Dictionary/Sprite/img_number_{0}.png";
// Here the placeholder stands for the whole file name without its extension: "day" leads to
// "Sprite/day.png".
inline constexpr const char* FORMAT_OF_ATTENDANCE_SPRITE = "Assets/Resources/UI/OutGame/LoginReward/Sprite/{0}.png";
inline constexpr const char* FORMAT_OF_BANNER_SPRITE = "Assets/Resources/UI/OutGame/LobbyBanner/Sprite/{0}.png";
inline constexpr const char* FORMAT_OF_WEBTOON_COMMON_SPRITE =
    "Assets/Resources/UI/OutGame/WebToon/Common/Sprite/{0}.png";
inline constexpr const char* FORMAT_OF_LOBBY_NAVIGATION_SPRITE = "Assets/Resources/UI/OutGame/Lobby/Sprite/{0}.png";

// The dot is included, so a bare name takes it as it is. These are plain character pointers: ==
// between two of them compares addresses, so put one side into a std::string or std::string_view
// to compare text.
inline constexpr const char* EXTENSION_PNG = ".png";
inline constexpr const char* EXTENSION_TXT = ".txt";
inline constexpr const char* EXTENSION_XML = ".xml";
inline constexpr const char* EXTENSION_CSV = ".csv";
inline constexpr const char* EXTENSION_ASSET = ".asset";
inline constexpr const char* EXTENSION_BYTES = ".bytes";
inline constexpr const char* EXTENSION_WAV = ".wav";
inline constexpr const char* EXTENSION_OGG = ".ogg";
inline constexpr const char* EXTENSION_MAT = ".mat";
inline constexpr const char* EXTENSION_ANIM = ".anim";
inline constexpr const char* EXTENSION_MP4 = ".mp4";
inline constexpr const char* EXTENSION_PREFAB = ".prefab";

inline constexpr const char* ACTION_IMMUNE_SUCCESS = "Immune_Success";
inline constexpr const char* ACTION_BUFF_REFLECT_SUCCESS = "Buff_Reflect_Success";
inline constexpr const char* ACTION_BUFF_SHOCK_SUCCESS = "Buff_Shock_Success";
inline constexpr const char* ACTION_SHIELD_BREAK = "Shield_Break";
inline constexpr const char* ACTION_BARRIER_BREAK = "Barrier_Break";

inline constexpr const char* PLATFORM_ANDROID = "android";
inline constexpr const char* PLATFORM_IOS = "ios";
inline constexpr const char* PLATFORM_EDITOR = "editor";
inline constexpr const char* SERVICE_CODE_JP = "jp";
inline constexpr const char* SERVICE_CODE_GL = "gl";

// These follow the game's configuration at each use. An amount above its display maximum shows as that with a "+".

inline constexpr std::int64_t DefaultDisplayMax = 9'000'000'000'000'000'000;

// Passes no fallback of its own, unlike the display maximums below.
inline std::int32_t FRIENDSHIP_POINT_MAX() {
    return SundriesFunc::GetGameConfigInt("COMMU_FRND_POINT_MAX");
}
// The fallback lies below GOLD_MAX, so an amount of 9,100,000,000,000,000,000 is possible and then
// shows with a "+".
inline std::int64_t GOLD_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigLong("GOLD_DISPLAY_MAX", DefaultDisplayMax);
}
inline std::int64_t CASH_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigLong("CASH_DISPLAY_MAX", DefaultDisplayMax);
}
inline std::int32_t STAMINA_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigInt("STAMINA_DISPLAY_MAX", 30'000);
}
inline std::int64_t CASH_PAY_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigLong("CASH_PAY_DISPLAY_MAX", DefaultDisplayMax);
}
inline std::int64_t TOTAL_CASH_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigLong("TOTAL_CASH_DISPLAY_MAX", DefaultDisplayMax);
}
inline std::int32_t PVP_BATTERY_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigInt("PVP_BATTERY_DISPLAY_MAX", 30'000);
}
// The fallback stays under the 2,147,483,647 that the return type can hold.
inline std::int32_t PVP_COIN_DISPLAY_MAX() {
    return SundriesFunc::GetGameConfigInt("PVP_COIN_DISPLAY_MAX", 2'000'000'000);
}

} // namespace game::CommonConst
