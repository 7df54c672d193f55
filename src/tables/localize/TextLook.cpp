/*
 * Hands a saved outline and shadow to a label, both unconditionally, so an outline width of 0 is
 * passed on too.
 */
#include "tables/localize/TextLook.h"

#include "engine/canvas/TextHolder.h"

namespace game {

CLASS_TABLE(TextLook, FIELD(m_outlineWidth), FIELD(m_outlineColor), FIELD(m_shadowOffset), FIELD(m_shadowColor))

void TextLook::ApplyTo(engine::TextHolder& label) const {
    label.SetOutline(m_outlineWidth, m_outlineColor);
    label.SetShadow(m_shadowOffset, m_shadowColor);
}

} // namespace game
