/// The parts that show a stage. Unless it says otherwise, a part stays as it is for a record without a row.
#pragma once

#include "records/stages/StageData.h"
#include "ui/parts/Binding.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/stages/RepeatedCheck.h"

namespace engine {
class Button;
class CanvasRect;
class SpriteAtlas;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class MyItemSimplePrefabParts;
class NewMarkPrefabParts;
class QuestIcons;
class RemainingTimeText;
class SetToAllOpponentComponents;

NAMED_CLASS(SetByStage, SetBy<StageData>)
using StageBroadcaster = SetToAll<SetByStage>;
template <class T>
using SetToAllStageComponentsWithType = ForRecord<T, StageBroadcaster>;

class SetToAllStageComponents : public SetToAllStageComponentsWithType<StageData> {
    ENGINE_CLASS(SetToAllStageComponents, SetToAllStageComponentsWithType<StageData>)

public:
    /// Shows the stage that the player has chosen, if there is one.
    void SetByCurrentStage();
};

} // namespace game

namespace game::Parts {

class Fever;
class Level;
class SpecialRewards;
class StageRewards;

enum class ShowState : std::int32_t { Locked = 0, Unlocked = 1 };
ENGINE_ENUM(ShowState)

/// How many the player has in the first stack of that item.
std::int32_t OwnedAmountOf(std::int32_t itemID);
/// The special reward of the quest that leads to the area; none for area 0.
void ShowSpecialRewardsOfArea(const Ref<SpecialRewards>& list, std::int32_t areaID);

} // namespace game::Parts

namespace game::Parts::Stages {

// Texts and pictures

/// Empty without a row.
class StageName : public SetByStage {
    LEAF_PART(StageName, SetByStage)
    TextRef m_NameText;
};

/// Names its object "Stage:1010101", for triggers.
class StageObjectName : public SetByStage {
    LEAF_PART(StageObjectName, SetByStage)
};

class StageLevel : public SetByStage {
    LEAF_PART(StageLevel, SetByStage)
    Ref<Level> m_LevelBase;
};

class StageRemainingTime : public SetByStage {
    LEAF_PART(StageRemainingTime, SetByStage)
    Ref<RemainingTimeText> m_LevelBase;
};

class StageBannerImage : public SetByStage {
    LEAF_PART(StageBannerImage, SetByStage)
    Ref<LoadSpriteInSpriteAtlasImage> m_Image;
};

/// The stage's background, by the texture loader of its object.
class StageMapImage : public SetByStage {
    LEAF_PART(StageMapImage, SetByStage)
    bool loadAsync = true;
};

/// The name and the sign of the stage's type, which explains itself while it is pressed.
class StageTypeTitle : public SetByStage {
    LEAF_PART(StageTypeTitle, SetByStage)

public:
    void OnPointerDownMode(Ref<engine::CanvasRect> target);
    void OnPointerUpMode();

private:
    /// A train has texts for each area.
    std::string KeyOf(std::string_view trainPrefix, std::string_view suffix) const;

    ObjectRef root; // hidden for a type without a sign
    TextRef titleText;
    ImageRef titleImage;
    engine::AssetRef<engine::SpriteAtlas> titleImageSpriteAtlas;

    std::shared_ptr<StageData> m_stageData;
};

/// The medal that a stage lends.
class RentalStageTitle : public SetByStage {
    LEAF_PART(RentalStageTitle, SetByStage)

public:
    void OnLongPress() {}

private:
    ObjectRef root;
    Ref<MyItemSimplePrefabParts> rentalMedalItem;
};

/// Stays as it is for a stage without one.
class StageLastBossOpponent : public SetByStage {
    LEAF_PART(StageLastBossOpponent, SetByStage)
    Ref<SetToAllOpponentComponents> m_Opponent;
};

// Marks, quests and rewards

class IsNewStage : public SetByStage {
    LEAF_PART(IsNewStage, SetByStage)
    Ref<NewMarkPrefabParts> m_NewMark; // without one its object hides
};

/// The stage that it is given is no longer new.
class SetStageVisited : public SetByStage {
    LEAF_PART(SetStageVisited, SetByStage)
};

class QuestIconsByStage : public SetByStage {
    LEAF_PART(QuestIconsByStage, SetByStage)
    Ref<QuestIcons> m_QuestIcons;
};

class SetStageRewards : public SetByStage {
    LEAF_PART(SetStageRewards, SetByStage)
    Ref<StageRewards> m_Rewards;
};

class SpecialRewardsByStage : public SetByStage {
    LEAF_PART(SpecialRewardsByStage, SetByStage)
    Ref<SpecialRewards> m_SpecialRewards;
};

// What follows the clock

/// The events that run for the stage.
class ShowStageFever : public SetByStage {
    LEAF_PART(ShowStageFever, SetByStage)

protected:
    void OnEnable() override { Restart(); }
    void OnDisable() override { m_check.Stop(); }

private:
    void Restart();
    void Check();

