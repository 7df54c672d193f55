/// Shows chosen materials in the places that the template draws for them: the first in the first, and so on.
#pragma once

#include "engine/math/Color.h"
#include "records/items/ItemData.h"
#include "ui/components/lists/FreeList.h"
#include "ui/parts/Pieces.h"

namespace game {

/// The part that a record plays in a recipe.
enum class FusionMaterialType : std::int32_t { None = 0, Main = 1, Sub = 2, Reward = 3 };

struct UpgradeMaterial {
    std::shared_ptr<BaseItemData> itemData;
};

class UpgradeMaterialSlots : public FreeListWithType<BaseItemData> {
    ENGINE_CLASS(UpgradeMaterialSlots, FreeListWithType<BaseItemData>)

public:
    /// The number of places.
    int Count() const { return static_cast<int>(positions->ChildCount()); }

    using FreeListWithType::SetItems;
    /// It shows copies of the records. The places of null and empty ones are hidden.
    void SetItems(SharedItemList selected, ShowItems show = ShowItems::Now, Tween tween = Tween::No) override;
    using FreeListWithType::SetView;
    void SetView(int index, const Cell& view) override;
    /// What a recipe still lacks is grey.
    void SetViewWithRecipe(const Item& itemData, bool isAvailable, FusionMaterialType type);

    // Both colour the first part of that class below the object.

    template <class T>
    static void SetTextColor(const engine::GameObject& object, const engine::Color& color) {
        const engine::Ref<T> part = object.GetComponentInChildren<T>(engine::Search::WithInactive);
        if (const auto text = part ? part->template GetComponent<LocalizeText>() : nullptr) text->SetColor(color);
    }
    template <class T>
    static void SetImagesColor(const engine::GameObject& object, const engine::Color& color) {
        const engine::Ref<engine::Component> part = object.GetComponentInChildren<T>(engine::Search::WithInactive);
        if (!part) return;
        for (const auto& image : part->Owner().GetComponentsInChildren<engine::Image>(engine::Search::WithInactive))
            image->SetColor(color);
    }

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> positions; // its children are the places

    ItemList items; // one for each place
};

} // namespace game
