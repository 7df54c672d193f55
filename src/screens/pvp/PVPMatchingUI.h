/// What the screens of both kinds of PvP share: the choice between them, the player's standing and a rival's cell.
#pragma once

#include "records/server/PvpRecords.h"
#include "screens/pvp/PVPUser.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

/// For the class table of whatever has a PVPStandingParts.
#define PVP_STANDING_FIELDS FIELD(tierIcon), FIELD(tierName), FIELD(tierPoint), FIELD(remainingTime)

namespace game {

class InteractableOrNotButton;
class MyItemSimplePrefabParts;
class RemainingTimeText;

/// For the quests that count what is done there.
void ChooseArenaChapter();

/// Its template has the buttons that lead on.
class SelectPVPPopup : public ViewControllerInMain {
    ENGINE_CLASS(SelectPVPPopup, ViewControllerInMain)

protected:
    void OnViewWillAppear(bool first) override;
};

/// The base of a matching screen with tabs.
class PVPMatchingUI : public ViewControllerIn {
    ENGINE_CLASS(PVPMatchingUI, ViewControllerIn)

protected:
    engine::Ref<SubTabViewsByPrefabParts> subTabViews;
};

/// Stands beside the base of a view that shows the player's own tier and points, and what is left of the season.
class PVPStandingParts {
protected:
    void ShowStanding() const;
    void ShowSeasonEnd() const;

    engine::Ref<PVPUserTierIcon> tierIcon;
    engine::Ref<PVPUserTierName> tierName;
    engine::Ref<LocalizeText> tierPoint;
    engine::Ref<RemainingTimeText> remainingTime;
};

class PVPMatchingRival : public View, public PVPStandingParts {
    ENGINE_CLASS(PVPMatchingRival, View)

protected:
    void OnViewWillAppear(bool first) override;
    virtual void SetRemainTime() { ShowSeasonEnd(); }
};

/// Shows the first of the rewards, or hides the holder. An absent holder is passed over.
void ShowFirstReward(const engine::Ref<MyItemSimplePrefabParts>& holder, const RecordList<RewardInfo>& rewards);

/// The work of all cells of rivals, whatever their record is.
class AbstractPVPMatchingRivalItem : public SetToAllComponentItemDataComponents, public PVPUserParts {
    ENGINE_CLASS(AbstractPVPMatchingRivalItem, SetToAllComponentItemDataComponents)

public:
    enum class PvpBattleResultType : std::int32_t { None = -1, Win = 0, Lose = 1, Draw = 2 };

    void SetRewardItem(const RecordList<RewardInfo>& rewards) { ShowFirstReward(rewardItem, rewards); }
    /// A rival who is beaten can't be fought again.
    void SetBattleResult(PvpBattleResultType result);
    /// For the countdown `remainBattleTime`.
    void OnUpdateRemainingTime(std::int64_t deltaSeconds);
    /// The button and the reward, or else the countdown.
    void ActivateBattleButton(bool active);

    virtual void OnClickBattle() {}
    virtual void OnClickFriendProfile() {}

protected:
    virtual bool HasData() const = 0;

    engine::Ref<InteractableOrNotButton> battleButton;
    engine::Ref<engine::GameObject> remainBattleTimeObject;
    engine::Ref<RemainingTimeText> remainBattleTime;
    engine::Ref<MyItemSimplePrefabParts> rewardItem;
    engine::Ref<engine::GameObject> stateDescObject;
};

/// `T` is the record that it takes; a subclass shows it in its `Set`.
template <class T>
class PVPMatchingRivalItem : public AbstractPVPMatchingRivalItem {
public:
    std::shared_ptr<T> Data() const { return std::dynamic_pointer_cast<T>(AbstractPVPMatchingRivalItem::Data()); }

protected:
    bool Set() override { return HasData(); }
    bool HasData() const final { return Data() != nullptr; }
};

} // namespace game
