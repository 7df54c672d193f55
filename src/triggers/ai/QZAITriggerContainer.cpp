/*
 * Keeps one master system for each script name and gives out clones of it. A request is wrapped in
 * a LoadTrigger, which carries the name and knows how to load the script, at once or over frames.
 * HandOut and HandOutAsync load a master only if the name has no entry; Store then enters it, and
 * TakeClone supplies the caller from that entry. Both paths share the same map, so a script that
 * came in by one is found by the other.
 */
#include "triggers/ai/QZAITriggerContainer.h"

#include "core/util/RaisedFlag.h"
#include "engine/content/TextAsset.h"
#include "triggers/ai/QZAITriggerSystem.h"

namespace game {

/// One request's way to its script.
class LoadTrigger {
public:
    // HandOutAsync destroys its loader through a pointer to this base, which needs a virtual
    // destructor.
    virtual ~LoadTrigger() = default;

    // The key of the script in the container. It has no folder, so "a/Boss" and "b/Boss" share one
    // entry, and whichever is loaded first serves requests for both.
    const std::string& assetName() const { return m_AssetName; }
    virtual void Load(QZAITriggerSystem& system) const = 0;
    virtual engine::Routine LoadAsync(QZAITriggerSystem& system) const = 0;

protected:
    explicit LoadTrigger(std::string_view assetName) : m_AssetName(assetName) {}

private:
    std::string m_AssetName;
};

namespace {

// Keeps its own copies of the arguments, because a load over frames can go on after the caller's
// strings are gone.
class LoadTriggerByAssetPath : public LoadTrigger {
public:
    LoadTriggerByAssetPath(const std::string& assetPath, DontDestroyManager::PoolType poolType, ResMng::Keep keep)
        : LoadTrigger(engine::AssetNameOf(assetPath)), m_assetPath(assetPath), m_poolType(poolType), m_keep(keep) {}

    void Load(QZAITriggerSystem& system) const override { system.Load(m_assetPath, m_poolType, m_keep); }
    engine::Routine LoadAsync(QZAITriggerSystem& system) const override {
        return system.LoadAsync(m_assetPath, m_poolType, m_keep);
    }

private:
    std::string m_assetPath;
    DontDestroyManager::PoolType m_poolType;
    ResMng::Keep m_keep;
};

class LoadTriggerByTextAsset : public LoadTrigger {
public:
    // A null asset gets an empty name here instead of being dereferenced.
    explicit LoadTriggerByTextAsset(const engine::Ref<engine::TextAsset>& textAsset)
        : LoadTrigger(textAsset ? std::string_view(textAsset->Name()) : std::string_view()), m_textAsset(textAsset) {}

