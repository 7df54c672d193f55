/// The selection of the lists on maps, which can give one cell a second mark.
#pragma once

#include "ui/components/lists/ListSelect.h"
#include "ui/parts/Pieces.h"

namespace game {

class SubItemInMapSelect : public ListItemSelect {
    ENGINE_CLASS(SubItemInMapSelect, ListItemSelect)

public:
    /// False without that mark.
    bool SetSelectedSub(bool isSelected);

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> selectedSub;

    bool m_isSet = false; // a cell gets its record before it is first active
};

#define SUB_ITEMS_SELECT_MEMBERS LIST_SELECT_MEMBERS, METHOD(SetSelectedSub), METHOD(ClearSelectedSub)

/// `V` is a SubItemInMapSelect. What counts as selected goes by a record's key, not by the player's touch.
template <class V, class T>
class SubItemsInMapSelect : public ListSelect<V, T> {
public:
    using typename ListSelect<V, T>::Item;
    using typename ListSelect<V, T>::Marker;

    /// That cell gets the selection's mark, and with `selected` the second one too.
    void SetSelectedSub(std::int32_t subID, bool selected) {
        selectedSubID = subID;
        selectedSub = selected;
    }
    void ClearSelectedSub() { SetSelectedSub(0, false); }

    bool IsSelected(const Item& data) override { return data && data->key == selectedSubID; }
    bool SetSelected(const Marker& marker, const Item& data) override {
        if (!ListSelect<V, T>::SetSelected(marker, data)) return false;
        marker->SetSelectedSub(selectedSub && IsSelected(data));
        return true;
    }

private:
    std::int32_t selectedSubID = 0;
    bool selectedSub = false;
};

} // namespace game
