/*
 * Works out once, on creation, whether quests still lock a menu entry, and shows it by hiding the
 * entry or by switching its icon on. Clicks go by that remembered result and raise one of two
 * events.
 */
#include "ui/framework/widgets/ContentsBlock.h"

#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

ENUM_TABLE(ContentsBlock::TYPE, MEMBER(Block), MEMBER(Hide))
CLASS_TABLE(ContentsBlock, FIELD(questKey), FIELD(failDescription), FIELD(type), FIELD(icon), FIELD(onClickEvent),
            FIELD(onClickFailEvent), METHOD(OnClick))

void ContentsBlock::OnCreate() {
    m_isLocked = CheckQuestClear(questKey);
    // Hide switches off the whole object, while Block leaves it clickable so that OnClick can say
    // why it refuses.
    if (type == TYPE::Hide)
        SundriesFunc::SetActive(&Owner(), !m_isLocked);
    else
        SundriesFunc::SetActive(icon, m_isLocked);
}

void ContentsBlock::OnClick() {
    if (!m_isLocked) return onClickEvent.Call();
    MessageAlarmUI::Refuse(failDescription);
    onClickFailEvent.Call();
}

bool ContentsBlock::CheckQuestClear(std::string_view questKey) {
    return CheckQuestClear(SundriesFunc::GetGameConfigInt(questKey));
}

// True means locked, whatever the name says: one unrewarded quest among the two required ones and
// the quest itself is enough.
bool ContentsBlock::CheckQuestClear(std::int32_t questID) {
    const THQuestList* quest = GTableMng::Instance().Key2Item<THQuestList>(questID);
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quest || !quests) return false;
    return !quests->IsRewarded(quest->requireID1, true) || !quests->IsRewarded(quest->requireID2, true) ||
           !quests->IsRewarded(questID, true);
}

} // namespace game
