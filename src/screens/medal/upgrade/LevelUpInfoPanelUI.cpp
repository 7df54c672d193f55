/*
 * Takes a main medal through a level-up: the choice of materials, a preview on the gauge, the
 * questions, the request and the result. RefreshMaterialInfo sums addExp and totalCost, which the
 * check for a full medal and the buy popup read later. RequestLevelUpPacket readies the gauge and
 * keeps beforeLevel, from which the result tells whether levels were gained. Experience items go
 * another way: usingExpConsumable marks the one in use, and OnRecvExpUpByItem chooses the medal
 * anew after the answer.
 */
#include "screens/medal/upgrade/LevelUpInfoPanelUI.h"

#include "battle/actors/QZActorFormula.h"
#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "screens/medal/upgrade/UpgradePopups.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/common/LevelAndProgressUpdate.h"
#include "ui/parts/families/MedalParts.h"

namespace game {

using engine::Ref;
using MaterialChecks::OwnedMedalOf;
using MaterialChecks::Refuse;

CLASS_TABLE(LevelUpInfoPanelUI, NEEDED_FIELD(medalComponents), NEEDED_FIELD(gaugeUpdate),
            NEEDED_FIELD(consumableExpItemButton), FIELD(medalLevelUpEffect), METHOD(ClearSubMaterials),
            METHOD(OnEventUpdateGauge), METHOD(OnUpdateConsumables), METHOD(ShowExpConsumables),
            METHOD(OnRecvRequestRankUp), PROTOCOL_METHOD("FennikLevelup", Last), METHOD(OnRecvExpUpByItem),
            PROTOCOL_METHOD("ExpUpFennikByItem", Last))
CLASS_TABLE(ConsumableTabButtonCheck, FIELD(OnSuccess), METHOD(OnClickButton))

namespace {

/// What a medal is worth as food; null without a row.
const THLevelUp* FoodValueOf(const QZMedal& medal) {
    // All three values must match. A medal of base rank 3 that was raised to rank 4 and is at
    // level 10 takes the row 3, 4, 10, not that of a medal which began at rank 4.
    return GTableMng::Instance().FindItem<THLevelUp>([&](const THLevelUp& row) {
        return row.rank == medal.baseRank() && row.rankUp == medal.curRank() && row.level == medal.level();
    });
}

} // namespace

void LevelUpInfoPanelUI::OnViewCreate() {
    MarkMaxLevelMedals(true);
    RefreshExpItemButton();
    Base::OnViewCreate();
}

void LevelUpInfoPanelUI::OnViewDestroy() {
    MarkMaxLevelMedals(false);
    Base::OnViewDestroy();
}

/// All lists of medals follow it, so it ends where the screen does.
void LevelUpInfoPanelUI::MarkMaxLevelMedals(bool marks) {
    // s_marking is the screen that set the mark last. If A marks and then B does, A's later
    // attempt to clear it returns here, and the mark stays until B clears it.
    if (!marks && s_marking != this) return;
    s_marking = marks ? this : nullptr;
    if (const Ref<MedalInven> medals = InvenTF::Medals()) medals->SetNotUsedMaxinumLevel(marks);
}

// What may be chosen

bool LevelUpInfoPanelUI::IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const {
    const Ref<QZMedal> medal = OwnedMedalOf(&material);
    // What isn't an owned medal fails without a message; a medal at its maximum level fails with
    // one.
    return medal && (!medal->IsMaxLevel() || Refuse(alert, "LEVELUP_WARNING_MAXLEVEL_2"));
}

bool LevelUpInfoPanelUI::IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& material,
                                                ShowAlert alert) const {
    if (!material.HasItem()) return false;
    // A medal has to be one that may be spent, whatever the main medal is. An item is checked
    // against the main medal, so without one it fails.
    if (QZMedal::IsQZMedalType(material.ItemType()))
        return MaterialChecks::MaySpendMedal(OwnedMedalOf(&material), alert);
    return main && MaterialChecks::MayUseItemOn(material, *main, alert);
}

bool LevelUpInfoPanelUI::IsPossibleAddMaterial(const BaseItemData& material, ShowAlert alert) const {
    // Experience items pass IsAvailableSubMaterial but are kept out of the slots here; they are
    // used through IsPossibleUseConsumable.
    return OwnedMedalOf(&material) && Base::IsPossibleAddMaterial(material, alert);
}

bool LevelUpInfoPanelUI::IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const {
    // addExp holds what was chosen before this material, so the medal that crosses the limit is
    // still accepted and the next one is refused. If 100 is missing and 80 is chosen, another 50
    // may be added, and after that nothing more.
    if (IsFullWith(addExp)) return Refuse(alert, "LEVELUP_WARNING_MAXLEVEL");
    return Base::IsPossibleAddSubMaterial(material, alert);
}

