#include "screens/stage/map/SubItemsInMapSelect.h"

namespace game {

CLASS_TABLE(SubItemInMapSelect, FIELD(selectedSub))

void SubItemInMapSelect::OnCreate() {
    Base::OnCreate();
    if (m_isSet) return;
    SetSelected(false);
    SetSelectedSub(false);
}

bool SubItemInMapSelect::SetSelectedSub(bool isSelected) {
    m_isSet = true;
    return Parts::Show(selectedSub, isSelected);
}

} // namespace game
