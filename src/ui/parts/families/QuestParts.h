/// The parts that show a quest, an achievement or a mission. Unless it says otherwise, a part stays as it is for a
/// record without rows.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/framework/Tween.h"
#include "ui/parts/Binding.h"
#include "ui/parts/Pieces.h"

namespace game {

class BaseItemData;
class NewMarkPrefabParts;
class QuestIcons;
class RemainingTimeText;

NAMED_CLASS(SetByQuest, SetBy<QuestData>)
template <class T>
using SetToAllQuestComponentsWithType = ForRecord<T, SetToAll<SetByQuest>>;
NAMED_CLASS(SetToAllQuestComponents, SetToAllQuestComponentsWithType<QuestData>)

} // namespace game

namespace game::Parts {

class Progress;
class Rewards;
class SpecialRewards;

/// Each picture that the quests have for a special reward, once and in their order. Null quests are passed over.
void ShowSpecialRewards(const Ref<SpecialRewards>& list, const game::Quests& quests, Tween tween);
/// The last reward of a mission that is season or exchange points; null for none.
std::shared_ptr<BaseItemData> SeasonPointsOf(std::int32_t questID);
/// By the mark, or without one by the part's own object.
void ShowAsNew(const engine::Component* part, Ref<NewMarkPrefabParts>& mark, bool isNew);

} // namespace game::Parts

namespace game::Parts::Quests {

// Texts

class QuestTitle : public SetByQuest {
    LEAF_PART(QuestTitle, SetByQuest)
    TextRef m_TitleText;
};

class QuestDescription : public SetByQuest {
    LEAF_PART(QuestDescription, SetByQuest)
    bool showCurrentAndGoal = false; // "(3/10)" behind it
    TextRef m_DescriptionText;
};

/// The quest's story. Its text has the new height at once, for the layout around it.
class QuestStory : public SetByQuest {
    LEAF_PART(QuestStory, SetByQuest)
    TextRef m_StoryText;
};

class QuestWaitingMent : public SetByQuest {
    LEAF_PART(QuestWaitingMent, SetByQuest)
    TextRef m_WaitingMentText;
};

/// Empty without rows.
class QuestNPCName : public SetByQuest {
    LEAF_PART(QuestNPCName, SetByQuest)
    TextRef m_NameText;
};

/// Writes the tag on the text of its object.
class QuestNameTag : public SetByQuest {
    LEAF_PART(QuestNameTag, SetByQuest)
    ObjectRef m_ParentObject; // hidden without a tag
};

class QuestLevel : public SetByQuest {
    LEAF_PART(QuestLevel, SetByQuest)
    TextRef m_LevelText;
};

// Counts and times

/// Fills the number into its text's own format; 0 without rows.
class CurrentCount : public SetByQuest {
    LEAF_PART(CurrentCount, SetByQuest)
    bool m_ShowRemaining = false; // below 0 once the count has passed the goal
    TextRef m_LocalizeText;
};

/// 0 of 0 without rows.
class QuestProgress : public SetByQuest {
    LEAF_PART(QuestProgress, SetByQuest)
    Ref<Progress> m_Progress;
};

/// Hidden for a quest without a time.
class QuestRemainingTime : public SetByQuest {
    LEAF_PART(QuestRemainingTime, SetByQuest)
    Ref<RemainingTimeText> remainingTimeText;
};

// Pictures and marks

class QuestPortrait : public SetByQuest {
    LEAF_PART(QuestPortrait, SetByQuest)
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
};

class QuestBackgroundColor : public SetByQuest {
    LEAF_PART(QuestBackgroundColor, SetByQuest)
    ImageRef background;
    engine::Color mainBackgroundColor = engine::Color::White();
    engine::Color sceneBackgroundColor = engine::Color::White();
    engine::Color subBackgroundColor = engine::Color::White();
    engine::Color missionBackgroundColor = engine::Color::White();
    engine::Color achievementBackgroundColor = engine::Color::White();
    engine::Color hiddenAchievementBackgroundColor = engine::Color::White();
    engine::Color commonBackgroundColor = engine::Color::White();
};

class QuestBackgroundSprite : public SetByQuest {
    LEAF_PART(QuestBackgroundSprite, SetByQuest)
    ImageRef background;
    SpriteRef mainBackgroundSprite;
    SpriteRef sceneBackgroundSprite;
    SpriteRef subBackgroundSprite;
    SpriteRef missionBackgroundSprite;
    SpriteRef achievementBackgroundSprite;
    SpriteRef hiddenAchievementBackgroundSprite;
    SpriteRef commonBackgroundSprite;
};

class QuestIconsByQuest : public SetByQuest {
    LEAF_PART(QuestIconsByQuest, SetByQuest)
    Ref<QuestIcons> m_QuestIcons;
};

/// For a reward that waits, and for a quest that the player hasn't seen.
class IsNewQuest : public SetByQuest {
    LEAF_PART(IsNewQuest, SetByQuest)
    Ref<NewMarkPrefabParts> m_NewMark;
};

class IsNewAchievement : public SetByQuest {
    LEAF_PART(IsNewAchievement, SetByQuest)
    Ref<NewMarkPrefabParts> m_NewMark;
};

// What shows or hides its own object

/// A type in both lists shows.
class QuestShowOrHide : public SetByQuest {
    LEAF_PART(QuestShowOrHide, SetByQuest)
    bool showDefault = false; // for other types, and without rows
    std::vector<TableEnum::QuestType> showQuestTypes;
    std::vector<TableEnum::QuestType> hideQuestTypes;
};

/// The first entry that fits counts. Hidden without rows.
class QuestShowOrHideByQuestTypesAndClearStates : public SetByQuest {
    LEAF_PART(QuestShowOrHideByQuestTypesAndClearStates, SetByQuest)

public:
    struct ClearStateAndShow {
        ENGINE_RECORD(ClearStateAndShow)
        QuestClearState m_ClearState{};
        bool m_Show = false;
    };
    struct ClearStatesAndShow {
        ENGINE_RECORD(ClearStatesAndShow)
        bool Shows(QuestClearState state) const;

