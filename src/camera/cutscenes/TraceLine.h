/// A path of straight and curved pieces along which a cutscene moves an actor, in the space of its own object.
#pragma once

#include "core/ComponentEx.h"
#include "engine/content/TextAsset.h"

namespace game {

class TraceLine : public ComponentEx {
    ENGINE_CLASS(TraceLine, ComponentEx)

public:
    struct Waypoint {
        engine::Vector3 pos;
        /// Counts from `pos`; zero without one. The line arrives from `pos + handle` and leaves towards `pos - handle`.
        engine::Vector3 handle;
    };

    /// A file of another kind, or one that is cut short, leaves the line empty.
    bool Load(const engine::Ref<engine::TextAsset>& textAsset);
    /// "Cutscene/Opening/Path"
    bool Load(const std::string& fullPathName);
    void Free() { listWaypoint.clear(); }

    /// The pieces share the way from 0 to 1 by their lengths; within a piece it follows the curve's parameter.
    engine::Vector3 GetPointAt(float t) const;
    float length() const { return m_length; }

    static engine::Vector3 GetPoint(const Waypoint& p1, const Waypoint& p2, float t);
    /// Measured by that many chords.
    static float ApproximateLength(const Waypoint& p1, const Waypoint& p2, int resolution);

    using Point = const engine::Vector3&;
    static engine::Vector3 GetLinearPoint(Point p1, Point p2, float t);
    static engine::Vector3 GetQuadraticCurvePoint(Point p1, Point p2, Point p3, float t);
    static engine::Vector3 GetCubicCurvePoint(Point p1, Point p2, Point p3, Point p4, float t);

    engine::AssetRef<engine::TextAsset> traceAsset;
    std::string keyName; ///< What signals call it.

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    static constexpr int resolution = 10;

    bool LoadAsset(std::string_view bytes);
    size_t PieceCount() const;
    const Waypoint& EndOfPiece(size_t piece) const { return listWaypoint[(piece + 1) % listWaypoint.size()]; }
    float LengthOfPiece(size_t piece) const;

    bool closed = false;
    std::vector<Waypoint> listWaypoint;
    float m_length = 0.0f;
};

} // namespace game
