/*
 * Turns a count into a visible or hidden badge. Refresh asks GetNewCount and passes the result to
 * SetActive, which switches the NewMark picture on for anything but zero. That happens on enabling
 * unless blocked, on the RefreshNewMark event, and after a setter has changed the value. Ageing
 * rewrites the states of the things behind a badge, and then has the other badges count again too.
 */
#include "ui/components/newmark/NewMark.h"

#include "core/scene/SceneObjects.h"
#include "tables/localize/LocalizeText.h"
#include "ui/components/newmark/NewMarkEventManager.h"

namespace game {

CLASS_TABLE(NewMark, NEEDED_FIELD(newMark), FIELD(newText))
CLASS_TABLE(AbstractNewMarkPrefabParts, FIELD(blockRefreshWhenEnabled), METHOD(Refresh), METHOD(OnRefresh),
            CUSTOM_EVENT(RefreshNewMark, First))
CLASS_TABLE(AbstractNewMarkAndCountPrefabParts, FIELD(showNewAsCountText), METHOD(SetOldButShowNew),
            METHOD(SetOldIfOldButShowNew), METHOD(SetOld))
CLASS_TABLE(AbstractNewMarkByStatePrefabParts, FIELD(m_ShowNewStates))
CLASS_TABLE(NewMarkPrefabParts, FIELD(m_IsNew), METHOD(SetNew))
CLASS_TABLE(NewMarkCountPrefabParts, FIELD(count), METHOD(SetCount))

// The picture

void NewMark::OnCreate() {
    // SetActive may have run before this; hiding now would undo a mark that was already switched
    // on.
    if (!m_setActiveOnce) SundriesFunc::SetActive(newMark, false);
}

bool NewMark::SetActive(bool active) {
    m_setActiveOnce = true;
    return SundriesFunc::SetActive(newMark, active);
}

void NewMark::SetText(std::string text) {
    if (newText) newText->SetText(std::move(text));
}

// Counting

void AbstractNewMarkPrefabParts::OnCreate() {
    Base::OnCreate();
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void AbstractNewMarkPrefabParts::OnEnable() {
    if (!blockRefreshWhenEnabled) Refresh();
}

void AbstractNewMarkPrefabParts::OnDestroy() {
    // The event bus may be gone first when everything is torn down, so its existence is asked
    // before its instance.
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    Base::OnDestroy();
}

bool AbstractNewMarkPrefabParts::SetActive(std::int32_t newCount) {
    const engine::Ref<NewMark> mark = PartsComponent();
    if (!mark) return false;
    mark->SetActive(newCount != 0);
    return true;
}

bool AbstractNewMarkAndCountPrefabParts::SetActive(std::int32_t newCount) {
    if (!Base::SetActive(newCount)) return false;
    // The base has returned true, so the picture exists and needs no second check.
    if (showNewAsCountText) PartsComponent()->SetNewCount(newCount);
    return true;
}

void NewMarkPrefabParts::SetNew(bool isNew) {
    m_IsNew = isNew;
    Refresh();
}

void NewMarkCountPrefabParts::SetCount(std::int32_t newCount) {
    count = newCount;
    Refresh();
}

// Ageing

void AbstractNewMarkByStatePrefabParts::SetOldButShowNew() {
    // New becomes OldButShowNew; a second call makes that Old.
    Age([](NewState state) { return state == NewState::New ? NewState::OldButShowNew : NewState::Old; });
}

void AbstractNewMarkByStatePrefabParts::SetOldIfOldButShowNew() {
    // New things stay New here, so what the player hasn't seen yet keeps its mark.
    Age([](NewState state) { return state == NewState::OldButShowNew ? NewState::Old : state; });
}

void AbstractNewMarkByStatePrefabParts::SetOld() {
    Age([](NewState) { return NewState::Old; });
}

void AbstractNewMarkByStatePrefabParts::Age(Ageing ageing) {
    // The states must change before Refresh, which counts them.
    AgeItems(ageing);
    Refresh();
    NewMarkEventManager::Dispatch();
}

} // namespace game
