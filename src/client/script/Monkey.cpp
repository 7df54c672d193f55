#include "client/script/Monkey.h"

#include "camera/dialogs/DialogUI.h"
#include "client/script/ObjectQuery.h"
#include "client/script/ScriptPlayer.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/canvas/widgets/Control.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/objects/Engine.h"
#include "engine/physics/Colliders.h"
#include "screens/avatar/UserCreateUI.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "state/quests/QuestTF.h"
#include "triggers/tutorial/DragInduceUI.h"
#include "triggers/tutorial/FocusUIBase.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

namespace {

/// Longer than any show that the game plays without a button.
constexpr double LongestBlockSeconds = 90.0;
/// More than a battle lasts.
constexpr int MostMovesWithoutEffect = 250;
constexpr std::size_t TrailLength = 15;

constexpr const char* TypedTexts[] = {"Robin",         "a",
                                      "{0} <b>%s</b>", "도토리 どんぐり",
                                      "1001",          "A name that is longer than any field of the game can hold"};

bool TakesTouches(const engine::GameObject& object) {
    if (const auto control = object.GetComponent<engine::Control>()) return control->IsInteractable();
    return object.FindInterface<engine::IPointerClick>() || object.FindInterface<engine::IPointerDown>() ||
           object.FindInterface<engine::IDrag>() || object.GetComponent<engine::Collider>();
}

constexpr std::string_view Home = "/LobbyUI";
/// Comes a moment before the screen that stands on it.
constexpr std::string_view GroundOfMirror = "/DressingRoomUI";
/// Some go back a step themselves before they close, as after a look at something near.
constexpr int MostStepsOfAScreen = 4;
/// That lie over one another, with the popups that come by themselves.
constexpr int MostScreens = 50;
/// No touch at random turns it.
constexpr std::string_view Lever = "GachaTurnUI/Area";

/// From the bottom.
std::vector<engine::Ref<ViewControllerStack>> Stacks() {
    std::vector<engine::Ref<ViewControllerStack>> stacks = {
        UI::Manager::main(), UI::Manager::modal(), UI::Manager::alert(), UI::Manager::top(), UI::Manager::splash()};
    std::erase(stacks, nullptr);
    return stacks;
}

/// What lies over one another, from the bottom: "/LobbyUI/ShopUI/BuyPopup".
std::string OpenScreens() {
    std::string screens;
    for (const auto& stack : Stacks())
        screens += stack->GetDeepLink();
    return ObjectQuery::Find("Sheet").empty() ? screens : screens + "/Sheet"; // the system's own
}

/// What fills the display, covered or not. What comes by itself on the way home, such as the day's banners and the back
/// key's own questions, lies over a screen as a see-through popup. The way back from a friend's garden loads the lobby
/// anew, and leaves out what only its opener can fill.
std::vector<std::string> FullScreens() {
    const engine::Ref<ViewControllerStack> stack = UI::Manager::main();
    std::vector<std::string> screens;
    for (const auto& view : stack->Owner().GetComponentsInChildren<ViewController>(engine::Search::WithInactive))
        if (stack->HasViewInStack(view) && !view->IsTransparent() && !view->IsClosing() && view->CanComeBack())
            screens.push_back(view->Name());
    return screens;
}

/// These lead only forwards: guides, a new player's mirror, stories and the draws' show.
bool LeadsForwards(const ViewControllerStack& stack) {
    const engine::ClassTable* const views[] = {&FocusUIBase::Class(), &DragInduceUI::Class(), &UserCreateUI::Class(),
                                               &DialogUI::Class(), &GachaDirectingUI::Class()};
    return std::ranges::any_of(views, [&](const auto* view) { return stack.ExistsViewInStack(*view); });
}

/// Title and tutorial have none, and battles an end of their own.
bool HasWayBack() {
    const std::string scene = UI::Manager::curSceneName();
    return (scene == "LobbyScene" || scene == "GachaScene" || scene == "CustomizeScene") &&
           std::ranges::none_of(Stacks(), [](const auto& stack) { return LeadsForwards(*stack); });
}

/// The tour leads new players on from wherever they go back to.
bool MayGoHome() {
    return !engine::Engine::IsQuitting() && !QuestTF::HasPlayingTutorialQuestTrigger();
}

bool IsQuitOffered() {
    return !ObjectQuery::Find("Sheet/Quit").empty();
}

} // namespace

