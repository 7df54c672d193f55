/// The pages that explain a part of the game when the player first meets it.
#pragma once

#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "ui/framework/Action.h"

namespace game {

class TutorialManager {
public:
    enum class ShowSeen { No, Yes };

    static bool HasPages(TableEnum::TutorialScene scene, std::int32_t contentsID) {
        return GTableMng::Instance().ExistsItem<THTutorial>(
            [=](const THTutorial& page) { return page.tutorialScene == scene && page.contentsID == contentsID; });
    }

    /// `onClose` runs at once for a tutorial that is passed over.
    // TODO: open the pages, unless they have been seen or the trigger of a tutorial quest runs.
    static void ShowTutorialPopup(TableEnum::TutorialScene scene, std::int32_t contentsID, ShowSeen showSeenTutorial,
                                  const Action& onClose = {}) {
        onClose();
    }
};

} // namespace game
