/*
 * Opens one step by its index and closes the others in the same pass. Going on and going back are
 * the same call with a neighbouring index, counted from the step that was opened last. That index
 * moves only when the wanted one exists.
 */
#include "ui/framework/views/SerialContentsViews.h"

#include "ui/framework/views/View.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(SerialContentsViews, FIELD(contents), FIELD(selectFirst), FIELD(childs), FIELD(onOpened),
            METHOD(OpenContent), METHOD(OpenBeforeStep), METHOD(OpenNextStep))

void SerialContentsViews::OnFirstFrame() {
    if (selectFirst) OpenContent(0);
}

std::vector<Ref<GameObject>> SerialContentsViews::Steps() const {
    return contents ? contents->Children() : childs;
}

bool SerialContentsViews::OpenContent(int index) {
    const std::vector<Ref<GameObject>> steps = Steps();
    if (index < 0 || static_cast<size_t>(index) >= steps.size()) return false;
    for (size_t i = 0; i < steps.size(); ++i) {
        const Ref<GameObject>& step = steps[i];
        if (!step) continue;
        const bool isOpened = static_cast<int>(i) == index;
        const auto view = step->GetComponent<View>();
        if (view && isOpened) {
            view->Show();
        } else if (view) {
            view->Hide(Tween::No);
        } else {
            // Only steps without a view are told here, and before they are switched on.
            if (isOpened) onOpened.Call(step);
            // Asked again, since a listener of `onOpened` may have destroyed the step.
            if (step) step->SetActive(isOpened);
        }
    }
    if (!m_initOpenIndex) m_initOpenIndex = index;
    m_curOpenIndex = index;
    return true;
}

void SerialContentsViews::OpenBeforeStep() {
    if (m_curOpenIndex > 0) OpenContent(m_curOpenIndex - 1);
}

void SerialContentsViews::OpenNextStep() {
    // On the last of three steps, 2 + 1 = 3 is refused and the step stays.
    OpenContent(m_curOpenIndex + 1);
}

} // namespace game
