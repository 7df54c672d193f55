/// Shows one of up to five animations that follow each other.
#pragma once

#include "engine/classes/EnumTable.h"
#include "ui/components/misc/SelectObjectByEnumValue.h"

namespace game {

enum class AnimationSequence : std::int32_t { First, Second, Third, Fourth, Fifth };
ENGINE_ENUM(AnimationSequence)

OBJECT_SELECTOR(AnimationSequenceSelector, AnimationSequenceSelectorData, AnimationSequence)

} // namespace game
