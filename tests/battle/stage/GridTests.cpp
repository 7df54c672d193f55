/*
 * Checks how a stage answers questions about places: the walking grid with its attributes and
 * paths, the tiles, the named event areas, and the quadtree that finds objects by distance. The
 * grid tests draw their ground with GridFile(), load it into a HeightDivision and ask at world
 * positions. The other tests set up their components directly. Where a moved object or a new
 * setting is taken up by a frame, RunFrame() stands between the change and the question.
 */
#include "battle/stage/EventArea.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QuadtreeGrid.h"
#include "battle/stage/TileAttribute.h"
#include "engine/content/TextAsset.h"
#include "tests/battle/stage/GridFile.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

using engine::GameObject;
using engine::Ref;
using engine::Vector3;

class WalkingGridTest : public ClientFixture {
protected:
    using Points = std::vector<Vector3>;

    // Can be called again on the same component; the new file then takes the place of the old one.
    void Load(const std::string& bytes) { m_grid->Load(*engine::TextAsset::Make("Grid", bytes)); }
    /// Empty where there is no way.
    Points Path(const Vector3& from, const Vector3& to) {
        // Also holds FindPath() to its answer on failure: it returns false but leaves one point,
        // the goal at the height of the start.
        Points points;
        if (m_grid->FindPath(from, to, points)) return points;
        EXPECT_EQ(points, (Points{{to.x, from.y, to.z}}));
        return {};
    }

    // The room spans x from -4 to 4 and z from 2 down to -2. The middle of column c and row r is
    // at x = c - 3.5 and z = 1.5 - r, so the gate is at (1.5, 0.5) and the 2 at (-1.5, -1.5).
    const std::string m_room = GridFile({"........", //
                                         "#####G##", //
                                         "........", //
                                         "..2.#..."});
    Ref<HeightDivision> m_grid = GameObject::Make("Stage")->AddComponent<HeightDivision>();
};

TEST_F(WalkingGridTest, CellsFollowTheObjectButNotItsScale) {
    Load(m_room);
    // Eight columns by four rows become a square of side 8, and the rows added to it count as
    // blocked.
    EXPECT_EQ(m_grid->attribute().side(), 8);
    EXPECT_EQ(m_grid->GetAttribute({-1.5f, 0, -1.5f}), 2);
    EXPECT_EQ(m_grid->GetAttribute({0, 0, -2.5f}), 1) << "beyond the file's rows";
    // The place is cut towards zero: -4.9 lies 0.9 cells before the edge and still falls into
    // column 0, while -5.1 lies 1.1 before it and is outside.
    EXPECT_EQ(m_grid->GetAttribute({-4.9f, 0, 1.5f}), 0) << "less than a cell before the edge";
    EXPECT_EQ(m_grid->GetAttribute({-5.1f, 0, 1.5f}), 1);

    // The quarter turn takes the local (-1.5, -1.5) to (-1.5, 1.5), and the move makes it (8.5,
    // 1.5). Had the scale counted, the 2 would be at (5.5, 4.5).
    m_grid->Owner().SetPosition({10, 0, 0});
    m_grid->Owner().SetLocalEulerAngles({0, 90, 0});
    m_grid->Owner().SetLocalScale({3, 3, 3});
    RunFrame();
    EXPECT_EQ(m_grid->GetAttribute({8.5f, 0, 1.5f}), 2);
}

TEST_F(WalkingGridTest, ADropBacksOffToFreeGround) {
    Load(m_room);
    // The landing place alone decides: a wall between start and goal doesn't matter if the goal is
    // free. The second drop ends on the 2 and goes back one cell. The third finds nothing free and
    // stays at its start, though that is blocked too.
    EXPECT_EQ(m_grid->GetPossibleDropAttribute({0.5f, 0, -0.5f}, {0.5f, 0, 1.5f}), (Vector3{0.5f, 0, 1.5f}));
    EXPECT_EQ(m_grid->GetPossibleDropAttribute({-3.5f, 0, -1.5f}, {-1.5f, 0, -1.5f}), (Vector3{-2.5f, 0, -1.5f}));
    EXPECT_EQ(m_grid->GetPossibleDropAttribute({-3.5f, 0, 0.5f}, {0, 0, 0.5f}), (Vector3{-3.5f, 0, 0.5f}));
}

