/// The two ways in which a panel keeps its choice: what is upgraded and a row of materials, or it and one material.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "screens/medal/upgrade/MaterialChecks.h"
#include "screens/medal/upgrade/UpgradeInfoPanel.h"

namespace game {

class InteractableOrNotButton;
class ToggleSwitch;
class UpgradeMaterialSlots;

/// What both share: the owned lists dim what can't be chosen next, and show it last.
class MaterialsInfoPanel : public UpgradeInfoPanel {
    ENGINE_CLASS(MaterialsInfoPanel, UpgradeInfoPanel)

public:
    bool IsExistMainMaterial() const { return mainMaterial() != nullptr; }
    virtual bool IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const = 0;
    /// `main` is null while there is none.
    virtual bool IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& material,
                                        ShowAlert alert) const = 0;

    void SetMedalsDim(MedalData& medal) override { medal.showDim = !IsUsable(medal); }
    void SetItemsDim(RewardItemData& item) override { item.showDim = !IsUsable(item); }
    int CustomMedalSortDelegate(const MedalData& first, const MedalData& second) const override {
        return first.showDim - second.showDim;
    }
    int CustomItemSortDelegate(const RewardItemData& first, const RewardItemData& second) const override {
        return first.showDim - second.showDim;
    }

protected:
    /// As the main material while there is none, else as a material for that.
    virtual bool IsUsable(const BaseItemData& record) const;
    /// Draws the chosen materials as they are now: a medal may have grown elsewhere.
    virtual void ShowMaterials() = 0;
    /// Whether the list holds the material, or units of the same stackable item.
    static bool Holds(const Materials& list, const Material& material);

    engine::Ref<UpgradeMaterialSlots> materialSlots;
};

class MainAndMultiSubMaterialsInfoPanel : public MaterialsInfoPanel {
    ENGINE_CLASS(MainAndMultiSubMaterialsInfoPanel, MaterialsInfoPanel)

public:
    Material mainMaterial() const override { return itemDataList.empty() ? nullptr : itemDataList.front(); }
    void AssignMainMaterial(Material material) override;
    bool AddMaterial(Material material) override;
    bool IsExist(const Material& material) const override { return Holds(itemDataList, material); }
    /// With the main material all others go too.
    bool RemoveMaterial(Material material) override;
    Materials GetMaterials() const override { return itemDataList; }
    void ClearMaterials() override;
    bool CheckAndRefreshMaterials() override;

    bool IsMainMaterial(const Material& material) const;
    static bool IsMainMaterial(int index) { return index == 0; }
    /// Shows on the stack how many of its units are chosen.
    void SetSelectedQZItemsCount(const Material& material);
    void SetUpgradeButton(bool active);
    /// For the upgrade button while it is grey.
    void OnClickInvalidUpgrade();
    bool NeedThemeWarning() const { return MaterialChecks::HasThemeMedal(SubMaterials()); }

protected:
    virtual void RemoveSubMaterial(int index, const Material& material);
    virtual void AddOrSetMaterialToList(const Material& material);
    virtual void PreAddMainMaterial(const Material& material) = 0;
    virtual void PostAddMainMaterial(const Material& material) = 0;
    /// The place of the very record; -1 for none.
    virtual int GetIndexOfMaterial(const Material& material) const;
    virtual bool IsPossibleAddMaterial(const BaseItemData& material, ShowAlert alert) const;
    virtual bool IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const;
    virtual bool HasSpaceOfSubMaterial(const BaseItemData& material) const = 0;
    bool IsUsable(const BaseItemData& record) const override;
    void ShowMaterials() override;

    /// The sub materials with the empty places among them.
    std::span<const Material> SubMaterials() const;
    /// How many materials are chosen, the main one included.
    int ChosenCount() const;
    /// How many of the chosen materials the player still owns.
    int OwnedCount() const;
    void ShowEffectSwitch();

    void OnViewCreate() override;

    engine::Ref<InteractableOrNotButton> button;
    engine::Ref<ToggleSwitch> effectSwitch; // a look for each number of materials
    engine::AssetRef<engine::AnimationClip> resultClip;
    engine::BoundEvent<> onViewCreate;

    /// In the order of the slots, the main material first. A removed material leaves its place to the next one.
    Materials itemDataList;
};

class MainAndSubMaterialInfoPanel : public MaterialsInfoPanel {
    ENGINE_CLASS(MainAndSubMaterialInfoPanel, MaterialsInfoPanel)

public:
    Material mainMaterial() const override { return m_mainMaterial; }
    void AssignMainMaterial(Material material) override { m_mainMaterial = std::move(material); }
    virtual Material subMaterial() const = 0;
    virtual void AssignSubMaterial(Material material) = 0;

    /// True also for a material that is refused.
    bool AddMaterial(Material material) override;
    bool IsExist(const Material& material) const override { return Holds(GetMaterials(), material); }
    bool RemoveMaterial(Material material) override;
    /// For a click on a slot.
    void RemoveMaterial(int index, Material material) { RemoveMaterial(std::move(material)); }
    Materials GetMaterials() const override { return {mainMaterial(), subMaterial()}; }
    void ClearMaterials() override;
    bool CheckAndRefreshMaterials() override;

    bool IsExistSubMaterial() const { return subMaterial() != nullptr; }
    bool IsMainMaterial(const Material& material) const { return IsSameMaterial(material, mainMaterial()); }
    bool IsSubMaterial(const Material& material) const { return IsSameMaterial(material, subMaterial()); }

protected:
    virtual bool removeSubMaterialWhenRemoveMain() const = 0;
    virtual void SetMainMaterial(const Material& material) { AssignMainMaterial(material); }
    virtual void SetSubMaterial(const Material& material) { AssignSubMaterial(material); }
    virtual void RemoveMainMaterial() { AssignMainMaterial(nullptr); }
    virtual void RemoveSubMaterial();
    virtual bool IsSameMaterial(const Material& material, const Material& target) const;
    virtual bool WillBeMainMaterial(const BaseItemData& material) const { return !IsExistMainMaterial(); }
    virtual bool IsPossibleToAddMaterial(const BaseItemData& material) const = 0;

    /// Takes that many units of a stack as the sub material; anything else is taken as it is.
    void SetUnitsAsSubMaterial(const Material& material, std::int32_t quantity);

private:
    Material m_mainMaterial;
};

} // namespace game
