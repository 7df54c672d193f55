/// Records the commands of a battle against a stored deck, for its replay. Its `doUpdate` is on while it records.
#pragma once

#include "core/ComponentEx.h"
#include "core/ITFBase.h"

namespace game {

// TODO: keep the packets, each with the stage's time.
class PacketRecordTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(PacketRecordTF, ComponentEx)

public:
    /// The text that goes to the server with the result.
    // TODO: write the record.
    std::string CreateRecordData() const { return {}; }
};

} // namespace game
