/// Tabs inside a screen: a row of buttons, and a content for each in the same order. Contents may be views, lists or
/// plain objects. The view around them shows the first tab, or the last one chosen, whenever it appears.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

/// On a content that does something when its tab is chosen.
class SubTabViewsContent : public engine::Component {
    ENGINE_CLASS(SubTabViewsContent, engine::Component)

public:
    engine::BoundEvent<> onSelected;
    engine::BoundEvent<> onDeselected;
};

class SubTabViews : public engine::Component {
    ENGINE_CLASS(SubTabViews, engine::Component)

public:
    /// No tab is chosen.
    static constexpr int None = -1;

    /// For the tab buttons of the template; without one, no tab is chosen.
    void OnClickButton(const engine::Ref<engine::GameObject>& button);
    /// As if the player had clicked that tab.
    void SetSelected(int index);
    void SetDeselect() { SetSelected(None); }
    void OnClickDeselect(const engine::Ref<engine::GameObject>& button) { SetDeselect(); }
    bool SelectFirst() const { return selectFirst; }
    bool IgnoreShowStart() const { return ignoreShowStart; }
    int SelectedIndex() const { return m_selectedIndex; }

    /// Called by the view when it appears.
    void ShowStart();
    // For the hooks of a view whose tabs don't start by themselves.

    void SelectFirstOnce(bool firstAppear);
    void SelectFirstOnceAndCurrentOther(bool firstAppear);

protected:
    /// Shows a tab's content or hides it; overrides restyle the tab too.
    virtual void SetContent(int index, bool selected);
    virtual void OnSelected(int selectedIndex);
    /// Absent without the parent or such a child.
    static engine::Ref<engine::GameObject> ChildAt(const engine::Ref<engine::GameObject>& parent, int index);

    engine::Ref<engine::GameObject> tabs;
    engine::Ref<engine::GameObject> contents;
    engine::BoundEvent<engine::Ref<engine::GameObject>> onSelected;

private:
    void Select(int index);

    bool selectFirst = false;
    bool ignoreShowStart = false;
    bool createAndRemoveWhenSelected = false;

    int m_selectedIndex = None;
    bool m_firstAppeared = false;
};

} // namespace game
