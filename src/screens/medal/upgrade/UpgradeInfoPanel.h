/// What the upgrade screen and its owned lists ask of the panel of one kind of upgrade.
#pragma once

#include "net/http/Listening.h"
#include "records/medals/MedalData.h"
#include "state/inventory/QZItem.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class UpgradeUI;

/// A material is a record of an owned list, which the list empties when its medal or item is gone.
class UpgradeInfoPanel : public Listening<View> {
    ENGINE_CLASS(UpgradeInfoPanel, Listening<View>)

public:
    using Material = std::shared_ptr<BaseItemData>;
    /// Null for a place without a material.
    using Materials = ItemListOf<BaseItemData>;
    using Response = std::shared_ptr<const HttpResponsePacket>;
    using UpgradeReadyEvent = engine::BoundEvent<bool>;

    // The choice.

    /// What is being upgraded; null for none.
    virtual Material mainMaterial() const = 0;
    virtual void AssignMainMaterial(Material material) = 0;
    /// A check that refuses it tells the player why.
    virtual bool AddMaterial(Material material) = 0;
    virtual bool IsExist(const Material& material) const = 0;
    virtual bool RemoveMaterial(Material material) = 0;
    virtual Materials GetMaterials() const = 0;
    virtual void ClearMaterials() = 0;
    /// Drops the materials that can't be used any more. True when there was one.
    virtual bool CheckAndRefreshMaterials() = 0;
    /// How many of a stack its cell shows as chosen.
    virtual void SetSelectedQZItemCount(const Material& material, std::int32_t selectQty);
    static QZItem::StackItemType GetStackType(const Material& material);

    /// Follows every change of the choice; panels draw themselves here.
    virtual void UpdateCurrentInfo();
    float lastUpdateTime() const { return m_lastUpdateTime; }
    /// Counts the changes, also those within one tick of that clock.
    std::uint32_t updateCount() const { return m_updateCount; }

    // How the owned lists look beside the panel. Every record is dimmed or not before a sort compares it.

    virtual void SetMedalsDim(MedalData& medal) {}
    virtual void SetItemsDim(RewardItemData& item) {}
    virtual int CustomMedalSortDelegate(const MedalData& first, const MedalData& second) const { return 0; }
    virtual int CustomItemSortDelegate(const RewardItemData& first, const RewardItemData& second) const { return 0; }
    virtual bool CustomItemFilter(const BaseItemData& item) const { return true; }

    /// The screen around it comes back, or is being covered or closed.
    virtual void OnScreenAppears(bool appears) {}

    // The upgrade.

    virtual void OnClickUpgradeButton() = 0;
    virtual engine::Routine PlayResultEffect(Response response) = 0;
    /// Plays the result between two events. The second is raised also when the result is cut short.
    engine::Routine PlayEventAndResultEffect(Response response);

    /// The screen around the panel.
    engine::Ref<UpgradeUI> upgradeBaseUI();

    engine::BoundEvent<> onPreShowResult;
    engine::BoundEvent<> onPostShowResult;

protected:
    static bool IsStack(const Material& material) { return GetStackType(material) == QZItem::StackItemType::Stack; }
    /// A record of that many of a stack.
    static Material UnitsOf(const BaseItemData& stack, std::int32_t quantity);
    /// Plays the result of a reply that reports success. A covered panel leaves it to the one above.
    template <class Reply>
    void PresentResult(const Reply& response) {
        if (response.IsSuccess() && IsInFront())
            StartRoutine(PlayEventAndResultEffect(std::make_shared<Reply>(response)));
    }

    /// Whether the screen around it isn't covered.
    bool IsInFront();

private:
    float m_lastUpdateTime = 0.0f;
    std::uint32_t m_updateCount = 0;
    engine::Ref<UpgradeUI> m_UpgradeBaseUI;
};

/// Holds a panel on the screen, and raises its two events as its own.
class UpgradeInfoPanelPrefabParts : public PrefabPartsWithType<UpgradeInfoPanel> {
    ENGINE_CLASS(UpgradeInfoPanelPrefabParts, PrefabPartsWithType<UpgradeInfoPanel>)

public:
    engine::BoundEvent<>& onPreShowResult() { return m_OnPreShowResult; }
    engine::BoundEvent<>& onPostShowResult() { return m_OnPostShowResult; }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnPreShowResult() { m_OnPreShowResult.Call(); }
    void OnPostShowResult() { m_OnPostShowResult.Call(); }

    engine::BoundEvent<> m_OnPreShowResult;
    engine::BoundEvent<> m_OnPostShowResult;
};

} // namespace game
