/// The table of cases for what the game itself never calls: each row goes once through facade, native call, stand-in
/// and reply. A file adds its rows with
///
///     INSTANTIATE_TEST_SUITE_P(Core, KitCases, testing::ValuesIn(CoreCases), testing::PrintToStringParamName());
#pragma once

#include "engine/base/NumberFormat.h"
#include "tests/sdk/SdkFixture.h"

namespace game {

struct KitCase {
    /// Takes what the case has seen, at once or from a callback.
    using Report = std::function<void(std::string)>;

    const char* name;
    void (*run)(Report report);
    const char* expected;

    friend void PrintTo(const KitCase& kitCase, std::ostream* out) { *out << kitCase.name; }
};

class KitCases : public SdkFixture, public testing::WithParamInterface<KitCase> {};

} // namespace game
