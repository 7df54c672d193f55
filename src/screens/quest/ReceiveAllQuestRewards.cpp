#include "screens/quest/ReceiveAllQuestRewards.h"

#include "core/scene/CurrentScene.h"
#include "net/packets/QuestPackets.h"
#include "screens/quest/QuestItems.h"
#include "state/quests/QuestTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/popups/RewardPopupHelper.h"

namespace game {

CLASS_TABLE(ReceiveAllQuestRewardsCountMarkPrefabParts, NEEDED_FIELD(getQuestsFromChildPrefabParts))
CLASS_TABLE(ReceiveAllQuestRewardsButton, NEEDED_FIELD(button), METHOD(Set), METHOD(OnClickReceiveAll))

Quests ReceiveAllQuestRewardsCountMarkPrefabParts::FindWaiting(const QuestTF&) const {
    Quests waiting;
    if (const std::shared_ptr<Quests> shown = getQuestsFromChildPrefabParts->GetQuests())
        std::ranges::copy_if(*shown, std::back_inserter(waiting), IsCleared);
    return waiting;
}

void ReceiveAllQuestRewardsButton::Set(Quests quests) {
    newQuests = std::move(quests);
    button->SetInteractable(!newQuests.empty());
}

void ReceiveAllQuestRewardsButton::OnClickReceiveAll() {
    const auto show = [quests = newQuests](bool succeeded, const GetQuestRewardResponse& response) {
        if (!succeeded) return;
        using namespace RewardPopupHelper;
        OpenQuestRewards(quests, GetAfterRewardsAction(quests, response.rewards, RewardOf::Quest));
    };
    QuestTF::GetRewards(newQuests, InThisScene(show));
}

} // namespace game
