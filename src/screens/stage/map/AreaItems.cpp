/*
 * Lists the unlocked areas of a chapter and works out where a click on one leads. AreaItem turns
 * the stages that the quest state offers into routes when its data is set, and the click only
 * looks at how many there are: none does nothing, one is followed at once, and several open a
 * popup.
 */
#include "screens/stage/map/AreaItems.h"

#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/StageRuleRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/parts/popups/MovePopup.h"

namespace game {

CLASS_TABLE(AreaItems, LIST_EVENTS, FIELD(initialChapterID), OVERLOAD(SetItems, void), METHOD(SetInitialChapterID))
CLASS_TABLE(AreaItem, METHOD(OnClickMoveToStage), READ_ONLY_PROPERTY(areaID), TRIGGER_ACCESS,
            READ_ONLY_PROPERTY(HasMainQuest), TRIGGER_ACCESS)
CLASS_TABLE(AreaItem_Select)
CLASS_TABLE(AreaItems_Select, SUB_ITEMS_SELECT_MEMBERS)

namespace {

MoveButtons::ItemList RoutesTo(const QuestTF::AreaStages& offer) {
    using Route = AreaItem::StageMoveData;
    // A direct stage ID comes before a stage row, and a row before the list of choices. No row is
    // read for the direct one, so its level is given as 0.
    if (offer.directStageID != 0) return {std::make_shared<Route>(offer.directStageID, 0)};
    if (const THStageList* stage = offer.stageListItem) return {std::make_shared<Route>(stage->key, stage->level)};

    MoveButtons::ItemList routes;
    for (const THStageRepeat* choice : offer.stageRepeatItems) {
        const THStageList* stage = Parts::RowOf<THStageList>(choice->stageID);
        // A choice whose stage has no row is dropped. Of two choices with one such stage a single
        // route remains, and the click then follows it without a popup.
        if (!stage) continue;
        // The reference is to the route and not to its pointer in the vector, so it doesn't depend
        // on where the vector keeps its elements. The constructor has hidden the background and
        // the bullet, and the choice's own sprites replace that here.
        MoveButton::ViewData& route = *routes.emplace_back(std::make_shared<Route>(stage->key, stage->level));
        route.backgroundColor = MoveButton::SpriteData::FromAssetPath(std::string(choice->modBg));
        route.bullet = MoveButton::SpriteData::FromAssetPath(std::string(choice->modIcon));
        route.title = stage->name;
    }
    return routes;
}

} // namespace

std::vector<const THAreaTable*> AreasOfChapter(std::int32_t chapterID) {
    return GTableMng::Instance().Value2Items<THAreaTable>("chapterTable",
                                                          chapterID != 0 ? chapterID : Holder<StageTF>().ChapterID());
}

void AreaItems::SetItems() {
    ItemList items;
    AddItems(items);
    SetItems(std::move(items));
}

void AreaItems::AddItems(ItemList& items) const {
    for (const THAreaTable* row : AreasOfChapter(initialChapterID)) {
        if (!Holder<StageTF>().IsAreaUnlocked(row->key)) continue;
        if (const auto data = std::make_shared<AreaData>(); data->Set(row)) items.push_back(data);
    }
}

AreaItem::StageMoveData::StageMoveData(std::int32_t stageID, std::int32_t level) {
    // The key doubles as the stage ID, and Invoke moves to the stage by the key alone.
    key = this->stageID = stageID;
    backgroundColor = bullet = MoveButton::SpriteData::HIDE;
    topDescription = engine::Format(StringMng::Get("LEVEL_MARK"), level);
    showGoButton = interactable = true;
}

void AreaItem::StageMoveData::Invoke() {
    Holder<StageTF>().MoveToStage(key, 0);
}

bool AreaItem::Set() {
    if (!Base::Set()) return false;
    const auto offer = Holder<QuestTF>().GetStagesByQuestOrDefault(areaID(), true);
    // Without an offer the routes are emptied, so an item that is given another area doesn't keep
    // the routes of the last one. If the base refuses the data, this line isn't reached and the
    // old routes stay.
    moveData = offer ? RoutesTo(*offer) : MoveButtons::ItemList();
    return true;
}

void AreaItem::OnClickMoveToStage() {
    if (moveData.size() == 1)
        moveData.front()->Invoke();
    else if (!moveData.empty())
        engine::AsyncStepExecutor::Start(OpenMovePopup());
}

engine::Routine AreaItem::OpenMovePopup() const {
    return MovePopup::OpenMovePopup(moveData, {}, "STAGE_MOD_REWARD_DESC");
}

bool AreaItem::HasMainQuest() const {
    const QuestRef quest = Holder<QuestTF>().GetQuestByAreaIDFromMoveDirect(areaID());
    return quest && quest->questType() == TableEnum::QuestType::Main_Quest;
}

} // namespace game
