/// A list whose places the template draws: each ItemParent below it takes the cell of one record, as the days of a
/// calendar do. Cells come from the view pool.
#pragma once

#include "core/util/SafeGet.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

#include <map>

namespace game {

class ItemParent : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ItemParent, BindFiendsByViewTableEditor)

public:
    std::int32_t viewType = 0; ///< Which of the list's templates stands here.
    std::string parameters;    ///< For its cell.
};

class ListWithItemParentsBase : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ListWithItemParentsBase, BindFiendsByViewTableEditor)

public:
    using Cell = engine::Ref<ListItemView>;

    virtual int DataCount() const = 0;
    /// Places without a record are switched off; records without a place aren't shown.
    void RefreshViews(Tween tween = Tween::No);
    virtual void RemoveAllViews();

    /// The cells that are shown, in order.
    const std::vector<Cell>& ItemViews() const { return m_items; }
    /// Absent for none.
    Cell GetView(int viewType, int index) const;
    /// Absent when the record has a cell already, or none is to be had.
    Cell CreateView(int viewType, int index);

    const std::vector<engine::AssetRef<engine::GameObject>>& BaseObjects() const { return baseObjects; }
    /// 1 without templates.
    int BaseObjectCount() const { return std::max(1, static_cast<int>(baseObjects.size())); }

protected:
    /// Null outside the list.
    virtual ComponentItemDataRef DataAt(int index) const = 0;
    void SetViews(Tween tween);

    void OnCreate() override;

private:
    void ShowCell(int viewType, int index, engine::GameObject& place, const std::string& parameters, Tween tween);

    std::vector<engine::AssetRef<engine::GameObject>> baseObjects;
    engine::Ref<engine::GameObject> itemRoot;

    /// None before the creation step: the cells then stand directly below the root.
    std::optional<std::vector<engine::Ref<ItemParent>>> m_itemParents;
    std::map<std::pair<int, int>, Cell> m_viewsByIndex; // by view type and index
    std::vector<Cell> m_items;
};

template <class T>
class ListWithItemParents : public ListWithItemParentsBase {
public:
    using ItemList = ItemListOf<T>;

    /// Null until it is set.
    const SharedItemListOf<T>& Datas() const { return m_datas; }
    int DataCount() const final { return m_datas ? static_cast<int>(m_datas->size()) : 0; }
    /// A null list changes nothing.
    void SetDatas(SharedItemListOf<T> datas, Tween tween = Tween::No) {
        if (!datas) return;
        m_datas = std::move(datas);
        RefreshViews(tween);
    }
    void SetDatas(ItemList datas, Tween tween = Tween::No) {
        SetDatas(std::make_shared<ItemList>(std::move(datas)), tween);
    }

private:
    ComponentItemDataRef DataAt(int index) const final {
        return m_datas ? SundriesFunc::SafeGet(*m_datas, index) : nullptr;
    }

    SharedItemListOf<T> m_datas;
};

} // namespace game
