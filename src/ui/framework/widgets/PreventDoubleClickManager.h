/// Swallows repeated taps: a key is taken once in a while of real time.
///
///     if (!PreventDoubleClickManager::MayClick(*this)) return;
#pragma once

#include "core/ComponentEx.h"

#include <unordered_map>

namespace game {

class PreventDoubleClickManager : public ComponentEx {
    ENGINE_CLASS(PreventDoubleClickManager, ComponentEx)

public:
    /// True for the first click on a thing, and again when the time has passed. True without a UI manager.
    static bool MayClick(const engine::Object& object, float seconds = 0.5f) {
        return MayClick(object.InstanceId(), seconds);
    }
    static bool MayClick(std::int32_t key, float seconds = 0.5f);

    /// False while the key is taken; the time goes on from the first.
    bool Add(std::int32_t hashCode, float waitTime);
    bool Remove(std::int32_t hashCode) { return m_hashCodes.erase(hashCode) > 0; }

private:
    std::unordered_map<std::int32_t, double> m_hashCodes; // until when each is taken
};

} // namespace game
