/// The panel about souls. It takes no materials and sends nothing: it tells of a soul, and presents one that was made.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "screens/medal/upgrade/UpgradeInfoPanel.h"
#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class SetByCharacter;
struct CreateSoulResponse;

class SoulInfoPanelUI : public UpgradeInfoPanel {
    ENGINE_CLASS(SoulInfoPanelUI, UpgradeInfoPanel)

public:
    Material mainMaterial() const override { return m_mainMaterial; }
    void AssignMainMaterial(Material material) override { m_mainMaterial = std::move(material); }
    bool AddMaterial(Material material) override { return true; }
    bool IsExist(const Material& material) const override { return false; }
    bool RemoveMaterial(Material material) override { return false; }
    Materials GetMaterials() const override { return {}; }
    /// Empties its texts.
    void ClearMaterials() override;
    bool CheckAndRefreshMaterials() override { return false; }
    void UpdateCurrentInfo() override {}
    void OnClickUpgradeButton() override {}
    void RequestCreateSoul() {}

    void OpenPopupSoulDetail(std::int32_t itemID) { StartRoutine(OpenView(itemID)); }
    /// Nothing opens for an item that the table doesn't have.
    engine::Routine OpenView(std::int32_t itemID);
    engine::Routine PlayResultEffect(Response response) override;
    void OnEndCreateSoul();

private:
    void OnRecvRequestCreateSoul(const CreateSoulResponse& response);

    engine::Ref<UpgradeMaterialSlots> medalSlots;
    Parts::TextRef soulNameText;
    Parts::TextRef soulDescText;
    Parts::TextRef mainMedalNameText;
    engine::Ref<engine::ClipPlayer> resultAnimation;
    engine::AssetRef<engine::AnimationClip> resultClip;
    std::vector<Parts::ObjectRef> createSoulReadyEffects;

    Material m_mainMaterial;
};

/// The place of a medal. It keeps a material, and draws nothing itself.
class SoulChangeUISlot : public engine::Component {
    ENGINE_CLASS(SoulChangeUISlot, engine::Component)

public:
    bool isEmpty() const { return !data; }
    /// Compares the unique ids.
    bool IsSame(const UpgradeMaterial* material) const;
    void Set(const UpgradeMaterial* material) {}

    std::shared_ptr<UpgradeMaterial> data;

protected:
    void OnCreate() override;

private:
    Parts::ObjectRef root;
    Parts::TextRef level;
    Parts::ObjectRef rank;
    Parts::TextRef charName;

    std::vector<engine::Ref<SetByCharacter>> setByCharData;
};

class PopupSoulDetail : public ViewControllerInModal {
    ENGINE_CLASS(PopupSoulDetail, ViewControllerInModal)

public:
    void Initialize(const THItemList& info);
    void OnClickResultPopupOK();

    /// Raised before it closes by its button.
    engine::BoundEvent<> OnComplete;

private:
    Parts::TextRef soulNameText;
    Parts::TextRef soulDescText;
};

} // namespace game
