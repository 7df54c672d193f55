/// Tells the maker's log service what happens in the game.
#pragma once

#include "core/Singleton.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace game {

class QZMedal;

class ZTLogManager : public Singleton<ZTLogManager> {
public:
    enum class PatchState : std::int32_t {
        Essential_Bundle_Download_And_Decompres = 1,
        Additional_Bundle_Download_And_Decompres = 2,
        Background_Bundle_Download = 3,
        Reamin_Bundle_Download_And_Decompres = 4,
    };
    // TODO: send this log.
    void PatchStart(PatchState patchType) {}
    // TODO: send this log.
    void PatchContinue(PatchState patchType, std::string_view fileName) {}
    // TODO: send this log.
    void PatchEnd(PatchState patchType) {}
    // TODO: send this log.
    void FailedPatch(std::string_view fileName) {}
    // TODO: send this log.
    void RefreshLogin() {}
    // TODO: send this log.
    void QuestComplete(const std::vector<std::int32_t>& qID) {}
    // TODO: send this log.
    void TutorialStart(std::int32_t qID, bool isSkip) {}
    // TODO: send the record.
    void DeleteUserSlot(std::int64_t userNo, int slot, int slotCount) {}
    // TODO: send this log.
    void LobbyScreenshot() {}
    // TODO: send this log.
    void ReplayDialog(std::int32_t dialogLibraryID) {}
    // TODO: send this log.
    void SendInvitation() {}
    // TODO: send this log.
    void LobbyDialog(const QZMedal& medal) {}
    // TODO: send this log.
    void FriendVisit(std::int64_t userNo) {}
    // TODO: send this log.
    void FriendScreenshot(std::int64_t userNo) {}

    // TODO: send these two logs.
    void ChannelConnect() {}
    void ChannelDisconnect() {}

    /// Once for each player.
    // TODO: send this log.
    void ShopFirstOpen() {}

    /// Once in a process.
    // TODO: send this log.
    void AppOpen() {}
    // TODO: send this log.
    void AppRestart() {}
    // TODO: send this log.
    void GameSettings(int setBgm, int setSe, int setKeepScreen, int setGraphic, int setFrame, int setResolution,
                      int setEffect, int setPushNotice, int setPushGame) {}

private:
    friend Singleton;
    ZTLogManager() = default;
};

} // namespace game
