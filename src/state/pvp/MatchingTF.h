/// How far a matching of players has come, and who was matched.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/stages/Team.h"

namespace game {

enum class MatchingStatus : std::int32_t {
    None = 0,
    RequestMatching = 1,
    WaitMatching = 2,
    CompleteMatching = 3,
    RequestCancelMatching = 4,
    StartMatching = 5,
    MatchResult = 6,
};

// Plain shared state: it listens to no reply itself, and both members are public for whoever runs
// the matching to write.
class MatchingTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(MatchingTF, ListeningComponent)

public:
    struct UserInfo {
        std::string userName;
        std::int32_t actorTableID = 0;
        std::int64_t usn = 0;
        Team team = Team::Ally;
    };

    MatchingStatus matchingStatus = MatchingStatus::None;
    // Starts out empty. OnFirstFrame sets back only the status, so entries put in before it stay.
    std::vector<UserInfo> listUserInfo;

protected:
    void OnFirstFrame() override;
};

} // namespace game
