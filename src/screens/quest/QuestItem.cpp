#include "screens/quest/QuestItem.h"

#include "engine/animation/ClipPlayer.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/stages/StageTF.h"
#include "tables/rows/SpecialModeRows.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE_NAMED("QuestItem.ShowOrHide", QuestItem::ShowOrHide, FIELD(m_Object), FIELD(m_Show))
CLASS_TABLE(QuestItem, FIELD(verticalLayoutGroup), FIELD(showOrHide), METHOD(OnClickShowDetail),
            READ_ONLY_PROPERTY(IsMainQuest), TRIGGER_ACCESS)
CLASS_TABLE(QuestItem_Wanted, FIELD(verticalLayoutGroup), METHOD(OnClickMoveDirect), METHOD(OnClickFriendProfile))
CLASS_TABLE(QuestIconsPrefabParts, FIELD(pivotX), FIELD(playAnimation))

void QuestItem::OnCreate() {
    Base::OnCreate();
    ShowStory(Data() && Data()->showStory); // a cell may get its record before it is first active
}

bool QuestItem::Set() {
    const QuestRef quest = Base::Set() ? Data() : nullptr;
    if (!quest) return false;
    ShowStory(quest->showStory);
    if (const float height = quest->rect.height > 0.0f ? quest->rect.height : firstHeight(); height > 0.0f)
        engine::CanvasRect::Of(Owner()).SetSize(engine::Axis::Vertical, height);
    return true;
}

void QuestItem::ShowStory(bool show) {
    for (const ShowOrHide& entry : showOrHide)
        Parts::Show(entry.m_Object, show == entry.m_Show);
}

bool QuestItem::IsMainQuest() const {
    const QuestRef quest = Data();
    return quest && (QuestExtension::IsMain(quest->questType()) || QuestExtension::IsScene(quest->questType()));
}

void QuestItem_Wanted::OnClickMoveDirect() {
    const std::shared_ptr<WantedDungeonData> dungeon = Data();
    if (dungeon && dungeon->hasItem() && dungeon->CheckOpenTime(true))
        Holder<StageTF>().ToggleAndMoveToWorldMap(dungeon->wantedGroupTableItem->chapterID);
}

void QuestItem_Wanted::OnClickFriendProfile() {
    if (const std::shared_ptr<WantedDungeonData> dungeon = Data(); dungeon && dungeon->wantedStageInfo)
        StartRoutine(FriendUserProfilePopup::OpenMine(*dungeon->wantedStageInfo));
}

bool QuestIconsPrefabParts::OnCreateParts() {
    engine::GameObject& icons = PartsComponent()->Owner();
    engine::CanvasRect& rect = engine::CanvasRect::Of(icons);
    rect.SetPivot({1.0f - pivotX, rect.Pivot().y});
    for (const auto& player : icons.GetComponentsInChildren<engine::ClipPlayer>(engine::Search::WithInactive)) {
        player->SetPlaysAutomatically(playAnimation);
        if (playAnimation)
            player->Play();
        else
            player->Stop();
    }
    return true;
}

} // namespace game
