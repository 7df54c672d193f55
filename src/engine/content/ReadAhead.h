/// Loads over frames: files are read and prepared beside the main thread, with all that they refer to, and each frame
/// makes only as many assets as it has time for.
#pragma once

#include "engine/content/AssetLoaders.h"
#include "engine/content/AssetShelf.h"

#include <functional>
#include <set>

namespace engine {

class ReadAhead : public std::enable_shared_from_this<ReadAhead> {
public:
    /// Off, a frame makes all that has been read: how many frames a load takes then doesn't depend on the machine.
    static inline bool isRationed = true;

    /// Reads the file, and makes the assets that it refers to but not what is in it. `whenReady` is called in a later
    /// frame.
    void Start(AssetShelf::Place root, std::function<void()> whenReady);

    bool IsReady() const { return m_ready; }
    /// 0 to 1.
    float Progress() const;

private:
    struct Referred {
        std::shared_ptr<AssetShelf> from;
        AssetPath path;
    };

    void Request(const AssetShelf::Place& place);
    void Finish(const AssetShelf::Place& place, const std::shared_ptr<FileContent>& read);
    void MakeReferred();

    std::function<void()> m_whenReady;
    std::set<AssetShelf::Place> m_requested;
    std::vector<std::shared_ptr<FileContent>> m_reads;
    std::vector<Referred> m_referred; // what is needed first was found last
    size_t m_referredCount = 0;
    std::vector<AssetRef<Object>> m_made;
    bool m_ready = false;
};

std::shared_ptr<AssetLoad> StartAssetLoad(std::shared_ptr<AssetShelf> shelf, std::string path,
                                          const ClassTable& assetClass);

} // namespace engine
