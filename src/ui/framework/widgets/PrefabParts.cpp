/*
 * Puts a piece of interface in place for a holder and ties the two together. Making it runs
 * through the class layers: the base takes or copies the object, the typed layer finds the main
 * component on it, and OnCreateParts then wires its events. Later calls reuse the stored
 * references, and OnDestroy undoes the wiring before the base is torn down.
 */
#include "ui/framework/widgets/PrefabParts.h"

#include "engine/objects/Instantiate.h"

namespace game {

CLASS_TABLE(PrefabParts, FIELD(m_Parts), FIELD(m_InternalParts))
CLASS_TABLE(AbstractPrefabPartsWithType)
CLASS_TABLE(PrefabPartsWithListItemView, FIELD(m_SetOnce), FIELD(onClick), FIELD(onPress))
CLASS_TABLE(StretchIfParentIsPrefabParts)

bool PrefabParts::GenerateParts() {
    if (m_partsObject) return false;
    if (m_InternalParts) {
        m_partsObject = m_InternalParts;
        return true;
    }
    // Children that are there already count as the holder's content, so no copy is added to them.
    if (!m_Parts || Owner().ChildCount() > 0) return false;
    // Its creation steps see the view around it already.
    m_partsObject = engine::Instantiate(m_Parts, &Owner());
    if (!m_partsObject) return false;
    // FindOrGenerateParts looks for this same name, so both have to take it from PartsName.
    m_partsObject->SetName(PartsName());
    return true;
}

void PrefabParts::OnFirstFrame() {
    if (!m_partsObject) GenerateParts();
}

void PrefabParts::FindOrGenerateParts() {
    if (m_partsObject) return;
    if (m_Parts) m_partsObject = Owner().FindByName(PartsName());
    if (!m_partsObject) GenerateParts();
}

bool AbstractPrefabPartsWithType::GenerateParts() {
    // A piece that is already in use ends the call here, so it isn't wired twice.
    if (!PrefabParts::GenerateParts()) return false;
    // Has to be stored before OnCreateParts, which asks for it through PartsComponent and would
    // otherwise come back into GenerateParts.
    m_partsComponent = partsObject()->FindComponent(PartsClass());
    return m_partsComponent && OnCreateParts();
}

engine::Component* AbstractPrefabPartsWithType::FindPartsComponent() {
    if (!m_partsComponent) GenerateParts();
    return m_partsComponent.Get();
}

void AbstractPrefabPartsWithType::OnDestroy() {
    if (m_partsComponent) OnDestroyParts();
    PrefabParts::OnDestroy();
}

bool PrefabPartsWithListItemView::OnCreateParts() {
    PartsComponent()->SetOnClick(ListItemView::Event::Listener::To<&PrefabPartsWithListItemView::OnClick>(this));
    PartsComponent()->SetOnPress(ListItemView::Event::Listener::To<&PrefabPartsWithListItemView::OnPress>(this));
    return true;
}

bool PrefabPartsWithListItemView::OnDestroyParts() {
    PartsComponent()->ResetAll();
    return true;
}

bool StretchIfParentIsPrefabParts::SetStretch() {
    engine::CanvasRect* const rect = engine::CanvasRect::Find(Owner());
    const engine::Ref<engine::GameObject> parent = Owner().Parent();
    if (!rect || !parent || !parent->GetComponent<PrefabParts>()) return false;
    rect->SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    rect->SetSizeDelta({});
    return true;
}

} // namespace game
