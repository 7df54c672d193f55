/// The badges that tell of friends, and what keeps them up to date outside the friends' screen.
#pragma once

#include "state/FriendsInfoTF.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

/// Counts the new players of one of the holder's lists.
class CommunityNewMarkPrefabParts : public AbstractNewMarkByStatePrefabParts {
    ENGINE_CLASS(CommunityNewMarkPrefabParts, AbstractNewMarkByStatePrefabParts)

public:
    void SetType(FriendType listType) { type = listType; }
    /// 0 is everybody.
    void SetTargetUserNo(std::int64_t userNo) { specificUserNo = userNo; }
    std::int32_t GetNewCount() override;

protected:
    void AgeItems(Ageing ageing) override;

private:
    FriendsInfoTF::Friends items() const;

    FriendType type = FriendType::None;
    std::int64_t specificUserNo = 0;
};

/// A friend's medal can be borrowed again.
class FriendMedalsNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabParts {
    ENGINE_CLASS(FriendMedalsNewMarkPrefabParts, AbstractNewMarkAndCountPrefabParts)

public:
    /// 1 at most.
    std::int32_t GetNewCount() override;
    bool IsNew(NewState state) const { return std::ranges::count(m_ShowNewStates, state) > 0; }

    void SetOld() override { SetAll(NewState::Old); }
    void SetOldButShowNew() override { SetAll(NewState::OldButShowNew); }
    void SetOldIfOldButShowNew() override;

protected:
    void OnDestroy() override;

private:
    void SetAll(NewState state);

    std::vector<NewState> m_ShowNewStates;
};

/// Asks the server now and then whether somebody wants to be the player's friend.
class CheckFriendRequestReceive : public ListeningComponent {
    ENGINE_CLASS(CheckFriendRequestReceive, ListeningComponent)

public:
    /// Nothing is sent within the cycle, or while known requests still wait for an answer.
    void SendPacket();

private:
    void OnRecvPacket();

    float refreshCycle = 30.0f; // seconds

    float m_nextRefreshTime = -1.0f;
};

} // namespace game
