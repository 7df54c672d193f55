/// Offers the places where the player can do what isn't possible here. Each route's record knows its way, and the popup
/// stays open behind it.
#pragma once

#include "records/UniqueId.h"
#include "tables/TableEnum.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/popups/MoveButton.h"

namespace game {

struct THLockStateRuleTest;

class MovePopup : public ViewControllerInMain {
    ENGINE_CLASS(MovePopup, ViewControllerInMain)

public:
    using Routes = MoveButtons::ItemList;

    /// The texts are keys. Without a title the template's stays; without a notice none shows.
    static engine::Routine OpenMovePopup(Routes routes, std::string title, std::string notice = {});

    // False when nothing changes.

    bool SetTitle(const std::string& key);
    bool SetItems(Routes routes);
    bool SetNotice(const std::string& key);

    void OnClick(int index, std::shared_ptr<MoveButton::ViewData> data);
    bool CanComeBack() const override { return false; }

private:
    engine::Ref<LocalizeText> m_TitleText;
    engine::Ref<MoveButtons> m_MoveButtons;
    engine::Ref<LocalizeText> m_NoticeText;
};

/// Beside a MovePopup: has it list what keeps a medal from being sold or used up.
class MovePopupToUnlockMedal : public engine::Component {
    ENGINE_CLASS(MovePopupToUnlockMedal, engine::Component)

public:
    class ViewData : public MoveButton::ViewData {
    public:
        explicit ViewData(const THLockStateRuleTest& row);
        std::string_view prefix() const override { return "MovePopupToUnlockMedal.ViewData"; }

        TableEnum::LockState_Test lockState;
    };

    /// `lockStates` has the bits of LockState_Test. Without a route nothing opens.
    static engine::Routine Open(std::int32_t lockStates, unique::id medalUniqueID);
    /// The highest bit first. None leads to the inventory while the player is there.
    static std::vector<std::shared_ptr<ViewData>> GetViewData(std::int32_t lockStates);
    static MovePopup::Routes GetItems(const std::vector<std::shared_ptr<ViewData>>& list) {
        return {list.begin(), list.end()};
    }

    /// Passes over routes of other kinds.
    void OnClick(int index, std::shared_ptr<MoveButton::ViewData> data);
    /// For the popup's return: the routes that have done their work go, and with the last of them the popup.
    void RemoveDoneRoutes();

private:
    std::string m_TitleStringKey;

    engine::Ref<MovePopup> m_movePopup;
    unique::id m_medalUniqueID;
    std::vector<std::shared_ptr<ViewData>> m_routes;
};

} // namespace game
