/// The deck's medals on a result screen, each in a place of its own.
#pragma once

#include "records/stages/BattleResults.h"
#include "ui/components/lists/AbstractList.h"

namespace game {

/// It fills itself from the battle's result once: when it is switched on after `SetCreate`.
class StageClearResultMyMedalItems : public AbstractListWithType<MyMedalDataWithExtra> {
    ENGINE_CLASS(StageClearResultMyMedalItems, AbstractListWithType<MyMedalDataWithExtra>)

public:
    using Medals = StageClearResultInfo::Medals;
    using LastMedalInfos = StageClearResultInfo::LastMedalInfos;

    const ItemList& Items() const override { return m_items; }
    void SetCreate() { m_created = true; }

    // Medals that the player no longer has are left out.

    /// Shows the medals with the experience that each has won.
    void SetResultData(TableEnum::StageType stageType, const Medals& medals, const LastMedalInfos& previous,
                       std::int32_t baseExp);
    /// Shows the medals with the hit points that each has left.
    void SetResultFailMedalData(TableEnum::StageType stageType, const Medals& medals, const LastMedalInfos& previous);

protected:
    engine::Routine CreateViews() override;
    void SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item) override;
    void OnEnable() override;
    void OnDisable() override { m_items.clear(); }

private:
    /// Without `baseExp` no experience is shown.
    void Fill(TableEnum::StageType stageType, const Medals& medals, const LastMedalInfos& previous,
              std::optional<std::int32_t> baseExp);

    std::vector<engine::Ref<engine::GameObject>> medalPositionRoot;

    ItemList m_items;
    bool m_created = false;
    bool m_isInstantiated = false;
};

} // namespace game
