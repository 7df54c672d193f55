/// Loads each unit script once, and hands every unit a clone of its own.
///
/// Clones can be made ahead, while the pools are warmed, so that a unit that is created in battle only takes one.
#pragma once

#include "assets/loader/ResMng.h"
#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/Routine.h"

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {
class TextAsset;
} // namespace engine

namespace game {

class LoadTrigger;
class QZAITriggerSystem;

class QZAITriggerContainer : public Singleton<QZAITriggerContainer> {
    friend Singleton;

public:
    using System = std::shared_ptr<QZAITriggerSystem>;
    using Loaded = std::function<void(const System& system)>;
    using PoolType = DontDestroyManager::PoolType;

    void Finalization() override;

    // A system is always handed out: an empty one for a script that can't be loaded, which is tried again next time.
    // `preAllocCloneCount` clones are made ahead if the script is loaded by this request.

    System LoadAI(const engine::Ref<engine::TextAsset>& textAsset, int preAllocCloneCount = 0);
    System LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep, int preAllocCloneCount = 0);
    /// One such load runs at a time; the others wait for it.
    engine::Routine LoadAIAsync(const engine::Ref<engine::TextAsset>& textAsset, Loaded callback,
                                int preAllocCloneCount = 0);
    engine::Routine LoadAIAsync(const std::string& assetPath, PoolType poolType, ResMng::Keep keep, Loaded callback,
                                int preAllocCloneCount = 0);

    // Scripts are known by their file's name, without folder and extension.

    bool ExistAI(std::string_view fullPathName) const;
    /// Makes one more clone ahead, of a script that is loaded.
    void AllocCloneAI(std::string_view fullPathName);
    void AllocCloneAI(const engine::Ref<engine::TextAsset>& textAsset);

    /// Empties a system that was handed out. It isn't used again.
    void FreeAI(const System& triggerSystem);
    /// Drops a script and the clones that wait. Those that were handed out go on.
    void Free(const std::string& fileName);
    /// Drops the scripts that aren't kept across scenes.
    void ResetPool();

private:
    struct ContainerInfo {
        System triggerSystem; ///< the master: only cloned, never run
        std::deque<System> listAllocPreCloneTrigger;
    };

    QZAITriggerContainer() = default;

    System HandOut(const LoadTrigger& loader, int preAllocCloneCount);
    engine::Routine HandOutAsync(std::unique_ptr<LoadTrigger> loader, Loaded callback, int preAllocCloneCount);
    void Store(const std::string& assetName, System master, int preAllocCloneCount);
    void AllocClone(const std::string& assetName);
    System TakeClone(const std::string& assetName);

    engine::OrderedMap<std::string, ContainerInfo> m_dicContainer;
    bool m_doLoadingTrigger = false;
};

} // namespace game
