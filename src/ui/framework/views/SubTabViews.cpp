/*
 * Keeps one tab of a row chosen and shows the content with the same index. A choice made by code
 * goes through the tab button's click, so it takes the same path as the player's: the click's
 * listeners call `OnClickButton`, which notes the new index, switches the contents and then tells
 * `onSelected`. Subclasses change the look or the timing by overriding or reusing these steps.
 */
#include "ui/framework/views/SubTabViews.h"

#include "core/scene/SceneObjects.h"
#include "core/util/SafeGet.h"
#include "engine/canvas/widgets/Button.h"
#include "ui/components/lists/AbstractList.h"
#include "ui/framework/views/View.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(SubTabViews, FIELD(tabs), FIELD(contents), FIELD(selectFirst), FIELD(ignoreShowStart),
            FIELD(createAndRemoveWhenSelected), FIELD(onSelected), METHOD(OnClickButton), METHOD(SetSelected),
            METHOD(SetDeselect), METHOD(OnClickDeselect), METHOD(SelectFirstOnce),
            METHOD(SelectFirstOnceAndCurrentOther))
CLASS_TABLE(SubTabViewsContent, FIELD(onSelected), FIELD(onDeselected))

Ref<GameObject> SubTabViews::ChildAt(const Ref<GameObject>& parent, int index) {
    return parent ? SundriesFunc::SafeGet(parent->Children(), index) : nullptr;
}

void SubTabViews::ShowStart() {
    if ((ignoreShowStart && m_firstAppeared) || !tabs) return;
    // Contents are hidden first, as the choice below may reach no tab or no button and would then
    // switch nothing.
    for (size_t i = 0; i < tabs->ChildCount(); ++i)
        SetContent(static_cast<int>(i), false);
    // Without `selectFirst` and before any choice the index is still `None`, and nothing is shown.
    SetSelected(selectFirst ? 0 : m_selectedIndex);
}

void SubTabViews::SelectFirstOnce(bool firstAppear) {
    if (!firstAppear) return;
    // From now on `ShowStart` does nothing if `ignoreShowStart` is set, so it can't replace this
    // choice.
    m_firstAppeared = true;
    SetSelected(0);
}

void SubTabViews::SelectFirstOnceAndCurrentOther(bool firstAppear) {
    m_firstAppeared = firstAppear;
    SetSelected(firstAppear ? 0 : m_selectedIndex);
}

void SubTabViews::SetSelected(int index) {
    // There is no button to click for `None`, so the handler is called directly.
    if (index == None) {
        OnClickButton(nullptr);
        return;
    }
    const Ref<GameObject> tab = ChildAt(tabs, index);
    if (!tab) return;
    const auto button = tab->GetComponentInChildren<engine::Button>(engine::Search::WithInactive);
    if (button) button->Clicked().Call(); // its listeners lead back here
}

void SubTabViews::OnClickButton(const Ref<GameObject>& button) {
    Select(button ? button->SiblingIndex() : None);
    onSelected.Call(button);
}

void SubTabViews::Select(int index) {
    // Comes before the contents are switched: code that runs in `SetContent` already reads the new
    // index.
    OnSelected(index);
    // Without contents the tabs are counted, so that an override of `SetContent` can still restyle
    // them.
    const Ref<GameObject> switched = contents ? contents : tabs;
    for (size_t i = 0; switched && i < switched->ChildCount(); ++i)
        SetContent(static_cast<int>(i), static_cast<int>(i) == index);
}

void SubTabViews::OnSelected(int selectedIndex) {
    // Choosing the open tab again tells its content that it was deselected, then selected.
    const int old = std::exchange(m_selectedIndex, selectedIndex);
    const auto tell = [this](int index, engine::BoundEvent<> SubTabViewsContent::* event) {
        const Ref<GameObject> content = ChildAt(contents, index);
        if (const auto listener = content ? content->GetComponent<SubTabViewsContent>() : nullptr)
            ((*listener).*event).Call();
    };
    tell(old, &SubTabViewsContent::onDeselected);
    tell(selectedIndex, &SubTabViewsContent::onSelected);
}

void SubTabViews::SetContent(int index, bool selected) {
    const Ref<GameObject> content = ChildAt(contents, index);
    if (!content) return;
    if (const auto view = content->GetComponent<View>()) {
        if (selected)
            view->Show();
        else
            view->Hide(Tween::No);
        return;
    }
    const auto list = createAndRemoveWhenSelected ? content->GetComponent<AbstractList>() : nullptr;
    // The object is active before its list starts, and below it is switched off only after its
    // list was hidden.
    if (selected) content->SetActive(true);
    if (list && content->IsActiveSelf()) {
        if (selected)
            engine::AsyncStepExecutor::Start(list->CreateAndShowViews(Tween::Yes));
        else
            list->HideViewsWithoutTween();
    }
    if (!selected) content->SetActive(false);
}

} // namespace game
