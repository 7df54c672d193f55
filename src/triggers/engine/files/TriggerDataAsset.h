/// A trigger file saved as an asset: every value stands once in a pool of its type, and is referred to by its index.
#pragma once

#include "engine/base/Error.h"
#include "engine/objects/Asset.h"
#include "triggers/engine/core/TriggerEventArea.h"
#include "triggers/engine/core/TriggerVariable.h"

namespace game {

class TriggerDataAsset : public engine::DataAsset {
    ENGINE_CLASS(TriggerDataAsset, engine::DataAsset)

public:
    using Index = std::int32_t;
    static constexpr Index None = -1;

    /// One event, condition or action.
    struct TriggerSub {
        ENGINE_RECORD(TriggerSub)
        std::string type;
        std::vector<Index> indexesOfKeyValuePair;
        std::vector<Index> indexesOfExtraKeyValuePair;
    };
    struct Trigger {
        ENGINE_RECORD(Trigger)
        std::string key;
        bool repeat = false;
        bool enable = false;
        std::vector<TriggerSub> events;
        std::vector<TriggerSub> conditions;
        std::vector<TriggerSub> actions;
    };

    /// A parameter with its text as written, and its place in the system, user or custom values.
    struct KeyValuePairWithVariable {
        ENGINE_RECORD(KeyValuePairWithVariable)
        std::string key;
        std::string value;
        TriggerVariable::VariableType variableType{};
        Index index = None;

        bool operator==(const KeyValuePairWithVariable& other) const {
            return key == other.key && value == other.value;
        }
    };
    /// A parameter as text, for the component's own reading.
    struct KeyValuePair {
        ENGINE_RECORD(KeyValuePair)
        std::string key;
        std::string value;

        bool operator==(const KeyValuePair&) const = default;
    };

    struct IndexOfSystemType {
        ENGINE_RECORD(IndexOfSystemType)
        TriggerSystemVariable::SystemType systemType{};
        Index index = None;

        bool operator==(const IndexOfSystemType&) const = default;
    };
    struct IndexOfUserType {
        ENGINE_RECORD(IndexOfUserType)
        TriggerUserVariable::UserType userType{};
        Index index = None;

        bool operator==(const IndexOfUserType&) const = default;
    };
    struct SystemValue {
        ENGINE_RECORD(SystemValue)
        IndexOfSystemType indexOfSystemType;

        bool operator==(const SystemValue&) const = default;
    };
    struct UserValue {
        ENGINE_RECORD(UserValue)
        IndexOfUserType indexOfUserType;

        bool operator==(const UserValue&) const = default;
    };
    struct CustomValue {
        ENGINE_RECORD(CustomValue)
        std::string key;
        IndexOfUserType indexOfUserType;
        /// Custom values of the same key in keysOfCV2V are one variable.
        Index indexOfCV2V = None;
    };
    struct EventArea {
        ENGINE_RECORD(EventArea)
        std::string key;
        TriggerEventArea::AreaType areaType{};
        Index indexOfPosition = None;
        Index indexOfDirection = None;
        Index indexOfRotation = None;
        Index indexOfSize = None;
    };
    struct PreloadData {
        ENGINE_RECORD(PreloadData)
        Index indexOfAssetPath = None;
        TriggerVariable::VariableType variableType{};
        /// The system value whose type says what kind of asset it is.
        Index indexOfObject = None;
    };

    // Numbers in the next three count as equal when they are nearly so.

    struct AnimationCurve {
        ENGINE_RECORD(AnimationCurve)
        std::vector<float> data;

        bool operator==(const AnimationCurve& other) const;
    };
    struct FloatRandom {
        ENGINE_RECORD(FloatRandom)
        float min = 0.0f;
        float max = 0.0f;

        bool operator==(const FloatRandom& other) const;
    };
    struct Timer {
        ENGINE_RECORD(Timer)
        float value = 0.0f;
        bool ignoreFPS = false; ///< it counts real time

        bool operator==(const Timer& other) const;
    };
    struct IntegerRandom {
        ENGINE_RECORD(IntegerRandom)
        std::int32_t min = 0;
        std::int32_t max = 0;

        bool operator==(const IntegerRandom&) const = default;
    };
    struct ObjectOrPath {
        ENGINE_RECORD(ObjectOrPath)
        Index indexOfString = None;
        Index indexOfObject = None;

        bool operator==(const ObjectOrPath&) const = default;
    };
    struct Property {
        ENGINE_RECORD(Property)
        Index indexOfTypeName = None;
        Index indexOfPropertyName = None;

        bool operator==(const Property&) const = default;
    };

    /// Raises an Error for an index outside the pool.
    template <class T>
    static const T& At(const std::vector<T>& pool, Index index) {
        if (index < 0 || index >= std::ssize(pool))
            throw engine::Error("the index " + std::to_string(index) + " lies outside its pool");
        return pool[static_cast<std::size_t>(index)];
    }

    /// What a variable of that type stores; colours and curves as their texts.
    TriggerUserVariable::Stored StoredValueOf(const IndexOfUserType& value) const;
    /// What a file writes after the colon: a name, a path, or "Class.property".
    std::string TextOf(const IndexOfSystemType& value) const;
    TriggerEventArea AreaOf(const EventArea& area) const;

    std::string groupName;
    std::vector<Trigger> triggers;
    std::vector<SystemValue> systemValues;
    std::vector<UserValue> userValues;
    std::vector<CustomValue> customValues;
    std::vector<EventArea> eventAreas;
    std::vector<PreloadData> preloadData;
    std::vector<KeyValuePairWithVariable> keyValuePairs;
    std::vector<KeyValuePair> extraKeyValuePairs;
    std::vector<std::uint8_t> bools;
    std::vector<float> floats;
    std::vector<std::int32_t> ints;
    std::vector<std::string> strings;
    std::vector<AnimationCurve> animationCurves;
    std::vector<engine::Color> colors;
    std::vector<IntegerRandom> integerRandoms;
    std::vector<FloatRandom> floatRandoms;
    std::vector<Timer> timers;
    std::vector<ObjectOrPath> objectOrPaths;
    /// An authoring tool may fill it; objects are found by their paths.
    std::vector<engine::Ref<engine::Object>> objects;
    std::vector<Property> properties;
    std::vector<engine::Vector3> vector3s;
    std::vector<std::string> keysOfCV2V;
};

} // namespace game
