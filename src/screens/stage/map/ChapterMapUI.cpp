/*
 * Shows the current chapter and decides which area to mark on it. SetParameters keeps the area
 * that the link names, and SetSelectedChapterID later passes it to the template's event, so the
 * parameters have to be set first for that area to win over the main quest's.
 */
#include "screens/stage/map/ChapterMapUI.h"

#include "screens/stage/map/NavigationButtons.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/stages/MapParts.h"

namespace game {

CLASS_TABLE(ChapterMapUI, NEEDED_FIELD(chapter), FIELD(onSetAreaID), METHOD(SetSelectedChapterID),
            METHOD(OnRefreshChapterMap))

void ChapterMapUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    SetQuest(parameters);
}

void ChapterMapUI::SetQuest(const ViewParameters& parameters) {
    const std::optional<std::int32_t> areaID = GetIntParameter(parameters, "selectedAreaID");
    if (!areaID) return;
    defaultSelectedAreaID = *areaID;
    const std::optional<std::int32_t> questID = GetIntParameter(parameters, "questID");
    // The area is stored before this check, so a link without a quest still gets its area marked.
    if (!questID) return;
    const QuestRef quest = Holder<QuestTF>().GetQuestByAreaIDFromMoveDirect(*areaID);
    // A free area and the expected quest need no word. If the link names quest 5 and the area
    // holds quest 7, the message carries the title of 7.
    if (!quest || quest->questID == *questID) return;
    MessageAlarmUI::ShowAlarmByText(engine::Format(StringMng::Get("QUEST_AREA_ALT"), StringMng::Get(quest->title())));
}

void ChapterMapUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const auto data = std::make_shared<ChapterData>();
    if (!data->Set(Holder<StageTF>().CurrentChapter())) return;
    SetTitle(std::string(data->chapterTableItem->name));
    chapter->Set(data);
}

void ChapterMapUI::SetSelectedChapterID() {
    const bool isAskedFor = defaultSelectedAreaID != 0;
    const auto questTarget = MainQuestTarget();
    const std::int32_t area = isAskedFor ? defaultSelectedAreaID : questTarget ? questTarget->areaID() : 0;
    // The quest button is lit only when the main quest has chosen the area. With no area asked for
    // and a quest in area 12, it lights up and the event gets 12 and false. With area 8 asked for,
    // it goes dark and the event gets 8 and true.
    QuestButtonInNavigationButtons::SetShowQuestFocusEffect(!isAskedFor && area != 0, *this);
    if (area != 0) onSetAreaID.Call(area, isAskedFor);
}

} // namespace game
