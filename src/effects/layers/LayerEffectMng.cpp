/*
 * Keeps the list of running overlays and the highest layer among them. Create takes an object from
 * the pool of its kind, names it, puts it on its render layer and counts that layer's use on the
 * stage; Destroy undoes this in turn. Both finish with RefreshTopLayer, so currentTopLayer()
 * follows the list.
 */
#include "effects/layers/LayerEffectMng.h"

#include "assets/pools/ObjectPoolMng.h"
#include "core/scene/SceneObjects.h"
#include "effects/layers/LayerEffects.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/Layers.h"

namespace game {

ENUM_TABLE(LayerEffectMng::LayerType, MEMBER(Root), MEMBER(NextBackground), MEMBER(NextActor), MEMBER(Top))

int LayerEffectMng::RenderLayerOf(LayerType layerType) {
    // A number out of an action file may name no layer.
    return std::max(engine::Layers::Find(engine::Format("EffectLayer{0}", static_cast<int>(layerType))), 0);
}

// The pool goes by the class name. The first request builds the source object, and the material is
// made before the component is added, so that it exists when OnCreate hands it to the renderer.
engine::Ref<engine::GameObject> LayerEffectMng::TakeFromPool(const engine::ClassTable& kind,
                                                             void (*initializeMaterial)()) {
    constexpr int Capacity = 3;
    ObjectPoolMng& pools = ObjectPoolMng::Instance();
    if (!pools.GetLoadedObject(kind.name)) {
        initializeMaterial();
        const engine::Ref<engine::GameObject> source = engine::GameObject::Make(std::string(kind.name));
        source->AddComponent(kind);
        pools.Allocation(source, Capacity, ObjectPoolMng::Source::TakenOver);
    }
    return pools.Instantiate(kind.name);
}

void LayerEffectMng::Create(LayerType layerType, const engine::Ref<LEBase>& leBase) {
    engine::GameObject& object = leBase->Owner();
    object.SetName(engine::Format("LayerEffect_{0}_{1}", engine::EnumText(layerType), "LEBase"));
    object.SetParent(rootHierarchy());
    leBase->m_layerType = layerType;
    object.SetLayerOfTree(RenderLayerOf(layerType));
    leBase->m_layerUse.Take(object.Layer());
    m_listEffect.push_back(leBase);
    RefreshTopLayer();
}

engine::Ref<LEBase> LayerEffectMng::FindEffect(int effectUniqueID) const {
    return FindEffect(effectUniqueID, LEBase::Class());
}

// An id that belongs to an effect of another kind gives null, which makes the cast in the template
// sound.
LEBase* LayerEffectMng::FindEffect(int effectUniqueID, const engine::ClassTable& kind) const {
    for (const engine::Ref<LEBase>& effect : m_listEffect)
        if (effect && effect->uniqueID() == effectUniqueID && effect->GetClass().Is(kind)) return effect.Get();
    return nullptr;
}

// Takes its own reference, because an argument that is itself an entry of the list would change
// while std::erase moves the entries.
void LayerEffectMng::Destroy(engine::Ref<LEBase> leBase) {
    if (!leBase) return;
    leBase->m_layerUse.GiveBack();
    SundriesFunc::Destroy(&leBase->Owner());
    std::erase(m_listEffect, leBase);
    RefreshTopLayer();
}

// Counts afresh from Root: with effects on NextBackground and Top it gives Top, and NextBackground
// once the other has ended.
void LayerEffectMng::RefreshTopLayer() {
    std::erase(m_listEffect, nullptr); // destroyed behind the manager's back
    m_currentTopLayer = LayerType::Root;
    for (const engine::Ref<LEBase>& effect : m_listEffect)
        m_currentTopLayer = std::max(m_currentTopLayer, effect->layerType());
}

} // namespace game
