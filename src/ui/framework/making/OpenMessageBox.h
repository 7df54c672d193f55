/// Opens a message box whose buttons raise events of the template.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/making/OpenViewController.h"

namespace game {

class MessageBox;

class OpenMessageBox : public OpenViewController {
    ENGINE_CLASS(OpenMessageBox, OpenViewController)

protected:
    void OnOpenViewController(ViewController& view) override;
    bool IsInFront() const override { return false; } // another box asks something else

private:
    using OpenMessageBoxEvent = engine::BoundEvent<engine::Ref<MessageBox>>;

    OpenMessageBoxEvent onClickNegativeButton;
    OpenMessageBoxEvent onClickPositiveButton;
    OpenMessageBoxEvent onClickExtraButton;
};

} // namespace game
