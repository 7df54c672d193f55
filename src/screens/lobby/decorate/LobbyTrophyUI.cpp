/*
 * Lets the player arrange trophies on the lobby's shelves, or shows a friend's shelves for looking
 * only. On the player's own side, taps on the list or on a shelf change the stage and changeList
 * together, and the confirm button compares changeList with what UserInfoTF holds. Nothing is sent
 * until that button is pressed. On a visit the shelves are read from VisitFriendTF, changes are
 * refused, and long presses explain the trophies instead. OnViewWillAppear chooses between the two
 * sides and must fetch the stage before either is set up.
 */
#include "screens/lobby/decorate/LobbyTrophyUI.h"

#include "core/CustomEventManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Image.h"
#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "screens/lobby/LobbyDecoManager.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/lobby/decorate/DecoLists.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PvpRows.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(LobbyTrophyUI, NEEDED_FIELD(titleParts), NEEDED_FIELD(btnConfirm), FIELD(listArrowPosition),
            FIELD(hideFriendLobbyObjects), NEEDED_FIELD(aniArrowCtrl), NEEDED_FIELD(itemList), NEEDED_FIELD(tabGroup),
            METHOD(OnSelectItemListener), METHOD(OnClickConfirm), METHOD(OnClickTrophyOjbect),
            METHOD(OnLongPressToolTip), METHOD(OnLongPressCancelToolTip), METHOD(OnLongPressTierToolTip))

namespace {

constexpr engine::Vector2 ShelfTipPivot = {0.5f, 0.25f};
constexpr float TierTipWidth = 280.0f;

// Asked anew at each use, since the lobby can switch between the two sides while the screen lives.
// Without a LobbyFrame it counts as the player's own lobby.
bool IsVisiting() {
    return LobbyFrame::Instance() && LobbyFrame::Instance()->IsVisitFriendLobby();
}

std::vector<std::string> ShelfNames() {
    std::vector<std::string> names;
    // Both ends are included: the largest count is also the number of the last shelf.
    for (int number = LobbyDecoManager::START_TROPHY_INDEX; number <= LobbyDecoManager::MAX_TROPHY_CNT; ++number)
        names.push_back(LobbyDecoManager::TrophySlotName(number));
    return names;
}

/// 0 for an empty shelf.
std::int32_t TrophyOnShelf(const QZLobbyStage& stage, const std::string& name) {
    // A missing shelf and one without item data both count as empty, so the result can be compared
    // directly with an id from changeList.
    const engine::Ref<LobbyDecoProp> shelf = stage.DecoManager()->GetProp(name);
    return shelf && shelf->itemData() ? shelf->itemData()->key : 0;
}

} // namespace

engine::Routine LobbyTrophyUI::OpenView() {
    return CreateAndOpenView<LobbyTrophyUI>();
}

void LobbyTrophyUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    lobbyStage = QZLobbyStage::Current();
    // Off before the sides part: on a visit it stays off, while the player's own side sets it
    // again through UpdateBtnInteractable.
    btnConfirm->SetInteractable(false);
    m_isFriends = IsVisiting();
    if (m_isFriends) return ShowFriendsShelves();
    InitTrophyList(first);
    SetActiveArrow();
    aniArrowCtrl->Play();
    UpdateBtnInteractable();
}

void LobbyTrophyUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    // Made after OnViewWillAppear has set up the shelves, since the order of the list depends on
    // which trophies stand on them.
    itemList->MakeItems();
}

void LobbyTrophyUI::OnViewDidDisappear(bool last) {
    // Removed at each disappearance, not just the last, because ShowFriendsShelves adds it at each
    // appearance. Otherwise the callbacks would pile up and one move would be handled several
    // times.
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>())
        stages->onMoveToChapterMap.Remove(engine::Callback<>::To<&Self::OnMoveToChapterMap>(this));
    Base::OnViewDidDisappear(last);
}

void LobbyTrophyUI::OnViewDestroy() {
    Base::OnViewDestroy();
    NewMarkEventManager::DispatchWhenDestroy();
}

