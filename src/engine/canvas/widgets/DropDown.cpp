#include "engine/canvas/widgets/DropDown.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"

namespace engine {

CLASS_TABLE(DropDownOption, FIELD(text), FIELD(sprite))
CLASS_TABLE(DropDownItem, FIELD(m_label), FIELD(m_image))
CLASS_TABLE(DropDown, FIELD(m_list), FIELD(m_caption), FIELD(m_captionImage), FIELD(m_options), FIELD(m_value),
            FIELD(m_onValueChanged), OVERLOAD(SetValue, void, int), METHOD(Open), METHOD(Close))

namespace {

/// In front of everything else on its canvas.
constexpr int ListOrder = 30000;

void PutInFront(GameObject& object, int order) {
    Ref<Canvas> canvas = object.GetComponent<Canvas>();
    if (!canvas) canvas = object.AddComponent<Canvas>();
    canvas->SetSorting(CanvasSorting::Own);
    canvas->SetSortingOrder(order);
}

} // namespace

void DropDownItem::Show(const DropDownOption& option) {
    if (m_label) m_label->SetText(option.text);
    if (!m_image) return;
    m_image->SetSprite(option.sprite);
    m_image->SetEnabled(static_cast<bool>(option.sprite));
}

void DropDown::SetOptions(std::vector<DropDownOption> options) {
    m_options = std::move(options);
    Close();
    SetValue(m_value);
    ShowCaption();
}

void DropDown::SetValue(int value, ChangeEvent event) {
    value = Clamp(value, -1, static_cast<int>(m_options.size()) - 1);
    if (value == m_value) return;
    m_value = value;
    ShowCaption();
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(m_value);
}

void DropDown::ShowCaption() {
    const bool isChosen = m_value >= 0 && static_cast<size_t>(m_value) < m_options.size();
    const DropDownOption shown = isChosen ? m_options[static_cast<size_t>(m_value)] : DropDownOption();
    if (m_caption) m_caption->SetText(shown.text);
    if (!m_captionImage) return;
    m_captionImage->SetSprite(shown.sprite);
    m_captionImage->SetEnabled(static_cast<bool>(shown.sprite));
}

void DropDown::Open() {
    if (m_opened || !m_list || !IsActiveAndEnabled() || !IsInteractable()) return;
    AddCurtain();
    m_opened = Instantiate(m_list, m_list->Parent());
    AddItems();
    m_opened->SetActive(true);
    PutInFront(*m_opened, ListOrder);
}

void DropDown::AddCurtain() {
    Canvas* canvas = Canvas::Around(Owner());
    if (!canvas) return;
    m_curtain = GameObject::Make("Curtain", &canvas->Root().Owner());
    m_curtain->SetLayer(Owner().Layer());
    CanvasRect& place = CanvasRect::Of(*m_curtain);
    place.SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    place.SetOffsets({0.0f, 0.0f}, {0.0f, 0.0f});
    m_curtain->AddComponent<Image>()->SetColor(Color::Clear());
    const Ref<Button> button = m_curtain->AddComponent<Button>();
    button->SetLook(ControlLook::None);
    button->Clicked().Add<&DropDown::Close>(this);
    PutInFront(*m_curtain, ListOrder - 1);
}

void DropDown::AddItems() {
    const Ref<DropDownItem> first = m_opened->GetComponentInChildren<DropDownItem>(Search::WithInactive);
    if (!first) return;
    const Ref<GameObject> parent = first->Owner().Parent();
    for (size_t index = 0; index < m_options.size(); ++index) {
        const Ref<DropDownItem> item = Instantiate(first, parent);
        item->Owner().SetName(m_options[index].text);
        item->Owner().SetActive(true);
        item->Show(m_options[index]);
        const Ref<Toggle> toggle = item->GetComponent<Toggle>();
        if (!toggle) continue;
        const int value = static_cast<int>(index);
        toggle->SetOn(value == m_value, ChangeEvent::Silent);
        toggle->ValueChanged().Add({this, [this, value](bool) {
                                        Close();
                                        SetValue(value);
                                    }});
    }
    DestroyNow(&first->Owner());
}

void DropDown::Close() {
    if (m_opened) Destroy(std::exchange(m_opened, nullptr));
    if (m_curtain) Destroy(std::exchange(m_curtain, nullptr));
}

void DropDown::OnPointerClick(const PointerEvent&) {
    if (IsOpen())
        Close();
    else
        Open();
}

void DropDown::OnEnable() {
    Control::OnEnable();
    ShowCaption();
}

void DropDown::OnDisable() {
    Close();
    Control::OnDisable();
}

} // namespace engine
