#include "state/stages/UnlockTree.h"

#include "records/server/ServerRecord.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tables/GTableMng.h"

namespace game {

bool UnlockedStage::IsPossible() const {
    if (stageData->stageListTableItem->stageType != TableEnum::StageType::Wanted) return true;
    const engine::Ref<WantedDungeonTF> wanted = FindHolder<WantedDungeonTF>();
    return wanted && wanted->ExistsWantedStage(stageID());
}

std::shared_ptr<ChapterData> UnlockedChapter::GetChapterData() const {
    auto data = std::make_shared<ChapterData>();
    return data->SetChapterID(chapterID()) ? data : nullptr;
}

std::unique_ptr<UnlockedStage> UnlockedArea::CreateSub(std::int32_t subID) {
    auto data = std::make_shared<StageData>();
    return data->SetStageID(subID) ? std::make_unique<UnlockedStage>(*this, std::move(data)) : nullptr;
}

std::unique_ptr<UnlockedArea> UnlockedChapter::CreateSub(std::int32_t subID) {
    return std::make_unique<UnlockedArea>(*this, subID);
}

std::unique_ptr<UnlockedChapter> UnlockedWorld::CreateSub(std::int32_t subID) {
    return std::make_unique<UnlockedChapter>(*this, subID);
}

std::unique_ptr<UnlockedWorld> UnlockedWorldGroup::CreateSub(std::int32_t subID) {
    return std::make_unique<UnlockedWorld>(*this, subID);
}

std::unique_ptr<UnlockedWorldGroup> Unlocked::CreateSub(std::int32_t subID) {
    return std::make_unique<UnlockedWorldGroup>(*this, subID);
}

UnlockedWorld* Unlocked::AddOrGetWorld(std::int32_t worldID) {
    const THWorldTable* row = GTableMng::Instance().Key2Item<THWorldTable>(worldID);
    return row ? AddOrGetWorldGroup(row->group)->AddOrGetSub(worldID) : nullptr;
}

UnlockedChapter* Unlocked::AddOrGetChapter(std::int32_t chapterID) {
    UnlockedWorld* world = AddOrGetWorld(StageTF::GetWorldID(chapterID));
    return world ? world->AddOrGetSub(chapterID) : nullptr;
}

UnlockedArea* Unlocked::AddOrGetArea(std::int32_t areaID) {
    UnlockedChapter* chapter = AddOrGetChapter(StageTF::GetChapterID(areaID));
    return chapter ? chapter->AddOrGetSub(areaID) : nullptr;
}

bool Unlocked::AddStage(std::int32_t stageID) {
    UnlockedArea* area = AddOrGetArea(StageTF::GetAreaID(stageID));
    return area && area->CreateAndAddSub(stageID);
}

UnlockedWorld* Unlocked::HasWorld(std::int32_t worldID) const {
    const UnlockedWorldGroup* group = HasSub(StageTF::GetWorldGroup(worldID));
    return group ? group->HasSub(worldID) : nullptr;
}

UnlockedChapter* Unlocked::HasChapter(std::int32_t chapterID) const {
    const UnlockedWorld* world = HasWorld(StageTF::GetWorldID(chapterID));
    return world ? world->HasSub(chapterID) : nullptr;
}

UnlockedArea* Unlocked::HasArea(std::int32_t areaID) const {
    const UnlockedChapter* chapter = HasChapter(StageTF::GetChapterID(areaID));
    return chapter ? chapter->HasSub(areaID) : nullptr;
}

UnlockedStage* Unlocked::HasStage(std::int32_t stageID) const {
    const UnlockedArea* area = HasArea(StageTF::GetAreaID(stageID));
    return area ? area->HasSub(stageID) : nullptr;
}

Unlocked& Unlocked::GetRefreshed() {
    if (!m_isDirty) return *this;
    RefreshUnlocked();
    m_isDirty = false;
    m_lastUpdatedTime = std::max(m_lastUpdatedTime + 1, ServerNow()); // so that two changes of one second differ
    return *this;
}

// The server may name a node under another parent than the tables do. Only the one in the tables' place has stages, so
// that one is kept.

void Unlocked::RefreshUnlocked() {
    m_worlds.clear();
    m_chapters.clear();
    m_areas.clear();
    m_stages.clear();
    for (const UnlockedWorldGroup* group : worldGroups()) {
        for (UnlockedWorld* world : group->worlds()) {
            if (HasWorld(world->id()) == world) m_worlds[world->id()] = world;
            for (UnlockedChapter* chapter : world->chapters())
                RefreshChapter(*chapter);
        }
    }
}

void Unlocked::RefreshChapter(UnlockedChapter& chapter) {
    if (HasChapter(chapter.id()) == &chapter) m_chapters[chapter.id()] = &chapter;
    for (UnlockedArea* area : chapter.areas()) {
        if (HasArea(area->id()) == area) m_areas[area->id()] = area;
        for (UnlockedStage* stage : area->stages())
            if (HasStage(stage->stageID()) == stage) m_stages[stage->stageID()] = stage;
    }
}

} // namespace game
