/// One slot of the lobby, and the decoration that stands in it.
///
/// In a decoration's template, renderers with an "@" in their name fade out when they hide a close-up, and those with
/// "VertexLit" in their shader's name are mirrored.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/DeltaImp.h"
#include "effects/materials/MadeMaterials.h"
#include "engine/math/Bounds.h"

namespace engine {
class Renderer;
} // namespace engine

namespace game {

class ItemData;
class PlanarReflection;
class TriggerEventArea;
struct THLobbyDecoTable;

/// A part of a decoration that is there by day only, or by night only.
class LobbyDecoDayNightConfig : public engine::Component {
    ENGINE_CLASS(LobbyDecoDayNightConfig, engine::Component)

public:
    void Excute(bool isDay) { Owner().SetActive(day == isDay); }

private:
    bool day = false;
};

/// A part that can't fade, and is hidden while its decoration is faded out.
class LobbyDecoFadeConfig : public engine::Component {
    ENGINE_CLASS(LobbyDecoFadeConfig, engine::Component)

public:
    void Excute(bool active) { Owner().SetActive(active); }
};

/// What a slot can show: a bare template, a row of THLobbyDecoTable, or an item.
struct DecoContent {
    explicit DecoContent(std::string_view assetPath) : assetPath(assetPath) {}
    DecoContent(std::int32_t decoTableID, std::string_view assetPath)
        : decoTableID(decoTableID), assetPath(assetPath) {}
    explicit DecoContent(std::shared_ptr<ItemData> item);

    std::shared_ptr<ItemData> itemData;
    std::int32_t decoTableID = 0;
    std::string assetPath;
};

class LobbyDecoProp : public ComponentEx {
    ENGINE_CLASS(LobbyDecoProp, ComponentEx)

public:
    using Renderers = std::vector<engine::Ref<engine::Renderer>>;
    enum class Fade { In, Out };

    static constexpr std::int32_t InvalidTableID = 0;

    /// Takes the area's place, direction and size.
    void SetPivot(const TriggerEventArea& pivot);
    const std::string& pivotName() const { return m_pivotName; }

    // What it shows. A template that can't be loaded leaves it empty.

    void SetData(const DecoContent& content);
    engine::Routine SetDataAsync(DecoContent content);
    void Load(const std::string& assetPath);
    /// Builds nothing if the slot is released or filled anew meanwhile.
    engine::Routine LoadAsync(std::string assetPath);
    void Release();

    const std::shared_ptr<ItemData>& itemData() const { return m_itemData; }
    std::int32_t DecoTableID() const { return m_decoTableID; }
    const THLobbyDecoTable* TableData() const;
    /// Whether its row lets it fade when it hides a close-up.
    bool HasVisibleCheck() const;
    engine::Ref<engine::GameObject> goBuild() const { return m_goBuild; }
    /// The bounds of its first renderer, as it was built.
    const engine::Bounds& Bounds() const { return culledBounds; }
    /// Its renderers without those of particles.
    const Renderers& RendererList() const { return propRendererList; }

    void PlayFading(Fade fade, float duration);
    void ExcuteConfigByDayNight(bool day);
    void ExcuteConfigByFading(bool active);

    bool IsPlanarReflection() const;
    void AddReflectionRenderers(const Renderers& renderers);
    void RemoveReflectionRenderers(const Renderers& renderers);

protected:
    void OnDestroy() override;

private:
    using Materials = std::vector<engine::AssetRef<engine::Material>>;
    struct FadingRenderer {
        engine::Ref<engine::Renderer> renderer;
        Materials oriMaterials;
        Materials alphaMaterials;
        bool hasChangedLayer = false;
    };

    void Build(const engine::Ref<engine::GameObject>& loaded);
    void MakeFadingMaterials();
    engine::Routine RunFading(Fade fade);
    void TakeFadingMaterials();
    void RestoreMaterials();
    /// Tells the stage how many uses of the transparent terrain's layer the slot has now.
    void SetLayerUses(int count);
    void Clear();

    std::string m_pivotName;
    std::shared_ptr<ItemData> m_itemData;
    std::int32_t m_decoTableID = InvalidTableID;
    std::uint32_t m_releaseCount = 0;

    engine::Ref<engine::GameObject> m_goBuild;
    engine::Bounds culledBounds;
    Renderers propRendererList;
    std::vector<engine::Ref<LobbyDecoDayNightConfig>> dayNightConfigs;
    std::vector<engine::Ref<LobbyDecoFadeConfig>> fadeConfigs;
    engine::Ref<PlanarReflection> planarReflection;

    std::vector<FadingRenderer> m_fadingRenderers;
    MadeMaterials m_fadingMaterials;
    DeltaImp fadeDelta = DeltaImp::zero();
    engine::RoutineHandle m_fading;
    Fade m_lastFade = Fade::In;
    int m_transparentParts = 0; // renderers that the template has on that layer
    int m_layerUses = 0;
};

} // namespace game
