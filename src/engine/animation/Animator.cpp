/*
 * Walks through the states of a controller and shows their clips. Each step advances the present
 * clip and, during a fade, the next one, blends both into one pose, writes it, and then looks for
 * a transition that is due. A Visit names its state by its index in the controller, so a new
 * controller has to drop both visits, which SetController does through Restart. The first state is
 * entered only when something asks for it through Present.
 */
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/objects/Clock.h"

namespace engine {

CLASS_TABLE(AnimatorTransition, FIELD(to), FIELD(flag), FIELD(value), FIELD(atEnd), FIELD(seconds))
CLASS_TABLE(AnimatorState, FIELD(name), FIELD(clip), FIELD(speed), FIELD(transitions))
CLASS_TABLE(AnimatorController, FIELD(m_states))
CLASS_TABLE(Animator, FIELD(m_controller), FIELD(m_speed), FIELD(m_clock), METHOD(Restart), METHOD(Play))

namespace {

std::vector<Ref<Animator>> g_animators; // all that are switched on

} // namespace

std::optional<size_t> AnimatorController::FindState(std::string_view name) const {
    // The first of several states with the same name is found; the others can't be reached by
    // name.
    const auto found = std::ranges::find(m_states, name, &AnimatorState::name);
    return found == m_states.end() ? std::nullopt : std::optional<size_t>(found - m_states.begin());
}

void AnimatorController::OnLoaded() {
    // This only logs. TakeTransition passes over such a transition and tries the next.
    for (const AnimatorState& state : m_states)
        for (const AnimatorTransition& transition : state.transitions)
            if (!FindState(transition.to))
                Log::Error("The controller \"" + Name() + "\" has no state \"" + transition.to + "\"");
}

void Animator::SetController(const Ref<AnimatorController>& controller) {
    m_controller = controller;
    // These are indices into the controller before, and would mean other states in the new one.
    m_shownStates.clear();
    Restart();
}

void Animator::Restart() {
    m_present.reset();
    m_next.reset();
    // The visits that were bound to this pose are gone too, so the next ones bind anew.
    m_pose.Clear();
}

bool Animator::Play(const std::string& state) {
    const std::optional<size_t> found = m_controller ? m_controller->FindState(state) : std::nullopt;
    // An unknown name leaves the present state running.
    if (!found) return false;
    Restart();
    m_present = Enter(*found);
    return true;
}

bool Animator::Flag(const std::string& name) const {
    return std::ranges::find(m_raisedFlags, name) != m_raisedFlags.end();
}

void Animator::SetFlag(const std::string& name, bool value) {
    // Erasing first keeps each name in the list at most once.
    std::erase(m_raisedFlags, name);
    if (value) m_raisedFlags.push_back(name);
}

const AnimatorState* Animator::Present() {
    if (!m_controller || m_controller->States().empty()) return nullptr;
    if (!m_present) m_present = Enter(0);
    return &m_controller->States()[m_present->state];
}

std::string Animator::StateName() {
    const AnimatorState* state = Present();
    return state ? state->name : "";
}

float Animator::StateLength() {
    const AnimatorState* state = Present();
    // A clip of 2 seconds in a state of speed 2 takes 1 second. The animator's own speed is not
    // counted in.
    return state && state->clip && state->speed > 0.0f ? state->clip->Length() / state->speed : 0.0f;
}

float Animator::NormalizedTime() {
    // A clip of no length counts as played through, so a transition that waits for its end is due
    // at once.
    if (!Present() || !m_present->clip || m_present->clip->Length() <= 0.0f) return 1.0f;
    return m_present->clip->NormalizedTime();
}

Animator::Visit Animator::Enter(size_t index) const {
    const AnimatorState& state = m_controller->States()[index];
    if (!state.clip) return {index, std::nullopt};
    ClipState clip(state.name, state.clip);
    clip.SetEnabled(true);
    // The state may have to wait for a transition after its clip's end, and needs the last pose
    // until then.
    if (clip.Wrap() == WrapMode::Once) clip.SetWrap(WrapMode::ClampForever);
    return {index, std::move(clip)};
}

void Animator::TakeTransition() {
    for (const AnimatorTransition& transition : Present()->transitions) {
        if (!transition.flag.empty() && Flag(transition.flag) != transition.value) continue;
        if (transition.atEnd && NormalizedTime() < 1.0f) continue;
        const std::optional<size_t> state = m_controller->FindState(transition.to);
        if (!state) continue;
        (transition.seconds > 0.0f ? m_next : m_present) = Enter(*state);
        // A transition with seconds fills m_next, any other replaces m_present at once. So
        // m_fadeSeconds is above zero whenever m_next is set, and Step can divide by it.
        m_fadeSeconds = transition.seconds;
        m_fade = 0.0f;
        return;
    }
}

void Animator::OnEnable() {
    g_animators.emplace_back(this);
}

void Animator::OnDisable() {
    std::erase(g_animators, Ref<Animator>(this));
    if (!Owner().IsActive()) Restart();
}

void Animator::StepAll() {
    const std::vector<Ref<Animator>> animators = g_animators; // events and switches may do anything to any of them
    // One that stepped before may have destroyed this animator or switched it off, so both are
    // asked just before its turn.
    for (const Ref<Animator>& animator : animators)
        if (animator && animator->IsActiveAndEnabled()) animator->Step();
}

void Animator::Step() {
    if (!Present()) return;
    const float delta = (m_clock == ClipClock::Real ? Clock::UnscaledDelta() : Clock::Delta()) * m_speed;
    std::vector<ClipEvent> events;
    const auto advance = [&](std::optional<Visit>& visit) {
        if (!visit || !visit->clip) return;
        visit->clip->SetSpeed(m_controller->States()[visit->state].speed);
        visit->clip->Advance(delta, events);
    };
    advance(m_present);
    advance(m_next);
    // The fade runs at the animator's speed too. With 0.1 seconds and a delta of 0.025, the next
    // state has a share of 0.25 after one step, and the one being left has 0.75.
    if (m_next) m_fade += delta / m_fadeSeconds;
    // Done before showing, so the new state appears at full weight in this frame and the old one
    // never gets a weight below zero.
    if (m_next && m_fade >= 1.0f) m_present = std::exchange(m_next, std::nullopt);

    const auto show = [&](std::optional<Visit>& visit, float weight) {
        if (!visit || !visit->clip) return;
        if (!visit->clip->m_isBound) {
            // The insertion succeeds only on the first stay in a state; on later ones the clip
            // counts as having warned already.
            visit->clip->m_hasWarned = !m_shownStates.insert(visit->state).second;
            m_pose.Bind(*visit->clip, Owner());
        }
        visit->clip->SetWeight(weight);
        m_pose.Add(*visit->clip);
    };
    show(m_present, m_next ? 1.0f - m_fade : 1.0f);
    show(m_next, m_fade);
    m_pose.EndLayer();
    std::vector<ClipPose::Switch> switches;
    m_pose.Write(switches);
    // Within the frame in which a clip ends, so that nobody finds the animator at rest between two states.
    if (!m_next) TakeTransition();
    // Last, because switches and events may restart or destroy this animator. A flag that an event
    // raises here is seen by the next step's transitions.
    ClipPlayer::Conclude(&Owner(), switches, events);
}

} // namespace engine
