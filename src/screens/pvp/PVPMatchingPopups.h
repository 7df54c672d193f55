/// Boxes that offer to end a wait of PvP for a price. Each closes itself when its wait is over.
#pragma once

#include "ui/framework/notices/MessageBox.h"

namespace game {

class RemainingTimeText;

class PVPCountdownBox : public MessageBox {
    ENGINE_CLASS(PVPCountdownBox, MessageBox)

public:
    /// The wait's end, by the server's clock.
    void SetRemainingTime(std::int64_t targetTime);
    engine::Ref<ViewControllerStack> ViewStack() const override;

protected:
    void OnFrame() override;

private:
    engine::Ref<RemainingTimeText> remainingTimeText;
};

/// For the wait until other opponents are offered.
class PVPMatchingRefreshPopup : public PVPCountdownBox {
    ENGINE_CLASS(PVPMatchingRefreshPopup, PVPCountdownBox)

public:
    void OnClickPositiveButton() override;

protected:
    void OnViewWillAppear(bool first) override;
};

/// For the wait until wins are rewarded again.
class PVPMatchingRewardRefreshPopup : public PVPCountdownBox {
    ENGINE_CLASS(PVPMatchingRewardRefreshPopup, PVPCountdownBox)

public:
    using PVPCountdownBox::Open;
    /// Ends when it is open. Its one button runs `onClickReset`.
    static engine::Routine OpenUntil(std::int64_t nextRewardTime, Action onClickReset);

protected:
    void OnViewWillAppear(bool first) override;
};

} // namespace game
