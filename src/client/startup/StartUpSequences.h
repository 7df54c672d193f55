/// The first steps of the title, in this order:
///
///     co_await InitializeResourcesSequence();
///     if (!s_initializedOnce) co_await InitializeOnceSequence();
///     InitializeSequence();
///     co_await InitializeResourcesPostSequence::Start();
///
/// They are parts of the title's own routine: a reset, which destroys the title, ends them wherever they are.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

/// Sound, language and built-in texts.
engine::Routine InitializeResourcesSequence();

/// The configuration from the CDN, the platform SDK, and what reports to it. Each is done once in a process; a later
/// title does only what is missing.
engine::Routine InitializeOnceSequence();
/// Whether nothing of it is missing.
bool HasInitializedOnce();

/// Runs at every pass through the title, when nobody is playing and no request is under way.
void InitializeSequence();

} // namespace game
