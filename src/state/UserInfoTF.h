/// The signed-in player's own account.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/server/UserRecords.h"
#include "state/LobbyDeco.h"
#include "state/UserPartsData.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

struct LoginResponse;
struct PreLoginResponse;

class UserInfoTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(UserInfoTF, ListeningComponent)

public:
    static inline std::int64_t usn = 0;  ///< the player's number; 0 for nobody
    static inline bool login = false;    ///< the login is complete
    static inline bool preLogin = false; ///< there is a session

    /// 0 until it is known.
    int level() const { return m_level; }
    const std::string& userName() const { return m_userName; }
    const std::string& userTag() const { return m_userTag; }
    const UserPartsData& userPartsData() const { return m_userPartsData; }
    void SetUserCustomizeInfo(const UserPartsData& parts) { m_userPartsData = parts; }
    std::int32_t userThumbnailFrameID() const { return m_userThumbnailFrameID; }
    /// Empty until it is known.
    const LobbyDeco& lobbyDeco() const { return m_lobbyDeco; }
    void SetLobbyDeco(LobbyDeco lobbyDeco) { m_lobbyDeco = std::move(lobbyDeco); }

    // The accounts of the player id, and the key that deletes one. The key is never shown or logged.

    const RecordList<UserSlot>& userSlots() const { return m_userSlots; }
    int userSlotCount() const { return static_cast<int>(m_userSlots.size()); }
    /// Null for an empty slot.
    std::shared_ptr<UserSlot> GetUserSlot(int slot) const;
    void SetUserSlots(RecordList<UserSlot> userSlots) { m_userSlots = std::move(userSlots); }
    const std::string& dk4a() const { return m_dk4a; }
    void SetDeleteKey(std::string key) { m_dk4a = std::move(key); }

    /// Forgets who was signed in.
    void ResetAccount();

    /// Tells the server once a day that the player is there, then calls back.
    void RequestIamAlive(const std::function<void()>& callback = nullptr) {
        if (callback) callback();
    }

protected:
    void OnCreate() override;

private:
    void OnRecvPreLogin(const PreLoginResponse& response);
    void OnRecvLogin(const LoginResponse& response);

    RecordList<UserSlot> m_userSlots;
    std::string m_dk4a;
    std::string m_userName;
    int m_level = 0;
    std::string m_userTag;
    LobbyDeco m_lobbyDeco;
    UserPartsData m_userPartsData;
    std::int32_t m_userThumbnailFrameID = 0;
};

} // namespace game
