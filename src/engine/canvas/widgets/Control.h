/// The base of what can be pressed: whether it may be, and how it shows that.
#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/draw/assets/Sprite.h"

namespace engine {

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };
ENGINE_ENUM(ControlState)

/// How a control shows its state.
enum class ControlLook {
    None,
    Tint,    ///< A colour over its graphic.
    Sprites, ///< Other sprites for its image.
    Clips,   ///< Clips of the player on its object.
};
ENGINE_ENUM(ControlLook)

struct ControlColors {
    ENGINE_RECORD(ControlColors)

    /// Times the multiplier.
    Color Of(ControlState state) const;

    Color normal = Color::White();
    Color highlighted{0.96f, 0.96f, 0.96f, 1.0f};
    Color pressed{0.78f, 0.78f, 0.78f, 1.0f};
    Color selected{0.96f, 0.96f, 0.96f, 1.0f};
    Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float multiplier = 1.0f;
    float fadeSeconds = 0.1f;
};

/// None shows the image's own sprite.
struct ControlSprites {
    ENGINE_RECORD(ControlSprites)

    AssetRef<Sprite> highlighted;
    AssetRef<Sprite> pressed;
    AssetRef<Sprite> selected;
    AssetRef<Sprite> disabled;
};

/// Names of clips; an empty one leaves the last pose.
struct ControlClips {
    ENGINE_RECORD(ControlClips)

    std::string normal = "Normal";
    std::string highlighted = "Highlighted";
    std::string pressed = "Pressed";
    std::string selected = "Selected";
    std::string disabled = "Disabled";
};

/// Whether a value that code sets is told to listeners. Either way they hear nothing of the value it has already.
enum class ChangeEvent { Raised, Silent };

class Control : public Component, public IPointerDown, public IPointerUp, public IPointerEnter, public IPointerExit {
    ENGINE_CLASS(Control, Component)

public:
    /// The control's own flag. A canvas group around it may refuse for it.
    bool IsInteractableSelf() const { return m_interactable; }
    void SetInteractable(bool interactable);
    /// Whether a press does anything now.
    bool IsInteractable() const;

    ControlLook Look() const { return m_look; }
    void SetLook(ControlLook look);
    const ControlColors& Colors() const { return m_colors; }
    void SetColors(const ControlColors& colors);
    const ControlSprites& Sprites() const { return m_sprites; }
    /// What the look changes: the graphic on its object unless set.
    Ref<Graphic> TargetGraphic() const;
    void SetTargetGraphic(const Ref<Graphic>& graphic);

    ControlState State() const;

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

protected:
    enum class Change { Faded, Instant };
    /// Shows a state; overriding classes call it first.
    virtual void ShowState(ControlState state, Change change);
    /// Something that `State` is worked out from is new.
    void RefreshState(Change change = Change::Faded);
    virtual bool IsSelected() const { return false; }

    // Overriding classes call these.
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    void ShowSprite(ControlState state);
    void ShowClip(ControlState state);

    bool m_interactable = true;
    ControlLook m_look = ControlLook::Tint;
    Ref<Graphic> m_targetGraphic;
    ControlColors m_colors;
    ControlSprites m_sprites;
    ControlClips m_clips;

    bool m_isPressed = false;
    bool m_isInside = false;
    std::optional<ControlState> m_shownState;
    AssetRef<Sprite> m_ownSprite; // while another one shows
    AssetRef<Sprite> m_stateSprite;
};

} // namespace engine
