#include "ui/framework/making/OpenMessageBox.h"

#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(OpenMessageBox, FIELD(onClickNegativeButton), FIELD(onClickPositiveButton), FIELD(onClickExtraButton))

void OpenMessageBox::OnOpenViewController(ViewController& view) {
    const engine::Ref<MessageBox> box = view.GetComponent<MessageBox>();
    if (!box) return;
    const auto raise = [&](const OpenMessageBoxEvent& event) -> Action {
        return {this, [&event, box] { event.Call(box); }};
    };
    box->SetNegativeButton({}, raise(onClickNegativeButton));
    box->SetPositiveButton({}, raise(onClickPositiveButton));
    box->SetExtraButton(raise(onClickExtraButton));
}

} // namespace game
