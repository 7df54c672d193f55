/// Stands on a view that covers the 3D lobby: the lobby isn't drawn while the view is open.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class SetInvisibleLobby : public engine::Component {
    ENGINE_CLASS(SetInvisibleLobby, engine::Component)

public:
    /// The view hides the lobby once it has come in, not from its first moment on.
    bool invisibleCompleteShown = false;
    /// The view hides the lobby once this picture is there and opaque.
    engine::Ref<engine::Image> invisibleOffsetImage;

    /// Watches the picture and tells the view's stack.
    void StartInvisibleImageCoroutine();

private:
    static engine::Routine WaitForImage(engine::Ref<SetInvisibleLobby> self);
};

} // namespace game
