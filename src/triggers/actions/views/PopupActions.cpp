// A script holds the player in a dialog or a popup, and goes on when that is closed.
#include "battle/flow/BattleRuleTF.h"
#include "camera/dialogs/DialogUI.h"
#include "core/config/Config.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "core/time/TimeManager.h"
#include "records/stages/BattleResults.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/RewardPopupHelper.h"

#include <algorithm>

namespace game {

namespace {

/// Done when the dialog has opened and is hidden again, or when there is none.
struct DialogAction : TriggerAction {
    PARAMETERS((bool, ShowBack))
    ReplyWait opening;
    engine::Ref<DialogUI> dialog;

    // Gives nothing when there is no dialog to start. The callback in `options` has to be handed
    // on, since it tells the base which dialog to watch.
    virtual std::optional<engine::Routine> Open(DialogUI::Options options) const = 0;

    bool Doing() override {
        if (!opening.request()) {
            // Forgets the dialog of an earlier run, so its visibility can't hold up this one.
            dialog = nullptr;
            const auto keep = WhileAlive([this](const engine::Ref<DialogUI>& opened) { dialog = opened; });
            if (auto routine = Open({.openCallback = opening.Begin(keep)}))
                engine::AsyncStepExecutor::Start(std::move(*routine));
        }
        // While the dialog is visible, Poll isn't asked. Once it is hidden, or if none was set,
        // Poll alone decides.
        return !(dialog && dialog->IsVisible()) && opening.Poll();
    }
};

struct TriggerAction_OpenQuestDialog : DialogAction {
    MORE_PARAMETERS(DialogAction, (TableEnum::dialog_value2, When))
    std::optional<engine::Routine> Open(DialogUI::Options options) const override {
        // ShowBack stands for the letterbox here, and for the shade behind the dialog in the
        // action by group.
        options.showLetterBox = data().ShowBack;
        return DialogUI::OpenAndWaitByQuest(data().When, true, std::move(options));
    }
};

struct TriggerAction_OpenQuestDialogByGroupID : DialogAction {
    MORE_PARAMETERS(DialogAction, (std::int32_t, GroupID))
    std::optional<engine::Routine> Open(DialogUI::Options options) const override {
        options.backgroundShade = data().ShowBack ? DialogUI::ShadeType::Dim : DialogUI::ShadeType::Transparent;
        return DialogUI::OpenAndWait(data().GroupID, std::move(options));
    }
};

/// Tells the script whether the player has left the lobby through a banner.
struct TriggerAction_OpenEventBanner : TriggerAction {
    PARAMETERS((Variable, MoveOutOfLobby))
    ReplyWait reply;

    bool Doing() override {
        if (!reply.request()) {
            EventTF& events = Holder<EventTF>();
            // The callback holds its own copy of the variable and doesn't reach into this action.
            // If the script names no variable, the answer is dropped.
            const auto tell = [answer = data().MoveOutOfLobby](bool moveOutOfLobby) {
                if (answer) answer->SetValue(moveOutOfLobby ? "true" : "false");
            };
            engine::AsyncStepExecutor::Start(events.RequestEventBannerAndShowPopup(true, reply.Begin(tell)));
        }
        return reply.Poll();
    }
};

/// For the medals among the last battle's rewards that are new to the collection.
struct TriggerAction_OpenAndWaitNewMedalAlarm : TriggerAction {
    ReplyWait reply;

    bool Doing() override {
        if (!reply.request()) {
            const auto result = Holder<BattleRuleTF>().resultInfo();
            // Without a result no request is made, and the action is done.
            if (!result) return true;
            DictionaryTF::ShowNewMedalList(result->listRewardItem, true, reply.Begin());
        }
        return reply.Poll();
    }
};

/// Offers to connect the account to a channel, at most once in `Term` days.
struct TriggerAction_OpenAndWaitChannelConnectionRewardPopup : TriggerAction {
    // The numbers follow from the order: 0, 1 and 2. Inserting a name before the last shifts those
    // after it.
    enum class LocationEnum : std::int32_t { Default, Guest, Link };
    PARAMETERS((LocationEnum, Location), (float, Term), (bool, CheckCondition))
    static constexpr const char* KEY_OPEN_CHANNEL_CONNECTION_REWARD_POPUP_WEEKLY =
        "OPEN_CHANNEL_CONNECTION_REWARD_POPUP_WEEKLY";
    ReplyWait reply;

    bool Doing() override {
        if (!Config::Instance().useZanthorS()) return true;
        // Has to come before IsDue: opening the view stores the time, so with a positive Term
        // IsDue would be false in the next poll and end the action while the view is open.
        if (reply.request()) return reply.Poll();
        if (!IsDue()) return true;

        // A value other than Guest and Default opens the Link view.
        if (data().Location == LocationEnum::Guest)
            Plugins::zanthorS().ShowChannelConnectView_Guest(reply.Begin());
        else if (data().Location == LocationEnum::Default)
            Plugins::zanthorS().ShowChannelConnectView_Default(reply.Begin());
        else
            Plugins::zanthorS().ShowChannelConnectView_Link(reply.Begin());
        // The term runs from the opening, however the player answers.
        UserPlayerPrefs::SetLong(KEY_OPEN_CHANNEL_CONNECTION_REWARD_POPUP_WEEKLY, TimeManager::Instance()->now());
        return reply.Poll();
    }

    bool IsDue() const {
        constexpr double SecondsInDay = 86400.0;
        const auto last =
            static_cast<double>(UserPlayerPrefs::GetLong(KEY_OPEN_CHANNEL_CONNECTION_REWARD_POPUP_WEEKLY));
        // The sum is in seconds. With a Term of 7 and a last time of 1,000,000 it is due from
        // 1,604,800 on; a Term of 0 leaves no gap.
        if (static_cast<double>(TimeManager::Instance()->now()) < last + data().Term * SecondsInDay) return false;
        // With CheckCondition one rewarded quest or achievement that passes is enough, and an
        // empty list gives false.
        return !data().CheckCondition ||
               std::ranges::any_of(Holder<QuestTF>().rewardedQuestsOrAchievements(), [](std::int32_t questID) {
                   return RewardPopupHelper::ShowChannelConnectRewardPopupCondition(questID);
               });
    }
};

/// While the lines are off, only those of `CharType` are; all of them for None.
struct TriggerAction_OnOffMessageAlarm : TriggerAction {
    PARAMETERS((MessageAlarmUI::CharType, CharType), (bool, OnOff))
    bool Doing() override {
        // Both values are shared and outlive the action, so the last run counts. CharType is also
        // stored when the lines are switched on.
        MessageAlarmUI::enableMessageAlarm = data().OnOff;
        MessageAlarmUI::disableCharType = data().CharType;
        return true;
    }
};

} // namespace

void RegisterPopupActions(TriggerRegistry& registry) {
    // DialogAction isn't listed, since it leaves Open to the types derived from it and can't be
    // made itself.
    registry.Add<TriggerAction_OpenQuestDialog, TriggerAction_OpenQuestDialogByGroupID, TriggerAction_OpenEventBanner,
                 TriggerAction_OpenAndWaitNewMedalAlarm, TriggerAction_OpenAndWaitChannelConnectionRewardPopup,
                 TriggerAction_OnOffMessageAlarm>();
}

} // namespace game
