#include "engine/animation/ClipPose.h"
#include "engine/base/Log.h"
#include "engine/base/Saturate.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/math/Scalar.h"

#include <cstring>

namespace engine {

namespace {

GameObject* FindTarget(const GameObject& root, const std::string& path) {
    return path.empty() ? const_cast<GameObject*>(&root) : root.FindByPath(path).Get();
}

/// The axis or channel behind a field's dot; none for another word.
std::optional<uint32_t> PartOf(std::string_view name) {
    if (name.size() != 1) return std::nullopt;
    const size_t place = std::string_view("xyzwrgba").find(name);
    if (place == std::string_view::npos) return std::nullopt;
    return static_cast<uint32_t>(place % 4);
}

bool IsNumber(ValueKind kind) {
    return kind == ValueKind::Bool || kind == ValueKind::Enumeration ||
           (kind >= ValueKind::Int8 && kind <= ValueKind::Double);
}

template <class Integer>
void WriteInteger(void* to, float value) {
    const int64_t rounded = ToInt64(std::round(double{value}));
    const bool fits = std::in_range<Integer>(rounded);
    *static_cast<Integer*>(to) = fits          ? static_cast<Integer>(rounded)
                                 : rounded < 0 ? std::numeric_limits<Integer>::min()
                                               : std::numeric_limits<Integer>::max();
}

bool IsWithin(const GameObject& object, const std::vector<Ref<GameObject>>& roots) {
    return roots.empty() || std::ranges::any_of(roots, [&](const Ref<GameObject>& root) {
               return root && (root.Get() == &object || object.IsDescendantOf(*root));
           });
}

/// The value of the last key that has been reached.
float StepAt(const Curve& curve, float time) {
    const std::vector<CurveKey>& keys = curve.Keys();
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (keys.empty()) return 0.0f;
    return next == keys.begin() ? next->value : std::prev(next)->value;
}

} // namespace

void ClipPose::Clear() {
    m_numbers.clear();
    m_assets.clear();
    m_turns.clear();
}

bool ClipPose::Find(const ClipCurve& curve, GameObject& object, Number& number) const {
    const size_t dot = curve.field.rfind('.');
    const std::string_view last = dot == std::string::npos ? "" : std::string_view(curve.field).substr(dot + 1);
    if (curve.component.empty()) {
        const std::string_view name = std::string_view(curve.field).substr(0, dot);
        number.target = &object;
        number.isStepped = name == "active";
        number.place = PartOf(last).value_or(3);
        number.kind = name == "position"   ? Kind::Position
                      : name == "rotation" ? Kind::Rotation
                      : name == "scale"    ? Kind::Scale
                                           : Kind::Active;
        return number.isStepped || (number.kind != Kind::Active && number.place < 3);
    }

    const ClassTable* table = Classes::Find(curve.component);
    Component* component = table ? object.FindComponent(*table) : nullptr;
    if (!component) return false;
    number.target = component;
    number.kind = curve.field == "m_enabled" ? Kind::Enabled : Kind::Field;

    table = &component->GetClass();
    for (size_t start = 0; start < curve.field.size();) {
        const size_t end = std::min(curve.field.find('.', start), curve.field.size());
        const std::string_view name = std::string_view(curve.field).substr(start, end - start);
        start = end + 1;
        if (number.type && number.type->kind == ValueKind::Floats) {
            const std::optional<uint32_t> part = PartOf(name);
            if (!part || (*part + 1) * sizeof(float) > number.type->size) return false;
            number.place += *part * sizeof(float);
            number.type = TypeOf<float>();
            return start > curve.field.size();
        }
        const Member* field = table ? table->FindField(name) : nullptr;
        if (!field) return false;
        number.place += field->offset;
        number.type = field->type;
        table = field->type->kind == ValueKind::Record ? &field->type->table() : nullptr;
    }
    if (!number.type || !IsNumber(number.type->kind)) return false;
    number.isStepped = number.type->kind == ValueKind::Bool || number.type->kind == ValueKind::Enumeration;
    return true;
}

void ClipPose::Bind(ClipState& state, const GameObject& root) {
    state.m_isBound = true;
    state.m_numbers.clear();
    state.m_assets.clear();
    if (!state.m_clip) return;

    const auto logAbsent = [&](const std::string& path, const std::string& component, const std::string& field) {
        Log::Warning("The clip \"" + state.m_name + "\" on \"" + root.Name() + "\" finds no \"" + path +
                     "\" with a field " + component + "." + field + " to move");
    };
    for (const ClipCurve& curve : state.m_clip->Curves()) {
        GameObject* object = FindTarget(root, curve.path);
        state.m_numbers.push_back(ClipState::Unbound);
        Number wanted;
        if (!object || !Find(curve, *object, wanted)) {
            logAbsent(curve.path, curve.component, curve.field);
            continue;
        }
        if (!IsWithin(*object, state.m_mixing)) continue;
        const auto known = std::ranges::find_if(m_numbers, [&](const Number& number) {
            return number.target == wanted.target && number.kind == wanted.kind && number.place == wanted.place;
        });
        state.m_numbers.back() = static_cast<size_t>(known - m_numbers.begin());
        if (known == m_numbers.end()) m_numbers.push_back(wanted);
    }
    for (const ClipAssets& assets : state.m_clip->Assets()) {
        const GameObject* object = FindTarget(root, assets.path);
        const ClassTable* table = Classes::Find(assets.component);
        Component* component = object && table ? object->FindComponent(*table) : nullptr;
        const Member* field = component ? component->GetClass().FindField(assets.field) : nullptr;
        state.m_assets.push_back(ClipState::Unbound);
        if (!field || field->type->kind != ValueKind::AssetReference) {
            logAbsent(assets.path, assets.component, assets.field);
            continue;
        }
        if (!IsWithin(*object, state.m_mixing)) continue;
        const auto known = std::ranges::find_if(m_assets, [&](const Asset& asset) {
            return asset.target == Ref<Object>(component) && asset.offset == field->offset;
        });
        state.m_assets.back() = static_cast<size_t>(known - m_assets.begin());
        if (known == m_assets.end()) m_assets.push_back({.target = component, .offset = field->offset, .value = {}});
    }
}

bool ClipPose::IsWhole(const ClipState& state) const {
    return std::ranges::all_of(state.m_numbers,
                               [&](size_t place) { return place != ClipState::Unbound && m_numbers[place].target; }) &&
           std::ranges::all_of(state.m_assets,
                               [&](size_t place) { return place != ClipState::Unbound && m_assets[place].target; });
}

void ClipPose::Add(const ClipState& state) {
    if (!state.m_clip || state.m_weight <= 0.0f) return;
    const float time = state.PoseTime();
    const std::vector<ClipCurve>& curves = state.m_clip->Curves();
    for (size_t index = 0; index < state.m_numbers.size(); ++index) {
        const size_t place = state.m_numbers[index];
        if (place == ClipState::Unbound || curves[index].keys.Keys().empty()) continue;
        Number& number = m_numbers[place];
        const Curve& keys = curves[index].keys;
        if (number.layerWeight == 0.0f) m_layerNumbers.push_back(place);
        number.layerValue += state.m_weight * (number.isStepped ? StepAt(keys, time) : keys.Evaluate(time));
        number.layerWeight += state.m_weight;
    }
    for (size_t index = 0; index < state.m_assets.size(); ++index) {
        const size_t place = state.m_assets[index];
        const std::vector<ClipAssetKey>& keys = state.m_clip->Assets()[index].keys;
        if (place == ClipState::Unbound || keys.empty()) continue;
        Asset& asset = m_assets[place];
        if (!asset.isMoved) m_movedAssets.push_back(place);
        if (asset.isMoved && asset.weight >= state.m_weight) continue;
        const auto next = std::ranges::upper_bound(keys, time, {}, &ClipAssetKey::time);
        asset.value = (next == keys.begin() ? next : std::prev(next))->loaded;
        asset.weight = state.m_weight;
        asset.isMoved = true;
    }
}

void ClipPose::EndLayer() {
    for (const size_t place : m_layerNumbers) {
        Number& number = m_numbers[place];
        const float share = std::min(number.layerWeight, 1.0f) * (1.0f - number.weight);
        number.value += number.layerValue / number.layerWeight * share;
        number.weight += share;
        number.layerValue = number.layerWeight = 0.0f;
        if (!std::exchange(number.isMoved, true)) m_movedNumbers.push_back(place);
    }
    m_layerNumbers.clear();
}

void ClipPose::Write(std::vector<Switch>& switches) {
    for (const size_t place : m_movedNumbers) {
        Number& number = m_numbers[place];
        number.value /= number.weight;
        if (!number.target) {
            // Destroyed since it was found.
        } else if (number.kind == Kind::Active || number.kind == Kind::Enabled) {
            switches.push_back({number.target, number.value > 0.5f});
        } else if (number.kind == Kind::Field) {
            WriteField(number);
        } else {
            WritePlace(number);
        }
        number.value = number.weight = 0.0f;
        number.isMoved = false;
    }
    m_movedNumbers.clear();
    for (const size_t place : m_movedAssets) {
        Asset& asset = m_assets[place];
        asset.isMoved = false;
        if (!asset.target) continue;
        auto& field = *reinterpret_cast<AnyRef*>(reinterpret_cast<char*>(asset.target.Get()) + asset.offset);
        if (field != asset.value) SetReference(ValueKind::AssetReference, field, asset.value);
    }
    m_movedAssets.clear();
}

void ClipPose::WriteField(const Number& number) {
    void* const to = reinterpret_cast<char*>(number.target.Get()) + number.place;
    switch (number.type->kind) {
    case ValueKind::Bool:
        *static_cast<bool*>(to) = number.value > 0.5f;
        return;
    case ValueKind::Float:
        *static_cast<float*>(to) = number.value;
        return;
    case ValueKind::Double:
        *static_cast<double*>(to) = number.value;
        return;
    case ValueKind::Int8:
        return WriteInteger<int8_t>(to, number.value);
    case ValueKind::Int16:
        return WriteInteger<int16_t>(to, number.value);
    case ValueKind::Int32:
        return WriteInteger<int32_t>(to, number.value);
    case ValueKind::Int64:
        return WriteInteger<int64_t>(to, number.value);
    case ValueKind::UInt8:
        return WriteInteger<uint8_t>(to, number.value);
    case ValueKind::UInt16:
        return WriteInteger<uint16_t>(to, number.value);
    case ValueKind::UInt32:
        return WriteInteger<uint32_t>(to, number.value);
    case ValueKind::UInt64:
        return WriteInteger<uint64_t>(to, number.value);
    default: {
        const auto value = static_cast<int64_t>(std::round(number.value)); // an enumeration's: its low bytes
        std::memcpy(to, &value, number.type->size);
    }
    }
}

void ClipPose::WritePlace(const Number& number) {
    auto* object = static_cast<GameObject*>(number.target.Get());
    const auto with = [&](Vector3 vector) {
        (number.place == 0 ? vector.x : number.place == 1 ? vector.y : vector.z) = number.value;
        return vector;
    };
    if (number.kind == Kind::Position) return object->SetLocalPosition(with(object->LocalPosition()));
    if (number.kind == Kind::Scale) return object->SetLocalScale(with(object->LocalScale()));

    auto turn = std::ranges::find_if(m_turns, [&](const Turn& each) { return each.target.Get() == object; });
    if (turn == m_turns.end())
        turn = m_turns.insert(turn, {object, object->LocalEulerAngles(), object->LocalRotation()});
    if (turn->written != object->LocalRotation()) turn->angles = object->LocalEulerAngles(); // somebody else turned it
    turn->angles = with(turn->angles);
    object->SetLocalEulerAngles(turn->angles);
    turn->written = object->LocalRotation();
}

} // namespace engine
