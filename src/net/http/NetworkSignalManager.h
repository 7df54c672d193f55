/// A small sign that shows while anybody talks to a server. Each show wants a hide of the same name.
#pragma once

#include "core/ComponentEx.h"

#include <map>

namespace game {

class NetworkSignalManager : public ComponentEx {
    ENGINE_CLASS(NetworkSignalManager, ComponentEx)

public:
    /// True when nobody had asked for the sign before.
    bool ShowNetworkSignal(const std::string& name);
    /// True when nobody asks for it any more.
    bool HideNetworkSignal(const std::string& name);
    int signalCount() const { return static_cast<int>(m_Counts.size()); }

    // Whoever asks for it.
    void Show();
    void Hide();

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> signal;

    std::map<std::string, int> m_Counts;
};

} // namespace game
