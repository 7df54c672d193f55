#include "screens/stage/StageRewardPopup.h"

#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(StageRewardPopup, FIELD(setToAllStage))
CLASS_TABLE(StageRewardListItem)

engine::Routine StageRewardPopup::OpenMine(std::shared_ptr<StageData> stage) {
    const auto creating = CreateUIViewAsyncOperation<StageRewardPopup>::Start();
    co_await creating;
    const engine::Ref<StageRewardPopup> popup = creating->View();
    if (!popup) co_return;
    popup->Initialize(stage);
    popup->Open();
}

void StageRewardPopup::Initialize(const std::shared_ptr<StageData>& stage) {
    if (setToAllStage) setToAllStage->Set(stage);
}

} // namespace game
