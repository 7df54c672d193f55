/// Pictures around the interface for certain sizes of the screen. Those of the template go when it is made; whoever
/// brings one later shows it where it fits.
#pragma once

#include "engine/objects/GameObject.h"

#include <vector>

namespace game {

class SetFrameForTargetResolution : public engine::Component {
    ENGINE_CLASS(SetFrameForTargetResolution, engine::Component)

public:
    struct Data {
        ENGINE_RECORD(Data)

        /// Shows the frame if the screen has one of the sizes; tells whether it has.
        bool Set() const;

        std::string m_Name;
        std::vector<engine::Vector2> m_TargetScreenSizes; ///< In pixels.
        engine::Vector2 m_OffsetMin;
        engine::Vector2 m_OffsetMax;
        engine::Ref<engine::GameObject> m_Frame;
    };

    std::vector<Data>& data() { return m_Data; }

protected:
    void OnCreate() override;

private:
    std::vector<Data> m_Data;
};

} // namespace game
