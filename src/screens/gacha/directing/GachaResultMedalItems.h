/// The medals of a draw, each on a place of its own between the lights of its rank.
#pragma once

#include "screens/gacha/directing/GachaDirectingCutScene.h"
#include "ui/parts/lists/MyMedalItems.h"

namespace game {

class SetToAllMyMedalComponents;

/// One place: the parents of the light behind, the cell, and the light in front.
class GachaRewardMedalGroup : public engine::Component {
    ENGINE_CLASS(GachaRewardMedalGroup, engine::Component)

public:
    engine::Ref<engine::GameObject> back;
    engine::Ref<engine::GameObject> medal;
    engine::Ref<engine::GameObject> front;
};

/// Marks a cell of that list.
class GachaMedalItem : public engine::Component {
    ENGINE_CLASS(GachaMedalItem, engine::Component)
};

class GachaResultMedalItems : public MyMedalItems_Legacy {
    ENGINE_CLASS(GachaResultMedalItems, MyMedalItems_Legacy)

public:
    const ItemList& Items() const override { return items; }
    /// Shows the medals, without those that the player doesn't own or that find no place.
    void SetResultData(const GachaDirectingCutScene::Medals& medals);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    engine::Routine CreateViews() override;
    void SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item) override;
    void OnSelectedView(Cell view) override;

private:
    using Effects = std::vector<engine::AssetRef<engine::GameObject>>; // by GachaBallType

    void Decorate(int index);

    std::vector<engine::Ref<GachaRewardMedalGroup>> medalRoot;
    engine::Ref<SetToAllMyMedalComponents> detail;
    Effects medalBackEffects;
    Effects medalFrontEffects;

    ItemList items;
};

} // namespace game
