/*
 * Puts up the full-disk box whose button resets to the first splash, and wraps it in a routine
 * that keeps its caller waiting behind it.
 */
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

engine::Routine SundriesFunc::StayBehindDiskFullMessage(std::function<void()> callback) {
    constexpr float BoxCheckInterval = 0.1f;
    for (;;) {
        const auto isAnswered = std::make_shared<bool>(false);
        ShowDiskFullMessageAndReset([isAnswered, callback] {
            *isAnswered = true;
            callback();
        });
        // The box's call-back holds the second reference, so a count of 1 with the flag still
        // false means the box went unanswered. After an answer this waits for good.
        while (*isAnswered || isAnswered.use_count() > 1)
            co_await engine::WaitRealSeconds(BoxCheckInterval);
    }
}

} // namespace game
