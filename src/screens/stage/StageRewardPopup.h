/// Lists all that a stage may give.
#pragma once

#include "records/stages/StageData.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class SetToAllStageComponents;

class StageRewardPopup : public ViewControllerInModal {
    ENGINE_CLASS(StageRewardPopup, ViewControllerInModal)

public:
    static engine::Routine OpenMine(std::shared_ptr<StageData> stage);
    void Initialize(const std::shared_ptr<StageData>& stage);

private:
    engine::Ref<SetToAllStageComponents> setToAllStage;
};

/// A cell that takes any record, and leaves the showing to the broadcasters beside it.
class StageRewardListItem : public SetToAllComponentItemDataComponents {
    ENGINE_CLASS(StageRewardListItem, SetToAllComponentItemDataComponents)

public:
    using Base::Set;

protected:
    bool Set() override { return true; }
};

} // namespace game
