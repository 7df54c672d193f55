#include "screens/settings/ConnectToChannelSelectOptionPopup.h"

#include "net/login/NetworkFramePackets.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/Switches.h"

#include <algorithm>

namespace game {

CLASS_TABLE(ConnectToChannelSelectOptionPopup, FIELD(accountItems), METHOD(OnClickAccountItem), METHOD(OnClickCancel))

namespace {

bool ChangesNothing(const ConnectToChannelAccountItems::ViewItem& item) {
    return item.channelConnectOption.Type() == ZanthorS::ChannelConnectOptionType::Cancel;
}

} // namespace

// Opening

auto ConnectToChannelSelectOptionPopup::OpenAndWaitAsyncOperation::Start(std::vector<Option> channelConnectOptions)
    -> std::shared_ptr<OpenAndWaitAsyncOperation> {
    auto operation = std::make_shared<OpenAndWaitAsyncOperation>();
    operation->m_routine = engine::AsyncStepExecutor::Start(operation->OpenAndWait(std::move(channelConnectOptions)));
    return operation;
}

engine::Routine ConnectToChannelSelectOptionPopup::OpenAndWaitAsyncOperation::OpenAndWait(std::vector<Option> options) {
    const QZZanthorS& zanthorS = Plugins::zanthorS();
    if (!zanthorS.HasCancelOption(options)) co_await AddViewItem(zanthorS.clientID(), std::nullopt);
    for (const Option& option : options)
        co_await AddViewItem(option.PlayerID().value_or(""), option);
    m_opening = Opening::Start([items = m_viewItems](ConnectToChannelSelectOptionPopup& made) { made.Set(items); });
    co_await m_opening;
}

engine::Routine
ConnectToChannelSelectOptionPopup::OpenAndWaitAsyncOperation::AddViewItem(std::string playerID,
                                                                          std::optional<Option> option) {
    RecordList<UserSlot> slots;
    if (!playerID.empty()) {
        const bool isMine = playerID == Plugins::zanthorS().clientID();
        const auto asking = NetworkFramePackets::SendGetAccountInfoAsyncOperation::Start(playerID, isMine);
        co_await asking;
        slots = asking->response().userSlots;
    }
    m_viewItems.push_back(option ? ViewItem(slots, *option) : ViewItem(slots));
}

// Choosing

void ConnectToChannelSelectOptionPopup::Set(std::vector<ViewItem> allViewItems) {
    m_allViewItems = std::move(allViewItems);
    for (std::size_t index = 0; index < accountItems.size(); ++index) {
        const bool hasEntry = index < m_allViewItems.size();
        accountItems[index]->Owner().SetActive(hasEntry);
        if (!hasEntry) continue;
        const ViewItem& item = m_allViewItems[index];
        accountItems[index]->Set(&item, false);
        if (const auto captions = accountItems[index]->GetComponent<ToggleSwitch>())
            captions->Show(static_cast<int>(item.channelConnectOption.Type()));
    }
}

void ConnectToChannelSelectOptionPopup::OnClickAccountItem(engine::Ref<ConnectToChannelAccountItems> clicked) {
    const auto index = static_cast<std::size_t>(clicked->Owner().SiblingIndex());
    if (index >= m_allViewItems.size()) return;
    const ViewItem& item = m_allViewItems[index];
    if (ChangesNothing(item)) return Select(&item);
    StartRoutine(AskAndSelect(item));
}

auto ConnectToChannelSelectOptionPopup::FindCancelItem() const -> const ViewItem* {
    const auto found = std::ranges::find_if(m_allViewItems, ChangesNothing);
    return found == m_allViewItems.end() ? nullptr : &*found;
}

engine::Routine ConnectToChannelSelectOptionPopup::AskAndSelect(ViewItem item) {
    const engine::Ref<MessageBox> box = co_await CreateUIViewAsyncOperation<MessageBox>::Start();
    if (!box) co_return;
    // Accounts that are left behind can be reached again only through a channel.
    const ViewItem* present = FindCancelItem();
    const bool hasChannel = present && !present->channelConnectOption.ChannelID().value_or("").empty();
    box->SetTitleByTableID("ACCOUNT_SELECT_POP_TITLE")
        .SetMessageByTableID(hasChannel ? "ACCOUNT_SELECT_POP_MSG_2" : "ACCOUNT_SELECT_POP_MSG_1")
        .SetNegativeButtonByTableID("BTN_CANCEL")
        .SetPositiveButtonByTableID("ACCOUNT_SELECT_BTN", {this, [this, item] { Select(&item); }})
        .Open();
}

void ConnectToChannelSelectOptionPopup::Select(const ViewItem* item) {
    m_selectedChannelConnectOption.reset();
    if (item && item->isValidChannelConnectOption) m_selectedChannelConnectOption = item->channelConnectOption;
    Close();
}

} // namespace game
