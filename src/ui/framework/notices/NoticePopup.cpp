#include "ui/framework/notices/NoticePopup.h"

#include "tables/localize/LocalizeText.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(NoticePopup, FIELD(m_MessageText))

std::shared_ptr<engine::AsyncOperation> NoticePopup::OpenAndWait(std::string message) {
    const auto operation = std::make_shared<OpenAndWaitAsyncOperation>(std::move(message));
    operation->Execute();
    return operation;
}

bool NoticePopup::SetMessage(std::string message) {
    if (!m_MessageText) return false;
    m_MessageText->SetText(std::move(message));
    return true;
}

void NoticePopup::Close(Tween tween) {
    ViewControllerInMain::Close(tween);
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
