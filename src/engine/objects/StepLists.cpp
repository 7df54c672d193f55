#include "engine/objects/ObjectStore.h"

namespace engine {

void StepList::Add(Component& component) {
    if (component.*m_place) return;
    component.*m_place = static_cast<uint32_t>(m_components.size());
    m_components.push_back(&component);
}

void StepList::Remove(Component& component) {
    if (!(component.*m_place)) return;
    m_components[component.*m_place] = nullptr;
    component.*m_place = 0;
    ++m_gaps;
}

void StepList::CloseGaps() {
    if (m_gaps * 4 < m_components.size()) return;
    size_t end = 1;
    for (size_t place = 1; place < m_components.size(); ++place) {
        Component* component = m_components[place];
        if (!component) continue;
        component->*m_place = static_cast<uint32_t>(end);
        m_components[end++] = component;
    }
    m_components.resize(end);
    m_gaps = 0;
}

template <void (Component::*Step)()>
void StepList::Run(const char* name) {
    CloseGaps();
    const size_t end = m_components.size();
    for (size_t place = 1; place < end; ++place) {
        Component* component = nullptr;
        // One try block for the run of calls between two errors: thousands of steps are empty or nearly so.
        try {
            for (; place < end; ++place) {
                component = m_components[place];
                if (component) (component->*Step)();
            }
        } catch (...) {
            LogStepError(*component, name);
        }
    }
}

StepLists& StepLists::Get() {
    static StepLists lists;
    return lists;
}

namespace {

int LateOrderOf(const ClassTable& componentClass) {
    for (const ClassTable* table = &componentClass; table; table = table->Base()) {
        const Member* order = nullptr;
        table->ForEachMark(nullptr, "LateOrder", [&](const Member& mark) { order = &mark; });
        if (order) return order->number;
    }
    return 0;
}

} // namespace

StepList& StepLists::LateFrameOf(const Component& component) {
    return m_lateFrame.try_emplace(LateOrderOf(component.GetClass()), &Component::m_lateFramePlace).first->second;
}

/// All join by way of the first frames, so that their other steps run in the order in which they were enabled.
void StepLists::Join(Component& component) {
    if (component.m_firstFrame)
        JoinFrames(component);
    else if (component.Has(FrameStep::FirstFrame) || component.Has(FrameStep::Fixed) ||
             component.Has(FrameStep::Frame) || component.Has(FrameStep::LateFrame))
        m_firstFrames.push_back(&component);
}

void StepLists::JoinFrames(Component& component) {
    if (component.Has(FrameStep::Fixed)) m_fixed.Add(component);
    if (component.Has(FrameStep::Frame)) m_frame.Add(component);
    if (component.Has(FrameStep::LateFrame)) LateFrameOf(component).Add(component);
}

void StepLists::Leave(Component& component) {
    if (component.m_fixedPlace) m_fixed.Remove(component);
    if (component.m_framePlace) m_frame.Remove(component);
    if (component.m_lateFramePlace) LateFrameOf(component).Remove(component);
}

void StepLists::RepeatFirstFrame(Component& component) {
    component.m_firstFrame = false;
    if (!component.m_running) return; // due when it is enabled again
    Leave(component);
    m_repeatedFirstFrames.push_back(&component);
}

void StepLists::BeginFrame() {
    m_firstFrames.insert(m_firstFrames.end(), m_repeatedFirstFrames.begin(), m_repeatedFirstFrames.end());
    m_repeatedFirstFrames.clear();
}

void StepLists::RunFirstFrames() {
    // A first-frame step may make more objects; theirs are due before any per-frame step as well.
    for (size_t index = 0; index < m_firstFrames.size(); ++index) {
        const Ref<Component> component = m_firstFrames[index];
        if (!component || !component->m_running || component->m_firstFrame) continue;
        component->m_firstFrame = true;
        if (component->Has(FrameStep::FirstFrame))
            Guarded(*component, "OnFirstFrame", [&] { component->OnFirstFrame(); });
        if (component && component->m_running && component->m_firstFrame) JoinFrames(*component);
    }
    m_firstFrames.clear();
}

void StepLists::RunFixed() {
    m_fixed.Run<&Component::OnFixedStep>("OnFixedStep");
}

void StepLists::RunFrame() {
    m_frame.Run<&Component::OnFrame>("OnFrame");
}

void StepLists::RunLateFrame() {
    for (auto& [order, list] : m_lateFrame)
        list.Run<&Component::OnLateFrame>("OnLateFrame");
}

} // namespace engine
