/// Opens a deep link when a button on its object or below is clicked.
#pragma once

#include "ui/framework/Tween.h"
#include "ui/framework/making/ButtonListener.h"

namespace game {

class OpenViewByDeepLink : public ButtonListener {
    ENGINE_CLASS(OpenViewByDeepLink, ButtonListener)

public:
    void OnClick() override;

private:
    std::string deeplink;
    bool isAsync = true;
    bool useTween = false;
};

} // namespace game
