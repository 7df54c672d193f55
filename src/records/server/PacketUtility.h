/// Numbers joined by tokens, as requests carry a thing with its count or a chosen reward.
#pragma once

#include "engine/classes/ClassTable.h"
#include "records/server/ListForms.h"

namespace game::PacketUtility {

/// "7-1"
std::string PairToStringWithToken(std::int64_t value1, std::int64_t value2, char token);
/// "600-1001-1"
std::string TripleToStringWithToken(std::int64_t value1, std::int64_t value2, std::int64_t value3, char token);
/// "7-1,8-2"
std::string PairsToStringWithToken(char arraySeperator, char token, const std::vector<ListForms::NumberPair>& pairs);

/// Sets fields from names and values that take turns: "lv:3:rank:2". An unknown name and a last piece without a partner
/// are skipped. Raises an Error for a value that its field can't take.
void SplitTokenStringToPacket(std::string_view str, char token, const engine::ClassTable& recordClass, void* record);

template <class T>
T SplitTokenStringToPacket(std::string_view str, char token) {
    T record;
    SplitTokenStringToPacket(str, token, T::Class(), &record);
    return record;
}

} // namespace game::PacketUtility
