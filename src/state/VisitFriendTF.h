/// The lobby of the friend whom the player is visiting. When it has come from the server, the lobby scene is told to
/// show it.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"
#include "records/UserPartsData.h"
#include "state/LobbyDeco.h"
#include "state/LobbyTF.h"

#include <functional>

namespace game {

class QZItem;
class QZMedal;
struct FriendLobbyLikeItResponse;
struct FriendLobbyResponse;

class VisitFriendTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(VisitFriendTF, ListeningComponent)

public:
    using Deck = std::array<unique::id, LobbyTF::deckCount>;

    std::int64_t userNo() const { return m_userNo; }
    const std::string& userName() const { return m_userName; }
    std::int32_t level() const { return m_level; }
    const std::string& introMessage() const { return m_introMessage; }
    std::int32_t frameID() const { return m_frameID; }
    std::int64_t titleMedalNo() const { return m_titleMedalNo; }
    const UserPartsData& userPartsData() const { return m_userPartsData; }
    std::int32_t tier() const { return m_tier; }
    std::int32_t point() const { return m_point; }

    const LobbyDeco& lobbyDeco() const { return m_lobbyDeco; }
    const std::vector<engine::Ref<QZMedal>>& listMedal() const { return m_medals; }
    const std::vector<engine::Ref<QZItem>>& listItem() const { return m_items; }
    /// The medals that walk in the lobby; an empty slot has the zero id.
    const Deck& deck() const { return m_deck; }
    engine::Ref<QZMedal> GetDeckMedal(int slotIndex) const;
    engine::Ref<QZItem> Search(const unique::id& uniqueID) const;

    /// The likes that the lobby has had.
    std::int64_t fromLikeIt() const { return m_fromLikeIt; }
    /// When the player may give likes anew.
    std::int64_t initLikeItTime() const { return m_initLikeItTime; }
    bool possibleLikeIt() const { return m_possibleLikeIt; }
    /// Tells the player instead when the lobby is liked already, or the day's likes are used up.
    void RequestLikeIt(std::function<void(bool succeeded)> callback);

    /// Gives up the decoration, and the medals and items that visits have made. The title medal stays: the list of
    /// friends shows it.
    void Reset();
    /// Frees the pooled actors of the deck that the player's own lobby has no use for, and empties it.
    void DeallocationDeckList();

private:
    engine::Routine SendVisitFriendLobbyEvent();
    void ShowWhenLikesReturn(std::string_view textId) const;

    void OnRecvFriendLobby(const FriendLobbyResponse& response);
    void OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response);

    std::int64_t m_userNo = 0;
    std::string m_userName;
    std::int32_t m_level = 0;
    std::string m_introMessage;
    std::int32_t m_frameID = 0;
    std::int64_t m_titleMedalNo = 0;
    UserPartsData m_userPartsData;
    std::int32_t m_tier = 0;
    std::int32_t m_point = 0;

    LobbyDeco m_lobbyDeco;
    std::vector<engine::Ref<QZMedal>> m_medals;
    std::vector<engine::Ref<QZItem>> m_items;
    Deck m_deck{};

    std::int64_t m_fromLikeIt = 0;
    std::int64_t m_initLikeItTime = 0;
    bool m_possibleLikeIt = false;
};

} // namespace game