bool LevelUpInfoPanelUI::HasSpaceOfSubMaterial(const BaseItemData& material) const {
    return OwnedCount() < materialSlots->Count();
}

bool LevelUpInfoPanelUI::IsFullWith(std::int32_t gain) const {
    const QZMedalData* medal = MainMedal();
    // The maximum level is reached with the experience accumulated through the level below it: for
    // a maximum of 30, the total for 29. The sum is made in 64 bits so that it can't overflow.
    return medal && std::int64_t{medal->exp} + gain >=
                        QZActorFormula::GetAccumulatedEXP(medal->charListTableID, medal->curRank, medal->maxLevel - 1);
}

bool LevelUpInfoPanelUI::IsPossibleUseConsumable(const Material& material, ShowAlert alert) {
    if (!material || material->ItemType() != TableEnum::ItemType::Char_Exp) return false;
    // A missing main medal is reported even if the caller asked for no alert.
    if (!MainMedal()) return Refuse(ShowAlert::Yes, "LEVELUP_BASE_SELECT_MSG");
    if (IsFullWith(0)) return Refuse(alert, "LEVELUP_WARNING_MAXLEVEL");
    if (!MaterialChecks::MayUseItemOn(*material, *mainMaterial(), alert)) return false;
    // The check has a lasting effect: IsExist reports this item as chosen until ClearMaterials,
    // ClearSubMaterials or OnUpdateConsumables drops it.
    usingExpConsumable = material;
    return true;
}

// The choice

void LevelUpInfoPanelUI::PreAddMainMaterial(const Material& material) {
    // The material must hold a medal record, as the result is used without a check for null.
    InitializeGauge(*MaterialChecks::MedalOf(material.get()), false);
}

void LevelUpInfoPanelUI::PostAddMainMaterial(const Material& material) {
    if (checkExpConsumables && !InvenTF::Items()->GetItemsByType(TableEnum::ItemType::Char_Exp).empty())
        ShowExpConsumables();
    // ChooseAgain lowers the flag for a single choice. Raising it here lets the next new main
    // medal bring up the tab again.
    checkExpConsumables = true;
}

void LevelUpInfoPanelUI::ShowExpConsumables() {
    upgradeBaseUI()->TabView()->OnClickTabByName("Exp_Consumables");
}

bool LevelUpInfoPanelUI::IsExist(const Material& material) const {
    // The test for null matters: while no item is in use, a null material would equal
    // usingExpConsumable and count as chosen.
    return Base::IsExist(material) || (material && material == usingExpConsumable);
}

void LevelUpInfoPanelUI::ClearMaterials() {
    Base::ClearMaterials();
    // ShowGainedLevels compares with this level, so the materials may be cleared only after it has
    // run.
    beforeLevel = 0;
    usingExpConsumable = nullptr;
}

void LevelUpInfoPanelUI::ClearSubMaterials() {
    // Walks a copy, because RemoveMaterial changes the collection that SubMaterials gives.
    for (const Material& material : Materials(SubMaterials().begin(), SubMaterials().end()))
        RemoveMaterial(material);
    usingExpConsumable = nullptr;
}

// Drawing

void LevelUpInfoPanelUI::UpdateCurrentInfo() {
    Base::UpdateCurrentInfo();
    ShowEffectSwitch();
    // What is done above a covered screen may cost it its materials.
    MarkMaxLevelMedals(IsInFront() && !IsExistMainMaterial());
    upgradeBaseUI()->RefreshInventory(false);
    materialSlots->SetItems(itemDataList);
    RefreshMainMedalInfo();
    RefreshMaterialInfo();
    SetUpgradeButton(IsExistMainMaterial() && ChosenCount() > 1);
    RefreshExpItemButton();
}

void LevelUpInfoPanelUI::ShowMaterials() {
    Base::ShowMaterials();
    // The gauge needs the medal's character, rank and level first, because RefreshMaterialInfo
    // hands it nothing but an experience total.
    if (const QZMedalData* medal = MainMedal()) InitializeGauge(*medal, false);
    RefreshMainMedalInfo();
    RefreshMaterialInfo();
}

void LevelUpInfoPanelUI::RefreshMainMedalInfo() {
    IsExistMainMaterial() ? medalComponents->Set(mainMaterial()) : ShowEmptyMainMaterial();
}

void LevelUpInfoPanelUI::ShowEmptyMainMaterial() {
    // With no main medal, the tab of medals is opened so that one can be picked.
    upgradeBaseUI()->SetTabType(UpgradeUI::MedalTab);
}