    void Load(QZAITriggerSystem& system) const override { system.Load(engine::Ref<engine::TextAsset>(m_textAsset)); }
    engine::Routine LoadAsync(QZAITriggerSystem& system) const override { return system.LoadAsync(m_textAsset); }

private:
    engine::AssetRef<engine::TextAsset> m_textAsset;
};

} // namespace

void QZAITriggerContainer::Finalization() {
    // Scripts that DontDestroyManager wants kept are still in the map after this call.
    ResetPool();
    Singleton::Finalization();
}

// Handing out

auto QZAITriggerContainer::LoadAI(const engine::Ref<engine::TextAsset>& textAsset, int preAllocCloneCount) -> System {
    return HandOut(LoadTriggerByTextAsset(textAsset), preAllocCloneCount);
}

auto QZAITriggerContainer::LoadAI(const std::string& assetPath, PoolType poolType, ResMng::Keep keep,
                                  int preAllocCloneCount) -> System {
    return HandOut(LoadTriggerByAssetPath(assetPath, poolType, keep), preAllocCloneCount);
}

engine::Routine QZAITriggerContainer::LoadAIAsync(const engine::Ref<engine::TextAsset>& textAsset, Loaded callback,
                                                  int preAllocCloneCount) {
    // The loader goes to the heap and into the routine, since it must outlive this call. The forms
    // that load at once can pass a temporary by reference.
    return HandOutAsync(std::make_unique<LoadTriggerByTextAsset>(textAsset), std::move(callback), preAllocCloneCount);
}

engine::Routine QZAITriggerContainer::LoadAIAsync(const std::string& assetPath, PoolType poolType, ResMng::Keep keep,
                                                  Loaded callback, int preAllocCloneCount) {
    return HandOutAsync(std::make_unique<LoadTriggerByAssetPath>(assetPath, poolType, keep), std::move(callback),
                        preAllocCloneCount);
}

// A failed load leaves no entry behind, so the next request for the name comes through the load
// again, and TakeClone has to cope with the missing entry.
auto QZAITriggerContainer::HandOut(const LoadTrigger& loader, int preAllocCloneCount) -> System {
    if (!m_dicContainer.contains(loader.assetName())) {
        const auto master = std::make_shared<QZAITriggerSystem>();
        loader.Load(*master);
        Store(loader.assetName(), master, preAllocCloneCount);
    }
    return TakeClone(loader.assetName());
}

engine::Routine QZAITriggerContainer::HandOutAsync(std::unique_ptr<LoadTrigger> loader, Loaded callback,
                                                   int preAllocCloneCount) {
    // The map is looked at only after the wait, because the load waited for may have been of the
    // same script. Of two requests for one new script, the second then finds the first one's
    // master and just takes a clone. No co_await stands between the end of the wait and the
    // raising of the flag, so no other routine can slip in there.
    while (m_doLoadingTrigger)
        co_await engine::NextFrame();
    if (!m_dicContainer.contains(loader->assetName())) {
        // The flag is tied to this block, which ends before the callback is called. A callback
        // that asks for another script therefore doesn't wait for its own request.
        const RaisedFlag loading(m_doLoadingTrigger);
        const auto master = std::make_shared<QZAITriggerSystem>();
        co_await loader->LoadAsync(*master);
        Store(loader->assetName(), master, preAllocCloneCount);
    }
    const System system = TakeClone(loader->assetName());
    if (callback) callback(system);
}

void QZAITriggerContainer::Store(const std::string& assetName, System master, int preAllocCloneCount) {
    // A master that failed to load is emptied and never entered, so an entry in the map means a
    // loaded script.
    if (!master->isLoaded()) return master->Free();
    Free(assetName); // a load at once may have overtaken one over frames
    m_dicContainer[assetName].triggerSystem = std::move(master);
    // Has to come after the master is entered, as AllocClone looks it up by name. A count of 0 or
    // less makes none.
    for (int made = 0; made < preAllocCloneCount; ++made)
        AllocClone(assetName);
}

auto QZAITriggerContainer::TakeClone(const std::string& assetName) -> System {
    if (!m_dicContainer.contains(assetName)) return std::make_shared<QZAITriggerSystem>();
    ContainerInfo& info = m_dicContainer.at(assetName);
    // With two clones made ahead, the first two requests take those, oldest first, and the third
    // has the master cloned on the spot.
    if (info.listAllocPreCloneTrigger.empty()) return info.triggerSystem->Clone<QZAITriggerSystem>();
    System oldest = std::move(info.listAllocPreCloneTrigger.front());
    info.listAllocPreCloneTrigger.pop_front();
    return oldest;
}

// Clones made ahead

bool QZAITriggerContainer::ExistAI(std::string_view fullPathName) const {
    return m_dicContainer.contains(std::string(engine::AssetNameOf(fullPathName)));
}

void QZAITriggerContainer::AllocCloneAI(std::string_view fullPathName) {
    AllocClone(std::string(engine::AssetNameOf(fullPathName)));
}

void QZAITriggerContainer::AllocCloneAI(const engine::Ref<engine::TextAsset>& textAsset) {
    if (textAsset) AllocClone(textAsset->Name());
}

// Doesn't load anything: for a name without an entry it does nothing.
void QZAITriggerContainer::AllocClone(const std::string& assetName) {
    if (!m_dicContainer.contains(assetName)) return;
    ContainerInfo& info = m_dicContainer.at(assetName);
    info.listAllocPreCloneTrigger.push_back(info.triggerSystem->Clone<QZAITriggerSystem>());
}

// Freeing

void QZAITriggerContainer::FreeAI(const System& triggerSystem) {
    // The system is only emptied. It doesn't go back to the clones that wait, so the next unit
    // gets another one.
    if (triggerSystem) triggerSystem->Free();
}

void QZAITriggerContainer::Free(const std::string& fileName) {
    if (!m_dicContainer.contains(fileName)) return;
    // The entry is moved out and erased before anything is freed, so the map no longer offers the
    // script while its master and clones are being emptied.
    const ContainerInfo info = std::move(m_dicContainer.at(fileName));
    m_dicContainer.erase(fileName);
    info.triggerSystem->Free();
    for (const System& clone : info.listAllocPreCloneTrigger)
        clone->Free();
}

void QZAITriggerContainer::ResetPool() {
    // The names are copied first because Free erases from the map, which must not happen while the
    // loop walks over it.
    std::vector<std::string> fileNames;
    for (const auto& [fileName, info] : m_dicContainer)
        fileNames.push_back(fileName);
    for (const std::string& fileName : fileNames)
        if (!DontDestroyManager::Instance().NeedDontDestroy(PoolType::AITrigger, fileName)) Free(fileName);
}

} // namespace game