void LobbyTrophyUI::OnViewWillDisappear(bool last) {
    // An arrangement that wasn't saved goes when the screen closes, but stays when another screen
    // only covers it. A friend's shelves are left alone, as nothing on them was changed.
    if (last && lobbyStage && !IsVisiting()) lobbyStage->ResetDecoProps();
    Base::OnViewWillDisappear(last);
}

// The touch area is found under tabGroup by the name of the shelf. A missing area is ignored, but
// one that exists must carry an Image.
void LobbyTrophyUI::SetShelfTouchable(const std::string& name, bool isTouchable) {
    if (const engine::Ref<engine::GameObject> area = tabGroup->FindByPath(name))
        area->GetComponent<engine::Image>()->SetTakesTouches(isTouchable);
}

// The player's own shelves

/// The arrangement begins as it is saved, and goes on once the screen comes back: a visit has cleared the shelves.
void LobbyTrophyUI::InitTrophyList(bool first) {
    for (const std::string& name : ShelfNames()) {
        const std::int32_t itemId = first ? Holder<UserInfoTF>().GetLobbyDecoId(name) : changeList[name];
        // Rebuilds only the shelves that differ. If changeList holds 12 and a visit left the shelf
        // at 0, trophy 12 is built again; a shelf that already shows 12 isn't touched.
        if (itemId != TrophyOnShelf(*lobbyStage, name)) lobbyStage->BuildDecoProp(name, itemId);
        SetShelf(name, itemId);
    }
}

// Keeps the record and the touch area in step: an empty shelf, recorded as 0, takes no touches. It
// doesn't touch the stage, which callers must change themselves.
void LobbyTrophyUI::SetShelf(const std::string& name, std::int32_t itemId) {
    changeList[name] = itemId;
    SetShelfTouchable(name, itemId != 0);
}

void LobbyTrophyUI::TakeDown(const std::string& name) {
    lobbyStage->ReleaseDecoProp(name);
    SetShelf(name, 0);
}

// Looks at the arrangement on the screen, saved or not. Empty shelves are stored as 0, so asking
// for 0 is true as soon as one shelf is empty.
bool LobbyTrophyUI::IsEquiped(std::int32_t itemId) const {
    return std::ranges::any_of(changeList, [itemId](const auto& shelf) { return shelf.second == itemId; });
}

void LobbyTrophyUI::OnSelectItemListener(std::shared_ptr<LobbyDecoItemData> selData) {
    if (selData->isLocked) return;
    LobbyDecoManager& slots = *lobbyStage->DecoManager();
    selData->isNew = false;
    // A tap toggles. If the trophy's slot is among the shelves, it is taken down; otherwise
    // SetTrophy looks for a place. The name is asked for again afterwards, because the trophy has
    // its shelf only then. If SetTrophy fails, changeList stays as it was.
    if (const std::string name = slots.GetTrophySlotName(*selData); changeList.contains(name))
        TakeDown(name);
    else if (slots.SetTrophy(selData))
        SetShelf(slots.GetTrophySlotName(*selData), selData->key);
    SetActiveArrow();
    UpdateBtnInteractable();
}

void LobbyTrophyUI::OnClickTrophyOjbect(const std::string& name) {
    if (IsVisiting()) return;
    // Names that aren't in changeList are ignored; TakeDown would otherwise add them as a new
    // entry.
    if (changeList.contains(name)) TakeDown(name);
    SetActiveArrow();
    UpdateBtnInteractable();
}

void LobbyTrophyUI::SetActiveArrow() {
    // Everything is hidden first, so at most one arrow is left: the one at the index of the empty
    // slot that the manager reports.
    for (const engine::Ref<engine::GameObject>& arrow : listArrowPosition)
        arrow->SetActive(false);
    Parts::Show(SundriesFunc::SafeGet(listArrowPosition, lobbyStage->DecoManager()->GetTrophyEmptySlotIndex()), true);
}

// Compares shelf by shelf with the saved ids, not whether something was tapped. With 12 saved,
// taking it down gives 0 against 12 and turns the button on; putting 12 back on the same shelf
// turns it off again.
void LobbyTrophyUI::UpdateBtnInteractable() {
    btnConfirm->SetInteractable(std::ranges::any_of(changeList, [](const auto& shelf) {
        return shelf.second != Holder<UserInfoTF>().GetLobbyDecoId(shelf.first);
    }));
}

