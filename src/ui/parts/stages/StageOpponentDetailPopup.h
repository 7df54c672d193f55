/// Lists the opponents of one stage.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class Opponents;
class SetToAllStageComponents;
class StageData;

class StageOpponentDetailPopup : public ViewControllerInModal {
    ENGINE_CLASS(StageOpponentDetailPopup, ViewControllerInModal)

public:
    using ViewControllerInModal::Open;
    static void Open(std::int32_t stageId);
    /// Ends when the popup has begun to appear.
    static engine::Routine OpenAsync(std::int32_t stageId);

    void SetStage(std::int32_t stageId);

protected:
    void OnViewDestroy() override;

private:
    engine::Ref<Opponents> opponents;
    engine::Ref<SetToAllStageComponents> setToAllStage;

    std::shared_ptr<StageData> m_stageData; // from the pool of records
};

} // namespace game
