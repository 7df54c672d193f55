#include "net/http/NetworkSignalManager.h"

#include "core/scene/SceneObjects.h"

namespace game {

CLASS_TABLE(NetworkSignalManager, FIELD(signal))

void NetworkSignalManager::OnCreate() {
    ComponentEx::OnCreate();
    Hide();
}

bool NetworkSignalManager::ShowNetworkSignal(const std::string& name) {
    const bool isFirst = m_Counts.empty();
    ++m_Counts[name];
    if (isFirst) Show();
    return isFirst;
}

bool NetworkSignalManager::HideNetworkSignal(const std::string& name) {
    if (const auto count = m_Counts.find(name); count != m_Counts.end() && --count->second == 0) m_Counts.erase(count);
    if (m_Counts.empty()) Hide();
    return m_Counts.empty();
}

void NetworkSignalManager::Show() {
    SundriesFunc::SetActive(signal, true);
}

void NetworkSignalManager::Hide() {
    SundriesFunc::SetActive(signal, false);
}

} // namespace game
