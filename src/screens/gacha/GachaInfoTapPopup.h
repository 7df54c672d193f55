/// The odds of a gacha or of a random box: what can be got, and how likely each thing and each rank is.
#pragma once

#include "records/items/ItemData.h"
#include "records/server/ShopRecords.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class MyItemSimplePrefabParts;
struct GetPickNoticeListResponse;

/// One thing with its chance.
class GachaProbItem : public SetToAllComponentItemDataComponentsWithType<RandomPickNoticeInfo> {
    ENGINE_CLASS(GachaProbItem, SetToAllComponentItemDataComponentsWithType<RandomPickNoticeInfo>)

protected:
    bool Set() override;

private:
    engine::Ref<MyItemSimplePrefabParts> prefabParts;
    std::vector<engine::Ref<SetToAllComponentItemDataComponents>> setByComp; // get the thing too
    engine::Ref<LocalizeText> probText;
};

/// A grid that is filled at one time, and shown at another.
template <class T>
class GachaGrid : public GridList<T> {
public:
    using GridList<T>::SetItems;
    void SetItems() { SetItems(true); }
    virtual void SetItems(bool withTween) { SetItems(list, ShowItems::Now, withTween ? Tween::Yes : Tween::No); }

protected:
    ItemListOf<T> list;
};

class GachaProbItems : public GachaGrid<RandomPickNoticeInfo> {
    ENGINE_CLASS(GachaProbItems, GachaGrid<RandomPickNoticeInfo>)

public:
    /// All lines but those of the ranks.
    void Set(const RecordList<RandomPickNoticeInfo>& notices);
};

class GachaPickItems : public GachaGrid<BaseItemData> {
    ENGINE_CLASS(GachaPickItems, GachaGrid<BaseItemData>)

public:
    /// The characters and items that the lines name.
    void Set(const RecordList<RandomPickNoticeInfo>& notices);
};

class GachaInfoTapPopup : public ViewControllerInModal {
    ENGINE_CLASS(GachaInfoTapPopup, ViewControllerInModal)

public:
    static engine::Routine OpenView(std::int32_t pickID, std::string titleKey);

protected:
    /// Asks the server, which leaves the lines out while those that are held are of its version.
    void OnViewWillAppear(bool first) override;

private:
    void OnRecvNotices(bool result, const GetPickNoticeListResponse& response);
    void SetLayout(std::int32_t pickID);
    void SetGradeProb();

    engine::Ref<LocalizeText> titleLabel;
    engine::Ref<LocalizeText> listTab;
    engine::Ref<LocalizeText> probTab;
    engine::Ref<engine::GameObject> probHeaderRoot;
    std::vector<engine::Ref<LocalizeText>> gradeProbLabels; // from E to S
    engine::Ref<GachaProbItems> probItems;
    engine::Ref<GachaPickItems> pickItems;
    engine::BoundEvent<> OnRecvPickNoticeList; // the lists are filled, and wait to be shown

    std::shared_ptr<RandomPickNoticeInfoData> randomPickData;
};

} // namespace game
