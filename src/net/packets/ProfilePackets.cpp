/*
 * Lists the fields of the packets that change the lobby, the avatar, the frame, the nickname, the
 * intro message and the medal that stands for the player. Each table repeats the member names of
 * one struct in the header. The unlock commands send one or two numbers, while the change commands
 * for lobby and avatar send the full set of parts.
 */
#include "net/packets/ProfilePackets.h"

namespace game {

// CustomUserLobbyRequest has 17 fields, 12 for the room and 5 for trophies. A further part needs a
// member in the header and a FIELD here.
CLASS_TABLE(CustomUserLobbyRequest, FIELD(wall), FIELD(floor), FIELD(curtain), FIELD(desk), FIELD(bed),
            FIELD(bookshelf), FIELD(wardrobe), FIELD(table), FIELD(cabinet), FIELD(lightmain), FIELD(lightbed),
            FIELD(lightstand), FIELD(trophy1), FIELD(trophy2), FIELD(trophy3), FIELD(trophy4), FIELD(trophy5))
CLASS_TABLE(CustomUserLobbyResponse, FIELD(lobbyData), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin), FIELD(cInfo),
            FIELD(eInfo))
CLASS_TABLE(UnlockUserLobbyPartRequest, FIELD(partsID))
CLASS_TABLE(UnlockUserLobbyPartResponse, FIELD(gold), FIELD(eInfo), FIELD(cInfo), FIELD(item), FIELD(lobbyData))
CLASS_TABLE(ChangeUserCharacterRequest, FIELD(charID), FIELD(hair), FIELD(eye), FIELD(top), FIELD(bottom), FIELD(shoes),
            FIELD(hat), FIELD(glasses))
CLASS_TABLE(ChangeUserCharacterResponse, FIELD(eInfo), FIELD(cInfo), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(characterInfo))
CLASS_TABLE(UnlockUserCharPartsRequest, FIELD(charID), FIELD(partsID))
CLASS_TABLE(UnlockUserCharPartsResponse, FIELD(cInfo), FIELD(eInfo), FIELD(item), FIELD(gold), FIELD(fsPnt),
            FIELD(characterInfo))
CLASS_TABLE(ChangeUserFrameRequest, FIELD(frameID))
CLASS_TABLE(ChangeUserFrameResponse, FIELD(frameID), FIELD(gold), FIELD(cInfo))
CLASS_TABLE(UnlockUserFramePartsReqeust, FIELD(frameID))
CLASS_TABLE(UnlockUserFramePartsResponse, FIELD(item), FIELD(gold), FIELD(cInfo))
CLASS_TABLE(ChangeUserNickRequest, FIELD(nick))
CLASS_TABLE(ChangeUserNickResponse, FIELD(cInfo), FIELD(gold), FIELD(newNick))
CLASS_TABLE(ChangeUserIntroMessageRequest, FIELD(introMessage))
CLASS_TABLE(ChangeUserIntroMessageResponse, FIELD(newIntroMessage))
CLASS_TABLE(ChangeUserRepresentativeMedalRequest, FIELD(medalNo))
CLASS_TABLE(ChangeUserRepresentativeMedalResponse, FIELD(medalNo))

} // namespace game
