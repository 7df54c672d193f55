/// A stage's opponents as cards on fixed places, and the panel that tells of the chosen one.
#pragma once

#include "records/medals/OpponentData.h"
#include "ui/components/lists/FreeList.h"
#include "ui/components/lists/ListSelect.h"
#include "ui/parts/stages/StageParts.h"

namespace engine {
class CanvasGroup;
} // namespace engine

namespace game {

class Opponents : public FreeListWithType<CharacterData> {
    ENGINE_CLASS(Opponents, FreeListWithType<CharacterData>)

public:
    static constexpr const char* KEY_STAGE_ID = "stageID";

    /// The opponents that the stage describes, with one last boss at most, as far as the selection has places.
    ItemList GetItems(std::int32_t stageID) const;
    using FreeListWithType::SetItems;
    /// Shows the opponents of the current stage.
    void SetItems();
    void SetItemsByStageID(std::int32_t stageID);
    void OnClickItem(std::shared_ptr<CharacterData> data);

private:
    engine::Ref<SetToAllComponentItemDataComponents> detail;
};

/// The look of a card, which follows from its place among its siblings.
class OpponentItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpponentItem, BindFiendsByViewTableEditor)

public:
    void SetIndex(std::size_t index);
    /// Shifts what is on the card, and turns it towards the middle. False for a template without that.
    bool SetMoves(std::size_t index);
    void SetSelected(bool isSelected);
    /// Takes the place and the tilt of that rectangle.
    void SetRectTransform(const engine::CanvasRect& rect);

private:
    using Objects = std::vector<Parts::ObjectRef>;

    std::vector<Parts::SpriteRef> backgroundSprites;
    std::vector<Parts::SpriteRef> frameSprites;
    std::vector<engine::Vector2> movePositions;
    std::vector<Parts::ImageRef> backgrounds;
    engine::Ref<engine::CanvasGroup> canvasGroup;
    Parts::ImageRef frame;
    Objects rotates;
    Objects moves;
    Objects reverseX;
    Objects selected;
    float alphaWhenDeselected = 0.6f;
};

class OpponentItemSelect : public ListItemSelect {
    ENGINE_CLASS(OpponentItemSelect, ListItemSelect)

public:
    /// False without an OpponentItem beside it.
    bool Set(const engine::Ref<engine::CanvasRect>& rect, bool isSelected);
};

/// The chosen opponent. The selection also gives each card its place.
class OpponentsSelect : public ListSelect<OpponentItemSelect, CharacterData> {
    using Selection = ListSelect<OpponentItemSelect, CharacterData>;
    ENGINE_CLASS(OpponentsSelect, Selection)

public:
    std::size_t countOfPositions() const { return positions.size(); }
    bool SetSelected(const Marker& view, const Item& data) override;
    /// Has the template select that index, unless an opponent is selected.
    void SelectIfEmpty(std::int32_t defaultIndex);

private:
    std::vector<engine::Ref<engine::CanvasRect>> positions;
    engine::BoundEvent<int> onSelectIfEmpty;
};

/// Shows those of its parts that suit the type of the stage.
class OpponentDetail : public SetByStage {
    LEAF_PART(OpponentDetail, SetByStage)

public:
    struct Pair {
        ENGINE_RECORD(Pair)

        TableEnum::StageType type{}; ///< `All` stands for the types that have no pair.
        std::vector<Parts::ObjectRef> objects;
    };

    void Show(bool show);

protected:
    void OnCreate() override;

private:
    const Pair* FindPair(TableEnum::StageType type) const;

    std::vector<Pair> showOrHideObjects;
    TableEnum::StageType targetStageType{};
};

} // namespace game
