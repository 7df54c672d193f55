/// What the lists of the ranking popup share. What a list has fetched is kept, by the category's id, until the server
/// works the rankings out again.
#pragma once

#include "core/scene/SceneObjects.h"
#include "screens/social/ranking/RankingPopup.h"
#include "ui/components/lists/GridList.h"

namespace game {

template <class T>
class RankingList : public GridList<T> {
public:
    using typename GridList<T>::Item;
    using typename GridList<T>::ItemList;

    /// For the drop-down. An index outside the popup's categories changes nothing.
    void SelectCategory(std::int32_t index) {
        if (!SundriesFunc::IsValid(Popup().categoryList(), index)) return;
        m_selectedIndex = index;
        m_wantedCategory = SelectedCategory().categoryID;
        m_dicRankingData.contains(m_wantedCategory) ? ShowCategory(m_wantedCategory) : Request(m_wantedCategory);
    }

protected:
    static constexpr std::int32_t NoCategory = -1;

    virtual void Request(std::int32_t categoryID) = 0;
    /// The list is empty for one that isn't kept.
    virtual void ShowCategory(std::int32_t categoryID) = 0;

    RankingPopup& Popup() {
        if (!m_popup) m_popup = SundriesFunc::FindInParents<RankingPopup>(&this->Owner());
        return *m_popup;
    }
    RankingCategoryData SelectedCategory() { return SundriesFunc::SafeGet(Popup().categoryList(), m_selectedIndex); }

    std::map<std::int32_t, ItemList> m_dicRankingData;
    std::int32_t m_selectedIndex = -1;
    std::int32_t m_wantedCategory = NoCategory; // a late reply for another is only kept

private:
    engine::Ref<RankingPopup> m_popup;
};

} // namespace game
