/// What a touch on a list's cell means. A selection stands beside the list and holds records, not indexes, so it
/// outlasts sorting and refreshing. The template binds the two:
///
///     MyMedalItems { onClickView = [@/:MedalListSelect.OnClickView], onSetView = [@/:MedalListSelect.OnSetView] }
///
/// A list sets its cells again after a click, so the marks follow at once.
#pragma once

#include "ui/components/lists/ItemLists.h"
#include "ui/components/lists/ListItemSelect.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game {

/// For the class table of a selection: lets templates bind it also to lists of `Record`, which derives from its own.
#define SELECTS_FROM(Record)                                                                                           \
    ::engine::detail::DescribeMethod<Self, &Self::template OnClickViewOf<Record>>("OnClickView"),                      \
        ::engine::detail::DescribeMethod<Self, &Self::template OnSetViewOf<Record>>("OnSetView")
#define LIST_SELECT_MEMBERS FIELD(onSelectedData), METHOD(OnClickView), METHOD(OnSetView), METHOD(DeselectAll)
#define LIST_TOGGLE_MEMBERS                                                                                            \
    LIST_SELECT_MEMBERS, FIELD(maxMultiSelectCount), FIELD(alsoSelectSingleWhenSelectMulti),                           \
        FIELD(onSelectedMultiData), FIELD(onChangeToggleMode), METHOD(SetToggleMode)

/// One record at a time. `V` is the mark on the cells, a ListItemSelect.
template <class V, class T>
class ListSelect : public BindFiendsByViewTableEditor {
public:
    using Item = std::shared_ptr<T>;
    using Marker = engine::Ref<V>;
    using SelectDataEvent = engine::BoundEvent<Item>;

    /// Null for none.
    const Item& lastSelectedData() const { return m_lastSelectedData; }
    SelectDataEvent& OnSelectedData() { return onSelectedData; }

    virtual void OnClickView(int index, const Item& data) {
        if (IsPossibleToSelect(data)) SelectData(data);
    }
    virtual void OnSetView(const engine::Ref<ListItemView>& view, const Item& data) {
        SetSelected(view->GetComponent<V>(), data);
    }

    /// Tells the listeners also when it is selected already.
    virtual void SelectData(const Item& data) {
        m_lastSelectedData = data;
        onSelectedData.Call(data);
    }
    virtual void DeselectAll() { m_lastSelectedData.reset(); }
    virtual bool IsPossibleToSelect(const Item& data) { return true; }
    virtual bool IsSelected(const Item& data) {
        return m_lastSelectedData && IsSameRecord(m_lastSelectedData, data) && IsPossibleToSelect(data);
    }
    /// False without a mark.
    virtual bool SetSelected(const Marker& marker, const Item& data) {
        if (!marker) return false;
        marker->SetSelected(IsSelected(data));
        return true;
    }

    template <class Record>
    void OnClickViewOf(int index, std::shared_ptr<Record> data) {
        OnClickView(index, data);
    }
    template <class Record>
    void OnSetViewOf(engine::Ref<ListItemView> view, std::shared_ptr<Record> data) {
        OnSetView(view, data);
    }

protected:
    void OnCreate() override { DeselectAll(); }

    SelectDataEvent onSelectedData;

private:
    Item m_lastSelectedData;
};

/// In toggle mode several records at a time. `V` is a ListItemToggle or a ListItemPress.
template <class V, class T>
class ListToggle : public ListSelect<V, T> {
    using Single = ListSelect<V, T>;

public:
    using typename Single::Item;
    using typename Single::Marker;
    using ItemList = ItemListOf<T>;
    /// The record that came or went, and all that are selected.
    using SelectMultiDataEvent = engine::BoundEvent<Item, const ItemList&>;
    enum class AddResult : std::int32_t { Success = 0, AlreadyContains = 1, OverMax = 2 };

    bool toggleMode() const { return m_toggleMode; }
    /// Changes the mode alone: what is selected in either mode stays so.
    void SetToggleMode(bool isOn) {
        m_toggleMode = isOn;
        onChangeToggleMode.Call(isOn);
    }
    /// In the order of their selection.
    const ItemList& selectedMultiData() const { return m_selectedMultiData; }
    SelectMultiDataEvent& OnSelectedMultiData() { return onSelectedMultiData; }
    engine::BoundEvent<bool>& OnChangeToggleMode() { return onChangeToggleMode; }

