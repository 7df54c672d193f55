/// Makes, lists and ends the overlays that fill the game camera's picture.
///
///     const int id = LayerEffectMng::Instance().Create<LEFadeInOut>(LayerType::Top)->Initialize(1, black, curve, {});
///     LayerEffectMng::Instance().DestroyByUniqueID(id); // or let it run out
#pragma once

#include "core/Singleton.h"
#include "engine/classes/EnumTable.h"

namespace game {

class LEBase;

class LayerEffectMng : public Singleton<LayerEffectMng> {
    friend Singleton;

public:
    /// What the overlay is drawn after.
    enum class LayerType : std::int32_t { Root = 0, NextBackground = 1, NextActor = 2, Top = 3 };

    /// How far beyond the camera's near plane overlays stand.
    static constexpr float layerEffectCameraNearDistance = 5.0f;

    /// The number of "EffectLayer0" to "EffectLayer3".
    static int RenderLayerOf(LayerType layerType);

    /// Takes an effect from the pool of its kind. The caller starts it at once, with its `Initialize`.
    template <class T>
    engine::Ref<T> Create(LayerType layerType) {
        const engine::Ref<T> effect = TakeFromPool(T::Class(), &T::InitializeMaterial)->template GetComponent<T>();
        Create(layerType, effect);
        return effect;
    }
    /// Takes in an effect that was made elsewhere.
    void Create(LayerType layerType, const engine::Ref<LEBase>& leBase);

    engine::Ref<LEBase> FindEffect(int effectUniqueID) const;
    template <class T>
    engine::Ref<T> FindEffect(int effectUniqueID) const {
        return static_cast<T*>(FindEffect(effectUniqueID, T::Class()));
    }

    void Destroy(engine::Ref<LEBase> leBase);
    void DestroyByUniqueID(int uniqueID) { Destroy(FindEffect(uniqueID)); }

    /// The oldest first.
    const std::vector<engine::Ref<LEBase>>& listEffect() const { return m_listEffect; }
    /// The highest that is in use.
    LayerType currentTopLayer() const { return m_currentTopLayer; }
    void RefreshTopLayer();

private:
    LayerEffectMng() = default;

    static engine::Ref<engine::GameObject> TakeFromPool(const engine::ClassTable& kind, void (*initializeMaterial)());
    LEBase* FindEffect(int effectUniqueID, const engine::ClassTable& kind) const;

    std::vector<engine::Ref<LEBase>> m_listEffect;
    LayerType m_currentTopLayer = LayerType::Root;
};
ENGINE_ENUM(LayerEffectMng::LayerType)

} // namespace game
