/// The small words of actors: their flags, the choices that their operations take, and what one is made from.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "engine/objects/Ref.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

namespace game {

class QZActor;

template <class T>
concept SignalFlags = std::same_as<T, ActionState> || std::same_as<T, HitActionType> ||
                      std::same_as<T, ProjectileState> || std::same_as<T, ParentCondition>;

template <SignalFlags T>
constexpr T operator|(T a, T b) {
    return static_cast<T>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
template <SignalFlags T>
constexpr bool HasAny(T set, T wanted) {
    return (static_cast<std::int32_t>(set) & static_cast<std::int32_t>(wanted)) != 0;
}

template <SignalFlags T>
constexpr T AllOf(std::span<const T> flags) {
    T all = T::None;
    for (const T flag : flags)
        all = all | flag;
    return all;
}

/// What becomes of the hit that takes an actor's HP down to the ratio that is held.
enum class HoldingHPRecoveryType : std::int32_t {
    None,           ///< nothing is held
    Nothing,        ///< it lands in full
    SkipLastDamage, ///< it is taken back
    Holding,        ///< HP stays at the ratio
};
ENGINE_ENUM(HoldingHPRecoveryType)

/// An actor's seeded generators: skills, projectiles and target picks; abilities; reactions to hits.
enum class PseudoRandomType : std::int32_t { Skill, State, Hit };

/// Whether a turn is made, or an action started, inside the call.
enum class Immediate { No, Yes };

/// Who an actor is.
struct ActorBuild {
    std::int32_t charListTableID = 0;
    std::int32_t level = 1;
    std::int32_t curRank = 0; ///< the character's own rank counts where that is higher
    std::vector<std::int32_t> skillList = {};
    std::int32_t soulID = 0;
    std::int32_t itemID = 0;
    std::vector<std::int32_t> optionData = {};
};

/// What an actor is made for, and how.
struct ActorOptions {
    UsingType usingType = UsingType::None;
    std::int32_t defaultTeam = 0;
    float scaleFactor = 1.0f;
    bool allocateOnly = false; ///< only fills the pools and caches: no actor comes back
    bool cachingOnly = false;  ///< a script that is cached already gets one more clone, and the actor takes none
    bool usePool = true;       ///< the awaitable forms always do
    bool refreshLayer = true;  ///< without it, the awaitable forms leave the actor on the default layer
    bool dontDestroy = false;  ///< its assets are kept across scenes
    /// The only actions to read, beside "Stand"; none stands for all that the use needs.
    std::vector<std::string> listForcePieceElement = {};
    /// Sees the actor before it is initialised.
    std::function<void(QZActor&)> justBeforeByPostAction = {};
};

/// The circumstances of a death.
struct Death {
    bool immediate = false;     ///< the object is destroyed at once
    bool checkDieSkill = true;  ///< a die skill plays in place of the die action
    bool unconditional = false; ///< no condition skill may answer it
};

} // namespace game