    /// A second click on a record within half a second doesn't count.
    void OnClickView(int index, const Item& data) override {
        if (PreventDoubleClickManager::MayClick(ClickKeyOf(data))) SelectView(index, data);
    }
    virtual void SelectView(int index, const Item& data) {
        if (m_toggleMode) {
            if (IndexOfRecord(m_selectedMultiData, data) >= 0)
                OnClickDeselectMulti(index, data);
            else
                OnClickSelectMulti(index, data);
            if (!alsoSelectSingleWhenSelectMulti) return;
        }
        OnClickSelectSingle(index, data);
    }
    virtual void OnClickSelectSingle(int index, const Item& data) { Single::OnClickView(index, data); }
    virtual void OnClickSelectMulti(int index, const Item& data) {
        if (IsPossibleToSelectMulti(data)) SelectMultiData(data);
    }
    virtual void OnClickDeselectMulti(int index, const Item& data) {
        if (IsPossibleToDeselectMulti(data)) DeselectMultiData(data);
    }

    // These tell the listeners.

    virtual void SelectMultiData(const Item& data) {
        AddToSelectedMultiData(data);
        onSelectedMultiData.Call(data, m_selectedMultiData);
    }
    virtual void DeselectMultiData(const Item& data) {
        const Item going = data; // it may be the list's own entry
        RemoveFromSelectedMultiData(going);
        onSelectedMultiData.Call(going, m_selectedMultiData);
    }

    // These don't.

    virtual AddResult AddToSelectedMultiData(const Item& data) {
        if (IndexOfRecord(m_selectedMultiData, data) >= 0) return AddResult::AlreadyContains;
        if (!IsPossibleToSelectMulti(data)) return AddResult::OverMax;
        m_selectedMultiData.push_back(data);
        return AddResult::Success;
    }
    virtual bool RemoveFromSelectedMultiData(const Item& data) {
        const int place = IndexOfRecord(m_selectedMultiData, data);
        if (place >= 0) m_selectedMultiData.erase(m_selectedMultiData.begin() + place);
        return place >= 0;
    }
    virtual void Deselect(const Item& data) { RemoveFromSelectedMultiData(data); }
    /// Ends the selection of the present mode alone.
    void DeselectAll() override {
        if (!m_toggleMode) return Single::DeselectAll();
        for (const Item& data : ItemList(m_selectedMultiData))
            RemoveFromSelectedMultiData(data);
    }

    virtual bool IsPossibleToSelectMulti(const Item& data) {
        return maxMultiSelectCount == 0 || std::cmp_less(m_selectedMultiData.size(), maxMultiSelectCount);
    }
    virtual bool IsPossibleToDeselectMulti(const Item& data) { return true; }

    bool IsSelected(const Item& data) override { return m_toggleMode ? IsSelectedMulti(data) : IsSelectedSingle(data); }
    virtual bool IsSelectedMulti(const Item& data) { return IndexOfRecord(m_selectedMultiData, data) >= 0; }
    virtual bool IsSelectedSingle(const Item& data) { return Single::IsSelected(data); }

    bool SetSelected(const Marker& marker, const Item& data) override {
        return m_toggleMode ? SetSelectedMulti(marker, data) : SetSelectedSingle(marker, data);
    }
    virtual bool SetSelectedSingle(const Marker& marker, const Item& data) { return Single::SetSelected(marker, data); }
    virtual bool SetSelectedMulti(const Marker& marker, const Item& data) {
        if (!marker) return false;
        if constexpr (std::derived_from<V, ListItemPress>)
            marker->SetPressed(IsSelectedMulti(data));
        else
            marker->SetMultiSelected(IsSelectedMulti(data));
        return true;
    }

    std::int32_t maxMultiSelectCount = 0; ///< 0 for no limit.
    bool alsoSelectSingleWhenSelectMulti = false;

protected:
    SelectMultiDataEvent onSelectedMultiData;
    engine::BoundEvent<bool> onChangeToggleMode;

private:
    /// Below 0, since the guard's other keys are the numbers of objects.
    static std::int32_t ClickKeyOf(const Item& data) {
        const std::uintptr_t place = reinterpret_cast<std::uintptr_t>(data.get()) / alignof(std::max_align_t);
        return -1 - static_cast<std::int32_t>(place % std::numeric_limits<std::int32_t>::max());
    }

    bool m_toggleMode = false;
    ItemList m_selectedMultiData;
};

} // namespace game
