#include "triggers/tutorial/HighlightButtonComponent.h"

#include "assets/loader/AssetLoads.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Layers.h"
#include "ui/components/lists/FreeList.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(HighlightButtonComponent)
CLASS_TABLE(HighlightButtonList)

namespace {

std::string PathFromCell(const GameObject& cell, const GameObject& object) {
    if (&object == &cell) return {};
    const std::string above = PathFromCell(cell, *object.Parent());
    return above.empty() ? object.Name() : above + "/" + object.Name();
}

/// A cell may stand in another's. Whichever is used again, it takes nothing along.
void EndWithRecord(GameObject& object, const engine::Callback<>& end) {
    for (Ref<GameObject> above = &object; above; above = above->Parent())
        if (const auto cell = above->GetComponent<ListItemView>()) cell->SetOnRecordLeft(end);
}

} // namespace

// The highlight

HighlightButtonComponent::Attached HighlightButtonComponent::AttachHighlight(engine::Button& button,
                                                                             const HighlightLook& look) {
    GameObject& object = button.Owner();
    const Ref<HighlightButtonComponent> highlight = SundriesFunc::AddComponent<HighlightButtonComponent>(object);
    highlight->Initialize(look);

    const Ref<ListItemView> cell = SundriesFunc::FindInParents<ListItemView>(&object);
    const Ref<FreeList> list = SundriesFunc::FindInParents<FreeList>(&object);
    if (!cell || !cell->Data() || !list) return {highlight, nullptr};
    highlight->m_carrier =
        HighlightButtonList::AttachHighlight(*list, cell->Data()->key, PathFromCell(cell->Owner(), object), look);
    highlight->m_carrier->SetEndsAtPress(object, true);
    return {highlight, highlight->m_carrier};
}

void HighlightButtonComponent::Initialize(const HighlightLook& look) {
    EndWithRecord(Owner(), engine::Callback<>::To<&HighlightButtonComponent::LeaveCell>(this));
    if (!look.effectName.empty()) CreateEffect(look);
    if (look.duration <= 0.0f) return;
    duration = look.duration;
    curve = look.curve;
    minimumAngle = std::min(look.angle.x, look.angle.y);
    maximumAngle = std::max(look.angle.x, look.angle.y);
    length = maximumAngle - minimumAngle;
    startTime = engine::Clock::UnscaledNow();
    OnFrame();
}

void HighlightButtonComponent::CreateEffect(const HighlightLook& look) {
    SundriesFunc::DestroyImmediate(effectInst, UsePool::No);
    effectInst = SundriesFunc::Instantiate(SundriesFunc::LoadAsset<GameObject>(look.effectName), {}, {}, UsePool::No);
    if (!effectInst) return;
    if (effectInst->Layer() != engine::Layers::Find("Pre_Effect_UI"))
        SundriesFunc::ChangeLayer(effectInst, "Effect_UI");
    effectInst->SetParent(&Owner(), engine::KeepPlace::Local);
    effectInst->SetLocalPosition({look.offset.x, look.offset.y, 0.0f});
    effectInst->SetLocalScale({look.size.x + 1.0f, look.size.y + 1.0f, 1.0f});
}

void HighlightButtonComponent::Clear() {
    SundriesFunc::DestroyImmediate(std::exchange(effectInst, nullptr), UsePool::No);
    duration = 0.0f;
    RestoreRotation();
    engine::DestroyNow(std::exchange(m_carrier, nullptr));
}

void HighlightButtonComponent::LeaveCell() {
    if (const auto carrier = std::exchange(m_carrier, nullptr)) carrier->SetEndsAtPress(Owner(), false);
    Clear(); // one that was never active gets no destruction step
    engine::DestroyNow(this);
}

void HighlightButtonComponent::OnCreate() {
    ComponentEx::OnCreate();
    rectTrans = engine::CanvasRect::Find(Owner());
    oriQuaternion = Owner().LocalRotation();
    isInitialize = true;
}

void HighlightButtonComponent::OnEnable() {
    SundriesFunc::SetActive(effectInst, true);
}

