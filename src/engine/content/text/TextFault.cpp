/*
 * Finds, for a name that no class, member or setting bears, the known name that was probably
 * meant, and words it as the end of a fault's message. NearestClass and NearestMember gather the
 * candidates and hand them to NearestOf, which measures each with EditDistance, ignoring case.
 */
#include "engine/content/text/TextFault.h"
#include "engine/base/TextCase.h"

namespace engine {

namespace {

// Counts the letters to replace, insert or drop, with one row instead of a whole table. Before
// each step `diagonal` holds the last line's value one column to the left, so it must be saved
// before row[column + 1] is overwritten.
size_t EditDistance(std::string_view from, std::string_view to) {
    std::vector<size_t> row(to.size() + 1);
    for (size_t column = 0; column <= to.size(); ++column)
        row[column] = column;
    for (size_t line = 0; line < from.size(); ++line) {
        size_t diagonal = std::exchange(row[0], line + 1);
        for (size_t column = 0; column < to.size(); ++column) {
            const size_t replaced = diagonal + (from[line] != to[column]);
            diagonal = row[column + 1];
            row[column + 1] = std::min({replaced, diagonal + 1, row[column] + 1});
        }
    }
    return row.back();
}

} // namespace

std::string NearestOf(std::string_view written, const std::vector<std::string_view>& names) {
    const std::string lower = ToLower(written);
    std::string_view nearest;
    // Longer names may differ more: "m_colour" with its 8 letters starts at 8 / 3 + 2 = 4, so up
    // to 3 steps count as near. Of equally near names the first stays.
    size_t least = written.size() / 3 + 2;
    for (std::string_view name : names) {
        // Each letter more or less is a step of the distance.
        if (std::max(written.size(), name.size()) - std::min(written.size(), name.size()) >= least) continue;
        if (const size_t distance = EditDistance(lower, ToLower(name)); distance < least) {
            nearest = name;
            least = distance;
        }
    }
    return nearest.empty() ? "" : "; " + std::string(nearest) + " comes near";
}

std::string NearestClass(std::string_view written, const ClassTable& base) {
    std::vector<std::string_view> names;
    for (const ClassTable* table : Classes::DerivedFrom(base))
        names.push_back(table->name);
    return NearestOf(written, names);
}

std::string NearestMember(std::string_view written, const ClassTable& table, Member::Kind kind) {
    std::vector<std::string_view> names;
    for (const ClassTable* part = &table; part; part = part->Base())
        for (const Member& member : part->members)
            if (member.kind == kind) names.push_back(member.name);
    return NearestOf(written, names);
}

} // namespace engine
