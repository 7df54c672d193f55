/// A row of signs, one for each kind of quest that leads to a stage, an area or a chapter.
#pragma once

#include "engine/objects/GameObject.h"
#include "tables/TableEnum.h"

namespace engine {
class Canvas;
} // namespace engine

namespace game {

class QuestData;

class QuestIcons : public engine::Component {
    ENGINE_CLASS(QuestIcons, engine::Component)

public:
    struct TypeAndObject {
        ENGINE_RECORD(TypeAndObject)
        TableEnum::QuestType m_QuestType{};
        engine::Ref<engine::Canvas> m_Canvas;
    };

    void HideAllQuestIcons();
    /// The first kind stands last in the row. Tells how many have a sign.
    std::int32_t ShowQuestIcons(const std::vector<TableEnum::QuestType>& questTypes);

    // False, and no sign, without a quest that is playing or waiting.

    bool SetIconByQuestID(std::int32_t questID);
    bool SetIconsByChapterID(std::int32_t chapterID);
    bool SetIconByAreaID(std::int32_t areaID);

protected:
    void OnCreate() override;

private:
    bool ShowIconOf(const std::shared_ptr<QuestData>& quest);

    std::vector<TypeAndObject> types; // of two for one kind, the first counts

    bool m_isSet = false; // a cell gets its record before it is first active
};

} // namespace game
