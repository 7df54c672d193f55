/// Components of a few lines that many templates use.
#pragma once

#include "tables/TableEnum.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"

namespace game {

class LocalizeText;
class SetByCharacter;

/// A thing before and after a change, side by side.
class ChangeStatPairUI : public engine::Component {
    ENGINE_CLASS(ChangeStatPairUI, engine::Component)

public:
    void Set(const ComponentItemDataRef& before, const ComponentItemDataRef& after);

private:
    engine::Ref<SetToAllComponentItemDataComponents> beforeSetToAllComponent;
    engine::Ref<SetToAllComponentItemDataComponents> afterSetToAllComponent;
};

/// Gives a model part the character that the template names.
class ShowSpecificModel : public engine::Component {
    ENGINE_CLASS(ShowSpecificModel, engine::Component)

protected:
    void OnFirstFrame() override;

private:
    std::int32_t characterID = 0;
    engine::Ref<SetByCharacter> model;
};

/// The device's time of day.
class CurrentShortTime : public engine::Component {
    ENGINE_CLASS(CurrentShortTime, engine::Component)

protected:
    void OnFrame() override;

private:
    engine::Ref<LocalizeText> currentTimeText;
};

/// An amount of an item, by keys of the game's configuration. A key without a row reads 0.
class ItemDataFromGameConfig : public engine::Component {
    ENGINE_CLASS(ItemDataFromGameConfig, engine::Component)

public:
    TableEnum::ItemType itemType() const { return m_itemType; }
    std::int32_t itemID() const { return m_itemID; }
    std::int32_t itemQty() const { return m_itemQty; }

protected:
    void OnCreate() override;

private:
    std::string itemTypeKey;
    std::string idKey;
    std::string quantityKey;

    TableEnum::ItemType m_itemType = TableEnum::ItemType::None;
    std::int32_t m_itemID = 0;
    std::int32_t m_itemQty = 0;
};

/// Marks the tooltip of the player's avatar.
class UserCharacterTooltipProp : public engine::Component {
    ENGINE_CLASS(UserCharacterTooltipProp, engine::Component)
};

} // namespace game
