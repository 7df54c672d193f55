/// Tells where the player stood when the season ended, and what the mail has brought for it.
#pragma once

#include "records/server/PvpRecords.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/common/PVPUserTier.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class PVPCalculateRewardPopup : public ViewControllerInModal {
    ENGINE_CLASS(PVPCalculateRewardPopup, ViewControllerInModal)

public:
    /// Ends when it is open.
    static engine::Routine Show(std::shared_ptr<PVPWeeklyReward> info);
    void Show(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {}) override;

    void SetData(const std::shared_ptr<PVPWeeklyReward>& info);
    /// Shows as many rewards as there are slots.
    void SetReward(const RecordList<RewardInfo>& rewards);

    /// Fills the tooltip, which its controller then opens.
    void OnPointerDown(engine::Ref<engine::CanvasRect> rect);
    void OnClickGotoPostUI();
    /// The template's own part closes the popup.
    void OnClickClose() { m_waitForClose = true; }
    void OnBackPressed(bool pressed) override;

    // For triggers, which open it by name and wait until the player is done with it.

    /// Whether a settlement waits to be shown.
    static bool CheckOpen();
    /// With true it shows the settlement that waits.
    void SetOpenByTrigger(bool byTrigger) { openByTrigger = byTrigger; }
    bool WaitForClose() const { return m_waitForClose; }
    void SetWaitForClose(bool isClosed) { m_waitForClose = isClosed; }

private:
    void SetTierInfo(const PVPUserRank& rankInfo);

    engine::Ref<PVPUserTierIcon> tierIcon;
    engine::Ref<PVPUserTierName> tierName;
    engine::Ref<LocalizeText> tierPoint;
    std::vector<engine::Ref<engine::GameObject>> rewardObjects;
    engine::Ref<OpenToolTipController> toolTipCtrl; // its parent is hidden for a tier without abilities
    bool openByTrigger = false;

    bool m_waitForClose = false;
    const THTier* tierData = nullptr;
};

} // namespace game
