/*
 * Turns the texts of a trigger file into a sphere or box, tests whether units reach into it, and
 * picks places in it. FromTexts reads the type first, since that decides how size and rotation are
 * read. The tests and draws then branch on the same type, so size means a radius in one branch and
 * edges in the other.
 */
#include "triggers/engine/core/TriggerEventArea.h"

#include "core/text/StringExtension.h"
#include "core/util/MathEx.h"
#include "engine/base/Random.h"
#include "triggers/engine/core/TriggerTexts.h"

namespace game {

using engine::Vector3;

ENUM_TABLE(TriggerEventArea::AreaType, MEMBER(Sphere), MEMBER(Box))

namespace {

/// Zero unless the text has three numbers.
Vector3 VectorIn(std::string_view text) {
    const std::vector<std::string_view> parts = StringExtension::Split(text, ',');
    if (parts.size() != 3) return {};
    const std::optional<float> x = engine::ParseFloat(parts[0]);
    const std::optional<float> y = engine::ParseFloat(parts[1]);
    const std::optional<float> z = engine::ParseFloat(parts[2]);
    return x && y && z ? Vector3{*x, *y, *z} : Vector3{};
}

/// Draws x, y and z in this order, each up to its reach either way.
Vector3 DrawOffset(const Vector3& reach, TriggerEventArea::IgnoreYAxis ignoreYAxis) {
    engine::Random& random = engine::Random::Shared();
    Vector3 offset;
    offset.x = random.Range(-reach.x, reach.x);
    // When the height is ignored its draw is skipped altogether, so the shared generator advances
    // by two numbers and not three.
    if (ignoreYAxis == TriggerEventArea::IgnoreYAxis::No) offset.y = random.Range(-reach.y, reach.y);
    offset.z = random.Range(-reach.z, reach.z);
    return offset;
}

} // namespace

TriggerEventArea TriggerEventArea::FromTexts(const Texts& texts) {
    TriggerEventArea area;
    area.keyName = texts.name;
    const std::optional<AreaType> type = engine::EnumFromText<AreaType>(texts.type);
    // The name is already set, so such an area can still be registered and found by it.
    if (!type) return area;

    const auto [size, rotation] = GetSizeAndRotation(*type, texts.size, texts.rotation);
    area.areaType = *type;
    area.position = VectorIn(texts.position);
    area.direction = VectorIn(texts.direction);
    area.size = size;
    area.rotation = rotation;
    return area;
}

TriggerEventArea::SizeAndRotation TriggerEventArea::GetSizeAndRotation(AreaType type, std::string_view sizeText,
                                                                       std::string_view rotationText) {
    switch (type) {
    case AreaType::Sphere:
        // One number fills all three axes: "5" gives (5, 5, 5), and the rotation text is ignored.
        // For a box the same "5" isn't three numbers and gives a size of zero.
        return {Vector3::One() * TriggerTexts::ToFloat(sizeText), {}};
    case AreaType::Box:
        return {VectorIn(sizeText), VectorIn(rotationText)};
    }
    return {};
}

bool TriggerEventArea::IsInside(const Vector3& point, float radius, IgnoreYAxis ignoreYAxis) const {
    const bool isFlat = ignoreYAxis == IgnoreYAxis::Yes;
    if (areaType == AreaType::Box) return MathEx::TestObb2Sphere(position, size, rotation, point, radius, isFlat);
    if (areaType != AreaType::Sphere) return false;

    Vector3 way = point - position;
    if (isFlat) way.y = 0.0f;
    // Squares are compared to spare a root. With a size of 3 and a radius of 0.5 the reach is 3.5;
    // a point exactly 3.5 away gives 12.25 < 12.25 and is outside.
    const float reach = size.x + radius;
    return LengthSquared(way) < reach * reach;
}

Vector3 TriggerEventArea::GetRandomPosition(IgnoreYAxis ignoreYAxis) const {
    if (areaType == AreaType::Sphere)
        return position + Normalize(DrawOffset(Vector3::One(), ignoreYAxis)) * (size.x * 0.5f);
    if (areaType != AreaType::Box) return position;

    const Vector3 forward = engine::Quaternion::Euler(rotation) * Vector3::Forward();
    const Vector3 side = Cross(forward, Vector3::Up());
    // DrawOffset goes the full reach either way, so the edges are halved: an edge of 4 draws from
    // -4 to 4 and ends between -2 and 2.
    const Vector3 offset = DrawOffset(size, ignoreYAxis) * 0.5f;
    return position + side * offset.x + Vector3::Up() * offset.y + forward * offset.z;
}

Vector3 TriggerEventArea::GetCenterPosition(IgnoreYAxis ignoreYAxis, MicroRandom microRandom) const {
    // Returns before any draw, so the shared generator stays untouched.
    if (microRandom == MicroRandom::No) return position;
    return position + DrawOffset(Vector3::One() * 0.01f, ignoreYAxis);
}

engine::Quaternion TriggerEventArea::Facing() const {
    // A direction that yields no rotation falls back to the default one.
    return engine::Quaternion::LookAlong(direction).value_or(engine::Quaternion{});
}

std::shared_ptr<TriggerEventArea> TriggerEventArea::Clone() const {
    return std::make_shared<TriggerEventArea>(*this);
}

} // namespace game