void LobbyTrophyUI::OnClickConfirm() {
    if (IsVisiting()) return;
    CustomUserLobbyRequest request;
    request.trophy1 = changeList["trophy1"];
    request.trophy2 = changeList["trophy2"];
    request.trophy3 = changeList["trophy3"];
    request.trophy4 = changeList["trophy4"];
    // A refusal leaves the arrangement on the screen, so it can be sent again. After a success the
    // open screen compares anew with the saved ids. If it has closed, the stage is reset to show
    // them, unless a visit has begun meanwhile.
    SessionManager::Instance().RequestHttpPost(
        request, [self = engine::Ref<Self>(this), stage = lobbyStage](bool isAccepted) {
            if (!isAccepted) return;
            MessageAlarmUI::ShowAlarm("LOBBYDECO_POP_SAVE");
            if (self && !self->IsClosing())
                self->UpdateBtnInteractable();
            else if (stage && !IsVisiting())
                stage->ResetDecoProps(); // the screen took the trophies with it when it closed
        });
}

// A friend's shelves

void LobbyTrophyUI::ShowFriendsShelves() {
    // Paired with the removal in OnViewDidDisappear.
    Holder<StageTF>().onMoveToChapterMap.Add(engine::Callback<>::To<&Self::OnMoveToChapterMap>(this));
    titleParts->SetTitleByTableID("FRIENDLOBBY_TROPHY");
    for (const engine::Ref<engine::GameObject>& object : hideFriendLobbyObjects)
        object->SetActive(false);
    const LobbyDeco& deco = Holder<VisitFriendTF>().lobbyDeco();
    // A shelf missing from the friend's data counts as empty, like one that holds 0. The test for
    // presence has to come first, as at needs an existing entry.
    for (const std::string& name : ShelfNames())
        SetShelfTouchable(name, deco.contains(name) && deco.at(name) != 0);
}

void LobbyTrophyUI::OnMoveToChapterMap() {
    // The frame is told to leave the visit before the triggers hear that it ended.
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::SwitchLobbyFrame, {{"isVisit", false}});
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::LobbyOnExitFriendLobby);
}

// Tooltips

void LobbyTrophyUI::OnLongPressToolTip(const std::string& name) {
    // On the player's own shelves a long press shows nothing. On a visit it names the trophy that
    // stands there, unless the shelf is empty or has no touch area.
    if (!IsVisiting()) return;
    const engine::Ref<LobbyDecoProp> shelf = lobbyStage->DecoManager()->GetProp(name);
    const THItemList* trophy = shelf && shelf->itemData() ? shelf->itemData()->ItemListData() : nullptr;
    const engine::Ref<engine::GameObject> area = tabGroup->FindByPath(name);
    if (!trophy || !area) return;
    ToolTip::Show(area->GetComponent<engine::CanvasRect>(), StringMng::Get(trophy->name), StringMng::Get(trophy->desc),
                  ShelfTipPivot);
}

void LobbyTrophyUI::OnLongPressCancelToolTip() {
    ToolTip::CloseToolTip();
}

void LobbyTrophyUI::OnLongPressTierToolTip(engine::Ref<engine::CanvasRect> target) {
    // Shared by both sides, which differ only in where tier and points come from. Tier 0 or below,
    // or a tier without a row, shows nothing. The lambda holds target by reference, so it must run
    // before this method returns, as both calls do.
    const auto show = [&target](std::int32_t tier, std::int32_t point) {
        const auto* row = tier > 0 ? Parts::RowOf<THTier>(tier) : nullptr;
        if (!row || !target) return;
        ToolTip::Show(target, StringMng::Get("USERINFO_TROPHY"),
                      StringMng::Instance().GetFormattedString("TROPHYINFO_TOOLTIP", StringMng::Get(row->name), point),
                      ShelfTipPivot, TierTipWidth);
    };
    // The friend's values are read directly, while the player's own rank may not be there yet and
    // is tested first.
    if (IsVisiting())
        show(Holder<VisitFriendTF>().tier(), Holder<VisitFriendTF>().point());
    else if (const auto& rank = Holder<PvPStageTF>().myRankInfo())
        show(rank->tier, rank->point);
}

} // namespace game
