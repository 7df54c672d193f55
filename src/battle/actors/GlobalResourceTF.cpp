#include "battle/actors/GlobalResourceTF.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "engine/base/Log.h"
#include "screens/battle/AbilityAlarmHUD.h"
#include "screens/battle/AbilityEffectPoolUI.h"
#include "screens/battle/DamageTextHUD.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace game {

CLASS_TABLE(GlobalResourceTF)

namespace {

/// The player's data can't be brought up without a value, so a missing one is 0.
float ReadValue(const char* key) {
    const THGameConfig* row = GTableMng::Instance().Key2Item<THGameConfig>(key);
    if (!row) engine::Log::Warning(std::string("the game's configuration has no ") + key);
    return row ? row->valueFloat : 0.0f;
}

} // namespace

void GlobalResourceTF::OnCreate() {
    ComponentEx::OnCreate();
    s_instance = this;
    m_runSpeedRatio = ReadValue("RUN_SPEED");
    m_battleRunSpeedRatio = ReadValue("RUN_BATTLE_SPEED");
    m_activeSkillTooltipDelay = ReadValue("SKILLVIEW_PRESSTIME");
    m_tagSkillTooltipDelay = ReadValue("TAG_SKILLVIEW_PRESSTIME");
}

engine::Routine GlobalResourceTF::InitializationAsync(ResourceType resourceType) {
    struct SharedTemplate {
        HeldTemplate GlobalResourceTF::* loaded;
        const char* assetPath;
        int capacities[3]; // by the kind of scene; 0 where it isn't needed
    };
    static constexpr SharedTemplate Templates[] = {
        {&GlobalResourceTF::m_actorShadow, "Assets/Resources/Actor/Shadow/ActorShadowPrefab.prefab", {6, 15, 1}},
        {&GlobalResourceTF::m_tagArea, "Assets/Resources/Effect/0_Prefab_Common/16_Teg_area.prefab", {0, 3, 0}},
        {&GlobalResourceTF::m_tagDot, "Assets/Resources/Effect/0_Prefab_Common/17_Teg_target.prefab", {0, 1, 0}},
        {&GlobalResourceTF::m_playerCharCircle,
         "Assets/Resources/Effect/0_Prefab_Common/31_char_circle.prefab",
         {0, 4, 0}},
        {&GlobalResourceTF::m_enemyCharCircle,
         "Assets/Resources/Effect/0_Prefab_Common/31_char_circle_enemy.prefab",
         {0, 8, 0}}};

    if (static_cast<size_t>(resourceType) >= std::size(Templates->capacities)) co_return;
    const engine::Ref<GlobalResourceTF> self = this;
    for (const SharedTemplate& wanted : Templates) {
        const int capacity = wanted.capacities[static_cast<size_t>(resourceType)];
        if (capacity == 0) continue;
        const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(wanted.assetPath);
        if (!self) co_return;
        this->*wanted.loaded = loaded;
        ObjectPoolMng::Instance().Allocation(loaded, capacity);
    }
    if (resourceType != ResourceType::Battle) co_return;
    co_await DamageTextHUD::CacheAsync();
    co_await AbilityAlarmHUD::CacheAsync();
    co_await AbilityEffectPoolUI::CacheAsync();
}

void GlobalResourceTF::Finalization() {
    for (HeldTemplate* loaded : {&m_actorShadow, &m_tagArea, &m_playerCharCircle}) {
        ObjectPoolMng::Instance().Deallocation(*loaded);
        *loaded = nullptr;
    }
}

} // namespace game
