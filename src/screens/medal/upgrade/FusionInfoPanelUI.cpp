#include "screens/medal/upgrade/FusionInfoPanelUI.h"

#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/TextCase.h"
#include "engine/objects/Clock.h"
#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "screens/medal/upgrade/FusionResultPopup.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Ref;
using MaterialChecks::Refuse;
using TableEnum::ItemType;

CLASS_TABLE(FusionInfoPanelUI, NEEDED_FIELD(resultClip), FIELD(selectRecipeEffect), NEEDED_FIELD(recipeUI),
            FIELD(onMainMaterialReady), FIELD(onSubMaterialReady), FIELD(onUpgradeReady), FIELD(onSetRecipeAndEmpty),
            METHOD(OnClickFusionRecipe), METHOD(OnClickRecipeItem), METHOD(OnClickInvalidUpgrade),
            METHOD(OnRecvRequestFusion), PROTOCOL_METHOD("FusionFennik", Last))

namespace {

constexpr const char* NotInRecipe = "CHAR_FUSION_SELECT_MATERIAL_FAIL";
/// Seconds for which the result waits for the new medal's model.
constexpr double LongestModelWait = 0.5;

} // namespace

// What may be chosen

std::int32_t FusionInfoPanelUI::RequireMedalLevel(TableEnum::RANK rank) {
    return SundriesFunc::GetGameConfigInt("CHAR_FUSION_" + engine::ToUpper(engine::EnumText(rank)) + "_CONDITION_LEVEL",
                                          std::numeric_limits<std::int32_t>::max());
}

std::int32_t FusionInfoPanelUI::RequirePlayerLevel() {
    return SundriesFunc::GetGameConfigInt("CHAR_FUSION_UNLOCK_LEVEL");
}

bool FusionInfoPanelUI::IsAvailableMainMaterialStatic(const THCharFusion* recipe, const Ref<QZMedal>& medal,
                                                      ShowAlert alert, LockedMedals lockedMedals) {
    if (!recipe || !medal) return false;
    const bool fits = medal->charListTableID() == recipe->baseCharID &&
                      (medal->curRank() != medal->baseRank() ||
                       medal->level() >= RequireMedalLevel(static_cast<TableEnum::RANK>(medal->curRank())));
    if (!fits) return Refuse(alert, NotInRecipe);
    return lockedMedals == LockedMedals::Included || MaterialChecks::MaySpendMedal(medal, alert);
}

bool FusionInfoPanelUI::IsAvailableSubMaterialStatic(const THCharFusion* recipe, const unique::id& id, ShowAlert alert,
                                                     LockedMedals lockedMedals) {
    if (!recipe) return false;
    const auto type = static_cast<ItemType>(recipe->materialType);
    if (QZMedal::IsQZMedalType(type)) {
        const Ref<QZMedal> medal = QZMedal::Search(id);
        const bool fits = medal && medal->charListTableID() == recipe->materialID &&
                          (medal->curRank() > medal->baseRank() || medal->level() >= recipe->materialValue);
        if (!fits) return Refuse(alert, NotInRecipe);
        return lockedMedals == LockedMedals::Included || MaterialChecks::MaySpendMedal(medal, alert);
    }
    const Ref<QZItem> item = QZItem::IsQZItemType(type) ? QZItem::Search(id) : nullptr;
    const bool isEquipment = QZItem::IsEquipItemType(type);
    if (!item || (isEquipment ? item->itemBase()->itemGroupID : item->itemID()) != recipe->materialID)
        return Refuse(alert, NotInRecipe);
    if (isEquipment && item->isEquipped) return Refuse(alert, "FUSION_ITEM_SLOT_MSG");
    return item->qty() >= FusionRecipeItem::GetRequireMaterialCount(*recipe) || Refuse(alert, NotInRecipe);
}

bool FusionInfoPanelUI::IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const {
    return IsAvailableMainMaterialStatic(currentRecipe, MaterialChecks::OwnedMedalOf(&material), alert,
                                         LockedMedals::Refused);
}

bool FusionInfoPanelUI::IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& material,
                                               ShowAlert alert) const {
    return IsAvailableSubMaterialStatic(currentRecipe, material.UniqueID(), alert, LockedMedals::Refused);
}

bool FusionInfoPanelUI::IsUsable(const BaseItemData& record) const {
    return IsAvailableMainMaterialStatic(currentRecipe, MaterialChecks::OwnedMedalOf(&record), ShowAlert::No,
                                         LockedMedals::Included) ||
           IsAvailableSubMaterialStatic(currentRecipe, record.UniqueID(), ShowAlert::No, LockedMedals::Included);
}

bool FusionInfoPanelUI::WillBeMainMaterial(const BaseItemData& material) const {
    return !IsExistMainMaterial() && IsAvailableMainMaterial(material, ShowAlert::No);
}

