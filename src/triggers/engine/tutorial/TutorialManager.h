/// The pages that explain a part of the game when the player first meets it.
#pragma once

#include "core/prefs/UserPlayerPrefs.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "ui/framework/Action.h"

#include <algorithm>

namespace game {

class TutorialManager {
public:
    enum class ShowSeen { No, Yes };

    /// In the order of the table.
    static std::vector<const THTutorial*> FindTutorialDataList(TableEnum::TutorialScene scene,
                                                               std::int32_t contentsID) {
        return GTableMng::Instance().FindItems<THTutorial>(
            [=](const THTutorial& page) { return page.tutorialScene == scene && page.contentsID == contentsID; });
    }
    static bool HasPages(TableEnum::TutorialScene scene, std::int32_t contentsID) {
        return !FindTutorialDataList(scene, contentsID).empty();
    }

    /// The keys of the first pages of those that the player has closed.
    static constexpr const char* SEEN_TUTORIAL_PREFS_KEY = "SEEN_TUTORIAL_LIST";

    /// With 0 for the contents, whether any of the scene's was seen.
    static bool IsSeenTutorial(TableEnum::TutorialScene scene, std::int32_t contentsID) {
        const auto seen = UserPlayerPrefs::GetList<std::int32_t>(SEEN_TUTORIAL_PREFS_KEY);
        return seen && std::ranges::any_of(*seen, [=](std::int32_t key) {
                   const THTutorial* page = GTableMng::Instance().Key2Item<THTutorial>(key);
                   return page && page->tutorialScene == scene && (contentsID == 0 || page->contentsID == contentsID);
               });
    }

    /// `onClose` runs at once for a tutorial that is passed over.
    // TODO: open the pages, unless they have been seen or the trigger of a tutorial quest runs.
    static void ShowTutorialPopup(TableEnum::TutorialScene scene, std::int32_t contentsID, ShowSeen showSeenTutorial,
                                  const Action& onClose = {}) {
        onClose();
    }
};

} // namespace game
