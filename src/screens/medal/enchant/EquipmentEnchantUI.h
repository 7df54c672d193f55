/// The screen that enchants one piece of equipment, the target. Other equipment and enhancement items, the materials,
/// raise its chance; the server draws.
#pragma once

#include "net/http/Listening.h"
#include "screens/medal/enchant/EnchantMaterialSlot.h"
#include "screens/medal/inventory/InventoryDetailEquip.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/OnUpdateItems.h"

namespace engine {
class Animator;
class Image;
class Sprite;
} // namespace engine

namespace game {

class CheckPlayingAnimatorComponent;
class LocalizeText;
class MyQZItemsPrefabParts;
class ToggleSwitch;
struct EnchantItemResponse;

struct EquipmentEnchantUIViewData : IViewControllerData {
    EquipmentEnchantUIViewData() = default;
    explicit EquipmentEnchantUIViewData(std::shared_ptr<MyItemData> itemData)
        : itemData(std::move(itemData)), isFilled(true) {}

    std::string viewName() const override { return "EquipmentEnchantUI"; }
    bool has() const override { return isFilled; }

    std::shared_ptr<MyItemData> itemData; ///< The screen begins without a target unless it is equipment.
    bool isFilled = false;
};

class EquipmentEnchantUI : public Listening<ViewControllerInWithData<EquipmentEnchantUIViewData>> {
    ENGINE_CLASS(EquipmentEnchantUI, Listening<ViewControllerInWithData<EquipmentEnchantUIViewData>>)

public:
    using ItemRef = std::shared_ptr<MyItemData>;

    /// The grades of chance, the best first. Each name is the key of its least points and of its word.
    enum class Prob : std::int32_t {
        CHAR_EQUIP_UPGRADE_PROB_1,
        CHAR_EQUIP_UPGRADE_PROB_2,
        CHAR_EQUIP_UPGRADE_PROB_3,
        CHAR_EQUIP_UPGRADE_PROB_4,
        CHAR_EQUIP_UPGRADE_PROB_5,
        Max,
    };

    static constexpr int TargetSlotIndex = 999;

    bool IsPossibleToSelectInEquipmentEnchantUI(const ItemRef& item, bool showAlert) const;
    bool IsExist(const ItemRef& item) const { return IsExistsInMainSlot(item) || IsExistInMaterialSlot(item); }
    bool IsExistsInMainSlot(const ItemRef& item) const { return targetEquipSlotUI->IsSame(item); }
    bool IsExistInMaterialSlot(const ItemRef& item) const { return CountInMaterialSlots(item) > 0; }

    // For the template.
    void OnClickItem(ItemRef item);
    void OnClickSlot(engine::Ref<EnchantMaterialSlot> slot);
    void OnPressSlot(int index);
    void OnPressView_Equip(int index, ItemRef item);
    void OnPressView_Consume(int index, ItemRef item) {}
    void OnClickUpgradeButton();

    void OnSelectedInPopup(InventoryDetailEquip::ButtonAction action, const ItemRef& item) { OnClickItem(item); }
    void RequestEnchantEquip();

protected:
    void OnFirstFrame() override;
    void OnDisable() override;
    void OnViewWillAppear(bool first) override;

private:
    static constexpr std::size_t GradeCount = static_cast<std::size_t>(Prob::Max);

    void Initialize();
    void TakeUpChoice();

    bool AddToTargetSlot(const ItemRef& item);
    bool AddToMaterialSlot(const ItemRef& item);
    void RemoveMaterialSlot(const ItemRef& item);
    void RemoveAllMaterialSlots();
    void ClearAllSlots();
    void AddOrRemoveSlot(const ItemRef& item);
    void AddOrRemoveEquipment(const ItemRef& item);
    void AddOrRemoveEnhancement(const ItemRef& item);
    std::int32_t CountInMaterialSlots(const ItemRef& item) const;

    /// A target at its last grade is taken out again, with a word in that tone.
    void UpdateCurrentInfo(MessageAlarmUI::Tone tone = MessageAlarmUI::Tone::News);
    void ShowSuccessRate();
    engine::Routine ShowPopupAsync(ItemRef item, bool selected);

    void OnRecvRequestCreateSoul(const EnchantItemResponse& response);
    engine::Routine PlayEnchant(bool succeeded, unique::id enchanted);
    void ShowReadyEffects(bool shows);
    void EndEnchantShow();

    engine::Ref<SetToAllMyItemComponents> detailInfo;
    std::vector<engine::Ref<engine::GameObject>> enchantReadyEffects;
    std::vector<engine::Ref<engine::Animator>> enchantReadyAnimtor;
    engine::Ref<InteractableOrNotButton> enchantButton;
    engine::Ref<MyQZItemsPrefabParts> myEquipItemsPrefabParts;
    engine::Ref<MyQZItemsPrefabParts> myConsumeItemsPrefabParts;
    engine::Ref<engine::GameObject> effectAnimatorRoot;
    engine::Ref<engine::GameObject> emptyObject;
    engine::Ref<LocalizeText> successRateText;
    engine::Ref<engine::Image> successRateBg;
    std::vector<engine::AssetRef<engine::Sprite>> successRateBgList; // by grade
    engine::Ref<ToggleSwitch> effectSwitch; // no target, the target alone, then one more for each material
    engine::Ref<EnchantMaterialSlot> targetEquipSlotUI;
    std::vector<engine::Ref<EnchantMaterialSlot>> materialSlots;

    ItemRef m_targetItemData;
    engine::Ref<CheckPlayingAnimatorComponent> m_checkPlayingAnimatorComponent;
    HeldItemLists m_updateInventoryComps;
    std::map<std::int64_t, ItemRef> m_selectedStackItemDic; // the lists' records, whose cells tell how many are placed
    std::array<std::int32_t, GradeCount> m_successProbData{};
    bool m_isFirst = true;
};

ENGINE_ENUM(EquipmentEnchantUI::Prob)

class OpenEquipmentEnchantUI : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenEquipmentEnchantUI, BindFiendsByViewTableEditor)

public:
    void OpenUI(std::shared_ptr<MyItemData> item);

private:
    static engine::Routine MakeAndOpen(std::shared_ptr<MyItemData> item);
};

} // namespace game
