/// How the letters of a label are drawn, beyond their font: a saved data asset beside the fonts of a language.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include "engine/objects/Asset.h"

namespace engine {
class TextHolder;
}

namespace game {

class TextLook : public engine::DataAsset {
    ENGINE_CLASS(TextLook, engine::DataAsset)

public:
    void ApplyTo(engine::TextHolder& label) const;

private:
    // These have the meaning of the labels' fields with the same names.
    float m_outlineWidth = 0.0f;
    engine::Color m_outlineColor = engine::Color::Black();
    engine::Vector2 m_shadowOffset;
    engine::Color m_shadowColor;
};

} // namespace game
