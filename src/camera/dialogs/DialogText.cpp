#include "camera/dialogs/DialogTextPrefabParts.h"

#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(DialogText)
CLASS_TABLE(DialogTextPrefabParts)

engine::Routine DialogText::SetMessageTextSequential(std::string localizedMessage) {
    const auto label = Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive);
    // TODO: write the text letter by letter.
    if (label) label->SetText(std::move(localizedMessage));
    co_return;
}

} // namespace game
