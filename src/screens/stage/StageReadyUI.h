/// What the last screens before a battle share: they show its stage, and the player's deck can be edited only while the
/// list of medals shows.
#pragma once

#include "screens/deck/AbstractEditDeckUI.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class SetToAllStageComponents;
struct THStageList;

class StageReadyUI : public EditDeckUIBase {
    ENGINE_CLASS(StageReadyUI, EditDeckUIBase)

public:
    virtual void ToggleShowAllMyMedals() = 0;
    // Both open the list of the player's medals.
    void OnSelectedDeckSlot(engine::Ref<ListItemView> view);
    void OnSelectedDeckItem(engine::Ref<ListItemView> view) { OnSelectedDeckSlot(view); }

protected:
    void ShowStage(const THStageList* row);
    void SetShownMyMedals(bool shown);
    void PlayClip(const std::string& name);

    // What a start needs. The player is told what is missing.

    bool HasWholeDeck() const;
    bool HasStage() const;
    static bool HasRoomForRewards();

    engine::Ref<engine::ClipPlayer> medalAnimation;
    engine::Ref<engine::GameObject> toggleOffButton; // shows while the list doesn't
    engine::Ref<engine::GameObject> toggleOnButton;
    engine::Ref<SetToAllStageComponents> stage;

    const THStageList* stageListTableItem = nullptr;
    bool shownMyMedals = false;
};

/// `T` is the screen's view data, an IEditDeckUIViewData.
template <class T>
using StageReadyUIWithData = AbstractEditDeckUI<T, StageReadyUI>;

} // namespace game
