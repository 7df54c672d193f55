#include "screens/medal/upgrade/StatDiffComparer.h"

namespace game {

CLASS_TABLE(StatDiffComparer)

const StatDiffComparer::Pairs& StatDiffComparer::statPairUI() {
    if (!_statPairUI) _statPairUI = Owner().GetComponentsInChildren<ChangeStatPairUI>(engine::Search::WithInactive);
    return *_statPairUI;
}

void StatDiffComparer::SetData(const Record& before, const Record& after) {
    Owner().SetActive(before && after);
    if (!before || !after) return;
    for (const auto& pair : statPairUI())
        pair->Set(before, after);
}

void StatDiffComparer::HideSpecificType(const engine::ClassTable& partClass) {
    for (const auto& pair : statPairUI())
        if (pair->Owner().FindComponentInChildren(partClass, engine::Search::WithInactive))
            return pair->Owner().SetActive(false);
}

} // namespace game
