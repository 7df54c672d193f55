/// The row of buttons of a message box, for views that are none.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/Action.h"
#include "engine/objects/BoundEvent.h"

namespace game {

class LocalizeText;

class MessageBoxButtons : public ComponentEx {
    ENGINE_CLASS(MessageBoxButtons, ComponentEx)

public:
    // Only a button that was set shows. Without a text the template's stays.

    void SetPositiveButton(const std::string& text, Action callback);
    void SetNegativeButton(const std::string& text, Action callback);
    void SetExtraButton(const std::string& text, Action callback);
    bool ShownAnyButtons() const { return m_positive.isShown || m_negative.isShown || m_extra.isShown; }

    // For the template's buttons: the button's action, then what closes the view.

    void OnClickPositiveButton() { Click(m_positive); }
    void OnClickNegativeButton() { Click(m_negative); }
    void OnClickExtraButton() { Click(m_extra); }

protected:
    void OnCreate() override;

private:
    struct Answer {
        bool isShown = false;
        Action callback;
    };
    void Click(const Answer& answer);

    engine::Ref<engine::GameObject> extraButton;
    engine::Ref<engine::GameObject> negativeButton;
    engine::Ref<engine::GameObject> positiveButton;
    engine::Ref<LocalizeText> extraButtonText;
    engine::Ref<LocalizeText> negativeButtonText;
    engine::Ref<LocalizeText> positiveButtonText;
    engine::BoundEvent<> onClose;

    Answer m_positive;
    Answer m_negative;
    Answer m_extra;
};

} // namespace game
