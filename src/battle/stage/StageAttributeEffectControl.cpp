/*
 * Finds the effect and the sound that a movement makes on a kind of ground, and plays them at a
 * target. Both ways of loading fill the same map, keyed by ground number, unit type and movement;
 * ListEntries works out the keys and paths from the TileAttribute on the same object and from the
 * effect table. CreateEffect reads only that map, so one of the two has to have run first.
 */
#include "battle/stage/StageAttributeEffectControl.h"

#include "assets/loader/AssetLoads.h"
#include "battle/stage/TileAttribute.h"
#include "core/sound/SoundMng.h"
#include "engine/sound/AudioClip.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"

#include <set>

namespace game {

CLASS_TABLE(StageAttributeEffectControl)

namespace {

// Points at the two columns of a movement, so that one loop turns a row into five entries.
struct AttributeEventColumns {
    AttributeEventType eventType;
    std::string_view THStageAttributeEffect::* effect;
    std::string_view THStageAttributeEffect::* sound;
};

constexpr AttributeEventColumns ColumnsOfEvents[] = {
    {AttributeEventType::Walk, &THStageAttributeEffect::walkEffect, &THStageAttributeEffect::walkSound},
    {AttributeEventType::Run, &THStageAttributeEffect::runEffect, &THStageAttributeEffect::runSound},
    {AttributeEventType::Down, &THStageAttributeEffect::downEffect, &THStageAttributeEffect::downSound},
    {AttributeEventType::Stand, &THStageAttributeEffect::standEffect, &THStageAttributeEffect::standSound},
    {AttributeEventType::KickGround, &THStageAttributeEffect::kickgroundEffect,
     &THStageAttributeEffect::kickgroundSound},
};

} // namespace

// Gives up to 20 entries for a kind of ground, four unit types by five movements. With
// GroundAndUnit each unit type looks for a row of its own; with Ground all four share the row of
// the ground's name, so "Sand" is looked up four times and fills the same paths under four keys.
std::vector<StageAttributeEffectControl::Entry> StageAttributeEffectControl::ListEntries(RowKey rowKey) const {
    const engine::Ref<TileAttribute> tileBase = GetComponent<TileAttribute>();
    if (!tileBase) return {};

    std::vector<Entry> entries;
    std::set<std::uint8_t> grounds;
    for (const TileAttribute::AttributeInfo& ground : tileBase->listAttrInfo) {
        // TileAttribute answers 0 outside its area, so that number gets no effect.
        if (ground.attr == 0) continue;
        // The number is part of the map's key, so a second ground with the same one would replace
        // the first one's effects.
        if (!grounds.insert(ground.attr).second)
            throw engine::Error(Name() + ": two kinds of ground have the number " + std::to_string(ground.attr));
        using enum TableEnum::UnitAttributeType;
        for (const TableEnum::UnitAttributeType unit : {Normal, Heavy, Flying, Slip}) {
            const std::string key = rowKey == RowKey::Ground ? ground.name : ground.name + "_" + engine::EnumText(unit);
            const auto* row = GTableMng::Instance().Key2Item<THStageAttributeEffect>(key);
            if (!row) continue;
            for (const auto& [eventType, effect, sound] : ColumnsOfEvents)
                entries.push_back({{ground.attr, unit, eventType},
                                   SundriesFunc::GetAssetPath(row->*effect, ".prefab"),
                                   SundriesFunc::GetAssetPath(row->*sound, ".ogg")});
        }
    }
    return entries;
}

void StageAttributeEffectControl::Initialize() {
    for (const Entry& entry : ListEntries(RowKey::GroundAndUnit))
        dicAttrEffectInfo[entry.key] = {SundriesFunc::LoadAsset<engine::GameObject>(entry.effectPath),
                                        SundriesFunc::LoadAsset<engine::AudioClip>(entry.soundPath)};
}

// The list is made before the first wait, and an entry can be found only once both of its assets
// have arrived.
engine::Routine StageAttributeEffectControl::InitializeAsync() {
    for (const Entry& entry : ListEntries(RowKey::Ground)) {
        const auto effect = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(entry.effectPath);
        const auto sound = co_await LoadAssetAsyncOperation<engine::AudioClip>::Start(entry.soundPath);
        dicAttrEffectInfo[entry.key] = {effect, sound};
    }
}

void StageAttributeEffectControl::OnDestroy() {
    ComponentEx::OnDestroy();
    dicAttrEffectInfo.clear();
}

AttributeEffectInfo StageAttributeEffectControl::GetEffect(TableEnum::UnitAttributeType unitAttributeType,
                                                           AttributeEventType eventType, std::uint8_t attr) const {
    const auto found = dicAttrEffectInfo.find({attr, unitAttributeType, eventType});
    return found == dicAttrEffectInfo.end() ? AttributeEffectInfo() : found->second;
}

void StageAttributeEffectControl::CreateEffect(TableEnum::UnitAttributeType unitAttributeType,
                                               AttributeEventType eventType, std::uint8_t attr,
                                               const engine::GameObject& targetTrans, const engine::Vector3& offset,
                                               const engine::Vector3& scale) const {
    const AttributeEffectInfo info = GetEffect(unitAttributeType, eventType, attr);
    const engine::Vector3 position = targetTrans.Position() + targetTrans.Rotation() * offset;
    if (const auto effect = SundriesFunc::Instantiate(info.effectLoaded, position, {}, UsePool::No))
        effect->SetLocalScale(engine::Scale(effect->LocalScale(), scale));
    // The sound doesn't depend on the effect: a row may have just one of them.
    if (info.soundLoaded) SoundMng::Instance().PlaySound(info.soundLoaded);
}

} // namespace game
