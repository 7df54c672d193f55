#include "screens/title/NoticePopup.h"

#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <memory>

namespace game {

engine::Routine NoticePopup::OpenAndWait(std::string message) {
    const auto isClosed = std::make_shared<bool>(false);
    MessageBox::Show("", message, "", [isClosed] { *isClosed = true; });
    while (!*isClosed)
        co_await engine::NextFrame();
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
