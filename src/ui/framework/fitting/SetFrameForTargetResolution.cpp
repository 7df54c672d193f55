/*
 * Destroys the frames that come with the template and later shows or hides a newly assigned one by
 * comparing the screen's size with a list.
 */
#include "ui/framework/fitting/SetFrameForTargetResolution.h"

#include "core/scene/SceneObjects.h"
#include "engine/draw/device/Screen.h"

#include <cmath>

namespace game {

CLASS_TABLE(SetFrameForTargetResolution, FIELD(m_Data))
CLASS_TABLE(SetFrameForTargetResolution::Data, FIELD(m_Name), FIELD(m_TargetScreenSizes), FIELD(m_OffsetMin),
            FIELD(m_OffsetMax), FIELD(m_Frame))

void SetFrameForTargetResolution::OnCreate() {
    // Only the frame goes; each entry keeps its name, sizes and offsets for whoever assigns a new
    // one.
    for (Data& data : m_Data)
        if (const auto frame = std::exchange(data.m_Frame, nullptr)) engine::DestroyNow(frame);
}

bool SetFrameForTargetResolution::Data::Set() const {
    const engine::Vector2 screen = engine::Screen::Size();
    const bool isMeant = std::ranges::any_of(m_TargetScreenSizes, [&](const engine::Vector2& size) {
        // Only the listed size is rounded, so 1079.6 matches a screen of 1080. Width and height
        // must both agree.
        return std::round(size.x) == screen.x && std::round(size.y) == screen.y;
    });
    SundriesFunc::SetActive(m_Frame, isMeant);
    return isMeant;
}

} // namespace game
