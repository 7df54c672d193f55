/// Asks whether to skip a dialog or a cutscene, and tells in a few words what would be missed.
#pragma once

#include "ui/framework/notices/MessageBox.h"

namespace game {

class DialogSkipPopup : public MessageBox {
    ENGINE_CLASS(DialogSkipPopup, MessageBox)

public:
    /// Whether the box closes when the view that it belongs to is gone.
    enum class CheckViewIsAlive { No, Yes };

    /// The result is the routine that makes the box.
    static engine::RoutineHandle
    ShowWithDescription(const std::string& title, const std::string& message, const std::string& descriptionText,
                        const std::string& okButtonString, Action onClickOK, const std::string& noButtonString,
                        Action onClickNO, CheckViewIsAlive checkViewIsAlive, const engine::Ref<View>& mainView,
                        std::function<void(const engine::Ref<DialogSkipPopup>&)> createView = {});

protected:
    void OnFrame() override;

private:
    engine::Ref<LocalizeText> descriptionText;
    bool enableCheckView = false;
    engine::Ref<View> targetView;
};

} // namespace game
