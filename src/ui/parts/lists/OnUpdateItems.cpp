#include "ui/parts/lists/OnUpdateItems.h"

#include "core/scene/SceneObjects.h"
#include "net/http/HttpPackets.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "ui/framework/views/ViewController.h"

namespace game {

#define AFTER(command) PROTOCOL_METHOD(#command, UIEvent)

#define ITEM_COMMANDS                                                                                                  \
    AFTER(FinishStage), AFTER(GetQuestReward), AFTER(CompleteQuest), AFTER(BuyGoods), AFTER(ExpUpFennikByItem),        \
        AFTER(SkillUpFennikByItem), AFTER(ChargeEnergyByItem), AFTER(CompleteGeneralPage), AFTER(CompleteLegendPage),  \
        AFTER(RankUpFennik), AFTER(SyncPVPFinish), AFTER(SkillUpFennik), AFTER(FennikLevelup), AFTER(SellMedal),       \
        AFTER(UnlockUserLobbyPart), AFTER(UnlockUserCharParts), AFTER(AcquireMailItem), AFTER(ExpandInventory),        \
        AFTER(CreateSoul), AFTER(SellItem), AFTER(FusionFennik), AFTER(ExchangeWantedItem), AFTER(EnchantItem),        \
        AFTER(EquipItem), AFTER(AbilityActivateByItem)

CLASS_TABLE(OnUpdateItems, FIELD(blockInvoke), METHOD(Invoke), METHOD(SetDirtyAndInvoke))
CLASS_TABLE(OnUpdateMyItems, FIELD(m_OnUpdateMyItems), METHOD(OnUpdate), ITEM_COMMANDS, AFTER(ChoiceItem),
            AFTER(RandomPickByItem), AFTER(ReviveAndHealByItem))
CLASS_TABLE(OnUpdateConsumables, FIELD(m_OnUpdateConsumables), METHOD(OnUpdate), ITEM_COMMANDS)
CLASS_TABLE(OnUpdateEquipments, FIELD(m_OnUpdateEquipments), METHOD(OnUpdate), ITEM_COMMANDS)
CLASS_TABLE(OnUpdateMyMedals, FIELD(m_OnUpdateMyMedals), METHOD(OnUpdate), AFTER(RankUpFennik), AFTER(FusionFennik),
            AFTER(CompleteQuest), AFTER(GetQuestReward), AFTER(AcquireMailItem), AFTER(FinishStage), AFTER(BuyGoods),
            AFTER(ExpUpFennikByItem), AFTER(SkillUpFennikByItem), AFTER(CompleteGeneralPage), AFTER(CompleteLegendPage),
            AFTER(LockFennik), AFTER(ExpandInventory), AFTER(SellMedal), AFTER(CreateSoul), AFTER(ExchangeWantedItem),
            AFTER(EquipItem), AFTER(SkillUpFennik), AFTER(FennikLevelup), AFTER(ChangeUserRepresentativeMedal),
            AFTER(ChangeMedalName), AFTER(ReviveAndHealByItem))
CLASS_TABLE(OnUpdateFriendMedals, FIELD(m_OnUpdateFriendMedals), METHOD(OnUpdate), AFTER(FriendList))

#undef ITEM_COMMANDS
#undef AFTER

namespace {

template <class T>
std::uint32_t ChangeCountOf(const engine::Ref<T>& holder) {
    return holder ? holder->changeCount() : 0;
}

} // namespace

std::uint32_t OnUpdateMyItems::HolderChangeCount() const {
    return ChangeCountOf(InvenTF::Items());
}

std::uint32_t OnUpdateConsumables::HolderChangeCount() const {
    return ChangeCountOf(InvenTF::Items());
}

std::uint32_t OnUpdateEquipments::HolderChangeCount() const {
    return ChangeCountOf(InvenTF::Items());
}

std::uint32_t OnUpdateMyMedals::HolderChangeCount() const {
    return ChangeCountOf(InvenTF::Medals());
}

std::uint32_t OnUpdateFriendMedals::HolderChangeCount() const {
    return ChangeCountOf(FindHolder<FriendsInfoTF>());
}

void OnUpdateItems::OnCreate() {
    Base::OnCreate();
    m_drawnChangeCount = HolderChangeCount();
}

/// After the routines, by which screens come back, and before the frame is drawn. In sight the list follows its replies
/// alone; what has changed out of sight counts whatever did it.
void OnUpdateItems::OnLateFrame() {
    const bool wasFollowing = std::exchange(m_isFollowing, MayInvoke());
    if (m_isFollowing && !wasFollowing && m_drawnChangeCount != HolderChangeCount()) m_dirty = true;
    Invoke();
}

void OnUpdateItems::OnDisable() {
    m_isFollowing = false;
    Base::OnDisable();
}

void OnUpdateItems::OnUpdate(const HttpResponsePacket& response) {
    if (response.IsSuccess()) SetDirtyAndInvoke();
}

void OnUpdateItems::SetDirtyAndInvoke() {
    m_dirty = true;
    Invoke();
}

bool OnUpdateItems::MayInvoke() {
    if (blockInvoke) return false;
    if (!m_ParentViewController) m_ParentViewController = SundriesFunc::FindInParents<ViewController>(&Owner());
    return m_ParentViewController && m_ParentViewController->IsShowingOrShown();
}

void OnUpdateItems::Invoke() {
    if (!m_dirty || !MayInvoke()) return;
    onUpdateItems().Call();
    m_dirty = false;
    m_drawnChangeCount = HolderChangeCount(); // with what drawing itself has changed, as the end of new marks
}

void HeldItemLists::Collect(const engine::GameObject& screen) {
    m_listeners = screen.GetComponentsInChildren<OnUpdateMyItems>(engine::Search::WithInactive);
}

void HeldItemLists::Block() {
    for (const engine::Ref<OnUpdateMyItems>& listener : m_listeners)
        if (listener) listener->blockInvoke = true;
}

void HeldItemLists::Release() {
    for (const engine::Ref<OnUpdateMyItems>& listener : m_listeners) {
        if (!listener) continue;
        listener->blockInvoke = false;
        listener->Invoke();
    }
}

} // namespace game
