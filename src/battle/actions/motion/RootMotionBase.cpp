/*
 * Holds the root motion tracks of one file, taken from RootMotionMng, and works out the way
 * between two frames of a clip on the axes in m_calcAxis. Load or BypassLoad takes a file, and
 * Free gives it back. Switching the axes off can wait: SetCalcAxis sets the flag, MBAniBase enters
 * the fade, and RefreshReserveCalcAxis counts it down.
 */
#include "battle/actions/motion/RootMotionBase.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actions/motion/MBAniBase.h"
#include "engine/base/Log.h"
#include "engine/base/Saturate.h"

namespace game {

CLASS_TABLE(RootMotionBase, FIELD(rootMotionData), FIELD(listRootBones))

void RootMotionBase::OnCreate() {
    ComponentEx::OnCreate();
    if (loadOnAwake) Load(rootMotionData);
}

void RootMotionBase::OnDestroy() {
    ComponentEx::OnDestroy();
    Free();
}

void RootMotionBase::Load(const engine::Ref<engine::TextAsset>& asset) {
    if (!asset || isLoaded()) return;
    try {
        m_dicMotionDatas = RootMotionMng::Instance().LoadRootMotion(asset, fps);
        // Set only after the load has succeeded, because isLoaded goes by this name.
        m_loadedFileName = asset->Name();
    } catch (const engine::Error& error) {
        engine::Log::Error(error.what());
    }
}

void RootMotionBase::Load(const std::string& fullPathName) {
    Load(SundriesFunc::LoadAsset<engine::TextAsset>(SundriesFunc::GetAssetPath(fullPathName, ".bytes")));
}

bool RootMotionBase::BypassLoad(const std::string& assetPath) {
    const std::string_view name = engine::AssetNameOf(assetPath);
    // Asked before Free, so a miss leaves the present file in place.
    if (!RootMotionMng::Instance().ExistRootMotion(name)) return false;
    Free();
    m_dicMotionDatas = RootMotionMng::Instance().LoadRootMotion(assetPath, fps);
    m_loadedFileName = name;
    return true;
}

void RootMotionBase::Free() {
    // Emptying the name makes isLoaded false, so a second call, as from OnDestroy, gives nothing
    // back twice.
    if (isLoaded()) RootMotionMng::Instance().FreeRootMotion(std::exchange(m_loadedFileName, ""), *m_dicMotionDatas);
}

void RootMotionBase::SetCalcAxis(IgnoreAniDistanceAxis axes) {
    if (axes == m_calcAxis) return;
    const engine::Ref<MBAniBase> aniBase = GetComponent<MBAniBase>();
    // Only switching off during play waits; a change to other axes takes effect at once.
    if (axes == IgnoreAniDistanceAxis::none && aniBase && aniBase->IsPlaying())
        needReserveCalcAxisFlag = true;
    else
        m_calcAxis = axes;
}

void RootMotionBase::RefreshReserveCalcAxis(std::string_view aniName, float elapsedFrame) {
    if (!needReserveCalcAxisFlag) return;
    // With 4 frames to go and steps of 1.5, the rest is 2.5, 1, then -0.5, and the third call
    // switches off. Another clip, or no fade at all, switches off at once.
    if (reserveCalcAxisAniName == aniName && reserveCalcAxisDelta > 0.0f) {
        reserveCalcAxisDelta -= elapsedFrame;
        if (reserveCalcAxisDelta > 0.0f) return;
    }
    m_calcAxis = IgnoreAniDistanceAxis::none;
    needReserveCalcAxisFlag = false;
    reserveCalcAxisDelta = 0.0f;
    reserveCalcAxisAniName.clear();
}

engine::Vector3 RootMotionBase::OnCalcAxis(const engine::Vector3& vector) const {
    const auto part = [this](IgnoreAniDistanceAxis axis, float value) {
        // With xz, which is 5, (1, 2, 3) becomes (1, 0, 3), since 5 & 2 is 0.
        return static_cast<int32_t>(m_calcAxis) & static_cast<int32_t>(axis) ? value : 0.0f;
    };
    using enum IgnoreAniDistanceAxis;
    return {part(x, vector.x), part(y, vector.y), part(z, vector.z)};
}

engine::Vector3 RootMotionBase::GetAniDistance(std::string_view aniName, float prevFrame, float curFrame) const {
    if (!m_dicMotionDatas) return {};
    const auto track = m_dicMotionDatas->find(aniName);
    if (track == m_dicMotionDatas->end()) return {};
    const std::optional<engine::Vector3> from = GetInterpolationValue(track->second, prevFrame);
    const std::optional<engine::Vector3> to = GetInterpolationValue(track->second, curFrame);
    // The track holds positions, so the way is their difference. If either end is missing, there
    // is none.
    return from && to ? OnCalcAxis(*to - *from) : engine::Vector3();
}

std::optional<engine::Vector3> RootMotionBase::GetInterpolationValue(const RootMotionMng::Track& track, float frame) {
    // Frame 2.25 blends a quarter of the way from sample 2 to sample 3. The last sample has no
    // next one, so a frame right on it gives none. With 64 bits, index + 1 can't overflow.
    const int64_t index = engine::ToInt32(frame);
    if (index < 0 || index + 1 >= std::ssize(track)) return std::nullopt;
    return engine::Lerp(track[index], track[index + 1], frame - static_cast<float>(index));
}

} // namespace game
