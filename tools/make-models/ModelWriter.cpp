/*
 * Builds one glTF model in memory and gives it out as the bytes of a binary file. Everything
 * passes through FileFloats, which mirrors the x axis, and then through AddAccessor, which packs
 * the numbers into the single buffer. The calls have an order: bones with parents first, then
 * meshes, then each animation followed by its tracks, and ToBytes last, which adds the skin.
 * Meshes look at the bones added so far to decide whether they are skinned, and the start of the
 * first animation changes how the buffer is divided.
 */
#include "ModelWriter.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"

#include <sstream>
#include <tiny_gltf.h>

namespace {

using Floats = std::vector<float>;

// Mirrors x to get from the engine's left-handed space to the right-handed one of glTF. Position
// (1, 2, 3) becomes (-1, 2, 3). A rotation keeps x and w and turns y and z around, which is the
// same mirror applied to a quaternion. Scale has no side and stays.
Floats FileFloats(const Placement& place, Moves moves) {
    const auto& [position, rotation, scale] = place;
    if (moves == Moves::Position) return {-position.x, position.y, position.z};
    if (moves == Moves::Rotation) return {rotation.x, -rotation.y, -rotation.z, rotation.w};
    return {scale.x, scale.y, scale.z};
}

// With a braced list as the second argument, Number comes from the first alone, so the values take
// the type of the list they join.
template <class Number>
void Extend(std::vector<Number>& list, const std::vector<Number>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

template <class Number>
constexpr int ComponentType() {
    // The signed 16-bit type has to be caught before the size test below, which takes every other
    // 2-byte type for unsigned.
    if (std::is_same_v<Number, float>) return TINYGLTF_COMPONENT_TYPE_FLOAT;
    if (std::is_same_v<Number, int16_t>) return TINYGLTF_COMPONENT_TYPE_SHORT;
    if (std::is_same_v<Number, uint8_t>) return TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE;
    return sizeof(Number) == 2 ? TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT : TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT;
}

/// Whether straight lines between every `stride`th frame come close to all the others.
bool IsEnough(const std::vector<Floats>& frames, size_t stride) {
    // The last frame is left out because it is a key itself. For all others `to` is greater than
    // `from`, so the division is sound. With 11 frames and a stride of 3, frame 9 lies between the
    // keys 9 and 10.
    for (size_t frame = 0; frame + 1 < frames.size(); ++frame) {
        const size_t from = frame / stride * stride;
        const size_t to = std::min(from + stride, frames.size() - 1);
        const float share = static_cast<float>(frame - from) / static_cast<float>(to - from);
        for (size_t part = 0; part < frames[frame].size(); ++part)
            if (std::abs(engine::Lerp(frames[from][part], frames[to][part], share) - frames[frame][part]) > 0.002f)
                return false;
    }
    return true;
}

} // namespace

// The other methods count on the one buffer and the one scene made here and reach them by index 0.
ModelWriter::ModelWriter() : m_model(std::make_unique<tinygltf::Model>()) {
    m_model->asset.version = "2.0";
    m_model->buffers.emplace_back();
    m_model->scenes.emplace_back();
    m_model->defaultScene = 0;
}

// Stands here because the unique_ptr can delete a Model only where tiny_gltf.h has made the type
// complete.
ModelWriter::~ModelWriter() = default;

int ModelWriter::AddNode(const std::string& name, int parent, const Placement& place) {
    const auto numbers = [&](Moves moves) {
        const Floats floats = FileFloats(place, moves);
        // What equals the default placement is left empty, so it is not written and readers fall
        // back on the glTF default. The -0 that the mirror makes of 0 compares equal to 0 and is
        // left out as well.
        if (floats == FileFloats({}, moves)) return std::vector<double>();
        return std::vector<double>(floats.begin(), floats.end());
    };
    // Taken before the node is added, so it is the index the node gets. The parent has to be in
    // the model by then.
    const auto number = static_cast<int>(m_model->nodes.size());
    tinygltf::Node& node = m_model->nodes.emplace_back();
    node.name = name;
    node.translation = numbers(Moves::Position);
    node.rotation = numbers(Moves::Rotation);
    node.scale = numbers(Moves::Scale);
    (parent == NoParent ? m_model->scenes[0].nodes : m_model->nodes[static_cast<size_t>(parent)].children)
        .push_back(number);
    return number;
}

// Rest positions are given in the space of the model, while a node holds its offset from its
// parent. With the parent at height 1 and the bone at 1.5, the node gets 0.5. Bones aren't turned
// at rest, so subtracting is enough. The parent must have been added, or `at` throws.
void ModelWriter::AddBone(Bone bone, Bone parent, const Vector3& rest) {
    const int node = bone == Root ? AddNode(Bones[bone].name, NoParent, {rest})
                                  : AddNode(Bones[bone].name, NodeOf(parent), {rest - m_bones.at(parent).rest});
    // Joints are numbered in the order they are added, not by their value in Bone. AddSkinning and
    // AddSkin both go by this number.
    m_bones.emplace(bone, Joint{node, static_cast<uint8_t>(m_bones.size()), rest});
}

// Stores the numbers and returns the index of their accessor. Numbers with the same bytes and type
// are stored once, so tracks with equal times share one accessor. Whatever a caller later sets on
// the accessor holds for all who share it.
template <class Number>
int ModelWriter::AddAccessor(const std::vector<Number>& numbers, int type) {
    const std::string bytes(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(Number));
    // Type and component type are joined into one number: three floats give 3 * 10000 + 5126 =
    // 35126. The value offered is the index that a new accessor will have.
    const auto [found, isNew] =
        m_accessors.try_emplace({type * 10000 + ComponentType<Number>(), bytes}, m_model->accessors.size());
    if (!isNew) return found->second;

    std::vector<unsigned char>& data = m_model->buffers[0].data;
    tinygltf::Accessor& accessor = m_model->accessors.emplace_back();
    accessor.componentType = ComponentType<Number>();
    accessor.type = type;
    accessor.count =
        numbers.size() / static_cast<size_t>(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(type)));

