/// Reads the files that say how clips move their objects, and shares them.
///
/// A file has, in little-endian numbers: its frames a second; the number of tracks; for each its clip's name, the
/// number of samples, and x, y and z of the root from frame 1 on.
#pragma once

#include "core/Singleton.h"
#include "engine/content/TextAsset.h"

#include <map>

namespace game {

class RootMotionMng : public Singleton<RootMotionMng> {
    friend Singleton;

public:
    /// The root's place at each frame; zero at frame 0.
    using Track = std::vector<engine::Vector3>;
    using Tracks = std::map<std::string, Track, std::less<>>; ///< by clip

    // Each takes one reference. None without such an asset; a damaged file raises an Error that names it.

    std::shared_ptr<const Tracks> LoadRootMotion(const engine::Ref<engine::TextAsset>& asset, int& fps);
    std::shared_ptr<const Tracks> LoadRootMotion(const std::string& assetPath, int& fps);

    /// Whether the file is in use, or waiting to be used again.
    bool ExistRootMotion(std::string_view fileName) const;
    void FreeRootMotion(std::string_view fileName);
    /// Gives the reference back, unless the file that these tracks came from has been flushed since.
    void FreeRootMotion(std::string_view fileName, const Tracks& tracks);

    /// Drops every file, for the end of a scene. Holders that are left see no tracks.
    void Flush();
    void FlushWaitDelete();

private:
    struct PreloadData {
        int refCount = 0;
        std::string fileName;
        std::shared_ptr<Tracks> dicRootMotionDatas;
        engine::Ref<engine::GameObject> hierarchy; ///< shows the file in the tree of objects
        int fps = 0;
    };

    RootMotionMng() = default;

    /// None for a file that isn't cached.
    std::shared_ptr<const Tracks> TakeReference(std::string_view fileName, int& fps);
    static PreloadData Read(const engine::TextAsset& asset);

    std::map<std::string, PreloadData, std::less<>> m_dicRootMotions;
    std::vector<PreloadData> m_listWaitDelete;
};

} // namespace game
