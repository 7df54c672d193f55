/*
 * Turns the indexes of the pooled trigger form back into values, and says when two pooled records
 * count as equal. A reference holds a type and an index: the type selects the pool, the index the
 * entry, and some entries lead on to a further pool. Every lookup goes through At, so None or a
 * place outside the pool raises an Error. Nothing here changes the asset.
 */
#include "triggers/engine/files/TriggerDataAsset.h"

#include "core/text/StringExtension.h"
#include "engine/math/Scalar.h"

namespace game {

// Each table names all the fields its struct declares, so a field added in the header belongs here
// as well.
CLASS_TABLE(TriggerDataAsset, FIELD(groupName), FIELD(triggers), FIELD(systemValues), FIELD(userValues),
            FIELD(customValues), FIELD(eventAreas), FIELD(preloadData), FIELD(keyValuePairs), FIELD(extraKeyValuePairs),
            FIELD(bools), FIELD(floats), FIELD(ints), FIELD(strings), FIELD(animationCurves), FIELD(colors),
            FIELD(integerRandoms), FIELD(floatRandoms), FIELD(timers), FIELD(objectOrPaths), FIELD(objects),
            FIELD(properties), FIELD(vector3s), FIELD(keysOfCV2V))
CLASS_TABLE(TriggerDataAsset::TriggerSub, FIELD(type), FIELD(indexesOfKeyValuePair), FIELD(indexesOfExtraKeyValuePair))
CLASS_TABLE(TriggerDataAsset::Trigger, FIELD(key), FIELD(repeat), FIELD(enable), FIELD(events), FIELD(conditions),
            FIELD(actions))
CLASS_TABLE(TriggerDataAsset::KeyValuePairWithVariable, FIELD(key), FIELD(value), FIELD(variableType), FIELD(index))
CLASS_TABLE(TriggerDataAsset::KeyValuePair, FIELD(key), FIELD(value))
CLASS_TABLE(TriggerDataAsset::IndexOfSystemType, FIELD(systemType), FIELD(index))
CLASS_TABLE(TriggerDataAsset::IndexOfUserType, FIELD(userType), FIELD(index))
CLASS_TABLE(TriggerDataAsset::SystemValue, FIELD(indexOfSystemType))
CLASS_TABLE(TriggerDataAsset::UserValue, FIELD(indexOfUserType))
CLASS_TABLE(TriggerDataAsset::CustomValue, FIELD(key), FIELD(indexOfUserType), FIELD(indexOfCV2V))
CLASS_TABLE(TriggerDataAsset::EventArea, FIELD(key), FIELD(areaType), FIELD(indexOfPosition), FIELD(indexOfDirection),
            FIELD(indexOfRotation), FIELD(indexOfSize))
CLASS_TABLE(TriggerDataAsset::PreloadData, FIELD(indexOfAssetPath), FIELD(variableType), FIELD(indexOfObject))
CLASS_TABLE(TriggerDataAsset::AnimationCurve, FIELD(data))
CLASS_TABLE(TriggerDataAsset::FloatRandom, FIELD(min), FIELD(max))
CLASS_TABLE(TriggerDataAsset::Timer, FIELD(value), FIELD(ignoreFPS))
CLASS_TABLE(TriggerDataAsset::IntegerRandom, FIELD(min), FIELD(max))
CLASS_TABLE(TriggerDataAsset::ObjectOrPath, FIELD(indexOfString), FIELD(indexOfObject))
CLASS_TABLE(TriggerDataAsset::Property, FIELD(indexOfTypeName), FIELD(indexOfPropertyName))

bool TriggerDataAsset::AnimationCurve::operator==(const AnimationCurve& other) const {
    // Curves of different lengths are never equal, and two empty ones are. Nearness isn't
    // transitive, so which entry a curve matches in a pool can depend on the order in which they
    // were added.
    return std::ranges::equal(data, other.data,
                              [](float left, float right) { return engine::Approximately(left, right); });
}

bool TriggerDataAsset::FloatRandom::operator==(const FloatRandom& other) const {
    return engine::Approximately(min, other.min) && engine::Approximately(max, other.max);
}

// The flag must match exactly: two timers of the same length stay apart if only one counts real
// time.
bool TriggerDataAsset::Timer::operator==(const Timer& other) const {
    return engine::Approximately(value, other.value) && ignoreFPS == other.ignoreFPS;
}

// The type decides which alternative the result holds, and callers rely on that pairing when they
// take the value out again.
TriggerUserVariable::Stored TriggerDataAsset::StoredValueOf(const IndexOfUserType& value) const {
    using Type = TriggerUserVariable::UserType;
    const Index index = value.index;
    switch (value.userType) {
    case Type::Unknown:
        // Unknown has no pool, so its index isn't looked at and the default value at the end is
        // returned.
        break;
    case Type::Float:
        return At(floats, index);
    case Type::Integer:
        return At(ints, index);
    case Type::Boolean:
        // The pool holds bytes, and any byte but 0 reads as true.
        return At(bools, index) != 0;
    case Type::String:
        return At(strings, index);
    case Type::IntegerRandom:
        return MathEx::MinMaxInteger{At(integerRandoms, index).min, At(integerRandoms, index).max};
    case Type::FloatRandom:
        return MathEx::MinMaxFloat{At(floatRandoms, index).min, At(floatRandoms, index).max};
    case Type::Color:
        // A colour is stored as a string, as a String and a curve are, so only the type tells the
        // three apart.
        return engine::Color32(At(colors, index)).ToHtmlRgba();
    case Type::Timer:
        // The pool holds the length and the flag alone, so each call gives a fresh timer that
        // counts down.
        return DeltaImp(At(timers, index).value, VariationType::Decrease, At(timers, index).ignoreFPS);
    case Type::AnimationCurve:
        return StringExtension::ToStringWithToken(At(animationCurves, index).data, ",");
    }
    return {};
}

std::string TriggerDataAsset::TextOf(const IndexOfSystemType& value) const {
    using Type = TriggerSystemVariable::SystemType;
    switch (value.systemType) {
    case Type::EventArea:
        return At(eventAreas, value.index).key;
    case Type::GameObject:
    case Type::AudioClip:
    case Type::TextAsset:
    case Type::Texture:
        // This takes two steps: for index 2 the path is the string at
        // objectOrPaths[2].indexOfString.
        return At(strings, At(objectOrPaths, value.index).indexOfString);
    case Type::Property: {
        const Property& property = At(properties, value.index);
        // Joins the halves that were pooled apart, so "A.B" and "c" give "A.B.c".
        return At(strings, property.indexOfTypeName) + '.' + At(strings, property.indexOfPropertyName);
    }
    default:
        return At(strings, value.index);
    }
}

TriggerEventArea TriggerDataAsset::AreaOf(const EventArea& area) const {
    // All four vectors must be there; a None among them raises an Error instead of giving a
    // default.
    return {.keyName = area.key,
            .areaType = area.areaType,
            .position = At(vector3s, area.indexOfPosition),
            .rotation = At(vector3s, area.indexOfRotation),
            .direction = At(vector3s, area.indexOfDirection),
            .size = At(vector3s, area.indexOfSize)};
}

} // namespace game
