#include "ui/framework/views/SubTabViewsWithTween.h"

#include "ui/framework/motion/AbstractTweenPlayer.h"
#include "ui/framework/views/View.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(SubTabViewsWithTween, FIELD(ignoreAlreadySelected), FIELD(switchDelay), METHOD(OnClickSwitchPanel))

void SubTabViewsWithTween::OnClickSwitchPanel(const Ref<GameObject>& button) {
    const int index = button ? button->SiblingIndex() : None;
    if (m_switching.IsRunning() || (ignoreAlreadySelected && index == SelectedIndex())) return;
    m_switching = StartRoutine(SwitchPanel(SelectedIndex(), index));
    OnSelected(index);
}

engine::Routine SubTabViewsWithTween::SwitchPanel(int hideIndex, int showIndex) {
    const auto contentAt = [this](int index) -> Ref<GameObject> {
        const bool isThere = contents && index >= 0 && static_cast<size_t>(index) < contents->ChildCount();
        return isThere ? contents->Child(static_cast<size_t>(index)) : nullptr;
    };
    if (const Ref<GameObject> old = contentAt(hideIndex)) {
        if (const auto player = old->GetComponent<AbstractTweenPlayer>()) co_await player->PlayReverseByCoroutine();
        co_await engine::WaitSeconds(switchDelay);
        if (const auto view = old ? old->GetComponent<View>() : nullptr) view->Hide(Tween::No);
    }
    if (const Ref<GameObject> shown = contentAt(showIndex))
        if (const auto view = shown->GetComponent<View>()) view->Show();
    if (showIndex >= 0 && static_cast<size_t>(showIndex) < Owner().ChildCount())
        onSelected.Call(Owner().Child(static_cast<size_t>(showIndex)));
}

} // namespace game
