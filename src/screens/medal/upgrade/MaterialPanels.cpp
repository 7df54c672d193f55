/*
 * Keeps the materials chosen on an upgrade panel, either as a list with the main material at place
 * 0 or as a main material and a single other one. Adding runs the availability checks, stores the
 * record and ends in UpdateCurrentInfo; removing ends there too. CheckAndRefreshMaterials repeats
 * the checks without alerts and removes what no longer passes. In the list, a removed sub material
 * leaves a null in its place, so code that walks the list has to expect empty places.
 */
#include "screens/medal/upgrade/MaterialPanels.h"

#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/Switches.h"

namespace game {

namespace {

/// Whether a part of the stack has gone since its units were chosen.
bool IsMoreThanOwned(const BaseItemData& unit, const UpgradeInfoPanel::Materials& chosen) {
    if (!QZItem::IsQZItemType(unit.ItemType())) return false; // medals are numbered apart
    const auto isOfItsStack = [&unit](const UpgradeInfoPanel::Material& other) {
        return other && other->ItemType() == unit.ItemType() && other->UniqueID() == unit.UniqueID();
    };
    const engine::Ref<QZItem> stack = QZItem::Search(unit.UniqueID());
    // Every chosen unit is a list entry of its own, so the entries are counted against the stack.
    // With 2 left and 3 chosen the result is true; once one entry is gone, 2 < 2 is false. A stack
    // that isn't found gives false here.
    return stack && stack->qty() < std::ranges::count_if(chosen, isOfItsStack);
}

} // namespace

CLASS_TABLE(MaterialsInfoPanel, NEEDED_FIELD(materialSlots))
CLASS_TABLE(MainAndMultiSubMaterialsInfoPanel, NEEDED_FIELD(button), FIELD(effectSwitch), NEEDED_FIELD(resultClip),
            FIELD(onViewCreate), METHOD(OnClickInvalidUpgrade))
CLASS_TABLE(MainAndSubMaterialInfoPanel, OVERLOAD(RemoveMaterial, void, int, Material))

bool MaterialsInfoPanel::IsUsable(const BaseItemData& record) const {
    // Alerts stay off because this is asked for each listed record to set its showDim; otherwise
    // listing the inventory would raise messages.
    const Material main = mainMaterial();
    return main ? IsAvailableSubMaterial(main.get(), record, ShowAlert::No)
                : IsAvailableMainMaterial(record, ShowAlert::No);
}

bool MaterialsInfoPanel::Holds(const Materials& list, const Material& material) {
    if (!material) return false;
    if (IndexOfRecord(list, material) >= 0) return true;
    const auto isSameItem = [&](const Material& held) { return held && held->ItemID() == material->ItemID(); };
    // Units taken from a stack may be other records than the stack itself, so an equal ItemID is
    // enough for stacks. Medals don't get this far: two of the same ItemID are still different
    // medals.
    return std::ranges::any_of(list, isSameItem) && IsStack(material);
}

// A row of materials

void MainAndMultiSubMaterialsInfoPanel::OnViewCreate() {
    Base::OnViewCreate();
    SetUpgradeButton(false);
    ShowEffectSwitch();
    onViewCreate.Call();
}

void MainAndMultiSubMaterialsInfoPanel::AssignMainMaterial(Material material) {
    // front() needs an existing element, so an empty list first gets a place. Sub materials behind
    // it stay, and neither checks nor UpdateCurrentInfo run here.
    if (itemDataList.empty()) itemDataList.emplace_back();
    itemDataList.front() = std::move(material);
}

bool MainAndMultiSubMaterialsInfoPanel::AddMaterial(Material material) {
    if (!material || !IsPossibleAddMaterial(*material, ShowAlert::Yes)) return false;
    // Has to be read before the material is stored, since afterwards a main material exists in
    // either case. PreAddMainMaterial can thus prepare the list, while PostAddMainMaterial sees
    // the updated panel.
    const bool isMain = !IsExistMainMaterial();
    if (isMain) PreAddMainMaterial(material);
    AddOrSetMaterialToList(material);
    UpdateCurrentInfo();
    if (isMain) PostAddMainMaterial(material);
    return true;
}

bool MainAndMultiSubMaterialsInfoPanel::IsPossibleAddMaterial(const BaseItemData& material, ShowAlert alert) const {
    return IsExistMainMaterial() ? IsPossibleAddSubMaterial(material, alert) : IsAvailableMainMaterial(material, alert);
}

bool MainAndMultiSubMaterialsInfoPanel::IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const {
    // HasSpaceOfSubMaterial takes no alert flag, so a full row refuses without a message from
    // here.
    return IsAvailableSubMaterial(mainMaterial().get(), material, alert) && HasSpaceOfSubMaterial(material);
}

void MainAndMultiSubMaterialsInfoPanel::AddOrSetMaterialToList(const Material& material) {
    // The first empty place is used before the list grows: {main, null, B} becomes {main, C, B}.
    // In an empty list the material lands at place 0 and so becomes the main one.
    if (const auto place = std::ranges::find(itemDataList, nullptr); place != itemDataList.end())
        *place = material;
    else
        itemDataList.push_back(material);
    SetSelectedQZItemsCount(material);
}

void MainAndMultiSubMaterialsInfoPanel::SetSelectedQZItemsCount(const Material& material) {
    // Counts afresh instead of adding or subtracting one, so the same call serves after adding and
    // after removing.
    const auto count = std::ranges::count_if(
        itemDataList, [&](const Material& held) { return held && held->ItemID() == material->ItemID(); });
    SetSelectedQZItemCount(material, static_cast<std::int32_t>(count));
}

int MainAndMultiSubMaterialsInfoPanel::GetIndexOfMaterial(const Material& material) const {
    return FindRecordIndex(itemDataList, [&](const Material& held) { return held && held == material; });
}

bool MainAndMultiSubMaterialsInfoPanel::RemoveMaterial(Material material) {
    const int index = GetIndexOfMaterial(material);
    if (index < 0) return false;
    // Place 0 takes everything with it, because the others were accepted for that main material
    // only.
    IsMainMaterial(index) ? ClearMaterials() : RemoveSubMaterial(index, material);
    UpdateCurrentInfo();
    return true;
}

void MainAndMultiSubMaterialsInfoPanel::RemoveSubMaterial(int index, const Material& material) {
    // The unit that goes names its own stack, which need not be the one that was touched.
    const Material removed = std::exchange(itemDataList.at(static_cast<std::size_t>(index)), nullptr);
    // The place is already empty at this point, so the count leaves out the removed unit: 3 chosen
    // units show as 2.
    SetSelectedQZItemsCount(removed ? removed : material);
}

void MainAndMultiSubMaterialsInfoPanel::ClearMaterials() {
    // The counts are reset while the list still names the stacks. UpdateCurrentInfo is left to the
    // caller.
    for (const Material& material : itemDataList)
        SetSelectedQZItemCount(material, 0);
    itemDataList.clear();
}

bool MainAndMultiSubMaterialsInfoPanel::IsMainMaterial(const Material& material) const {
    return material && IsMainMaterial(IndexOfRecord(itemDataList, material));
}

bool MainAndMultiSubMaterialsInfoPanel::CheckAndRefreshMaterials() {
    const Material main = mainMaterial();
    if (main && !IsAvailableMainMaterial(*main, ShowAlert::No)) return RemoveMaterial(main);
    bool hasDropped = false;
    // Walks a copy because RemoveMaterial changes itemDataList. IsMoreThanOwned reads the live
    // list, so each removal counts at once: with 2 owned and 3 chosen, only the first unit goes
    // and the other two stay.
    for (const Material& material : Materials(SubMaterials().begin(), SubMaterials().end()))
        if (material &&
            (!IsAvailableSubMaterial(main.get(), *material, ShowAlert::No) || IsMoreThanOwned(*material, itemDataList)))
            hasDropped |= RemoveMaterial(material);
    // RemoveMaterial has already run UpdateCurrentInfo, so a redraw is needed only if nothing was
    // dropped.
    if (main && !hasDropped) ShowMaterials();
    return hasDropped;
}

void MainAndMultiSubMaterialsInfoPanel::ShowMaterials() {
    materialSlots->SetItems(itemDataList);
}

bool MainAndMultiSubMaterialsInfoPanel::IsUsable(const BaseItemData& record) const {
    // Without the first test, the chosen main material would be judged as a sub material for
    // itself and could be dimmed.
    return (IsExistMainMaterial() && record.Equals(*itemDataList.front())) || Base::IsUsable(record);
}

std::span<const UpgradeInfoPanel::Material> MainAndMultiSubMaterialsInfoPanel::SubMaterials() const {
    // An offset of 1 would be out of range for an empty list. The span points into itemDataList,
    // so it must not be kept across a change of its size.
    return std::span(itemDataList).subspan(itemDataList.empty() ? 0 : 1);
}

int MainAndMultiSubMaterialsInfoPanel::ChosenCount() const {
    return static_cast<int>(std::ssize(itemDataList) - std::ranges::count(itemDataList, nullptr));
}

int MainAndMultiSubMaterialsInfoPanel::OwnedCount() const {
    return static_cast<int>(std::ranges::count_if(itemDataList, BaseItemData::Has<Material>));
}

void MainAndMultiSubMaterialsInfoPanel::ShowEffectSwitch() {
    if (effectSwitch) effectSwitch->Show(itemDataList);
}

void MainAndMultiSubMaterialsInfoPanel::SetUpgradeButton(bool active) {
    button->SetInteractable(active);
}

void MainAndMultiSubMaterialsInfoPanel::OnClickInvalidUpgrade() {
    MessageAlarmUI::Refuse("CHAR_UPGRADE_POP_LACK");
}

// One material

bool MainAndSubMaterialInfoPanel::AddMaterial(Material material) {
    if (!material || !IsPossibleToAddMaterial(*material)) return true;
    // By default the first material becomes the main one and each later one replaces the sub
    // material: adding A, B and C leaves A with C.
    WillBeMainMaterial(*material) ? SetMainMaterial(material) : SetSubMaterial(material);
    UpdateCurrentInfo();
    return true;
}

void MainAndSubMaterialInfoPanel::SetUnitsAsSubMaterial(const Material& material, std::int32_t quantity) {
    AssignSubMaterial(IsStack(material) ? UnitsOf(*material, quantity) : material);
    SetSelectedQZItemCount(material, quantity);
}

bool MainAndSubMaterialInfoPanel::IsSameMaterial(const Material& material, const Material& target) const {
    if (!material || !target) return false;
    // The stored sub material may be a part of a stack, so stacks are matched by ItemID and
    // everything else by Equals.
    return IsStack(material) ? material->ItemID() == target->ItemID() : material->Equals(*target);
}

bool MainAndSubMaterialInfoPanel::RemoveMaterial(Material material) {
    const bool isMain = IsMainMaterial(material);
    if (isMain) RemoveMainMaterial();
    // Asked only after the main material has gone, because an override of RemoveMainMaterial may
    // have taken the sub material along. If both match, one call removes both and updates once.
    const bool isSub = IsSubMaterial(material);
    if (isSub) RemoveSubMaterial();
    if (!isMain && !isSub) return false;
    UpdateCurrentInfo();
    return true;
}

void MainAndSubMaterialInfoPanel::RemoveSubMaterial() {
    // Has to come before the assignment, after which subMaterial() no longer names the stack.
    SetSelectedQZItemCount(subMaterial(), 0);
    AssignSubMaterial(nullptr);
}

void MainAndSubMaterialInfoPanel::ClearMaterials() {
    RemoveMainMaterial();
    RemoveSubMaterial();
}

bool MainAndSubMaterialInfoPanel::CheckAndRefreshMaterials() {
    bool hasDropped = false;
    if (const Material main = mainMaterial(); main && !IsAvailableMainMaterial(*main, ShowAlert::No)) {
        hasDropped = RemoveMaterial(main);
        // The flag removes nothing here; it only ends the check. Without it, the sub material is
        // judged next, with a null main material.
        if (removeSubMaterialWhenRemoveMain()) return true;
    }
    const Material sub = subMaterial();
    if (sub && !IsAvailableSubMaterial(mainMaterial().get(), *sub, ShowAlert::No)) return RemoveMaterial(sub);
    if ((mainMaterial() || sub) && !hasDropped) ShowMaterials();
    return hasDropped;
}

} // namespace game
