#include "state/inventory/MIBase.h"

#include "tables/localize/StringMng.h"
#include "tables/rows/ItemRows.h"

namespace game {

CLASS_TABLE(MIBase)

void MIBase::Initialize(const THItemList& row) {
    itemType = row.itemType;
    inven = row.inven;
    itemID = row.key;
    itemGroupID = row.itemGroup;
    grade = row.grade;
    stackQty = row.stackQty;
    sellPrice = row.sellPrice;
    icon = row.icon;
    nameKey = row.name;
    descKey = row.desc;
    privateCharID = row.privateCharID;
    upgradeType = row.upgradeType;
    useValue = row.useValue;
    skillAbilityIDs.clear();
    if (row.skillAbilityID1 > 0) skillAbilityIDs.push_back(row.skillAbilityID1);
}

std::string MIBase::nameLabel() const {
    return StringMng::Get(nameKey);
}

} // namespace game
