/// Shows the screen from which a popup was opened, behind the popup. Black once the screen's size has changed.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/objects/GameObject.h"

namespace game {

class CheckChangeScreenSize;

class TransparentBackground : public engine::Component {
    ENGINE_CLASS(TransparentBackground, engine::Component)

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void TakePicture();
    void OnChangeScreenSize();

    engine::Ref<CheckChangeScreenSize> m_checkChangeScreenSize;
    engine::Ref<engine::RenderTexture> m_renderTexture;
};

} // namespace game
