/*
 * Puts things on another layer for as long as a LayerChange lasts. One list for all of them holds
 * each thing's first layer with the changes over it, so changes to the same thing can end in any
 * order.
 */
#include "effects/layers/LayerChange.h"

#include "assets/pools/HeldCopy.h"
#include "core/util/Overrides.h"

namespace game {

namespace {

struct ChangedThing {
    HeldCopy thing;
    Overrides<int> layer;
};

std::vector<ChangedThing> g_changedThings;

ChangedThing& FindOrAddThing(const engine::Ref<engine::GameObject>& thing) {
    const auto found = std::ranges::find_if(g_changedThings,
                                            [&](const ChangedThing& changed) { return changed.thing.Get() == thing; });
    return found == g_changedThings.end() ? g_changedThings.emplace_back(thing, Overrides(thing->Layer())) : *found;
}

} // namespace

void LayerChange::Begin(const engine::Ref<engine::GameObject>& thing, int layer) {
    End();
    if (!thing) return;
    FindOrAddThing(thing).layer.Change(this, layer);
    thing->SetLayerOfTree(layer);
    m_stageUse.Take(layer);
}

void LayerChange::End() {
    m_stageUse.GiveBack();
    for (auto& [thing, layer] : g_changedThings) {
        if (!layer.IsChangedBy(this)) continue;
        // Remembered before the change ends: a thing that is no longer on this layer was moved by
        // something else and is left there.
        const int shown = layer.value();
        layer.End(this);
        if (thing && thing->Layer() == shown) thing->SetLayerOfTree(layer.value());
    }
    // Dropping unchanged things makes the next Begin read their layer afresh.
    std::erase_if(g_changedThings,
                  [](const ChangedThing& changed) { return !changed.thing || !changed.layer.IsChanged(); });
}

} // namespace game
