/// Plays the clips of an object's model in frames, loads them as they are needed, knows its bones, and turns root
/// motion into a way. What is asked of a clip that isn't there does nothing.
#pragma once

#include "core/ComponentEx.h"
#include "engine/animation/ClipPlayer.h"

#include <array>
#include <functional>
#include <map>

namespace game {

class RootMotionBase;

class MBAniBase : public ComponentEx {
    ENGINE_CLASS(MBAniBase, ComponentEx)

public:
    using Bones = std::map<std::string, engine::Ref<engine::GameObject>, std::less<>>;

    enum class Repeat { Once, Loop };
    /// Whether a clip becomes the current one: the one that root motion and the rate of layer 0 follow.
    enum class RefreshName { No, Yes };
    enum class Sample { Later, Now };

    /// Cross-fades to the clip. One that doesn't loop holds its last pose.
    void ChangeAnimation(const std::string& aniName, float frame, float blendFrame, Repeat repeat = Repeat::Once,
                         RefreshName refreshName = RefreshName::Yes);
    /// With a bone, the clip moves only that one and those below it from now on, besides any that it got before.
    void ChangeAnimationLayer(const std::string& aniName, int layerIndex, const std::string& mixedBoneName,
                              Repeat repeat = Repeat::Once);
    /// All for an empty name.
    void StopAnimation(const std::string& aniName = {});
    /// Poses the current clip alone, at once.
    void EndBlend();
    /// For layer 0 or 1.
    void SetFPS(float changeFps, int layerIndex);
    void SetAniFrame(const std::string& aniName, float seconds, Sample sample);
    void SetCurrentAnimationSpeed(float speed);

    // A model that comes with clips has all that it needs. One without loads them from `rootPath` + name + ".anim".

    bool ExistAnimation(const std::string& aniName);
    void LoadAnimation(const std::string& aniName);
    /// Calls back also when there is no such file.
    engine::Routine LoadAnimationAsync(std::string aniName, std::function<void()> resultCallback = {});
    void RemoveAnimation(const std::string& aniName);
    void RemoveAllAnimation();

    /// In seconds.
    float GetAniLength(const std::string& aniName);
    /// The time of the current clip, in seconds.
    float GetCurrentFrame();
    const std::string& GetAnimationName() const { return m_animationName; }
    bool IsPlaying();
    /// The first clip player in the object's tree; absent without one.
    engine::Ref<engine::ClipPlayer> animationBase();

    // Of bones with the same name the first counts. An index is the place in the tree, depth first.

    engine::Ref<engine::GameObject> GetBoneTransform(std::string_view boneName) const;
    int GetBoneIndex(std::string_view boneName) const;
    std::string GetBoneName(int index) const;
    const Bones& dicBoneTransform() const { return m_dicBoneTransform; }
    /// The root bone that RootMotionBase names.
    engine::Ref<engine::GameObject> pelvis() const { return m_pelvis; }

    /// Called after the model has changed.
    void RefreshInfo();
    void Reset();

    /// The way of this frame's root motion, in the object's own axes.
    const engine::Vector3& calcAniDistnace() const { return m_calcAniDistnace; }

    bool applyRootmotionOffset = false; ///< whether it moves the object by that way itself
    bool useUnscaledTime = false;
    bool animationDefaultLoop = true;
    std::string rootPath; ///< "Actor/Embercub/Ani/"

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    std::shared_ptr<engine::ClipState> FindState(const std::string& aniName);
    bool CameWithClips();
    std::string ClipPath(const std::string& aniName) const;
    void AddClip(const engine::Ref<engine::AnimationClip>& clip, const std::string& aniName);
    float SpeedOfLayer(int layerIndex) const;
    void AddBones(const engine::Ref<engine::GameObject>& bone, int& index);
    void FollowRootMotion(const engine::ClipState& state);

    engine::Vector3 m_calcAniDistnace;
    engine::Ref<RootMotionBase> m_rootmotionBase;
    engine::Ref<engine::ClipPlayer> m_animationBase;
    engine::Ref<engine::GameObject> m_pelvis;
    std::string m_animationName;
    std::string m_mixedAnimationName;
    Bones m_dicBoneTransform;
    std::map<std::string, int, std::less<>> m_dicBoneIndex;
    std::map<int, std::string> m_dicBoneName;
    std::map<std::string, std::string> m_dicLastMixedTransform; // the bone of each clip
    std::array<float, 2> m_fps = {30.0f, 30.0f};                // of each layer
    float m_prevFrame = 0.0f;                                   // of root motion
    bool m_isLoadEachAnimation = false;
    engine::RoutineHandle m_unscaleCoroutine;
};

} // namespace game
