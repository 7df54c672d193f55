/// A plain list of all characters, each with its portrait, name and rank.
#pragma once

#include "ui/components/lists/AbstractList.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class LocalizeText;

struct GachaListItemData : ComponentItemData {
    std::string_view prefix() const override { return "GachaListItemData"; }

    std::int32_t characterID = 0; ///< Also its key.
    std::string characterName;    ///< A text's id.
    std::int32_t rank = 0;
    std::string portrait;
};

class GachaListItem : public SetToAllComponentItemDataComponentsWithType<GachaListItemData> {
    ENGINE_CLASS(GachaListItem, SetToAllComponentItemDataComponentsWithType<GachaListItemData>)

public:
    void SetName(std::string_view textId);
    void SetRank(std::int32_t rank);

protected:
    bool Set() override;

private:
    engine::Ref<engine::Image> portrait;
    engine::Ref<engine::GameObject> rankParent; // has a child for each rank
    engine::Ref<LocalizeText> nameText;
    std::string directoryOfPortraitAssetPath;
};

class GachaList : public AbstractListWithType<GachaListItemData> {
    ENGINE_CLASS(GachaList, AbstractListWithType<GachaListItemData>)

public:
    const ItemList& Items() const override;

private:
    mutable std::optional<ItemList> m_items;
};

} // namespace game
