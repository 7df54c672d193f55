/// A piece of furniture or a trophy, as the lists that offer them show it.
#pragma once

#include "records/items/ItemData.h"

namespace game {

class LobbyDecoItemData : public ItemData {
    ENGINE_RECORD(LobbyDecoItemData)

public:
    std::string_view prefix() const override { return "LobbyDecoViewData"; }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<LobbyDecoItemData>(*this); }
    bool Equals(const BaseItemData& other) const override {
        return dynamic_cast<const ItemData*>(&other) && other.key == key;
    }

    bool isNew = false;
    bool isLocked = false;
    bool isEquiped = false;
    bool interactable = false;
    TableEnum::unlockType unlockType{};
    std::int32_t unlockValue1 = 0; ///< a quest id, or the kind of wealth paid
    std::int32_t unlockValue2 = 0; ///< the amount paid
};

} // namespace game
