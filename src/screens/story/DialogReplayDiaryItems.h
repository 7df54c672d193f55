/// The entries of one chapter of the diary with its reward, and the ways in which an entry is played again.
#pragma once

#include "screens/story/DialogReplayChapterItems.h"
#include "ui/parts/families/QuestParts.h"

namespace engine {
class Button;
}

namespace game {

class InteractableOrNotButton;
struct THDialogGroup;

/// The `libraryType` of a THDialogLibrary.
enum class ReplayType : std::int32_t {
    None = 0,
    Dialog = 1,
    Cutscene = 2,
    Video = 3,
    DialogWithCutscene = 4,
    WebToon = 5,
    SeasonComic = 6,
};

struct DialogReplayEntry : ComponentItemData {
    std::string_view prefix() const override { return "DialogReplayItem"; }
    ReplayType Type() const;

    const THDialogLibrary* dialogData = nullptr;
};

class DialogReplayDiaryItems : public DialogReplayList<DialogReplayEntry> {
    ENGINE_CLASS(DialogReplayDiaryItems, DialogReplayList<DialogReplayEntry>)

public:
    /// Whether the busy indicator shows for a moment first.
    enum class YieldTime { No, Yes };
    enum class CloseBackground { No, Yes };

    void SetUI(int index, DialogReplayChapterItems::Item viewItem);
    /// Does nothing while another entry is being played.
    void OnClickPlay(int index, Item viewItem);
    /// Leads to the achievement whose reward it is.
    void OnClickReceiveReward();

    /// The first and the last of a quest's dialogs, without those of cutscenes.
    static std::vector<const THDialogGroup*> GetDialogGroupList(std::int32_t questID);

    // The ways to play. They run on the shared runner, and go on when the diary closes.

    engine::Routine PlayDialogs(const THDialogLibrary* dialogData, YieldTime yieldTime);
    /// Over a picture and between two fades.
    engine::Routine PlayDialog(const THDialogGroup* dialogGroup, std::string imageName,
                               CloseBackground closeBackgorund);
    /// The quest's script does the rest, and opens the diary anew.
    static void PlayCutScene(const Item& viewItem);
    engine::Routine PlayDialogWithCutscene(Item viewItem);
    static engine::Routine PlayVideo(Item viewItem);
    static engine::Routine PlayWebtoon(Item viewItem);
    static engine::Routine PlaySeasonComic(Item viewItem);

private:
    void SetRewardUI();
    void OnReceiveQuestReward() { SetRewardUI(); }

    engine::Ref<SetByQuest> questRewards;
    engine::Ref<engine::Button> questRewardBtn;
    engine::Ref<LocalizeText> chapterTitleText;
    engine::Ref<LocalizeText> chapterDescText;
    engine::Ref<LocalizeText> possibleRewardText;
    engine::Ref<engine::GameObject> playingDialogBackground; // hides the diary between two dialogs

    std::int32_t curChapter = 0;
    std::int32_t rewardQuestID = 0;
};

class DialogReplayDiaryItem : public SetToAllComponentItemDataComponentsWithType<DialogReplayEntry> {
    ENGINE_CLASS(DialogReplayDiaryItem, SetToAllComponentItemDataComponentsWithType<DialogReplayEntry>)

public:
    void OnClickInvalidButtonMessage();

protected:
    bool Set() override;

private:
    engine::Ref<InteractableOrNotButton> interactableOrNotButton;
    engine::Ref<LocalizeText> questTitleText;
    engine::Ref<engine::GameObject> cutscenePlayableObj;
    engine::Ref<engine::GameObject> lockUI;
};

} // namespace game
