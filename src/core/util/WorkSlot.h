/// One of the places for work of a kind, held by a routine for as long as this lives.
#pragma once

namespace game {

class WorkSlot {
public:
    explicit WorkSlot(int& taken) : m_taken(taken) { ++m_taken; }
    ~WorkSlot() { --m_taken; }
    WorkSlot(const WorkSlot&) = delete;
    WorkSlot& operator=(const WorkSlot&) = delete;

private:
    int& m_taken;
};

} // namespace game
