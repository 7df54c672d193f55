/// One cell of a list: has the cell's place and record, and tells who listens when it is clicked.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/View.h"

namespace game {

class ListItemView : public View {
    ENGINE_CLASS(ListItemView, View)

public:
    using Event = engine::BoundEvent<engine::Ref<ListItemView>>;

    int Index() const { return m_index; }
    const ComponentItemDataRef& Data() const { return m_data; }
    /// False when it had both already. It shows the record in either case.
    bool SetIndexAndData(int index, const ComponentItemDataRef& data);
    /// Pushes a record to the cell's broadcasters.
    virtual void SetData(const ComponentItemDataRef& data);

    // A listener is there once, however often it is set.

    void SetOnClick(const Event::Listener& listener) { SetOnce(onSelected, listener); }
    void SetOnPress(const Event::Listener& listener) { SetOnce(onPressed, listener); }
    virtual void SetSelected(bool isSelected);

    // For the template's buttons.

    virtual void OnClick() { onSelected.Call(this); }
    virtual void OnLongPress() { onPressed.Call(this); }

    /// As new, without listeners.
    void ResetAll();
    void DestroyManually() override;

protected:
    using Broadcasters = std::vector<engine::Ref<SetToAllComponentItemDataComponents>>;
    /// In place of those that the cell would find in its tree.
    void SetViewComponents(Broadcasters views) { m_views = std::move(views); }

private:
    static void SetOnce(Event& event, const Event::Listener& listener);

    engine::Ref<engine::GameObject> selected;
    Event onSelected;
    Event onPressed;

    int m_index = -1;
    ComponentItemDataRef m_data;
    std::optional<Broadcasters> m_views; // found at the first use
};

/// A cell that feeds only the broadcasters on its own object.
class ListItemViewWithSetViewComponentsOnCreate : public ListItemView {
    ENGINE_CLASS(ListItemViewWithSetViewComponentsOnCreate, ListItemView)

protected:
    void OnViewCreate() override;
};

} // namespace game
