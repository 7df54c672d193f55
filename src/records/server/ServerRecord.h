/// What the records of the game server are made of. Their members are named as the keys that travel.
///
/// A record within another is shared: by all handlers of a reply, and by whoever keeps it. It is null when the server
/// has left it out. Times are seconds of the server's clock; members ending in "YN" are 1 or 0.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/classes/NullableList.h"
#include "records/Base64String.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>

/// In a class table, after a field: a second key by which the server may send it.
#define ALIAS(name) FORMER_NAME(name)
/// A field whose key can't be a name in C++.
#define NAMED_FIELD(key, name)                                                                                         \
    ::engine::detail::DescribeField(key, offsetof(Self, name), ::engine::TypeOf<decltype(Self::name)>())

namespace game {

/// No entry of a list that was read is null.
template <class Record>
using RecordList = engine::NullableList<std::shared_ptr<Record>>;

/// `TimeManager::now`
std::int64_t ServerNow();

} // namespace game
