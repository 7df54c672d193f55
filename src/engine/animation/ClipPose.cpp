/*
 * Blends the clips that play at once into one pose and writes it to the objects, components and
 * bones below a root. Binding turns what a clip moves into places in lists that its fellow clips
 * share, so that two clips moving the same thing meet in one entry. A pose then runs in a fixed
 * order: the clips of a layer are summed by weight, the end of the layer folds that sum into a
 * total, and writing divides the total by its weight and empties it for the next pose. Places are
 * plain indexes and hold only until the lists are cleared.
 */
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
    // Colour letters stand behind the axes, and the remainder by 4 folds them onto the same parts:
    // "g" is found at 5 and gives 1, as "y" does.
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
    // Rounds, then holds the value at the ends of the type's range: for uint8_t 2.6 gives 3, 300
    // gives 255 and -5 gives 0.
    const int64_t rounded = ToInt64(std::round(double{value}));
    const bool fits = std::in_range<Integer>(rounded);
    *static_cast<Integer*>(to) = fits          ? static_cast<Integer>(rounded)
                                 : rounded < 0 ? std::numeric_limits<Integer>::min()
                                               : std::numeric_limits<Integer>::max();
}

// No roots means no limit. A root that is gone lets nothing in, so a list whose roots are all gone
// shuts out everything instead of lifting the limit.
bool IsWithin(const GameObject& object, const std::vector<Ref<GameObject>>& roots) {
    return roots.empty() || std::ranges::any_of(roots, [&](const Ref<GameObject>& root) {
               return root && (root.Get() == &object || object.IsDescendantOf(*root));
           });
}

/// The value of the last key that has been reached.
float StepAt(const Curve& curve, float time) {
    const std::vector<CurveKey>& keys = curve.Keys();
    // Finds the first key later than the time, so the one before it is the last reached. Ahead of
    // all keys there is none, and the first key's value holds.
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (keys.empty()) return 0.0f;
    return next == keys.begin() ? next->value : std::prev(next)->value;
}

/// The angle's equal that lies nearest to the mean of those gathered so far, so that blends take the short way.
float AngleNear(float angle, float sum, float weight) {
    // With a mean of 350 the angle 10 becomes 370, and half of each gives 360, not the 180 on the
    // far side.
    return weight > 0.0f ? sum / weight + DeltaAngle(sum / weight, angle) : angle;
}

/// A quaternion and its negative are one rotation; of the two, the one on the side of the sum is added.
void AddWeighted(Vector4& sum, const Vector4& value, float weight, BoneChannel channel) {
    // A zero sum gives a dot product of 0, so the first value goes in unchanged. Positions and
    // scales keep their sign, which has a meaning there.
    sum = sum + value * (channel == BoneChannel::Rotation && Dot(sum, value) < 0.0f ? -weight : weight);
}

/// The component whose field a row of assets fills, and that field; nulls where there is none.
std::pair<Component*, const Member*> FindAssetField(const GameObject& root, const ClipAssets& assets) {
    const GameObject* object = FindTarget(root, assets.path);
    const ClassTable* table = Classes::Find(assets.component);
    Component* component = object && table ? object->FindComponent(*table) : nullptr;
    const Member* field = component ? component->GetClass().FindField(assets.field) : nullptr;
    if (!field || field->type->kind != ValueKind::AssetReference) return {};
    return {component, field};
}

} // namespace

// States bound before this hold places in the emptied lists and must be bound again before they
// are added. Call it between poses only: the lists of moved places aren't emptied here.
void ClipPose::Clear() {
    m_numbers.clear();
    m_assets.clear();
    m_bones.clear();
    m_turns.clear();
}

