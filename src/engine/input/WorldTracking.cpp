/*
 * Holds the one tracking session the program shares, and the clip planes from which a session
 * builds its projection.
 */
#include "engine/input/WorldTracking.h"

namespace engine {

ENUM_TABLE(TrackingAlignment, MEMBER(Gravity), MEMBER(GravityAndHeading), MEMBER(Camera))
ENUM_TABLE(PlaneDetection, MEMBER(None), MEMBER(Horizontal), MEMBER(Vertical), MEMBER(Both))

namespace {

std::shared_ptr<WorldTracking> g_trackingSession;

} // namespace

std::shared_ptr<WorldTracking> WorldTracking::Session() {
    return g_trackingSession;
}

// Replaces the session without pausing the old one, which lives on while a caller still holds it.
void WorldTracking::SetSession(std::shared_ptr<WorldTracking> session) {
    g_trackingSession = std::move(session);
}

void WorldTracking::SetClipPlanes(float nearPlane, float farPlane) {
    m_nearPlane = nearPlane;
    m_farPlane = farPlane;
}

} // namespace engine
