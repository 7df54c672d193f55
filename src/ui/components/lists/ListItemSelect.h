/// The marks on a cell that a selection (ListSelect.h) switches.
#pragma once

#include "engine/math/Vector2.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class FocusUIComponent;

class ListItemSelect : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ListItemSelect, BindFiendsByViewTableEditor)

public:
    /// The focus overlay waits until the loading screen has gone.
    virtual void SetSelected(bool isSelected);
    /// Without any mark: the cell has lost its record.
    virtual void ResetAll() { SetSelected(false); }

protected:
    void OnDestroy() override;

private:
    void OnLoadingScreenHidden(bool last);
    void WaitForLoadingScreen(bool waits);
    void ActiveSelect(bool isSelected);

    engine::Ref<engine::GameObject> selected;
    engine::Ref<engine::CanvasRect> rectTrans; // what a focus overlay surrounds; none for no overlay
    float autoCloseDuration = 3.0f;
    std::int32_t marginWidth = 0;
    std::int32_t marginHeight = 0;
    bool showArrow = false;
    float arrowAngle = 0.0f;
    bool refreshPivotOnce = false;
    engine::Vector2 pivotOffset;

    engine::Ref<FocusUIComponent> m_focusUI;
};

/// A cell's mark, with a second one for a pick of several.
class ListItemToggle : public ListItemSelect {
    ENGINE_CLASS(ListItemToggle, ListItemSelect)

public:
    /// The children of that mark, in their order.
    enum class CheckIconType : std::int32_t { Default = 0, Main = 1 };

    virtual void SetMultiSelected(bool isSelected);
    void ResetAll() override;
    void SetToggleIconType(CheckIconType type);

private:
    engine::Ref<engine::GameObject> multiSelected;
};

/// A cell's mark, with a second one that makes the cell look pressed in.
class ListItemPress : public ListItemSelect {
    ENGINE_CLASS(ListItemPress, ListItemSelect)

public:
    virtual void SetPressed(bool isPressed);
    void ResetAll() override;

private:
    engine::Ref<engine::GameObject> pressed;
};

} // namespace game
