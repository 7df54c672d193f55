#include "screens/stage/wanted/WantedDungeonUI.h"

#include "engine/objects/Instantiate.h"
#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tables/rows/SpecialModeRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/parts/families/CharacterParts.h"
#include "ui/parts/stages/WantedDungeonParts.h"

namespace game {

CLASS_TABLE(WantedDungeonUI, NEEDED_FIELD(topTitleBarPrefabParts), NEEDED_FIELD(wantedDungeon), NEEDED_FIELD(character),
            NEEDED_FIELD(previousButton), NEEDED_FIELD(nextButton), FIELD(selectMulti), NEEDED_FIELD(pagePointTemplate),
            NEEDED_FIELD(pageRoot), METHOD(RefreshWithManually), METHOD(OnClickPrev), METHOD(OnClickNext),
            READ_ONLY_PROPERTY(HasOpenNewDungeon), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByStageClear, SetOpenByStageClear), TRIGGER_ACCESS)

engine::Routine WantedDungeonUI::OpenChapter() {
    return CreateAndOpenView<WantedDungeonUI>();
}

bool WantedDungeonUI::HasOpenNewDungeon() {
    const engine::Ref<WantedDungeonTF> wanted = FindHolder<WantedDungeonTF>();
    return wanted && wanted->HasMineNew();
}

void WantedDungeonUI::SetMine() {
    if (const auto mine = Holder<WantedDungeonTF>().GetMineNew()) wantedDungeons = {mine};
}

void WantedDungeonUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    RefreshWithManually(false);
    Holder<WantedDungeonTF>().SetAllNewInPoster(false);
}

void WantedDungeonUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (last) wantedDungeons.clear(); // the pool may hand the screen out for another chapter
}

void WantedDungeonUI::RefreshWithManually(bool manually) {
    const std::shared_ptr<WantedDungeonData> shown = selectedWantedDungeon();
    // The holder empties a record whose owner has opened an unknown dungeon since.
    std::erase_if(wantedDungeons, [](const auto& dungeon) { return !dungeon->hasItem(); });
    if (wantedDungeons.empty() || manually)
        wantedDungeons = Holder<WantedDungeonTF>().GetWantedChapter(Holder<StageTF>().ChapterID());
    if (wantedDungeons.empty()) {
        StopAllRoutines();
        return Close(Tween::No);
    }
    SetPage();
    const auto kept = std::ranges::find(wantedDungeons, shown);
    SetKey(kept == wantedDungeons.end() ? PageOfCurrentOwner()
                                        : static_cast<std::int32_t>(kept - wantedDungeons.begin()));
    Parts::Show(selectMulti, true);
    Parts::Show(previousButton, true);
    Parts::Show(nextButton, true);
}

std::int32_t WantedDungeonUI::PageOfCurrentOwner() const {
    const StageTF& stages = Holder<StageTF>();
    const auto found = std::ranges::find_if(wantedDungeons, [&](const auto& dungeon) {
        return dungeon->wantedGroupTableItem->chapterID == stages.ChapterID() &&
               dungeon->wantedStageInfo->userNo == stages.OwnerUserNo();
    });
    return found == wantedDungeons.end() ? 0 : static_cast<std::int32_t>(found - wantedDungeons.begin());
}

void WantedDungeonUI::SetPage() {
    while (pageRoot->ChildCount() < wantedDungeons.size())
        engine::Instantiate(pagePointTemplate, pageRoot);
    for (std::size_t page = 0; page < pageRoot->ChildCount(); ++page)
        pageRoot->Child(page)->SetActive(page < wantedDungeons.size());
    pagePoints = pageRoot->GetComponentsInChildren<PairSpriteIcon>(engine::Search::WithInactive);
}

std::shared_ptr<WantedDungeonData> WantedDungeonUI::selectedWantedDungeon() const {
    return Parts::SafeGet(wantedDungeons, index);
}

void WantedDungeonUI::SetKey(std::int32_t page) {
    const auto count = static_cast<std::int32_t>(wantedDungeons.size());
    index = std::max(0, std::min(page, count - 1));
    const std::shared_ptr<WantedDungeonData> dungeon = selectedWantedDungeon();
    if (!dungeon || !dungeon->hasItem()) return;

    const THWantedGroup& group = *dungeon->wantedGroupTableItem;
    if (const THChapterTable* chapter = Parts::RowOf<THChapterTable>(group.chapterID))
        topTitleBarPrefabParts->SetTitleByTableID(std::string(chapter->name));
    wantedDungeon->Set(dungeon);
    const auto boss = std::make_shared<CharacterData>();
    boss->SetCharacterID(group.charID);
    character->Set(boss);

    for (std::int32_t point = 0; point < std::ssize(pagePoints); ++point)
        pagePoints[point]->SetSprite(point == index);
    previousButton->SetInteractable(index > 0);
    nextButton->SetInteractable(index + 1 < count);
}

} // namespace game
