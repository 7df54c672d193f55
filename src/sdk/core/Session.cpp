#include "sdk/core/Session.h"

#include <utility>

namespace game::ZanthorS {

bool Session::CreateSession() {
    // TODO: make the session.
    static bool exists = false;
    return !std::exchange(exists, true);
}

} // namespace game::ZanthorS
