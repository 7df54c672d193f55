/*
 * Lists the Language members for the enum's table in the order of their declaration, None first; a
 * new language belongs in both lists.
 */
#include "sdk/game/Language.h"

namespace game::ZanthorS {

ENUM_TABLE(Language, MEMBER(None), MEMBER(Korean), MEMBER(Japanese), MEMBER(English), MEMBER(Thai),
           MEMBER(SimplifiedChinese), MEMBER(TraditionalChinese), MEMBER(Turkish), MEMBER(Arabic), MEMBER(French),
           MEMBER(Italian), MEMBER(German), MEMBER(Spanish), MEMBER(Portuguese), MEMBER(Indonesian), MEMBER(Russian),
           MEMBER(Dutch), MEMBER(Vietnamese))

} // namespace game::ZanthorS
