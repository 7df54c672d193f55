#include "ui/framework/motion/AnimationSequenceSelector.h"

namespace game {

ENUM_TABLE(AnimationSequence, MEMBER(First), MEMBER(Second), MEMBER(Third), MEMBER(Fourth), MEMBER(Fifth))
CLASS_TABLE(AnimationSequenceSelectorData, FIELD(enumValue), FIELD(mappedObjects))
CLASS_TABLE(AnimationSequenceSelector, FIELD(dataList))

} // namespace game
