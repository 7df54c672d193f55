/// The last screen before a battle: it shows the chosen stage, lets the player edit the deck, and starts.
#pragma once

#include "screens/stage/StageReadyUI.h"
#include "tables/TableEnum.h"

namespace game {

class MedalListSelect_UsingStage;
class SortMedalsPrefabParts;

/// What the screen was opened for. Others may choose another stage over it, or a battle may take its place.
struct StageUIViewData : IEditDeckUIViewData {
    StageUIViewData() = default;
    StageUIViewData(std::int32_t stage, std::int64_t owner) : stageID(stage), ownerUserNo(owner) {}

    std::string viewName() const override { return "StageUI"; }
    bool has() const override { return stageID > 0; }

    std::int32_t stageID = 0;
    std::int64_t ownerUserNo = 0; ///< Whose wanted dungeon it is.
};

class StageUI : public StageReadyUIWithData<StageUIViewData> {
    ENGINE_CLASS(StageUI, StageReadyUIWithData<StageUIViewData>)

public:
    using ViewData = StageUIViewData;

    void SetParameters(const ViewParameters& parameters) override;

    /// False, after a word to the player, when something is lacking.
    bool StartGame(bool useOverload);

    // For the template.

    /// Holds the first appearing back until the server allows the stage, and a return if its medal must be lent again.
    /// A refusal closes the screen.
    void RequestPossibleStage(bool first, Action callback);
    void OnClickStart(engine::Ref<engine::GameObject> target);
    void OnClickStartWithOverload(engine::Ref<engine::GameObject> target);

    void ToggleShowAllMyMedals() override;

    /// While the player heals, the list has the weakest medals first, and a touched one is offered a cure.
    void ToggleShowHealAndEdit();
    void OnClickMyMedal(int index, std::shared_ptr<MyMedalData> data);
    void RefreshRecoverySort();

    // For triggers.

    bool IsMainQuest() const;
    static bool IsSeenTrainAttack();
    void SetOpenByTrainAttack(bool ignored);
    void SetSortType(std::int32_t index) override;
    void SetForceUpdateMyAllMedals(bool updates);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    static int CustomMedalSortLowHp(const MedalData& first, const MedalData& second);

    void RememberStage();
    void ShowCurrentStage();
    void ShowStageMessage() const;
    /// All stages that lend a medal share one deck, so a second such screen over this one takes it away.
    bool LacksLentMedal() const;

    bool CheckKeyUnit(const game::DeckHelper& deck) const;
    /// Whether a medal of the deck is too weak for the train.
    static bool CheckWarningHp(const game::DeckHelper& deck);
    void StartTrain(const game::DeckHelper& deck);
    void StartRental(const game::DeckHelper& deck) const;

    /// Opens the list as the player would.
    void ChangeShowAllMyMedals();
    void RefreshHealButtons();

    engine::Ref<TabView> sortTabView;
    engine::Ref<engine::GameObject> model;
    engine::Ref<engine::GameObject> toggleHealButton;
    engine::Ref<engine::GameObject> toggleHealToEditButton;
    engine::Ref<MedalListSelect_UsingStage> myMedalListSelect;
    engine::Ref<SortMedalsPrefabParts> myMedalsSortPartsForRecovery;

    bool shownHeal = false;
    TableEnum::StageType curStageType = TableEnum::StageType::None;
};

} // namespace game
