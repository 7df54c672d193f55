/// The short captions that an action shows over its actor, and the view that keeps them for use.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "engine/math/Color.h"
#include "screens/battle/CaptionPool.h"

namespace engine {
class Animator;
class AnimatorController;
} // namespace engine

namespace game {

class AbilityAlarmPoolUI;
class LocalizeText;
class MUFollowWorldTransform;
class QZActor;

class AbilityAlarmHUD : public ViewControllerInGame {
    ENGINE_CLASS(AbilityAlarmHUD, ViewControllerInGame)

public:
    /// Without a pool it shows nothing.
    static void CreateAbilityAlarm(std::int32_t aniType, const engine::Ref<QZActor>& attachActor,
                                   const std::string& stringID, const engine::Color& topColor,
                                   const engine::Color& bottomColor);

    // These open the pool before the battle begins.

    static void Cache() { CacheBattleView("AbilityAlarmPoolUI"); }
    static engine::Routine CacheAsync() { return CacheBattleViewAsync("AbilityAlarmPoolUI"); }

    void OpenUI(std::int32_t aniType, const engine::Ref<QZActor>& attachActor, const std::string& stringID,
                const engine::Color& topColor, const engine::Color& bottomColor,
                const engine::Ref<AbilityAlarmPoolUI>& parentPoolBase);

    const engine::Ref<engine::CanvasGroup>& groupBase() const { return m_groupBase; }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    /// Gives the seconds that the motion takes.
    float Play(std::int32_t aniType);

    std::vector<engine::AssetRef<engine::AnimatorController>> alarmController; // by animation type
    float duplicatePivotOffset = 10.0f; // how far each alarm that the actor has already lifts a new one

    engine::Ref<MUFollowWorldTransform> m_followBase;
    engine::Ref<LocalizeText> m_text3D;
    engine::Ref<engine::Animator> m_animator;
    Held<QZActor> m_attachActor;
    DeltaImp m_delta = DeltaImp::zero();
    engine::Ref<AbilityAlarmPoolUI> m_parentPoolBase;
    engine::Ref<engine::CanvasGroup> m_groupBase;
    bool m_doOpen = false;
};

class AbilityAlarmPoolUI : public CaptionPool<AbilityAlarmPoolUI, AbilityAlarmHUD, 30> {
    ENGINE_CLASS(AbilityAlarmPoolUI, ViewControllerInGame)

public:
    static void CreateAbilityAlarm(std::int32_t aniType, const engine::Ref<QZActor>& attachActor,
                                   const std::string& stringID, const engine::Color& topColor,
                                   const engine::Color& bottomColor);
    void Create(std::int32_t aniType, const engine::Ref<QZActor>& attachActor, const std::string& stringID,
                const engine::Color& topColor, const engine::Color& bottomColor);

    using ViewControllerInGame::Destroy;
    /// Takes an alarm back; it is the next one to be used.
    void Destroy(const engine::Ref<AbilityAlarmHUD>& textBase);
};

} // namespace game