void LevelUpInfoPanelUI::RefreshMaterialInfo() {
    // Both sums start anew on each call, and before the test for a main medal, so no old total is
    // left behind. Two materials worth 100 and 200 experience at 50 and 80 gold give 300 and 130;
    // a medal with 1000 is then previewed at 1300.
    addExp = totalCost = 0;
    for (const Material& material : SubMaterials()) {
        const Ref<QZMedal> food = OwnedMedalOf(material.get());
        const THLevelUp* value = food ? FoodValueOf(*food) : nullptr;
        // A material that isn't an owned medal, or has no row, adds neither experience nor cost.
        if (!value) continue;
        addExp += value->exp;
        totalCost += value->goldCount;
    }
    const QZMedalData* medal = MainMedal();
    if (!medal) return;
    gaugeUpdate->ShowLevelUpEffect(false);
    gaugeUpdate->ShowPreviewGauge(true);
    gaugeUpdate->UpdateExp(medal->exp + addExp, false);
}

void LevelUpInfoPanelUI::RefreshExpItemButton() {
    consumableExpItemButton->SetInteractable(IsExistMainMaterial());
}

void LevelUpInfoPanelUI::InitializeGauge(const QZMedalData& medal, bool isShowLevelUp) {
    gaugeUpdate->Initialize(medal.charListTableID, medal.curRank, medal.level, medal.exp, isShowLevelUp);
}

// Asking

void LevelUpInfoPanelUI::OnClickUpgradeButton() {
    // The questions form a chain: each step either goes straight on or hands the next step over as
    // the OK action. Declining calls nothing further, so no request is sent.
    if (!NeedRankWarning()) return ConfirmThemeWarning();
    ShowConfirmPopup(StringMng::Get("LEVELUP_WARNING_POP"), {this, [this] { ConfirmThemeWarning(); }});
}

bool LevelUpInfoPanelUI::NeedRankWarning() const {
    const std::int32_t preciousRank = SundriesFunc::GetGameConfigInt("CHAR_LVUP_RANK");
    return std::ranges::any_of(SubMaterials(), [preciousRank](const Material& material) {
        const Ref<QZMedal> food = OwnedMedalOf(material.get());
        // Compares the current rank, not the base rank: with a setting of 4, a medal raised from 3
        // to 4 brings up the question. Theme medals are left to the question that follows.
        return food && food->limitedType() != TableEnum::limitedType::Theme && food->curRank() >= preciousRank;
    });
}

void LevelUpInfoPanelUI::ConfirmThemeWarning() {
    if (!NeedThemeWarning()) return ShowBuyPopup();
    ShowConfirmPopup(StringMng::Get("LEVELUP_WARNING_THEME_POP"), {this, [this] { ShowBuyPopup(); }});
}

void LevelUpInfoPanelUI::ShowConfirmPopup(const std::string& message, Action onClickOK) {
    MessageBox::ShowSelection("", message, StringMng::Get("LEVELUP_BTN"), std::move(onClickOK));
}

void LevelUpInfoPanelUI::ShowBuyPopup() {
    if (!MainMedal()) return;
    const std::shared_ptr<MedalData> after = gaugeUpdate->GetAffterMedarData();
    after->Medal()->level = gaugeUpdate->GetTargetLevel(); // the gauge may still be on its way
    // Sends nothing by itself; the request waits for the popup's confirm callback. The price is
    // the sum from the last RefreshMaterialInfo.
    StartRoutine(BuyPopupWithStatChange::CreateFor(
        "LevelUpInfoPanel",
        {.priceType = WealthType::Gold,
         .price = totalCost,
         .title = StringMng::Get("LEVELUP_TITLE"),
         .confirmText = StringMng::Get("SKILL_POPUP_OK"),
         .confirmCallback = Action(this, [this] { RequestLevelUpPacket(); })},
        mainMaterial(), after, {&Parts::Medals::MedalMaxLevel::Class(), &Parts::Medals::MedalRankString::Class()}));
}

void LevelUpInfoPanelUI::RequestLevelUpPacket() {
    std::vector<unique::id> food;
    for (const Material& material : SubMaterials())
        if (BaseItemData::Has(material)) food.push_back(material->UniqueID());
    const QZMedalData* medal = MainMedal();
    // Without a material or a main medal no request goes out, and the gauge keeps its preview.
    if (food.empty() || !medal) return;

    FennikLevelUpRequest request;
    request.targetFennik = mainMaterial()->UniqueID().osn;
    request.materialFennikList = ListForms::SerialList(food);
    // The answer may come after the panel is gone, so the callback tests its reference before
    // using it.
    SessionManager::Instance().RequestHttpPost(request, [self = Ref<LevelUpInfoPanelUI>(this)](bool succeeded) {
        // The gauge was made ready for a result. The next attempt takes its preview from it.
        if (!succeeded && self) self->RefreshMaterialInfo();
    });
    gaugeUpdate->GetTargetLevel();
    // Sets the gauge back from the preview to the medal's present experience, so that
    // OnEventUpdateGauge can later run it up to the new total.
    InitializeGauge(*medal, true);
    // Has to be kept now, because by the time of the result the medal's record carries the new
    // level.
    beforeLevel = medal->level;
}

