/// An action file as a saved data asset. The values of all records lie in one pool for each type, and a record's
/// fields, in the order of its class table, point into them.
#pragma once

#include "battle/actions/files/ActionScript.h"

namespace game {

class ActionDataAsset : public engine::DataAsset {
    ENGINE_CLASS(ActionDataAsset, engine::DataAsset)

public:
    using PreloadData = game::PreloadData;

    struct FieldData {
        ENGINE_RECORD(FieldData)
        using ValueType = SignalValueType;
        static constexpr int32_t NoValue = -1;

        ValueType valueType = ValueType::None;
        bool isArray = false;
        std::vector<int32_t> indexesOfValue; ///< places in the pool of its type; names of assets are among the texts
    };

    struct SignalData {
        ENGINE_RECORD(SignalData)
        std::string signalName;
        int16_t startFrame = 0;
        int16_t endFrame = 0;
        uint8_t order = 0;
        bool fixedFrameCheck = false;
        std::string sharedSignalName;
        std::string sharedExSignalName;
        bool checkOutRange = false;
        int16_t groupID = 0;
        bool hasSharedSignal = false;
        bool hasSharedExSignal = false;
        std::vector<FieldData> fields;
        std::vector<FieldData> sharedFields;
        std::vector<FieldData> sharedExFields;
    };

    struct ElementData {
        ENGINE_RECORD(ElementData)
        std::string usingGroup;
        std::string name;
        std::string nextActionName;
        std::string linkAniName;
        int32_t length = 0;
        int32_t blendFrame = 0;
        int32_t nextActionFrame = 0;
        std::vector<SignalData> signals;
    };

    struct AnimationCurve {
        ENGINE_RECORD(AnimationCurve)
        /// Equal when all numbers are nearly so.
        bool operator==(const AnimationCurve& other) const;

        std::vector<float> data; ///< time, value and both tangents of each key
    };

    /// The caller destroys it; engine::TextForm::Write gives its file.
    static engine::Ref<ActionDataAsset> Make(std::string name, const ActionScript& script);
    std::unique_ptr<ActionReader> Open();

    std::vector<PreloadData> preloadData;
    std::vector<ElementData> elementData;
    std::vector<engine::Vector2> vector2;
    std::vector<engine::Vector3> vector3;
    std::vector<engine::Vector4> vector4;
    std::vector<AnimationCurve> animationCurves;
    std::vector<engine::Color> colors;
    std::vector<uint8_t> bools;
    std::vector<float> floats;
    std::vector<int32_t> ints;
    std::vector<std::string> strings;
};

} // namespace game
