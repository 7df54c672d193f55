/// Small records that a battle takes and gives back many times a second: `struct Hit : SimplePoolBase<Hit>`.
#pragma once

#include <algorithm>
#include <deque>
#include <vector>

namespace game {

/// Records live as long as the process, and come back as their last user left them.
template <class T>
class SimplePoolBase {
public:
    /// The one that was given back last.
    static T* Create() {
        Initialize();
        T* record = Pool().listQueue.back();
        Pool().listQueue.pop_back();
        return record;
    }

    /// A record that is given back twice is held once.
    static void Remove(T* record) {
        if (std::ranges::count(Pool().listQueue, record) == 0) Pool().listQueue.push_back(record);
    }

    /// Makes ten more when none is spare.
    static void Initialize() {
        if (!Pool().listQueue.empty()) return;
        for (int count = 0; count < 10; ++count)
            Pool().listQueue.push_back(&Pool().all.emplace_back());
    }

private:
    struct Records {
        std::deque<T> all;
        std::vector<T*> listQueue;
    };

    static Records& Pool() {
        static Records& records = *new Records;
        return records;
    }
};

} // namespace game
