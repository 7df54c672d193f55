/// The player furnishes the lobby: chooses a kind of furniture, tries its pieces in their slot, buys one, and saves it.
/// A whole set plays its own music.
#pragma once

#include "screens/lobby/decorate/DecoLists.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class AudioClip;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class PlaySoundOnEvent;
class QZLobbyStage;
class SerialContentsViews;
struct THLobbyDecoTable;

class LobbyCustomizeUI : public ViewControllerInMain {
    ENGINE_CLASS(LobbyCustomizeUI, ViewControllerInMain)

public:
    static constexpr std::int32_t InvaildItemId = -1;

    static engine::Routine OpenView();
    /// From the pieces back to the kinds, without what was only tried; from the kinds out.
    void OnBackPressed(bool pressed) override;

    void OnSelectTypeListener(int index, std::shared_ptr<LobbyCustomizeTypeProp::ViewData> selData);
    void OnSelectItemListener(std::shared_ptr<LobbyDecoItemData> itemData);
    void OnClickConfirm();
    void OnClickUnlock();
    void OnClickBack() { OnBackPressed(true); }
    /// Tells which pieces of the selected one's set stand in the lobby.
    void OnLongPressMelodyToolTip(engine::Ref<engine::CanvasRect> button);
    void OnLongPressMelodyCancelToolTip();

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    const THLobbyDecoTable* SelectedRow() const;
    void ShowSetOf(const THLobbyDecoTable& row, bool isLocked);
    void TellTriggersOfType() const;
    /// What was only tried goes, and the camera leaves the slot.
    void LeaveSlot();
    void ForgetPiece();
    void OnSaved(bool isAccepted, TableEnum::decoType type, std::int32_t itemID);
    void OnUnlocked(std::int32_t itemID);
    void DoBeforeStep();
    /// Runs on the stage, since the screen may close while the music loads.
    static engine::Routine CheckChageBGM(std::int32_t itemID, engine::Ref<engine::AudioClip> plainMusic);

    engine::Ref<LocalizeText> textSubTitle;
    engine::Ref<SerialContentsViews> subContents; // the kinds, then the pieces
    engine::Ref<LobbyCustomizeTypeList> typeList;
    engine::Ref<LobbyCustomizeItemList> itemList;
    engine::Ref<InteractableOrNotButton> btnConfirm;
    engine::Ref<InteractableOrNotButton> btnUnlock;
    engine::Ref<PlaySoundOnEvent> changeSE;
    engine::Ref<engine::GameObject> melodyRoot;    // for a piece of a set that has music
    engine::Ref<engine::GameObject> disableMelody; // while that set isn't whole
    engine::AssetRef<engine::AudioClip> baseLobbyAudioClip;

    TableEnum::decoType selDecoType{}; // the last one chosen, also back among the kinds
    std::int32_t selectedItemId = InvaildItemId;
    engine::Ref<QZLobbyStage> lobbyStage;
};

} // namespace game
