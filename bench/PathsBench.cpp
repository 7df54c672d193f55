/*
 * Times two searches over one prepared grid, one that reaches its target and one that must fail.
 * Both go through the same lambda, which compares the outcome with the expected one before a time
 * can count. The grid is loaded once, outside the timing.
 */
#include "battle/stage/HeightDivision.h"
#include "bench/Bench.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/Engine.h"
#include "tests/battle/stage/GridFile.h"

void MeasurePaths() {
    using namespace game;
    engine::Engine running;
    // Pillars all over, and walls that a way from corner to corner must go around.
    std::vector<std::string> rows(128, std::string(128, '.'));
    for (std::size_t row = 3; row < 125; row += 4)
        for (std::size_t col = 3 + row % 3; col < 125; col += 5)
            rows[row][col] = '#';
    for (std::size_t row = 16; row < 120; row += 16)
        rows[row].replace(row - 12, 24, 24, '#');
    // Walls straddle the diagonal: row 64 is blocked from column 52 to 75.
    const auto grid = engine::GameObject::Make("Stage")->AddComponent<HeightDivision>();
    grid->Load(*engine::TextAsset::Make("Grid", GridFile(rows)));

    std::vector<engine::Vector3> waypoints;
    const auto measure = [&](std::string_view name, const engine::Vector3& target, bool isReached) {
        const auto search = [&] {
            waypoints.clear();
            if (grid->FindPath({-63.5f, 0, 63.5f}, target, waypoints) != isReached)
                throw engine::Error("the search has ended otherwise than it should");
        };
        bench::Figure(name, "ms", search, {.atMost = 1});
    };
    measure("a path across a grid of 128 x 128", {63.5f, 0, -63.5f}, true);
    // With the first row at z = 63.5, this target is row 64, column 64, inside a wall.
    measure("a search on that grid that gives up", {0.5f, 0, -0.5f}, false);
}