    // Each row of a mesh needs a view of its own. The many small tracks, which follow the meshes, share the last one.
    if (m_model->animations.empty() || m_model->bufferViews.empty() || m_model->bufferViews.back().name.empty()) {
        // The name marks the shared view: an unnamed last view belongs to a mesh, so the first
        // track opens a new one. A mesh added after BeginAnimation would land in the shared view,
        // which is why meshes come first.
        tinygltf::BufferView& view = m_model->bufferViews.emplace_back();
        view.buffer = 0;
        view.byteOffset = data.size();
        if (!m_model->animations.empty()) view.name = "Tracks";
    }
    tinygltf::BufferView& view = m_model->bufferViews.back();
    accessor.bufferView = static_cast<int>(m_model->bufferViews.size()) - 1;
    // Counted from the start of the view, which is 0 for the rows of a mesh and grows for tracks
    // in the shared view.
    accessor.byteOffset = data.size() - view.byteOffset;
    data.insert(data.end(), bytes.begin(), bytes.end());
    view.byteLength = data.size() - view.byteOffset;
    // Fills up to a multiple of 4, as glTF wants accessors aligned to their component size: 10
    // bytes become 12. The filling comes after byteLength is set and so isn't counted until
    // another track extends the view.
    data.resize((data.size() + 3) / 4 * 4);
    return found->second;
}

// glTF demands the range for positions and for the times of a track. The numbers lie row after
// row, so the remainder picks the component: with width 3, index 4 is the y of the second row.
void ModelWriter::NoteRange(int accessor, const Floats& numbers, size_t width) {
    std::vector<double> least(width, HUGE_VAL);
    std::vector<double> most(width, -HUGE_VAL);
    for (size_t index = 0; index < numbers.size(); ++index) {
        least[index % width] = std::min<double>(least[index % width], numbers[index]);
        most[index % width] = std::max<double>(most[index % width], numbers[index]);
    }
    m_model->accessors[static_cast<size_t>(accessor)].minValues = least;
    m_model->accessors[static_cast<size_t>(accessor)].maxValues = most;
}

void ModelWriter::AddSkinning(const Surface& surface, std::map<std::string, int>& attributes) {
    std::vector<uint8_t> joints;
    std::vector<uint8_t> weights;
    for (const Vertex& vertex : surface.vertices) {
        // The four bytes have to add up to exactly 255. With weights 0.5, 0.25 and 0.25, the two
        // quarters round to 64 each and the first gets 127.
        std::vector<uint8_t> shares = {255, 0, 0, 0}; // the first takes what rounding leaves
        for (size_t slot = 0; slot < 4; ++slot) {
            const auto joint = m_bones.find(vertex.bones[slot]);
            // All four slots are looked up, even those with weight 0, so each has to name a bone
            // that was added.
            if (joint == m_bones.end())
                throw engine::Error(std::string("A lump follows the missing bone ") + Bones[vertex.bones[slot]].name);
            joints.push_back(joint->second.number);
            if (slot == 0) continue;
            shares[slot] = static_cast<uint8_t>(std::lround(vertex.weights[slot] * 255));
            shares[0] = static_cast<uint8_t>(shares[0] - shares[slot]);
        }
        Extend(weights, shares);
    }
    attributes["JOINTS_0"] = AddAccessor(joints, TINYGLTF_TYPE_VEC4);
    attributes["WEIGHTS_0"] = AddAccessor(weights, TINYGLTF_TYPE_VEC4);
    // Makes readers take 255 as 1.
    m_model->accessors[static_cast<size_t>(attributes["WEIGHTS_0"])].normalized = true;
}

