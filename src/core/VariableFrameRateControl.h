/// Lets the frame rate sink while the player does nothing, to save the battery. Stands in the scenes that want it.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/VarianceDeltaImp.h"
#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game {

/// How low the frame rate may sink, as a share of the one that the player chose.
enum class MinimumFrameRate : std::int32_t {
    Original = 0,
    Low = 1, ///< a third
    Mid = 2, ///< two thirds
};
ENGINE_ENUM(MinimumFrameRate)

class VariableFrameRateControl : public ComponentEx {
    ENGINE_CLASS(VariableFrameRateControl, ComponentEx)

protected:
    void OnFrame() override;
    void OnFocus(bool gained) override;

private:
    enum class Change { IfOther, Always };

    void CheckChangeFrameRate();
    void UpdateInput();
    void UpdateFrameRate();
    void ChangeVariableFrameView(MinimumFrameRate level, Change change = Change::IfOther);

    MinimumFrameRate minimumFrameRate = MinimumFrameRate::Low;
    std::int32_t maintenanceDelta = 10; // seconds without a touch

    double m_lastActiveTime = 0.0;
    MinimumFrameRate m_level = MinimumFrameRate::Original;
    VarianceDeltaImp m_frameRate{0.0f, 0.0f, VariationType::Decrease, true};
    int m_lastChosenRate = 0;
};

} // namespace game
