/*
 * Shows one of two looks on a button's images, texts and canvas groups, chosen by m_Interactable.
 * SetInteractable stores the state and Set applies it: colours go to images and texts, alpha to
 * groups, and then the event reports the state. The elements are searched for on the first Set and
 * kept, so later calls only recolour what was found then.
 */
#include "ui/components/buttons/InteractableOrNotButton.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "tables/localize/LocalizeText.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InteractableOrNotButton, FIELD(m_Interactable), FIELD(m_InteractableColor), FIELD(m_InteractableAlpha),
            FIELD(m_NotInteractableColor), FIELD(m_NotInteractableAlpha), FIELD(m_ApplyImageColor),
            FIELD(m_ApplyTextColor), FIELD(m_ApplyCanvasGroupAlpha), FIELD(m_OnInteractableChanged),
            FIELD(m_OnClickInteractable), FIELD(m_OnClickNotInteractable), METHOD(SetInteractable), METHOD(Set),
            PROPERTY(interactable, SetInteractable))

void InteractableOrNotButton::SetInteractable(bool interactable) {
    m_Interactable = interactable;
    Set();
}

void InteractableOrNotButton::Set() {
    // The search runs once; the null checks below pass over elements that have gone since.
    if (!m_elements) m_elements = FindElements();
    for (const Ref<engine::Image>& image : m_elements->images)
        if (m_ApplyImageColor && image) image->SetColor(interactableOrNotColor());
    for (const Ref<LocalizeText>& text : m_elements->localizeTexts)
        if (m_ApplyTextColor && text) text->SetColor(interactableOrNotColor());
    for (const Ref<engine::CanvasGroup>& group : m_elements->canvasGroups)
        if (m_ApplyCanvasGroupAlpha && group) group->SetAlpha(interactableOrNotAlpha());
    // Comes last, so listeners find the new look already applied.
    m_OnInteractableChanged.Call(m_Interactable);
}

InteractableOrNotButton::Elements InteractableOrNotButton::FindElements() const {
    constexpr engine::Search All = engine::Search::WithInactive;
    Elements found{Owner().GetComponentsInChildren<engine::Image>(All),
                   Owner().GetComponentsInChildren<LocalizeText>(All),
                   Owner().GetComponentsInChildren<engine::CanvasGroup>(All)};
    std::erase_if(found.images, [this](const Ref<engine::Image>& image) {
        // Kept are the button's own image and those on its direct children that take no touches. A
        // child image that takes touches is dropped, and so is an icon two levels down.
        const bool isOrnament = image->Owner().Parent().Get() == &Owner() && !image->TakesTouches();
        return &image->Owner() != &Owner() && !isOrnament;
    });
    // A text with a group of its own fades instead.
    std::erase_if(found.localizeTexts, [](const Ref<LocalizeText>& text) {
        return static_cast<bool>(text->GetComponent<engine::CanvasGroup>());
    });
    return found;
}

} // namespace game
