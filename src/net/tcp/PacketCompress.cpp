/*
 * Packs floats, integers and vectors into one or two bytes per number, and back, to keep packets
 * small. Each form pairs an Encode with a Decode that must read the same bytes in the same order.
 * Compressor wraps a form in untyped functions, and FieldCompress::For finds one by name and value
 * type.
 */
#include "net/tcp/PacketCompress.h"

#include "engine/base/Error.h"
#include "engine/base/Saturate.h"
#include "engine/math/Scalar.h"
#include "net/tcp/PacketHelper.h"

namespace game {

using engine::Vector3;

namespace {

constexpr float UnitSteps = 32767.0f;
// A full turn gives 360 * 182 = 65520, which just fits 16 unsigned bits.
constexpr float StepsPerDegree = 182.0f;

// The cast keeps the low 16 bits, so signed forms must stay within the range of a short. Yaw goes
// beyond it on purpose and is read back unsigned.
void AppendShort(std::string& bytes, float value) {
    PacketConverter::ConvertToBytes(static_cast<std::int16_t>(engine::ToInt32(value)), bytes);
}

float ReadShort(BytesBuffer& buffer) {
    return buffer.Take<std::int16_t>();
}

// With 10 steps, 12.34 is stored as 123 and comes back as 12.3; the largest value is 3276.7.
template <int Steps>
struct FloatToShort {
    static void Encode(float value, std::string& bytes) { AppendShort(bytes, value * Steps); }
    static float Decode(BytesBuffer& buffer) { return ReadShort(buffer) * (1.0f / Steps); }
};

// A byte holds 0 to 255, so -1 would come back as 255.
template <class Short>
struct IntegerTo {
    static void Encode(std::int32_t value, std::string& bytes) {
        PacketConverter::ConvertToBytes(static_cast<Short>(value), bytes);
    }
    static std::int32_t Decode(BytesBuffer& buffer) { return buffer.Take<Short>(); }
};

struct Vector3ToNormalize {
    static void Encode(const Vector3& value, std::string& bytes) {
        for (const float part : {value.x, value.y, value.z})
            AppendShort(bytes, part * UnitSteps);
    }
    static Vector3 Decode(BytesBuffer& buffer) {
        // Braces guarantee evaluation from left to right, which keeps x, y and z in the order
        // written.
        return {ReadShort(buffer) / UnitSteps, ReadShort(buffer) / UnitSteps, ReadShort(buffer) / UnitSteps};
    }
};

// Eight bytes: (3, 0, 4) becomes the direction (0.6, 0, 0.8) and the length 500. Lengths reach up
// to 327.67.
struct Vector3ToPosition {
    static void Encode(const Vector3& value, std::string& bytes) {
        Vector3ToNormalize::Encode(engine::Normalize(value), bytes);
        AppendShort(bytes, engine::Length(value) * 100.0f);
    }
    static Vector3 Decode(BytesBuffer& buffer) {
        const Vector3 direction = Vector3ToNormalize::Decode(buffer);
        return direction * (ReadShort(buffer) / 100.0f);
    }
};

// Keeps only the heading: (1, 0, 0) is 90 degrees, stored as 16380. Height and length are lost,
// and decoding gives a unit vector.
struct Vector3ToYAngle {
    static void Encode(const Vector3& value, std::string& bytes) {
        float yaw = engine::Degrees(std::atan2(value.x, value.z));
        if (yaw < 0.0f) yaw += 360.0f;
        // Adding 360 to a tiny negative angle can round to exactly 360, which is written as 0.
        AppendShort(bytes, yaw < 360.0f ? yaw * StepsPerDegree : 0.0f);
    }
    static Vector3 Decode(BytesBuffer& buffer) {
        const float yaw = engine::Radians(buffer.Take<std::uint16_t>() / StepsPerDegree);
        return {std::sin(yaw), 0.0f, std::cos(yaw)};
    }
};

template <class Form>
consteval FieldCompress Compressor(std::string_view name) {
    using Value = decltype(Form::Decode(std::declval<BytesBuffer&>()));
    return {name, engine::TypeOf<Value>(),
            [](const void* value, std::string& bytes) { Form::Encode(*static_cast<const Value*>(value), bytes); },
            [](BytesBuffer& buffer, void* value) { *static_cast<Value*>(value) = Form::Decode(buffer); }};
}

constexpr FieldCompress Compressors[] = {
    Compressor<FloatToShort<1>>("PacketCompressFloatToShort"),
    Compressor<FloatToShort<10>>("PacketCompressFloatToShort1Decimal"),
    Compressor<FloatToShort<100>>("PacketCompressFloatToShort2Decimal"),
    Compressor<IntegerTo<std::int16_t>>("PacketCompressIntegerToShort"),
    Compressor<IntegerTo<std::uint8_t>>("PacketCompressIntegerToByte"),
    Compressor<Vector3ToNormalize>("PacketCompressVector3ToNormalize"),
    Compressor<Vector3ToPosition>("PacketCompressVector3ToPosition"),
    Compressor<Vector3ToYAngle>("PacketCompressVector3ToYAngle"),
};

} // namespace

// Enumerations of four bytes pass as int32. The type must match as well as the name, because the
// compressors cast untyped pointers.
const FieldCompress& FieldCompress::For(std::string_view name, const engine::ValueType& type) {
    const bool isInteger = type.kind == engine::ValueKind::Enumeration && type.size == sizeof(std::int32_t);
    const engine::ValueType* wanted = isInteger ? engine::TypeOf<std::int32_t>() : &type;
    for (const FieldCompress& compressor : Compressors)
        if (compressor.type == wanted && compressor.name == name) return compressor;
    throw engine::Error(std::string(name) + " is no compressor for the kind " + type.name);
}

} // namespace game
