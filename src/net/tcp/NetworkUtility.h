/// Turns the relay's records into the client's own.
#pragma once

#include "engine/classes/ClassTable.h"

namespace game::NetworkUtility {

/// Copies the fields that both have under one name and of one type, and so on down through records. A nick counts as
/// text. Lists of other records are the caller's to fill.
void CopyFieldsByName(const engine::ClassTable& sourceType, const void* source, const engine::ClassTable& targetType,
                      void* target);

template <class Target, class Source>
Target ReplaceProtoBufPacketToClass(const Source& source) {
    Target target;
    CopyFieldsByName(Source::Class(), &source, Target::Class(), &target);
    return target;
}

} // namespace game::NetworkUtility
