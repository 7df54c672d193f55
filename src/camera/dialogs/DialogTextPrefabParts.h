/// Where a view shows a text that is written letter by letter.
#pragma once

#include "camera/dialogs/DialogText.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class DialogTextPrefabParts : public PrefabPartsWithType<DialogText> {
    ENGINE_CLASS(DialogTextPrefabParts, PrefabPartsWithType<DialogText>)
};

} // namespace game
