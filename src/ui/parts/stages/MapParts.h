/// The parts that show a world, a chapter or an area on the maps.
#pragma once

#include "records/stages/MapData.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

NAMED_CLASS(SetByWorld, SetBy<WorldData>)
NAMED_CLASS(SetByChapter, SetBy<ChapterData>)
NAMED_CLASS(SetByArea, SetBy<AreaData>)

template <class T>
using SetToAllWorldComponentsWithType = ForRecord<T, SetToAll<SetByWorld>>;
template <class T>
using SetToAllChapterComponentsWithType = ForRecord<T, SetToAll<SetByChapter>>;
template <class T>
using SetToAllAreaComponentsWithType = ForRecord<T, SetToAll<SetByArea>>;

NAMED_CLASS(SetToAllWorldComponents, SetToAllWorldComponentsWithType<WorldData>)
NAMED_CLASS(SetToAllChapterComponents, SetToAllChapterComponentsWithType<ChapterData>)
NAMED_CLASS(SetToAllAreaComponents, SetToAllAreaComponentsWithType<AreaData>)

} // namespace game

namespace game::Parts {
class Rewards;
} // namespace game::Parts

namespace game::Parts::Maps {

using StageRows = std::vector<const THStageList*>;

/// Shows its objects while an event runs for one of some stages. A part whose object is inactive takes no new stages.
template <class Part>
class FeverOfStages : public Part {
protected:
    void OnCreate() override { ShowFever(false); }
    void OnEnable() override;
    void OnDisable() override { m_check.Stop(); }
    void Watch(StageRows stages);

    float waitForSeconds = 1.0f;
    std::vector<ObjectRef> showAndHideObjects;

private:
    void Restart();
    void ShowFever(bool isShown) {
        for (const ObjectRef& object : showAndHideObjects)
            Show(object, isShown);
    }

    StageRows m_stages;
    RepeatedCheck m_check;
};

// Worlds

/// The world's map, by the texture loader of its object.
class WorldMapImage : public SetByWorld {
    LEAF_PART(WorldMapImage, SetByWorld)
    bool loadAsync = true;
};

// Chapters

class ChapterName : public SetByChapter {
    LEAF_PART(ChapterName, SetByChapter)
    TextRef m_NameText;
};

/// Names its object "Chapter:101", for triggers.
class ChapterObjectName : public SetByChapter {
    LEAF_PART(ChapterObjectName, SetByChapter)
};

/// The chapter's map, by the sprite loader of its object.
class ChapterMapImage : public SetByChapter {
    LEAF_PART(ChapterMapImage, SetByChapter)
    bool loadAsync = true;
};

class ChapterPortrait : public SetByChapter {
    LEAF_PART(ChapterPortrait, SetByChapter)
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
    engine::Color unlockColor = engine::Color::White();
    engine::Color lockColor{0.5f, 0.5f, 0.5f, 1.0f};
};

/// Stays as it is for a type without a sprite.
class ChapterBalloon : public SetByChapter {
    LEAF_PART(ChapterBalloon, SetByChapter)

public:
    struct ChapterTypeAndColor {
        ENGINE_RECORD(ChapterTypeAndColor)
        TableEnum::ChapterType chapterType{};
        SpriteRef sprite;
    };

private:
    std::vector<ChapterTypeAndColor> chapterTypeAndColor;
    ImageRef balloon; // the first image below it unless set
};

class ChapterButton : public SetByChapter {
    LEAF_PART(ChapterButton, SetByChapter)

public:
    struct LockInfo {
        ENGINE_RECORD(LockInfo)
        TableEnum::ChapterType chapterType{};
        std::string lockMessageKey;
    };

    void SetUnlocked(bool isUnlocked);
    /// Says what opens a chapter of its type.
    void OnClickLockButton();

private:
    Ref<InteractableOrNotButton> interactableOrNotButton;
    std::vector<LockInfo> lockInfoList;

    TableEnum::ChapterType m_chapterType = TableEnum::ChapterType::Normal;
};

/// Without a row it counts as locked.
class ChapterShowOrHideByLockState : public SetByChapter {
    LEAF_PART(ChapterShowOrHideByLockState, SetByChapter)
    ShowState showWhenAndHideElse = ShowState::Locked;
};

/// Marks the chapter while one of its open areas is new.
class IsNewChapter : public SetByChapter {
    LEAF_PART(IsNewChapter, SetByChapter)
    Ref<NewMarkPrefabParts> m_NewMark; // without one its object hides
};

class QuestIconsByChapter : public SetByChapter {
    LEAF_PART(QuestIconsByChapter, SetByChapter)
    Ref<QuestIcons> m_QuestIcons;
};

/// Templates may have it, but it shows nothing: a chapter has no rewards of its own.
class QuestRewardsByChapter : public SetByChapter {
    ENGINE_CLASS(QuestRewardsByChapter, SetByChapter)

public:
    void Set(RecordRef data) override {}

private:
    Ref<Rewards> m_Rewards;
};

class SpecialRewardsByChapter : public SetByChapter {
    LEAF_PART(SpecialRewardsByChapter, SetByChapter)
    Ref<SpecialRewards> m_SpecialRewards;
};

/// Tells of events in the chapter's areas, up to the first that has no stages.
class ShowChapterFever : public FeverOfStages<SetByChapter> {
    LEAF_PART(ShowChapterFever, FeverOfStages<SetByChapter>)
};

// Areas

class AreaName : public SetByArea {
    LEAF_PART(AreaName, SetByArea)
    TextRef m_NameText;
};

/// Names its object "Area:10101", for triggers.
class AreaObjectName : public SetByArea {
    LEAF_PART(AreaObjectName, SetByArea)
};

class QuestIconsByArea : public SetByArea {
    LEAF_PART(QuestIconsByArea, SetByArea)
    Ref<QuestIcons> m_QuestIcons;
};

/// Gives the quest broadcaster of its object the quest that leads to the area, or an empty record.
class QuestInArea : public SetByArea {
    LEAF_PART(QuestInArea, SetByArea)
};

class SpecialRewardsByArea : public SetByArea {
    LEAF_PART(SpecialRewardsByArea, SetByArea)
    Ref<SpecialRewards> m_SpecialRewards;
};

/// The base of the parts that show what an area offers to play. They stay as they are for an area that is locked or
/// has no stages.
class StagesInArea : public SetByArea {
    LEAF_PART(StagesInArea, SetByArea)

protected:
    /// The stage that the area leads to, or those that the player may choose from.
    virtual void SetStages(std::int32_t areaID, const StageRows& stages) = 0;
};

class AreaLevel : public StagesInArea {
    ENGINE_CLASS(AreaLevel, StagesInArea)
    void SetStages(std::int32_t areaID, const StageRows& stages) override;

    Ref<Level> m_LevelBase;
};

class IsNewArea : public StagesInArea {
    ENGINE_CLASS(IsNewArea, StagesInArea)
    void SetStages(std::int32_t areaID, const StageRows& stages) override;

    Ref<NewMarkPrefabParts> m_NewMark; // without one its object hides
};

class ShowAreaFever : public FeverOfStages<StagesInArea> {
    ENGINE_CLASS(ShowAreaFever, FeverOfStages<StagesInArea>)
    void SetStages(std::int32_t areaID, const StageRows& stages) override;
};

} // namespace game::Parts::Maps
