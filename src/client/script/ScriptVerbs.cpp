#include "client/script/ScriptVerbs.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleFrame.h"
#include "client/SceneRoots.h"
#include "client/script/LogVerbs.h"
#include "client/script/Monkey.h"
#include "client/script/ObjectQuery.h"
#include "client/script/ScriptPlayer.h"
#include "core/sound/LoopBgm.h"
#include "core/text/StringExtension.h"
#include "devtools/simulation/GMTool.h"
#include "devtools/simulation/SimulationFrame.h"
#include "engine/base/Files.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/widgets/Taps.h"
#include "engine/content/text/TextFault.h"
#include "engine/input/Input.h"
#include "engine/input/PretendDevice.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Heap.h"
#include "sdk/desktop/Desktop.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"

#include <set>

namespace game {

namespace {

using engine::LineWords;

/// Seconds until a line gives up.
constexpr double ShortPatience = 10.0;
constexpr double LongPatience = 60.0;
/// Seconds that a finger is down.
constexpr double ShortTouch = 0.05;

double TimeAfter(std::string_view word, LineWords& words, double otherwise) {
    return words.Take(word) ? words.Seconds("the time") : otherwise;
}

/// `path` is the object that the line is about.
void Require(ScriptPlayer& player, double seconds, const std::function<std::string()>& obstacle,
             std::string_view path = "") {
    const std::string found = player.Await(seconds, obstacle);
    if (found.empty()) return;
    const std::string nearest = path.empty() ? "" : ObjectQuery::NearestTo(path);
    throw engine::Error(engine::Format("after {0} s {1}{2}", seconds, found, nearest));
}

std::string UnlessThere(const std::string& path) {
    return ObjectQuery::Find(path).empty() ? "there is no " + path : "";
}

/// Waits until an object of that path can be reached and stands still.
engine::Vector2 Aim(ScriptPlayer& player, const std::string& path,
                    ObjectQuery::Approach approach = ObjectQuery::Approach::Touch) {
    player.RestHand();
    std::optional<engine::Vector2> aimed;
    const auto obstacle = [&]() -> std::string {
        const std::optional<engine::Vector2> before = std::exchange(aimed, std::nullopt);
        std::string found = "there is no " + path;
        for (const auto& object : ObjectQuery::Find(path)) {
            const ObjectQuery::Reach reach = ObjectQuery::ReachFor(*object, approach);
            aimed = reach.point;
            if (aimed) return before && Distance(*before, *aimed) < 2.0f ? "" : path + " doesn't stand still";
            found = path + " can't be touched: " + reach.obstacle;
        }
        return found;
    };
    Require(player, ShortPatience, obstacle, path);
    return *aimed;
}

std::string TouchOf(const engine::Vector2& point, double seconds) {
    return engine::Format("touch {0} {1} for {2}s", point.x, point.y, seconds);
}

void TouchVerb(ScriptPlayer& player, LineWords& words) {
    const std::string path = words.Word("the object");
    const auto approach = words.TakePhrase("though grey") ? ObjectQuery::Approach::Touch : ObjectQuery::Approach::Press;
    const double seconds = TimeAfter("for", words, ShortTouch);
    std::string touch = TouchOf(Aim(player, path, approach), seconds);
    player.Feed(touch);
    // Something may come between press and release, as the sign of a request. A player then touches again. What a long
    // touch opens comes before its release too.
    if (seconds == ShortTouch && engine::Taps::HasMissed(0) && UnlessThere(path).empty()) {
        touch = TouchOf(Aim(player, path, approach), seconds);
        player.Feed(touch);
        if (engine::Taps::HasMissed(0))
            throw engine::Error("twice something came between press and release of " + path);
    }
    if (words.Take("twice")) player.Feed(touch);
}

void TapVerb(ScriptPlayer& player, LineWords& words) {
    const std::string path = words.Word("the object");
    const int times = engine::ToInt32(words.Number("how many times"));
    if (!words.TakePhrase("times every")) words.Fail("taps come \"3 times every 0.25s\"");
    const double rhythm = words.Seconds("the time from tap to tap");
    const engine::Vector2 point = Aim(player, path, ObjectQuery::Approach::Press);
    std::string taps;
    for (int tap = 0; tap < times; ++tap)
        taps += engine::Format("at {0}s {1}\n", rhythm * tap, TouchOf(point, ShortTouch));
    player.Feed(taps);
}

void DragVerb(ScriptPlayer& player, LineWords& words) {
    const engine::Vector2 from = Aim(player, words.Word("the object"));
    engine::Vector2 to = from;
    if (words.Take("to")) {
        to = Aim(player, words.Word("the other object"), ObjectQuery::Approach::Drop);
    } else if (words.Take("by")) {
        to.x += words.Number("the way to the right");
        to.y += words.Number("the way up");
    } else {
        words.Fail("a drag needs \"to\" or \"by\"");
    }
    const double moving = TimeAfter("in", words, 0.3);
    const double resting = TimeAfter("after", words, 0.0);
    player.Feed(
        engine::Format("drag {0} {1} to {2} {3} in {4}s after {5}s", from.x, from.y, to.x, to.y, moving, resting));
}

void TurnVerb(ScriptPlayer& player, LineWords& words) {
    constexpr float Radius = 180.0f;
    const engine::Vector2 middle = Aim(player, words.Word("the object"));
    if (!words.Take("by")) words.Fail("a turn needs \"by\"");
    const float degrees = words.Number("the degrees");
    player.Feed(engine::Format("turn {0} {1} around {0} {2} by {3}", middle.x, middle.y + Radius, middle.y, degrees));
}

void TypeVerb(ScriptPlayer& player, LineWords& words) {
    Require(player, ShortPatience, [] { return engine::Input::IsTextOpen() ? "" : "no field takes text"; });
    player.Feed("text \"" + words.Word("the text") + "\"");
}

void KeyVerb(ScriptPlayer& player, LineWords& words) {
    player.RestHand();
    player.Feed("key " + words.Word("the key"));
}

/// The interface leaves the back key alone while it loads, and so does a view that is still coming or going.
std::string UnlessBackKeyIsHeard() {
    if (UI::Manager::hasInstance() && !UI::Manager::IsEnableTouch()) return "the interface takes no keys";
    for (const auto& stack :
         {UI::Manager::splash(), UI::Manager::alert(), UI::Manager::top(), UI::Manager::modal(), UI::Manager::main()})
        if (const auto view = stack ? stack->GetLastView() : nullptr; view && !view->IsShown())
            return view->Owner().Name() + " is still coming or going";
    return "";
}

void BackVerb(ScriptPlayer& player, LineWords&) {
    Require(player, ShortPatience, UnlessBackKeyIsHeard);
    player.Play("key Escape");
}

void LookAwayVerb(ScriptPlayer& player, LineWords& words) {
    engine::Engine::SetFocus(false);
    player.Pass(TimeAfter("for", words, 0.0));
    engine::Engine::SetFocus(true);
}

void MinimiseVerb(ScriptPlayer&, LineWords&) {
    engine::Engine::SetPaused(true);
    engine::Engine::SetPaused(false);
}

void DeviceVerb(ScriptPlayer&, LineWords& words) {
    using enum engine::PretendDevice::Mode;
    for (const auto& [name, mode] : {std::pair{"desktop", Off}, {"pretend", On}, {"refusing", Refusing}})
        if (words.TakePhrase(name)) return engine::PretendDevice::SetMode(mode);
    words.Fail("a device is desktop, pretend or refusing");
}

void SignInVerb(ScriptPlayer&, LineWords& words) {
    const bool fails = words.Take("fails");
    if (!fails && !words.Take("works")) words.Fail("a sign-in fails or works");
    Desktop::SetSignInFailing(fails);
}

void WaitVerb(ScriptPlayer& player, LineWords& words) {
    player.Pass(words.Seconds("the time"));
}

void WaitForVerb(ScriptPlayer& player, LineWords& words) {
    const std::string path = words.Word("the object");
    Require(player, TimeAfter("within", words, LongPatience), [&] { return UnlessThere(path); }, path);
}

void WaitGoneVerb(ScriptPlayer& player, LineWords& words) {
    const std::string path = words.Word("the object");
    Require(player, TimeAfter("within", words, LongPatience),
            [&] { return ObjectQuery::Find(path).empty() ? "" : path + " is still there"; });
}

void WaitQuitVerb(ScriptPlayer& player, LineWords&) {
    Require(player, ShortPatience, [] { return engine::Engine::IsQuitting() ? "" : "the client still runs"; });
}

engine::Routine QuitAt(std::string path) {
    while (ObjectQuery::Find(path).empty())
        co_await engine::NextFrame();
    engine::Engine::Quit();
}

void QuitAtVerb(ScriptPlayer&, LineWords& words) {
    engine::AsyncStepExecutor::Start(QuitAt(words.Word("the object")));
}

/// Waits until the object, or what lies below it, shows such a thing.
void ExpectShown(ScriptPlayer& player, LineWords& words, const std::string& path, const char* thing,
                 std::vector<std::string> (*shownOn)(const engine::GameObject&),
                 const std::function<bool(const engine::GameObject&)>& isShown) {
    const auto obstacle = [&]() -> std::string {
        std::string others;
        for (const auto& object : ObjectQuery::Find(path)) {
            if (isShown(*object)) return "";
            for (const std::string& each : shownOn(*object))
                others += " \"" + each + "\"";
        }
        return others.empty() ? engine::Format("there is no {0} with a {1}", path, thing) : path + " shows" + others;
    };
    Require(player, TimeAfter("within", words, ShortPatience), obstacle, path);
}

void ExpectVerb(ScriptPlayer& player, LineWords& words) {
    const std::string path = words.Word("the object");
    if (words.Take("picture")) {
        const std::string picture = words.Word("the picture");
        const auto matches = [&](const std::string& shown) { return ObjectQuery::Matches(shown, picture); };
        return ExpectShown(player, words, path, "picture", ObjectQuery::Pictures,
                           [&](const engine::GameObject& object) {
                               return std::ranges::any_of(ObjectQuery::Pictures(object), matches);
                           });
    }
    const std::string text = words.Word("the text");
    ExpectShown(player, words, path, "text", ObjectQuery::Texts,
                [&](const engine::GameObject& object) { return ObjectQuery::Shows(object, text); });
}

void ExpectMusicVerb(ScriptPlayer& player, LineWords& words) {
    const std::string name = words.Word("the music's name");
    Require(player, TimeAfter("within", words, ShortPatience), [&]() -> std::string {
        std::string heard;
        for (const engine::Ref<LoopBgm>& music : engine::Scenes::Find<LoopBgm>()) {
            if (music->clip()->Name() == name) return "";
            heard += " " + music->clip()->Name();
        }
        return heard.empty() ? "there is no music" : "the music is" + heard;
    });
}

void ExpectNoVerb(ScriptPlayer&, LineWords& words) {
    const std::string path = words.Word("the object");
    if (!ObjectQuery::Find(path).empty()) throw engine::Error(path + " is there");
}

void ExpectErrorVerb(ScriptPlayer& player, LineWords& words) {
    player.ExpectError(words.Word("a part of the message"));
}

void OpenVerb(ScriptPlayer& player, LineWords& words) {
    const std::string link = words.Word("the link");
    const std::optional<DeepLinkParts> parts = DeepLinkManager::Parse(link);
    if (!parts || parts->viewNames.empty()) words.Fail("\"" + link + "\" is no link");
    DeepLinkManager::MoveWithDeepLinkAsync(link);
    Require(player, ShortPatience, [&] { return UnlessThere(parts->viewNames.back()); });
}

void LoadVerb(ScriptPlayer& player, LineWords& words) {
    const std::string link = words.Word("the scene");
    const size_t slash = std::min(link.find('/'), link.size());
    UI::Manager::LoadSceneAsync(link.substr(0, slash), {.deepLink = link.substr(slash), .resetManually = true});
    Require(player, ShortPatience, [] { return UnlessThere("LoadingScreen"); });
}

/// What the start button of a stage's screen does.
void StageVerb(ScriptPlayer& player, LineWords& words) {
    const std::int32_t stageID = engine::ToInt32(words.Number("the stage"));
    Require(player, LongPatience,
            [] { return UI::Manager::doSceneLoading() ? "a scene still loads" : UnlessThere("LobbyUI"); });
    if (!GTableMng::Instance().Key2Item<THStageList>(stageID))
        words.Fail(engine::Format("StageList.csv has no stage {0}", stageID));
    StageTF& stages = Holder<StageTF>();
    stages.SetStageID(stageID);
    stages.RequestStartStage(false, [](bool isStarted) {
        if (isStarted) UI::Manager::LoadSceneAsync(BattleScene::NAME);
    });
    Require(player, LongPatience, [] {
        return BattleFrame::Instance() && BattleFrame::Instance()->isGameStarted() ? "" : "no battle has begun";
    });
}

void GrantVerb(ScriptPlayer& player, LineWords& words) {
    GMTool::RequestAddEquip request;
    request.userNo = engine::ToText(UserInfoTF::usn);
    request.itemAdd.push_back({words.Word("the item"), engine::ToInt32(words.Number("how many"))});
    const auto isGranted = std::make_shared<std::optional<bool>>();
    engine::AsyncStepExecutor::Start(GMTool::Post(request.GetJsonString(), [isGranted](bool is) { *isGranted = is; }));
    Require(player, LongPatience, [&] { return *isGranted ? "" : "the GM tool has no answer"; });
    if (!**isGranted) throw engine::Error("the GM tool has failed");
}

/// Who of the decks stands on the field with how many hit points, and who has fallen. Helpers come and go by
/// themselves.
std::string DescribeUnits() {
    std::map<std::uint16_t, std::string> units;
    for (const engine::Ref<QZActor>& unit : Association<QZActor>::listObject) {
        if (!IsInPlay(unit) || unit->shortUniqueID() == 0 || unit->isSummonActor) continue;
        if (unit->stateBase()->status.hp <= 0.0f)
            units[unit->shortUniqueID()] = "fallen";
        else if (unit->usingType() == UsingType::Battle)
            units[unit->shortUniqueID()] = engine::Format("{0:0}", unit->stateBase()->status.hp);
    }
    std::string text;
    for (const auto& [unit, state] : units)
        text += engine::Format(" {0}: {1}", std::int32_t{unit}, state);
    return text;
}

std::string s_notedUnits;

void NoteUnitsVerb(ScriptPlayer&, LineWords&) {
    s_notedUnits = DescribeUnits();
    if (s_notedUnits.empty()) throw engine::Error("there are no units");
}

void ExpectUnitsVerb(ScriptPlayer&, LineWords&) {
    if (const std::string units = DescribeUnits(); units != s_notedUnits)
        throw engine::Error("the units are" + units + ", and were" + s_notedUnits);
}

/// What the player owns and time doesn't change, below who that is.
std::string DescribeBelongings() {
    using enum WealthType;
    std::set<std::string> things;
    for (const WealthType type : {Gold, Cash, CashPay, PvPCoin, FriendPoint})
        things.insert(engine::Format("{0} {1}", engine::EnumText(type), Holder<WealthTF>().GetWealth(type)));
    for (const engine::Ref<QZMedal>& medal : InvenTF::Medals()->listMedal())
        things.insert(engine::Format("medal {0}: {1} of rank {2} and level {3}, with item {4}", medal->uniqueID().osn,
                                     medal->charListTableID(), medal->curRank(), medal->level(), medal->equipIsn.osn));
    for (const engine::Ref<QZItem>& item : InvenTF::Items()->listItems())
        things.insert(engine::Format("item {0}: {1} x {2}", item->uniqueID().osn, item->itemID(), item->qty()));
    std::string text = engine::Format("player {0}", UserInfoTF::login ? UserInfoTF::usn : 0);
    for (const std::string& thing : things)
        text += "\n    " + thing;
    return text;
}

/// The note outlives the client, so that it can be killed meanwhile.
std::string BelongingsNote() {
    return engine::Folders::TemporaryCache() + "/noted-belongings";
}

void NoteBelongingsVerb(ScriptPlayer&, LineWords&) {
    if (!engine::Files::Write(BelongingsNote(), DescribeBelongings()))
        throw engine::Error(BelongingsNote() + " can't be written");
}

void ExpectBelongingsVerb(ScriptPlayer&, LineWords& words) {
    const auto noted = engine::Files::Read(BelongingsNote());
    if (!noted) throw engine::Error("no belongings were noted");
    const std::string belongings = DescribeBelongings();
    const bool isSamePlayer = noted->starts_with(belongings.substr(0, belongings.find('\n') + 1));
    if (words.TakePhrase("unless another plays") && !isSamePlayer) return;
    if (belongings != *noted) throw engine::Error("there are " + belongings + "\n  and were " + *noted);
}

double HeapMegabytes() {
    return static_cast<double>(engine::HeapBytes()) / (1024.0 * 1024.0);
}

double s_notedMegabytes = 0.0;

void NoteMemoryVerb(ScriptPlayer&, LineWords&) {
    s_notedMegabytes = HeapMegabytes();
    engine::Log::Info(engine::Format("[Memory] {0:0.00} MB", s_notedMegabytes));
}

void ExpectMemoryVerb(ScriptPlayer&, LineWords& words) {
    if (!words.Take("within")) words.Fail("memory needs \"within\"");
    if (const double now = HeapMegabytes(); now > s_notedMegabytes + words.Number("the megabytes"))
        throw engine::Error(engine::Format("the heap has grown from {0:0.0} to {1:0.0} MB", s_notedMegabytes, now));
}

void ResetVerb(ScriptPlayer& player, LineWords&) {
    UI::Manager::ResetAndShowFirstSplash();
    player.Pass(0.1);
}

void MonkeyVerb(ScriptPlayer& player, LineWords& words) {
    const int moves = engine::ToInt32(words.Number("the moves"));
    const int seed = words.Take("seed") ? engine::ToInt32(words.Number("the seed")) : 1;
    std::vector<std::string> avoided;
    while (words.Take("avoiding"))
        avoided.push_back(words.Word("the object"));
    Monkey monkey(player, static_cast<std::uint64_t>(seed), std::move(avoided));
    monkey.Play(moves);
    if (!words.TakePhrase("and stay")) monkey.GoHome();
}

/// Waits as long as battles go on being fought.
void SimulateVerb(ScriptPlayer& player, LineWords& words) {
    constexpr double LongestBattle = 600.0;
    using enum SimulationFrame::RunState;
    const auto plans = LogSimulator::Simulation::ConvertToIntArr(words.Word("the plans"));
    if (!plans) words.Fail("plans are named as 1,3-5");
    if (const auto last = SimulationFrame::Instance()) engine::DestroyNow(engine::Ref(&last->Owner()));
    UI::Manager::LoadSceneAsync(SimulationFrame::SceneName);
    Require(player, LongPatience, [] { return SimulationFrame::Instance() ? "" : "there is no simulation"; });
    const engine::Ref<SimulationFrame> frame = SimulationFrame::Instance();
    frame->selectedTestDataIDList = *plans;
    if (words.Take("into")) frame->logFileDirectory = words.Word("the folder");

    const auto progress = [&] {
        return std::tuple(frame->runState(), frame->stageLogFilePath, frame->totalStagePlayCount);
    };
    while (frame->runState() == Waiting || frame->runState() == Running)
        Require(player, LongestBattle,
                [&, before = progress()] { return progress() == before ? "the simulation stands still" : ""; });
    if (frame->runState() == Failed) throw engine::Error("the simulation has failed; the log says why");
}

void ExpectResultsVerb(ScriptPlayer&, LineWords& words) {
    const std::string pattern = words.Word("the line");
    std::string lines;
    if (const auto frame = SimulationFrame::Instance())
        for (const std::string& file : {frame->stageLogFilePath, frame->battleLogFilePath})
            if (const auto text = engine::Files::Read(file)) lines += *text;
    const auto matches = [&](std::string_view line) { return ObjectQuery::Matches(line, pattern); };
    if (std::ranges::none_of(StringExtension::Split(lines, '\n'), matches))
        throw engine::Error("the results are\n" + lines);
}

void PictureVerb(ScriptPlayer& player, LineWords& words) {
    const std::string name = words.Word("the picture's name");
    player.Pass(TimeAfter("after", words, 0.6)); // also when none is taken: the run must be the same
    player.TakePicture(name);
}

struct ScriptVerb {
    std::string_view name;
    std::string_view usage;
    void (*play)(ScriptPlayer&, LineWords&);
};

// The first that fits is taken, so a verb of two words stands before its first word alone.
constexpr ScriptVerb ScriptVerbs[] = {
    {"touch", "OBJECT [though grey] [for 1.5s] [twice]: it must be there, uncovered, still and not grey within 10 s",
     TouchVerb},
    {"tap", "OBJECT 3 times every 0.25s: at that place, whatever comes up there meanwhile", TapVerb},
    {"drag", "OBJECT to OBJECT, or OBJECT by RIGHT UP (pixels); then [in 0.3s] [after 0s] of holding it", DragVerb},
    {"turn", "OBJECT by DEGREES: a finger goes around its middle, clockwise", TurnVerb},
    {"type", "TEXT: into the field that was touched", TypeVerb},
    {"key", "Return, Backspace, ...", KeyVerb},
    {"back", ": the phone's back key", BackVerb},
    {"look away", "[for 2s]: the window loses the focus, and gets it back", LookAwayVerb},
    {"minimise", ": the window, and brings it back at once", MinimiseVerb},
    {"device", "desktop, pretend or refusing: as --pretend-device; the last grants no permission", DeviceVerb},
    {"sign-in", "fails or works: that of the platform SDK, from now on", SignInVerb},
    {"wait for", "OBJECT [within 60s]", WaitForVerb},
    {"wait gone", "OBJECT [within 60s]", WaitGoneVerb},
    {"wait quit", ": until the client has ended by itself", WaitQuitVerb},
    {"wait", "2s", WaitVerb},
    {"expect logs", "2/3 [KEY=VALUE]...: these game logs, in this order, since the last that a line has found",
     ExpectLogsVerb},
    {"expect no log", "2/3 [KEY=VALUE]...: none of these, since that one", ExpectNoLogVerb},
    {"expect marketing", "login...: the same of marketing events", ExpectMarketingVerb},
    {"quit at", "OBJECT: the client ends as soon as it is there, also after --hand-over", QuitAtVerb},
    {"expect no", "OBJECT: at this moment", ExpectNoVerb},
    {"expect error", "TEXT: errors with it may be logged from now on, and one must be", ExpectErrorVerb},
    {"note units", ": who of the decks has fallen, and the hit points of those on the field", NoteUnitsVerb},
    {"expect units", ": as they were noted", ExpectUnitsVerb},
    {"expect results", "TEXT: a line of the two files of the plan that was simulated last", ExpectResultsVerb},
    {"note belongings", ": currencies, medals and items", NoteBelongingsVerb},
    {"expect belongings", "[unless another plays, as after a monkey]: as they were noted", ExpectBelongingsVerb},
    {"note memory", "", NoteMemoryVerb},
    {"expect memory", "within 5: no more megabytes above what was noted", ExpectMemoryVerb},
    {"expect music", "BossTheme [within 10s]", ExpectMusicVerb},
    {"expect", "OBJECT TEXT [within 10s], or OBJECT picture UI/Kit/Mail: on it or below it", ExpectVerb},
    {"open", "DEEP-LINK", OpenVerb},
    {"load", "SCENE[/DEEP-LINK]: anew, if it is the present one", LoadVerb},
    {"stage", "1010101: from the lobby into its battle, with the deck as it is", StageVerb},
    {"grant", "ITEM-ID COUNT: by the GM tool of a development build; the next login brings it", GrantVerb},
    {"simulate", "1,3-5 [into FOLDER]: these plans, in a development build that has its tables", SimulateVerb},
    {"reset", ": to the title, as after a lost session", ResetVerb},
    {"monkey",
     "500 [seed 1] [avoiding OBJECT]... [and stay]: that many touches, drags and keys at random, then by the back key "
     "to the lobby",
     MonkeyVerb},
    {"picture", "NAME [after 0.6s]", PictureVerb},
};

} // namespace

void PlayVerb(ScriptPlayer& player, engine::LineWords& words) {
    for (const ScriptVerb& verb : ScriptVerbs) {
        if (!words.TakePhrase(verb.name)) continue;
        verb.play(player, words);
        words.End();
        return;
    }
    const std::string verb = words.Word("a verb");
    std::vector<std::string_view> names;
    for (const ScriptVerb& known : ScriptVerbs)
        names.push_back(known.name);
    words.Fail("there is no verb \"" + verb + "\"" + engine::NearestOf(verb, names));
}

std::string DescribeVerbs() {
    std::string text;
    for (const ScriptVerb& verb : ScriptVerbs)
        text += engine::Format("  {0} {1}\n", verb.name, verb.usage);
    return text;
}

} // namespace game
