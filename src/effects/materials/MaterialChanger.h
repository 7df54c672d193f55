/// Puts effect materials on an actor or a prop for a while: a tint, a glow around it, a fade.
///
///     if (auto* glow = changer->AddMaterialEffect("Object_OutlineEffect", MaterialLayer::Post, shader))
///         glow->SetColor("_OutlineColor", gold);
///     changer->ApplyMaterialEffect("Object_OutlineEffect", 0.5f, curve, false);
///
/// Which effect may start over another is for the caller to decide.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "core/util/Overrides.h"
#include "effects/materials/MadeMaterials.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/math/Curve.h"
#include "tables/TableEnum.h"

#include <deque>
#include <optional>

namespace game {

class ActorShadowControl;
class QZActor;

enum class MaterialLayer : std::int32_t {
    Body = 0,    ///< Materials whose shader has no "Outline" in its name.
    Outline = 1, ///< The others.
    Post = 2,    ///< One more material on each renderer, drawn last.
};
ENGINE_ENUM(MaterialLayer)

/// Animates a material in step with an actor's actions.
class IMaterialAffectedByFrameRate {
public:
    virtual void OnChangeFrameRate(float fps) = 0;

protected:
    ~IMaterialAffectedByFrameRate() = default;
};

/// Keeps the renderer on its object, or one of its materials, out of every change.
class UnaffectedMaterialChangeRenderer : public engine::Component {
    ENGINE_CLASS(UnaffectedMaterialChangeRenderer, engine::Component)

public:
    static constexpr std::int32_t WholeRenderer = -1;

    std::int32_t unaffectedMaterialIndex = WholeRenderer;
};

/// The effect that belongs to a tribe.
struct MaterialEffectInfo {
    ENGINE_RECORD(MaterialEffectInfo)

    TableEnum::TRIBE tribe{};
    engine::AssetRef<engine::GameObject> prefab;
};

class MaterialChanger : public ComponentEx {
    ENGINE_CLASS(MaterialChanger, ComponentEx)

public:
    using Materials = std::vector<engine::Ref<engine::Material>>;

    /// The effect that also gets its `diffuseColor`, faded, as "_MainColor".
    static constexpr std::string_view DiffuseEffect = "Object_DiffuseEffect";

    /// Lives as long as its changer.
    class MaterialEffect {
    public:
        // These write to all of the effect's materials, whether or not it runs.

        void SetTexture(engine::PropertyName propName, const engine::Ref<engine::Texture>& texture) const;
        void SetColor(engine::PropertyName propName, const engine::Color& color) const;
        void SetFloat(engine::PropertyName propName, float value) const;

        /// One for each default material of its layer; without those, one for each renderer.
        const Materials& listMaterial() const { return m_materials.All(); }

        MaterialLayer layer = MaterialLayer::Body;
        std::string name;
        bool isApply = false;
        bool isLoop = false;
        std::optional<engine::Curve> curve; ///< From the start at 0 to the end at 1; none stays at 1.
        DeltaImp durationImp = DeltaImp::zero();
        std::string shaderName;
        engine::Color diffuseColor;

    private:
        friend MaterialChanger;

        MadeMaterials m_materials;
    };

    /// Gathers the skinned renderers of that tree; the plain ones where it has none.
    void Initialize(const engine::GameObject& targetObject);
    /// To be called after the meshes were exchanged. The new materials of an effect show from its next start on.
    void RecalculateMaterials();

    /// Null when the layer has an effect of that name already.
    MaterialEffect* AddMaterialEffect(std::string_view name, MaterialLayer type,
                                      const engine::Ref<engine::Shader>& shader);
    /// Starts the first effect of that name, in place of whatever its layer shows. Null if there is none.
    MaterialEffect* ApplyMaterialEffect(std::string_view name, float duration,
                                        const std::optional<engine::Curve>& fadeCurve, bool loop);
    /// Starts the effects of that name on every layer that has one.
    std::vector<MaterialEffect*> ApplyAllMaterialEffect(std::string_view name, float duration,
                                                        const std::optional<engine::Curve>& fadeCurve, bool loop);
    /// The effects' layers go back to the default materials, also where a later effect has taken over.
    void RevertMaterialEffect(std::string_view name);
    void RevertAllMaterialEffect();

    MaterialEffect* GetMaterialData(std::string_view name);
    MaterialEffect* GetMaterialData(std::string_view name, MaterialLayer layer);
    std::vector<MaterialEffect*> GetAllMaterialData(std::string_view name);

    // The materials that a layer shows now, be they an effect's or the defaults. The first with the property is read.

    void SetTextureFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName,
                                     const engine::Ref<engine::Texture>& texture);
    void SetColorFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName, const engine::Color& color);
    void SetFloatFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName, float value);
    engine::Ref<engine::Texture> GetTextureFromCurrentEffect(MaterialLayer layerType,
                                                             engine::PropertyName propName) const;
    engine::Color GetColorFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName) const;
    float GetFloatFromCurrentEffect(MaterialLayer layerType, engine::PropertyName propName) const;

    /// Sets the outlines that show, until the owner restores them or the actor goes to its pool. Of several widths the
    /// latest shows. To be called again each frame, for an effect may show others.
    void ChangeOutlineWidth(const void* owner, float width);
    void RestoreOutlineWidth(const void* owner);
    void RestoreAllOutlineWidths();

    void OnChangeFrameRate(bool isMixedAction, float fps);
    /// Writes what the layers show onto the renderers.
    void UpdateMaterials();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static constexpr std::int32_t NothingUnaffected = -2;

    /// Where a default material was found.
    struct Place {
        size_t renderer;
        size_t slot;
    };

    void Gather(const engine::Ref<engine::Renderer>& renderer);
    void TakeEffectsOffRenderers();
    void Start(MaterialEffect& effect, float duration, const std::optional<engine::Curve>& fadeCurve, bool loop);
    void ShowFade(const MaterialEffect& effect);
    void SetVisibility(float fade);
    const Materials& Current(MaterialLayer layer) const;
    engine::Ref<engine::Material> FindCurrent(MaterialLayer layer, engine::PropertyName propName) const;
    void ShowOutlineWidth();

    // One entry for each renderer.
    std::vector<engine::Ref<engine::Renderer>> listRendererBase;
    std::vector<std::int32_t> listUnaffectedRenderer;
    // The renderers keep these, and destroy those at their end that nobody else holds.
    std::vector<Materials> listAllMaterials;

    engine::OrderedMap<MaterialLayer, Materials> defaultMaterials;
    engine::OrderedMap<MaterialLayer, std::vector<Place>> m_places; // of the default materials, in their order
    engine::OrderedMap<MaterialLayer, Materials> curMaterials;
    std::deque<MaterialEffect> effectMaterials;
    Overrides<float> m_outlineWidth;
    std::vector<std::pair<engine::Ref<engine::Material>, float>> m_ownOutlineWidths; // while it is changed
    engine::Ref<ActorShadowControl> shadowBase;
    engine::Ref<QZActor> actorBase;
    bool firstUpdate = true; // the shadow may still come with the actor's initialization
    std::vector<engine::Ref<engine::Component>> listMaterialAffectedByFrameRateBase;
};

} // namespace game
