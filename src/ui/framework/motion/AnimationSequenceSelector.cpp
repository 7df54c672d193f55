#include "ui/framework/motion/AnimationSequenceSelector.h"

namespace game {

ENUM_TABLE(AnimationSequence, MEMBER(First), MEMBER(Second), MEMBER(Third), MEMBER(Fourth), MEMBER(Fifth))
OBJECT_SELECTOR_TABLES(AnimationSequenceSelector, AnimationSequenceSelectorData)

} // namespace game
