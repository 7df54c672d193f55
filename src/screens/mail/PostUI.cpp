#include "screens/mail/PostUI.h"

#include "net/packets/MailPackets.h"
#include "records/medals/MedalData.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/localize/StringMng.h"
#include "ui/components/newmark/NewMarkKinds.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

// clang-format off
CLASS_TABLE(PostUI, FIELD(onReceivePosts), FIELD(onReceiveReward), METHOD(RefreshNewMarks),
    METHOD(OnRecvAcquirePost), PROTOCOL_METHOD("AcquireMailItem", Last),
    METHOD(OnRecvFriendshipPost), PROTOCOL_METHOD("AcquireFriendshipPoint", Last),
    METHOD(OnRecvReadNoticePost), PROTOCOL_METHOD("ReadNotice", Last))
// clang-format on

namespace {

constexpr const char* MailDoesNotFit = "E0140008";

bool IsShownAsItem(const RewardInfo& reward) {
    if (reward.itemType == TableEnum::ItemType::Goods || reward.itemType == TableEnum::ItemType::Char) return false;
    return !QZItem::IsPartsItem(reward.itemType) || ItemInven::CheckPartsItemIsValidToUser(reward.itemID);
}

std::shared_ptr<RewardItemData> ReceivedItem(const RewardInfo& reward) {
    const engine::Ref<QZItem> owned =
        QZItem::IsEquipItemType(reward.itemType) ? QZItem::Search(unique::id::Create(reward.isn)) : nullptr;
    const auto item = std::make_shared<RewardItemData>();
    item->Set(reward.itemID, owned ? owned->data()->grade : 0, reward.qty);
    return item;
}

} // namespace

engine::Routine PostUI::OpenMine(Action closeCallback) {
    const CurrentScene scene;
    const engine::Ref<PostUI> view = co_await CreateUIViewAsyncOperation<PostUI>::Start();
    if (view) view->Open();
    CallWhenClosed(view, scene, std::move(closeCallback)); // a letter's link may take it away without a word
}

// The view's steps

void PostUI::OnViewCreate() {
    Base::OnViewCreate();
    m_newMarks = Owner().GetComponentsInChildren<PostNewMarkPrefabParts>();
}

void PostUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    StartRoutine(RequestPosts());
}

void PostUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshHushelGuide);
}

void PostUI::OnViewDestroy() {
    Base::OnViewDestroy();
    if (!UI::Manager::GetAllPlaying(Class()).empty()) return; // another mailbox shows the same letters
    if (const auto post = FindHolder<PostTF>()) post->ClearAllMails();
}

engine::Routine PostUI::RequestPosts() {
    if (!UserInfoTF::login) co_return;
    const auto isAnswered = std::make_shared<bool>(false);
    Holder<UserInfoTF>().RequestAccessReward(false, [isAnswered] { *isAnswered = true; });
    if (!*isAnswered) co_await engine::NextFrame();
    co_await Holder<PostTF>().RequestGetPostList();
    onReceivePosts.Call();
}

void PostUI::RefreshNewMarks() {
    for (const engine::Ref<PostNewMarkPrefabParts>& mark : m_newMarks)
        if (mark) mark->Refresh();
}

// Receiving

void PostUI::WaitReceiveItemsPackets(std::int32_t postItemRequestCount, bool friendshipPacket) {
    m_receiving.Stop();
    m_postItemRequestCount = postItemRequestCount;
    m_waitForPostItem = postItemRequestCount > 0;
    m_waitForFriendshipItem = friendshipPacket;
    m_isMailSkipped = false;
    m_receiveItems.clear();
    m_rewards = {};
    m_receiving = StartRoutine(ShowReceivedItems());
}

engine::Routine PostUI::ShowReceivedItems() {
    {
        LoadingIndicatorHold indicator("POST_UI");
        indicator.Begin();
        while (m_waitForPostItem || m_waitForFriendshipItem)
            co_await engine::NextFrame();
        if (!m_receiveItems.empty())
            co_await RewardPopup::ShowRewardsCoroutine("", StringMng::Get("POPUP_TITLE_REWARD"), m_receiveItems, {}, {},
                                                       RewardPopup::Notice::No);
        // Mails are gone also when nothing of them is shown, as clothes for another body.
        onReceiveReward.Call();
    }
    if (!m_receiveItems.empty()) co_await DictionaryTF::ShowNewMedalListAsync(m_rewards, true, {});
    if (m_isMailSkipped) MessageBox::Refuse("", StringMng::Get("MAIL_REWARD_STACK_MSG"));
}

void PostUI::AddReceivedWealth(const RecordList<RewardInfo>& rewards) {
    for (const std::shared_ptr<RewardInfo>& reward : rewards)
        if (reward->itemType == TableEnum::ItemType::Goods) m_receiveItems.push_back(ReceivedItem(*reward));
}

void PostUI::OnRecvAcquirePost(const AcquireMailItemResponse& response) {
    m_waitForPostItem = false;
    if (response.IsFail()) {
        m_isMailSkipped = response.HasError(MailDoesNotFit);
        m_rewards = {};
        return;
    }
    for (const std::shared_ptr<MedalInfo>& medal : response.medals) {
        const auto record = std::make_shared<MedalData>();
        record->Set(medal->fennikID, 1, 0, 0, unique::id::Create(medal->medalNo));
        m_receiveItems.push_back(record);
    }
    AddReceivedWealth(response.rewards);
    for (const std::shared_ptr<RewardInfo>& reward : response.rewards)
        if (IsShownAsItem(*reward)) m_receiveItems.push_back(ReceivedItem(*reward));
    m_isMailSkipped = std::cmp_not_equal(m_postItemRequestCount, response.mailNos.size());
    m_rewards = response.rewards;
}

void PostUI::OnRecvFriendshipPost(const AcquireFriendshipPointResponse& response) {
    m_waitForFriendshipItem = false;
    if (response.IsSuccess()) AddReceivedWealth(response.rewards);
}

} // namespace game
