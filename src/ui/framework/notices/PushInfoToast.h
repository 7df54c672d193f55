/// Shows the player which push messages have just been allowed or refused, with the date. Its clip closes it.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class ClipPlayer;
}

namespace game {

class LocalizeText;

class PushInfoToast : public ViewControllerInAlert {
    ENGINE_CLASS(PushInfoToast, ViewControllerInAlert)

public:
    enum class PrefabType {
        Build = 0, ///< Works before anything is downloaded.
        Bundle = 1,
    };

    /// A toast that is showing takes the new text and begins again.
    static void Show(bool allow, PrefabType kind);
    using ViewController::Show;

    /// For the clip's last event.
    void OnAnimationEnd() { Close(); }

private:
    static engine::Routine CreateAndOpen(bool allow, PrefabType kind);
    void Fill(bool allow, PrefabType kind);

    engine::Ref<LocalizeText> textLabel;
    engine::Ref<engine::ClipPlayer> anim;
};

} // namespace game
