/// An object's root motion: how far its clips carry it, and on which axes. MBAniBase asks once a frame.
#pragma once

#include "battle/actions/motion/RootMotionMng.h"
#include "core/ComponentEx.h"

namespace game {

class RootMotionBase : public ComponentEx {
    ENGINE_CLASS(RootMotionBase, ComponentEx)

public:
    /// Flags. On such an axis the object moves, and the root bone is held at 0 so that the way isn't shown twice.
    enum class IgnoreAniDistanceAxis : int32_t { none = 0, x = 1, y = 2, z = 4, xz = x | z, all = 7 };

    /// Whether the file of the template is loaded at the creation.
    static inline bool loadOnAwake = true;

    /// A file that is held already stays. A damaged one is logged, and none is held.
    void Load(const engine::Ref<engine::TextAsset>& asset);
    /// "Actor/Embercub/Embercub_RootMotion"
    void Load(const std::string& fullPathName);
    /// Takes the file only if the cache has it.
    bool BypassLoad(const std::string& assetPath);
    bool isLoaded() const { return !m_loadedFileName.empty(); }
    void Free();

    IgnoreAniDistanceAxis calcAxis() const { return m_calcAxis; }
    /// While a clip plays, switching off waits for the next refresh, or for the end of a cross-fade that begins before.
    void SetCalcAxis(IgnoreAniDistanceAxis axes);
    void RefreshReserveCalcAxis(std::string_view aniName, float elapsedFrame);
    /// With the axes that root motion doesn't drive at 0.
    engine::Vector3 OnCalcAxis(const engine::Vector3& vector) const;

    /// The root's way between two frames of a clip; zero where the track doesn't reach.
    engine::Vector3 GetAniDistance(std::string_view aniName, float prevFrame, float curFrame) const;
    /// None where the track doesn't reach.
    static std::optional<engine::Vector3> GetInterpolationValue(const RootMotionMng::Track& track, float frame);

    engine::AssetRef<engine::TextAsset> rootMotionData;
    std::vector<std::string> listRootBones = {"c_c1"}; ///< in any case
    int fps = 0;

    // The switching off that waits.
    bool needReserveCalcAxisFlag = false;
    float reserveCalcAxisDelta = 0.0f;  ///< frames still to go
    std::string reserveCalcAxisAniName; ///< the clip whose frames count

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    std::string m_loadedFileName;
    std::shared_ptr<const RootMotionMng::Tracks> m_dicMotionDatas;
    IgnoreAniDistanceAxis m_calcAxis = IgnoreAniDistanceAxis::none;
};

} // namespace game
