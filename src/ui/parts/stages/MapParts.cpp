/*
 * Turns world, chapter and area records into what the map screens show: pictures, names, icons,
 * locks, "new" marks and event signs. Each part gets its record through `Set`, and an empty one
 * makes it keep, clear or hide what it shows. Lock state comes from StageTF through `IsOpen`. What
 * an area offers to play comes from QuestTF through `StagesOffered`, which serves both the
 * chapter's "new" mark and `StagesInArea`, whose derived parts receive the result in `SetStages`.
 * The fever parts instead keep their stages and ask EventTF about them again whenever their check
 * runs.
 */
#include "ui/parts/stages/MapParts.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/common/QuestIcons.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/QuestParts.h"

namespace game {

CLASS_TABLE(SetByWorld)
CLASS_TABLE(SetByChapter)
CLASS_TABLE(SetByArea)
CLASS_TABLE(SetToAllWorldComponents)
CLASS_TABLE(SetToAllChapterComponents)
CLASS_TABLE(SetToAllAreaComponents)

} // namespace game

namespace game::Parts::Maps {

CLASS_TABLE(WorldMapImage, FIELD(loadAsync))

CLASS_TABLE(ChapterName, FIELD(m_NameText))
CLASS_TABLE(ChapterObjectName)
CLASS_TABLE(ChapterMapImage, FIELD(loadAsync))
CLASS_TABLE(ChapterPortrait, FIELD(portrait), FIELD(unlockColor), FIELD(lockColor))
CLASS_TABLE_NAMED("ChapterBalloon.ChapterTypeAndColor", ChapterBalloon::ChapterTypeAndColor, FIELD(chapterType),
                  FIELD(sprite))
CLASS_TABLE(ChapterBalloon, FIELD(chapterTypeAndColor), FIELD(balloon))
CLASS_TABLE_NAMED("ChapterButton.LockInfo", ChapterButton::LockInfo, FIELD(chapterType), FIELD(lockMessageKey))
CLASS_TABLE(ChapterButton, FIELD(interactableOrNotButton), FIELD(lockInfoList), METHOD(SetUnlocked),
            METHOD(OnClickLockButton))
CLASS_TABLE(ChapterShowOrHideByLockState, FIELD(showWhenAndHideElse))
CLASS_TABLE(IsNewChapter, FIELD(m_NewMark))
CLASS_TABLE(QuestIconsByChapter, FIELD(m_QuestIcons))
CLASS_TABLE(QuestRewardsByChapter, FIELD(m_Rewards))
CLASS_TABLE(SpecialRewardsByChapter, FIELD(m_SpecialRewards))
CLASS_TABLE(ShowChapterFever, FIELD(waitForSeconds), FIELD(showAndHideObjects))

CLASS_TABLE(AreaName, FIELD(m_NameText))
CLASS_TABLE(AreaObjectName)
CLASS_TABLE(QuestIconsByArea, FIELD(m_QuestIcons))
CLASS_TABLE(QuestInArea)
CLASS_TABLE(SpecialRewardsByArea, FIELD(m_SpecialRewards))
CLASS_TABLE(StagesInArea)
CLASS_TABLE(AreaLevel, FIELD(m_LevelBase))
CLASS_TABLE(IsNewArea, FIELD(m_NewMark))
CLASS_TABLE(ShowAreaFever, FIELD(waitForSeconds), FIELD(showAndHideObjects))

namespace {

constexpr std::string_view MapFolder = "Assets/Resources/UI/Dynamic/Map/";

// Builds the path from folder, name and extension: "Chapter/map_101" becomes
// "Assets/Resources/UI/Dynamic/Map/Chapter/map_101.png". An object without a loader is left alone.
void LoadMap(const Ref<LoadAsyncImage>& loader, const std::string& name, bool loadAsync) {
    if (!loader) return;
    loader->LoadAndSetPortrait(std::string(MapFolder) + name + ".png",
                               loadAsync ? LoadAsyncImage::Load::OverFrames : LoadAsyncImage::Load::AtOnce);
}

// A record without a row, or a missing StageTF, counts as locked, so callers needn't test for
// either.
bool IsOpen(const ChapterData& chapter) {
    const Ref<StageTF> stages = FindHolder<StageTF>();
    return chapter.hasItem() && stages && stages->IsChapterUnlocked(chapter.chapterID);
}

std::vector<const THAreaTable*> AreasOf(const ChapterData& chapter) {
    if (!chapter.hasItem()) return {};
    return GTableMng::Instance().Value2Items<THAreaTable>("chapterTable", chapter.chapterID);
}

/// None for an area that is locked or has no stages.
std::optional<StageRows> StagesOffered(std::int32_t areaID) {
    // The two kinds of nothing differ: no value means that there is no offer, while an empty list
    // means that there is one but none of its stages has a row.
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    const auto offer = quests ? quests->GetStagesByQuestOrDefault(areaID, true) : std::nullopt;
    if (!offer) return std::nullopt;
    StageRows rows;
    // The first source that is filled wins: a direct stage, then a single listed stage, and only
    // then the choices. The first two give one row at most.
    if (offer->directStageID != 0)
        rows.push_back(RowOf<THStageList>(offer->directStageID));
    else if (offer->stageListItem)
        rows.push_back(offer->stageListItem);
    else
        for (const THStageRepeat* choice : offer->stageRepeatItems)
            rows.push_back(RowOf<THStageList>(choice->stageID));
    // A stage ID without a row leaves a null here. The users of the list read its rows without a
    // test, so the nulls have to go first.
    std::erase(rows, nullptr);
    return rows;
}

// Area 0 accepts stages of any area. Otherwise a stage counts only if its own row names the area,
// so an offer that leads elsewhere doesn't mark this one as new.
bool HasNewStage(std::int32_t areaID, const StageRows& stages) {
    return std::ranges::any_of(stages, [areaID](const THStageList* stage) {
        return (areaID == 0 || stage->area == areaID) && StageTF::IsNewStage(stage->key);
    });
}

} // namespace

template <class Part>
void FeverOfStages<Part>::OnEnable() {
    // Disabling stopped the check, so it starts again here with the stages kept from before.
    // Without any there is nothing to ask about yet.
    if (!m_stages.empty()) Restart();
}

template <class Part>
void FeverOfStages<Part>::Watch(StageRows stages) {
    // Leaves the earlier stages in place as well, so a later `OnEnable` goes on with those.
    if (!this->Owner().IsActiveSelf()) return;
    m_stages = std::move(stages);
    // Restarts for an empty list too: `any_of` over nothing is false, so the check then hides what
    // the former stages had shown.
    Restart();
}

template <class Part>
void FeverOfStages<Part>::Restart() {
    // The lambda reads `m_stages` through `this` when it runs, not a copy made now. Without an
    // EventTF the objects are hidden.
    m_check.Restart(this, waitForSeconds, [this] {
        const Ref<EventTF> events = FindHolder<EventTF>();
        ShowFever(events && std::ranges::any_of(m_stages, [&](const THStageList* stage) {
                      return events->HasDoingStageEvent(stage->key);
                  }));
    });
}

// The member bodies above are visible only in this source file, so each base that the template is
// used with needs its instantiation here, or linking fails.
template class FeverOfStages<SetByChapter>;
template class FeverOfStages<StagesInArea>;

// Worlds

void WorldMapImage::Set(RecordRef data) {
    // An empty record leaves the map that is already there.
    if (!data->hasItem()) return;
    LoadMap(GetComponent<LoadTextureAsyncImage>(), "World/map_" + engine::ToText(data->worldTableItem->group, "00"),
            loadAsync);
}

// Chapters

void ChapterName::Set(RecordRef data) {
    SetTextKey(Own(this, m_NameText), data->hasItem() ? data->chapterTableItem->name : "");
}

void ChapterObjectName::Set(RecordRef data) {
    Owner().SetName(data->GetStringID());
}

void ChapterMapImage::Set(RecordRef data) {
    if (!data->hasItem()) return;
    LoadMap(GetComponent<LoadSpriteAsyncImage>(), "Chapter/map_" + std::to_string(data->chapterID), loadAsync);
}

void ChapterPortrait::Set(RecordRef data) {
    if (!Own(this, portrait)) return;
    // Unlike the maps, the portrait doesn't keep the picture of an earlier chapter.
    if (!data->hasItem()) return portrait->ResetPortrait();
    SetPicture(portrait, data->chapterTableItem->img);
    if (const ImageRef image = portrait->portrait()) image->SetColor(IsOpen(*data) ? unlockColor : lockColor);
}

void ChapterBalloon::Set(RecordRef data) {
    // Searched for once and then kept in the field; inactive children count too, so a hidden
    // balloon is found.
    if (!balloon) balloon = Owner().GetComponentInChildren<engine::Image>(engine::Search::WithInactive);
    const auto entry = std::ranges::find(chapterTypeAndColor, data->chapterType(), &ChapterTypeAndColor::chapterType);
    // With several entries for one type, the first is used.
    if (entry != chapterTypeAndColor.end()) SetSprite(balloon, entry->sprite);
}

void ChapterButton::Set(RecordRef data) {
    // Remembered because the click on the locked button comes later and brings no record. An empty
    // record keeps the former type but still locks the button.
    if (data->hasItem()) m_chapterType = data->chapterType();
    SetUnlocked(IsOpen(*data));
}

void ChapterButton::SetUnlocked(bool isUnlocked) {
    if (Own(this, interactableOrNotButton)) interactableOrNotButton->SetInteractable(isUnlocked);
}

void ChapterButton::OnClickLockButton() {
    const auto info = std::ranges::find(lockInfoList, m_chapterType, &LockInfo::chapterType);
    // A type without an entry gives no message.
    if (info != lockInfoList.end()) MessageAlarmUI::Refuse(info->lockMessageKey);
}

void ChapterShowOrHideByLockState::Set(RecordRef data) {
    // Shows the object when both sides agree. With `Locked` chosen, an open chapter gives true ==
    // false and hides it, while a locked one gives false == false and shows it.
    Show(this, IsOpen(*data) == (showWhenAndHideElse == ShowState::Unlocked));
}

void IsNewChapter::Set(RecordRef data) {
    // Stands before the search below, so that `IsNewStage` is asked only after the refresh.
    if (const Ref<StageTF> stages = FindHolder<StageTF>(); stages && data->hasItem()) stages->RefreshCleared();
    if (!Own(this, m_NewMark)) return Show(this, false);
    // A locked chapter is never marked, and its areas aren't even looked up. An area without an
    // offer adds no stages, so it can't make the chapter new.
    m_NewMark->SetNew(IsOpen(*data) && std::ranges::any_of(AreasOf(*data), [](const THAreaTable* area) {
                          return HasNewStage(area->key, StagesOffered(area->key).value_or(StageRows()));
                      }));
}

void QuestIconsByChapter::Set(RecordRef data) {
    if (!Own(this, m_QuestIcons)) return;
    // Hiding them here keeps a reused cell from showing the icons of its former chapter.
    if (!data->hasItem()) return m_QuestIcons->HideAllQuestIcons();
    m_QuestIcons->SetIconsByChapterID(data->chapterID);
}

void SpecialRewardsByChapter::Set(RecordRef data) {
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    // An empty record passes an empty list on instead of returning early, so the rewards part is
    // told of the change.
    ShowSpecialRewards(Own(this, m_SpecialRewards),
                       quests && data->hasItem() ? quests->GetQuestsByChapterIDFromMoveDirect(data->chapterID)
                                                 : game::Quests(),
                       Tween::Yes);
}

// Takes all stages that the table lists for an area, not only those on offer, so locked areas
// count too. With areas of 4, 0 and 5 stages the loop ends at the second, and 4 stages are
// watched.
void ShowChapterFever::Set(RecordRef data) {
    StageRows stages;
    for (const THAreaTable* area : AreasOf(*data)) {
        const StageRows ofArea = GTableMng::Instance().Value2Items<THStageList>("area", area->key);
        if (ofArea.empty()) break;
        stages.insert(stages.end(), ofArea.begin(), ofArea.end());
    }
    Watch(std::move(stages));
}

// Areas

void AreaName::Set(RecordRef data) {
    SetTextKey(Own(this, m_NameText), data->hasItem() ? data->areaTableItem->name : "");
}

void AreaObjectName::Set(RecordRef data) {
    Owner().SetName(data->GetStringID());
}

void QuestIconsByArea::Set(RecordRef data) {
    if (!Own(this, m_QuestIcons)) return;
    if (!data->hasItem()) return m_QuestIcons->HideAllQuestIcons();
    m_QuestIcons->SetIconByAreaID(data->areaID);
}

void QuestInArea::Set(RecordRef data) {
    const auto broadcaster = GetComponent<SetToAllQuestComponents>();
    if (!broadcaster) return;
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    const QuestRef quest = quests && data->hasItem() ? quests->GetQuestByAreaIDFromMoveDirect(data->areaID) : nullptr;
    // The empty record replaces the former quest in the parts below; passing nothing would leave
    // it on show.
    broadcaster->Set(quest ? quest : std::make_shared<QuestData>());
}

void SpecialRewardsByArea::Set(RecordRef data) {
    // Area 0 stands for an empty record.
    ShowSpecialRewardsOfArea(Own(this, m_SpecialRewards), data->hasItem() ? data->areaID : 0);
}

void StagesInArea::Set(RecordRef data) {
    if (!data->hasItem()) return;
    // Without an offer `SetStages` isn't called, so the derived parts stay as they are. An empty
    // list does reach them, and they have to handle it.
    if (const std::optional<StageRows> stages = StagesOffered(data->areaID)) SetStages(data->areaID, *stages);
}

void AreaLevel::SetStages(std::int32_t areaID, const StageRows& stages) {
    if (!Own(this, m_LevelBase)) return;
    // Has to come before `minmax`, which is undefined for an empty range.
    if (stages.empty()) return m_LevelBase->Clear();
    // Compares the rows by level and gives back the rows themselves: levels 8, 5 and 12 lead to
    // `Set(5, 12)`. A single stage gives the same level twice.
    const auto [lowest, highest] = std::ranges::minmax(stages, {}, &THStageList::level);
    m_LevelBase->Set(lowest->level, highest->level);
}

void IsNewArea::SetStages(std::int32_t areaID, const StageRows& stages) {
    if (!Own(this, m_NewMark)) return Show(this, false);
    m_NewMark->SetNew(HasNewStage(areaID, stages));
}

void ShowAreaFever::SetStages(std::int32_t areaID, const StageRows& stages) {
    // Watches only the stages on offer, while the chapter's part watches whole areas.
    Watch(stages);
}

} // namespace game::Parts::Maps
