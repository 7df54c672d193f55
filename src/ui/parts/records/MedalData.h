/// The records of what cells show as characters and medals.
#pragma once

#include "state/QZMedal.h"
#include "tables/rows/CharacterRows.h"
#include "ui/parts/records/ItemData.h"

namespace game {

class CharacterData : public BaseItemData {
public:
    std::string_view prefix() const override { return "CharacterItemData"; }
    bool HasItem() const override { return BaseItemData::HasItem() && m_charListItem; }

    std::int32_t CharacterID() const { return ItemID(); }
    const THCharList* CharListItem() const { return m_charListItem; }
    using BaseItemData::Set;
    /// False without a row.
    bool Set(const THCharList* row, const unique::id& uniqueID = {}) {
        if (!row) return false;
        m_charListItem = row;
        Set(TableEnum::ItemType::Char, row->key, uniqueID);
        return true;
    }

private:
    const THCharList* m_charListItem = nullptr;
};

class MedalData : public CharacterData {
public:
    const std::shared_ptr<QZMedal::Data>& Medal() const { return m_medal; }
    void SetMedal(std::shared_ptr<QZMedal::Data> medal) { m_medal = std::move(medal); }

private:
    std::shared_ptr<QZMedal::Data> m_medal;
};

/// One of the player's own.
class MyMedalData : public MedalData {
public:
    std::int32_t remainHpRatio = 0; ///< In percent.
};

} // namespace game
