/*
 * Drives an object's clip player by clip name and measures how far the current clip carries the
 * object. RefreshInfo gathers the bones and the RootMotionBase on the same object; ChangeAnimation
 * picks the current clip and the frame from which root motion counts. OnLateFrame compares that
 * frame with the clip's time, asks RootMotionBase for the way between them and, if told to, moves
 * the object by it. Calls that need a clip's state go through FindState, so an unknown name ends
 * them early.
 */
#include "battle/actions/motion/MBAniBase.h"

#include "battle/actions/ActionElement.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "core/scene/AnimationExtensions.h"
#include "engine/base/TextCase.h"

namespace game {

using engine::AnimationClip;
using engine::ClipState;
using engine::GameObject;
using engine::Ref;
using engine::WrapMode;

CLASS_TABLE(MBAniBase, FIELD(applyRootmotionOffset), FIELD(animationDefaultLoop), FIELD(rootPath))

void MBAniBase::OnCreate() {
    ComponentEx::OnCreate();
    RefreshInfo();
}

void MBAniBase::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // The second scan finds bones and clips that were added since the creation.
    RefreshInfo();
}

void MBAniBase::OnDestroy() {
    ComponentEx::OnDestroy();
    m_unscaleCoroutine.Stop();
}

/// Found at the first use: an action player before it on the object asks for clips in its own creation step.
Ref<engine::ClipPlayer> MBAniBase::animationBase() {
    // A failed search isn't remembered: it runs again at each call until there is a player.
    if (!m_animationBase)
        m_animationBase = Owner().GetComponentInChildren<engine::ClipPlayer>(engine::Search::WithInactive);
    return m_animationBase;
}

// A state that is found also means that m_animationBase is set, which is why callers use the
// member directly afterwards.
std::shared_ptr<ClipState> MBAniBase::FindState(const std::string& aniName) {
    return !aniName.empty() && animationBase() ? m_animationBase->FindState(aniName) : nullptr;
}

// Playing

float MBAniBase::SpeedOfLayer(int layerIndex) const {
    // Layer 0 has its own rate, and all other layers share the second. A rate of half
    // ActionFramesPerSecond gives speed 0.5, and a rate of 0 stands still.
    return m_fps[layerIndex == 0 ? 0 : 1] / ActionFramesPerSecond;
}

void MBAniBase::ChangeAnimation(const std::string& aniName, float frame, float blendFrame, Repeat repeat,
                                RefreshName refreshName) {
    const std::shared_ptr<ClipState> state = FindState(aniName);
    if (!state) return;
    // Must be read before the name changes below. Without a current clip to fade from, the new
    // clip stands in for it.
    const std::string previous = FindState(m_animationName) ? m_animationName : aniName;
    if (refreshName == RefreshName::Yes) m_animationName = aniName;

    const float fps = m_fps[state->Layer() == 0 ? 0 : 1];
    // Frame 15 at a rate of 30 starts at 0.5 seconds. A rate of 0 would divide by zero, so the
    // clip then starts at its beginning.
    const float startTime = fps != 0.0f && state->Length() > 0.0f ? frame / fps : 0.0f;
    state->SetTime(startTime);
    state->SetSpeed(SpeedOfLayer(state->Layer()));
    state->SetWrap(repeat == Repeat::Loop ? WrapMode::Loop : WrapMode::ClampForever);
    // Root motion goes on from this frame; the frame of the former clip would give a false step.
    m_prevFrame = frame;

    // An unscaled fade from an earlier call would go on blending against the new clip.
    m_unscaleCoroutine.Stop();
    if (useUnscaledTime) {
        m_unscaleCoroutine = engine::AsyncStepExecutor::Start(
            CrossFadeUnscaled(m_animationBase, aniName, startTime, previous, blendFrame));
        return;
    }
    // The blend is counted at the action rate and not at m_fps, so SetFPS doesn't change how long
    // it takes.
    const float crossFadeTime = blendFrame / ActionFramesPerSecond;
    m_animationBase->CrossFade(aniName, crossFadeTime);
    // A switching off of the axes that waits is tied to this fade: RefreshReserveCalcAxis counts
    // these frames down while this clip is current.
    if (m_rootmotionBase && m_rootmotionBase->needReserveCalcAxisFlag) {
        m_rootmotionBase->reserveCalcAxisDelta = blendFrame;
        m_rootmotionBase->reserveCalcAxisAniName = aniName;
    }
}

// Prepares the clip without starting it. A ChangeAnimation that follows sets the wrap anew from
// its own `repeat`.
void MBAniBase::ChangeAnimationLayer(const std::string& aniName, int layerIndex, const std::string& mixedBoneName,
                                     Repeat repeat) {
    const std::shared_ptr<ClipState> state = FindState(aniName);
    if (!state) return;
    state->SetLayer(layerIndex);
    state->SetWrap(repeat == Repeat::Loop ? WrapMode::Loop : layerIndex != 0 ? WrapMode::Once : WrapMode::ClampForever);
    m_mixedAnimationName = aniName;

    const Ref<GameObject> bone = mixedBoneName.empty() ? nullptr : GetBoneTransform(mixedBoneName);
    // Mixing is added only when the bone differs from the clip's last one: asking for the same
    // bone twice adds it once. A bone that isn't found leaves the record as it was.
    if (bone && std::exchange(m_dicLastMixedTransform[aniName], mixedBoneName) != mixedBoneName) state->AddMixing(bone);
}

