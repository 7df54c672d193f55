/// A fixture's first base: the client is one for developers until the test ends.
#pragma once

#include "engine/platform/SystemFacts.h"

namespace game {

struct DevelopmentBuild {
    DevelopmentBuild() {
        engine::SystemFacts facts = m_before;
        facts.isDebugBuild = true;
        engine::SystemFacts::Use(facts);
    }
    ~DevelopmentBuild() { engine::SystemFacts::Use(m_before); }

private:
    engine::SystemFacts m_before = engine::SystemFacts::Current();
};

} // namespace game
