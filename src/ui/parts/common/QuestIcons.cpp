/*
 * Turns the canvases of a row of quest signs on and off to match the quests found for a quest ID,
 * an area or a chapter. Each lookup first hides all signs, then asks QuestTF, and ends in
 * ShowQuestIcons if it finds something. Without a QuestTF the row stays empty.
 */
#include "ui/parts/common/QuestIcons.h"

#include "engine/canvas/Canvas.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"

namespace game {

CLASS_TABLE(QuestIcons::TypeAndObject, FIELD(m_QuestType), FIELD(m_Canvas))
CLASS_TABLE(QuestIcons, FIELD(types))

void QuestIcons::OnCreate() {
    // Signs that were chosen before this call must survive it, hence the flag.
    if (!m_isSet) HideAllQuestIcons();
}

void QuestIcons::HideAllQuestIcons() {
    for (const TypeAndObject& icon : types)
        if (icon.m_Canvas) icon.m_Canvas->SetEnabled(false);
}

std::int32_t QuestIcons::ShowQuestIcons(const std::vector<TableEnum::QuestType>& questTypes) {
    m_isSet = true;
    std::int32_t shown = 0;
    for (const TableEnum::QuestType type : questTypes) {
        const auto icon = std::ranges::find(types, type, &TypeAndObject::m_QuestType);
        if (icon == types.end() || !icon->m_Canvas) continue;
        // With four entries the first kind found goes to index 3 and the second to 2. The lower
        // bound of 0 matters when a list repeats kinds, as each repeat counts again.
        icon->m_Canvas->Owner().SetSiblingIndex(std::max(static_cast<std::int32_t>(types.size()) - ++shown, 0));
        icon->m_Canvas->SetEnabled(true);
    }
    // Kinds that weren't asked for go dark, so a call replaces the former choice even without
    // HideAllQuestIcons.
    for (const TypeAndObject& icon : types)
        if (icon.m_Canvas && std::ranges::count(questTypes, icon.m_QuestType) == 0) icon.m_Canvas->SetEnabled(false);
    return shown;
}

bool QuestIcons::SetIconByQuestID(std::int32_t questID) {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    return ShowIconOf(quests ? quests->playingOrWaitingQuests.TryGetByQuestID(questID) : nullptr);
}

bool QuestIcons::SetIconByAreaID(std::int32_t areaID) {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    return ShowIconOf(quests ? quests->GetQuestByAreaIDFromMoveDirect(areaID) : nullptr);
}

bool QuestIcons::SetIconsByChapterID(std::int32_t chapterID) {
    HideAllQuestIcons();
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quests) return false;
    const std::vector<TableEnum::QuestType> questTypes = quests->GetQuestsTypesByChapterID(chapterID);
    ShowQuestIcons(questTypes);
    // Tells whether the chapter has quests, even if none of their kinds has a sign.
    return !questTypes.empty();
}

bool QuestIcons::ShowIconOf(const std::shared_ptr<QuestData>& quest) {
    HideAllQuestIcons();
    if (quest) ShowQuestIcons({quest->questType()});
    return quest != nullptr;
}

} // namespace game
