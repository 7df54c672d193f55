/*
 * Keeps the flags that tell how far a component has come, and lets a pooled one be torn down
 * without being destroyed: GiveToPool() runs OnDestroy() and logs what it throws. ComponentExAsync
 * adds a routine for slow first work, with one flag for its start and one for its end.
 */
#include "core/ComponentEx.h"

#include "assets/pools/ObjectPoolComponent.h"
#include "engine/base/Log.h"

namespace game {

CLASS_TABLE(ComponentEx)
CLASS_TABLE(ComponentExAsync)

void ComponentEx::OnCreate() {
    m_callAwake = true;
}

void ComponentEx::OnFirstFrame() {
    m_callStart = true;
    if (!m_poolBase) m_poolBase = GetComponent<ObjectPoolComponent>();
}

void ComponentEx::GiveToPool() {
    // A component never created has nothing to undo, and a second release must not run OnDestroy()
    // again.
    if (!m_callAwake || m_inPool) return;
    m_inPool = true;
    try {
        OnDestroy();
    } catch (...) {
        engine::Log::CurrentException(std::string(GetClass().name) + ".OnDestroy");
    }
}

bool ComponentEx::CheckNullOperator(const engine::Ref<ComponentEx>& lhs, const engine::Ref<ComponentEx>& rhs) {
    // A reference never set and one whose pool component is destroyed are equal, whatever their
    // slots.
    const auto isAbsent = [](const engine::Ref<ComponentEx>& side) {
        return !side.WasSet() || (side && side->m_poolBase && side->m_poolBase->destroyed());
    };
    const bool isSame = lhs.Slot() == rhs.Slot() && lhs.Generation() == rhs.Generation();
    return isSame || (isAbsent(lhs) && isAbsent(rhs));
}

void ComponentExAsync::OnEnable() {
    ComponentEx::OnEnable();
    StartWithAsyncStepAndSetStarted();
}

void ComponentExAsync::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // Cleared so that the work runs again even if OnEnable() has started it already.
    m_startedAsyncStep = false;
    m_startedFirst = false;
    StartWithAsyncStepAndSetStarted();
}

bool ComponentExAsync::StartWithAsyncStepAndSetStarted() {
    if (m_startedAsyncStep || !Owner().IsActive()) return false;
    m_startedAsyncStep = true;
    StartRoutine(RunFirstWork());
    return true;
}

engine::Routine ComponentExAsync::RunFirstWork() {
    co_await StartWithAsyncStep();
    m_startedFirst = true;
}

engine::Routine ComponentExAsync::StartWithAsyncStep() {
    co_return;
}

} // namespace game