TEST_F(WalkingGridTest, APathBendsAtTheLastCellsInSight) {
    Load(m_room);
    EXPECT_EQ(Path({-3.5f, 2, 1.5f}, {3.2f, 9, 1.4f}), (Points{{3.2f, 2, 1.4f}}));
    // The way leads through the gate. The bends lie in the middle of cells, the last point is the
    // goal itself, and the height is the start's throughout.
    EXPECT_EQ(Path({-3.5f, 2, 1.5f}, {-3.2f, 0, -0.5f}),
              (Points{{1.5f, 2, 1.5f}, {0.5f, 2, -0.5f}, {-3.2f, 2, -0.5f}}));
    EXPECT_EQ(Path({0, 0, 1.5f}, {9, 0, 0}), Points());

    // Switching the set on blocks its cells. The gate is the one opening in the wall, so the two
    // halves are then cut off from each other.
    m_grid->EnableDynamicAttribute("Gate", true);
    EXPECT_EQ(Path({0, 0, 1.5f}, {0, 0, -0.5f}), Points());
    m_grid->EnableDynamicAttribute("Gate", false);
    EXPECT_NE(Path({0, 0, 1.5f}, {0, 0, -0.5f}), Points());
}

TEST_F(WalkingGridTest, EverySearchFindsWhatTheFirstDid) {
    // A search into untouched cells, just when the marks run out.
    for (int before = 124; before <= 130; ++before) {
        Load(m_room);
        // These short searches stay in the top row, so the cells behind the wall are first reached
        // by the last search. Loading anew in each turn starts the count again.
        for (int search = 0; search < before; ++search)
            ASSERT_EQ(Path({-3.5f, 0, 1.5f}, {-2.5f, 0, 1.5f}).size(), 1u);
        EXPECT_EQ(Path({-3.5f, 0, 1.5f}, {-3.5f, 0, -0.5f}).size(), 3u) << before;
    }
}

TEST_F(WalkingGridTest, ALongDetourIsGivenUp) {
    std::vector<std::string> rows(128, std::string(128, '.'));
    // The wall is open at its last column alone. From x = 55 that is 8 columns away, from x = -60
    // it is 123, and there the search gives up although a way exists.
    rows[64] = std::string(127, '#') + '.';
    Load(GridFile(rows));
    EXPECT_NE(Path({55, 0, 3}, {55, 0, -3}), Points());
    EXPECT_EQ(Path({-60, 0, 3}, {-60, 0, -3}), Points());
}

TEST_F(WalkingGridTest, ADamagedFileIsRefusedAndFindsNoPaths) {
    // Overwrites four bytes in a copy of the room. The file begins with five floats: left edge,
    // far edge, columns less one, rows less one and cell size, at places 0, 4, 8, 12 and 16.
    const auto withNumber = [&](std::size_t place, float number) {
        return std::string(m_room).replace(place, sizeof number, reinterpret_cast<const char*>(&number), sizeof number);
    };
    std::vector<std::string> files = {withNumber(16, 0.0f),
                                      withNumber(16, NAN),
                                      withNumber(8, 1e9f),
                                      withNumber(12, -9.0f),
                                      withNumber(m_room.size() - 8, 1.0f),
                                      withNumber(0, INFINITY),
                                      withNumber(4, NAN)};
    // The lengths agree here: -1 stands for no columns and no rows, so no cells follow, and the
    // last zero is the number of sets. It has to be refused for what it says, not for being short.
    constexpr float NoCellsOfNoSize[] = {0, 0, -1, -1, 1e-30f, 0};
    files.emplace_back(reinterpret_cast<const char*>(NoCellsOfNoSize), sizeof NoCellsOfNoSize);
    for (std::size_t length = 0; length < m_room.size(); length += 7)
        files.push_back(m_room.substr(0, length));
    for (const std::string& file : files) {
        // A sound grid is loaded first, so the empty path shows that a refused file also leaves
        // nothing of the former grid. In the room itself this way is free.
        Load(m_room);
        EXPECT_THROW(Load(file), engine::Error);
        EXPECT_EQ(Path({0, 0, 1.5f}, {1, 0, 1.5f}), Points());
    }
}

