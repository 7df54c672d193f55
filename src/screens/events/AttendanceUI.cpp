#include "screens/events/AttendanceUI.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Instantiate.h"
#include "screens/events/AttendanceContents.h"
#include "state/Holder.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

CLASS_TABLE(AttendanceTemplate, FIELD(type), FIELD(prefab))
CLASS_TABLE(AttendanceTab, FIELD(titleText), FIELD(iconImage), NEEDED_FIELD(toggle), NEEDED_FIELD(newMark),
            METHOD(OnClickTab))
CLASS_TABLE(AttendanceTabView, NEEDED_FIELD(contentsScrollRect), NEEDED_FIELD(tabTemplate), FIELD(contentsTemplates),
            FIELD(emptyView))
CLASS_TABLE(AttendanceUI, NEEDED_FIELD(tabView))

engine::Ref<engine::GameObject> AttendanceTemplate::For(const AttendanceInfo& board,
                                                        const std::vector<AttendanceTemplate>& templates) {
    for (const AttendanceTemplate& entry : templates)
        if (static_cast<std::int32_t>(entry.type) == board.prefabType) return entry.prefab;
    return nullptr;
}

// A tab

void AttendanceTab::Set(AttendanceTF::BoardRef info, const engine::Ref<engine::GameObject>& contentsTemplate,
                        ClickCallback onClick) {
    attendanceInfo = std::move(info);
    m_contentsTemplate = contentsTemplate;
    onClickCallback = std::move(onClick);
    Parts::SetText(titleText, attendanceInfo->attendanceTitle.Get());
    if (iconImage) iconImage->LoadAndSetPortrait(attendanceInfo->iconAssetPath());
    newMark->SetNew(Holder<AttendanceTF>().IsNewAttendanceEvent(attendanceInfo->attendanceId));
}

void AttendanceTab::OnClickTab(engine::Ref<engine::GameObject> tab) {
    Holder<AttendanceTF>().SetSeenEvent(*attendanceInfo);
    newMark->SetNew(false);
    onClickCallback(tab);
}

void AttendanceTab::SetContents(engine::ScrollView& scroll, bool selected) {
    toggle->SetSwitch(selected);
    if (!m_contentsTemplate) return;
    if (!selected) {
        if (contentsComponent && contentsComponent->IsShowingOrShown()) contentsComponent->Hide(Tween::Yes);
        return;
    }

    if (!contentsComponent) {
        contentsComponent =
            engine::Instantiate(m_contentsTemplate, &scroll.Owner())->GetComponent<AttendanceContents>();
        contentsComponent->Set(attendanceInfo);
    }
    contentsComponent->Show(Tween::Yes);
    scroll.SetContent(contentsComponent->GetComponent<engine::CanvasRect>());
    scroll.StopMovement();
    scroll.SetNormalizedPosition(engine::Axis::Vertical, 1.0f);
}

/// The panel stands below the scroll view, and wouldn't go with the tab.
void AttendanceTab::OnDestroy() {
    if (contentsComponent) engine::Destroy(&contentsComponent->Owner());
}

// The row of tabs

void AttendanceTabView::Set(const std::vector<AttendanceTF::BoardRef>& boards) {
    DestroyTabs();
    for (const AttendanceTF::BoardRef& board : boards) {
        const engine::Ref<engine::GameObject> object = engine::Instantiate(tabTemplate, tabs);
        object->SetLocalPosition({});
        object->SetLocalScale(engine::Vector3::One());
        const engine::Ref<AttendanceTab> tab = object->GetComponent<AttendanceTab>();
        tab->Set(board, AttendanceTemplate::For(*board, contentsTemplates),
                 {this, [this](engine::Ref<engine::GameObject> clicked) { OnClickTab(clicked); }});
        tabList.push_back(tab);
    }
    Parts::Show(emptyView, boards.empty());
}

void AttendanceTabView::DestroyTabs() {
    for (const engine::Ref<AttendanceTab>& tab : std::exchange(tabList, {}))
        if (tab) engine::DestroyNow(&tab->Owner());
}

AttendanceTF::BoardRef AttendanceTabView::selectedBoard() const {
    const engine::Ref<AttendanceTab> tab = SundriesFunc::SafeGet(tabList, selectedIndex);
    return tab ? tab->board() : nullptr;
}

void AttendanceTabView::SetContent(std::int32_t index, bool selected) {
    if (const engine::Ref<AttendanceTab> tab = SundriesFunc::SafeGet(tabList, index))
        tab->SetContents(*contentsScrollRect, selected);
}

// The screen

void AttendanceUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto number = GetIntParameter(parameters, "tabIndex"); number && *number >= 1) firstIndex = *number - 1;
}

void AttendanceUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    Holder<AttendanceTF>().RequestGetAttendanceInfo([self = engine::Ref<AttendanceUI>(this)](bool) {
        if (self) self->ShowBoards();
    });
}

void AttendanceUI::ShowBoards() {
    const std::vector<AttendanceTF::BoardRef> boards = Holder<AttendanceTF>().GetAttendanceListForDisplay();
    if (const AttendanceTF::BoardRef shown = tabView->selectedBoard()) {
        const auto isShown = [&](const auto& board) { return board->attendanceId == shown->attendanceId; };
        firstIndex = static_cast<std::int32_t>(std::ranges::find_if(boards, isShown) - boards.begin());
    }
    tabView->Set(boards);
    // The board that a link or the player has chosen may be over.
    tabView->OnClickTabByIndex(firstIndex < std::ssize(boards) ? firstIndex : 0);
}

void AttendanceUI::OnViewDestroy() {
    if (tabView) tabView->DestroyTabs();
    Base::OnViewDestroy();
    NewMarkEventManager::DispatchWhenDestroy();
}

} // namespace game
