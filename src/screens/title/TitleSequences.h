/// The steps of the title between its art and the game itself.
#pragma once

#include "engine/objects/Routine.h"

#include <memory>

namespace game {

struct GetAccountInfoResponse;

/// Without the platform SDK, asks who is playing.
engine::Routine TitlePreSequence();

/// Looks whether the zone is open to this client, and whether all asset bundles are here. Ends only if so: else what
/// the player is shown leads back to a title of its own.
class TitleSequence : public engine::AsyncOperation {
public:
    static std::shared_ptr<TitleSequence> Start();
    ~TitleSequence() override { m_routine.Stop(); }

    bool keepWaiting() override { return m_wait; }

    /// Whether what is still to be downloaded or unpacked, and the reserve that the configuration wants, fit on the
    /// device.
    static bool CheckStorageSize();

private:
    engine::Routine DoSequence();

    bool m_wait = true;
    engine::RoutineHandle m_routine;
};

/// Brings up the managers that haven't been until now, and asks the game server for the player's accounts.
class TitlePostSequence : public engine::AsyncOperation {
public:
    static std::shared_ptr<TitlePostSequence> Start();
    ~TitlePostSequence() override { m_routine.Stop(); }

    bool keepWaiting() override { return !m_getAccountInfo; }
    const std::shared_ptr<const GetAccountInfoResponse>& getAccountInfo() const { return m_getAccountInfo; }

    /// Writes the movies of a new bundle to the folder that they are played from. True when it has written all.
    static bool UpdateMovies();

private:
    engine::Routine DoSequence();
    static engine::Routine InitializeManagers();

    std::shared_ptr<const GetAccountInfoResponse> m_getAccountInfo;
    engine::RoutineHandle m_routine;
};

} // namespace game