class StageMarksTest : public ClientFixture {
protected:
    Ref<GameObject> m_stage = GameObject::Make("Stage");
};

TEST_F(StageMarksTest, TilesCountFromTheFarCorner) {
    const auto tiles = m_stage->AddComponent<TileAttribute>();
    tiles->tileSize = 5;
    tiles->attribute = {1, 2, 3};
    RunFrame();
    // The first tile lies towards positive x and z. Counting goes against x first and then against
    // z, so the fourth tile has no value in the list, and x = -6 is outside the two tiles of 5.
    EXPECT_EQ(tiles->GetAttribute({2, 0, 2}), 1);
    EXPECT_EQ(tiles->GetAttribute({-2, 0, 2}), 2);
    EXPECT_EQ(tiles->GetAttribute({2, 0, -2}), 3);
    EXPECT_EQ(tiles->GetAttribute({-2, 0, -2}), 0) << "the template has too few";
    EXPECT_EQ(tiles->GetAttribute({-6, 0, 2}), 0);
}

TEST_F(StageMarksTest, AreasAnswerByNameThoughSwitchedOff) {
    constexpr auto Kind = EventArea::EventType::Unknown;
    const auto add = [&](const char* name, EventArea::AreaType type, const Vector3& position) {
        const auto area = GameObject::Make(name, m_stage)->AddComponent<EventArea>();
        area->areaType = type;
        area->Owner().SetPosition(position);
        area->Owner().SetLocalScale({3, 3, 3});
        return area;
    };
    const auto pond = add("Pond", EventArea::AreaType::Sphere, {20, 0, 0});
    add("Pond", EventArea::AreaType::Sphere, {40, 0, 0})->Owner().SetActive(false);
    const auto yard = add("Yard", EventArea::AreaType::Box, {});
    const auto areas = m_stage->AddComponent<EventAreaContainer>();

    EXPECT_FALSE(pond->IsEnabled());
    // The name alone gives the first pond, but IsInside() asks both: 42.9 lies in the second one,
    // whose object is switched off. Its radius is 3, and height is ignored unless asked for.
    EXPECT_EQ(areas->GetEventArea(Kind, "Pond"), pond);
    EXPECT_TRUE(areas->IsInside({42.9f, 50, 0}, Kind, "Pond"));
    EXPECT_FALSE(areas->IsInside({43, 0, 0}, Kind));
    // Half a side of 0.5 times 3 times 3 is 4.5, so 4.4 is inside and 4.6 is not.
    EXPECT_TRUE(areas->IsInside({4.4f, 50, -4.4f}, Kind)) << "a box is scaled twice";
    EXPECT_FALSE(yard->IsInside({0, 4.6f, 0}, EventArea::CheckYAxis::Yes));
    EXPECT_NEAR(Distance(pond->GetRandomPosition(0.5f), {20, 0, 0}), 1.5f, 0.001f);
    EXPECT_FALSE(areas->IsInside({}, Kind, "Cave"));
    EXPECT_EQ(areas->GetRandomPosition(Kind, "Cave"), Vector3());
}

class QuadtreeTest : public ClientFixture {
protected:
    using Found = std::vector<Ref<QuadtreeObject>>;

    QuadtreeTest() { Resize(100, 5); }

    // The two settings take effect through RecalculateGrid(), so they are set together before it.
    void Resize(float gridSize, float cellSize) {
        m_grid->gridSize = gridSize;
        m_grid->desiredCellSize = cellSize;
        m_grid->RecalculateGrid();
    }
    // The height of 7 shows that distances are measured on the ground. Without the registered
    // class a search would pass the object over.
    Ref<QuadtreeObject> Add(float x, float z) {
        const auto object = GameObject::Make("Thing")->AddComponent<QuadtreeObject>();
        object->Owner().SetPosition({x, 7, z});
        object->RegisterRepresentationClass<QuadtreeObject>();
        m_grid->AddObject(object);
        return object;
    }
    Found Near(float x, float z, float radius) {
        Found found;
        m_grid->Search({x, z}, radius, found);
        return found;
    }

