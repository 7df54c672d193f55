/// Something that an actor throws or shoots. It plays an action file of its own, and a script moves it.
#pragma once

#include "core/ComponentEx.h"

namespace game {

/// The base of the scripts that move projectiles; an action file can name no other class.
class IQZProjectile : public ComponentEx {
    ENGINE_CLASS(IQZProjectile, ComponentEx)

protected:
    // TODO: the kinds of flight.
    IQZProjectile() = default;
};

class QZProjectile : public ComponentEx {
    ENGINE_CLASS(QZProjectile, ComponentEx)

public:
    // TODO: make a projectile from its signal's pool, give its script ProjectileSignal::ApplyScriptValues, and hit.
    engine::Ref<IQZProjectile> scriptBase;
};

} // namespace game
