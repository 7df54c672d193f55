/*
 * Lets the player choose a medal at its maximum level and the materials for its next rank, then
 * confirms, sends the request and presents the result. The THRankUp row for the medal's character
 * and current rank gives the price and the rank and number of materials; it is held from the
 * choice of the medal until ClearMaterials. UpdateCurrentInfo redraws the panel after a change and
 * enables the button once the row of materials is full. The button leads through a warning for
 * theme medals, if needed, to the price popup, and only its confirmation sends the request.
 * OpenRankUp runs the same static checks before it opens the panel with a choice already made.
 */
#include "screens/medal/upgrade/RankUpInfoPanelUI.h"

#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "screens/medal/upgrade/UpgradePopups.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/families/MedalParts.h"

namespace game {

using MaterialChecks::MedalOf;
using MaterialChecks::Refuse;
using TableEnum::ItemType;

CLASS_TABLE(RankUpInfoPanelUI, FIELD(readyEffects), FIELD(resultEffects), METHOD(OnEventRefreshMainMedal),
            METHOD(OnRecvRequestRankUp), PROTOCOL_METHOD("RankUpFennik", Last))
CLASS_TABLE(OpenRankUp, FIELD(onDone), METHOD(Do))

namespace {

// Makes a record for display only, not an owned medal. The level is the medal's own, while the
// maximum level follows from the given rank.
std::shared_ptr<MedalData> MedalAtRank(const QZMedalData& medal, std::int32_t rank) {
    const auto record = std::make_shared<MedalData>();
    record->Set(medal.charListTableID, medal.level, QZMedal::GetMaxLevel(rank), rank);
    return record;
}

} // namespace

// What may be chosen

const THRankUp* RankUpInfoPanelUI::GetRankUpData(const BaseItemData* medal) {
    const QZMedalData* data = MedalOf(medal);
    if (!data) return nullptr;
    for (const THRankUp* row : GTableMng::Instance().Value2Items<THRankUp>("charID", data->charListTableID))
        if (row->rank == data->curRank) return row;
    return nullptr;
}

bool RankUpInfoPanelUI::IsAvailableMainMaterialStatic(const BaseItemData& material, ShowAlert alert) {
    const QZMedalData* medal = MedalOf(&material);
    if (!medal) return false;
    // The rank is tested before the level; otherwise a medal at its last rank and maximum level
    // would pass.
    if (!GetRankUpData(&material)) return Refuse(alert, "RANKUP_POP_CHAR_MAX_RANK");
    return medal->IsMaxLevel() || Refuse(alert, "CHAR_UP_RANK_ERR_2");
}

bool RankUpInfoPanelUI::IsAvailableSubMaterialStatic(const BaseItemData* main, const BaseItemData& sub, ShowAlert alert,
                                                     const THRankUp* rankUpData) {
    if (!rankUpData) rankUpData = GetRankUpData(main);
    // A row alone isn't enough: the item check below dereferences main.
    if (!rankUpData || !main) return false;
    if (const engine::Ref<QZMedal> medal = MaterialChecks::OwnedMedalOf(&sub)) {
        // The needed rank is compared with a medal's current rank or, further down, with an item's
        // grade. For a materialRank of 4, both a medal at rank 4 and an item of grade 4 pass this
        // test.
        if (medal->curRank() != rankUpData->materialRank) return Refuse(alert, "RANKUP_POP_CHAR_DIFF_RANK");
        return MaterialChecks::MaySpendMedal(medal, alert);
    }
    const THItemList* item = sub.ItemType() == ItemType::Char_Rankup ? Parts::RowOf<THItemList>(sub.ItemID()) : nullptr;
    // This also turns away the record of a medal that is no longer owned, since the lookup above
    // fails and its type isn't Char_Rankup.
    if (!item) return false;
    if (item->grade != rankUpData->materialRank) return Refuse(alert, "CHAR_UP_RANK_ERR_3");
    return MaterialChecks::MayUseItemOn(sub, *main, alert);
}

std::int32_t RankUpInfoPanelUI::MaxSkillLevel() {
    return SundriesFunc::GetGameConfigInt("LAST_SKILL_LEVEL");
}

std::int32_t RankUpInfoPanelUI::MaxSkillLevelPoint() {
    return SundriesFunc::GetGameConfigInt("SKILL_LVUP_STEP");
}

bool RankUpInfoPanelUI::CustomItemFilter(const BaseItemData& item) const {
    // Looks at the type only. An item of the wrong grade passes here and is dimmed through
    // IsUsable instead.
    return item.ItemType() == ItemType::Char || item.ItemType() == ItemType::Char_Rankup;
}

bool RankUpInfoPanelUI::IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const {
    return targetRankUpData && Base::IsPossibleAddSubMaterial(material, alert);
}

bool RankUpInfoPanelUI::HasSpaceOfSubMaterial(const BaseItemData& material) const {
    // OwnedCount includes the main medal, hence the 1 taken off. With a materialQty of 3, the
    // medal and two materials give 2 < 3 and leave room; a third material gives 3 < 3 and closes
    // the row.
    return targetRankUpData && OwnedCount() - 1 < targetRankUpData->materialQty;
}

// The choice

void RankUpInfoPanelUI::PreAddMainMaterial(const Material& material) {
    // Materials left behind an empty first place would belong to an earlier medal, so the new one
    // starts with an empty list. The row has to be set here because the checks for sub materials
    // and UpdateCurrentInfo read it.
    itemDataList.clear();
    targetRankUpData = GetRankUpData(material.get());
}

void RankUpInfoPanelUI::AddOrSetMaterialToList(const Material& material) {
    if (!IsStack(material)) return Base::AddOrSetMaterialToList(material);
    // The check runs again for each unit because the one before has taken a place. With 3 places
    // free, a stack of 5 adds 3 units and stops; a stack of 2 adds both and leaves one place
    // empty.
    for (int added = 0; added < material->Quantity() && IsPossibleAddMaterial(*material, ShowAlert::Yes); ++added)
        Base::AddOrSetMaterialToList(UnitsOf(*material, 1));
}

int RankUpInfoPanelUI::GetIndexOfMaterial(const Material& material) const {
    const int index = Base::GetIndexOfMaterial(material);
    // A click on a stack passes the stack's record, while the list holds single units, so items
    // fall back to an equal ItemID. Medals must not, or another medal with the same ItemID could
    // be removed.
    if (index >= 0 || !material || !QZItem::IsQZItemType(material->ItemType())) return index;
    return FindRecordIndex(itemDataList,
                           [&](const Material& held) { return held && held->ItemID() == material->ItemID(); });
}

void RankUpInfoPanelUI::ClearMaterials() {
    // Without the row, IsPossibleAddSubMaterial refuses everything until a new main medal has set
    // it again.
    targetRankUpData = nullptr;
    Base::ClearMaterials();
}

void RankUpInfoPanelUI::UpdateCurrentInfo() {
    Base::UpdateCurrentInfo();
    ShowEffectSwitch();
    upgradeBaseUI()->RefreshInventory(ChosenCount() == 1);
    materialSlots->SetItems(itemDataList);
    // The added 1 is the main medal: a materialQty of 3 is ready at 4 chosen materials. Empty
    // places don't count.
    const bool isReady =
        IsExistMainMaterial() && targetRankUpData && ChosenCount() == targetRankUpData->materialQty + 1;
    SetUpgradeButton(isReady);
    ShowAvailableEffects(isReady);
}

void RankUpInfoPanelUI::ShowAvailableEffects(bool show) {
    for (const engine::Ref<engine::GameObject>& effect : readyEffects)
        Parts::Show(effect, show);
}

// Asking

void RankUpInfoPanelUI::OnClickUpgradeButton() {
    // Only the sub materials are searched for theme medals, as they are the ones to be spent. Both
    // ways end in ShowBuyPopup.
    if (!NeedThemeWarning()) return ShowBuyPopup();
    ShowConfirmPopup(StringMng::Get("CHAR_UPGREAD_POP_THEME"), {this, [this] { ShowBuyPopup(); }});
}

void RankUpInfoPanelUI::ShowConfirmPopup(const std::string& message, Action onClickOK) {
    MessageBox::ShowSelection(StringMng::Get("CHAR_UPGREAD_POP_TITLE"), message, StringMng::Get("BTN_CHAR_UPGREAD"),
                              std::move(onClickOK));
}

void RankUpInfoPanelUI::ShowBuyPopup() {
    // Looked up anew, since the medal may have gone while the warning was open. The popup then
    // compares it as it is now with a record one rank higher.
    const QZMedalData* medal = MedalOf(mainMaterial().get());
    if (!medal || !targetRankUpData) return;
    StartRoutine(BuyPopupWithStatChange::CreateFor("RankUpInfoPanelUI",
                                                   {.priceType = WealthType::Gold,
                                                    .price = targetRankUpData->price,
                                                    .title = StringMng::Get("BUY_POP_TITLE_RANKUP"),
                                                    .confirmText = StringMng::Get("RANK_POPUP_OK"),
                                                    .confirmCallback = Action(this, [this] { RequestRankUp(); })},
                                                   mainMaterial(), MedalAtRank(*medal, medal->curRank + 1),
                                                   {&Parts::Medals::MedalLevel::Class()}));
}

void RankUpInfoPanelUI::RequestRankUp() {
    std::vector<unique::id> medals;
    std::vector<ListForms::NumberPair> stacks;
    for (const Material& material : SubMaterials()) {
        if (!material) continue;
        if (material->ItemType() == ItemType::Char) medals.push_back(material->UniqueID());
        if (material->ItemType() != ItemType::Char_Rankup) continue;
        const std::int64_t serial = material->UniqueID().osn;
        // Units of one stack are folded into a single pair of serial and count: three units of
        // serial 12 and one of serial 15 give (12, 3) and (15, 1). Medals are listed apart by
        // their own IDs.
        if (const auto stack = std::ranges::find(stacks, serial, &ListForms::NumberPair::first); stack != stacks.end())
            ++stack->second;
        else
            stacks.emplace_back(serial, 1);
    }
    // A request without materials is never sent.
    if (medals.empty() && stacks.empty()) return;

    RankUpRequest request;
    request.medalNo = mainMaterial()->UniqueID().osn;
    request.delMedals = ListForms::SerialList(medals);
    request.items = PacketUtility::PairsToStringWithToken(',', '-', stacks);
    SessionManager::Instance().RequestHttpPost(request);
}

// The result

void RankUpInfoPanelUI::OnRecvRequestRankUp(const RankUpResponse& response) {
    PresentResult(response);
}

engine::Routine RankUpInfoPanelUI::PlayResultEffect(Response response) {
    {
        // Lives until the closing brace, so it spans both the clip and the result popup and ends
        // before the choice is cleared.
        const BackKeyBlock backKeyBlock(upgradeBaseUI());
        // Starts at 1 because the main medal's place has no effect in this list. The size test
        // guards the index: for {main, A, null}, slot 1 is shown, slot 2 is hidden, and slot 3
        // lies past the end and is shown.
        for (std::size_t slot = 1; const engine::Ref<engine::GameObject>& effect : resultEffects) {
            Parts::Show(effect, slot >= itemDataList.size() || itemDataList[slot]);
            ++slot;
        }
        ShowAvailableEffects(false);
        co_await PlayResultClip(GetComponent<engine::ClipPlayer>(), resultClip);
        co_await ShowNewRank();
    }
    // Can't come earlier: the effects above read itemDataList, and ShowNewRank reads the main
    // medal.
    ClearMaterials();
    UpdateCurrentInfo();
}

void RankUpInfoPanelUI::OnEventRefreshMainMedal() {
    // Changes only what the slots draw; itemDataList keeps all materials until ClearMaterials.
    if (Owner().IsActive()) materialSlots->SetItems(Materials{mainMaterial()});
}

engine::Routine RankUpInfoPanelUI::ShowNewRank() {
    const QZMedalData* medal = MedalOf(mainMaterial().get());
    if (!medal) co_return;
    // Here the medal already counts as raised, unlike in ShowBuyPopup, so the earlier state is one
    // rank lower: a medal now at rank 5 is shown going from 4 to 5.
    co_await MedalUpgradeResultPopup::OpenMine(
        StringMng::Get("CHAR_UPGREAD_POP_COMPLETE_TITLE"), MedalAtRank(*medal, medal->curRank - 1),
        mainMaterial()->Clone(),
        [](MedalUpgradeResultPopup& popup) { popup.HideSpecificType(Parts::Medals::MedalLevel::Class()); });
}

// The short way

void OpenRankUp::Do(std::shared_ptr<MyMedalData> myMedalData, std::shared_ptr<MyItemData> myItemData) {
    if (!myMedalData || !myItemData) return;
    // The medal is checked first, and a refusal there skips the item check, so the player isn't
    // given reasons for both. onDone is called only once the panel has been asked to open.
    if (!RankUpInfoPanelUI::IsAvailableMainMaterialStatic(*myMedalData, ShowAlert::Yes) ||
        !RankUpInfoPanelUI::IsAvailableSubMaterialStatic(myMedalData.get(), *myItemData, ShowAlert::Yes))
        return;
    UpgradeUI::OpenMine(UpgradeType::RankUp, myMedalData->UniqueID(), unique::id::zero, myItemData->UniqueID());
    onDone.Call();
}

} // namespace game
