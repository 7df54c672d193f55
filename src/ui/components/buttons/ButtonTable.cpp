/*
 * Gives the button styles and their colour table the names of their enum members and fields, with
 * the enums listed before the records that use them.
 */
#include "ui/components/buttons/ButtonTable.h"

namespace game {

// Values count from 0 in the order of the header, so V04_Large is 3; a member inserted before it
// would shift it to 4.
ENUM_TABLE(ColorButtonStyle::ColorGroup, MEMBER(V03), MEMBER(V03_01), MEMBER(V04), MEMBER(V04_Large), MEMBER(V05),
           MEMBER(V06), MEMBER(V07))
ENUM_TABLE(ColorButtonStyle::ColorType, MEMBER(Red), MEMBER(Orange), MEMBER(Yellow), MEMBER(Green), MEMBER(SkyBlue),
           MEMBER(Blue), MEMBER(Purple))
CLASS_TABLE(ColorButtonStyle, FIELD(m_ColorGroup), FIELD(m_ColorType))
CLASS_TABLE(ButtonTable::ColorInfo, FIELD(m_ColorType), FIELD(m_Sprite), FIELD(m_FontMaterialName))
CLASS_TABLE(ButtonTable::ColorGroup, FIELD(m_ColorGroup), FIELD(m_ColorInfo))
CLASS_TABLE(ButtonTable, FIELD(m_EmptySprite), FIELD(m_Animator), FIELD(m_ColorGroups), FIELD(m_InteractableColor),
            FIELD(m_NotInteractableColor), FIELD(m_InteractableAlpha), FIELD(m_NotInteractableAlpha))

} // namespace game
