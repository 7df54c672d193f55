/// The files of the sample's characters. For a character N:
///
///     Actor/N/N.prefab              the actor's template: its figure with the game's components
///     Actor/N/N_Figure.prefab       the model in its materials, for scenes and pictures that only show it
///     Actor/N/N_Model.glb           bones, dummies, meshes and animations
///     Actor/N/Ani/*.anim            a clip for each action
///     Actor/N/N_RootMotion.bytes    the way that each clip travels
///     Actor/N/N_Face.png, .mat      its expressions, which N_Face_Textures.asset describes to the game
///     UI/Portrait/N.png
///     UI/BigPortrait/N.png, .mat    of a creature
///
/// The avatar's parts lie in Actor/Parts, and their icons in UI/PartIcon. "Avatars" are the portraits that the stand-in
/// CDN serves.
#pragma once

#include "Character.h"
#include "Order.h"
#include "Studio.h"

/// The creature that stands for the game.
inline constexpr std::string_view Mascot = "Fernling";

/// Creatures, bosses and travellers, as far as the order wants them.
std::vector<Character> CastOf(const Order& order);

void WriteCast(const Order& order);
void TakePortraits(const Order& order, Studio& studio);
void TakeCastSheets(const Order& order, Studio& studio);
