// The common elements of logs: who plays, and on what. A change is noticed when they are next asked for.

#include "engine/platform/SystemFacts.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

namespace {

// Zero until the game sets its delegate; a later delegate replaces the earlier one.
std::int32_t g_elementsChangedHandler = 0;
// The text of the last answer, kept only for comparison. It starts empty, so the first question
// already counts as a change.
std::string g_logElements;

void TellLogElements(std::int32_t handlerNum) {
    const engine::SystemFacts& facts = engine::SystemFacts::Current();
    const std::string elements = Keys({{"playerId", Accounts::PlayerId()},
                                       {"platform", facts.platform},
                                       {"systemVersion", facts.systemVersion},
                                       {"deviceModel", facts.deviceModel},
                                       {"applicationVersion", facts.applicationVersion}})
                                     .ToText();
    // The new text is stored and the former one compared in one step. A change, such as another
    // player id, is announced before the asker gets the elements; an equal text announces nothing.
    if (std::exchange(g_logElements, elements) != elements) Reply(g_elementsChangedHandler);
    Reply(handlerNum, Success(), Keys({{"elements", elements}}));
}

} // namespace

void AddCommonLog(NativeRegistry& natives) {
    natives.Class(NativeNames::CommonLog)
        .Field("VERSION", Version)
        .Static("ztg_commonLog_setCommonLogUpdateEventDelegate",
                [](std::int32_t handlerNum) { g_elementsChangedHandler = handlerNum; })
        .Static("ztg_commonLog_getElements", &TellLogElements);
}

} // namespace game::Desktop
