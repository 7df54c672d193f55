/// A simple list with a choice of several records built in. Its cells carry a ToggleListItem_Legacy. Newer screens put
/// a ListToggle beside a free list.
#pragma once

#include "ui/components/lists/AbstractList.h"
#include "ui/framework/views/ToggleView.h"

namespace game {

/// A subclass lists `FIELD(maxSelectableCount), FIELD(isToggleMode)`.
template <class T>
class ToggleList_Legacy : public AbstractListWithType<T> {
public:
    using typename AbstractListWithType<T>::ItemList;
    static constexpr std::int32_t NoLimit = -1;

    const ItemList& SelectedItems() const { return m_selectedItems; }
    int SelectedCount() const { return static_cast<int>(m_selectedItems.size()); }
    // With a limit of 5 and three records this still gives 5; only NoLimit follows the list's
    // length.
    int SelectableCount() const { return maxSelectableCount == NoLimit ? this->ItemCount() : maxSelectableCount; }
    bool IsPossibleToAdd() const { return maxSelectableCount == NoLimit || SelectedCount() < maxSelectableCount; }

    bool IsToggleMode() const { return isToggleMode; }
    virtual void SetUseToggle(bool use) {
        isToggleMode = use;
        // Only the choice is dropped here; a cell takes the new mode when SetViewBase next fills
        // it.
        if (!use) m_selectedItems.clear();
    }

    // In toggle mode each call flips one record. With a limit of 2 and A and B chosen, a call for
    // C changes nothing; a call for A removes it, and then C can be added.
    void SetSelected(int index) override {
        const AbstractList::Cell view = this->GetView(index);
        const std::shared_ptr<T> item = this->GetItem(index);
        // A record without a cell at the moment can't be chosen or dropped here.
        if (!view || !item) return;
        if (!isToggleMode) {
            Check(view, false);
            AbstractList::SetSelected(index);
            return;
        }
        // Found before the list changes, so below, a negative place means that the record has just
        // been added.
        const int place = IndexOfRecord(m_selectedItems, item);
        if (place >= 0)
            m_selectedItems.erase(m_selectedItems.begin() + place);
        else if (IsPossibleToAdd())
            m_selectedItems.push_back(item);
        else
            return;
        // The base's single selection mark stays off in toggle mode; the check mark alone shows
        // the choice.
        view->SetSelected(false);
        Check(view, place < 0);
    }

protected:
    void SetViewBase(int index, const AbstractList::Cell& view, const ComponentItemDataRef& item) override {
        if (const auto toggle = view->GetComponent<ToggleListItem_Legacy>()) toggle->SetToggleMode(isToggleMode);
        AbstractList::SetViewBase(index, view, item);
        // Both marks are written at each filling, because the cell may still carry those of
        // another record.
        view->SetSelected(!isToggleMode && index == this->SelectedIndex());
        Check(view, isToggleMode && IndexOfRecord(m_selectedItems, std::dynamic_pointer_cast<T>(item)) >= 0);
    }

    std::int32_t maxSelectableCount = NoLimit;
    bool isToggleMode = false;

private:
    static void Check(const AbstractList::Cell& view, bool isChecked) {
        if (const auto toggle = view->GetComponent<ToggleListItem_Legacy>()) toggle->SetSelected(isChecked);
    }

    // In the order of choosing; removing one keeps the order of the rest.
    ItemList m_selectedItems;
};

} // namespace game
