/// Records in the form of protocol buffers (proto2), by their class tables: the tags are the fields' places, from 1 on.
///
///     struct ReqPing : ProtoBufMessage {
///         PROTOBUF_MESSAGE(ReqPing)
///         std::int64_t timeStamp = 0;
///     };
///     CLASS_TABLE(ReqPing, FIELD(timeStamp))
///
/// Fields are required, lists are repeated, and lists of numbers are packed.
#pragma once

#include "engine/classes/ClassTable.h"

#include <optional>
#include <string>
#include <string_view>

#define PROTOBUF_MESSAGE(Type) ENGINE_DERIVED_RECORD(Type, ProtoBufMessage)
/// After the FIELD of a number: it may be absent, and is left out when it is 0.
#define PROTOBUF_OPTIONAL MARK("ProtoBufOptional", nullptr, 0, 0)

namespace game {

/// A record that is the whole body of a frame, whose command is the name of its class.
struct ProtoBufMessage {
    ENGINE_RECORD(ProtoBufMessage)
};

namespace ProtoBuf {

std::string Encode(const engine::ClassTable& type, const void* record);
/// Into a fresh record. False for damaged bytes and for a required field that is absent; unknown fields are skipped.
bool Decode(std::string_view bytes, const engine::ClassTable& type, void* record);

template <class T>
std::string Encode(const T& record) {
    return Encode(T::Class(), &record);
}

template <class T>
std::optional<T> Decode(std::string_view bytes) {
    T record;
    if (!Decode(bytes, T::Class(), &record)) return std::nullopt;
    return record;
}

} // namespace ProtoBuf

} // namespace game
