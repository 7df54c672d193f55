/*
 * Switches a cell's marks on and off and can surround a selected cell with a focus overlay.
 * SetSelected switches the plain mark at once; the overlay goes through ActiveSelect, directly or,
 * while the loading screen is up, by way of a hide listener. The toggle and press variants add a
 * second mark, independent of the first, and clear it before the base's ResetAll.
 */
#include "ui/components/lists/ListItemSelect.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/CanvasRect.h"
#include "triggers/tutorial/FocusUIComponent.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ListItemSelect, FIELD(selected), FIELD(rectTrans), FIELD(autoCloseDuration), FIELD(marginWidth),
            FIELD(marginHeight), FIELD(showArrow), FIELD(arrowAngle), FIELD(refreshPivotOnce), FIELD(pivotOffset))
CLASS_TABLE(ListItemToggle, FIELD(multiSelected))
CLASS_TABLE(ListItemPress, FIELD(pressed))

void ListItemSelect::SetSelected(bool isSelected) {
    // A deselection never waits, but it still passes through WaitForLoadingScreen, which takes
    // back an overlay that is pending from an earlier selection.
    if (rectTrans) {
        const bool waits = isSelected && UI::Manager::isVisibleLoadingScreen();
        WaitForLoadingScreen(waits);
        if (!waits) ActiveSelect(isSelected);
    }
    SundriesFunc::SetActive(selected, isSelected);
}

void ListItemSelect::WaitForLoadingScreen(bool waits) {
    const Ref<LoadingManager> loading = UI::Manager::loadingManager();
    if (!loading) return;
    ActionWith<bool> listener;
    static_cast<engine::Callback<bool>&>(listener) =
        engine::Callback<bool>::To<&ListItemSelect::OnLoadingScreenHidden>(this);
    // Removing first keeps the listener there once, however often the cell is selected during one
    // loading screen.
    loading->RemoveHideListener(listener, false);
    if (waits) loading->AddHideListener(listener, false);
}

void ListItemSelect::OnLoadingScreenHidden(bool) {
    ActiveSelect(true);
    WaitForLoadingScreen(false);
}

void ListItemSelect::ActiveSelect(bool isSelected) {
    // A cell that is selected again keeps the overlay it has, so refreshing the list doesn't open
    // a second one.
    if (isSelected && rectTrans && !m_focusUI) {
        m_focusUI = FocusUIComponent::Open(rectTrans, {.touchClose = false,
                                                       .autoCloseDuration = autoCloseDuration,
                                                       .marginWidth = marginWidth,
                                                       .marginHeight = marginHeight,
                                                       .effectType = FocusUIComponent::EffectType::Circle,
                                                       .showArrow = showArrow,
                                                       .arrowAngle = arrowAngle,
                                                       .offset = pivotOffset,
                                                       .hideBackground = true,
                                                       .destroyRootCanvas = true,
                                                       .refreshPivotOnce = refreshPivotOnce});
        if (m_focusUI) m_focusUI->SetParent(&Owner());
    } else if (!isSelected && m_focusUI) {
        const Ref<FocusUIComponent> overlay = std::exchange(m_focusUI, nullptr);
        // The overlay has been a child of the cell since it opened. It moves to its view stack
        // first, so that its closing tween doesn't depend on a cell that may be going itself.
        if (const Ref<ViewControllerStack> stack = overlay->ViewStack()) overlay->SetParent(&stack->Owner());
        overlay->Close(Tween::Yes);
    }
}

void ListItemSelect::OnDestroy() {
    ActiveSelect(false);
}

void ListItemToggle::SetMultiSelected(bool isSelected) {
    SundriesFunc::SetActive(multiSelected, isSelected);
}

void ListItemToggle::ResetAll() {
    SetMultiSelected(false);
    ListItemSelect::ResetAll();
}

void ListItemToggle::SetToggleIconType(CheckIconType type) {
    if (!multiSelected) return;
    // The type is the place of the child that stays on: for Main, which is 1, child 0 goes off,
    // child 1 on and any further ones off.
    for (std::int32_t place = 0; const Ref<engine::GameObject>& icon : multiSelected->Children())
        SundriesFunc::SetActive(icon, place++ == static_cast<std::int32_t>(type));
}

void ListItemPress::SetPressed(bool isPressed) {
    SundriesFunc::SetActive(pressed, isPressed);
}

void ListItemPress::ResetAll() {
    SetPressed(false);
    ListItemSelect::ResetAll();
}

} // namespace game
