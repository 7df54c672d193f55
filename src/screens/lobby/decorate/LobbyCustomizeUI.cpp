/*
 * Runs two steps over one lobby slot: choosing a kind opens a close-up and a list of its pieces,
 * and choosing a piece puts it into the slot on the stage without saving it. The stage shows what
 * is tried, while UserInfoTF holds what is saved, and questions about whole sets go to the latter.
 * Confirming sends the piece to the server, and accepted or not, the answer leads back to the
 * kinds through DoBeforeStep. selectedItemId is InvaildItemId while nothing is tried; selDecoType
 * outlives the way back, so it doesn't tell which step is open.
 */
#include "screens/lobby/decorate/LobbyCustomizeUI.h"

#include "assets/loader/AssetLoads.h"
#include "camera/rig/LobbyCameras.h"
#include "core/sound/SoundComponents.h"
#include "core/sound/SoundMng.h"
#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/QZLobbyStage.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(LobbyCustomizeUI, NEEDED_FIELD(textSubTitle), NEEDED_FIELD(subContents), NEEDED_FIELD(typeList),
            NEEDED_FIELD(itemList), NEEDED_FIELD(btnConfirm), NEEDED_FIELD(btnUnlock), FIELD(changeSE),
            NEEDED_FIELD(melodyRoot), NEEDED_FIELD(disableMelody), FIELD(baseLobbyAudioClip),
            METHOD(OnSelectTypeListener), METHOD(OnSelectItemListener), METHOD(OnClickConfirm), METHOD(OnClickUnlock),
            METHOD(OnClickBack), METHOD(OnLongPressMelodyToolTip), METHOD(OnLongPressMelodyCancelToolTip))

namespace {

constexpr float SetMusicFade = 0.5f;
constexpr float CloseUpFade = 0.1f;
constexpr float WayBackSeconds = 1.0f;

/// In the order of the kinds, whose numbers begin with 1.
constexpr std::int32_t CustomUserLobbyRequest::* FurnitureFields[] = {
    &CustomUserLobbyRequest::wall,      &CustomUserLobbyRequest::floor,    &CustomUserLobbyRequest::curtain,
    &CustomUserLobbyRequest::desk,      &CustomUserLobbyRequest::bed,      &CustomUserLobbyRequest::bookshelf,
    &CustomUserLobbyRequest::wardrobe,  &CustomUserLobbyRequest::table,    &CustomUserLobbyRequest::cabinet,
    &CustomUserLobbyRequest::lightmain, &CustomUserLobbyRequest::lightbed, &CustomUserLobbyRequest::lightstand};

/// Null for a set without music.
const THBgmDecoTable* MusicOfSet(std::int32_t decoGroupID) {
    // If several music rows name the same set, the first one counts.
    const auto rows = GTableMng::Instance().Value2Items<THBgmDecoTable>("decoGroupID", decoGroupID);
    return rows.empty() ? nullptr : rows.front();
}

// Judged by the furniture in UserInfoTF, not by the stage, so a piece that is only being tried
// neither completes nor breaks a set.
bool IsSetWhole(std::int32_t decoGroupID) {
    return LobbyDecoManager::CheckLobbyFullSet(Holder<UserInfoTF>().lobbyDeco(), decoGroupID);
}

// Builds the text of the tooltip: a description, the title of the music, then one line for each
// kind of furniture. A kind whose piece belongs to the set is green, the others are grey. For the
// main light the key becomes BGMDECO_SET_LIGHTMAIN.
std::string DescribeSet(const THBgmDecoTable& music) {
    std::string text = StringMng::Get("BGMDECO_DESC") + "\n\n" +
                       StringMng::Instance().GetFormattedString("BGMDECO_SET_NAME", StringMng::Get(music.bgmTitle)) +
                       "\n";
    for (const TableEnum::decoType type : FurnitureTypes()) {
        const bool stands =
            LobbyDecoManager::IsSameLobbyGroupByType(Holder<UserInfoTF>().lobbyDeco(), type, music.decoGroupID);
        text += engine::Format("{0} {1} </color>\n", stands ? "<color=#5bdc51>" : "<color=#959595>",
                               StringMng::Get("BGMDECO_SET_" + FurnitureKey(type)));
    }
    return text;
}

// Pieces that the player doesn't own aren't found in the inventory and are passed over, so locked
// ones may be handed in too.
void MarkAsSeen(std::int32_t itemID) {
    if (const engine::Ref<QZItem> owned = InvenTF::Items()->SearchByItemID(itemID)) owned->SetNewState(NewState::Old);
}

} // namespace

