/// The list of the shop's picks, each of which leads to its odds.
#pragma once

#include "core/CustomEventManager.h"
#include "screens/gacha/GachaInfoTapPopup.h"
#include "ui/parts/families/CollectionParts.h"

namespace game {

class GachaCoinInfoItem : public SetToAllGachaGroupComponents {
    ENGINE_CLASS(GachaCoinInfoItem, SetToAllGachaGroupComponents)

public:
    void OnClickOpenInfomation();
};

/// Nothing in its cells changes with time, so only new lists of the shop refresh it.
class GachaCoinInfoItems : public GachaGrid<GachaGroupData>, public IEventListener {
    ENGINE_CLASS(GachaCoinInfoItems, GachaGrid<GachaGroupData>)

public:
    /// Builds the list, which is shown from that pick on.
    void Set(std::int32_t pickID);
    static ItemList GetGachaGroup();

    using Base::SetItems;
    void SetItems(bool withTween) override;

    void OnRefreshShop();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::int32_t currentPickID = 0;
};

NAMED_CLASS(GachaCoinInfoItemsView, View)

class GachaCoinInfoPopup : public ViewControllerInModal {
    ENGINE_CLASS(GachaCoinInfoPopup, ViewControllerInModal)

public:
    static engine::Routine OpenView(std::int32_t currentPickID);

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<GachaCoinInfoItems> Items;
};

} // namespace game
