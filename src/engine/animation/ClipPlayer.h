/// Plays clips on its object and what lies below it.
///
///     ClipPlayer { m_clips = ["UI/Show", "UI/Hide"] m_clip = "UI/Show" m_playAutomatically = true }
#pragma once

#include "engine/animation/ClipPose.h"
#include "engine/animation/ClipState.h"

#include <deque>
#include <memory>

namespace engine {

class Engine;

/// Which of the clips that are playing end when another begins.
enum class ClipStop { SameLayer, All };

enum class ClipQueue {
    AfterOthers, ///< When all that play in its layer have ended.
    Now,         ///< At once, in place of those in its layer.
};

/// What moves clips on.
enum class ClipClock { Game, Real };
ENGINE_ENUM(ClipClock)

class ClipPlayer : public Component {
    ENGINE_CLASS(ClipPlayer, Component)

public:
    /// Shows the poses of players and animators in every frame from now on:
    /// after all per-frame steps and routines, before the late steps.
    static void Join(Engine& engine);

    // Clips, in the order of the template, then those that were added. They may be used before the object is active.

    size_t ClipCount();
    /// None past the end.
    std::shared_ptr<ClipState> StateAt(size_t index);
    std::shared_ptr<ClipState> FindState(const std::string& name);
    /// Under the clip's own name or another one; a clip that had the name goes.
    void AddClip(const Ref<AnimationClip>& clip, std::string name = {});
    void RemoveClip(const std::string& name);
    Ref<AnimationClip> DefaultClip() const { return m_clip; }
    void SetDefaultClip(const Ref<AnimationClip>& clip);

    // Playing. All answer false for a clip that isn't there. On an inactive object a clip begins when it is activated.

    /// The default clip.
    bool Play();
    /// From where its state stands: the beginning, unless it is playing or was moved. The first pose shows in the same
    /// frame.
    bool Play(const std::string& name) { return Play(name, ClipStop::SameLayer); }
    bool Play(const std::string& name, ClipStop stop);
    bool PlayQueued(const std::string& name, ClipQueue queue = ClipQueue::AfterOthers);
    bool CrossFade(const std::string& name, float seconds = 0.3f, ClipStop stop = ClipStop::SameLayer);
    /// Leaves things as they are now; the clips will begin anew.
    void Stop();
    void Stop(const std::string& name);
    void Rewind();
    void Rewind(const std::string& name);

    /// Shows the pose of what is playing, inside the call.
    void Sample();

    /// True from the call that starts a clip, or that activates an object with an automatic one, until it has ended.
    /// One that clamps for ever never does.
    bool IsPlaying() const;
    bool IsPlaying(const std::string& name);

    bool PlaysAutomatically() const { return m_playAutomatically; }
    void SetPlaysAutomatically(bool automatically) { m_playAutomatically = automatically; }
    void SetClock(ClipClock clock) { m_clock = clock; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Animator;

    /// The states, made from the template's clips at the first use.
    std::vector<std::shared_ptr<ClipState>>& States();
    bool HasEnabledState() const;
    void Begin(ClipState& state);
    void StopOthers(const ClipState& state, ClipStop stop);
    void BeginQueued();

    void Step();
    std::vector<ClipPose::Switch> Pose();
    /// What a step leaves for last, because it runs the code of others.
    static void Conclude(const Ref<GameObject>& object, const std::vector<ClipPose::Switch>& switches,
                         const std::vector<ClipEvent>& events);
    static void RunSwitches(const std::vector<ClipPose::Switch>& switches);
    static void Call(const GameObject& object, const ClipEvent& event);

    AssetRef<AnimationClip> m_clip;
    std::vector<AssetRef<AnimationClip>> m_clips;
    bool m_playAutomatically = true;
    ClipClock m_clock = ClipClock::Game;

    std::vector<std::shared_ptr<ClipState>> m_states;
    bool m_hasStates = false;
    std::deque<std::shared_ptr<ClipState>> m_queue;
    ClipPose m_pose;
    size_t m_listed = 0; // its place among those that are switched on
};

} // namespace engine
