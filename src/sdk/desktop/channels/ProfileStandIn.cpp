/*
 * Stores tags for the player and for single characters, and answers who the device is and in which
 * time zone it stands. The tags of all players lie in one list in ProfileState, and each question
 * filters it by the current player from Accounts. A tag of the player is an ordinary tag with an
 * empty character id, so both kinds share the same code for adding and asking.
 */
#include "sdk/desktop/channels/ProfileStandIn.h"

#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/StandIns.h"

#include <ctime>

namespace game::Desktop {

CLASS_TABLE_NAMED("Desktop.ProfileTag", ProfileTag, FIELD(playerId), FIELD(characterId), FIELD(text))
CLASS_TABLE_NAMED("Desktop.ProfileState", ProfileState, FIELD(deviceId), FIELD(characterId), FIELD(tags))

namespace {

// Both ids must match exactly. An empty characterId therefore gives the player's own tags, not
// those of all characters.
std::vector<std::string> TagsOf(const std::string& characterId) {
    const std::string player = Accounts::PlayerId();
    std::vector<std::string> texts;
    for (const ProfileTag& tag : DeviceState::Read<ProfileState>().tags)
        if (tag.playerId == player && tag.characterId == characterId) texts.push_back(tag.text);
    return texts;
}

void AddTag(const std::string& text, const std::string& characterId, std::int32_t handlerNum) {
    if (text.empty()) return Reply(handlerNum, Failure(ZanthorS::Result::INVALID_PARAM, "The tag is empty"));
    const ProfileTag tag{Accounts::PlayerId(), characterId, text};
    // A tag that is already there isn't added twice, yet the caller still gets a success. The same
    // text may stand again for another character or player.
    if (!std::ranges::count(TagsOf(characterId), text))
        DeviceState::Change<ProfileState>([&](ProfileState& state) { state.tags.push_back(tag); });
    Reply(handlerNum);
}

void ReplyWithTags(const std::string& characterId, std::int32_t handlerNum) {
    Reply(handlerNum, Success(), Keys({{"tagList", engine::ToJson(TagsOf(characterId))}}));
}

void KeepCharacterId(const NativeText& characterId) {
    DeviceState::Change<ProfileState>([&](ProfileState& state) { state.characterId = characterId; });
}

std::string DeviceId() {
    // A stored id always wins, which keeps it the same from one question to the next.
    if (std::string id = DeviceState::Read<ProfileState>().deviceId; !id.empty()) return id;
    // The assignment is also the lambda's result, so the new id is stored and returned in one
    // step.
    return DeviceState::Change<ProfileState>([](ProfileState& state) { return state.deviceId = RandomText(32); });
}

/// As "+0900".
std::string TimeZoneOffset() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    std::array<char, 8> text{};
    // strftime gives the number of characters written, which becomes the text's length. "+0900"
    // takes five and a terminator, so eight are enough; were there too few, the count would be
    // zero and the text empty.
    return {text.data(), std::strftime(text.data(), text.size(), "%z", &local)};
}

} // namespace

void AddProfile(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Profile"))
        .Field("VERSION", Version)
        .Static("ztg_profile_setCharacterID", &KeepCharacterId)
        .Static("ztg_profile_setPlayerIDTag",
                [](const std::string& tag, std::int32_t handlerNum) { AddTag(tag, "", handlerNum); })
        .Static("ztg_profile_setCharacterIDTag", &AddTag)
        .Static("ztg_profile_requestMyPlayerIDTag", [](std::int32_t handlerNum) { ReplyWithTags("", handlerNum); })
        .Static("ztg_profile_requestMyCharacterIDTag", &ReplyWithTags);

    natives.Class(NativeNames::Kit("Util"))
        .Static("ztg_util_getTimeZone", &TimeZoneOffset)
        .Static("ztg_util_getZTDeviceKey", &DeviceId);
}

} // namespace game::Desktop