// The result

void LevelUpInfoPanelUI::OnRecvRequestRankUp(const FennikLevelUpResponse& response) {
    PresentResult(response);
}

engine::Routine LevelUpInfoPanelUI::PlayResultEffect(Response response) {
    {
        // The back key stays blocked through the clip and the popup of gained levels. The braces
        // end the block before the medal is chosen again.
        const BackKeyBlock backKeyBlock(upgradeBaseUI());
        co_await PlayResultClip(GetComponent<engine::ClipPlayer>(), resultClip);
        co_await ShowGainedLevels();
    }
    ChooseAgain(mainMaterial());
}

void LevelUpInfoPanelUI::OnEventUpdateGauge() {
    const QZMedalData* medal = MainMedal();
    if (!medal) return;
    gaugeUpdate->ShowLevelUpEffect(true);
    gaugeUpdate->ShowPreviewGauge(false);
    // The medal already has its new experience here, so the gauge moves from the state set at the
    // request to the real total rather than the previewed one.
    gaugeUpdate->UpdateExp(medal->exp, true);
}

engine::Routine LevelUpInfoPanelUI::ShowGainedLevels() {
    const QZMedalData* medal = MainMedal();
    // Going from level 12 to 15 opens the popup; experience that brings no new level doesn't.
    if (!medal || medal->level <= beforeLevel) co_return;
    const auto before = std::make_shared<MedalData>();
    // The old state is rebuilt from the kept level and today's maximum level and rank. These two
    // would read the same on both sides, and the popup hides them.
    before->Set(medal->charListTableID, beforeLevel, medal->maxLevel, medal->curRank);
    co_await MedalUpgradeResultPopup::OpenMine(StringMng::Get("CHAR_LEVELUP_POP_COMPLETE_TITLE"), before,
                                               mainMaterial(), [](MedalUpgradeResultPopup& popup) {
                                                   popup.HideSpecificType(Parts::Medals::MedalRankString::Class());
                                                   popup.HideSpecificType(Parts::Medals::MedalMaxLevel::Class());
                                               });
}

void LevelUpInfoPanelUI::ChooseAgain(const Material& main) {
    ClearMaterials();
    const Ref<TabViewByContents> tabs = upgradeBaseUI()->TabView();
    // Adding the medal may switch tabs, so the player's tab is remembered here and restored
    // afterwards.
    const std::int32_t selectedTab = tabs->selectedIndex;
    checkExpConsumables = false;
    const bool isChosen = AddMaterial(main);
    tabs->SetSelectedIndex(selectedTab);
    // A medal that has just reached its maximum level is refused as main material. The panel is
    // then left empty and has to be redrawn from here.
    if (!isChosen) UpdateCurrentInfo();
}

void LevelUpInfoPanelUI::OnRecvExpUpByItem(const ExpUpFennikByItemResponse& response) {
    // Holds the medal on its own, since ClearMaterials takes it out of the panel before it is
    // added again.
    const Material main = mainMaterial();
    if (response.IsFail() || !main) return;
    if (response.medal && response.medal->medalNo != main->UniqueID().osn) return; // another medal was fed
    ClearMaterials();
    // Adding it again repeats the check of the maximum level. If the item has filled the medal,
    // this fails and the player is told why the panel is empty.
    if (AddMaterial(main)) return OnUpdateConsumables();
    MessageAlarmUI::ShowAlarm("LEVELUP_WARNING_MAXLEVEL_2");
    UpdateCurrentInfo();
}

void LevelUpInfoPanelUI::OnUpdateConsumables() {
    usingExpConsumable = nullptr;
    if (const QZMedalData* medal = MainMedal()) InitializeGauge(*medal, false);
    UpdateCurrentInfo();
}

// The tab of the experience items

void ConsumableTabButtonCheck::OnClickButton() {
    OnCheckCondition() ? OnSuccess.Call() : MessageAlarmUI::Refuse("LEVELUP_BASE_SELECT_MSG");
}

bool ConsumableTabButtonCheck::OnCheckCondition() {
    // The screen is searched for on the first click and then kept.
    if (!upgradeBaseUI) upgradeBaseUI = SundriesFunc::FindInParents<UpgradeUI>(&Owner());
    // The screen may have another panel open. The cast then gives null, and the click is refused
    // just as it is without a main medal.
    const auto* panel =
        upgradeBaseUI ? dynamic_cast<const LevelUpInfoPanelUI*>(upgradeBaseUI->GetCurrentOpenPanel().Get()) : nullptr;
    return panel && panel->IsExistMainMaterial();
}

} // namespace game
