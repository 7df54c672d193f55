/// Asks which accounts to go on with, when the channel that the player connects is bound to another player id.
#pragma once

#include "screens/settings/ConnectToChannelAccountItems.h"
#include "ui/framework/making/OpenAndWait.h"

namespace game {

class ConnectToChannelSelectOptionPopup : public ViewControllerInModal {
    ENGINE_CLASS(ConnectToChannelSelectOptionPopup, ViewControllerInModal)

public:
    using Option = ZanthorS::ChannelConnectOption;
    using ViewItem = ConnectToChannelAccountItems::ViewItem;

    /// Asks the game server for the accounts behind each option, then shows them until the popup closes. Dropping the
    /// operation ends its work.
    class OpenAndWaitAsyncOperation : public engine::AsyncOperation {
    public:
        static std::shared_ptr<OpenAndWaitAsyncOperation> Start(std::vector<Option> channelConnectOptions);
        ~OpenAndWaitAsyncOperation() override { m_routine.Stop(); }

        bool keepWaiting() override { return m_routine.IsRunning(); }
        /// Absent until it is made; then readable for as long as the operation is kept.
        engine::Ref<ConnectToChannelSelectOptionPopup> popup() const { return m_opening ? m_opening->view() : nullptr; }

    private:
        using Opening = OpenAndWaitViewControllerAsyncOperation<ConnectToChannelSelectOptionPopup>;

        engine::Routine OpenAndWait(std::vector<Option> options);
        /// Without an option, for the present player.
        engine::Routine AddViewItem(std::string playerID, std::optional<Option> option);

        std::vector<ViewItem> m_viewItems;
        std::shared_ptr<Opening> m_opening;
        engine::RoutineHandle m_routine;
    };

    /// Entries for which the template has no list aren't shown. A ToggleSwitch beside a list is set to its
    /// option's type, since two options may lead to the same accounts.
    void Set(std::vector<ViewItem> allViewItems);
    /// None when the player stays with the present accounts and the SDK has offered no option for that.
    const std::optional<Option>& selectedChannelConnectOption() const { return m_selectedChannelConnectOption; }

    // For the template. A list's place among its siblings is that of its entry.
    void OnClickAccountItem(engine::Ref<ConnectToChannelAccountItems> clicked);
    void OnClickCancel() { Select(FindCancelItem()); }

private:
    const ViewItem* FindCancelItem() const;
    engine::Routine AskAndSelect(ViewItem item);
    void Select(const ViewItem* item);

    std::vector<engine::Ref<ConnectToChannelAccountItems>> accountItems;

    std::vector<ViewItem> m_allViewItems;
    std::optional<Option> m_selectedChannelConnectOption;
};

} // namespace game