void MBAniBase::StopAnimation(const std::string& aniName) {
    if (!animationBase()) return;
    if (aniName.empty())
        m_animationBase->Stop();
    else
        m_animationBase->Stop(aniName);
}

void MBAniBase::EndBlend() {
    if (animationBase() && m_animationBase->Play(m_animationName)) m_animationBase->Sample();
}

void MBAniBase::SetFPS(float changeFps, int layerIndex) {
    if (layerIndex < 0 || layerIndex > 1 || !std::isfinite(changeFps)) return;
    // Stored before the search, so the rate also holds for a clip that ChangeAnimation starts
    // later.
    m_fps[layerIndex] = changeFps;
    const std::shared_ptr<ClipState> state = FindState(layerIndex == 0 ? m_animationName : m_mixedAnimationName);
    if (!state) return;
    state->SetSpeed(SpeedOfLayer(layerIndex));
    // The clip goes on alone from where it is: a cross-fade would keep its old pace, and move a frozen body.
    if (layerIndex == 0) m_animationBase->Play(m_animationName);
}

// Takes seconds, where ChangeAnimation takes frames. m_prevFrame stays, so a jump forward in the
// current clip counts as root motion in the next late frame.
void MBAniBase::SetAniFrame(const std::string& aniName, float seconds, Sample sample) {
    const std::shared_ptr<ClipState> state = FindState(aniName);
    if (!state) return;
    state->SetTime(seconds);
    if (sample == Sample::Now) m_animationBase->Sample();
}

void MBAniBase::SetCurrentAnimationSpeed(float speed) {
    // Lasts until ChangeAnimation or SetFPS sets the speed from the layer's rate again.
    if (const std::shared_ptr<ClipState> state = FindState(m_animationName)) state->SetSpeed(speed);
}

float MBAniBase::GetAniLength(const std::string& aniName) {
    const std::shared_ptr<ClipState> state = FindState(aniName);
    return state ? state->Length() : 0.0f;
}

float MBAniBase::GetCurrentFrame() {
    const std::shared_ptr<ClipState> state = FindState(m_animationName);
    return state ? state->Time() : 0.0f;
}

bool MBAniBase::IsPlaying() {
    return animationBase() && m_animationBase->IsPlaying(m_animationName);
}

// Loading

bool MBAniBase::CameWithClips() {
    // Once a clip has been loaded by name, the player has clips too; the flag keeps them from
    // being taken for the model's own, which would stop further loads.
    return !m_isLoadEachAnimation && animationBase() && m_animationBase->ClipCount() > 0;
}

std::string MBAniBase::ClipPath(const std::string& aniName) const {
    return SundriesFunc::GetAssetPath(rootPath + aniName, ".anim");
}

void MBAniBase::AddClip(const Ref<AnimationClip>& clip, const std::string& aniName) {
    if (!clip || !m_animationBase) return;
    m_animationBase->AddClip(clip, aniName);
    // Forgets the bone of an earlier clip with this name, so that ChangeAnimationLayer adds the
    // mixing to the new one.
    m_dicLastMixedTransform.erase(aniName);
}

bool MBAniBase::ExistAnimation(const std::string& aniName) {
    // A model with its own clips answers yes to every name, so a yes doesn't promise that
    // FindState finds the clip.
    return CameWithClips() || FindState(aniName);
}

void MBAniBase::LoadAnimation(const std::string& aniName) {
    if (CameWithClips() || !animationBase()) return;
    m_isLoadEachAnimation = true;
    AddClip(SundriesFunc::LoadAsset<AnimationClip>(ClipPath(aniName)), aniName);
}

// The name and the callback are taken by value, because a coroutine may outlive the caller's
// variables.
engine::Routine MBAniBase::LoadAnimationAsync(std::string aniName, std::function<void()> resultCallback) {
    if (!CameWithClips() && animationBase()) {
        // Set before the wait, so that the flag already holds when the clip arrives.
        m_isLoadEachAnimation = true;
        AddClip(co_await LoadAssetAsyncOperation<AnimationClip>::Start(ClipPath(aniName)), aniName);
    }
    if (resultCallback) resultCallback();
}

void MBAniBase::RemoveAnimation(const std::string& aniName) {
    if (animationBase()) m_animationBase->RemoveClip(aniName);
}

void MBAniBase::RemoveAllAnimation() {
    if (!animationBase()) return;
    // Takes the first state again and again, since each removal changes the places of the rest.
    // The shared pointer keeps the name alive during the removal.
    while (const std::shared_ptr<ClipState> state = m_animationBase->StateAt(0))
        m_animationBase->RemoveClip(state->Name());
    m_animationBase->SetDefaultClip(nullptr);
}

