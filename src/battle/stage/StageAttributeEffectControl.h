/// The dust and the footsteps of a stage: an effect and a sound for each kind of ground, of unit and of movement.
#pragma once

#include "battle/actions/signals/SignalEnums.h"
#include "core/ComponentEx.h"
#include "tables/TableEnum.h"

#include <array>
#include <map>

namespace engine {
class AudioClip;
} // namespace engine

namespace game {

/// Either may be absent.
struct AttributeEffectInfo {
    engine::AssetRef<engine::GameObject> effectLoaded;
    engine::AssetRef<engine::AudioClip> soundLoaded;
};

class StageAttributeEffectControl : public ComponentEx {
    ENGINE_CLASS(StageAttributeEffectControl, ComponentEx)

public:
    /// Loads them by the rows "Ground_Unit" of THStageAttributeEffect.
    void Initialize();
    /// Loads them one after another, by the rows that have the ground's name alone.
    engine::Routine InitializeAsync();

    AttributeEffectInfo GetEffect(TableEnum::UnitAttributeType unitAttributeType, AttributeEventType eventType,
                                  std::uint8_t attr) const;
    /// The offset runs along the target's own axes.
    void CreateEffect(TableEnum::UnitAttributeType unitAttributeType, AttributeEventType eventType, std::uint8_t attr,
                      const engine::GameObject& targetTrans, const engine::Vector3& offset,
                      const engine::Vector3& scale) const;

protected:
    void OnDestroy() override;

private:
    using Key = std::tuple<std::uint8_t, TableEnum::UnitAttributeType, AttributeEventType>;
    struct Entry {
        Key key;
        std::string effectPath;
        std::string soundPath;
    };
    enum class RowKey { GroundAndUnit, Ground };

    std::vector<Entry> ListEntries(RowKey rowKey) const;

    std::map<Key, AttributeEffectInfo> dicAttrEffectInfo;
};

} // namespace game
