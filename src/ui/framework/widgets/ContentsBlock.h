/// Locks a menu's entry until a quest is done.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

class ContentsBlock : public engine::Component {
    ENGINE_CLASS(ContentsBlock, engine::Component)

public:
    /// What becomes of a locked entry.
    enum class TYPE : std::int32_t { Block = 0, Hide = 1 };

    /// For the entry's button.
    void OnClick();

    // True while locked. Without such a quest nothing is.

    /// By the key of the game's configuration that names the quest.
    static bool CheckQuestClear(std::string_view questKey);
    static bool CheckQuestClear(std::int32_t questID);

protected:
    void OnCreate() override;

private:
    std::string questKey;
    std::string failDescription; // the id of a text that tells why
    TYPE type = TYPE::Block;
    engine::Ref<engine::GameObject> icon; // a lock
    engine::BoundEvent<> onClickEvent;
    engine::BoundEvent<> onClickFailEvent;

    bool m_isLocked = false;
};
ENGINE_ENUM(ContentsBlock::TYPE)

} // namespace game
