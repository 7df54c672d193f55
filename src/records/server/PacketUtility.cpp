/*
 * Joins numbers into request text and turns text of names and values back into a record. The
 * joining functions build on one another, so the form of a pair is set in one place. In the other
 * direction the text becomes a JSON object first, and the general record reader does the
 * conversion.
 */
#include "records/server/PacketUtility.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/content/json/RecordJson.h"

namespace game::PacketUtility {

std::string PairToStringWithToken(std::int64_t value1, std::int64_t value2, char token) {
    return std::to_string(value1) + token + std::to_string(value2);
}

std::string TripleToStringWithToken(std::int64_t value1, std::int64_t value2, std::int64_t value3, char token) {
    return PairToStringWithToken(value1, value2, token) + token + std::to_string(value3);
}

std::string PairsToStringWithToken(char arraySeperator, char token, const std::vector<ListForms::NumberPair>& pairs) {
    std::string text;
    for (const auto& [key, value] : pairs) {
        if (!text.empty()) text += arraySeperator;
        text += PairToStringWithToken(key, value, token);
    }
    return text;
}

void SplitTokenStringToPacket(std::string_view str, char token, const engine::ClassTable& recordClass, void* record) {
    const std::vector<std::string_view> pieces = StringExtension::Split(str, token);
    engine::JsonValue members = engine::JsonValue::Object();
    // Testing name + 1 drops a last piece without a partner and holds for an empty list, where
    // size() - 1 would wrap around.
    for (size_t name = 0; name + 1 < pieces.size(); name += 2)
        members[std::string(pieces[name])] = std::string(pieces[name + 1]);
    const engine::JsonReading read = FromJson(members, recordClass, record, {.kinds = engine::JsonKinds::TextFormsToo});
    if (!read) throw engine::Error(read.problem);
}

} // namespace game::PacketUtility
