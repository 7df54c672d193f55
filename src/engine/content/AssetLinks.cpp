/*
 * Lets assets refer to each other before they all exist. Promise hands out a placeholder
 * reference, NoteMade lists objects whose fields may hold one, and when the outermost InBatch
 * ends, Finish walks those objects and swaps the placeholders for what Keep finds. OnLoaded calls
 * follow once the batch is closed. The calls share one global batch without a lock, so they must
 * not run on two threads at once.
 */
#include "engine/content/AssetLinks.h"
#include "engine/base/Log.h"
#include "engine/content/ReferenceWalk.h"

#include <array>
#include <bit>

namespace engine {

namespace {

struct Promised {
    AssetLinks::Link link;
    Ref<Object> asset;
    bool isKept = false;
};

struct Batch {
    int depth = 0;
    std::vector<Promised> promises;
    std::vector<Ref<Object>> made;
};

Batch g_batch;

const Ref<Object>& Keep(size_t index) {
    if (g_batch.promises[index].isKept) return g_batch.promises[index].asset;
    const AssetLinks::Link link = g_batch.promises[index].link; // finding it may add promises
    const Ref<Object> found = link.find ? link.find(link.path, *link.assetClass) : nullptr;
    if (!found && !link.place.empty())
        Log::Warning(link.place + ": there is no " + link.assetClass->name + " \"" + link.path + "\"");
    // Indexed afresh, as the search may have grown the vector and moved its elements. A failed
    // search is kept too, so an absent asset is logged once however many fields hold copies of its
    // promise.
    g_batch.promises[index].asset = found;
    g_batch.promises[index].isKept = true;
    return g_batch.promises[index].asset;
}

/// A promise is written into the reference itself: slot 0, which never holds an object, with its number as generation.
bool Replace(ValueKind kind, AnyRef& reference) {
    if (reference.Slot() != 0 || reference.Generation() == 0) return false;
    // Numbers count from 1: {0, 1} is promise 0, while {0, 0} is a plain empty reference and was
    // left alone above.
    const size_t index = reference.Generation() - 1;
    SetReference(kind, reference, index < g_batch.promises.size() ? AnyRef(Keep(index)) : AnyRef());
    return true;
}

void Finish() {
    // Finding an asset may make further ones, which join the list.
    for (size_t index = 0; index < g_batch.made.size(); ++index)
        if (Object* made = g_batch.made[index].GetObject()) VisitReferencesOfTree(*made, Replace);
    g_batch.promises.clear();
}

} // namespace

void AssetLinks::InBatch(const std::function<void()>& load) {
    ++g_batch.depth;
    try {
        load();
        // Runs while the depth is still 1, so loads that it sets off nest in this batch and add to
        // its lists instead of finishing on their own.
        if (g_batch.depth == 1) Finish();
    } catch (...) {
        Log::CurrentException("loading assets");
    }
    if (--g_batch.depth > 0) return;

    // What was needed first was made last.
    std::vector<Ref<Object>> made = std::exchange(g_batch.made, {});
    for (auto asset = made.rbegin(); asset != made.rend(); ++asset) {
        DataAsset* loaded = *asset ? (*asset)->As<DataAsset>() : nullptr;
        if (!loaded) continue;
        try {
            loaded->OnLoaded();
        } catch (...) {
            Log::CurrentException(std::string(loaded->GetClass().name) + ".OnLoaded");
        }
    }
}

bool AssetLinks::IsInBatch() {
    return g_batch.depth > 0;
}

AnyRef AssetLinks::Promise(Link link) {
    g_batch.promises.push_back({std::move(link), nullptr});
    return std::bit_cast<AnyRef>(std::array<uint32_t, 2>{0, static_cast<uint32_t>(g_batch.promises.size())});
}

void AssetLinks::NoteMade(Object& made) {
    g_batch.made.push_back(&made);
}

} // namespace engine
