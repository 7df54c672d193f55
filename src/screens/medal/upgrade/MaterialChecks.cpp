/*
 * Decides whether an inventory record may be used as an upgrade material, looking up the live
 * medal or item behind it on each call. The checks keep no state, so callers can repeat them after
 * the inventory has changed. Messages are left to the caller's choice through ShowAlert.
 */
#include "screens/medal/upgrade/MaterialChecks.h"

#include "state/inventory/InvenTF.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game::MaterialChecks {

bool Refuse(ShowAlert alert, std::string_view textID) {
    if (alert == ShowAlert::Yes) MessageAlarmUI::Refuse(textID);
    return false;
}

engine::Ref<QZMedal> OwnedMedalOf(const BaseItemData* record) {
    const auto* medal = dynamic_cast<const MyMedalData*>(record);
    // By its id: a medal that was sold waits in its pool, and the record still has it.
    return BaseItemData::Has(medal) ? QZMedal::Search(medal->UniqueID()) : nullptr;
}

const QZMedalData* MedalOf(const BaseItemData* record) {
    // Ownership is tested for MyMedalData only; a plain MedalData goes straight on to its medal
    // data.
    if (dynamic_cast<const MyMedalData*>(record) && !OwnedMedalOf(record)) return nullptr;
    const auto* medal = dynamic_cast<const MedalData*>(record);
    return BaseItemData::Has(medal) ? medal->Medal().get() : nullptr;
}

bool MaySpendMedal(const engine::Ref<QZMedal>& medal, ShowAlert alert) {
    return medal && !InvenTF::Medals()->CheckMedalIsLocked(medal, alert == ShowAlert::Yes);
}

bool MayUseItemOn(const BaseItemData& item, const BaseItemData& medal, ShowAlert alert) {
    const engine::Ref<QZItem> owned = QZItem::Search(item.UniqueID());
    if (!owned) return false;
    const std::int32_t reservedFor = owned->itemBase()->privateCharID;
    // A privateCharID of 0 leaves the item open to all. With 7, a medal whose ItemID is 7 passes,
    // and one with 8 gets the message.
    return reservedFor == 0 || reservedFor == medal.ItemID() || Refuse(alert, "ITEM_MSG_PRIVATECHAR");
}

bool HasThemeMedal(std::span<const std::shared_ptr<BaseItemData>> materials) {
    return std::ranges::any_of(materials, [](const std::shared_ptr<BaseItemData>& material) {
        const engine::Ref<QZMedal> medal = OwnedMedalOf(material.get());
        return medal && medal->limitedType() == TableEnum::limitedType::Theme;
    });
}

} // namespace game::MaterialChecks
