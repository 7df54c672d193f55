#include "ui/parts/stages/StageOpponentDetailPopup.h"

#include "core/ClassPool.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/stages/Opponents.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(StageOpponentDetailPopup, NEEDED_FIELD(opponents), NEEDED_FIELD(setToAllStage))

void StageOpponentDetailPopup::Open(std::int32_t stageId) {
    engine::AsyncStepExecutor::Start(OpenAsync(stageId));
}

engine::Routine StageOpponentDetailPopup::OpenAsync(std::int32_t stageId) {
    const engine::Ref<StageOpponentDetailPopup> popup =
        co_await CreateUIViewAsyncOperation<StageOpponentDetailPopup>::Start();
    if (popup) popup->Open();
    if (popup) popup->SetStage(stageId);
}

void StageOpponentDetailPopup::SetStage(std::int32_t stageId) {
    opponents->SetItemsByStageID(stageId);
    if (!m_stageData) m_stageData = ClassPoolGenerator<StageData>::Get();
    m_stageData->SetStageID(stageId);
    setToAllStage->Set(m_stageData);
}

void StageOpponentDetailPopup::OnViewDestroy() {
    if (m_stageData) ClassPoolGenerator<StageData>::Release(std::exchange(m_stageData, nullptr));
    Base::OnViewDestroy();
}

} // namespace game
