/// The cells and parts that screens are made of, side by side with the player's own things in them.
#pragma once

#include "ui/components/lists/GridList.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class SampleCellGrid : public GridList<BaseItemData> {
    ENGINE_CLASS(SampleCellGrid, GridList<BaseItemData>)
};

/// "SampleCellsUI?quest=1501&exp=40" also shows the rewards of that quest.
class SampleCellsUI : public ViewControllerInMain {
    ENGINE_CLASS(SampleCellsUI, ViewControllerInMain)

public:
    void SetParameters(const ViewParameters& parameters) override;

protected:
    void OnViewWillAppear(bool first) override;

private:
    void OnClickMedal(int index, std::shared_ptr<BaseItemData> record) { medal->Set(record); }

    engine::Ref<SetToAllMyMedalComponents> medal;
    engine::Ref<Parts::Rewards> rewards;
    engine::Ref<SampleCellGrid> medals;
    engine::Ref<SampleCellGrid> items;
};

} // namespace game
