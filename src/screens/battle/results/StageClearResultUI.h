/// The screen after a cleared stage: the time, the medals with what they have learnt, and the rewards.
#pragma once

#include "screens/battle/results/StageClearBaseUI.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game::Parts {
class Fever;
} // namespace game::Parts

namespace game {

class CheckPlayingAnimatorComponent;
class LocalizeText;
class SetToAllStageComponents;
class StageClearResultMyMedalItems;
struct StageClearResultInfo;

class StageClearResultUI : public StageClearBaseUI {
    ENGINE_CLASS(StageClearResultUI, StageClearBaseUI)

public:
    /// The quests' triggers have shown all that they had to: the buttons take the place of "next".
    void CompleteNextPhaseEvent() { ShowNextPhaseButton(false); }
    /// Does nothing while the screen still moves.
    void OnBackPressed(bool pressed) override;
    /// "Next" only leads to the buttons, which are a choice.
    bool TakesEachTap() const override { return nextPhaseButtonRoot->IsActiveSelf(); }

    // The screen's clips call these.

    void ShowItemRewards();
    void ShowExtraExpInfo();

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    void SetCompleteNextPhaseEvent(bool isComplete);
    void ShowNextPhaseButton(bool shows);
    /// Whether the quests' triggers have something to show after this result.
    static bool HasNextPhaseEvent(const StageClearResultInfo& result);
    void ShowBuffIcons(const StageClearResultInfo& result);
    engine::Ref<engine::GameObject> AddBuffIcon(std::string_view templateName, int poolSize);

    engine::Ref<LocalizeText> clearTimeText;
    engine::Ref<StageClearResultMyMedalItems> myMedalItems;
    engine::Ref<SetToAllStageComponents> stage;
    engine::Ref<Parts::Fever> fever;
    std::vector<engine::Ref<engine::GameObject>> rewardItemRoots; // each for as many rewards as it has children
    engine::Ref<engine::GameObject> rewardWarningText;
    engine::Ref<engine::GameObject> periodSkillIconRoot;
    engine::Ref<engine::GameObject> overload;
    engine::Ref<engine::GameObject> ingameBottomButtonRoot;
    engine::Ref<engine::GameObject> nextPhaseButtonRoot;
    engine::Ref<engine::GameObject> extraBuffInfoObject;
    engine::Ref<CheckPlayingAnimatorComponent> animatorBase;
};

/// The medals that the current stage is expected to give, as a source for lists.
class RewardsFromClearStage : public MyItemsFrom {
    ENGINE_CLASS(RewardsFromClearStage, MyItemsFrom)

public:
    const ItemListOf<BaseItemData>& GetItems() override;
    /// None of them has an id.
    int FindIndex(const unique::id& uniqueID) const override { return -1; }
};

} // namespace game
