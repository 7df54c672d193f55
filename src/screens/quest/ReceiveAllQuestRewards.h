/// The button that takes all rewards of the tab that shows, and its badge.
#pragma once

#include "screens/quest/QuestMarks.h"

namespace game {

class GetQuestsFromChildPrefabParts;
class InteractableOrNotButton;

class ReceiveAllQuestRewardsCountMarkPrefabParts : public WaitingRewardsMark {
    ENGINE_CLASS(ReceiveAllQuestRewardsCountMarkPrefabParts, WaitingRewardsMark)

protected:
    Quests FindWaiting(const QuestTF& quests) const override;

private:
    engine::Ref<GetQuestsFromChildPrefabParts> getQuestsFromChildPrefabParts;
};

class ReceiveAllQuestRewardsButton : public engine::Component {
    ENGINE_CLASS(ReceiveAllQuestRewardsButton, engine::Component)

public:
    /// For the badge's `onRefresh`.
    void Set(Quests quests);
    void OnClickReceiveAll();

private:
    engine::Ref<InteractableOrNotButton> button;
    Quests newQuests;
};

} // namespace game
