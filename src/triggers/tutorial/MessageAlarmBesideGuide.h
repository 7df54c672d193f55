/// Keeps the line that a guide character speaks beside what a guide frames meanwhile, and ends it with the guide.
#pragma once

#include "triggers/tutorial/FocusUIBase.h"

namespace game {

class MessageAlarmBesideGuide : public engine::Component {
    ENGINE_CLASS(MessageAlarmBesideGuide, engine::Component)

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

private:
    void Place();

    engine::Ref<engine::CanvasRect> line; // a part of the view that this component is on
    engine::Vector2 m_home;
    engine::Ref<FocusUIBase> m_guide;
    bool m_isBeside = false;
};

} // namespace game
