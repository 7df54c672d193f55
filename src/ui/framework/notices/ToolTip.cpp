#include "ui/framework/notices/ToolTip.h"

#include "engine/draw/scene/Camera.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;
using engine::Vector2;

CLASS_TABLE(ToolTip, FIELD(title), NEEDED_FIELD(description), METHOD(CloseStatic))

namespace {

Ref<ToolTip> g_singleToolTip;

} // namespace

Ref<ToolTip> ToolTip::Show(const TargetRef& targetObject, std::string_view title, std::string_view description,
                           std::optional<Vector2> pivot, float width) {
    const Ref<ToolTip> tooltip = CreateUIView<ToolTip>(NAME);
    if (tooltip) tooltip->Open(targetObject, title, description, pivot.value_or(GetAutoPivot(targetObject)), width);
    return tooltip;
}

engine::Routine ToolTip::ShowAsync(TargetRef targetObject, std::string title, std::string description) {
    if (const Ref<ToolTip> tooltip =
            co_await CreateUIViewAsyncOperation<ToolTip>::Start(NAME, LoadingManager::Object::None))
        tooltip->Open(targetObject, title, description, GetAutoPivot(targetObject));
}

Vector2 ToolTip::GetAutoPivot(const TargetRef& target) {
    const Ref<engine::Camera> camera = UI::Manager::renderCamera();
    const bool isOnTheRight = target && camera && camera->WorldToViewport(target->Owner().Position()).x > 0.5f;
    return {isOnTheRight ? 1.0f : 0.0f, 0.0f};
}

bool ToolTip::CloseToolTip() {
    const Ref<ToolTip> tooltip = std::exchange(g_singleToolTip, nullptr);
    if (!tooltip || tooltip->IsHiding() || tooltip->IsHidden()) return false;
    tooltip->Close();
    return true;
}

void ToolTip::Open(const TargetRef& targetObject, std::string_view titleText, std::string_view descriptionText,
                   Vector2 pivot, float width) {
    if (const Ref<ToolTip> last = std::exchange(g_singleToolTip, this); last && last.Get() != this)
        last->Close(Tween::No);
    engine::CanvasRect& rect = engine::CanvasRect::Of(Owner());
    rect.SetSize(engine::Axis::Horizontal, width);
    rect.SetPivot(pivot);
    if (title) title->SetText(std::string(titleText));
    SetDescription(descriptionText);
    SetTargetObject(targetObject);
    Open();
}

void ToolTip::SetDescription(std::string_view text) {
    description->SetText(std::string(text));
}

void ToolTip::SetTargetObject(const TargetRef& targetObject) {
    if (!targetObject || targetObject == m_targetTransform) return;
    m_targetTransform = targetObject;
    SetTargetPosition();
}

bool ToolTip::SetTargetPosition() {
    // A cell may have gone back to its pool below the finger.
    if (!m_targetTransform || !m_targetTransform->Owner().IsActive()) return false;
    const Vector2 pivot = engine::CanvasRect::Of(Owner()).Pivot();
    return SundriesFunc::SetTargetPosition(&Owner(), &m_targetTransform->Owner(), {1.0f - pivot.x, 1.0f - pivot.y},
                                           StayInScreen::Yes);
}

void ToolTip::OnFrame() {
    ViewController::OnFrame();
    if (!SetTargetPosition() && IsShowingOrShown()) Close(); // what it explained is gone
}

} // namespace game
