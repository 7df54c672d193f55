/// Object templates that many actors of a scene share, with their pools, and a few values that tune actors.
#pragma once

#include "core/ComponentEx.h"
#include "core/ITFBase.h"

namespace game {

class GlobalResourceTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(GlobalResourceTF, ComponentEx)

public:
    using Template = engine::Ref<engine::GameObject>;

    /// Absent before the player's data is there. The tables must be loaded when it is made.
    static engine::Ref<GlobalResourceTF> Instance() { return s_instance; }

    /// The kind of scene that asks.
    enum class ResourceType { Lobby, Battle, UserCustomize };
    /// Loads what such a scene needs and fills the pools. What can't be loaded stays absent.
    engine::Routine InitializationAsync(ResourceType resourceType);
    /// Called when the scene ends.
    void Finalization();

    Template actorShadowLoaded() const { return m_actorShadow; }
    Template tagAreaLoaded() const { return m_tagArea; }
    Template tagDotLoaded() const { return m_tagDot; }
    Template playerCharCircleLoaded() const { return m_playerCharCircle; }
    Template enemyCharCircleLoaded() const { return m_enemyCharCircle; }

    /// How quickly actors get faster.
    float runSpeedRatio() const { return m_runSpeedRatio; }
    float battleRunSpeedRatio() const { return m_battleRunSpeedRatio; }
    /// Seconds for which a skill is held until its description shows.
    float inGameActiveSkillTooltipDelay() const { return m_activeSkillTooltipDelay; }
    float inGameTagSkillTooltipDelay() const { return m_tagSkillTooltipDelay; }

protected:
    void OnCreate() override;

private:
    using HeldTemplate = engine::AssetRef<engine::GameObject>;

    HeldTemplate m_actorShadow;
    HeldTemplate m_tagArea;
    HeldTemplate m_tagDot;
    HeldTemplate m_playerCharCircle;
    HeldTemplate m_enemyCharCircle;
    float m_runSpeedRatio = 0.0f;
    float m_battleRunSpeedRatio = 0.0f;
    float m_activeSkillTooltipDelay = 0.0f;
    float m_tagSkillTooltipDelay = 0.0f;

    static inline engine::Ref<GlobalResourceTF> s_instance;
};

} // namespace game
