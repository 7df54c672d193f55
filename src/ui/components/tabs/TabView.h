/// A row of tabs and what each of them shows. Every tab's button is bound to `OnClickTab` with the tab:
///
///     TabViewByContents { tabs = @Tabs, contents = @Contents }
///     ...
///     Button { m_onClick = [@/:TabViewByContents.OnClickTab(@Items)] }
///
/// Code selects a tab by clicking it, so that all else that is bound to its button runs too. Options beside the view
/// (TabViewOptions.h) change the tabs' looks.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"

#include <optional>

namespace engine {
class Button;
class Canvas;
} // namespace engine

namespace game {

class TabContentsFromStageType;
class View;

class TabView : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(TabView, BindFiendsByViewTableEditor)

public:
    /// Walks all tabs, also when that one is selected already. An index that no tab has leaves all unselected.
    virtual void SetSelected(std::int32_t index);
    void Deselect() { SetSelected(-1); }
    void OnClickTab(engine::Ref<engine::GameObject> tab) { SetSelected(tab->SiblingIndex()); }

    /// Only notes the tab, for a later `Select`.
    void SetSelectedIndex(std::int32_t index) { selectedIndex = index; }
    void Select() { SetTabByIndex(selectedIndex); }

    /// False without such a tab, or a button on it.
    bool SetTabByIndex(std::int32_t index);
    void OnClickTabByIndex(std::int32_t index) { SetTabByIndex(index); }
    /// For a row of buttons elsewhere that stand for the tabs.
    void OnClickTabByRemoteTransform(engine::Ref<engine::GameObject> remote) { SetTabByIndex(remote->SiblingIndex()); }
    /// The first that is active.
    void OnClickFirstTab();
    /// The tab of that name or path, or else the first whose name contains the text.
    void OnClickTabByName(const std::string& name);

    /// Whether that tab is there, switched on, and has a button.
    bool isExists(std::int32_t index) const;

    engine::Ref<engine::GameObject> tabs; ///< Its children are the tabs.
    std::int32_t selectedIndex = 0;

protected:
    virtual void SetContent(std::int32_t index, bool selected) = 0;

private:
    engine::Ref<engine::Button> FindButton(std::int32_t index) const;
};

/// Each tab has a child of `contents`: a view, an object whose canvas is switched, or a plain object.
class TabViewByContents : public TabView {
    ENGINE_CLASS(TabViewByContents, TabView)

public:
    /// Absent while none is selected.
    engine::Ref<engine::GameObject> GetSelectContentTransform() const;

protected:
    void OnCreate() override;
    void SetContent(std::int32_t index, bool selected) override;
    static void ShowContent(const engine::Ref<engine::GameObject>& content, bool selected);

    engine::Ref<engine::GameObject> contents;

private:
    bool resetWhenCreated = false; // all contents begin unselected
};

/// Without `contents`, the kind of stage decides what the tabs show.
class TabViewByContentsStage : public TabViewByContents {
    ENGINE_CLASS(TabViewByContentsStage, TabViewByContents)

protected:
    void SetContent(std::int32_t index, bool selected) override;

private:
    engine::Ref<TabContentsFromStageType> tabContentsFrom;
};

/// Each tab's view is made when the tab is first selected, and stays.
class TabViewByPrefabParts : public TabView {
    ENGINE_CLASS(TabViewByPrefabParts, TabView)

public:
    struct Prefab {
        ENGINE_RECORD(Prefab)

        bool HasView() const { return static_cast<bool>(view); }
        void Instantiate(const engine::Ref<engine::GameObject>& parent);

        engine::AssetRef<engine::GameObject> prefab;
        engine::Ref<View> view;
    };

protected:
    void SetContent(std::int32_t index, bool selected) override;

private:
    engine::Ref<engine::GameObject> contents;
    std::vector<Prefab> prefabs;
};

/// On a content that goes on running while another tab is selected: only its canvas is switched.
class TabViewContent_HasChildCanvas : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(TabViewContent_HasChildCanvas, BindFiendsByViewTableEditor)

public:
    engine::Ref<engine::Canvas> childCanvas();
    void SetCanvasEnabled(bool enabled);

private:
    std::optional<engine::Ref<engine::Canvas>> m_ChildCanvas;
};

} // namespace game