bool ClipPose::Find(const ClipCurve& curve, GameObject& object, Number& number) const {
    const size_t dot = curve.field.rfind('.');
    const std::string_view last = dot == std::string::npos ? "" : std::string_view(curve.field).substr(dot + 1);
    if (curve.component.empty()) {
        const std::string_view name = std::string_view(curve.field).substr(0, dot);
        number.target = &object;
        number.isStepped = name == "active";
        // 3 stands for no axis, and the last test turns it down, "w" included. An unknown name
        // falls to Active without being stepped and fails there too.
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
    // The component's own switch gets a separate kind, so that Write hands it out as a Switch
    // instead of setting the bool in place. The walk below still has to find its type.
    number.kind = curve.field == "m_enabled" ? Kind::Enabled : Kind::Field;

    table = &component->GetClass();
    // Walks the dotted name from record to record and adds up the offsets: "m_tint.g", with four
    // floats at offset 16, ends at 16 + 4 = 20.
    for (size_t start = 0; start < curve.field.size();) {
        const size_t end = std::min(curve.field.find('.', start), curve.field.size());
        const std::string_view name = std::string_view(curve.field).substr(start, end - start);
        start = end + 1;
        if (number.type && number.type->kind == ValueKind::Floats) {
            const std::optional<uint32_t> part = PartOf(name);
            // The part must lie inside the value: in two floats, 8 bytes, "z" would need (2 + 1) *
            // 4 = 12 and is refused.
            if (!part || (*part + 1) * sizeof(float) > number.type->size) return false;
            number.place += *part * sizeof(float);
            number.type = TypeOf<float>();
            return start > curve.field.size();
        }
        const Member* field = table ? table->FindField(name) : nullptr;
        if (!field) return false;
        number.place += field->offset;
        number.type = field->type;
        // Only a record has fields to go on with; behind a plain number the table is null, so a
        // further name fails.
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
    state.m_bones.clear();
    if (!state.m_clip) return;
    BindBones(state, root);

    // Read once before the loops: the first binding logs every absent curve and asset, a repeated
    // one logs nothing.
    const bool hasWarned = std::exchange(state.m_hasWarned, true);
    const auto logAbsent = [&](const std::string& path, const std::string& component, const std::string& field) {
        if (hasWarned) return;
        Log::Warning("The clip \"" + state.m_name + "\" on \"" + root.Name() + "\" finds no \"" + path +
                     "\" with a field " + component + "." + field + " to move");
    };
    for (const ClipCurve& curve : state.m_clip->Curves()) {
        GameObject* object = FindTarget(root, curve.path);
        // Each curve gets an entry, so an index in this list is the curve's index too. Unbound
        // stays where the object exists but mixing leaves it out; Absent marks what IsOutdated
        // looks for again.
        state.m_numbers.push_back(ClipState::Unbound);
        Number wanted;
        if (!object || !Find(curve, *object, wanted)) {
            state.m_numbers.back() = ClipState::Absent;
            logAbsent(curve.path, curve.component, curve.field);
            continue;
        }
        if (!IsWithin(*object, state.m_mixing)) continue;
        // An entry with the same target, kind and place is shared with clips bound earlier, which
        // is what lets them blend. If there is none, the place is the list's size, which the
        // append makes valid.
        const auto known = std::ranges::find_if(m_numbers, [&](const Number& number) {
            return number.target == wanted.target && number.kind == wanted.kind && number.place == wanted.place;
        });
        state.m_numbers.back() = static_cast<size_t>(known - m_numbers.begin());
        if (known == m_numbers.end()) m_numbers.push_back(wanted);
    }
    for (const ClipAssets& assets : state.m_clip->Assets()) {
        const auto [component, field] = FindAssetField(root, assets);
        state.m_assets.push_back(field ? ClipState::Unbound : ClipState::Absent);
        if (!field) {
            logAbsent(assets.path, assets.component, assets.field);
            continue;
        }
        if (!IsWithin(component->Owner(), state.m_mixing)) continue;
        const auto known = std::ranges::find_if(m_assets, [&](const Asset& asset) {
            return asset.target == Ref<Object>(component) && asset.field == field;
        });
        state.m_assets.back() = static_cast<size_t>(known - m_assets.begin());
        if (known == m_assets.end()) m_assets.push_back({.target = component, .field = field, .value = {}});
    }
}

// Bones are found by name, not by path, and each channel of a bone has its own entry. The state
// must have a clip.
void ClipPose::BindBones(ClipState& state, const GameObject& root) {
    const Ref<BoneTracks> bones = state.m_clip->Bones();
    if (!bones) return;
    for (const BoneTrack& track : bones->Tracks()) {
        const Ref<GameObject> object = root.FindByName(track.bone);
        state.m_bones.push_back(object ? ClipState::Unbound : ClipState::Absent);
        if (!object || !IsWithin(*object, state.m_mixing)) continue;
        const auto known = std::ranges::find_if(
            m_bones, [&](const Bone& bone) { return bone.channel == track.channel && bone.target == object; });
        state.m_bones.back() = static_cast<size_t>(known - m_bones.begin());
        if (known == m_bones.end())
            m_bones.push_back({.target = object, .channel = track.channel, .value = {}, .layerValue = {}});
    }
}

bool ClipPose::IsOutdated(const ClipState& state, const GameObject& root) const {
    if (!state.m_clip) return false;
    const auto differs = [](const std::vector<size_t>& places, const auto& bound, const auto& isThere) {
        for (size_t index = 0; index < places.size(); ++index) {
            const size_t place = places[index];
            // Only absent things are searched for again; for bound ones it is enough that the
            // target still exists. Something that turns up outside the mixed objects also counts,
            // but just once, as binding then makes it Unbound.
            if (place == ClipState::Absent ? isThere(index) : place != ClipState::Unbound && !bound[place].target)
                return true;
        }
        return false;
    };
    const AnimationClip& clip = *state.m_clip;
    const auto hasNumber = [&](size_t index) {
        GameObject* object = FindTarget(root, clip.Curves()[index].path);
        Number number;
        return object && Find(clip.Curves()[index], *object, number);
    };
    const auto hasAsset = [&](size_t index) { return FindAssetField(root, clip.Assets()[index]).first != nullptr; };
    const auto hasBone = [&](size_t index) {
        return clip.Bones() && root.FindByName(clip.Bones()->Tracks()[index].bone);
    };
    return differs(state.m_numbers, m_numbers, hasNumber) || differs(state.m_assets, m_assets, hasAsset) ||
           differs(state.m_bones, m_bones, hasBone);
}

void ClipPose::AddBones(const ClipState& state, float time) {
    const BoneTracks* bones = state.m_clip->Bones().Get();
    if (!bones) return;
    BoneTracks::Sampler sampler(*bones, time);
    for (size_t index = 0; index < state.m_bones.size(); ++index) {
        // Unbound and Absent lie above all real places, so one comparison leaves out both.
        if (state.m_bones[index] >= ClipState::Unbound) continue;
        Bone& bone = m_bones[state.m_bones[index]];
        AddWeighted(bone.layerValue, sampler.ValueOf(bones->Tracks()[index]), state.m_weight, bone.channel);
        bone.layerWeight += state.m_weight;
    }
}

void ClipPose::Add(const ClipState& state) {
    // A weight of 0 has to stay out: a layerWeight of 0 marks a number not yet met in this layer,
    // and EndLayer divides by it.
    if (!state.m_clip || state.m_weight <= 0.0f) return;
    const float time = state.PoseTime();
    AddBones(state, time);
    const std::vector<ClipCurve>& curves = state.m_clip->Curves();
    for (size_t index = 0; index < state.m_numbers.size(); ++index) {
        const size_t place = state.m_numbers[index];
        if (place >= ClipState::Unbound || curves[index].keys.Keys().empty()) continue;
        Number& number = m_numbers[place];
        const Curve& keys = curves[index].keys;
        if (number.layerWeight == 0.0f) m_layerNumbers.push_back(place);
        float value = number.isStepped ? StepAt(keys, time) : keys.Evaluate(time);
        if (number.kind == Kind::Rotation) value = AngleNear(value, number.layerValue, number.layerWeight);
        number.layerValue += state.m_weight * value;
        number.layerWeight += state.m_weight;
    }
    for (size_t index = 0; index < state.m_assets.size(); ++index) {
        const size_t place = state.m_assets[index];
        const std::vector<ClipAssetKey>& keys = state.m_clip->Assets()[index].keys;
        if (place >= ClipState::Unbound || keys.empty()) continue;
        Asset& asset = m_assets[place];
        if (!asset.isMoved) m_movedAssets.push_back(place);
        // Assets can't be mixed, so the heaviest clip wins, and at equal weights the one added
        // first. Weights are compared across layers as they are: 0.7 in a lower layer beats 0.3
        // above it.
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
        // A layer takes its weight, at most 1, of what higher ones have left. With 10 at 0.25
        // above and 20 at 1 below, the shares are 0.25 and 0.75 and the sum is 2.5 + 15 = 17.5.
        const float share = std::min(number.layerWeight, 1.0f) * (1.0f - number.weight);
        float value = number.layerValue / number.layerWeight;
        if (number.kind == Kind::Rotation) value = AngleNear(value, number.value, number.weight);
        number.value += value * share;
        number.weight += share;
        number.layerValue = number.layerWeight = 0.0f;
        // Several layers may move one number, but Write must divide it once, so it is listed once.
        if (!std::exchange(number.isMoved, true)) m_movedNumbers.push_back(place);
    }
    m_layerNumbers.clear();
    for (Bone& bone : m_bones) {
        if (bone.layerWeight == 0.0f) continue;
        const float share = std::min(bone.layerWeight, 1.0f) * (1.0f - bone.weight);
        AddWeighted(bone.value, bone.layerValue, share / bone.layerWeight, bone.channel);
        bone.weight += share;
        bone.layerValue = {};
        bone.layerWeight = 0.0f;
    }
}

void ClipPose::WriteBones() {
    for (Bone& bone : m_bones) {
        if (bone.weight == 0.0f) continue;
        // Both are emptied even if the bone is gone, so nothing leaks into the next pose. Dividing
        // by the weight shows a lone clip in full: 10 at 0.5 is summed to 5 and comes out as 10.
        const Vector4 value = std::exchange(bone.value, {}) * (1.0f / std::exchange(bone.weight, 0.0f));
        GameObject* object = bone.target.Get();
        if (!object) continue;
        if (bone.channel == BoneChannel::Rotation)
            object->SetLocalRotation(Normalize(Quaternion{value.x, value.y, value.z, value.w}));
        else if (bone.channel == BoneChannel::Position)
            object->SetLocalPosition(value.XYZ());
        else
            object->SetLocalScale(value.XYZ());
    }
}

void ClipPose::Write(std::vector<Switch>& switches) {
    // Bones go first, so a curve that moves the same part of the same object has the last word.
    WriteBones();
    for (const size_t place : m_movedNumbers) {
        Number& number = m_numbers[place];
        number.value /= number.weight;
        if (!number.target) {
            // Destroyed since it was found.
        } else if (number.kind == Kind::Active || number.kind == Kind::Enabled) {
            // Left to the caller, since switching in here could change what the loop has yet to
            // write. Exactly 0.5 counts as off.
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
        auto& field = *static_cast<AnyRef*>(asset.field->In(asset.target.Get()));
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
    // Each axis is a number of its own, so the vector is read, one axis replaced and the other two
    // put back as they were.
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
    // Read back from the object, so that the comparison above, at the next axis or pose, doesn't
    // take this writing for somebody else's.
    turn->written = object->LocalRotation();
}

} // namespace engine
