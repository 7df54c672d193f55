#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/ObjectStore.h"

namespace engine {

CLASS_TABLE(Component, FIELD(m_enabled))

Component::~Component() = default;

const std::string& Component::Name() const {
    static const std::string none;
    return m_owner ? m_owner->Name() : none;
}

bool Component::IsActiveAndEnabled() const {
    return m_enabled && m_owner && m_owner->IsActive();
}

void Component::SetEnabled(bool enabled) {
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    if (enabled)
        RunEnable();
    else
        RunDisable();
}

void Component::RunCreate() {
    if (m_created || m_destroyed) return;
    m_created = true;
    if (Has(FrameStep::Create)) Guarded(*this, "OnCreate", [this] { OnCreate(); });
}

void Component::RunEnable() {
    if (m_running || m_destroyed || !m_created || !IsActiveAndEnabled()) return;
    m_running = true;
    if (Has(FrameStep::Enable)) Guarded(*this, "OnEnable", [this] { OnEnable(); });
    // The step may have switched itself off.
    if (m_running) StepLists::Get().Join(*this);
}

void Component::RunDisable() {
    if (!m_running) return;
    m_running = false;
    StepLists::Get().Leave(*this);
    if (Has(FrameStep::Disable)) Guarded(*this, "OnDisable", [this] { OnDisable(); });
}

void Component::RepeatFirstFrame() {
    if (m_firstFrame && Has(FrameStep::FirstFrame)) StepLists::Get().RepeatFirstFrame(*this);
}

} // namespace engine
