/// How far a clip on a player is, and how it plays on from there.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/objects/GameObject.h"

#include <limits>
#include <string>
#include <vector>

namespace engine {

/// Whoever keeps one may go on using it when the clip has been removed; it moves nothing then.
class ClipState {
public:
    ClipState(std::string name, const Ref<AnimationClip>& clip);

    const std::string& Name() const { return m_name; }
    Ref<AnimationClip> Clip() const { return m_clip; }
    float Length() const { return m_length; }

    /// In seconds; past the clip's end where it repeats. It may be set while playing and before.
    float Time() const { return static_cast<float>(m_time); }
    void SetTime(float seconds);
    /// The time in lengths of the clip.
    float NormalizedTime() const;
    void SetNormalizedTime(float time) { SetTime(time * m_length); }

    /// 1 is the clip's own; 0 holds the pose, below 0 it plays backwards.
    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }

    /// Its share where several clips move the same thing. Setting it ends a fade.
    float Weight() const { return m_weight; }
    void SetWeight(float weight);
    /// Whether it plays. Playing by this alone stops no other clip.
    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);

    WrapMode Wrap() const { return m_wrap; }
    void SetWrap(WrapMode wrap) { m_wrap = wrap; }
    /// Higher layers hide lower ones, as far as their weight reaches.
    int Layer() const { return m_layer; }
    void SetLayer(int layer) { m_layer = layer; }

    /// From now on the clip moves only these objects and what is below them.
    void AddMixing(const Ref<GameObject>& object);

private:
    friend class Animator;
    friend class ClipPlayer;
    friend class ClipPose;

    // In place of what a curve or track moves: it isn't there, or it lies outside the mixing.
    static constexpr size_t Absent = std::numeric_limits<size_t>::max();
    static constexpr size_t Unbound = Absent - 1;

    /// Where the clip's own time is, between 0 and its length.
    float PoseTime() const;
    bool Repeats() const { return m_wrap == WrapMode::Loop || m_wrap == WrapMode::PingPong; }
    void FadeTo(float weight, float seconds);
    /// Moves the time on, and collects what is called on the way. False once a clip that plays once has ended.
    bool Advance(float delta, std::vector<ClipEvent>& events);
    void CollectEvents(double from, double to, std::vector<ClipEvent>& events) const;
    void End();

    std::string m_name;
    AssetRef<AnimationClip> m_clip;
    float m_length = 0.0f;
    double m_time = 0.0;
    float m_speed = 1.0f;
    float m_weight = 1.0f;
    float m_fadeTarget = 1.0f;
    float m_fadeSpeed = 0.0f;   ///< Weight a second; 0 without a fade.
    bool m_isFadeFresh = false; ///< It begins with the next frame, like the clip that comes.
    bool m_enabled = false;
    WrapMode m_wrap = WrapMode::Once;
    int m_layer = 0;
    std::vector<Ref<GameObject>> m_mixing;
    bool m_isFresh = false; ///< Just begun: the first pose shows the time where it starts.

    // For each curve, row of assets and bone track the place among what the player moves, found once.
    std::vector<size_t> m_numbers;
    std::vector<size_t> m_assets;
    std::vector<size_t> m_bones;
    bool m_isBound = false;
    bool m_hasWarned = false;
};

} // namespace engine
