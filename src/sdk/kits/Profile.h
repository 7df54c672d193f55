/// Tells the platform SDK which character is playing, and keeps short tags for the player and for characters.
#pragma once

#include "engine/classes/NullableList.h"
#include "sdk/core/Result.h"

#include <functional>

namespace game::ZanthorS {

/// Callbacks may be empty. They come a frame later or more, and never where there is no native side.
class Profile {
public:
    static constexpr const char* VERSION = "1.0.0.4000";

    using SetTagDelegate = std::function<void(const Result&)>;
    using RequestMyTagDelegate = std::function<void(const Result&, const engine::NullableList<std::string>& tagList)>;

    /// None clears it.
    static void SetCharacterID(const engine::NullableText& characterID);

    // The forms that take no character id are about the tags of the player id.
    static void SetTag(const engine::NullableText& tag, SetTagDelegate callback);
    static void SetTag(const engine::NullableText& tag, const engine::NullableText& characterID,
                       SetTagDelegate callback);
    static void RequestMyTag(RequestMyTagDelegate callback);
    static void RequestMyTag(const engine::NullableText& characterID, RequestMyTagDelegate callback);
};

} // namespace game::ZanthorS
