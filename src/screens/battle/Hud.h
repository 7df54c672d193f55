/// Small things that many of the battle's views do alike.
#pragma once

#include "engine/objects/GameObject.h"
#include "tables/TableEnum.h"

namespace engine {
class Camera;
class ClipPlayer;
} // namespace engine

namespace game {
class QZActor;
class ViewController;
} // namespace game

namespace game::Hud {

/// Within 0 and 1; 0 where there is no whole.
float Share(float part, float whole);
float HpRatio(const QZActor& actor);
/// Whether the actor is in play, alive and switched on.
bool IsStanding(const engine::Ref<QZActor>& actor);

/// In the order of the template; none without a player.
std::vector<std::string> ClipNames(const engine::Ref<engine::ClipPlayer>& player);
/// Plays the clip at that place of the names, and no other. Gives its seconds; 0 for one that isn't there.
float PlayClip(const engine::Ref<engine::ClipPlayer>& player, const std::vector<std::string>& names, size_t index);

/// Of the images below `root`, only the one that is named after the type shows.
void ShowUnitType(const engine::Ref<engine::GameObject>& root, TableEnum::PositionType type);

/// The actor's bone of that name, else its root.
engine::Ref<engine::GameObject> AttachPoint(QZActor& actor, const std::string& boneName);
/// How far over that point a HUD floats.
engine::Vector3 OverHead(const QZActor& actor);
/// Where on the views' canvas a point of the world is seen.
engine::Vector3 OnCanvas(const engine::Camera& mainCamera, const engine::Vector3& position);

/// A view that is still appearing goes without its motion.
void CloseGently(ViewController& view);

} // namespace game::Hud
