/// The name over a fallen actor, for as long as it lies there.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Label;
} // namespace engine

namespace game {

class MUFollowWorldTransform;
class QZActor;
class TagTargetFollowArrowHUD;

class DieUnitHUD : public ViewControllerInGame {
    ENGINE_CLASS(DieUnitHUD, ViewControllerInGame)

public:
    static constexpr const char* NAME = "DieUnitHUD";

    using ViewControllerInGame::Open;
    void Open(const engine::Ref<QZActor>& actor, ShowNow show);
    void AttachActor(const engine::Ref<QZActor>& actor);
    engine::Ref<QZActor> attachActor() const { return m_attachActor; }

    engine::Ref<TagTargetFollowArrowHUD> followArrowHUD;

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Label> actorName;

    Held<QZActor> m_attachActor;
    engine::Ref<MUFollowWorldTransform> m_followBase;
    bool m_destorySelf = false;
    double m_createTime = 0.0; // by the game's time
};

} // namespace game