bool FusionInfoPanelUI::IsPossibleToAddMaterial(const BaseItemData& material) const {
    if (!currentRecipe) return false;
    if (material.ItemID() == currentRecipe->baseCharID)
        return !IsExistMainMaterial() && IsAvailableMainMaterial(material, ShowAlert::Yes);
    if (IsExistSubMaterial()) return Refuse(ShowAlert::Yes, NotInRecipe);
    return IsAvailableSubMaterial(nullptr, material, ShowAlert::Yes);
}

bool FusionInfoPanelUI::CustomItemFilter(const BaseItemData& item) const {
    const ItemType type = item.ItemType();
    return type == ItemType::Char || QZItem::IsEquipItemType(type) || type == ItemType::Char_Exp;
}

// The choice

void FusionInfoPanelUI::OnClickRecipeItem(int index, std::shared_ptr<FusionRecipeItems::ViewItem> viewData) {
    currentRecipe = viewData ? viewData->fusion : nullptr;
    previewMainMaterial = FusionRecipeItem::GetData(currentRecipe, FusionMaterialType::Main);
    previewSubMaterial = FusionRecipeItem::GetData(currentRecipe, FusionMaterialType::Sub);
    previewRewardMaterial = FusionRecipeItem::GetData(currentRecipe, FusionMaterialType::Reward);
    ClearMaterials();
    UpdateCurrentInfo();
}

void FusionInfoPanelUI::SetSubMaterial(const Material& material) {
    SetUnitsAsSubMaterial(material, FusionRecipeItem::GetRequireMaterialCount(*currentRecipe));
}

void FusionInfoPanelUI::UpdateCurrentInfo() {
    Base::UpdateCurrentInfo();
    upgradeBaseUI()->RefreshInventory(false);
    ShowMaterials();
    const bool hasMain = IsExistMainMaterial();
    const bool hasSub = IsExistSubMaterial();
    onMainMaterialReady.Call(hasMain);
    onSubMaterialReady.Call(hasSub);
    onUpgradeReady.Call(hasMain && hasSub);
    onSetRecipeAndEmpty.Call(currentRecipe && !hasMain && !hasSub);
}

void FusionInfoPanelUI::ShowMaterials() {
    const bool hasMain = IsExistMainMaterial();
    const bool hasSub = IsExistSubMaterial();
    const Materials shown{hasMain ? mainMaterial() : previewMainMaterial, hasSub ? subMaterial() : previewSubMaterial,
                          previewRewardMaterial};
    materialSlots->SetItems(shown);
    materialSlots->SetViewWithRecipe(shown[0], hasMain, FusionMaterialType::Main);
    materialSlots->SetViewWithRecipe(shown[1], hasSub, FusionMaterialType::Sub);
    materialSlots->SetViewWithRecipe(shown[2], hasMain && hasSub, FusionMaterialType::Reward);
}

// Asking

void FusionInfoPanelUI::OnClickUpgradeButton() {
    MessageBox::ShowSelection(StringMng::Get("CHAR_FUSION_POP_TITLE"), StringMng::Get("CHAR_FUSION_INFO"),
                              StringMng::Get("FUSION_POPUP_OK"), {this, [this] { RequestFusion(); }});
}

void FusionInfoPanelUI::OnClickInvalidUpgrade() {
    MessageAlarmUI::Refuse("CHAR_FUSION_ALERT_WRONGRECIPE");
}

void FusionInfoPanelUI::RequestFusion() {
    if (!IsExistMainMaterial() || !IsExistSubMaterial()) return;
    FusionRequest request;
    request.fusionType = currentRecipe->fusionType;
    request.baseMedalNo = mainMaterial()->UniqueID().osn;
    request.materialNo = subMaterial()->UniqueID().osn;
    request.materialType = currentRecipe->materialType;
    request.materialVal = currentRecipe->materialValue;
    SessionManager::Instance().RequestHttpPost(request);
}

// The result

void FusionInfoPanelUI::OnRecvRequestFusion(const FusionResponse& response) {
    PresentResult(response);
}

engine::Routine FusionInfoPanelUI::PlayResultEffect(Response response) {
    const auto& fusion = dynamic_cast<const FusionResponse&>(*response);
    const Ref<QZMedal> medal = fusion.medal ? QZMedal::Search(unique::id::Create(fusion.medal->medalNo)) : nullptr;
    Ref<FusionResultPopup> popup;
    {
        const BackKeyBlock backKeyBlock(upgradeBaseUI());
        onUpgradeReady.Call(false);
        if (medal) popup = CreateWaitingPopup<FusionResultPopup>();
        if (popup) popup->Initialize(medal, fusion.reward);
        const double patience = engine::Clock::Now() + LongestModelWait;
        while (popup && popup->IsLoading() && engine::Clock::Now() < patience)
            co_await engine::NextFrame();
        co_await PlayResultClip(GetComponent<engine::ClipPlayer>(), resultClip);
        if (popup) {
            popup->Open(Tween::No);
            popup->Play();
        }
    }
    OnClickRecipeItem(0, nullptr);
    while (popup)
        co_await engine::NextFrame();
    OnClickFusionRecipe();
}

} // namespace game
