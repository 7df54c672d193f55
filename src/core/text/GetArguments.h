/// Fills a record's fields from a command line: `-level 3 -name Peter -debug !true`.
#pragma once

#include "engine/classes/ClassTable.h"

#include <span>
#include <string>

namespace game {

/// Sets each field that a "-field value" pair names. Flags take "true", "false" or their opposites "!true" and
/// "!false"; enumerations a member's name in any case; lists of texts are split at ";". Pairs that name no field, and
/// texts that belong to no pair, are passed over; a value that its field can't hold raises an Error.
void GetArguments(std::span<const std::string> commandLine, const engine::ClassTable& recordClass, void* record);

template <class Record>
void GetArguments(std::span<const std::string> commandLine, Record& record) {
    GetArguments(commandLine, Record::Class(), &record);
}

} // namespace game
