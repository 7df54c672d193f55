/// Shows a notice of the game's operators, which comes through the chat server.
#pragma once

#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

class NoticeInspectionPopup {
public:
    // TODO: the ticker that this is to be; until then the notice is an alarm.
    static void Open(const std::string& message) { MessageAlarmUI::ShowAlarmByText(message); }
};

} // namespace game
