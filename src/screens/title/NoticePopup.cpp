#include "screens/title/NoticePopup.h"

#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <memory>

namespace game {

engine::Routine NoticePopup::OpenAndWait(std::string message) {
    const auto isClosed = std::make_shared<bool>(false);
    // Maintenance may come before the first download. A text that isn't an id is shown as it is.
    MessageBox::ShowBuiltIn("BUILT_IN_TITLE", message, "", [isClosed] { *isClosed = true; });
    while (!*isClosed)
        co_await engine::NextFrame();
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
