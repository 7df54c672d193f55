/// Lets an actor's body flash when it is hit.
#pragma once

#include "core/ComponentEx.h"
#include "engine/math/Color.h"

namespace game {

// TODO: the flash, and putting the colour on the actor's materials.
class MAHitMaterial : public ComponentEx {
    ENGINE_CLASS(MAHitMaterial, ComponentEx)

public:
    /// A tint that lies on the body at all times.
    const engine::Color& baseModifyColor() const { return m_baseModifyColor; }
    void SetBaseModifyColor(const engine::Color& color) { m_baseModifyColor = color; }

private:
    engine::Color m_baseModifyColor = engine::Color::White();
};

} // namespace game
