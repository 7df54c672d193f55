/*
 * Works out which state a control is in and shows it by tint, sprite or clip. Touches, setters and
 * each late frame lead to RefreshState, which asks State afresh and calls ShowState only when the
 * answer differs from m_shownState. Whoever changes the look itself must reset m_shownState first,
 * or the unchanged state would keep the new look from showing.
 */
#include "engine/canvas/widgets/Control.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Taps.h"

namespace engine {

ENUM_TABLE(ControlState, MEMBER(Normal), MEMBER(Highlighted), MEMBER(Pressed), MEMBER(Selected), MEMBER(Disabled))
ENUM_TABLE(ControlLook, MEMBER(None), MEMBER(Tint), MEMBER(Sprites), MEMBER(Clips))
CLASS_TABLE(ControlColors, FIELD(normal), FIELD(highlighted), FIELD(pressed), FIELD(selected), FIELD(disabled),
            FIELD(multiplier), FIELD(fadeSeconds))
CLASS_TABLE(ControlSprites, FIELD(highlighted), FIELD(pressed), FIELD(selected), FIELD(disabled))
CLASS_TABLE(ControlClips, FIELD(normal), FIELD(highlighted), FIELD(pressed), FIELD(selected), FIELD(disabled))
CLASS_TABLE(Control, FIELD(m_interactable), FIELD(m_look), FIELD(m_targetGraphic), FIELD(m_colors), FIELD(m_sprites),
            FIELD(m_clips), METHOD(SetInteractable))

Color ControlColors::Of(ControlState state) const {
    switch (state) {
    case ControlState::Normal:
        return normal * multiplier;
    case ControlState::Highlighted:
        return highlighted * multiplier;
    case ControlState::Pressed:
        return pressed * multiplier;
    case ControlState::Selected:
        return selected * multiplier;
    case ControlState::Disabled:
        return disabled * multiplier;
    }
    // Reached only by a value that is none of the enumerators.
    return normal;
}

void Control::SetInteractable(bool interactable) {
    m_interactable = interactable;
    RefreshState();
}

bool Control::IsInteractable() const {
    // A surrounding group can switch the control off, but cannot switch it on against its own
    // flag.
    return m_interactable && CanvasGroup::Around(Owner()).isInteractable;
}

void Control::SetLook(ControlLook look) {
    m_look = look;
    m_shownState.reset();
    RefreshState(Change::Instant);
}

void Control::SetColors(const ControlColors& colors) {
    m_colors = colors;
    m_shownState.reset();
    RefreshState(Change::Instant);
}

Ref<Graphic> Control::TargetGraphic() const {
    // The object's own graphic stands in only where none was ever set.
    return m_targetGraphic.WasSet() ? m_targetGraphic : GetComponent<Graphic>();
}

void Control::SetTargetGraphic(const Ref<Graphic>& graphic) {
    m_targetGraphic = graphic;
    m_shownState.reset();
    RefreshState(Change::Instant);
}

ControlState Control::State() const {
    // The order decides: a disabled control shows nothing of touches, and a pressed one hides that
    // it is selected. A press that has slid off the control shows as Highlighted until it ends or
    // comes back.
    if (!IsInteractable()) return ControlState::Disabled;
    if (m_isPressed) return m_isInside ? ControlState::Pressed : ControlState::Highlighted;
    return IsSelected() ? ControlState::Selected : ControlState::Normal;
}

void Control::RefreshState(Change change) {
    // While off, m_shownState is left as it is; OnEnable resets it and shows the state at once,
    // without a fade.
    if (!IsActiveAndEnabled()) return;
    const ControlState state = State();
    if (m_shownState == state) return;
    m_shownState = state;
    ShowState(state, change);
}

void Control::ShowState(ControlState state, Change change) {
    const Ref<Graphic> graphic = TargetGraphic();
    if (m_look == ControlLook::Tint && graphic)
        graphic->CrossFadeColor(m_colors.Of(state), change == Change::Instant ? 0.0f : m_colors.fadeSeconds);
    else if (m_look == ControlLook::Sprites)
        ShowSprite(state);
    else if (m_look == ControlLook::Clips)
        ShowClip(state);
}

void Control::ShowSprite(ControlState state) {
    const Ref<Graphic> graphic = TargetGraphic();
    Image* image = graphic ? graphic->As<Image>() : nullptr;
    if (!image) return;
    // Whoever gave the image another sprite meanwhile meant its own one.
    if (!m_stateSprite || image->GetSprite() != m_stateSprite) m_ownSprite = image->GetSprite();
    // States without a sprite, Normal among them, go back to the image's own. With own sprite A
    // and pressed sprite P, a press remembers A and shows P; on release the image still has P, so
    // A stays remembered and returns.
    m_stateSprite = state == ControlState::Highlighted ? m_sprites.highlighted
                    : state == ControlState::Pressed   ? m_sprites.pressed
                    : state == ControlState::Selected  ? m_sprites.selected
                    : state == ControlState::Disabled  ? m_sprites.disabled
                                                       : AssetRef<Sprite>();
    image->SetSprite(m_stateSprite ? m_stateSprite : m_ownSprite);
}

void Control::ShowClip(ControlState state) {
    // In the order of the enumerators, since the state's value is the index.
    const std::string* const names[] = {&m_clips.normal, &m_clips.highlighted, &m_clips.pressed, &m_clips.selected,
                                        &m_clips.disabled};
    const std::string& name = *names[static_cast<size_t>(state)];
    const Ref<ClipPlayer> player = GetComponent<ClipPlayer>();
    // A state without a clip name leaves the player as it is.
    if (player && !name.empty()) player->Play(name);
}

// Touches

void Control::OnPointerDown(const PointerEvent& event) {
    // A stray touch does not press, and even ends a press that was on.
    m_isPressed = !Taps::IsStray(event.fingerId);
    RefreshState();
}

void Control::OnPointerUp(const PointerEvent&) {
    m_isPressed = false;
    RefreshState();
}

void Control::OnPointerEnter(const PointerEvent&) {
    m_isInside = true;
    RefreshState();
}

void Control::OnPointerExit(const PointerEvent&) {
    m_isInside = false;
    RefreshState();
}

// Steps

void Control::OnEnable() {
    m_shownState.reset();
    RefreshState(Change::Instant);
}

void Control::OnDisable() {
    // Otherwise a control switched off during a touch could come back still pressed.
    m_isPressed = false;
    m_isInside = false;
}

/// Groups around it and animations change what it depends on without telling.
void Control::OnLateFrame() {
    // Cheap when nothing changed, as an equal state ends in RefreshState.
    RefreshState();
}

} // namespace engine
