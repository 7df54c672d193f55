/// The steps of the title between its art and the login.
#pragma once

#include "screens/title/TitleStep.h"

#include <string>

namespace game {

struct GetAccountInfoResponse;

/// Asks each player id once for its agreement to the terms of service. Without the platform SDK, asks who is playing.
class TitlePreSequence : public TitleStep<TitlePreSequence> {
public:
    /// The stored setting whose presence says that this player has agreed.
    static std::string GetTermsOfServicePrefKey(std::string_view playerID);
    static std::string GetTermsOfServicePrefKey();
    static bool NeedTermsOfServicePopup();
    static void SaveTermsOfServiceAgree();

private:
    engine::Routine DoSequence() override;
    static engine::Routine ShowTermsOfService();
};

/// Looks whether the zone is open to this client, and whether all asset bundles are here. Completes only if so: else
/// what the player is shown leads back to a title of its own.
class TitleSequence : public TitleStep<TitleSequence> {
public:
    /// Whether what is still to be downloaded or unpacked, and the reserve that the configuration wants, fit on the
    /// device.
    static bool CheckStorageSize();

private:
    engine::Routine DoSequence() override;
    engine::Routine CheckAndAskDownloadAssetBundles();

    bool m_needsToDownload = false;
};

/// Brings up the managers that haven't been until now, signs in, and asks the game server for the player's accounts.
class TitlePostSequence : public TitleStep<TitlePostSequence> {
public:
    const std::shared_ptr<const GetAccountInfoResponse>& getAccountInfo() const { return m_getAccountInfo; }

    /// Writes the movies of a new bundle to the folder that they are played from. True when it has written all.
    static bool UpdateMovies();

private:
    engine::Routine DoSequence() override;
    static engine::Routine InitializeManagers();
    static engine::Routine SignIn();

    std::shared_ptr<const GetAccountInfoResponse> m_getAccountInfo;
};

/// Whether the title signs the player in to the phone's game service by itself. A build that was renamed doesn't.
bool UseTitleChannelConnect();
/// Signs the player in to the phone's game service, without a box at the end.
engine::Routine AuthenticateGameCenterQuietly();

} // namespace game
