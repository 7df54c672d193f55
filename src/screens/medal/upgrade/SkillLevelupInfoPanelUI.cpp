#include "screens/medal/upgrade/SkillLevelupInfoPanelUI.h"

#include "core/util/GameConfig.h"
#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/medal/upgrade/SkillLevelupUI.h"
#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

using MaterialChecks::MedalOf;
using MaterialChecks::OwnedMedalOf;
using MaterialChecks::Refuse;
using TableEnum::ItemType;

CLASS_TABLE(SkillLevelupInfoPanelUI, NEEDED_FIELD(skilltreeButton), NEEDED_FIELD(toggleSwitch), FIELD(onUpdateInfo),
            METHOD(OnClickSkillTree), METHOD(OnClickUpgradeButtonNotAvailable), METHOD(OnRecvSkillLevelUp),
            PROTOCOL_METHOD("SkillUpFennikByItem", First), PROTOCOL_METHOD("SkillUpFennik", First))
CLASS_TABLE(OnSkillLevelUp, FIELD(onRefresh), FIELD(onRefreshByItem), METHOD(OnRecvRequestLevelUp),
            PROTOCOL_METHOD("SkillUpFennik", Last), METHOD(OnRecvSkillUpFennik),
            PROTOCOL_METHOD("SkillUpFennikByItem", Last))
CLASS_TABLE(OpenSkillLevelUp)

void SkillLevelupInfoPanelUI::OnViewCreate() {
    Base::OnViewCreate();
    onUpdateInfo.Call(false);
    toggleSwitch->Show(itemDataList);
}

// What may be chosen

bool SkillLevelupInfoPanelUI::IsAvailableMainMaterialStatic(const BaseItemData& itemData, ShowAlert alert) {
    const engine::Ref<QZMedal> medal = OwnedMedalOf(&itemData);
    return medal && (!medal->IsMaxSkillLevel() || Refuse(alert, "CHAR_SKILL_LVUP_POP_MAX"));
}

bool SkillLevelupInfoPanelUI::IsAvailableSubMaterialStatic(const BaseItemData* mainMaterial,
                                                           const BaseItemData& subMaterial, ShowAlert alert) {
    if (!BaseItemData::Has(mainMaterial) || !subMaterial.HasItem()) return false;
    if (subMaterial.ItemType() == ItemType::Char_Skill_Lvup)
        return MaterialChecks::MayUseItemOn(subMaterial, *mainMaterial, alert);
    if (subMaterial.ItemType() != ItemType::Char) return false;
    if (subMaterial.ItemID() != mainMaterial->ItemID()) return Refuse(alert, "CHAR_SKILL_LVUP_WRONG_MEDAL");
    return MaterialChecks::MaySpendMedal(OwnedMedalOf(&subMaterial), alert);
}

bool SkillLevelupInfoPanelUI::IsPossibleToAddMaterial(const BaseItemData& material) const {
    const Material main = mainMaterial();
    if (!main) return IsAvailableMainMaterialStatic(material, ShowAlert::Yes);
    return !IsExistSubMaterial() && IsAvailableSubMaterial(main.get(), material, ShowAlert::Yes) &&
           IsAvailableMainMaterialStatic(*main, ShowAlert::Yes);
}

bool SkillLevelupInfoPanelUI::CustomItemFilter(const BaseItemData& item) const {
    return item.ItemType() == ItemType::Char || item.ItemType() == ItemType::Char_Skill_Lvup;
}

// The choice

void SkillLevelupInfoPanelUI::RemoveMainMaterial() {
    Base::RemoveMainMaterial();
    RemoveSubMaterial();
}

void SkillLevelupInfoPanelUI::UpdateCurrentInfo() {
    Base::UpdateCurrentInfo();
    upgradeBaseUI()->RefreshInventory(IsExistMainMaterial() != IsExistSubMaterial());
    ShowMaterials();
    toggleSwitch->Show(itemDataList);
    skilltreeButton->SetInteractable(IsExistMainMaterial());
    onUpdateInfo.Call(IsExistMainMaterial() && IsExistSubMaterial());
}

void SkillLevelupInfoPanelUI::ShowMaterials() {
    materialSlots->SetItems(itemDataList);
}

void SkillLevelupInfoPanelUI::OnClickSkillTree() {
    StartRoutine(
        SkillLevelupUI::Open(std::dynamic_pointer_cast<MyMedalData>(mainMaterial()), "INVEN_SKILL_DETAIL_BTN"));
}

// Asking

void SkillLevelupInfoPanelUI::OnClickUpgradeButtonNotAvailable() {
    MessageAlarmUI::Refuse("CHAR_SKILL_LVUP_POP_FAIL");
}

