/// Asks which slot of the player id to play. In edit mode its accounts can be deleted.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class ConnectToChannelAccountItem;
class ConnectToChannelAccountItems;

class SelectAccountPopup : public ViewControllerInModal {
    ENGINE_CLASS(SelectAccountPopup, ViewControllerInModal)

public:
    static constexpr int NoChoice = -1;

    /// The slot's number, once the popup has closed.
    int selectedIndex() const { return m_selectedIndex; }

    // For the template.
    void OnClickItem(engine::Ref<ConnectToChannelAccountItem> item);
    void OnClickDelete(engine::Ref<ConnectToChannelAccountItem> item);
    void OnClickEdit();
    void OnClickClose();

protected:
    void OnViewWillAppear(bool first) override;

private:
    static int GetIndex(const ConnectToChannelAccountItem& item);
    bool SetItems();
    void SetEditMode(bool editMode);
    engine::Routine DeleteAccount(int slot);

    engine::Ref<ConnectToChannelAccountItems> accountItems;
    std::vector<engine::Ref<engine::GameObject>> showWhenSelect;
    std::vector<engine::Ref<engine::GameObject>> showWhenDelete;

    int m_selectedIndex = NoChoice;
};

} // namespace game