        std::vector<ClearStateAndShow> m_Data;
        bool m_DefaultShow = false;
    };
    struct QuestTypeAndClearStates {
        ENGINE_RECORD(QuestTypeAndClearStates)
        std::vector<TableEnum::QuestType> m_QuestTypes;
        ClearStatesAndShow m_Data;
    };
    struct QuestTypesAndClearStates {
        ENGINE_RECORD(QuestTypesAndClearStates)
        const ClearStatesAndShow& Of(TableEnum::QuestType type) const;

        std::vector<QuestTypeAndClearStates> m_Data;
        ClearStatesAndShow m_DefaultData;
    };

private:
    QuestTypesAndClearStates m_Data;
};

/// A state in both lists hides, and one in neither changes nothing. Hidden without rows.
class ShowOrHideByClearState : public SetByQuest {
    LEAF_PART(ShowOrHideByClearState, SetByQuest)
    std::vector<QuestClearState> showStates;
    std::vector<QuestClearState> hideStates;
    bool pMissionNotCheck = false; // also shows for a premium mission without the pass
};

// Rewards

class QuestRewards : public SetByQuest {
    LEAF_PART(QuestRewards, SetByQuest)
    Ref<Rewards> m_Rewards;
};

class SpecialRewardsByQuest : public SetByQuest {
    LEAF_PART(SpecialRewardsByQuest, SetByQuest)
    Ref<SpecialRewards> m_SpecialRewards;
};

// Buttons. A template binds their `OnClick`.

class QuestMoveButton : public SetByQuest {
    LEAF_PART(QuestMoveButton, SetByQuest)

public:
    /// A scene's quest leaves the way to its trigger, which hears of every click.
    void OnClick();

private:
    ObjectRef m_MoveButton; // hidden for a quest that leads nowhere

    QuestRef m_questData;
};

class GetQuestRewardButton : public SetByQuest {
    LEAF_PART(GetQuestRewardButton, SetByQuest)

public:
    void OnClick();

private:
    QuestRef m_questData;
};

class GetSeassonMissionRewardButton : public SetByQuest {
    LEAF_PART(GetSeassonMissionRewardButton, SetByQuest)

public:
    /// Asks first if the points would pass the season's last grade.
    void OnClick();

private:
    QuestRef m_questData;
    std::shared_ptr<BaseItemData> m_reward; // the quest's season points; null for none
};

} // namespace game::Parts::Quests
