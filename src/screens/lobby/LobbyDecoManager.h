/// The named slots that the lobby's decorations stand in: one for each kind of furniture ("wall", "floor"), the shelves
/// "trophy1" to "trophy4", "tier", and any with "goods" in its name. The stage's triggers make them.
#pragma once

#include "screens/lobby/LobbyDecoProp.h"
#include "state/LobbyDeco.h"
#include "tables/TableEnum.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class LobbyDecoManager : public ComponentEx {
    ENGINE_CLASS(LobbyDecoManager, ComponentEx)

public:
    using Prop = engine::Ref<LobbyDecoProp>;
    using Renderers = LobbyDecoProp::Renderers;

    static constexpr std::string_view KEY_TROPHY = "trophy";
    static constexpr std::string_view KEY_TIER = "tier";
    static constexpr std::string_view KEY_GOODS = "goods";
    static constexpr int MAX_TROPHY_CNT = 4;
    static constexpr int START_TROPHY_INDEX = 1;
    static constexpr int InvalidTrophyIndex = -1;

    /// "lightmain"
    static std::string SlotName(TableEnum::decoType type);
    /// "trophy1" for START_TROPHY_INDEX.
    static std::string TrophySlotName(int number);
    /// Empty for an item that is neither furniture nor a trophy.
    static std::string GetPrefabPath(const std::shared_ptr<ItemData>& itemData);

    static bool IsSameLobbyGroupByType(const LobbyDeco& dicDeco, TableEnum::decoType deco, std::int32_t checkGroupID);
    /// Whether enough of the furniture belongs to that set.
    static bool CheckLobbyFullSet(const LobbyDeco& dicDeco, std::int32_t checkGroupID);

    // Slots. A name that has none does nothing, and gives an absent slot.

    /// A slot that is there stays as it is. Without a pivot the new one stands at the origin.
    void Init(const std::string& name, const TriggerEventArea* pivot);
    Prop GetProp(const std::string& name) const;
    Prop BuildProp(const std::string& name, const DecoContent& content);
    engine::Routine BuildPropAsync(std::string name, DecoContent content,
                                   std::function<void(const Prop&)> callback = {});
    void ReleaseProp(const std::string& name);
    /// Empties the slots that the map doesn't name. Those of goods stay, since the triggers fill them.
    void ReleasePropsNotIn(const LobbyDeco& deco);
    /// Builds and selects the slot, and brings the mirrors up to date.
    void ChangeProp(const std::string& name, const std::shared_ptr<ItemData>& item,
                    const Renderers& stageReflectionRenderers);
    void SelectProp(const std::string& name) { selectedProp = GetProp(name); }
    void UnselectProp() { selectedProp = nullptr; }
    void SetDayNightConfig();
    /// Destroys all slots.
    void Clear();

    // Trophies.

    /// From 0; InvalidTrophyIndex when no shelf is free.
    int GetTrophyEmptySlotIndex() const;
    /// Empty for one that isn't shown.
    std::string GetTrophySlotName(const ItemData& itemData) const;
    /// Puts the trophy on the first free shelf; false without one.
    bool SetTrophy(const std::shared_ptr<ItemData>& itemData);

    // Close-ups.

    /// Fades out what is in the camera's view up to the distance. What an earlier call has faded is forgotten.
    void CullingFrustum(float distance, float duration);
    void RestoreCulledObject(float duration);

    // Mirrors among the decorations.

    using RenderersOfProps = std::vector<std::pair<Prop, Renderers>>;
    /// What can be mirrored of each slot.
    RenderersOfProps ReflectionRendererList() const;
    /// Lets that slot mirror all others.
    static void AddReflectionByDecoRenders(const Prop& prop, const RenderersOfProps& rendererList);
    void AddReflectionToDecoByRenders();
    void AddReflectionAll(const Renderers& rendererList);
    void RemoveReflectionAll(const Renderers& rendererList);

protected:
    void OnFirstFrame() override;

private:
    engine::OrderedMap<std::string, Prop> dicDeco;
    Prop selectedProp;
    std::vector<Prop> listCulledObj;
    engine::Ref<engine::Camera> mainCamera;
};

} // namespace game
