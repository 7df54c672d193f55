/// What stands beside the owned lists of the upgrade screen: they hand touches to the open panel, and let it filter.
#pragma once

#include "ui/parts/lists/OwnedSelections.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {

class UpgradeUI;

/// A touch chooses a material, or takes it back.
class UpgradeItemListSelect : public MyItemsSingleSelect {
    ENGINE_CLASS(UpgradeItemListSelect, MyItemsSingleSelect)

public:
    void OnClickView(int index, const Item& data) override;
    bool SetSelected(const Marker& marker, const Item& data) override;
    /// For when the player's things have changed: says so if that has cost a material.
    void CheckAndRefreshSelected();

protected:
    void OnDisable() override { m_notice.Stop(); }

private:
    engine::Routine ShowNotice();

    engine::Ref<UpgradeUI> _upgradeBaseUI;
    engine::RoutineHandle m_notice;
};

/// A touch offers the experience item to the medal that is being levelled.
class UpgradeConsumableListSelect : public MyItemsSingleSelect {
    ENGINE_CLASS(UpgradeConsumableListSelect, MyItemsSingleSelect)

public:
    void OnClickView(int index, const Item& data) override;
    bool SetSelected(const Marker& marker, const Item& data) override;
    /// Ends when the popup has closed.
    static engine::Routine OpenPopup(std::shared_ptr<MyMedalData> medalData, std::shared_ptr<MyItemData> itemData,
                                     bool showClosePopupOnly);

private:
    engine::Ref<UpgradeUI> upgradeBaseUI;
};

/// Each source needs one of its own.
class UpgradeItemFilter : public MyItemsFromFilter {
    ENGINE_CLASS(UpgradeItemFilter, MyItemsFromFilter)

public:
    bool CheckItemIsValid(const BaseItemData& item) override;
    bool IsModified() override;

private:
    engine::Ref<UpgradeUI> _upgradeBaseUI;
    std::uint32_t m_seenUpdateCount = 0;
};

} // namespace game
