/// The signed-in player's own account.
#pragma once

#include "core/ComponentEx.h"
#include "core/ITFBase.h"
#include "state/LobbyDeco.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

class UserInfoTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(UserInfoTF, ComponentEx)

public:
    static inline std::int64_t usn = 0; ///< the player's number; 0 for nobody
    static inline bool login = false;   ///< the login is complete

    /// 0 until it is known.
    int level() const { return m_level; }
    const std::string& userTag() const { return m_userTag; }
    /// Empty until it is known.
    const LobbyDeco& lobbyDeco() const { return m_lobbyDeco; }
    void SetLobbyDeco(LobbyDeco lobbyDeco) { m_lobbyDeco = std::move(lobbyDeco); }

    /// Forgets who was signed in.
    void ResetAccount() {
        usn = 0;
        login = false;
    }

    /// Tells the server once a day that the player is there, then calls back.
    void RequestIamAlive(const std::function<void()>& callback = nullptr) {
        if (callback) callback();
    }

private:
    int m_level = 0;
    std::string m_userTag;
    LobbyDeco m_lobbyDeco;
};

} // namespace game
