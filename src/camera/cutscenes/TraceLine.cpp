/*
 * Reads waypoints from a binary asset and finds the point at a given share of the whole way. Both
 * forms of Load end in LoadAsset, which replaces the waypoints, and the pieces' lengths are then
 * summed into m_length. GetPointAt measures the pieces against that sum to pick one, and GetPoint
 * picks its curve, so new waypoints need a new sum.
 */
#include "camera/cutscenes/TraceLine.h"

#include "assets/loader/AssetLoads.h"
#include "engine/base/ByteReader.h"

namespace game {

using engine::Vector3;

CLASS_TABLE(TraceLine, FIELD(traceAsset), FIELD(keyName))

void TraceLine::OnCreate() {
    ComponentEx::OnCreate();
    Load(traceAsset);
}

void TraceLine::OnDestroy() {
    ComponentEx::OnDestroy();
    Free();
}

bool TraceLine::Load(const std::string& fullPathName) {
    return Load(SundriesFunc::LoadAsset<engine::TextAsset>(SundriesFunc::GetAssetPath(fullPathName, ".bytes")));
}

bool TraceLine::Load(const engine::Ref<engine::TextAsset>& textAsset) {
    // A null asset keeps the line that was there; a failed read of a real one empties it and makes
    // the length 0.
    if (!textAsset) return false;
    traceAsset = textAsset;
    const bool isLoaded = LoadAsset(textAsset->Bytes());
    m_length = 0.0f;
    for (size_t piece = 0; piece < PieceCount(); ++piece)
        m_length += LengthOfPiece(piece);
    return isLoaded;
}

bool TraceLine::LoadAsset(std::string_view bytes) {
    Free();
    engine::ByteReader reader(bytes);
    // Braces evaluate from left to right, which keeps x, y and z in file order; call parentheses
    // would not promise that.
    const auto readVector = [&reader] { return Vector3{reader.ReadFloat(), reader.ReadFloat(), reader.ReadFloat()}; };
    try {
        if (reader.ReadTextView() != "TracelineAsset") return false;
        closed = reader.ReadBool();
        for (std::int32_t left = reader.ReadInt32(); left > 0; --left)
            listWaypoint.push_back({.pos = readVector(), .handle = readVector()});
        return true;
    } catch (const engine::ByteReadError&) {
        Free();
        return false;
    }
}

size_t TraceLine::PieceCount() const {
    // Five waypoints make five pieces when closed and four when open. The empty case is caught
    // first because 0 - 1 would wrap to a huge size_t.
    return listWaypoint.empty() || closed ? listWaypoint.size() : listWaypoint.size() - 1;
}

float TraceLine::LengthOfPiece(size_t piece) const {
    return ApproximateLength(listWaypoint[piece], EndOfPiece(piece), resolution);
}

Vector3 TraceLine::GetPointAt(float t) const {
    if (listWaypoint.empty()) return {};
    if (t <= 0.0f) return listWaypoint.front().pos;
    if (t >= 1.0f) return listWaypoint.back().pos;
    // Prevents a division by zero, and stops an open line of one waypoint, for which PieceCount()
    // - 1 below would wrap.
    if (!(m_length > 0.0f)) return {};

    float start = 0.0f;
    for (size_t piece = 0; piece < PieceCount(); ++piece) {
        const float share = LengthOfPiece(piece) / m_length;
        // Lengths 3 and 1 give shares 0.75 and 0.25, so t = 0.875 passes the first piece and lies
        // at 0.125 / 0.25 = 0.5 of the second. A piece without length is passed over before its
        // zero share could divide.
        if (t < start + share) return GetPoint(listWaypoint[piece], EndOfPiece(piece), (t - start) / share);
        start += share;
    }
    return EndOfPiece(PieceCount() - 1).pos; // the rounded shares may fall short of 1
}

Vector3 TraceLine::GetPoint(const Waypoint& p1, const Waypoint& p2, float t) {
    const bool leavesBent = p1.handle != Vector3();
    const bool arrivesBent = p2.handle != Vector3();
    if (leavesBent && arrivesBent) return GetCubicCurvePoint(p1.pos, p1.pos - p1.handle, p2.pos + p2.handle, p2.pos, t);
    if (leavesBent) return GetQuadraticCurvePoint(p1.pos, p1.pos - p1.handle, p2.pos, t);
    if (arrivesBent) return GetQuadraticCurvePoint(p1.pos, p2.pos + p2.handle, p2.pos, t);
    return GetLinearPoint(p1.pos, p2.pos, t);
}

float TraceLine::ApproximateLength(const Waypoint& p1, const Waypoint& p2, int resolution) {
    float sum = 0.0f;
    Vector3 last = p1.pos;
    for (int chord = 1; chord <= resolution; ++chord) {
        const Vector3 point = GetPoint(p1, p2, static_cast<float>(chord) / static_cast<float>(resolution));
        sum += Distance(std::exchange(last, point), point);
    }
    return sum;
}

Vector3 TraceLine::GetLinearPoint(Point p1, Point p2, float t) {
    return p1 + (p2 - p1) * t;
}

Vector3 TraceLine::GetQuadraticCurvePoint(Point p1, Point p2, Point p3, float t) {
    t = engine::Clamp01(t);
    const float u = 1.0f - t;
    return p1 * (u * u) + p2 * (2.0f * u * t) + p3 * (t * t);
}

Vector3 TraceLine::GetCubicCurvePoint(Point p1, Point p2, Point p3, Point p4, float t) {
    t = engine::Clamp01(t);
    const float u = 1.0f - t;
    return p1 * (u * u * u) + p2 * (3.0f * u * u * t) + p3 * (3.0f * u * t * t) + p4 * (t * t * t);
}

} // namespace game
