/// How much the engine spends on its pictures. Nothing but the pictures changes with it.
#pragma once

namespace engine::Quality {

enum class Level { High, Middle, Low };
Level GetLevel();
void SetLevel(Level level);

/// The share of their particles that systems emit.
float ParticleShare();
/// How often a bloom is blurred.
int BlurRounds();

} // namespace engine::Quality
