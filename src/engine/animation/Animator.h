/// Plays clips by a plan: named states, and transitions that a flag or a clip's end sets off.
///
///     // UI/Enchant.asset; the first state is where it begins
///     AnimatorController {
///         m_states = [
///             { name = "Shake" clip = "UI/Shake" transitions = [
///                 { to = "Shine" flag = "success" atEnd = true seconds = 0.1 }
///                 { to = "Crack" flag = "success" value = false atEnd = true }
///             ] }
///             { name = "Shine" clip = "UI/Shine" }
///             { name = "Crack" clip = "UI/Crack" speed = 2 }
///         ]
///     }
///
///     Animator { m_controller = "UI/Enchant" }
#pragma once

#include "engine/animation/ClipPlayer.h"

#include <set>

namespace engine {

struct AnimatorTransition {
    ENGINE_RECORD(AnimatorTransition)

    std::string to;
    std::string flag;   ///< Empty where none is asked.
    bool value = true;  ///< What the flag must be.
    bool atEnd = false; ///< Whether it waits until the clip has played once.
    float seconds = 0.0f;
};

struct AnimatorState {
    ENGINE_RECORD(AnimatorState)

    std::string name;
    AssetRef<AnimationClip> clip; ///< It loops or holds its last pose. A state without one has ended at once.
    float speed = 1.0f;
    std::vector<AnimatorTransition> transitions; ///< The first that is due is taken.
};

class AnimatorController : public DataAsset {
    ENGINE_CLASS(AnimatorController, DataAsset)

public:
    const std::vector<AnimatorState>& States() const { return m_states; }
    std::optional<size_t> FindState(std::string_view name) const;

    void OnLoaded() override;

private:
    std::vector<AnimatorState> m_states;
};

/// Switched off, it stands still; after its object was inactive it begins anew.
class Animator : public Component {
    ENGINE_CLASS(Animator, Component)

public:
    /// For ClipPlayer, whose place in the frame animators share.
    static void StepAll();

    /// Begins anew with it.
    void SetController(const Ref<AnimatorController>& controller);

    /// Goes to the first state. The flags stay.
    void Restart();
    /// Goes to the beginning of a state; false for a name that none has.
    bool Play(const std::string& state);

    /// A flag that was never set is false.
    bool Flag(const std::string& name) const;
    void SetFlag(const std::string& name, bool value);

    /// Multiplies the states' own.
    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }
    void SetClock(ClipClock clock) { m_clock = clock; }

    // The present state; during a transition the one that is being left. These answer before the first frame too.

    /// Empty without a state.
    std::string StateName();
    /// In seconds, at the state's own speed.
    float StateLength();
    /// In lengths of the clip: 1 and above once it has played through, and without a clip.
    float NormalizedTime();
    bool IsInTransition() const { return m_next.has_value(); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    /// A stay in a state.
    struct Visit {
        size_t state = 0;
        std::optional<ClipState> clip;
    };

    /// Enters the first state if it is in none; null without states.
    const AnimatorState* Present();
    Visit Enter(size_t state) const;
    void TakeTransition();
    void Step();

    AssetRef<AnimatorController> m_controller;
    float m_speed = 1.0f;
    ClipClock m_clock = ClipClock::Game;

    std::vector<std::string> m_raisedFlags;
    std::optional<Visit> m_present;
    std::optional<Visit> m_next;
    float m_fadeSeconds = 0.0f;
    float m_fade = 0.0f; // the next state's share
    ClipPose m_pose;
    std::set<size_t> m_shownStates; // what their clips miss has been logged
};

} // namespace engine
