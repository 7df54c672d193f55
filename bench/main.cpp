#include "bench/Bench.h"

#include <string_view>

void MeasureObjects();
void MeasurePools();
void MeasureTables();
void MeasureCanvas();
void MeasurePatch();
void MeasureViews();
void MeasureStart();

namespace {

struct Group {
    std::string_view name;
    void (*measure)();
};

// In the order in which they are printed.
constexpr Group Groups[] = {
    {"objects", MeasureObjects},
    {"pools", MeasurePools},
    {"tables", MeasureTables},
    {"canvas", MeasureCanvas},
    {"patch", MeasurePatch},
    {"views", MeasureViews},
    {"start", MeasureStart},
};

} // namespace

/// Takes one word: a group's name runs all of the group, any other word the figures that have it in their name.
int main(int argc, char** argv) {
    const std::string_view word = argc > 1 ? argv[1] : "";
    for (const Group& group : Groups) {
        bench::SetFilter(group.name == word ? "" : word);
        group.measure();
    }
}
