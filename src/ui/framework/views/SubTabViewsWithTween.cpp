/*
 * Switches contents in a routine: the old one plays its way out and is hidden after a delay, then
 * the new one is shown and `onSelected` is told. The chosen index already changes at the click,
 * not at the end.
 */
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
    // The old index must be read before `OnSelected` replaces it.
    m_switching = StartRoutine(SwitchPanel(SelectedIndex(), index));
    OnSelected(index);
}

engine::Routine SubTabViewsWithTween::SwitchPanel(int hideIndex, int showIndex) {
    // Without an old content there is no delay either.
    if (const Ref<GameObject> old = ChildAt(contents, hideIndex)) {
        if (const auto player = old->GetComponent<AbstractTweenPlayer>()) co_await player->PlayReverseByCoroutine();
        co_await engine::WaitSeconds(switchDelay);
        // The old content may have been destroyed during the waits.
        if (const auto view = old ? old->GetComponent<View>() : nullptr) view->Hide(Tween::No);
    }
    if (const Ref<GameObject> shown = ChildAt(contents, showIndex))
        if (const auto view = shown->GetComponent<View>()) view->Show();
    if (const Ref<GameObject> tab = ChildAt(&Owner(), showIndex)) onSelected.Call(tab);
}

} // namespace game
