#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <sstream>

namespace game {
namespace {

/// From the ground up; rooms of one floor may know each other.
const std::vector<std::vector<std::string>> Floors = {
    {"engine"},  {"core"},     {"tables"}, {"assets"}, {"records"}, {"net"},
    {"sdk"},     {"logs"},     {"state"},  {"ui"},     {"effects"}, {"battle", "triggers", "camera"},
    {"screens"}, {"devtools"}, {"client"}};

TEST(Layers, NoHeaderIncludesOneOfAHigherFloor) {
    std::map<std::string, std::size_t> floors;
    for (std::size_t floor = 0; floor < Floors.size(); ++floor)
        for (const std::string& room : Floors[floor])
            floors[room] = floor;

    int seen = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".h") continue;
        const auto own = floors.find(std::next(file.path().begin())->string());
        ASSERT_NE(own, floors.end()) << file.path() << " stands on no floor";
        std::istringstream lines(*engine::Files::Read(file.path()));
        for (std::string line; std::getline(lines, line);) {
            if (!line.starts_with("#include \"")) continue;
            const auto other = floors.find(line.substr(10, line.find('/') - 10));
            if (other == floors.end()) continue; // generated
            ++seen;
            EXPECT_LE(other->second, own->second) << file.path() << ": " << line;
        }
    }
    EXPECT_GT(seen, 1000);
}

} // namespace
} // namespace game
