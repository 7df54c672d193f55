/// The sample's places, and their files. For a place N:
///
///     Stage/N/N.prefab              the stage's template, with "Preset1" for the day and "Preset2" for the night
///     Stage/N/N_Model.glb           the ground, which is also its collider, and the water
///     Stage/N/N_Marks.png           how far each point is from what is painted on the ground, which keeps edges sharp
///     Stage/N/N_Day.png, _Night.png the ground's lightmaps; N_DayProps.png and so on have a texel for each prop
///     Stage/N/N_Grid.bytes          where actors may walk
///
/// All share Stage/Common: Props.glb and the pictures are made here, the rest is written by hand. A place is made to be
/// seen upright from -z, and one with two ends from +z too; its field is level, at height 0.
#pragma once

#include "Order.h"
#include "Props.h"
#include "engine/base/Random.h"
#include "engine/math/Matrix4.h"

/// Shapes on the ground have x for x and y for z.
inline const Shape Nowhere = [](Vector2) { return 1000.0f; };

/// The square that a ground covers.
inline constexpr Vector2 GroundCorner = {-24, -20};
inline constexpr float GroundSide = 48;

struct Placed {
    const Prop* prop;
    Vector3 position;
    float turn = 0.0f;
    float size = 1.0f;
    std::string components = {}; ///< Further ones, in the text form.

    Vector2 Spot() const { return {position.x, position.z}; }
    engine::Matrix4 ToWorld() const;
};

/// A place at one time of day. Light on a surface is the sum of `ambient` and what is baked.
struct Mood {
    Color ambient;
    Color sun;
    Color horizon; ///< Also the fog.
    Color zenith;
    Color characters;
    std::string extras = {}; ///< Objects in the text form.
    std::string party = {};  ///< The same, which triggers show and hide: event 1.
};

struct Place {
    std::string name;
    Shape field; ///< Where actors may go, unless water or a prop is in the way.
    float hills = 1.0f;
    /// The lobby: it has slots for furniture, and its cameras and fixtures are in Stage/N/Fixtures.prefab.
    bool isHome = false;
    /// Two players can fight there, each behind the own party: it has the camera "Opposite".
    bool hasTwoEnds = false;

    Color ground;
    Color farGround;
    Shape patches = Nowhere; ///< Drawn in this order, each over the ones before.
    Color patchColor = {};
    Shape paths = Nowhere;
    Color pathColor = {};
    Shape stones = Nowhere;
    Color stoneColor = {};

    Shape water = Nowhere;
    Color shallows = {};
    Color depths = {};
    bool isFrozen = false;

    Mood day = {};
    Mood night = {};
    std::string extras = {}; ///< Objects in the text form that are there by day and by night.
    std::vector<Placed> props = {};
    engine::Random random{7};

    float HeightAt(Vector2 spot) const;
    bool IsTaken(Vector2 spot, float margin) const;

    Placed& Put(std::string_view prop, Vector2 spot, float size = 1.0f, float turn = 0.0f);
    /// Up to `count` of the kinds in turn, on dry ground in the area and at least `spacing` from all that is there.
    void Scatter(const std::vector<std::string_view>& kinds, int count, const Shape& area, float spacing,
                 float size = 1.0f);
};

std::vector<Place> AllPlaces();

void WritePlaces(const Order& order);
