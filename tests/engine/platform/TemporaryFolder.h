/// A folder of its own for one test, gone with it.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

class TemporaryFolder {
public:
    TemporaryFolder() {
        // mkdtemp writes the final name over the six X in place, so it needs a string that can be
        // changed.
        std::string name = (std::filesystem::temp_directory_path() / "platform-XXXXXX").string();
        m_path = mkdtemp(name.data());
    }
    ~TemporaryFolder() { std::filesystem::remove_all(m_path); }
    // A copy would remove the folder while the other object still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& Path() const { return m_path; }

    // The name may contain folders, which are made as needed; a file already there is replaced.
    // Returns the full path.
    std::string Write(const std::string& name, const std::string& text) const {
        const std::filesystem::path path = std::filesystem::path(m_path) / name;
        std::filesystem::create_directories(path.parent_path());
        // The unnamed stream closes at the end of this statement, so the text is written out
        // before the path is returned.
        std::ofstream(path, std::ios::binary) << text;
        return path.string();
    }

private:
    std::string m_path;
};

// A file that can't be opened gives an empty string.
inline std::string ReadText(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}
