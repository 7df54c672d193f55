/// The diary, in which the story is seen again: a page of chapters, and a page with the entries of one.
#pragma once

#include "screens/story/DialogReplayDiaryItems.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class DialogReplayUI : public ViewControllerInMain {
    ENGINE_CLASS(DialogReplayUI, ViewControllerInMain)

public:
    /// The event with which a quest's script is asked to play its cutscene again.
    static constexpr std::int32_t CutSceneReplay_TriggerKey = 1000;

    // A cutscene takes the player to another scene, so these outlive the view. The ids are of THDialogLibrary; 0 is
    // none.

    /// An entry is being played.
    static inline bool isPlayingReplayUI = false;
    /// Its chapter is opened when the diary comes back.
    static inline std::int32_t lastPlayedDiaryID = 0;
    /// Its dialogs are played then.
    static inline std::int32_t autoPlayDialogID = 0;
    /// Plays an entry on the shared runner, where it outlives the diary.
    static void StartReplay(engine::Routine replay);
    /// For a change of scenes, in which an entry's next dialog would come up in a battle. A cutscene goes on.
    static void StopReplay();
    /// For the way back to the title. It ends the replay, whose rows go with the tables.
    static void Reset();

    /// From a battle it goes by way of the lobby.
    static void OpenMine();

    void SetInitUI(bool isChapter);
    void SetLastPlayedScene(int index, DialogReplayDiaryItems::Item viewItem);
    void SetLastOpenedUI(std::int32_t lastPlayedID);
    engine::Routine CheckAutoPlayDialog();
    void OnBackPressed(bool pressed) override;

protected:
    void OnCreate() override;
    void OnViewDidAppear(bool first) override;

private:
    static inline engine::RoutineHandle s_replay;

    engine::Ref<DialogReplayChapterItems> chapterItems;
    engine::Ref<DialogReplayDiaryItems> diaryItems;
    engine::Ref<engine::GameObject> playingDialogBackground;

    engine::Ref<engine::CanvasGroup> chapterGroup;
    engine::Ref<engine::CanvasGroup> diaryGroup;
};

} // namespace game
