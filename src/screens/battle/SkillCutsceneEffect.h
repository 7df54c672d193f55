/// The banner with a medal's portrait that sweeps over the screen when it uses a great skill.
#pragma once

#include "assets/pools/HeldCopy.h"

#include <functional>

namespace engine {
class MeshRenderer;
} // namespace engine

namespace game {

class LocalizeText;
class QZActor;

class SkillCutsceneEffect : public ComponentEx {
    ENGINE_CLASS(SkillCutsceneEffect, ComponentEx)

public:
    using EffectRef = engine::Ref<SkillCutsceneEffect>;
    /// `Yes` only puts a copy into the object pool, ahead of the battle; there is no effect then.
    enum class AllocOnly { No, Yes };

    /// The actor's action player keeps it and sets its pace; its template ends it.
    /// Absent where the skill has none, or it can't be made.
    static EffectRef Create(const engine::Ref<QZActor>& parentActor, std::int32_t cutsceneTableID, AllocOnly allocOnly);
    /// Starts itself, on the shared runner.
    static engine::RoutineHandle CreateAsync(engine::Ref<QZActor> parentActor, std::int32_t cutsceneTableID,
                                             AllocOnly allocOnly, std::function<void(const EffectRef&)> callback = {});
    static void StopActiveEffect();
    /// The one that was made last.
    static EffectRef activedEffect() { return s_activedEffect; }

    void Initialize(std::int32_t cutsceneTableID);

private:
    static EffectRef CreateFrom(const engine::Ref<engine::GameObject>& loaded, const engine::Ref<QZActor>& parentActor,
                                std::int32_t cutsceneTableID, AllocOnly allocOnly);
    static engine::Routine LoadAndCreate(engine::Ref<QZActor> parentActor, std::int32_t cutsceneTableID,
                                         AllocOnly allocOnly, std::function<void(const EffectRef&)> callback);

    engine::Ref<engine::MeshRenderer> portraitRenderBase;
    engine::Ref<LocalizeText> skillNameText;

    static inline Held<SkillCutsceneEffect> s_activedEffect;
};

} // namespace game
