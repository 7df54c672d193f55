/// Shows what an upgrade changes: each pair below it gets the record before and the record after.
#pragma once

#include "records/items/ItemData.h"
#include "ui/parts/common/SmallWidgets.h"

namespace game {

class StatDiffComparer : public engine::Component {
    ENGINE_CLASS(StatDiffComparer, engine::Component)

public:
    using Record = std::shared_ptr<BaseItemData>;
    using Pairs = std::vector<engine::Ref<ChangeStatPairUI>>;

    /// Without one of them it hides itself.
    void SetData(const Record& before, const Record& after);
    /// Hides the first pair that has a part of that class.
    void HideSpecificType(const engine::ClassTable& partClass);
    /// As they were at the first question, inactive ones too.
    const Pairs& statPairUI();

private:
    std::optional<Pairs> _statPairUI;
};

} // namespace game