engine::Routine LobbyCustomizeUI::OpenView() {
    return CreateAndOpenView<LobbyCustomizeUI>();
}

void LobbyCustomizeUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    lobbyStage = QZLobbyStage::Current();
    typeList->MakeDecoTypes();
    // Has to be read before the list is made, because making it clicks a piece, and that click can
    // set selectedItemId. Back from another screen with piece 301 on trial, 301 is clicked again
    // and stays chosen. Among the kinds the id was -1, so whatever the list clicked is forgotten
    // again below.
    const bool isTrying = selectedItemId != InvaildItemId;
    if (selDecoType != TableEnum::decoType{}) {
        itemList->MakeDecoItems(selDecoType, false, selectedItemId);
        lobbyStage->DecoManager()->RestoreCulledObject(CloseUpFade); // the new close-up forgets what the last one hid
        TellTriggersOfType();
    }
    if (!isTrying) ForgetPiece();
}

void LobbyCustomizeUI::OnViewWillDisappear(bool last) {
    // When another screen merely covers this one, the piece on trial and its id stay, and
    // OnViewDidAppear picks them up again.
    if (last) LeaveSlot();
    Base::OnViewWillDisappear(last);
}

void LobbyCustomizeUI::LeaveSlot() {
    // Without a stage or a chosen kind there was no close-up, so there is nothing to undo.
    if (!lobbyStage || selDecoType == TableEnum::decoType{}) return;
    // The exchange clears the id while testing it, so a second call doesn't reset the slot again.
    // After DoBeforeStep the id is already cleared, and a piece just saved is left alone.
    if (std::exchange(selectedItemId, InvaildItemId) != InvaildItemId) lobbyStage->ResetDecoProp(selDecoType);
    lobbyStage->DecoManager()->RestoreCulledObject(CloseUpFade);
    // At once: the next screen may have a close-up of its own.
    if (const engine::Ref<GCamera> rig = GCamera::main(); rig && !rig->IsActive<GLobbyRootCamera>())
        rig->SetActive<GLobbyRootCamera>(ActiveCameraEffect::MovePosition, WayBackSeconds);
}

/// The kinds are shown, and no piece is chosen.
void LobbyCustomizeUI::ForgetPiece() {
    textSubTitle->SetTextByTableID("LOBBYDECO_ROOT");
    selectedItemId = InvaildItemId;
    melodyRoot->SetActive(false);
}

// Sent when a kind is chosen and again when the screen reappears with a kind still remembered.
void LobbyCustomizeUI::TellTriggersOfType() const {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnLobbyDecoSelectType, {selDecoType});
}

const THLobbyDecoTable* LobbyCustomizeUI::SelectedRow() const {
    return Parts::RowOf<THLobbyDecoTable>(selectedItemId);
}

// Choosing

void LobbyCustomizeUI::OnSelectTypeListener(int, std::shared_ptr<LobbyCustomizeTypeProp::ViewData> selData) {
    selDecoType = selData->type;
    // The previous slot is let go first, since selDecoType and the selected prop may still be
    // those of the last kind.
    lobbyStage->DecoManager()->UnselectProp();
    lobbyStage->DecoManager()->SelectProp(LobbyDecoManager::SlotName(selDecoType));
    TellTriggersOfType();
    subContents->OpenNextStep();
    itemList->MakeDecoItems(selDecoType, true);
    // Comes after the list is made, because its automatic click may have set the button. Nothing
    // can be saved until a piece is chosen that is unlocked and doesn't stand there yet.
    btnConfirm->SetInteractable(false);
    typeList->SavePosition();
}

