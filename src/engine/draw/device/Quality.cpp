/*
 * Holds one quality level for the whole program, High at first, and works out particle share and
 * blur rounds from it at each call.
 */
#include "engine/draw/device/Quality.h"

namespace engine {

namespace {

Quality::Level g_level = Quality::Level::High;

} // namespace

Quality::Level Quality::GetLevel() {
    return g_level;
}

void Quality::SetLevel(Level level) {
    g_level = level;
}

float Quality::ParticleShare() {
    return g_level == Level::High ? 1.0f : g_level == Level::Middle ? 0.75f : 0.5f;
}

int Quality::BlurRounds() {
    return g_level == Level::High ? 2 : 1;
}

} // namespace engine
