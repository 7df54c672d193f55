/// A window onto something larger, which the player drags behind it.
///
///     object List {
///         RectMask { }  Image { }                         // the window, and what takes its touches
///         ScrollView { m_content = @Content m_horizontal = false }
///         object Content { ... }
///     }
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class Scrollbar;

/// What happens at the content's ends.
enum class ScrollLimit {
    None,
    Elastic, ///< It can be pulled over them and comes back.
    Hard,
};
ENGINE_ENUM(ScrollLimit)

/// Runs on real time. Content smaller than the window rests at the side where its pivot is.
class ScrollView : public Component,
                   public IPotentialDrag,
                   public IBeginDrag,
                   public IDrag,
                   public IEndDrag,
                   public IPointerWheel {
    ENGINE_CLASS(ScrollView, Component)

public:
    Ref<CanvasRect> Content() const { return m_content; }
    void SetContent(const Ref<CanvasRect>& content);
    /// Its own rectangle unless set.
    CanvasRect& Viewport() const;
    void SetViewport(const Ref<CanvasRect>& viewport) { m_viewport = viewport; }

    bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? m_horizontal : m_vertical; }
    void SetScrolls(Axis axis, bool scrolls) { (axis == Axis::Horizontal ? m_horizontal : m_vertical) = scrolls; }
    ScrollLimit Limit() const { return m_limit; }
    void SetLimit(ScrollLimit limit) { m_limit = limit; }
    /// About the seconds in which it comes back.
    float Elasticity() const { return m_elasticity; }
    void SetElasticity(float seconds) { m_elasticity = seconds; }
    /// Whether it glides on when it is let go.
    void SetInertia(bool inertia) { m_inertia = inertia; }
    /// What is left of its speed after a second.
    float DecelerationRate() const { return m_decelerationRate; }
    void SetScrollbar(Axis axis, const Ref<Scrollbar>& scrollbar);

    /// Canvas units a second.
    const Vector2& Velocity() const { return m_velocity; }
    void SetVelocity(const Vector2& velocity) { m_velocity = velocity; }
    void StopMovement() { m_velocity = {}; }
    bool IsDragged() const { return m_finger.has_value(); }

    /// 0 to 1 from the content's left and bottom: a vertical 1 is the top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(const Vector2& position);
    void SetNormalizedPosition(Axis axis, float position);

    /// Gets the normalised position once a frame, in the late steps, if the content moved or changed its size for
    /// whatever reason. Listeners may move it themselves.
    BoundEvent<Vector2>& Scrolled() { return m_onValueChanged; }

    void OnPotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerWheel(const PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

private:
    struct Span {
        float start = 0.0f;
        float end = 0.0f;
    };
    /// Window and content along an axis, in the window's space; small content is filled up to the window's length.
    Span WindowSpan(Axis axis) const;
    Span ContentSpan(Axis axis) const;
    /// How the content would have to move to be back between its ends.
    float WayBack(Axis axis, float offset = 0.0f) const;
    void Move(const Vector2& way);
    void Glide(float seconds);
    float GlideAlong(Axis axis, float seconds);

    void OnHorizontalBar(float value) { SetNormalizedPosition(Axis::Horizontal, value); }
    void OnVerticalBar(float value) { SetNormalizedPosition(Axis::Vertical, value); }
    void ListenToBars();
    void StopListening();
    void ShowBar(const Ref<Scrollbar>& bar, Axis axis) const;

    Ref<CanvasRect> m_content;
    Ref<CanvasRect> m_viewport;
    bool m_horizontal = true;
    bool m_vertical = true;
    ScrollLimit m_limit = ScrollLimit::Elastic;
    float m_elasticity = 0.1f;
    bool m_inertia = true;
    float m_decelerationRate = 0.135f;
    float m_wheelStep = 60.0f; // canvas units a notch
    Ref<Scrollbar> m_horizontalBar;
    Ref<Scrollbar> m_verticalBar;
    bool m_hidesIdleBars = false; // while all of the content fits
    BoundEvent<Vector2> m_onValueChanged;

    struct Sight {
        Vector2 position;
        Rect content;
        Vector2 window;

        bool operator==(const Sight&) const = default;
    };
    Sight Now() const;

    std::optional<int> m_finger; // that drags it
    Vector2 m_fingerStart;       // in the window's space
    Vector2 m_contentStart;
    Vector2 m_velocity;
    Vector2 m_lastPosition; // a frame ago
    std::optional<Sight> m_shown;
};

} // namespace engine
