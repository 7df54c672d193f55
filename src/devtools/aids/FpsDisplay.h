/// A status line of screen size, frame rate and memory, on the label of its object. The players' build removes it.
#pragma once

#include "devtools/aids/FrameRateMeter.h"
#include "engine/objects/Component.h"

namespace game {

class FpsDisplay : public engine::Component {
    ENGINE_CLASS(FpsDisplay, engine::Component)

public:
    const std::string& resultText() const { return m_resultText; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override { m_meter.Start(updateInterval); }
    void OnFrame() override;

private:
    float updateInterval = 1.0f;

    FrameRateMeter m_meter;
    std::string m_resultText;
};

} // namespace game
