#include "devtools/CheatFunction.h"

#include "battle/flow/GameTimerTF.h"
#include "camera/input/InputHandler.h"
#include "core/log/Debug.h"
#include "core/log/TakeScreenShot.h"
#include "core/log/WebLogServer.h"
#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"
#include "engine/draw/device/Screen.h"
#include "screens/ar/ARManageriOS.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/Plugins.h"
#include "sdk/kits/CommonLog.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/ScreenRecord.h"
#include "state/Holder.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <map>
#include <sstream>

namespace game::CheatFunction {

namespace {

/// The game service's ids of achievements begin with this.
constexpr const char* AchievementPrefix = "achievement_";

struct CommandCall {
    std::vector<std::string> arguments;
    std::string printed = {};

    bool HasArgument() const { return !arguments.empty(); }
    bool IsOn() const { return arguments.front().find('1') != std::string::npos; }
    std::int32_t Number(size_t index) const {
        const std::optional<std::int32_t> number = engine::ParseInt32(arguments[index]);
        if (!number) throw engine::Error("\"" + arguments[index] + "\" is no whole number");
        return *number;
    }
};

void SetOrientation(CommandCall& call) {
    if (!call.HasArgument()) return;
    const std::int32_t number = call.Number(0);
    if (number < 1 || number > 5) throw engine::Error("an orientation is one of 1 to 5");
    engine::Screen::SetOrientation(static_cast<engine::ScreenOrientation>(number - 1));
}

void SetStageTimeScale(float scale) {
    if (const auto timers = FindHolder<GameTimerTF>()) timers->ChangeRootTimeScale(TimerType::Stage, scale, 0.0f);
}

void Pause(CommandCall&) {
    SetStageTimeScale(0.0f);
    if (QZTriggerSystem::Instance()) QZTriggerSystem::Instance()->pauseProcess = true;
}

void Resume(CommandCall&) {
    if (QZTriggerSystem::Instance()) QZTriggerSystem::Instance()->pauseProcess = false;
    SetStageTimeScale(1.0f);
}

void SetInputHandlerLog(CommandCall& call) {
    if (call.HasArgument()) InputHandler::Instance()->SetDebugLog(call.IsOn());
}

void SetARDebugLog(CommandCall& call) {
    if (call.HasArgument() && ARManageriOS::instance()) ARManageriOS::instance()->isDebugLog = call.IsOn();
}

void ShowActivityIndicator(CommandCall& call) {
    if (call.HasArgument()) Plugins::utility().ShowActivityIndicator(call.IsOn());
}

void ReportAchievement(CommandCall& call) {
    if (!call.HasArgument()) return;
    const std::int32_t percent = call.arguments.size() > 1 ? call.Number(1) : 100;
    Plugins::gameCenter().ReportAchievement(AchievementPrefix + call.arguments.front(), percent);
}

struct Command {
    std::string_view name;
    std::string_view help;
    void (*run)(CommandCall&);
};

constexpr Command Commands[] = {
    {"inputhandlerlog", "(options - 0:off/1:on)", SetInputHandlerLog},
    {"gototitlescene", "(options - none)", [](CommandCall&) { UI::Manager::LoadSceneAsync("TitleScene"); }},
    {"startrecording", "Start replay kit recording", [](CommandCall&) { Plugins::screenRecord().StartRecording(); }},
    {"stoprecording", "Stop replay kit recording",
     [](CommandCall&) { Plugins::screenRecord().StopRecording(Recorded::Kept); }},
    {"discardrecording", "Discard replay kit recording",
     [](CommandCall&) { Plugins::screenRecord().StopRecording(Recorded::Discarded); }},
    {"isrecording", "Print isRecording",
     [](CommandCall& call) { call.printed = Plugins::screenRecord().IsRecording() ? "True\n" : "False\n"; }},
    {"systemversion", "Print System Version",
     [](CommandCall& call) { call.printed = Plugins::utility().GetSystemVersion() + '\n'; }},
    {"orientation", "options - Int : 1~5", SetOrientation},
    {"screenshot", "options - Int : 1~5", [](CommandCall&) { TakeScreenShot::Instance()->Capture("QZ", nullptr, {}); }},
    {"pause", "options - none", Pause},
    {"resume", "options - none", Resume},
    {"ardebuglog", "options - 0-1", SetARDebugLog},
    {"activityindicator", "(options - 0:off/1:on)", ShowActivityIndicator},
    {"gccollect", "(options - none)", [](CommandCall&) { UI::Manager::UnloadUnusedAssets(); }},
    {"achievements", "(options - none)", [](CommandCall&) { Plugins::gameCenter().ShowAchievements(); }},
    {"leaderboards", "(options - none)", [](CommandCall&) { Plugins::gameCenter().ShowLeaderboards(); }},
    {"getcommonlog", "(options - none)", [](CommandCall&) { ShowCommonLogElements(); }},
    {"reportachievement", "(options - none)", ReportAchievement},
};

std::string ListCommands() {
    std::string list;
    for (const Command& command : Commands)
        list += engine::Format("{0} {1}\n", command.name, command.help);
    return list;
}

} // namespace

void StartConsole(std::uint16_t port) {
    static std::map<std::uint16_t, std::unique_ptr<WebLogServer>> consoles;
    if (Debug::isDebugBuild() && !consoles[port]) consoles[port] = WebLogServer::Start(port, Run);
}

std::string Run(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string name;
    words >> name;
    if (name == "help") return ListCommands();
    const auto command = std::ranges::find(Commands, name, &Command::name);
    if (command == std::end(Commands)) throw engine::Error("there is no command \"" + name + "\"; try help");
    CommandCall call{{std::istream_iterator<std::string>(words), std::istream_iterator<std::string>()}};
    command->run(call);
    return call.printed;
}

void ShowCommonLogElements() {
    ZanthorS::CommonLog::GetElements(
        [](const engine::NullableText& elements) { MessageBox::Show("GetCommonLogElements", elements.value_or("")); });
}

} // namespace game::CheatFunction
