/// The listeners that want to hear what a plug-in reports, in the order in which they asked.
#pragma once

#include <algorithm>
#include <vector>

namespace game {

/// A listener takes itself off the list before it ends.
template <class Listener>
class Listeners {
public:
    /// False for one that is on the list already.
    bool Add(Listener& listener) {
        if (Holds(&listener)) return false;
        m_listeners.push_back(&listener);
        return true;
    }
    /// False for one that isn't on the list.
    bool Remove(Listener& listener) { return std::erase(m_listeners, &listener) > 0; }

    /// A listener that is removed meanwhile isn't told any more, and one that is added hears the next report.
    template <class Method, class... Arguments>
    void Tell(Method method, Arguments&&... arguments) const {
        for (Listener* listener : std::vector(m_listeners))
            if (Holds(listener)) (listener->*method)(arguments...);
    }

private:
    bool Holds(Listener* listener) const { return std::ranges::find(m_listeners, listener) != m_listeners.end(); }

    std::vector<Listener*> m_listeners;
};

} // namespace game
