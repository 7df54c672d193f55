/// Buttons that show a view and hide it again.
#pragma once

#include "ui/framework/making/ButtonListener.h"
#include "ui/framework/views/View.h"

namespace game {

/// A view that the template names.
class ToggleView : public ButtonListener {
    ENGINE_CLASS(ToggleView, ButtonListener)

public:
    void OnClick() override;

protected:
    void OnFirstFrame() override;

private:
    engine::Ref<View> targetView;
    bool showTargetViewFirst = false;
};

/// The view that the button stands on, so many levels up.
class ToggleParentView : public ButtonListener {
    ENGINE_CLASS(ToggleParentView, ButtonListener)

public:
    void OnClick() override;

protected:
    void OnFirstFrame() override;

private:
    std::int32_t depth = 1;

    engine::Ref<View> m_view;
};

/// The look of an item that can be chosen.
class ToggleListItem_Legacy : public engine::Component {
    ENGINE_CLASS(ToggleListItem_Legacy, engine::Component)

public:
    void SetToggleMode(bool use) { m_isToggleMode = use; }
    void SetSelected(bool selected);

    engine::Ref<engine::GameObject> toggleOff;
    engine::Ref<engine::GameObject> toggleOn;
    engine::Ref<engine::GameObject> toggleCheck;

private:
    bool m_isToggleMode = false;
};

} // namespace game
