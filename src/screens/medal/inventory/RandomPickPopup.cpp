#include "screens/medal/inventory/RandomPickPopup.h"

#include "engine/animation/ClipPlayer.h"
#include "net/http/SessionManager.h"
#include "net/packets/ItemPackets.h"
#include "records/server/PacketUtility.h"
#include "screens/medal/inventory/BoxRewards.h"
#include "screens/medal/inventory/InventoryUI.h"
#include "state/inventory/InvenTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;

CLASS_TABLE(RandomPickPopup, NEEDED_FIELD(itemSetter), METHOD(OnAnimationTriggered))
CLASS_TABLE(OpenRandomPick, METHOD(Do))

namespace {

void MarkStacksAsNew(const RecordList<RewardInfo>& rewards) {
    for (const std::shared_ptr<RewardInfo>& reward : rewards) {
        if (!reward || !QZItem::IsConsumeLogType(reward->itemType)) continue;
        if (const Ref<QZItem> item = QZItem::Search(unique::id::Create(reward->isn)))
            item->SetNewState(NewState::OldButShowNew);
    }
}

} // namespace

void OpenRandomPick::Do(std::shared_ptr<MyItemData> box) {
    if (BaseItemData::Has(box)) engine::AsyncStepExecutor::Start(RandomPickPopup::OpenMine(box->QZItem()->uniqueID()));
}

engine::Routine RandomPickPopup::OpenMine(unique::id box) {
    if (box == unique::id::zero) co_return;
    const Ref<RandomPickPopup> popup = co_await CreateUIViewAsyncOperation<RandomPickPopup>::Start();
    if (!popup) co_return;
    popup->SetData(box);
    popup->Open();
}

void RandomPickPopup::SetData(const unique::id& box) {
    m_useItem = box;
    const Ref<QZItem> item = InvenTF::Items()->Search(box);
    if (!item) return;
    const auto record = std::make_shared<ItemData>();
    record->SetItemID(item->itemID());
    itemSetter->Set(record);
}

void RandomPickPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first || !InvenTF::Items()->Search(m_useItem)) return Close(Tween::No);

    m_indicator.emplace("RANDOM_BOX").Begin();
    SetBlockBackPressed(true);
    if (const Ref<InventoryUI> inventory = UI::Manager::GetPlaying<InventoryUI>()) {
        m_updateInventoryComps.Collect(inventory->Owner());
        m_updateInventoryComps.Block();
    }
    RequestDraw();
}

void RandomPickPopup::RequestDraw() {
    RandomPickByItemRequest request;
    request.item = PacketUtility::PairToStringWithToken(m_useItem.osn, 1, '-');
    SessionManager::Instance().RequestHttpPost<RandomPickByItemResponse>(
        request, [self = Ref(this)](bool result, const RandomPickByItemResponse& response) {
            if (!self) return;
            self->m_indicator.reset();
            if (result && response.IsSuccess())
                self->StartRoutine(self->OnRecvPacket(response));
            else
                self->Close();
        });
}

engine::Routine RandomPickPopup::OnRecvPacket(RandomPickByItemResponse response) {
    const Ref<engine::ClipPlayer> opening = GetComponent<engine::ClipPlayer>();
    m_waitRewardPopup = opening && opening->Play();
    while (m_waitRewardPopup && opening->IsPlaying()) // a clip without the event ends the wait too
        co_await engine::NextFrame();

    SetBlockBackPressed(false);
    if (UI::Manager::GetPlaying<InventoryUI>()) MarkStacksAsNew(response.rewards);
    ShowBoxRewards(this, response.rewards);
}

void RandomPickPopup::Close(Tween tween) {
    HeldItemLists held = std::exchange(m_updateInventoryComps, {});
    Base::Close(tween);
    held.Release();
}

void RandomPickPopup::OnViewDestroy() {
    // A stack that is cleared ends its views without closing them.
    m_indicator.reset();
    std::exchange(m_updateInventoryComps, {}).Release();
    Base::OnViewDestroy();
}

} // namespace game
