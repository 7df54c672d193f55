/// The sample's content as it is packed, joined once for a process: that takes a good part of a test's start.
#pragma once

#include "devtools/packing/JoinedContent.h"
#include "engine/objects/Engine.h"
#include "tests/SpendProcess.h"

#include <map>
#include <memory>

namespace game {

/// An engine must exist at the first call.
inline std::shared_ptr<JoinedContent> JoinedSample(JoinedContent::Half half) {
    static std::map<JoinedContent::Half, std::shared_ptr<JoinedContent>> halves;
    std::shared_ptr<JoinedContent>& content = halves[half];
    if (!content) {
        engine::Classes::RegisterListed();
        content = std::make_shared<JoinedContent>("sample/content", half);
    }
    return content;
}

inline const PrepareProcesses joinedSample([] {
    const engine::Engine engine;
    JoinedSample(JoinedContent::Half::BuiltIn);
    JoinedSample(JoinedContent::Half::Downloaded);
});

} // namespace game
