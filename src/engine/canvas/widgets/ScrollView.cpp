#include "engine/canvas/widgets/ScrollView.h"
#include "engine/canvas/AxisPart.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Scrollbar.h"
#include "engine/objects/Clock.h"

namespace engine {

ENUM_TABLE(ScrollLimit, MEMBER(None), MEMBER(Elastic), MEMBER(Hard))
// Those who follow the content in their late steps come after it.
CLASS_TABLE(ScrollView, LATE_ORDER(-100), FIELD(m_content), FIELD(m_viewport), FIELD(m_horizontal), FIELD(m_vertical),
            FIELD(m_limit), FIELD(m_elasticity), FIELD(m_inertia), FIELD(m_decelerationRate), FIELD(m_wheelStep),
            FIELD(m_horizontalBar), FIELD(m_verticalBar), FIELD(m_hidesIdleBars), FIELD(m_onValueChanged),
            METHOD(StopMovement))

namespace {

constexpr Axis Axes[] = {Axis::Horizontal, Axis::Vertical};

/// Slower than this it stands still.
constexpr float LeastSpeed = 1.0f;
constexpr float LeastWay = 0.01f;
/// Parts of the finger's speed that the content's takes on in a second: a short halt before letting go counts.
constexpr float SpeedFollowing = 10.0f;
/// How hard it is to pull the content over its end.
constexpr float Stretch = 0.55f;

/// Exact where content usually lies; the way through the world rounds.
Rect PlaceInWindow(const CanvasRect& content, const GameObject& window) {
    const GameObject& object = content.Owner();
    const bool isPlain = object.LocalScale() == Vector3::One() && object.LocalRotation() == Quaternion();
    if (!isPlain || object.Parent().Get() != &window) return content.RectangleIn(window);
    const Rect rect = content.Rectangle();
    return {rect.x + object.LocalPosition().x, rect.y + object.LocalPosition().y, rect.width, rect.height};
}

/// What shows of a pull over the end; it never gets as long as the window.
float Stretched(float pull, float window) {
    if (window <= 0.0f) return 0.0f;
    const float way = std::abs(pull) * Stretch;
    return std::copysign(window * way / (window + way), pull);
}

} // namespace

void ScrollView::SetContent(const Ref<CanvasRect>& content) {
    m_content = content;
    m_velocity = {};
    m_finger.reset();
}

CanvasRect& ScrollView::Viewport() const {
    return m_viewport ? *m_viewport : CanvasRect::Of(Owner());
}

void ScrollView::SetScrollbar(Axis axis, const Ref<Scrollbar>& scrollbar) {
    StopListening();
    (axis == Axis::Horizontal ? m_horizontalBar : m_verticalBar) = scrollbar;
    if (IsActiveAndEnabled()) ListenToBars();
    m_shown.reset();
}

// Where the content is

ScrollView::Span ScrollView::WindowSpan(Axis axis) const {
    const Rect window = Viewport().Rectangle();
    return axis == Axis::Horizontal ? Span{window.Left(), window.Right()} : Span{window.Bottom(), window.Top()};
}

ScrollView::Span ScrollView::ContentSpan(Axis axis) const {
    const Rect content = PlaceInWindow(*m_content, Viewport().Owner());
    Span span =
        axis == Axis::Horizontal ? Span{content.Left(), content.Right()} : Span{content.Bottom(), content.Top()};
    const Span window = WindowSpan(axis);
    const float missing = (window.end - window.start) - (span.end - span.start);
    if (missing <= 0.0f) return span;
    const float pivot = Along(m_content->Pivot(), axis);
    return {span.start - missing * pivot, span.end + missing * (1.0f - pivot)};
}

float ScrollView::WayBack(Axis axis, float offset) const {
    if (!Scrolls(axis) || m_limit == ScrollLimit::None) return 0.0f;
    const Span window = WindowSpan(axis), content = ContentSpan(axis);
    const float start = content.start + offset - window.start, end = content.end + offset - window.end;
    if (start > LeastWay) return -start;
    if (end < -LeastWay) return -end;
    return 0.0f;
}

void ScrollView::Move(const Vector2& way) {
    if (way != Vector2()) m_content->SetAnchoredPosition(m_content->AnchoredPosition() + way);
}

Vector2 ScrollView::NormalizedPosition() const {
    Vector2 position;
    if (!m_content) return position;
    for (const Axis axis : Axes) {
        const Span window = WindowSpan(axis), content = ContentSpan(axis);
        const float hidden = (content.end - content.start) - (window.end - window.start);
        // With nothing hidden it is at both ends; lists begin at the left and at the top.
        Along(position, axis) = hidden > LeastWay          ? (window.start - content.start) / hidden
                                : axis == Axis::Horizontal ? 0.0f
                                                           : 1.0f;
    }
    return position;
}

void ScrollView::SetNormalizedPosition(const Vector2& position) {
    SetNormalizedPosition(Axis::Horizontal, position.x);
    SetNormalizedPosition(Axis::Vertical, position.y);
}

void ScrollView::SetNormalizedPosition(Axis axis, float position) {
    if (!m_content) return;
    const Span window = WindowSpan(axis), content = ContentSpan(axis);
    const float hidden = (content.end - content.start) - (window.end - window.start);
    if (hidden <= 0.0f) return;
    Vector2 way;
    Along(way, axis) = window.start - position * hidden - content.start;
    Along(m_velocity, axis) = 0.0f;
    Move(way);
}

// Touches

void ScrollView::OnPotentialDrag(const PointerEvent&) {
    m_velocity = {};
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (m_finger || !m_content || !IsActiveAndEnabled()) return;
    const std::optional<Vector2> point = Canvas::ScreenToLocal(Viewport().Owner(), event.position);
    if (!point) return;
    m_finger = event.fingerId;
    m_fingerStart = *point;
    m_contentStart = m_content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (m_finger != event.fingerId || !m_content) return;
    const std::optional<Vector2> point = Canvas::ScreenToLocal(Viewport().Owner(), event.position);
    if (!point) return;
    Vector2 way = m_contentStart + (*point - m_fingerStart) - m_content->AnchoredPosition();
    for (const Axis axis : Axes) {
        float& part = Along(way, axis);
        if (!Scrolls(axis)) part = 0.0f;
        const float back = WayBack(axis, part);
        const Span window = WindowSpan(axis);
        part += back;
        if (m_limit == ScrollLimit::Elastic) part -= Stretched(back, window.end - window.start);
    }
    Move(way);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (m_finger == event.fingerId) m_finger.reset();
}

void ScrollView::OnPointerWheel(const PointerEvent& event) {
    if (!m_content) return;
    Vector2 way = -event.wheel * m_wheelStep;
    if (!m_vertical) way = {way.x == 0.0f ? -way.y : way.x, 0.0f}; // most wheels turn one way only
    if (!m_horizontal) way.x = 0.0f;
    for (const Axis axis : Axes)
        Along(way, axis) += WayBack(axis, Along(way, axis));
    m_velocity = {};
    Move(way);
}

// Movement

float ScrollView::GlideAlong(Axis axis, float seconds) {
    float& speed = Along(m_velocity, axis);
    const float back = WayBack(axis);
    if (back != 0.0f) {
        if (m_limit == ScrollLimit::Hard || m_elasticity <= 0.0f) {
            speed = 0.0f;
            return back;
        }
        // A spring that comes to rest without swinging over, exact for steps of any length.
        const float stiffness = 2.0f / m_elasticity;
        const float decay = std::exp(-stiffness * seconds);
        const float push = (speed - stiffness * back) * seconds;
        const float rest = (push - back) * decay;
        speed = (speed - stiffness * push) * decay;
        if (std::abs(rest) > LeastWay || std::abs(speed) > LeastSpeed) return rest + back;
        speed = 0.0f;
        return back;
    }
    if (!m_inertia || !Scrolls(axis)) speed = 0.0f;
    speed *= std::pow(m_decelerationRate, seconds);
    if (std::abs(speed) < LeastSpeed) speed = 0.0f;
    const float way = speed * seconds;
    return m_limit == ScrollLimit::Hard ? way + WayBack(axis, way) : way;
}

void ScrollView::Glide(float seconds) {
    if (m_finger) {
        const Vector2 speed = (m_content->AnchoredPosition() - m_lastPosition) / seconds;
        m_velocity = Lerp(m_velocity, speed, seconds * SpeedFollowing);
        return;
    }
    const float x = GlideAlong(Axis::Horizontal, seconds);
    const float y = GlideAlong(Axis::Vertical, seconds);
    Move({x, y});
}

ScrollView::Sight ScrollView::Now() const {
    return {m_content->AnchoredPosition(), m_content->Rectangle(), Viewport().Size()};
}

void ScrollView::OnLateFrame() {
    if (!m_content) return;
    if (const float seconds = Clock::UnscaledDelta(); seconds > 0.0f) Glide(seconds);
    m_lastPosition = m_content->AnchoredPosition();
    const Sight now = Now();
    if (m_shown == now) return;
    m_shown = now; // what listeners do to it is told in the next frame
    ShowBar(m_horizontalBar, Axis::Horizontal);
    ShowBar(m_verticalBar, Axis::Vertical);
    m_onValueChanged.Call(NormalizedPosition());
}

// Scrollbars

void ScrollView::ShowBar(const Ref<Scrollbar>& bar, Axis axis) const {
    if (!bar) return;
    const Span window = WindowSpan(axis), content = ContentSpan(axis);
    const float length = content.end - content.start;
    if (m_hidesIdleBars) bar->Owner().SetActive(length > window.end - window.start + LeastWay);
    // Pulled over its end, the content shows less of itself.
    const float pull = m_limit == ScrollLimit::None ? 0.0f : std::abs(WayBack(axis));
    bar->SetHandleSize(length > 0.0f ? (window.end - window.start - pull) / length : 1.0f);
    bar->SetValue(Along(NormalizedPosition(), axis), ChangeEvent::Silent);
}

void ScrollView::ListenToBars() {
    if (m_horizontalBar) m_horizontalBar->ValueChanged().Add<&ScrollView::OnHorizontalBar>(this);
    if (m_verticalBar) m_verticalBar->ValueChanged().Add<&ScrollView::OnVerticalBar>(this);
}

void ScrollView::StopListening() {
    if (m_horizontalBar) m_horizontalBar->ValueChanged().Remove<&ScrollView::OnHorizontalBar>(this);
    if (m_verticalBar) m_verticalBar->ValueChanged().Remove<&ScrollView::OnVerticalBar>(this);
}

// Steps

void ScrollView::OnEnable() {
    ListenToBars();
    if (m_content) m_lastPosition = m_content->AnchoredPosition();
}

void ScrollView::OnDisable() {
    StopListening();
    m_finger.reset();
    m_velocity = {};
}

} // namespace engine
