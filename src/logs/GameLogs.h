/// The catalogue of game logs: the two numbers by which the log service knows each, and how its body opens.
#pragma once

#include <cstdint>

namespace game {

// The catalogue below fills this aggregate by position, so the order of the fields matters. The
// two numbers have the same type, so swapping them would still compile: GameStart, now 3 and 1,
// would become 1 and 3, which is the pair of MyInfo.
struct GameLog {
    // The using enum in GameLogs brings these names in beside the constants, so no log there can
    // be called Default, DefaultWithNewChannels, Simple or None.
    enum class Opening {
        Default,
        // Used by ChannelConnect and ChannelDisconnect alone, the two logs at whose moment a list
        // of channels saved earlier would be out of date.
        DefaultWithNewChannels,
        Simple, ///< says nothing of the account
        // Used by Funnel alone.
        None,
    };

    std::int32_t logId;
    // Counts within its logId only: 1 occurs in Join, GameStart and SellMedal alike. The pair is
    // what must be unique, and the compiler doesn't check that when an entry is added.
    std::int32_t detailId;
    // An entry with two numbers gets this one: Login{1, 2} opens with Default, while Join{1, 1,
    // Simple} names its own.
    Opening opening = Opening::Default;
};

namespace GameLogs {

using enum GameLog::Opening;

// The account, the start and the patch
inline constexpr GameLog Join{1, 1, Simple};
inline constexpr GameLog Login{1, 2};
inline constexpr GameLog MyInfo{1, 3};
inline constexpr GameLog UserLevelUp{1, 4};
inline constexpr GameLog AppOpen{1, 5, Simple};
inline constexpr GameLog PatchStart{1, 6, Simple};
inline constexpr GameLog PatchContinue{1, 7, Simple};
inline constexpr GameLog PatchEnd{1, 8, Simple};
inline constexpr GameLog ChannelConnect{1, 9, DefaultWithNewChannels};
inline constexpr GameLog ChannelDisconnect{1, 10, DefaultWithNewChannels};
inline constexpr GameLog DeleteUserSlot{1, 11, Simple};
inline constexpr GameLog AppRestart{1, 12, Simple};
inline constexpr GameLog FailedPatch{1, 13, Simple};

// The avatar, the lobby and the profile
inline constexpr GameLog CreateCharacter{1, 100, Simple};
inline constexpr GameLog ChangeCharacter{1, 101};
inline constexpr GameLog CharacterPartsUnlock{1, 102};
// Each subject in this group has a hundred of its own: 100 for the character, 200 for the lobby,
// 300 for the nick, 400 for the frame and 500 for the intro message.
inline constexpr GameLog ChangeLobby{1, 200};
inline constexpr GameLog LobbyPartsUnlock{1, 201};
inline constexpr GameLog ChangeLobbyDeck{1, 202};
inline constexpr GameLog LobbyScreenshot{1, 203};
inline constexpr GameLog LobbyDialog{1, 204};
inline constexpr GameLog ChangeNick{1, 300};
inline constexpr GameLog ChangeUserFrame{1, 400};
inline constexpr GameLog UserFrameUnlock{1, 401};
inline constexpr GameLog ChangeIntroMessage{1, 500};

// The shop, and items that give something
inline constexpr GameLog ShopBuy{2, 3};
inline constexpr GameLog EnergyChargeByItem{2, 4};
inline constexpr GameLog RandomPickByItem{2, 5};
inline constexpr GameLog ChoiceItem{2, 6};
// Detail numbers may have gaps: the shop begins at 3 and goes from 6 to 101.
inline constexpr GameLog ShopFirstOpen{2, 101};

// Battles
inline constexpr GameLog GameStart{3, 1};
inline constexpr GameLog GameEnd{3, 2};
inline constexpr GameLog ReplayGame{3, 3};
inline constexpr GameLog WantedOpen{3, 4};
inline constexpr GameLog RefreshPVPMatchList{3, 5};
inline constexpr GameLog GameContinue{3, 6};
inline constexpr GameLog RefreshPVPReward{3, 7};
inline constexpr GameLog RefreshAsyncPVPReward{3, 8};
inline constexpr GameLog EventRentalStageStart{3, 9};
inline constexpr GameLog EventRentalStageEnd{3, 10};

// Items
inline constexpr GameLog InvenUpgrade{4, 1};
inline constexpr GameLog ItemSell{4, 2};
inline constexpr GameLog AbilityActivateByItem{4, 3};
inline constexpr GameLog UseReviveAndHealItem{4, 4};
// Equipment counts from 100, apart from the item logs 1 to 4 above.
inline constexpr GameLog EnchantEquipItem{4, 100};
inline constexpr GameLog EquipItem{4, 101};
inline constexpr GameLog UnequipItem{4, 102};

// Medals
inline constexpr GameLog SellMedal{5, 1};
inline constexpr GameLog CreateMedal{5, 2};
inline constexpr GameLog FusionMedal{5, 3};
inline constexpr GameLog MedalLevelUp{5, 4};
inline constexpr GameLog MedalRankUp{5, 5};
inline constexpr GameLog MedalSkillLevelUp{5, 6};
inline constexpr GameLog MedalChangeNick{5, 7};
inline constexpr GameLog StageMedalLevelUp{5, 8};

// Quests
inline constexpr GameLog TutorialComplete{6, 1};
inline constexpr GameLog QuestReward{6, 2};
inline constexpr GameLog TutorialStart{6, 3};
inline constexpr GameLog QuestComplete{6, 4};

// Settings, mail and friends
inline constexpr GameLog GameSettings{7, 1};
// The log number changes within this group, 7 for settings, 8 for mail and 9 for friends, and the
// detail begins at 1 again with each.
inline constexpr GameLog MailReward{8, 1};
inline constexpr GameLog ReceiveFriendPointMail{8, 2};
inline constexpr GameLog AcceptFriend{9, 1};
inline constexpr GameLog DeleteFriend{9, 2};
inline constexpr GameLog SendSocialPoint{9, 3};
inline constexpr GameLog FriendLobbyLikeIt{9, 4};
inline constexpr GameLog FriendVisit{9, 5};
inline constexpr GameLog SendInvitation{9, 6};
inline constexpr GameLog FriendScreenshot{9, 7};

// Attendance, the season pass, the collection book and the diary
inline constexpr GameLog LoginBonus{10, 1};
inline constexpr GameLog GetSeasonPassReward{10, 2};
inline constexpr GameLog ExchangeSeasonPoint{10, 3};
inline constexpr GameLog GeneralPage{11, 1};
inline constexpr GameLog LegendaryPage{11, 2};
inline constexpr GameLog CollectNewMedal{11, 3};
inline constexpr GameLog ReplayDialog{12, 1};

// What follows other logs
inline constexpr GameLog GoodsGetUse{500, 1};
// The details 1 to 4 of log 500 stand in the same order as the four lists of gains and uses in
// ZTLogBuilder: goods, medals, equipment, consumables.
inline constexpr GameLog MedalGetUse{500, 2};
inline constexpr GameLog EquipGetUse{500, 3};
inline constexpr GameLog ConsumeGetUse{500, 4};
// Belongs to log 1 in spite of its place beside the 500s; its detail 900 keeps it clear of the
// others there.
inline constexpr GameLog Funnel{1, 900, None};

} // namespace GameLogs

} // namespace game
