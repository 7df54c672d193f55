/// One kind of hint of the guide: its rows of the table, when it applies, and which row it says.
#pragma once

#include "tables/rows/DialogRows.h"

#include <memory>
#include <vector>

namespace game {

class GuideItem {
public:
    /// Null for a kind that doesn't exist.
    static std::shared_ptr<GuideItem> Create(TableEnum::HushelGuideType type);

    explicit GuideItem(TableEnum::HushelGuideType type);
    virtual ~GuideItem() = default;

    TableEnum::HushelGuideType GuideType() const { return m_type; }
    // The kind's first row decides these. The smaller priority goes first.
    std::int32_t Priority() const { return m_tableDatas.empty() ? 0 : m_tableDatas.front()->priority; }
    std::int32_t RequireLevel() const { return m_tableDatas.empty() ? 0 : m_tableDatas.front()->level; }

    /// Whether the hint applies now. It may note what it has found for `Pick`.
    bool IsValid();
    /// Chooses a row; false when none fits.
    virtual bool Pick();

    // What the chosen row says.

    virtual std::string GetDesc() const;
    TableEnum::UILinkType LinkType() const {
        return m_selectedData ? m_selectedData->UILinkType : TableEnum::UILinkType::None;
    }
    bool IsDirectBtn() const { return LinkType() != TableEnum::UILinkType::None; }
    std::string_view GetDeepLink() const { return m_selectedData ? m_selectedData->directBtn : std::string_view(); }

protected:
    using Rows = std::vector<const THHushelMessage*>;

    /// Asked only of a kind that has rows, for a player of its level.
    virtual bool Applies() { return true; }
    bool Select(const THHushelMessage* row);

    Rows m_tableDatas;

private:
    TableEnum::HushelGuideType m_type;
    const THHushelMessage* m_selectedData = nullptr;
};

// What a kind that depends on the server's word takes.

template <class T1, class T2>
class IConditionValue {
public:
    virtual void SetValue(T1 value1, T2 value2) = 0;

protected:
    ~IConditionValue() = default;
};

template <class... T>
class IModifyConditionValue {
public:
    virtual void ModifyValue(T... value) = 0;

protected:
    ~IModifyConditionValue() = default;
};

} // namespace game
