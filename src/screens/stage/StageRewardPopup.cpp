#include "screens/stage/StageRewardPopup.h"

#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(StageRewardPopup, FIELD(setToAllStage))
CLASS_TABLE(StageRewardListItem)

engine::Routine StageRewardPopup::OpenMine(std::shared_ptr<StageData> stage) {
    const engine::Ref<StageRewardPopup> popup = co_await CreateUIViewAsyncOperation<StageRewardPopup>::Start();
    if (!popup) co_return;
    popup->Initialize(stage);
    popup->Open();
}

void StageRewardPopup::Initialize(const std::shared_ptr<StageData>& stage) {
    if (setToAllStage) setToAllStage->Set(stage);
}

} // namespace game
