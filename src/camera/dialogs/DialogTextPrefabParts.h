/// Where a view shows a text that is written letter by letter.
#pragma once

#include "camera/dialogs/DialogText.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class DialogTextPrefabParts : public PrefabPartsWithType<DialogText> {
    ENGINE_CLASS(DialogTextPrefabParts, PrefabPartsWithType<DialogText>)

public:
    void ClearMessageText() { PartsComponent()->ClearMessageText(); }
    engine::Routine SetMessageTextSequential(std::string localizedMessage) {
        return PartsComponent()->SetMessageTextSequential(std::move(localizedMessage));
    }
    void ResetScrollPosition() { PartsComponent()->ResetScrollPosition(); }
};

} // namespace game