Monkey::Monkey(ScriptPlayer& player, std::uint64_t seed, std::vector<std::string> avoided)
    : m_player(player), m_random(seed), m_avoided(std::move(avoided)) {}

void Monkey::Play(int moves) {
    Report([&] {
        for (; moves > 0 && !engine::Engine::IsQuitting(); --moves)
            Move();
    });
}

void Monkey::Report(const std::function<void()>& play) {
    try {
        play();
    } catch (const engine::Error& error) {
        if (engine::Engine::IsQuitting()) return;
        std::string report = std::string(error.what()) + "\n  the last moves:";
        for (const std::string& move : m_trail)
            report += "\n    " + move;
        throw engine::Error(report);
    }
}

void Monkey::GoHome() {
    Report([this] {
        m_player.Pass(1.0); // for so long after a back key at random, the lobby doesn't ask again
        bool hasTouched = true;
        for (int steps = 0; AwaitRest() != Home && MayGoHome();) {
            if (HasWayBack()) {
                GoBack(std::exchange(hasTouched, false));
                if (++steps > MostScreens) throw engine::Error("the back key leads round in circles");
                continue;
            }
            hasTouched = true;
            if (ObjectQuery::Find(Lever).empty())
                Move();
            else
                m_player.Play(engine::Format("turn {0} by 360", Lever));
        }
        if (!MayGoHome()) return;
        Feed("key Escape", "at home");
        AwaitRest();
        if (!IsQuitOffered()) throw engine::Error("the lobby's back key doesn't ask whether to quit");
        Feed("key Escape", "to stay");
    });
}

void Monkey::GoBack(bool hasTouched) {
    const std::string before = OpenScreens();
    const std::string scene = UI::Manager::curSceneName();
    const auto lying = FullScreens();
    for (int step = 0; step < MostStepsOfAScreen && OpenScreens() == before; ++step) {
        Feed("key Escape", "from " + before);
        AwaitRest();
        if (IsQuitOffered()) throw engine::Error("the back key asks whether to quit at " + before);
    }
    if (OpenScreens() == before) throw engine::Error("the back key doesn't leave " + before);
    if (UI::Manager::curSceneName() != scene) return; // it has screens of its own

    // The way back leaves out no full screen, and brings no new one. Popups that open meanwhile don't count.
    const auto left = FullScreens();
    const auto hasLain = [&](const auto& screen) { return std::ranges::find(lying, screen) != lying.end(); };
    const bool isNew = !std::ranges::all_of(left, hasLain);
    if (isNew && hasTouched) return; // the last touch may have asked for it
    if (isNew || left.size() + 1 < lying.size())
        throw engine::Error("the back key doesn't lead one screen back from " + before + ", but to " + OpenScreens());
}

/// Answers the screens that are open when nothing loads any more and a new scene has its first.
std::string Monkey::AwaitRest() {
    m_player.RestHand();
    m_player.Await(LongestBlockSeconds, [] {
        const bool isLoading = UI::Manager::doSceneLoading() || UI::Manager::isVisibleLoadingScreen();
        const std::string screens = OpenScreens();
        const bool isBare = HasWayBack() && (screens.empty() || screens == GroundOfMirror);
        return isLoading || isBare || !UI::Manager::IsEnableTouch() ? "busy" : "";
    });
    return OpenScreens();
}

