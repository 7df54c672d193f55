/// Which loaded assets stay when the scene changes, and so which bundles.
#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

class DontDestroyManager : public Singleton<DontDestroyManager> {
    friend Singleton;

public:
    /// Who holds the asset.
    enum class PoolType : int32_t { None, SceneObject, Action, AITrigger };

    void Initialization() override;
    void Finalization() override;

    /// The system has warned of low memory at least once. Nothing is freed for it.
    bool lowMemoryWarning() const { return m_lowMemoryWarning; }

    /// Keeps the asset of that path, which came from that bundle.
    void Add(PoolType poolType, const std::string& filePath, const std::string& patchInfoName);
    /// By the file's name without folder and extension.
    bool NeedDontDestroy(PoolType poolType, std::string_view fileName) const;
    bool NeedDontUnload(const std::string& patchInfoName) const;

    /// Gives up all assets of that kind and has their holder free them.
    void Free(PoolType poolType);
    void Reset();

private:
    struct ResourceInfo {
        std::string filePath;
        std::string fileName;
        std::string patchInfoName;
    };

    DontDestroyManager() = default;
    void OnLowMemory();

    engine::OrderedMap<PoolType, std::vector<ResourceInfo>> m_resources;
    std::unordered_map<std::string, int> m_keptInBundle;
    bool m_lowMemoryWarning = false;
};

} // namespace game
