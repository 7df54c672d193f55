/// Loads a scene when a button on its object or below is clicked.
#pragma once

#include "ui/framework/making/OpenViewController.h"

namespace game {

class OpenScene : public ButtonListener, public IOpenController {
    ENGINE_CLASS(OpenScene, ButtonListener)

public:
    void Open() override;
    void OnClick() override { Open(); }
    /// Once at most.
    void OnTouch();

private:
    std::string sceneName;

    bool m_isProcessing = false;
};

} // namespace game
