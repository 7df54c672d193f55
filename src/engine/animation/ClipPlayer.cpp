/*
 * Plays the clips of an object, several at once if need be. Play, CrossFade and the queue only
 * enable states and set their weights; the step in each frame advances them, blends them by layer
 * into one pose and writes it. After that it ends what has run out, begins what is queued, and
 * last of all runs switches and events, since these may call anything, this player included. The
 * list of states is built from the saved clips on first use, so code that needs it complete goes
 * through States or FindState.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/base/NumberParse.h"
#include "engine/base/StableSort.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"

namespace engine {

ENUM_TABLE(ClipClock, MEMBER(Game), MEMBER(Real))
CLASS_TABLE(ClipPlayer, FIELD(m_clip), FIELD(m_clips), FIELD(m_playAutomatically), FIELD(m_clock), OVERLOAD(Play, bool),
            OVERLOAD(Play, bool, const std::string&), OVERLOAD(Stop, void), OVERLOAD(Stop, void, const std::string&),
            OVERLOAD(Rewind, void), OVERLOAD(Rewind, void, const std::string&), METHOD(Sample))

namespace {

// Plain pointers, in no particular order. Each player knows its own place in m_listed, which
// OnDisable uses to leave without a search.
std::vector<ClipPlayer*> g_players; // all that are switched on

} // namespace

void ClipPlayer::Join(Engine& engine) {
    engine.Join(FramePoint::Animation, [] {
        std::vector<Ref<ClipPlayer>> playing; // events and switches may do anything to any of them
        for (ClipPlayer* player : g_players)
            if (player->HasEnabledState() || !player->m_queue.empty()) playing.emplace_back(player);
        for (const Ref<ClipPlayer>& player : playing)
            if (player) player->Step();
        // After all players, so where both move the same field the animators write last.
        Animator::StepAll();
    });
}

// Clips

std::vector<std::shared_ptr<ClipState>>& ClipPlayer::States() {
    // The flag is set on the first call whatever the clips are, so a clip that is removed later
    // doesn't come back from the saved list.
    if (std::exchange(m_hasStates, true)) return m_states;
    for (const AssetRef<AnimationClip>& clip : m_clips)
        if (clip) m_states.push_back(std::make_shared<ClipState>(clip->Name(), clip));
    // The default clip may also stand among m_clips; it gets a state of its own only if it
    // doesn't.
    const auto isDefault = [&](const auto& state) { return state->Clip() == m_clip; };
    if (m_clip && std::ranges::none_of(m_states, isDefault))
        m_states.push_back(std::make_shared<ClipState>(m_clip->Name(), m_clip));
    return m_states;
}

size_t ClipPlayer::ClipCount() {
    return States().size();
}

std::shared_ptr<ClipState> ClipPlayer::StateAt(size_t index) {
    // The call to States has to come first, as it fills m_states.
    return index < States().size() ? m_states[index] : nullptr;
}

std::shared_ptr<ClipState> ClipPlayer::FindState(const std::string& name) {
    const auto found = std::ranges::find(States(), name, [](const auto& state) { return state->Name(); });
    return found == m_states.end() ? nullptr : *found;
}

void ClipPlayer::AddClip(const Ref<AnimationClip>& clip, std::string name) {
    if (!clip) return;
    if (name.empty()) name = clip->Name();
    // A state of the same name is ended and replaced, so the new name is found without doubt.
    RemoveClip(name);
    m_states.push_back(std::make_shared<ClipState>(std::move(name), clip));
}

void ClipPlayer::RemoveClip(const std::string& name) {
    const std::shared_ptr<ClipState> state = FindState(name);
    if (!state) return;
    // Others may still hold this state, so it is ended and not just dropped from the lists.
    state->End();
    std::erase(m_states, state);
    std::erase(m_queue, state);
}

void ClipPlayer::SetDefaultClip(const Ref<AnimationClip>& clip) {
    m_clip = clip;
    const auto isDefault = [&](const auto& state) { return state->Clip() == clip; };
    // If the list is built only now, it already has the clip, because m_clip was set before.
    if (clip && std::ranges::none_of(States(), isDefault)) AddClip(clip);
}

// Playing

bool ClipPlayer::HasEnabledState() const {
    return std::ranges::any_of(m_states, &ClipState::IsEnabled);
}

void ClipPlayer::Begin(ClipState& state) {
    // What it moves may have been exchanged since the last time. The others look for theirs again too.
    if (!state.m_enabled && state.m_isBound && m_pose.IsOutdated(state, Owner())) {
        // The pose is shared by all states, so clearing it takes the bindings of each. Pose binds
        // those again that are enabled.
        m_pose.Clear();
        for (const std::shared_ptr<ClipState>& each : m_states)
            each->m_isBound = false;
    }
    state.SetEnabled(true);
}

void ClipPlayer::StopOthers(const ClipState& state, ClipStop stop) {
    for (const std::shared_ptr<ClipState>& other : m_states)
        if (other.get() != &state && (stop == ClipStop::All || other->m_layer == state.m_layer)) other->End();
}

bool ClipPlayer::Play() {
    // Found by clip and not by name, since a state can bear another name than its clip.
    for (const std::shared_ptr<ClipState>& state : States())
        if (m_clip && state->Clip() == m_clip) return Play(state->Name());
    return false;
}

bool ClipPlayer::Play(const std::string& name, ClipStop stop) {
    const std::shared_ptr<ClipState> state = FindState(name);
    // Nothing has been changed yet, so an unknown name leaves the queue and the running clips as
    // they are.
    if (!state) return false;
    m_queue.clear();
    StopOthers(*state, stop);
    state->SetWeight(1.0f);
    Begin(*state);
    return true;
}

bool ClipPlayer::PlayQueued(const std::string& name, ClipQueue queue) {
    if (queue == ClipQueue::Now) return Play(name);
    const std::shared_ptr<ClipState> state = FindState(name);
    if (!state) return false;
    m_queue.push_back(state);
    // Without a running clip in its layer, and with none queued before it, it begins right away.
    BeginQueued();
    return true;
}

void ClipPlayer::BeginQueued() {
    while (!m_queue.empty()) {
        const std::shared_ptr<ClipState> next = m_queue.front();
        const auto isInTheWay = [&](const auto& state) { return state->m_enabled && state->m_layer == next->m_layer; };
        // Only the front is looked at, so it also holds back clips of other layers behind it. With
        // two clips queued for one layer, the first is enabled here and the second then waits for
        // its end. A clip queued while it is playing waits for itself, and so plays again.
        if (std::ranges::any_of(m_states, isInTheWay)) return;
        m_queue.pop_front();
        next->SetWeight(1.0f);
        Begin(*next);
    }
}

bool ClipPlayer::CrossFade(const std::string& name, float seconds, ClipStop stop) {
    // Written this way round, the test also sends a time that is not a number to Play.
    if (!(seconds > 0.0f)) return Play(name, stop);
    const std::shared_ptr<ClipState> state = FindState(name);
    if (!state) return false;
    m_queue.clear();
    for (const std::shared_ptr<ClipState>& other : m_states)
        if (other != state && other->m_enabled && (stop == ClipStop::All || other->m_layer == state->m_layer))
            other->FadeTo(0.0f, seconds);
    // A state that is already playing fades on from its present weight: one caught at 0.4 rises
    // from there and doesn't drop to zero first.
    if (!state->m_enabled) state->SetWeight(0.0f);
    Begin(*state);
    state->FadeTo(1.0f, seconds);
    return true;
}

void ClipPlayer::Stop() {
    // Otherwise the next step would begin what is still waiting.
    m_queue.clear();
    for (const std::shared_ptr<ClipState>& state : m_states)
        state->End();
}

void ClipPlayer::Stop(const std::string& name) {
    const std::shared_ptr<ClipState> state = FindState(name);
    if (!state) return;
    state->End();
    std::erase(m_queue, state);
}

void ClipPlayer::Rewind() {
    // Only the time changes: what plays goes on playing, and the queue stays.
    for (const std::shared_ptr<ClipState>& state : m_states)
        state->SetTime(0.0f);
}

void ClipPlayer::Rewind(const std::string& name) {
    if (const std::shared_ptr<ClipState> state = FindState(name)) state->SetTime(0.0f);
}

bool ClipPlayer::IsPlaying() const {
    // A queued clip counts as playing, so there is no gap between two clips in a row.
    return IsActiveAndEnabled() && (HasEnabledState() || !m_queue.empty());
}

bool ClipPlayer::IsPlaying(const std::string& name) {
    if (!IsActiveAndEnabled()) return false;
    const std::shared_ptr<ClipState> state = FindState(name);
    return state && (state->m_enabled || std::ranges::find(m_queue, state) != m_queue.end());
}

// Steps

void ClipPlayer::OnEnable() {
    m_listed = g_players.size();
    g_players.push_back(this);
    // A clip that was started before the player was switched on takes precedence over the default
    // one.
    if (m_playAutomatically && !HasEnabledState() && m_queue.empty()) Play();
}

void ClipPlayer::OnDisable() {
    // The last player takes the place of this one: if the first of three leaves, the third moves
    // to place 0. Its m_listed has to follow, or it would later remove the wrong entry. For the
    // last player itself all this changes nothing.
    g_players.back()->m_listed = m_listed;
    std::swap(g_players[m_listed], g_players.back());
    g_players.pop_back();
    Stop();
}

void ClipPlayer::Step() {
    const float delta = m_clock == ClipClock::Real ? Clock::UnscaledDelta() : Clock::Delta();
    std::vector<ClipEvent> events;
    std::vector<std::shared_ptr<ClipState>> ended;
    // A state that has run out stays enabled for now, so that Pose still includes it.
    for (const std::shared_ptr<ClipState>& state : m_states)
        if (state->m_enabled && !state->Advance(delta, events)) ended.push_back(state);
    const std::vector<ClipPose::Switch> switches = Pose(); // the last pose of those that have ended too
    for (const std::shared_ptr<ClipState>& state : ended)
        state->End();
    // Only after the ended states are out of the way, since they would block their layer. What
    // begins here is first shown in the next step.
    BeginQueued();
    Conclude(&Owner(), switches, events);
}

void ClipPlayer::Conclude(const Ref<GameObject>& object, const std::vector<ClipPose::Switch>& switches,
                          const std::vector<ClipEvent>& events) {
    // Before the events, so that the methods they call find objects and components switched as the
    // pose has them.
    RunSwitches(switches);
    for (const ClipEvent& event : events)
        if (object) Call(*object, event);
}

void ClipPlayer::Sample() {
    // Shows the enabled states at their present times; no time passes and no events are called.
    RunSwitches(Pose());
}

std::vector<ClipPose::Switch> ClipPlayer::Pose() {
    std::vector<ClipState*> shown;
    for (const std::shared_ptr<ClipState>& state : States()) {
        if (!state->m_enabled) continue;
        if (!state->m_isBound) m_pose.Bind(*state, Owner());
        shown.push_back(state.get());
    }
    // Higher layers come first. Within a layer the states keep the order of the list.
    StableSort(shown, [](const ClipState* left, const ClipState* right) { return left->Layer() > right->Layer(); });
    for (size_t index = 0; index < shown.size(); ++index) {
        m_pose.Add(*shown[index]);
        // A layer is closed after its last state: with layers 2, 1 and 1, after the first and the
        // third.
        if (index + 1 == shown.size() || shown[index + 1]->Layer() != shown[index]->Layer()) m_pose.EndLayer();
    }
    std::vector<ClipPose::Switch> switches;
    m_pose.Write(switches);
    return switches;
}

void ClipPlayer::RunSwitches(const std::vector<ClipPose::Switch>& switches) {
    for (const auto& [target, on] : switches) {
        // An earlier switch may have destroyed this target.
        if (!target) continue;
        if (auto* object = target->As<GameObject>())
            object->SetActive(on);
        else if (auto* component = target->As<Component>())
            component->SetEnabled(on);
    }
}

/// A clip is written without knowing who will hear of it, so what a method takes decides what the text means.
void ClipPlayer::Call(const GameObject& object, const ClipEvent& event) {
    // All calls are gathered before the first is made, so a method that adds or removes components
    // doesn't disturb the walk over them.
    std::vector<Binding> bindings;
    for (Component* component : object.Components()) {
        const ClassTable& table = component->GetClass();
        // An event without argument and asset prefers the overload without parameters: "Stop" on a
        // ClipPlayer stops all clips and doesn't look for one with an empty name.
        const Member* method = event.argument || event.asset ? nullptr : table.FindMethod(event.method, {});
        if (!method) method = table.FindMethod(event.method);
        if (!method) continue;
        Binding& binding = bindings.emplace_back(Binding{component, event.method, {}});
        // No argument is converted for a method with none or several parameters, nor for one that
        // takes the ClipEvent, which is handed to Call at the end.
        if (method->parameterCount != 1 || method->parameters[0] == TypeOf<ClipEvent>()) continue;
        // From here on the parameter's kind decides: "0.5" stays a text for a text parameter and
        // becomes the number 0.5 for a float. What can't be read becomes false or zero.
        const std::string text = event.argument.value_or("");
        switch (method->parameters[0]->kind) {
        case ValueKind::Text:
        case ValueKind::Enumeration:
            binding.argument = text;
            break;
        case ValueKind::Bool:
            binding.argument = ParseBool(text).value_or(false);
            break;
        case ValueKind::Float:
        case ValueKind::Double:
            binding.argument = ParseDouble(text).value_or(0.0);
            break;
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            // The written argument is not used here, only the event's asset, which may be null.
            binding.argument = Ref<Object>(event.asset);
            break;
        default:
            // Whole numbers come here, as does any kind not named above.
            binding.argument = ParseInt64(text).value_or(0);
        }
    }
    BoundEvent<ClipEvent> calls;
    calls.SetBindings(std::move(bindings));
    calls.Call(event);
}

} // namespace engine