    Ref<QuadtreeGrid> m_grid = GameObject::Make("Stage")->AddComponent<QuadtreeGrid>();
};

TEST_F(QuadtreeTest, TheSettingsGiveTheCells) {
    const Ref<QuadtreeObject> thing = Add(1, 1);
    // 100 by 3 is rounded up to 34 cells. Wishes that are too fine or too coarse both end at 4
    // cells a side. The thing is added once and must be found after every change.
    for (const auto& [gridSize, desired, width, cellSize] :
         {std::tuple{100, 5, 20, 5.0f}, {100, 1, 4, 25.7526f}, {100, 200, 4, 25.7526f}, {100, 3, 34, 3.0f}}) {
        Resize(static_cast<float>(gridSize), static_cast<float>(desired));
        EXPECT_EQ(m_grid->GridWidth(), width);
        EXPECT_NEAR(m_grid->CellSize(), cellSize, 0.0001f);
        EXPECT_EQ(Near(1, 1, 1), Found{thing});
    }
    Resize(1000, 5);
    EXPECT_EQ(Near(1, 1, 1), Found());

    Resize(100, 5);
    // The corner cell reaches from -50 to -45. The cell of -44 touches it diagonally, while the
    // cell of -39 is two columns on. A cell also counts as adjacent to itself.
    const QuadtreeCell& corner = *m_grid->GetCell({-49, -49});
    EXPECT_TRUE(corner.IsCellAdjacent(corner) && corner.IsCellAdjacent(*m_grid->GetCell({-44, -44})));
    EXPECT_FALSE(corner.IsCellAdjacent(*m_grid->GetCell({-39, -49})));
}

TEST_F(QuadtreeTest, SearchesGoByColumnsAndCountCirclesThatTouch) {
    const auto east = Add(3, 0), north = Add(-0.5f, 3), west = Add(-3, 0), outside = Add(500, 500), prop = Add(0, 0);
    prop->UnregisterRepresentationClass<QuadtreeObject>();
    RunFrame();
    // An object has a radius of 0.5 of its own: east and west at distance 3 just touch the circle
    // of 2.5, north at about 3.04 doesn't. West comes first because its column does, which also
    // decides the tie for the nearest.
    EXPECT_EQ(Near(0, 0, 2.5f), (Found{west, east}));
    EXPECT_EQ(Near(0, 0, FLT_MAX), (Found{north, west, east, outside}));
    EXPECT_EQ(m_grid->SearchByNearest<QuadtreeObject>({0, 0}, 9), west);
    EXPECT_TRUE(m_grid->SearchByCheckedInRadius({0, 0}, 1, prop));

    outside->Owner().SetPosition({-30, 0, 0});
    // The distance is now 30, and 1 + 29 already reaches it. The grid still has the old place
    // until a frame has run.
    outside->additionalRadius = 29;
    EXPECT_EQ(Near(0, 0, 1), Found()) << "until the next pass";
    RunFrame();
    EXPECT_EQ(Near(0, 0, 1), Found{outside});
}

TEST_F(QuadtreeTest, WhatIsSwitchedOffLeavesUntilItsOwnerAddsItAgain) {
    const auto thing = Add(1, 1);
    thing->Owner().SetActive(false);
    // Switching on again doesn't bring the thing back into the grid; that takes a new AddObject().
    // Adding it twice still gives one entry.
    thing->Owner().SetActive(true);
    engine::DestroyNow(&Add(1, 1)->Owner());
    RunFrame();
    EXPECT_EQ(m_grid->Objects(), Found());

    m_grid->AddObject(thing);
    m_grid->AddObject(thing);
    EXPECT_EQ(Near(1, 1, 1), Found{thing});
    // The grid goes first on purpose: an object must be able to go after the grid that held it.
    engine::DestroyNow(&m_grid->Owner());
    engine::DestroyNow(&thing->Owner());
}

} // namespace
} // namespace game