void LobbyCustomizeUI::OnSelectItemListener(std::shared_ptr<LobbyDecoItemData> itemData) {
    selectedItemId = itemData->key;
    itemData->isNew = false;
    if (const THItemList* item = itemData->ItemListData()) textSubTitle->SetTextByTableID(std::string(item->name));
    // A locked piece can still be tried in the slot, but not saved; saving the one that already
    // stands there would change nothing.
    btnConfirm->SetInteractable(!itemData->isLocked && !itemData->isEquiped);
    if (const THLobbyDecoTable* row = SelectedRow()) ShowSetOf(*row, itemData->isLocked);
    MarkAsSeen(selectedItemId);
    lobbyStage->ChangeDecoProp(LobbyDecoManager::SlotName(selDecoType), selectedItemId);
}

// Sets the unlock button and the music mark for the chosen piece. The button must come first,
// because the mark reads it: a piece that is still for sale shows the music as disabled even if
// the saved set is whole.
void LobbyCustomizeUI::ShowSetOf(const THLobbyDecoTable& row, bool isLocked) {
    btnUnlock->SetInteractable(isLocked && row.unlockType == TableEnum::unlockType::GOODS);
    const bool hasMusic = MusicOfSet(row.decoGroupID) != nullptr;
    melodyRoot->SetActive(hasMusic);
    if (hasMusic) disableMelody->SetActive(btnUnlock->interactable() || !IsSetWhole(row.decoGroupID));
}

void LobbyCustomizeUI::OnBackPressed(bool) {
    if (!IsPossibleToClose()) return;
    if (subContents->IsFirstStep()) {
        // Held in a local before Close, so that the slot can be let go afterwards without reading
        // the closing screen's fields.
        const engine::Ref<LobbyDecoManager> slots = lobbyStage->DecoManager();
        Close();
        slots->UnselectProp();
        return;
    }
    // Needed before DoBeforeStep, which changes the lists and the camera but leaves whatever was
    // tried in the slot.
    lobbyStage->ResetDecoProp(selDecoType);
    DoBeforeStep();
}

// The way back that both OnBackPressed and OnSaved take. It doesn't touch the furniture, so the
// caller decides first whether the piece stays or is reset.
void LobbyCustomizeUI::DoBeforeStep() {
    ForgetPiece();
    lobbyStage->DecoManager()->RestoreCulledObject(CloseUpFade);
    subContents->OpenBeforeStep();
    // Having been listed is enough to count as seen, clicked or not. This comes before the kinds
    // are made again, since their cells carry a count of new pieces.
    for (const LobbyCustomizeItemList::Item& piece : itemList->Items())
        MarkAsSeen(piece->key);
    typeList->MakeDecoTypes();
    const engine::Ref<GCamera> rig = GCamera::main();
    // Started on the camera rig and not on the screen, so the move doesn't depend on the screen
    // staying open.
    rig->StartRoutine(rig->SetActiveAsync<GLobbyRootCamera>({}, ActiveCameraEffect::MovePosition, WayBackSeconds));
}

// Saving and buying

void LobbyCustomizeUI::OnClickConfirm() {
    // To the server, furniture 0 means "as it is", but trophy 0 means "none".
    CustomUserLobbyRequest request;
    // Kind 10 gives index 9, which is lightmain. Kind 0 wraps round to the largest size_t and
    // fails the bound, so no field is written. The other kinds stay 0 and are left as they are.
    if (const size_t kind = static_cast<size_t>(selDecoType) - 1; kind < std::size(FurnitureFields))
        request.*FurnitureFields[kind] = selectedItemId;
    const UserInfoTF& user = Holder<UserInfoTF>();
    // The trophies are sent again as they are saved, because leaving them at 0 would clear the
    // shelves.
    request.trophy1 = user.GetLobbyDecoId("trophy1");
    request.trophy2 = user.GetLobbyDecoId("trophy2");
    request.trophy3 = user.GetLobbyDecoId("trophy3");
    request.trophy4 = user.GetLobbyDecoId("trophy4");
    request.trophy5 = user.GetLobbyDecoId("trophy5");
    // Kind and piece are captured by value, since the fields may have changed by the time the
    // answer arrives. The stage is captured as well because it is needed when the screen is gone.
    SessionManager::Instance().RequestHttpPost(request, [self = engine::Ref<Self>(this), stage = lobbyStage,
                                                         type = selDecoType, itemID = selectedItemId](bool isAccepted) {
        if (self && !self->IsClosing())
            self->OnSaved(isAccepted, type, itemID);
        else if (isAccepted && stage)
            stage->ResetDecoProp(type); // the screen took the piece with it when it closed
    });
}