// Bones

void MBAniBase::Reset() {
    m_pelvis = nullptr;
    m_dicBoneTransform.clear();
    m_dicBoneIndex.clear();
    m_dicBoneName.clear();
    m_dicLastMixedTransform.clear();
}

void MBAniBase::RefreshInfo() {
    Reset();
    // Must come before AddBones, which looks for the pelvis among the root bones listed there.
    m_rootmotionBase = GetComponent<RootMotionBase>();
    for (size_t index = 0; animationBase() && index < m_animationBase->ClipCount(); ++index) {
        // An action that was begun before the first frame keeps its own way to end.
        const std::shared_ptr<ClipState> state = m_animationBase->StateAt(index);
        if (state->Name() != m_animationName) state->SetWrap(animationDefaultLoop ? WrapMode::Loop : WrapMode::Once);
    }
    int index = 0;
    AddBones(&Owner(), index);
}

// Walks depth first: the root is 0, its first child 1, that child's child 2, and the root's second
// child 3.
void MBAniBase::AddBones(const Ref<GameObject>& bone, int& index) {
    const std::string& fullName = bone->Name();
    const auto isNamed = [&](const std::string& rootBone) { return engine::EqualsIgnoreCase(rootBone, fullName); };
    // Compares the whole name, not the part after the slash. If several bones match, the last one
    // visited stays.
    if (m_rootmotionBase && std::ranges::any_of(m_rootmotionBase->listRootBones, isNamed)) m_pelvis = bone;

    // "Body/Arm" becomes "Arm". Without a slash, rfind gives npos, and npos + 1 wraps to 0, which
    // keeps the whole name.
    const std::string name = fullName.substr(fullName.rfind('/') + 1);
    if (m_dicBoneTransform.emplace(name, bone).second) {
        m_dicBoneIndex.emplace(name, index);
        m_dicBoneName.emplace(index, name);
    }
    // A repeated name uses up an index too, so GetBoneName returns an empty text for that place.
    ++index;
    for (size_t child = 0; child < bone->ChildCount(); ++child)
        AddBones(bone->Child(child), index);
}

Ref<GameObject> MBAniBase::GetBoneTransform(std::string_view boneName) const {
    const auto found = m_dicBoneTransform.find(boneName);
    return found == m_dicBoneTransform.end() ? nullptr : found->second;
}

int MBAniBase::GetBoneIndex(std::string_view boneName) const {
    const auto found = m_dicBoneIndex.find(boneName);
    return found == m_dicBoneIndex.end() ? -1 : found->second;
}

std::string MBAniBase::GetBoneName(int index) const {
    const auto found = m_dicBoneName.find(index);
    return found == m_dicBoneName.end() ? "" : found->second;
}

// Root motion

void MBAniBase::OnLateFrame() {
    // Cleared first, so that a frame without root motion doesn't report the way of the one before.
    m_calcAniDistnace = {};
    const std::shared_ptr<ClipState> state = m_rootmotionBase ? FindState(m_animationName) : nullptr;
    if (!state) return;
    // Sets the driven axes of the pelvis to 0: with x and z driven, (1, 2, 3) - (1, 0, 3) leaves
    // (0, 2, 0). This comes before FollowRootMotion, which may switch the axes off.
    if (m_pelvis)
        m_pelvis->SetLocalPosition(m_pelvis->LocalPosition() - m_rootmotionBase->OnCalcAxis(m_pelvis->LocalPosition()));
    FollowRootMotion(*state);
    if (applyRootmotionOffset && m_calcAniDistnace != engine::Vector3())
        Owner().SetPosition(Owner().Position() + Owner().Rotation() * m_calcAniDistnace);
}

void MBAniBase::FollowRootMotion(const ClipState& state) {
    // Root motion has its own frame rate, separate from m_fps.
    const auto fps = static_cast<float>(m_rootmotionBase->fps);
    const float frame = state.Time() * fps;
    if (frame == m_prevFrame) return;
    const float before = std::exchange(m_prevFrame, frame);

    // Just short of the last sample, which has none after it to blend with.
    const float limit = std::max(std::trunc(state.Length() * fps) - 0.0001f, 0.0f);
    // A clip of 1 second at 30 frames has the limit 29.9999, so a step from 28 to 33 counts only
    // from 28 to 29.9999. The step after it has both ends at the limit and gives no way, and
    // neither does a step back.
    const float from = engine::Clamp(before, 0.0f, limit);
    const float to = engine::Clamp(frame, 0.0f, limit);
    if (from < to) m_calcAniDistnace = m_rootmotionBase->GetAniDistance(m_animationName, from, to);
    // Comes after the distance, so the frame that ends the wait still uses the old axes. The
    // elapsed frames aren't clamped, and the wait runs on past the end of the track.
    m_rootmotionBase->RefreshReserveCalcAxis(m_animationName, frame - before);
}

} // namespace game
