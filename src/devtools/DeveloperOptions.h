/// Where developers choose what the client starts with.
#pragma once

namespace game::DeveloperOptions {

/// This build asks the developer before it starts.
bool isDevelopment();
/// Goes on to the title.
void DoSequence();

} // namespace game::DeveloperOptions