// An accepted piece is already in the slot and simply stays; a refused one is replaced by the
// saved one. The id comes as an argument, independent of selectedItemId, which DoBeforeStep
// clears.
void LobbyCustomizeUI::OnSaved(bool isAccepted, TableEnum::decoType type, std::int32_t itemID) {
    if (isAccepted) {
        MessageAlarmUI::ShowAlarm("LOBBYDECO_POP_SAVE");
        if (changeSE) changeSE->OnPlay();
        lobbyStage->StartRoutine(CheckChageBGM(itemID, baseLobbyAudioClip));
    } else {
        lobbyStage->ResetDecoProp(type);
    }
    DoBeforeStep();
}

void LobbyCustomizeUI::OnClickUnlock() {
    const THLobbyDecoTable* row = SelectedRow();
    if (!row) return;
    // Passed to the popup as its callback, with the id captured by value, so the request names the
    // piece for which the button was pressed.
    const auto buy = [self = engine::Ref<Self>(this), itemID = selectedItemId] {
        UnlockUserLobbyPartRequest request;
        request.partsID = itemID;
        SessionManager::Instance().RequestHttpPost(request, [self, itemID](bool isAccepted) {
            if (isAccepted && self) self->OnUnlocked(itemID);
        });
    };
    BuyPopup::TryUnlockItem(row->unlockType, selectedItemId, WealthType(row->unlockValue1), row->unlockValue2,
                            row->unlockValue1, false, buy);
}

void LobbyCustomizeUI::OnUnlocked(std::int32_t itemID) {
    if (const auto* item = Parts::RowOf<THItemList>(itemID))
        MessageAlarmUI::ShowAlarmByText(
            StringMng::Instance().GetFormattedString("LOBBYDECO_BUY_COMPLETE", StringMng::Get(item->name)));
    lobbyStage->StartRoutine(CheckChageBGM(itemID, baseLobbyAudioClip));
    // The cells are made again because the bought piece is no longer locked; false keeps the list
    // from scrolling as it does on first opening.
    itemList->MakeDecoItems(selDecoType, false);
}

// The music of sets

engine::Routine LobbyCustomizeUI::CheckChageBGM(std::int32_t itemID, engine::Ref<engine::AudioClip> plainMusic) {
    // An id without a lobby row leaves the current music alone. A piece whose set has no music, or
    // isn't whole, brings back the plain music. A whole set announces itself and then plays its
    // own.
    const auto* row = Parts::RowOf<THLobbyDecoTable>(itemID);
    if (!row) co_return;
    const THBgmDecoTable* music = MusicOfSet(row->decoGroupID);
    if (!music || !IsSetWhole(row->decoGroupID)) {
        SoundMng::Instance().PlayBGM(plainMusic, SetMusicFade);
        co_return;
    }
    // The message isn't awaited, so the music loads and starts while it may still be open.
    MessageBox::Show(StringMng::Get("BGMDECO_POP_TITLE"), StringMng::Get("BGMDECO_POP_DESC"),
                     StringMng::Get("BGMDECO_POP_OK"));
    const auto clip = co_await LoadAssetAsyncOperation<engine::AudioClip>::Start(std::string(music->musicRsc));
    SoundMng::Instance().PlayBGM(clip, SetMusicFade);
}

void LobbyCustomizeUI::OnLongPressMelodyToolTip(engine::Ref<engine::CanvasRect> button) {
    // No row means that no piece is chosen, and then no tooltip appears. A set without music gets
    // an empty description.
    const THLobbyDecoTable* row = SelectedRow();
    if (!row) return;
    const THBgmDecoTable* music = MusicOfSet(row->decoGroupID);
    const std::string state = StringMng::Get(IsSetWhole(row->decoGroupID) ? "BGMDECO_STATE_ON" : "BGMDECO_STATE_OFF");
    ToolTip::Show(button, StringMng::Get("BGMDECO_TITLE") + " " + state, music ? DescribeSet(*music) : "");
}

void LobbyCustomizeUI::OnLongPressMelodyCancelToolTip() {
    ToolTip::CloseToolTip();
}

} // namespace game
