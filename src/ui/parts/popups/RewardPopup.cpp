#include "ui/parts/popups/RewardPopup.h"

#include "state/inventory/DictionaryTF.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyItems.h"

namespace game {

CLASS_TABLE(RewardPopup, FIELD(seasonPassNotice), NEEDED_FIELD(m_Items))

namespace {

std::shared_ptr<BaseItemData> RecordOfGrant(const RewardInfo& reward) {
    if (reward.itemType == TableEnum::ItemType::Char) {
        // A medal record counts as empty without a medal's data, so it gets that of a new one.
        const auto medal = std::make_shared<MedalData>();
        medal->Set(reward.itemID, 1, 0, 0, unique::id::Create(reward.isn));
        return medal;
    }
    const bool isGoods = reward.itemType == TableEnum::ItemType::Goods;
    const auto item = std::make_shared<RewardItemData>();
    item->Set(reward.itemID, 0, reward.qty, {}, isGoods ? unique::id::zero : unique::id::Create(reward.isn));
    return item;
}

} // namespace

void RewardPopup::ShowRewards(const std::string& title, const std::string& message, Records items, Action onClickOK) {
    engine::AsyncStepExecutor::Start(
        ShowRewardsCoroutine(title, message, std::move(items), std::move(onClickOK), {}, Notice::No));
}

void RewardPopup::ShowRewards(const std::string& title, const std::string& message,
                              const RecordList<RewardInfo>& rewards, Action onClickOK, Options options) {
    if (options.showNewMedalPopup)
        onClickOK = [rewards, options, next = onClickOK] {
            DictionaryTF::ShowNewMedalList(rewards, options.showDialog, next);
        };
    engine::AsyncStepExecutor::Start(ShowRewardsCoroutine(title, message, GetDataList(rewards), std::move(onClickOK),
                                                          {}, options.showNotice ? Notice::Yes : Notice::No));
}

engine::Routine RewardPopup::ShowRewardsCoroutine(std::string title, std::string message, Records items,
                                                  Action onClickOK, Action closeViewCallback, Notice notice) {
    const CurrentScene scene;
    if (const engine::Ref<RewardPopup> popup = co_await CreateUIViewAsyncOperation<RewardPopup>::Start()) {
        popup->SetTitle(title).SetMessage(message).SetButtons(PopupType::Confirm, {}, std::move(onClickOK));
        Parts::Show(popup->seasonPassNotice, notice == Notice::Yes);
        popup->Open();
        if (popup) popup->m_Items->SetItems(std::move(items), ShowItems::Now, Tween::Yes);
        co_await UntilClosed(popup, scene);
    } else if (!scene.IsOver()) {
        onClickOK();
    }
    if (!scene.IsOver()) closeViewCallback();
}

RewardPopup::Records RewardPopup::GetDataList(const RecordList<RewardInfo>& rewards) {
    Records records;
    for (const std::shared_ptr<RewardInfo>& reward : rewards)
        records.push_back(RecordOfGrant(*reward));
    return records;
}

engine::Ref<ViewControllerStack> RewardPopup::ViewStack() const {
    return UI::Manager::modal();
}

} // namespace game
