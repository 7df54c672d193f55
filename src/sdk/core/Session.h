/// The player's session with the platform.
#pragma once

namespace game::ZanthorS {

class Session {
public:
    /// Once in a process, after the settings in Configuration.h. False when there is one.
    static bool CreateSession();
    /// The player signs in anew.
    // TODO: drop the session and sign in anew.
    static void ResetSession() {}
};

} // namespace game::ZanthorS