void SkillLevelupInfoPanelUI::OnClickUpgradeButton() {
    if (!IsExistMainMaterial() || !IsExistSubMaterial()) return OnClickUpgradeButtonNotAvailable();
    const char* warning = Warning();
    if (!warning) return ShowBuyPopup();
    MessageBox::ShowSelection("", StringMng::Get(warning), StringMng::Get("LEVELUP_BTN"),
                              {this, [this] { ShowBuyPopup(); }});
}

const char* SkillLevelupInfoPanelUI::Warning() const {
    const QZMedalData* main = MedalOf(mainMaterial().get());
    const QZMedalData* sub = MedalOf(subMaterial().get());
    if (!main || !sub) return nullptr;
    if (sub->totalSkillPoint >= 1) return "CHAR_SKILL_LVUP_WARN_SKILL";
    return sub->curRank > main->curRank ? "CHAR_SKILL_LVUP_WARN_RANK" : nullptr;
}

void SkillLevelupInfoPanelUI::ShowBuyPopup() {
    const QZMedalData* medal = MedalOf(mainMaterial().get());
    const Material sub = subMaterial();
    if (!medal || !sub) return;
    if (sub->ItemType() == ItemType::Char) {
        const auto request = std::make_shared<SkillUpFennikRequest>();
        request->medalNo = mainMaterial()->UniqueID().osn;
        request->delMedal = sub->UniqueID().osn;
        const std::string priceKey = "CHAR_" + QZMedal::GetRankString(medal->baseRank) + "_RANK_SKILL_LVUP_PRICE";
        AskToPay(SundriesFunc::GetGameConfigInt(priceKey), request);
    } else if (sub->ItemType() == ItemType::Char_Skill_Lvup) {
        const auto request = std::make_shared<SkillUpFennikByItemRequest>();
        request->medalNo = mainMaterial()->UniqueID().osn;
        request->items = PacketUtility::PairToStringWithToken(sub->UniqueID().osn, 1, '-');
        AskToPay(SundriesFunc::GetGameConfigInt("CHAR_SKILL_BOOK_LVUP_PRICE"), request);
    }
}

void SkillLevelupInfoPanelUI::AskToPay(std::int32_t price, std::shared_ptr<const HttpRequestPacket> request) {
    const Action send(this, [this, request] {
        const QZMedalData* medal = MedalOf(mainMaterial().get());
        if (!medal) return;
        backupMedalData = std::make_shared<MedalData>();
        backupMedalData->Set(medal->Clone());
        SessionManager::Instance().RequestHttpPost(*request);
    });
    BuyPopup::Show({.priceType = WealthType::Gold,
                    .price = price,
                    .title = StringMng::Get("CHAR_SKILL_LVUP_SCENE"),
                    .message = StringMng::Get("CHAR_SKILL_LVUP_POP_DESC"),
                    .confirmText = StringMng::Get("SKILL_POPUP_OK"),
                    .confirmCallback = send});
}

// The result

void SkillLevelupInfoPanelUI::OnRecvSkillLevelUp(const HttpResponsePacket& response) {
    PresentResult(response);
}

engine::Routine SkillLevelupInfoPanelUI::PlayResultEffect(Response response) {
    const auto medal = std::dynamic_pointer_cast<MyMedalData>(mainMaterial());
    if (!medal || !backupMedalData) co_return; // another screen has sent the request
    co_await SkillLevelupUI::OpenPlayLevelUpEffect(backupMedalData, medal);
    RemoveMaterial(subMaterial());
}

// For other screens

void OnSkillLevelUp::OnRecvRequestLevelUp(const SkillUpFennikResponse& response) {
    if (response.IsSuccess()) onRefresh.Call();
}

void OnSkillLevelUp::OnRecvSkillUpFennik(const SkillUpFennikByItemResponse& response) {
    if (response.IsSuccess()) onRefreshByItem.Call();
}

void OpenSkillLevelUp::Do(RecordRef medal) {
    if (!SkillLevelupInfoPanelUI::IsAvailableMainMaterialStatic(*medal, ShowAlert::Yes)) return;
    const auto itemCell = GetComponent<SetToAllMyItemComponents>();
    const std::shared_ptr<MyItemData> book = itemCell ? itemCell->Data() : nullptr;
    if (book && !SkillLevelupInfoPanelUI::IsAvailableSubMaterialStatic(medal.get(), *book, ShowAlert::Yes)) return;
    UpgradeUI::OpenMine(UpgradeType::SkillLevelUp, medal->UniqueID(), unique::id::zero,
                        book ? book->UniqueID() : unique::id::zero);
}

} // namespace game
