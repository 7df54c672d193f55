/*
 * Destroys loaded assets that nothing in use refers to. Use starts from objects outside the assets
 * and from holds that no asset accounts for, and spreads through the references of each asset
 * found used. Assets that only refer to each other are therefore let go. The table of loaded
 * assets is copied into a list, the search runs over that list, and only after it has ended is
 * anything destroyed.
 */
#include "engine/content/AssetLinks.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/objects/LiveObjects.h"
#include "engine/platform/MainThreadQueue.h"

namespace engine {

namespace {

/// The asset that an object is a part of, or the object itself.
Object& WholeOf(Object& part) {
    const auto* component = part.As<Component>();
    GameObject* object = component ? &component->Owner() : part.As<GameObject>();
    if (!object) return part;
    while (GameObject* parent = object->Parent().Get())
        object = parent;
    return *object;
}

/// Finds the assets that something still refers to.
class UseSearch {
public:
    explicit UseSearch(const std::vector<Ref<Object>>& assets) {
        for (const Ref<Object>& asset : assets)
            m_isUsed.emplace(asset.Get(), false);
    }

    void Run() {
        // What one asset holds of another counts only if that one is used itself.
        std::unordered_map<uint32_t, uint32_t> holdsOfAssets;
        const ReferenceVisitor count = [&](ValueKind kind, AnyRef& reference) {
            if (kind == ValueKind::AssetReference && reference) ++holdsOfAssets[reference.Slot()];
            return false;
        };
        for (const auto& [asset, isUsed] : m_isUsed)
            VisitReferencesOfTree(*asset, count);

        VisitLiveObjects([&](Object& object) {
            const uint32_t slot = AnyRef(&object).Slot();
            const uint32_t holds = detail::g_objectSlots[slot].holds;
            // With 3 holds on an object and 2 of them found within assets, the third comes from
            // elsewhere, so the object is used. Two assets that hold only each other have 1 hold
            // and a count of 1 each, and stay unmarked here.
            if (holds > 0 && holds > holdsOfAssets[slot]) Use(object);
            // Parts of assets are left out, as their references count only once the asset is
            // marked and taken from `m_toVisit`.
            if (!m_isUsed.contains(&WholeOf(object))) VisitReferences(object, m_visit);
        });
        while (!m_toVisit.empty()) {
            Object* asset = m_toVisit.back();
            m_toVisit.pop_back();
            VisitReferencesOfTree(*asset, m_visit);
        }
    }

    bool IsUsed(Object* asset) const { return m_isUsed.at(asset); }

private:
    void Use(Object& object) {
        const auto found = m_isUsed.find(&WholeOf(object));
        // Marking before queuing lets an asset in only once, so circles of references come to an
        // end.
        if (found == m_isUsed.end() || found->second) return;
        found->second = true;
        m_toVisit.push_back(found->first);
    }

    std::unordered_map<Object*, bool> m_isUsed;
    std::vector<Object*> m_toVisit;
    // Captures `this`, so the search must stay where it was built.
    const ReferenceVisitor m_visit = [this](ValueKind, AnyRef& reference) {
        if (Object* object = reference.GetObject()) Use(*object);
        return false;
    };
};

} // namespace

void Resources::UnloadUnused() {
    // Inside a load its assets aren't connected yet.
    if (AssetLinks::IsInBatch()) return MainThreadQueue::Post(UnloadUnused);

    std::erase_if(LoadedAssets(), [](const auto& entry) { return !entry.second.asset; });
    std::vector<Ref<Object>> assets;
    for (const auto& [object, loaded] : LoadedAssets())
        assets.push_back(loaded.asset);

    UseSearch search(assets);
    search.Run();
    std::erase_if(assets, [&](const Ref<Object>& asset) { return search.IsUsed(asset.Get()); });
    for (const Ref<Object>& unused : assets)
        DestroyNow(unused);
}

} // namespace engine