int ModelWriter::AddMesh(const std::string& name, const Surface& surface, const std::string& material, int parent,
                         const Placement& place) {
    Floats positions;
    Floats normals;
    std::vector<uint8_t> colors;
    for (const Vertex& vertex : surface.vertices) {
        const engine::Color32 color(vertex.color);
        Extend(positions, FileFloats({vertex.position}, Moves::Position));
        // A normal is a direction, so it gets the same mirror as a position and no offset.
        Extend(normals, FileFloats({vertex.normal}, Moves::Position));
        Extend(colors, {color.r, color.g, color.b, color.a});
    }
    tinygltf::Primitive primitive;
    primitive.mode = TINYGLTF_MODE_TRIANGLES;
    primitive.attributes = {{"POSITION", AddAccessor(positions, TINYGLTF_TYPE_VEC3)},
                            {"NORMAL", AddAccessor(normals, TINYGLTF_TYPE_VEC3)},
                            {"COLOR_0", AddAccessor(colors, TINYGLTF_TYPE_VEC4)}};
    NoteRange(primitive.attributes["POSITION"], positions, 3);
    m_model->accessors[static_cast<size_t>(primitive.attributes["COLOR_0"])].normalized = true;

    // A set of coordinates that is zero on all vertices counts as unused and is left out of the
    // file.
    const auto isUsed = [&](Vector2 Vertex::* uv) {
        return std::ranges::any_of(surface.vertices, [&](const Vertex& vertex) { return vertex.*uv != Vector2{}; });
    };
    const auto addUvs = [&](Vector2 Vertex::* uv) {
        // The v axis is turned over, as glTF counts it from the top of the picture: 0.25 becomes
        // 0.75.
        Floats uvs;
        for (const Vertex& vertex : surface.vertices)
            Extend(uvs, {(vertex.*uv).x, 1 - (vertex.*uv).y});
        return AddAccessor(uvs, TINYGLTF_TYPE_VEC2);
    };
    // glTF numbers its sets without gaps from 0, so the first is written even when only the second
    // is used.
    if (isUsed(&Vertex::uv) || isUsed(&Vertex::secondUv)) primitive.attributes["TEXCOORD_0"] = addUvs(&Vertex::uv);
    if (isUsed(&Vertex::secondUv)) primitive.attributes["TEXCOORD_1"] = addUvs(&Vertex::secondUv);
    if (!m_bones.empty()) AddSkinning(surface, primitive.attributes);

    const auto& corners = surface.corners; // backwards, as the mirror turns each triangle over
    // glTF keeps 0xFFFF out of 16-bit indices, as graphics interfaces use it to restart a
    // primitive. Larger surfaces get 32 bits.
    primitive.indices =
        surface.vertices.size() < 0xFFFF
            ? AddAccessor(std::vector<uint16_t>(corners.rbegin(), corners.rend()), TINYGLTF_TYPE_SCALAR)
            : AddAccessor(std::vector<uint32_t>(corners.rbegin(), corners.rend()), TINYGLTF_TYPE_SCALAR);

    auto& materials = m_model->materials;
    // Materials are told apart by name only. If none is found, the position equals the size of the
    // list, which is just where the new one goes.
    primitive.material =
        static_cast<int>(std::ranges::find(materials, material, &tinygltf::Material::name) - materials.begin());
    if (primitive.material == std::ssize(materials)) materials.emplace_back().name = material;

    const int node = AddNode(name, parent, place);
    m_model->nodes.back().mesh = static_cast<int>(m_model->meshes.size());
    // The skin with index 0 doesn't exist yet; ToBytes adds it at the end.
    if (!m_bones.empty()) m_model->nodes.back().skin = 0;
    tinygltf::Mesh& mesh = m_model->meshes.emplace_back();
    mesh.name = name;
    mesh.primitives = {primitive};
    return node;
}

