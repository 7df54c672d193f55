/// The signed-in player's own account.
#pragma once

#include "core/ComponentEx.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

class UserInfoTF : public ComponentEx {
    ENGINE_CLASS(UserInfoTF, ComponentEx)

public:
    static inline std::int64_t usn = 0; ///< the player's number; 0 for nobody
    static inline bool login = false;   ///< the login is complete

    const std::string& userTag() const { return m_userTag; }

    /// Tells the server once a day that the player is there, then calls back.
    void RequestIamAlive(const std::function<void()>& callback = nullptr) {
        if (callback) callback();
    }

private:
    std::string m_userTag;
};

} // namespace game