    float waitForSeconds = 1.0f; // with 0 it looks once
    Ref<Fever> fever;

    std::shared_ptr<StageData> m_stageData;
    RepeatedCheck m_check;
};

/// "-6" and the sign of the ticket; nothing while the stage is free.
class TicketCount : public SetByStage {
    LEAF_PART(TicketCount, SetByStage)

protected:
    void OnCreate() override { Check(); }
    void OnEnable() override { Restart(); }
    void OnDisable() override { m_check.Stop(); }

private:
    void Restart();
    void Check();

    ObjectRef pveTicketIcon;
    ObjectRef pvpTicketIcon;
    TextRef ticketCountText;
    bool useOverload = false;
    float waitForSeconds = 1.0f;

    std::shared_ptr<StageData> m_stageData;
    RepeatedCheck m_check;
};

// Buttons

/// The button on its object leads to the stage. Templates needn't bind it.
class MoveToStage : public SetByStage {
    LEAF_PART(MoveToStage, SetByStage)

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnClick();

    std::int32_t stageID = StageData::NO_ID;
    Ref<engine::Button> m_Button;
};

class ShowStageRewardPopup : public SetByStage {
    LEAF_PART(ShowStageRewardPopup, SetByStage)

public:
    void ShowPopup();

private:
    std::shared_ptr<StageData> m_stageData;
};

/// Hidden for an area without such a tutorial.
class TutorialButtonByArea : public SetByStage {
    LEAF_PART(TutorialButtonByArea, SetByStage)

public:
    void ShowTutorialPopup();

private:
    TableEnum::TutorialScene targetType{};
    std::int32_t areaID = 0;
};

/// Switches between the screen's two ways to start: with one of the stage's overload items, or without.
class StageOverloadButton : public SetByStage {
    LEAF_PART(StageOverloadButton, SetByStage)

public:
    void OnClickToggle();
    void OnButtonDown();
    void OnButtonUp();

private:
    void Refresh();

    Ref<InteractableOrNotButton> button;
    TextRef amountText;
    ObjectRef item; // has a reward's cell below it
    ObjectRef check;
    Ref<engine::CanvasRect> parentOfToolTip;
    std::vector<ObjectRef> showWhenToggleOn;
    std::vector<ObjectRef> hideWhenToggleOn;

    std::int32_t m_remainingAmount = 0;
    bool m_isToggleOn = false;
};

// What shows or hides its own object. All but the first two hide without a row.

/// Shows or hides its object by the state of the stage's area. Without a row that counts as locked.
class StageShowOrHideByLockState : public SetByStage {
    LEAF_PART(StageShowOrHideByLockState, SetByStage)
    ShowState showWhenAndHideElse = ShowState::Locked;
};

/// Shows or hides its object by the stage's very type, None without a row. A type in both lists hides it.
class StageShowOrHideSimple : public SetByStage {
    LEAF_PART(StageShowOrHideSimple, SetByStage)
    bool defaultActive = false;
    std::vector<TableEnum::StageType> showStageTypes;
    std::vector<TableEnum::StageType> hideStageTypes;
};

/// An entry may stand for many types, as AllPve does. Hiding wins.
class StageShowOrHideByStageType : public SetByStage {
    LEAF_PART(StageShowOrHideByStageType, SetByStage)
    std::vector<TableEnum::StageType> showByStageTypes;
    std::vector<TableEnum::StageType> hideByStageTypes;
};

class StageShowOrHideByStageTypeForReplayMode : public StageShowOrHideByStageType {
    LEAF_PART(StageShowOrHideByStageTypeForReplayMode, StageShowOrHideByStageType)
    bool m_ShowWhenReplayMode = false; // in the other mode it hides
};

class StageShowOrHideByStageVersusType : public SetByStage {
    LEAF_PART(StageShowOrHideByStageVersusType, SetByStage)
    std::vector<TableEnum::StageVersus> m_ShowByStageVersusTypes;
};

class StageShowOrHideByStageVersusTypeForReplayMode : public StageShowOrHideByStageVersusType {
    LEAF_PART(StageShowOrHideByStageVersusTypeForReplayMode, StageShowOrHideByStageVersusType)
    bool m_ShowWhenReplayMode = false; // in the other mode it hides
};

/// Shows for a stage that has an overload item.
class StageShowOrHideOverload : public SetByStage {
    LEAF_PART(StageShowOrHideOverload, SetByStage)
};

/// Shows for a stage that costs energy.
class StageShowOrHideStageLevel : public SetByStage {
    LEAF_PART(StageShowOrHideStageLevel, SetByStage)
};

} // namespace game::Parts::Stages
