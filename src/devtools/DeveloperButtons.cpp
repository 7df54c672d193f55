#include "devtools/DeveloperButtons.h"

#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/log/WebLogServer.h"
#include "devtools/CheatFunction.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Label.h"
#include "engine/draw/device/Screen.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(DeveloperButtons, NEEDED_FIELD(root), NEEDED_FIELD(onOffText), FIELD(onText), FIELD(offText),
            METHOD(OnClickToggle), METHOD(OnClickSendLog), METHOD(OnClickReset), METHOD(OnClickWeblog),
            METHOD(OnClickDisplay), METHOD(OnClickSkip), METHOD(OnClick5X), METHOD(OnClickInvincibility),
            METHOD(OnClickPowerUP), METHOD(OnClickPowerUP2), METHOD(OnClickSuicide))
CLASS_TABLE(NextUpdateTestUI)

void DeveloperButtons::OnCreate() {
    ComponentEx::OnCreate();
    SetActive(Config::Instance().showDeveloperButtons());
    SetRootActive(false);
}

void DeveloperButtons::SetActive(bool active) {
    Owner().SetActive(active);
}

void DeveloperButtons::SetRootActive(bool active) {
    root->SetActive(active);
    onOffText->SetText(active ? onText : offText);
}

void DeveloperButtons::OnClickToggle() {
    SetRootActive(!root->IsActiveSelf());
}

void DeveloperButtons::OnClickSendLog() {
    const std::string names = Debug::SendLogFile();
    if (names.empty()) {
        StartRoutine(ShowUploadLogResult("Fail", "로그파일 전송에 실패했습니다."));
        return;
    }
    Plugins::utility().SetClipboardText(names);
    StartRoutine(ShowUploadLogResult("Success", "클립보드에 파일이름이 복사되었습니다.\n" + names));
}

engine::Routine DeveloperButtons::ShowUploadLogResult(std::string title, std::string message) {
    if (const engine::Ref<MessageBox> box =
            co_await CreateUIViewAsyncOperation<MessageBox>::Start(MessageBox::MESSAGE_BOX_NAME))
        box->SetTitle(title).SetMessage(message).SetPositiveButton("OK").Open(Tween::Yes, ShowNow::Yes);
}

void DeveloperButtons::OnClickReset() {
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

void DeveloperButtons::OnClickWeblog() {
    MessageBox::Show("Weblog", engine::Format("Start Weblog Server(IP:{0})", Plugins::utility().GetIPAddress()), "",
                     [] { CheatFunction::StartConsole(WebLogServer::DefaultPort); });
}

void DeveloperButtons::OnClickDisplay() {
    m_watchingDisplay.Stop();
    m_watchingDisplay = StartRoutine(WatchDisplay());
}

engine::Routine DeveloperButtons::WatchDisplay() {
    for (;;) {
        SetOnDisplayUpdated();
        for (const engine::Vector2 size = engine::Screen::Size(); size == engine::Screen::Size();)
            co_await engine::NextFrame();
    }
}

/// The engine draws on one display, in one resolution at a time.
void DeveloperButtons::SetOnDisplayUpdated() {
    using namespace engine::Screen;
    const auto describe = [](const engine::Rect& area) {
        return engine::Format("({0}, {1}, {2}, {3})", area.x, area.y, area.width, area.height);
    };
    const engine::Ref<engine::GameObject> views = UI::Manager::childTransformOfCanvas();
    const engine::Rect own = views ? engine::CanvasRect::Of(*views).Rectangle() : engine::Rect();
    std::string report =
        engine::Format("ScreenArea | default : {0} | custom : {1}", describe(SafeArea()), describe(own));
    for (const char* line : {"\nDisplay.main | sys : {0}, {1} | ren : {2}, {3} | act : {4}",
                             "\nDisplay[{5}] > sys : {0}, {1} | ren : {2}, {3} | act : {4}"})
        report += engine::Format(line, NativeWidth(), NativeHeight(), Width(), Height(), "True", 0);
    for (const char* line : {"\nScreen | scr : {0}, {1} | cur : {2}, {3} | rat : {4}",
                             "\nScreen[{5}] | scr : {0}, {1} | cur : {2}, {3} | rat : {4}"})
        report += engine::Format(line, Width(), Height(), NativeWidth(), NativeHeight(), RefreshRate(), 0);
    engine::Log::Info(report);
}

} // namespace game
