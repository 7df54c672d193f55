/// Writes a file piece by piece beside the main thread, which must not wait for the disk. Dropping it ends the writing.
#pragma once

#include "engine/base/Files.h"

#include <memory>
#include <optional>
#include <string>

namespace game {

class BackgroundAppend {
public:
    enum class Start { Anew, AtTheEnd };
    BackgroundAppend(std::string path, Start start);
    ~BackgroundAppend();
    BackgroundAppend(const BackgroundAppend&) = delete;
    BackgroundAppend& operator=(const BackgroundAppend&) = delete;

    /// Waits only while a slow disk has left much unwritten.
    void Add(std::string bytes);
    /// Nothing is left to write, or there was an error.
    bool IsIdle() const;
    /// What went wrong. Nothing is written after that.
    std::optional<engine::FileError> error() const;

private:
    struct State;
    std::shared_ptr<State> m_state;
};

} // namespace game
