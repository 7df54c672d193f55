/// Keeps other runs out of a folder, which it makes, for as long as it lives or its process does.
#pragma once

#include "engine/base/Error.h"

#include <filesystem>
#include <string>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace standin {

class FolderLock {
public:
    explicit FolderLock(const std::string& folder) {
        std::filesystem::create_directories(folder);
        m_file = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
        if (m_file < 0) throw engine::Error("can't lock " + folder);
    }
    ~FolderLock() { close(m_file); }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    void Take() const { flock(m_file, LOCK_EX); }
    bool TakeIfFree() const { return flock(m_file, LOCK_EX | LOCK_NB) == 0; }

private:
    int m_file = -1;
};

} // namespace standin
