/// Passes the player's statistics on to the platform's leader boards, each when it has changed.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"

namespace game {

struct LeaderBoardResponse;

class LeaderBoardTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(LeaderBoardTF, ListeningComponent)

public:
    /// What this run has reported, for the boards from 1 on.
    const std::vector<std::int32_t>& scoreList() const { return m_scores; }

private:
    void OnReceiveLeaderboard(const LeaderBoardResponse& response);

    std::vector<std::int32_t> m_scores;
};

} // namespace game
