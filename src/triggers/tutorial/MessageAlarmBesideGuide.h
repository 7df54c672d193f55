/// Keeps the line that a guide character speaks beside what a guide frames meanwhile, and ends it with the guide. A
/// line that comes just as a guide goes answers to the press, and stays.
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
    /// Absent also while it closes.
    static engine::Ref<FocusUIBase> OpenGuide();
    void ReturnHome();
    void Place();

    engine::Ref<engine::CanvasRect> line; // a part of the view that this component is on
    engine::Vector2 m_home;
    engine::Ref<FocusUIBase> m_former; // was open when the line came
    double m_beginning = 0.0;
    engine::Ref<FocusUIBase> m_guide;
    bool m_isBeside = false;
    bool m_endsWithGuide = false;
};

} // namespace game
