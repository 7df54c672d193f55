/*
 * Checks an ordered map, a stable sort and a random generator, including comparisons that break
 * the rules of sorting and ranges at the limits of int. Fixed seeds make the random parts give the
 * same result in each run.
 */
#include <cmath>
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/base/OrderedMap.h"
#include "engine/base/Random.h"
#include "engine/base/StableSort.h"

namespace engine {

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
    OrderedMap<std::string, int> map = {{"z", 1}, {"a", 2}, {"m", 3}, {"b", 4}};
    // Assigning to an existing key keeps its place, whereas a key that was erased and added again
    // goes to the end.
    map["a"] = 20;
    map.erase("z");
    map["z"] = 5;
    std::string walked;
    for (const auto& [key, value] : map)
        walked += key + std::to_string(value) + " ";
    EXPECT_EQ(walked, "a20 m3 b4 z5 ");
    EXPECT_EQ(map.find(std::string_view("m")).value(), 3);
}

TEST(StableSort, KeepsEqualItemsInOrder) {
    std::vector<std::pair<int, char>> items = {{2, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {0, 'e'}, {2, 'f'}, {1, 'g'}};
    StableSort(items, [](const auto& left, const auto& right) { return left.first < right.first; });
    std::string order;
    for (const auto& item : items)
        order += item.second;
    EXPECT_EQ(order, "ebdgacf");
}

TEST(StableSort, LosesNothingToABadComparison) {
    // Owning pointers reveal a lost item as null, and a comparison would dereference one left
    // empty during the sort.
    std::vector<std::unique_ptr<float>> items;
    for (int index = 0; index < 1000; ++index) {
        // Every seventh value is NAN, which is neither less than nor equal to anything.
        items.push_back(std::make_unique<float>(index % 7 == 0 ? NAN : static_cast<float>(index * 37 % 101)));
    }
    Random random(1);
    int callsLeft = 5000;
    const auto orEqual = [](const auto& left, const auto& right) { return *left <= *right; };
    const auto byChance = [&](const auto&, const auto&) { return random.Range(0, 2) == 0; };
    const auto throwing = [&](const auto& left, const auto& right) {
        // The exception comes in the middle of a sort, when items may be outside the list, and
        // they must be put back first.
        if (--callsLeft == 0) throw std::runtime_error("gone");
        return *left < *right;
    };
    StableSort(items, orEqual);
    StableSort(items, byChance);
    EXPECT_THROW(StableSort(items, throwing), std::runtime_error);
    EXPECT_TRUE(std::all_of(items.begin(), items.end(), [](const auto& item) { return item != nullptr; }));
}

TEST(Random, StaysInItsRangeAndRepeats) {
    Random random(42), same(42);
    std::array<int, 5> counts{};
    for (int draw = 0; draw < 50000; ++draw) {
        const int value = random.Range(-2, 3);
        // The upper bound is excluded for whole numbers, but allowed for the floats below.
        ASSERT_TRUE(value >= -2 && value < 3);
        ASSERT_EQ(value, same.Range(-2, 3));
        ++counts[static_cast<std::size_t>(value + 2)];
    }
    for (int count : counts)
        EXPECT_NEAR(count, 10000, 500);
    // An empty range gives its lower bound.
    EXPECT_EQ(random.Range(5, 5), 5);
    // The width of this range does not fit into an int.
    EXPECT_LT(random.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()),
              std::numeric_limits<int>::max());
    for (int draw = 0; draw < 1000; ++draw) {
        const float value = random.Range(0.1f, 0.3f);
        ASSERT_TRUE(value >= 0.1f && value <= 0.3f);
    }
    std::vector<int> cards = {1, 2, 3, 4, 5, 6, 7, 8};
    const std::vector<int> before = cards;
    random.Shuffle(cards);
    EXPECT_NE(cards, before);
    EXPECT_TRUE(std::is_permutation(cards.begin(), cards.end(), before.begin()));
}

} // namespace engine