void HighlightButtonComponent::OnDisable() {
    RestoreRotation();
    SundriesFunc::SetActive(effectInst, false);
}

void HighlightButtonComponent::RestoreRotation() {
    if (isInitialize) Owner().SetLocalRotation(oriQuaternion);
}

void HighlightButtonComponent::OnFrame() {
    if (!rectTrans || duration <= 0.0f || curve.Keys().empty()) return;
    auto seconds = static_cast<float>(engine::Clock::UnscaledNow() - startTime);
    if (seconds >= duration) {
        startTime = engine::Clock::UnscaledNow();
        seconds = duration;
    }
    Owner().SetLocalEulerAngles({0.0f, 0.0f, minimumAngle + curve.Evaluate(seconds / duration) * length});
}

// What carries the highlight in a list

Ref<HighlightButtonList> HighlightButtonList::AttachHighlight(FreeList& listBase, std::int32_t baseKey,
                                                              std::string hierarchyName, const HighlightLook& look) {
    Ref<HighlightButtonList> carrier = GetHighlightButtonList(listBase, baseKey, hierarchyName);
    if (!carrier) carrier = listBase.Owner().AddComponent<HighlightButtonList>();
    carrier->listItemBaseKey = baseKey;
    carrier->hierarchyName = std::move(hierarchyName);
    carrier->m_look = look;
    EndWithRecord(listBase.Owner(), engine::Callback<>::To<&HighlightButtonList::End>(carrier.Get()));
    return carrier;
}

Ref<HighlightButtonList> HighlightButtonList::GetHighlightButtonList(const FreeList& listBase, std::int32_t baseKey,
                                                                     std::string_view hierarchyName) {
    for (const Ref<HighlightButtonList>& carrier : listBase.Owner().GetComponents<HighlightButtonList>())
        if (carrier->listItemBaseKey == baseKey && carrier->hierarchyName == hierarchyName) return carrier;
    return nullptr;
}

Ref<HighlightButtonComponent> HighlightButtonList::Carried() const {
    const auto living =
        std::ranges::find_if(m_carried, [](const Ref<HighlightButtonComponent>& carried) { return !!carried; });
    return living == m_carried.end() ? nullptr : *living;
}

void HighlightButtonList::SetEndsAtPress(GameObject& button, bool ends) {
    const auto pressed = button.GetComponent<engine::Button>();
    if (!pressed) return;
    pressed->Clicked().Remove<&HighlightButtonList::End>(this);
    if (ends) pressed->Clicked().Add<&HighlightButtonList::End>(this);
}

void HighlightButtonList::OnCreate() {
    ComponentEx::OnCreate();
    listBase = GetComponent<FreeList>();
    listBase->onRefreshItem().Add<&HighlightButtonList::OnRefreshItem>(this);
}

void HighlightButtonList::OnDestroy() {
    if (listBase) listBase->onRefreshItem().Remove<&HighlightButtonList::OnRefreshItem>(this);
    for (const Ref<HighlightButtonComponent>& highlight : m_carried) // records may share a key
        if (highlight) highlight->LeaveCell();
}

void HighlightButtonList::OnRefreshItem(bool added, Ref<ListItemView> cell) {
    if (!cell || !cell->Data()) return;
    const Ref<GameObject> button = hierarchyName.empty() ? &cell->Owner() : cell->Owner().FindByPath(hierarchyName);
    if (!button) return;
    const auto highlight = button->GetComponent<HighlightButtonComponent>();
    if (added && cell->Data()->key == listItemBaseKey)
        Carry(*button);
    else if (highlight && highlight->m_carrier == this)
        highlight->LeaveCell();
}

void HighlightButtonList::Carry(GameObject& button) {
    Ref<HighlightButtonComponent> highlight = button.GetComponent<HighlightButtonComponent>();
    if (!highlight) {
        std::erase_if(m_carried, [](const Ref<HighlightButtonComponent>& carried) { return !carried; });
        highlight = m_carried.emplace_back(button.AddComponent<HighlightButtonComponent>());
    }
    highlight->m_carrier = this;
    highlight->Initialize(m_look);
    SetEndsAtPress(button, true);
}

} // namespace game
