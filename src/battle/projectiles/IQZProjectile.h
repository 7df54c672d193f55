/// What a projectile asks of the component that moves it.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class MBHitableObject;

/// The base of all movers; an action file can name no other class.
class IQZProjectile : public ComponentEx {
    ENGINE_CLASS(IQZProjectile, ComponentEx)

public:
    /// After a damage signal has hit: the action to play next, or empty to fly on. It may change the list.
    virtual std::string CheckNextAction(std::vector<engine::Ref<MBHitableObject>>& listHitResult) = 0;
    /// Whether hits push in the direction of travel.
    virtual bool useAttackDirectionByForward() const = 0;

protected:
    IQZProjectile() = default;
};

/// A mover that is stretched between two objects.
class ILineRopeComponenet {
public:
    engine::Ref<engine::GameObject> sourceTrans;
    engine::Ref<engine::GameObject> targetTrans;
    float projectileScale = 0.0f; ///< the owner's

protected:
    ~ILineRopeComponenet() = default;
};

} // namespace game
