/*
 * Decides whether a tutorial popup opens, and keeps the keys of seen pages in the player's stored
 * preferences. A request passes the quest check and then the seen check before the popup's routine
 * starts. Seen keys are looked up in the table at each question, so a key without a row counts for
 * nothing.
 */
#include "triggers/tutorial/TutorialManager.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "triggers/tutorial/OutGameTutorialUI.h"

#include <algorithm>

namespace game {

bool TutorialManager::ShowTutorialPopup(TutorialScene tutorialScene, std::int32_t contentsID, ShowSeen showSeenTutorial,
                                        const Action& onCloseView) {
    // ShowSeen::Yes skips only the second check; a playing tutorial quest blocks the popup either
    // way.
    if (QuestTF::HasPlayingTutorialQuestTrigger(0) ||
        (showSeenTutorial == ShowSeen::No && IsSeenTutorial(tutorialScene, contentsID))) {
        onCloseView();
        return false;
    }
    engine::AsyncStepExecutor::Start(OutGameTutorialUI::Open(tutorialScene, contentsID, onCloseView));
    return true;
}

bool TutorialManager::IsSeenTutorial(TutorialScene tutorialScene, std::int32_t contentsID) {
    const auto seen = GetSeenTutorialList();
    // If the stored keys lead to contents 1 and 2 of a scene, asking for 2 or 0 gives true, and
    // asking for 3 gives false.
    return seen && std::ranges::any_of(*seen, [=](std::int32_t key) {
               const THTutorial* page = GTableMng::Instance().Key2Item<THTutorial>(key);
               return page && page->tutorialScene == tutorialScene &&
                      (contentsID == 0 || page->contentsID == contentsID);
           });
}

void TutorialManager::AddSeenTutorial(const THTutorial* firstStepData) {
    if (!firstStepData) return;
    std::vector<std::int32_t> seen = GetSeenTutorialList().value_or(std::vector<std::int32_t>());
    // A key is stored once, so closing the same popup again writes nothing.
    if (std::ranges::find(seen, firstStepData->key) != seen.end()) return;
    seen.push_back(firstStepData->key);
    SaveSeenTutorial(seen);
}

std::optional<std::vector<std::int32_t>> TutorialManager::GetSeenTutorialList() {
    return UserPlayerPrefs::GetList<std::int32_t>(SEEN_TUTORIAL_PREFS_KEY);
}

void TutorialManager::SaveSeenTutorial(const std::vector<std::int32_t>& list) {
    UserPlayerPrefs::SetList(SEEN_TUTORIAL_PREFS_KEY, list);
}

// Here 0 is matched exactly; it does not stand for all contents as in IsSeenTutorial.
std::vector<const THTutorial*> TutorialManager::FindTutorialDataList(TutorialScene tutorialScene,
                                                                     std::int32_t contentsID) {
    return GTableMng::Instance().FindItems<THTutorial>(
        [=](const THTutorial& page) { return page.tutorialScene == tutorialScene && page.contentsID == contentsID; });
}

} // namespace game