// The tracks that follow go to this animation, until the next one begins.
void ModelWriter::BeginAnimation(const std::string& name) {
    m_model->animations.emplace_back().name = name;
}

void ModelWriter::AddTrack(int node, Moves moves, const std::vector<Placement>& frames, float framesPerSecond) {
    std::vector<Floats> rows;
    for (const Placement& frame : frames)
        rows.push_back(FileFloats(frame, moves));
    const size_t last = rows.size() - 1;
    size_t stride = 1;
    // The widest step that passes wins. The last candidate leaves just the first and the final
    // frame, which is enough for a steady motion.
    for (const size_t wider : {size_t{2}, size_t{3}, size_t{5}, last})
        if (IsEnough(rows, wider)) stride = wider;

    Floats times;
    Floats values;
    // Runs past the end by less than one stride, and the min pulls that key back to the final
    // frame. With last = 10 and a stride of 3, the keys are 0, 3, 6, 9 and 10.
    for (size_t frame = 0; frame < last + stride; frame += stride) {
        times.push_back(static_cast<float>(std::min(frame, last)) / framesPerSecond);
        Extend(values, rows[std::min(frame, last)]);
    }
    tinygltf::AnimationSampler sampler;
    sampler.input = AddAccessor(times, TINYGLTF_TYPE_SCALAR);
    NoteRange(sampler.input, times, 1);
    if (moves == Moves::Rotation) {
        // The parts of a unit quaternion lie between -1 and 1, so 16 bits hold them in half the
        // space of floats: 0.5 becomes 16384. The normalized flag makes readers divide again.
        std::vector<int16_t> packed;
        for (const float value : values)
            packed.push_back(static_cast<int16_t>(std::lround(value * 32767)));
        sampler.output = AddAccessor(packed, TINYGLTF_TYPE_VEC4);
        m_model->accessors[static_cast<size_t>(sampler.output)].normalized = true;
    } else
        sampler.output = AddAccessor(values, TINYGLTF_TYPE_VEC3);

    tinygltf::Animation& animation = m_model->animations.back();
    tinygltf::AnimationChannel& channel = animation.channels.emplace_back();
    channel.sampler = static_cast<int>(animation.samplers.size());
    channel.target_node = node;
    // The names are picked by the value of Moves, so its enumerators have to keep the order
    // position, rotation, scale.
    channel.target_path = std::array{"translation", "rotation", "scale"}[static_cast<size_t>(moves)];
    animation.samplers.push_back(sampler);
}

void ModelWriter::AddSkin() {
    tinygltf::Skin skin;
    skin.skeleton = NodeOf(Root);
    skin.joints.resize(m_bones.size());
    Floats matrices(m_bones.size() * 16);
    for (const auto& [bone, joint] : m_bones) {
        // The number and not the order of the map decides the place, so that the joints agree with
        // what AddSkinning wrote to the vertices.
        skin.joints[joint.number] = joint.node;
        // Undoes the rest position in the mirrored space. Rest (1, 2, 3) is (-1, 2, 3) in the
        // file, so the way back is (1, -2, -3).
        const Vector3 back = {joint.rest.x, -joint.rest.y, -joint.rest.z};
        std::ranges::copy(engine::Matrix4::Transform(back, {}, Vector3::One()).values,
                          matrices.begin() + joint.number * 16);
    }
    skin.inverseBindMatrices = AddAccessor(matrices, TINYGLTF_TYPE_MAT4);
    // Assigned and not appended, so there is one skin, which is the one the meshes refer to.
    m_model->skins = {skin};
}

std::string ModelWriter::ToBytes() {
    if (!m_bones.empty()) AddSkin();
    std::ostringstream bytes;
    // The two flags ask for no indentation and for the binary form, which carries the buffer in
    // the same file.
    if (!tinygltf::TinyGLTF().WriteGltfSceneToStream(m_model.get(), bytes, false, true))
        throw engine::Error("A model can't be written as glTF");
    return bytes.str();
}

// Makes the folder of the path first and turns either failure into an exception with its message.
void WriteFile(const std::string& path, const std::string& bytes) {
    const std::string folder = path.substr(0, path.rfind('/'));
    if (const auto made = engine::Files::MakeFolders(folder); !made) throw engine::Error(made.error().message);
    if (const auto written = engine::Files::Write(path, bytes); !written) throw engine::Error(written.error().message);
}
