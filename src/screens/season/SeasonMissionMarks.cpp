#include "screens/season/SeasonMissionMarks.h"

#include "core/scene/CurrentScene.h"
#include "net/packets/QuestPackets.h"
#include "records/items/ItemData.h"
#include "screens/quest/QuestItems.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/families/QuestParts.h"
#include "ui/parts/popups/RewardPopupHelper.h"

namespace game {

CLASS_TABLE(SeasonLimitedMissionNewMarkPrefabParts)
CLASS_TABLE(SeasonWeeklyMissionNewMarkPrefabParts)
CLASS_TABLE(SeasonDailyMissionNewMarkPrefabParts)
CLASS_TABLE(SeasonMissionNewMarkPrefabParts)
CLASS_TABLE(ReceiveAllSeasonMissionRewardsCountMarkPrefabParts, FIELD(getQuestsFromChildPrefabParts), FIELD(qeustType),
            METHOD(SetQusetTypeLimited), METHOD(SetQusetTypeWeekly), METHOD(SetQusetTypeDaily))
CLASS_TABLE(ReceiveAllSeasonMissionRewardsButton, NEEDED_FIELD(button), METHOD(Set), METHOD(OnClickReceiveAll))

// What is new

std::int32_t SeasonMissionNewMarkPrefabParts::GetNewCount() {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quests) return 0;
    std::ptrdiff_t count = 0;
    for (const QuestList* list :
         {&quests->seasonLimitedQuests, &quests->seasonWeeklyQuests, &quests->seasonDailyQuests})
        count += std::ranges::count_if(*list, [](const QuestRef& mission) {
            return QuestExtension::IsPremiumMissionCleared(*mission) &&
                   (mission->newState() == NewState::New || WaitingRewardsMark::IsCleared(mission));
        });
    return static_cast<std::int32_t>(count);
}

// What waits

void ReceiveAllSeasonMissionRewardsCountMarkPrefabParts::Count(TableEnum::QuestType type) {
    qeustType = type;
    Refresh();
}

Quests ReceiveAllSeasonMissionRewardsCountMarkPrefabParts::FindWaiting(const QuestTF& quests) const {
    using enum TableEnum::QuestType;
    const QuestList* list = qeustType == Daily_Reset_Quest    ? &quests.seasonDailyQuests
                            : qeustType == Weekly_Reset_Quest ? &quests.seasonWeeklyQuests
                            : qeustType == Limited_Quest      ? &quests.seasonLimitedQuests
                                                              : nullptr;
    if (!list || !FindHolder<SeasonPassTF>()) return {};
    Quests waiting;
    std::ranges::copy_if(*list, std::back_inserter(waiting), [](const QuestRef& mission) {
        return IsCleared(mission) && QuestExtension::IsPremiumMissionCleared(*mission);
    });
    return waiting;
}

void ReceiveAllSeasonMissionRewardsButton::Set(Quests missions) {
    newQuests = std::move(missions);
    button->SetInteractable(!newQuests.empty());
}

void ReceiveAllSeasonMissionRewardsButton::OnClickReceiveAll() {
    if (Holder<SeasonPassTF>().CheckNeedPoint(0, false)) return ReceiveAll();
    MessageBox::ShowSelection("", StringMng::Get("SPASS_ALT_OVERSTACK_QUEST"), StringMng::Get("SPASS_TAKE_ONE"),
                              {this, [this] { ReceiveAll(); }}, StringMng::Get("SPASS_BTN_CANCEL"), {},
                              {.createView = [](MessageBox& box) { box.SetTitleEmpty(); }});
}

void ReceiveAllSeasonMissionRewardsButton::ReceiveAll() {
    Quests chosen;
    bool completesSeason = false;
    for (const QuestRef& mission : newQuests) {
        chosen.push_back(mission);
        const std::shared_ptr<BaseItemData> points = Parts::SeasonPointsOf(mission->questID);
        completesSeason = points && !Holder<SeasonPassTF>().CheckRewardAllNeedPoint(points->Quantity());
        if (completesSeason) break;
    }

    const Action afterPopup = [completesSeason] {
        Holder<SeasonPassTF>().OpenUpgradeUI();
        if (completesSeason) Holder<QuestTF>().OnRefreshCallback();
    };
    const auto onReply = [chosen, afterPopup](bool succeeded, const GetQuestRewardResponse&) {
        if (succeeded) RewardPopupHelper::OpenQuestRewards(chosen, afterPopup);
    };
    QuestTF::GetRewards(chosen, InThisScene(onReply), true);
}

} // namespace game
