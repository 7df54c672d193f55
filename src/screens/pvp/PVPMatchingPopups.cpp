#include "screens/pvp/PVPMatchingPopups.h"

#include "core/util/GameConfig.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE(PVPCountdownBox, NEEDED_FIELD(remainingTimeText))
CLASS_TABLE(PVPMatchingRefreshPopup)
CLASS_TABLE(PVPMatchingRewardRefreshPopup)

void PVPCountdownBox::SetRemainingTime(std::int64_t targetTime) {
    remainingTimeText->SetTargetTime(targetTime);
}

engine::Ref<ViewControllerStack> PVPCountdownBox::ViewStack() const {
    return UI::Manager::modal();
}

void PVPCountdownBox::OnFrame() {
    Base::OnFrame();
    if (IsShown() && remainingTimeText->DeltaSeconds() < 1) Close();
}

void PVPMatchingRefreshPopup::OnViewWillAppear(bool first) {
    SetMessageByTableID("PVP_LIST_REFRESH_POP_MSG");
    Base::OnViewWillAppear(first);
}

void PVPMatchingRefreshPopup::OnClickPositiveButton() {
    BuyPopup::Show({.priceType = WealthType::Cash,
                    .price = SundriesFunc::GetGameConfigInt("PVP_LIST_REFRESH_PRICE"),
                    .message = message(),
                    .confirmText = StringMng::Get("PVP_LIST_BTN_REFRESH"),
                    .confirmCallback = [self = engine::Ref(this)] {
                        if (self) self->MessageBox::OnClickPositiveButton();
                    }});
}

engine::Routine PVPMatchingRewardRefreshPopup::OpenUntil(std::int64_t nextRewardTime, Action onClickReset) {
    const engine::Ref<PVPMatchingRewardRefreshPopup> popup =
        co_await CreateUIViewAsyncOperation<PVPMatchingRewardRefreshPopup>::Start();
    if (!popup) co_return;
    popup->SetPositiveButtonByTableID("PVP_REWARD_COOLTIME_RESET_BTN", std::move(onClickReset)).SetNegativeButton();
    popup->SetRemainingTime(nextRewardTime);
    popup->Open();
}

void PVPMatchingRewardRefreshPopup::OnViewWillAppear(bool first) {
    SetMessageByTableID("PVP_REWARD_COOLTIME_RESET_MSG");
    Base::OnViewWillAppear(first);
}

} // namespace game
