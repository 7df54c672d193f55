/// Pools of plain objects. A record comes back as its last user left it.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace game {

/// Empties all shared class pools at once, as a scene change does.
class ClassPoolCleaner {
public:
    static void Add(std::function<void()> clear) { OnCheckForLeaks().push_back(std::move(clear)); }
    static void ClearLeaks() {
        for (const std::function<void()>& clear : OnCheckForLeaks())
            clear();
    }

private:
    static std::vector<std::function<void()>>& OnCheckForLeaks() {
        static std::vector<std::function<void()>> calls;
        return calls;
    }
};

template <class T>
class ClassPool {
public:
    using Action = std::function<void(T&)>;

    explicit ClassPool(Action actionOnGet = {}, Action actionOnRelease = {})
        : m_actionOnGet(std::move(actionOnGet)), m_actionOnRelease(std::move(actionOnRelease)) {}

    /// How many it has made since it was last cleared.
    int countAll() const { return m_countAll; }
    int countInactive() const { return static_cast<int>(m_idle.size()); }
    int countActive() const { return countAll() - countInactive(); }

    /// The one that was released last, or a new one.
    std::shared_ptr<T> Get() {
        if (m_idle.empty()) {
            m_idle.push_back(std::make_shared<T>());
            ++m_countAll;
        }
        std::shared_ptr<T> element = std::move(m_idle.back());
        m_idle.pop_back();
        if (m_actionOnGet) m_actionOnGet(*element);
        return element;
    }

    void Release(std::shared_ptr<T> element) {
        if (m_actionOnRelease) m_actionOnRelease(*element);
        m_idle.push_back(std::move(element));
    }

    void Clear() {
        m_countAll = 0;
        m_idle.clear();
    }

private:
    std::vector<std::shared_ptr<T>> m_idle;
    Action m_actionOnGet;
    Action m_actionOnRelease;
    int m_countAll = 0;
};

/// The one pool of a class that the whole process shares.
template <class T>
class ClassPoolGenerator {
public:
    static std::shared_ptr<T> Get() { return Pool().Get(); }
    static void Release(std::shared_ptr<T> element) { Pool().Release(std::move(element)); }

private:
    static ClassPool<T>& Pool() {
        static ClassPool<T> pool = [] {
            ClassPoolCleaner::Add([] { Pool().Clear(); });
            return ClassPool<T>();
        }();
        return pool;
    }
};

} // namespace game
