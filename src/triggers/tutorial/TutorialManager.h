/// The pages that explain a part of the game when the player first meets it, and which of them each player has seen.
#pragma once

#include "core/util/Action.h"
#include "tables/TableEnum.h"

#include <optional>
#include <vector>

namespace game {

struct THTutorial;

/// A popup is the rows of one scene and one contents id. All its state is the player's stored list.
class TutorialManager {
public:
    using TutorialScene = TableEnum::TutorialScene;
    enum class ShowSeen { No, Yes };

    /// The keys of the first pages of the popups that the player has closed.
    static constexpr const char* SEEN_TUTORIAL_PREFS_KEY = "SEEN_TUTORIAL_LIST";

    /// True when the popup opens. None does while a tutorial quest leads the player; `onCloseView` then runs at once.
    static bool ShowTutorialPopup(TutorialScene tutorialScene, std::int32_t contentsID, ShowSeen showSeenTutorial,
                                  const Action& onCloseView = {});

    /// With 0 for the contents, whether any of the scene's was seen.
    static bool IsSeenTutorial(TutorialScene tutorialScene, std::int32_t contentsID);
    static void AddSeenTutorial(const THTutorial* firstStepData);
    static std::optional<std::vector<std::int32_t>> GetSeenTutorialList();
    static void SaveSeenTutorial(const std::vector<std::int32_t>& list);

    /// In the order of the table.
    static std::vector<const THTutorial*> FindTutorialDataList(TutorialScene tutorialScene, std::int32_t contentsID);
    static bool HasPages(TutorialScene tutorialScene, std::int32_t contentsID) {
        return !FindTutorialDataList(tutorialScene, contentsID).empty();
    }
};

} // namespace game
