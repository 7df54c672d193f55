/// Closes the view that it stands on when its button is clicked, the way the back key does.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class CloseViewController : public engine::Component {
    ENGINE_CLASS(CloseViewController, engine::Component)

public:
    void OnClick() { Close(); }
    /// False when it stands on no view.
    bool Close();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Ref<ViewController> view; // the one around it unless set
    bool detectButtonEvent = true;
};

} // namespace game
