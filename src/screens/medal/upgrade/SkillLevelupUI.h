/// The screen with a medal's skill tree: to look at, or to show which skill has just gained a level.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "screens/medal/upgrade/SkillTree.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class MyItemSimplePrefabParts;

class SkillLevelupUI : public ViewControllerInMain {
    ENGINE_CLASS(SkillLevelupUI, ViewControllerInMain)

public:
    using SkillType = TableEnum::SkillType;

    using ViewController::Open;
    /// `titleName` is the key of a text. Without a medal nothing opens.
    static engine::Routine Open(std::shared_ptr<MedalData> selectMedal, std::string titleName);
    /// The interface takes no touches until the result has played.
    static engine::Routine OpenPlayLevelUpEffect(std::shared_ptr<MedalData> beforeData,
                                                 std::shared_ptr<MyMedalData> curData);

    void InitMedal(std::shared_ptr<MedalData> medal);
    void RefreshMedalInfo();
    void SetTitle(std::string titleKey);

    /// The tree keeps the levels that it shows.
    engine::Routine PlaySkillLevelupEvents(std::shared_ptr<MyMedalData> medal);
    /// The first whose level differs from that in the tree; Normal when none does.
    SkillType GetLevelUpSKillType(const MyMedalData& medal) const;
    /// Lays the two effects of a type over its next level.
    void SetSkillLevelUpEffect(SkillType skillType, SkillType resultSkillType);
    bool CanComeBack() const override { return false; }

protected:
    void OnViewCreate() override;

private:
    static engine::Routine OpenFor(std::shared_ptr<MedalData> medal, std::string titleKey,
                                   engine::Ref<SkillLevelupUI>* opened);

    engine::Ref<LocalizeText> titleText;
    engine::Ref<PrefabParts> skillPrefab; // its piece has the medal's cell and its skills
    engine::Ref<SkillTreeViewControl> treeView;
    engine::AssetRef<engine::AnimationClip> resultClip;
    // Each has a child for each type of the tree. The clip shows them.
    engine::Ref<engine::GameObject> randomEffects; // on the skills that might rise
    engine::Ref<engine::GameObject> resultEffects; // on the one that has

    std::shared_ptr<MedalData> curMedal;
    engine::Ref<MyItemSimplePrefabParts> selectMedalItem;
    engine::Ref<Parts::Characters::Skills> detailSkill;
};

/// Opens the tree of the medal that its object shows.
class OpenSkillTree : public DoSomethingByMyMedal {
    ENGINE_CLASS(OpenSkillTree, DoSomethingByMyMedal)

public:
    using DoSomethingByMyMedal::Do;
    void Do(RecordRef medal) override;
};

} // namespace game
