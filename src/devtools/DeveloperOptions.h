/// Where developers choose what the client starts with.
#pragma once

namespace game {

class DeveloperOptions {
public:
    /// This build asks the developer before it starts.
    static bool isDevelopment();
    /// Goes on to the title.
    static void DoSequence();
};

} // namespace game
