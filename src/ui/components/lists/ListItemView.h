/// One cell of a list: has the cell's place and record, and tells who listens when it is clicked.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/View.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class ListItemView : public View {
    ENGINE_CLASS(ListItemView, View)

public:
    using Event = engine::BoundEvent<engine::Ref<ListItemView>>;
    using Broadcasters = std::vector<engine::Ref<SetToAllComponentItemDataComponents>>;

    int Index() const { return m_index; }
    const ComponentItemDataRef& Data() const { return m_data; }
    /// False when it had both already. It shows the record in either case.
    virtual bool SetIndexAndData(int index, const ComponentItemDataRef& data);
    /// Pushes a record to the cell's broadcasters.
    virtual void SetData(const ComponentItemDataRef& data);
    /// Passes "day=3&big=true" to its broadcasters.
    virtual void SetParameters(const std::string& text);
    /// Its broadcasters, as they were at the first question.
    const Broadcasters& views();

    // A listener is there once, however often it is set.

    virtual void SetOnClick(const Event::Listener& listener);
    virtual void SetOnPress(const Event::Listener& listener);
    virtual void SetOnResized(const engine::Callback<>& listener);
    /// For what was laid on the cell for its record's sake. It is called when the cell gets another or is given back.
    void SetOnRecordLeft(const engine::Callback<>& listener);
    virtual void SetSelected(bool isSelected);

    // For the template's buttons.

    virtual void OnClick() { onSelected.Call(this); }
    virtual void OnLongPress() { onPressed.Call(this); }
    /// For a cell that has written another size into its record.
    void OnResized() { onResized.Call(); }

    /// Makes the cell as new, without listeners.
    void ResetAll();

    // A list parks the cells that it doesn't need at the moment: without a record, and out of sight.

    void Park();
    void Unpark();

    void DestroyManually() override;

    engine::Ref<engine::Canvas> canvas() const { return viewCanvas(); }
    engine::CanvasRect& cellRect() const;

protected:
    /// In place of those that the cell would find in its tree.
    void SetViewComponents(Broadcasters views) { m_views = std::move(views); }

private:
    engine::Ref<engine::GameObject> selected;
    Event onSelected;
    Event onPressed;
    engine::BoundEvent<> onResized;
    engine::BoundEvent<> m_onRecordLeft;

    int m_index = -1;
    ComponentItemDataRef m_data;
    std::optional<Broadcasters> m_views;
};

/// A cell that feeds only the broadcasters on its own object.
class ListItemViewWithSetViewComponentsOnCreate : public ListItemView {
    ENGINE_CLASS(ListItemViewWithSetViewComponentsOnCreate, ListItemView)

protected:
    void OnViewCreate() override;
};

} // namespace game
