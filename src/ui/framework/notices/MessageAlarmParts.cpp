#include "ui/framework/notices/MessageAlarmParts.h"

#include "battle/flow/BattleFrame.h"
#include "core/scene/SceneObjects.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/wealth/TopUI.h"

namespace game {

ENUM_TABLE(SetMessageAlarmByCharType::ShowTiming, MEMBER(All), MEMBER(InGame), MEMBER(OutGame))
CLASS_TABLE(SetMessageAlarmByCharType)
CLASS_TABLE(MessageAlarmShowOrHide, FIELD(showTiming), FIELD(showByTypes))
CLASS_TABLE(MessageAlarmBelowTitle, NEEDED_FIELD(room))
CLASS_TABLE(ShowMessageAlarmUI, FIELD(messageKey), FIELD(priorityLevel), FIELD(delta), FIELD(isRefusal),
            OVERLOAD(Show, void), OVERLOAD(Show, void, std::string))

void MessageAlarmShowOrHide::Set(ShowTiming timing, MessageAlarmUI::CharType type) {
    const bool isItsTime = showTiming == ShowTiming::All || showTiming == timing;
    SundriesFunc::SetActive(&Owner(), isItsTime && std::ranges::find(showByTypes, type) != showByTypes.end());
}

void MessageAlarmBelowTitle::OnFrame() {
    room->SetActive(!HasTopBar() && !BattleFrame::Instance());
}

bool MessageAlarmBelowTitle::HasTopBar() {
    const UI::Manager::StackRef screens = UI::Manager::main();
    const engine::Ref<ViewController> screen = screens ? screens->CurrentView() : nullptr;
    if (!screen) return true;
    if (m_screen != screen) {
        m_screen = screen;
        m_topBar = screen->Owner().GetComponentInChildren<TopUIPrefabParts>(engine::Search::WithInactive);
    }
    return m_topBar && m_topBar->Owner().IsActive();
}

void ShowMessageAlarmUI::Show(std::string key) {
    if (key.empty()) return;
    using enum MessageAlarmUI::Tone;
    MessageAlarmUI::ShowAlarm(key,
                              {.priorityLevel = priorityLevel, .delta = delta, .tone = isRefusal ? Refusal : News});
}

} // namespace game
