/*
 * Fills a profile screen with the player's data and avatar, and offers parts for the avatar to
 * buy. The profile is checked every frame but rebuilt only when the name differs from the one
 * shown. A ware turns its item group into a table row, shows price and ownership by it, and on
 * buying sends an unlock request whose answer refreshes the ware.
 */
#include "screens/sample/SampleProfileUI.h"

#include "battle/actions/signals/SignalEnums.h"
#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/parts/common/UserAvatarModel.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/popups/BuyPopup.h"
#include "ui/parts/popups/CustomizeUnlockPopup.h"
#include "ui/parts/wealth/IconAndText.h"

namespace game {

CLASS_TABLE(SampleProfileUI, NEEDED_FIELD(player), NEEDED_FIELD(avatar), METHOD(ShowMedalLocks))
CLASS_TABLE(SampleWare, FIELD(itemGroup), NEEDED_FIELD(item), NEEDED_FIELD(price), NEEDED_FIELD(buyButton),
            NEEDED_FIELD(owned), NEEDED_FIELD(newMark), METHOD(OnClickInfo), METHOD(OnClickBuy))

namespace {

std::shared_ptr<ItemData> WareItem(const THPartsTable& row) {
    const auto item = std::make_shared<ItemData>();
    item->Set(Parts::RowOf<THItemList>(row.key));
    return item;
}

} // namespace

void SampleProfileUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    ShowPlayer();
    // The avatar is dressed when the view appears and not in ShowPlayer, so the check in each
    // frame doesn't load its parts again.
    if (const engine::Ref<UserInfoTF> user = TFMng::Instance().GetTF<UserInfoTF>())
        engine::AsyncStepExecutor::Start(avatar->PartsComponent()->SetAsync(user->userPartsData(), UsingType::UI));
}

void SampleProfileUI::ShowPlayer() {
    const engine::Ref<UserInfoTF> user = TFMng::Instance().GetTF<UserInfoTF>();
    // Runs every frame, so it leaves early without a user or while the shown name still matches.
    // Before the first Set there is no data to compare with, and the profile is filled.
    if (!user || (player->Data() && player->Data()->nickName == user->userName())) return;
    const auto data = std::make_shared<UserInfoData>();
    data->SetData(UserInfoTF::usn, user->userName(), user->introMessage(), user->level(), user->userTag(), 0, 0,
                  user->userPartsData().ToString(), user->userThumbnailFrameID());
    player->Set(data);
}

void SampleProfileUI::ShowMedalLocks() {
    const engine::Ref<MedalInven> medals = InvenTF::Medals();
    medals->CheckMedalIsLocked(QZMedal::Search(unique::id(UserInfoTF::usn, medals->representativeMedalNo())), true);
}

// Null while there is no item inventory or no row for the group, so Refresh and the click handlers
// check it first.
const THPartsTable* SampleWare::Row() const {
    return InvenTF::Items() ? Parts::RowOf<THPartsTable>(QZItem::ConvertPartsGroupToItemID(itemGroup)) : nullptr;
}

void SampleWare::Refresh() {
    const THPartsTable* row = Row();
    if (!row) return;
    const engine::Ref<QZItem> mine = InvenTF::Items()->SearchByItemID(row->key);
    item->Set(WareItem(*row));
    price->SetPrice(WealthType(row->unlockValue1), row->unlockValue2, {}, IconAndPrice::ApplyColor::No);
    // Just one of the two is switched on: the button while the part isn't in the inventory, the
    // owned sign once it is.
    buyButton->SetActive(!mine);
    owned->SetActive(static_cast<bool>(mine));
    newMark->SetNew(mine && mine->newState() != NewState::Old);
}

void SampleWare::OnClickInfo() {
    if (const THPartsTable* row = Row())
        StartRoutine(CustomizeUnlockPopup::Open(WareItem(*row), row->unlockType, row->unlockValue1, row->unlockValue2));
}

void SampleWare::OnClickBuy() {
    // No request is sent yet: BuyPopup gets Unlock as its callback. unlockValue1 goes in twice,
    // once as the kind of wealth and once as the plain number.
    if (const THPartsTable* row = Row())
        BuyPopup::TryUnlockItem(row->unlockType, row->key, WealthType(row->unlockValue1), row->unlockValue2,
                                row->unlockValue1, row->priceValue > 0, Action::To<&SampleWare::Unlock>(this));
}

void SampleWare::Unlock() {
    UnlockUserCharPartsRequest request;
    request.charID = Row()->playerCharID;
    request.partsID = Row()->key;
    // The refresh comes whatever the bool says. Refresh looks into the inventory again, so the
    // ware shows what is held there and not what the answer claims.
    SessionManager::Instance().RequestHttpPost(request,
                                               [refresh = Action::To<&SampleWare::Refresh>(this)](bool) { refresh(); });
}

} // namespace game
