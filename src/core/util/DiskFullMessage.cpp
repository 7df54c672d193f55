#include "core/util/DiskFullMessage.h"

#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

void SundriesFunc::ShowDiskFullMessageAndReset(std::function<void()> callback) {
    MessageBox::ShowBuiltIn("BUILT_IN_DATA_DL_FAIL_TITLE", "BUILT_IN_DATA_DL_FAIL_MSG", "BUILT_IN_CONTENT_BTN_OK",
                            [callback = std::move(callback)] {
                                if (callback) callback();
                                UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
                            });
}

} // namespace game