void Monkey::Move() {
    const std::string views = ObjectQuery::OpenViews();
    if (s_seenViews.insert(views).second) engine::Log::Info("[Monkey] " + views);
    if (views != std::exchange(s_lastViews, views)) s_movesWithoutEffect = 0;
    if (++s_movesWithoutEffect > MostMovesWithoutEffect) throw engine::Error("no touch leads on any more");
    // Some moves come before the last has shown its effect, as a player's slips do.
    if (m_random.Range(0, 4) > 0) m_player.Pass(m_random.Range(0.1f, 0.9f));
    const std::vector<Target> targets = AwaitTargets();
    const int roll = m_random.Range(0, 100);
    if (engine::Input::IsTextOpen() && roll < 50) {
        const std::string text = TypedTexts[m_random.Range(0, static_cast<std::int32_t>(std::size(TypedTexts)))];
        return Feed("text \"" + text + "\"", text);
    }
    if (roll < 6) return Feed("key Escape", "");

    const Target target = roll < 14 && !IsAnythingAvoided() ? Target{"anywhere", AnyPoint()} : Choose(targets);
    const std::string place = engine::Format("{0:0} {1:0}", target.point.x, target.point.y);
    const int manner = m_random.Range(0, 100);
    if (manner < 12) {
        const engine::Vector2 to = AnyPoint();
        Feed(engine::Format("drag {0} to {1:0} {2:0} in {3}", place, to.x, to.y, m_random.Range(2, 12)), target.path);
    } else if (manner < 16) {
        Feed("touch " + place + " for 1s", target.path);
    } else {
        Feed("touch " + place, target.path);
        if (manner < 24 && !IsAnythingAvoided()) Feed("touch " + place, "again");
    }
}

std::vector<Monkey::Target> Monkey::AwaitTargets() {
    std::vector<Target> targets = FindTargets();
    for (double waited = 0.0; targets.empty(); waited += 0.5) {
        if (waited > LongestBlockSeconds) throw engine::Error("nothing can be touched any more");
        // What is tried while the screen is blocked must do no harm, and ends what waits for any touch.
        if (const engine::Vector2 point = AnyPoint(); m_random.Range(0, 2) == 0 && !IsAnythingAvoided())
            Feed(m_random.Range(0, 4) == 0 ? "key Escape" : engine::Format("touch {0:0} {1:0}", point.x, point.y),
                 "blocked");
        m_player.Pass(0.5);
        targets = FindTargets();
    }
    return targets;
}

std::vector<Monkey::Target> Monkey::FindTargets() const {
    std::vector<engine::Ref<engine::GameObject>> avoided;
    for (const std::string& path : m_avoided)
        std::ranges::copy(ObjectQuery::Find(path), std::back_inserter(avoided));

    std::vector<Target> targets;
    for (const auto& object : ObjectQuery::FindAll(TakesTouches)) {
        const auto covers = [&](const auto& each) { return each == object || object->IsDescendantOf(*each); };
        if (std::ranges::any_of(avoided, covers)) continue;
        if (const auto point = ObjectQuery::ReachFor(*object).point)
            targets.push_back({ObjectQuery::PathOf(*object), *point});
    }
    return targets;
}

bool Monkey::IsAnythingAvoided() const {
    return std::ranges::any_of(m_avoided, [](const std::string& path) { return !ObjectQuery::Find(path).empty(); });
}

/// The less tried of two.
const Monkey::Target& Monkey::Choose(const std::vector<Target>& targets) {
    const auto any = [&]() -> const Target& {
        return targets[m_random.Range(0, static_cast<std::int32_t>(targets.size()))];
    };
    const Target& one = any();
    const Target& other = any();
    const Target& chosen = s_tries[one.path] <= s_tries[other.path] ? one : other;
    ++s_tries[chosen.path];
    return chosen;
}

engine::Vector2 Monkey::AnyPoint() {
    const engine::Vector2 size = engine::Screen::Size();
    return {m_random.Range(1.0f, size.x - 1.0f), m_random.Range(1.0f, size.y - 1.0f)};
}

void Monkey::Feed(const std::string& input, const std::string& what) {
    m_trail.push_back(input + "   " + what);
    if (m_trail.size() > TrailLength) m_trail.pop_front();
    m_player.Feed(input);
}

} // namespace game
