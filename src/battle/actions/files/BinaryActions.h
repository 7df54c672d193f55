/// The compact form of an action file. Numbers are little-endian, texts as engine::ByteReader reads them; a list is a
/// 32-bit count and its entries.
///
///     file      count and byte size of the preload entries, the entries; list of actions
///     preload   type, class word, name; list of groups; list of actions
///     action    group, name, 32-bit byte size of the rest; next action, clip; length, blend, next frame; list of
///               signals
///     signal    kind; 16-bit start and end; 8-bit order; fixed flag; the two shared kinds; out-of-range flag;
///               16-bit group; a flag for each shared record; the records
///     record    its fields in the order of its class table, without names; an asset is its name
#pragma once

#include "battle/actions/files/ActionScript.h"

namespace game::BinaryActions {

std::unique_ptr<ActionReader> Open(const engine::Ref<engine::TextAsset>& textAsset);
std::string Write(const ActionScript& script);

} // namespace game::BinaryActions
