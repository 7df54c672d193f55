// glTF is right-handed, with counter-clockwise faces and v running down: x is mirrored, faces reversed and v flipped.
// The library reads the file's structure but believes its numbers, so all ranges and indices are checked here.

#include "engine/models/ModelFile.h"
#include "engine/base/Error.h"
#include "engine/base/StableSort.h"

#include <tiny_gltf.h>

#include <cstring>
#include <numeric>

namespace engine {

namespace {

constexpr size_t MostElements = size_t{1} << 24; // many accessors may read the same few bytes
// Limits both the brackets of the JSON text and the depth of the node tree, as each is followed by
// recursion.
constexpr int DeepestNesting = 256;
constexpr int LargestPicture = 4096;

// The texts are worded to follow a colon, as in the log line of `Model::Read`.
void Require(bool condition, const char* fault) {
    if (!condition) throw Error(fault);
}

// Turns an index from the file into a usable one or throws. With three nodes, index 3 gives "there
// is no node 3". A negative index fails too, so where -1 may stand for "none", callers test for it
// first.
template <class Item>
size_t Checked(int index, const std::vector<Item>& items, const char* what) {
    if (index < 0 || static_cast<size_t>(index) >= items.size())
        throw Error(std::string("there is no ") + what + " " + std::to_string(index));
    return static_cast<size_t>(index);
}

template <class Item>
const Item& At(int index, const std::vector<Item>& items, const char* what) {
    return items[Checked(index, items, what)];
}

/// Takes the next chunk off the bytes. The library's own test of the last chunk's length is short by the chunk's head.
std::string_view TakeChunk(std::string_view& bytes) {
    constexpr size_t HeadSize = 8;
    uint32_t length = 0;
    Require(bytes.size() >= HeadSize, "it is cut off");
    // Copied because the chunk may start at any address. The four bytes after the length, the
    // chunk's type, aren't looked at.
    std::memcpy(&length, bytes.data(), sizeof(length));
    // Subtracting from the size can't wrap after the test above, while adding to the length might.
    // With 20 bytes left, a chunk may hold up to 12.
    Require(length <= bytes.size() - HeadSize, "it is cut off");
    const std::string_view chunk = bytes.substr(HeadSize, length);
    bytes.remove_prefix(HeadSize + length);
    return chunk;
}

/// The library follows the nesting by recursion.
void CheckNesting(std::string_view json) {
    int depth = 0;
    bool isInText = false;
    for (size_t index = 0; index < json.size(); ++index) {
        const char sign = json[index];
        // Skips the escaped character, so that `\"` within a text doesn't end it.
        if (sign == '\\') ++index;
        if (sign == '"') isInText = !isInText;
        // Brackets within a text are mere letters and don't count.
        if (!isInText) depth += (sign == '[' || sign == '{') - (sign == ']' || sign == '}');
        Require(depth <= DeepestNesting, "it is nested too deeply");
    }
}

// Checks the outer frame of the file before the library sees it: the head, the lengths of the
// first two chunks and the nesting. Only then is it parsed, with file access and picture unpacking
// switched off.
tinygltf::Model Parse(std::string_view bytes) {
    constexpr size_t HeadSize = 12;
    // The upper limit keeps the size intact when it is passed to the library as an unsigned below.
    Require(bytes.starts_with("glTF") && bytes.size() >= HeadSize && bytes.size() <= UINT32_MAX,
            "it is no binary glTF file");
    std::string_view chunks = bytes.substr(HeadSize);
    CheckNesting(TakeChunk(chunks));
    // The binary chunk may be missing. It is taken only to test its length; the library reads it
    // again from `bytes`.
    if (!chunks.empty()) TakeChunk(chunks);

    tinygltf::TinyGLTF parser;
    // A model names no other file, and its pictures are unpacked by the engine.
    tinygltf::FsCallbacks noFiles{};
    noFiles.FileExists = [](const std::string&, void*) { return false; };
    noFiles.ExpandFilePath = [](const std::string& path, void*) { return path; };
    noFiles.ReadWholeFile = [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; };
    parser.SetFsCallbacks(noFiles);
    // Accepts every picture without unpacking it; `PictureOf` later takes the packed bytes from
    // the buffer.
    parser.SetImageLoader([](auto...) { return true; }, nullptr);

    tinygltf::Model model;
    std::string fault, warning;
    // Only the first line of the library's text goes into the error, so the log entry stays on one
    // line.
    if (!parser.LoadBinaryFromMemory(&model, &fault, &warning, reinterpret_cast<const unsigned char*>(bytes.data()),
                                     static_cast<unsigned>(bytes.size())))
        throw Error(fault.empty() ? "it is no glTF model" : fault.substr(0, fault.find('\n')));
    return model;
}

// Reads one number of the file's type as a double, which holds the values of all types in the
// table exactly. The bytes are copied since they needn't be aligned for `Number`.
template <class Number>
double ReadNumber(const char* bytes, bool isFraction) {
    Number number;
    std::memcpy(&number, bytes, sizeof(number));
    if (!isFraction || std::is_floating_point_v<Number>) return number;
    // Whole numbers that stand for fractions: a uint8_t of 255 gives 1. An int8_t of -128 would
    // give -1.008, so it is raised to -1.
    return std::max(static_cast<double>(number) / std::numeric_limits<Number>::max(), -1.0);
}

// How to read one component type: its code in the file, its size in bytes and the function for it.
// The size must match the type that `read` is made for, as `ReadList` steps and checks by it.
struct NumberType {
    int code;
    size_t size;
    double (*read)(const char* bytes, bool isFraction);
};
constexpr NumberType NumberTypes[] = {
    {TINYGLTF_COMPONENT_TYPE_BYTE, 1, &ReadNumber<int8_t>},
    {TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE, 1, &ReadNumber<uint8_t>},
    {TINYGLTF_COMPONENT_TYPE_SHORT, 2, &ReadNumber<int16_t>},
    {TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT, 2, &ReadNumber<uint16_t>},
    {TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT, 4, &ReadNumber<uint32_t>},
    {TINYGLTF_COMPONENT_TYPE_FLOAT, 4, &ReadNumber<float>},
};

/// The numbers of one element of an accessor, or of a node's property.
using Numbers = std::span<const double>;

float ToFloat(double number) {
    // Not-a-number fails this comparison as well, and so does a double that is too large for a
    // float.
    Require(std::abs(number) <= std::numeric_limits<float>::max(), "it has a number that isn't finite");
    return static_cast<float>(number);
}

// Scale factors stay positive when x is mirrored, so unlike `ToVector` this changes no sign. The
// caller has made sure of three numbers.
Vector3 ToScale(Numbers numbers) {
    return {ToFloat(numbers[0]), ToFloat(numbers[1]), ToFloat(numbers[2])};
}

// For positions and normals: (1, 2, 3) becomes (-1, 2, 3).
Vector3 ToVector(Numbers numbers) {
    return Scale(ToScale(numbers), {-1.0f, 1.0f, 1.0f});
}

// Mirroring x reverses turns about y and z but not about x, hence the two signs. Normalizing takes
// out rounding, and turns four zeros into no turn.
Quaternion ToRotation(Numbers numbers) {
    return Normalize(Quaternion{ToFloat(numbers[0]), -ToFloat(numbers[1]), -ToFloat(numbers[2]), ToFloat(numbers[3])});
}

Vector2 ToUv(Numbers numbers) {
    return {ToFloat(numbers[0]), 1.0f - ToFloat(numbers[1])};
}

// A colour of three numbers is opaque.
Color ToColor(Numbers numbers) {
    return {ToFloat(numbers[0]), ToFloat(numbers[1]), ToFloat(numbers[2]),
            numbers.size() > 3 ? ToFloat(numbers[3]) : 1.0f};
}

Matrix4 ToMatrix(Numbers numbers) {
    Matrix4 matrix;
    for (size_t index = 0; index < matrix.values.size(); ++index) {
        // The values lie column by column: `index % 4` is the row, `index / 4` the column.
        // Mirroring x on both sides flips the entries with exactly one of them 0: index 12, the x
        // position, changes sign, while index 0 is flipped twice and stays.
        const bool isMirrored = (index % 4 == 0) != (index / 4 == 0);
        matrix.values[index] = ToFloat(isMirrored ? -numbers[index] : numbers[index]);
    }
    return matrix;
}

uint32_t ToIndex(double number, size_t count) {
    // Tested as a double, before the cast, because a number outside the range of uint32_t has no
    // defined result there.
    Require(number >= 0.0 && number < static_cast<double>(count), "it names a vertex or a bone that it hasn't got");
    return static_cast<uint32_t>(number);
}

// Properties that the node lacks keep the defaults of `ModelFile::Node`. A matrix, where there is
// one, replaces all three.
void Place(ModelFile::Node& node, const tinygltf::Node& from) {
    if (from.translation.size() == 3) node.position = ToVector(from.translation);
    if (from.rotation.size() == 4) node.rotation = ToRotation(from.rotation);
    if (from.scale.size() == 3) node.scale = ToScale(from.scale);
    if (from.matrix.size() != 16) return;

    const Matrix4 matrix = ToMatrix(from.matrix);
    const Vector3 x = matrix.Column(0).XYZ(), y = matrix.Column(1).XYZ(), z = matrix.Column(2).XYZ();
    node.position = matrix.Position();
    node.rotation = Quaternion::LookAlong(z, y).value_or(Quaternion());
    // The product is negative when the axes are mirrored, which a rotation can't express, so x
    // takes the sign. Columns (-2, 0, 0), (0, 1, 0), (0, 0, 1) give the scale (-2, 1, 1) and no
    // turn.
    node.scale = {Dot(x, Cross(y, z)) < 0.0f ? -Length(x) : Length(x), Length(y), Length(z)};
}

/// Adds a primitive's values behind those of the primitives before. Where only some have any, the rest get `filler`.
template <class Value>
void Append(std::vector<Value>& all, const std::vector<Value>& more, size_t before, size_t count, const Value& filler) {
    Require(more.empty() || more.size() == count, "a mesh's lists differ in length");
    // A list that no primitive has filled stays empty, which is how `MakeMesh` knows that normals
    // are missing.
    if (all.empty() && more.empty()) return;
    // Catches up for earlier primitives without values. With 4 vertices before and 3 coloured ones
    // now, 4 fillers come first, then the 3 colours. In the opposite case the last line adds the
    // fillers.
    all.resize(before, filler);
    all.insert(all.end(), more.begin(), more.end());
    all.resize(before + count, filler);
}

// Converts one parsed file into a ModelFile. Places in the result are noted by the file's own
// indices, so that nodes, shapes and pictures can refer to each other and shared ones are
// converted once. Anything invalid throws, and the half-made result goes with the reader.
class ModelReader {
public:
    // `m_gltf` must stay declared before `m_nodePlaces`, whose size is taken from it.
    explicit ModelReader(std::string_view bytes) : m_gltf(Parse(bytes)), m_nodePlaces(m_gltf.nodes.size()) {}

    ModelFile Read() {
        for (const tinygltf::Material& material : m_gltf.materials)
            ReadSurface(material);
        // Only nodes of one scene are read: the default one, or the first where none is named and
        // the index is -1.
        if (!m_gltf.scenes.empty())
            for (const int node : At(std::max(m_gltf.defaultScene, 0), m_gltf.scenes, "scene").nodes)
                ReadNode(node, std::nullopt, 0);
        // A second pass, because a skin may name joints whose places are known only when the whole
        // tree has been read.
        for (size_t node = 0; node < m_nodePlaces.size(); ++node)
            if (m_nodePlaces[node]) ReadLook(m_file.nodes[*m_nodePlaces[node]], m_gltf.nodes[node]);
        // Meshes that no node shows can still be asked for by name.
        for (int mesh = 0; mesh < static_cast<int>(m_gltf.meshes.size()); ++mesh) {
            // Finds the mesh's first entry whatever its skin, as INT_MIN sorts before them all. A
            // mesh that is in use with a skin isn't read again without one.
            const auto first = m_shapes.lower_bound({mesh, INT_MIN});
            if (first == m_shapes.end() || first->first.first != mesh) ShapeOf(mesh, -1);
        }
        for (const tinygltf::Animation& animation : m_gltf.animations)
            ReadAnimation(animation);
        // Moves the result out, so a reader is good for one call.
        return std::move(m_file);
    }

private:
    // Takes from the one budget for the whole file. It is called before the memory is claimed
    // where the size is known, and comparing first keeps the unsigned rest from wrapping.
    void Spend(size_t elements) {
        Require(elements <= m_elementsLeft, "it is too large");
        m_elementsLeft -= elements;
    }

    std::string_view BytesOf(const tinygltf::BufferView& view) const {
        const std::vector<unsigned char>& data = At(view.buffer, m_gltf.buffers, "buffer").data;
        // Compares with what is left after the offset, since offset plus length could overflow.
        Require(view.byteOffset <= data.size() && view.byteLength <= data.size() - view.byteOffset,
                "a view reaches beyond its buffer");
        return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
    }

    /// An accessor's elements, each of at least `leastWidth` numbers, as `convert` makes them.
    template <class Convert>
    std::vector<std::invoke_result_t<Convert, Numbers>> ReadList(int index, int leastWidth, Convert convert) {
        const tinygltf::Accessor& accessor = At(index, m_gltf.accessors, "accessor");
        // Its replacement values would be left out below, giving wrong numbers without a word.
        Require(!accessor.sparse.isSparse, "it has a sparse accessor");
        const auto* type = std::ranges::find(NumberTypes, accessor.componentType, &NumberType::code);
        const int width = tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type));
        // An unknown element type has the width -1 and fails here, before the width is cast to an
        // unsigned size.
        Require(type != std::end(NumberTypes) && width >= leastWidth, "an accessor has the wrong type");

        const tinygltf::BufferView& view = At(accessor.bufferView, m_gltf.bufferViews, "view");
        std::string_view bytes = BytesOf(view);
        // Removing more than there is would be undefined. An offset beyond the end leaves nothing,
        // which the test below refuses.
        bytes.remove_prefix(std::min(accessor.byteOffset, bytes.size()));
        const size_t size = type->size * static_cast<size_t>(width);
        // No stride means that the elements lie close together.
        const size_t stride = view.byteStride ? view.byteStride : size;
        // The last element needs no gap behind it: with size 12, stride 16 and 44 bytes, (44 - 12)
        // / 16 = 2 allows three elements. Refusing a count of 0 keeps `count - 1` from wrapping
        // and lets callers rely on a first element.
        Require(accessor.count > 0 && size <= bytes.size() && accessor.count - 1 <= (bytes.size() - size) / stride,
                "an accessor reaches beyond its view");
        Spend(accessor.count);

        std::vector<std::invoke_result_t<Convert, Numbers>> list;
        list.reserve(accessor.count);
        // Reused for every element, so `convert` must not keep the span it gets.
        std::vector<double> numbers(static_cast<size_t>(width));
        for (size_t element = 0; element < accessor.count; ++element) {
            for (size_t part = 0; part < numbers.size(); ++part)
                numbers[part] = type->read(bytes.data() + element * stride + part * type->size, accessor.normalized);
            list.push_back(convert(numbers));
        }
        return list;
    }

    // An absent attribute gives an empty list. One that is present never does, as `ReadList`
    // refuses empty accessors, so callers can take empty for absent.
    template <class Convert>
    auto ReadAttribute(const tinygltf::Primitive& primitive, const char* name, int leastWidth, Convert convert) {
        const auto found = primitive.attributes.find(name);
        using List = std::vector<std::invoke_result_t<Convert, Numbers>>;
        return found == primitive.attributes.end() ? List() : ReadList(found->second, leastWidth, convert);
    }

    // Surfaces

    void ReadSurface(const tinygltf::Material& material) {
        // Every material adds a surface, even a plain one, so that a primitive's material index is
        // also the index of its surface.
        ModelFile::Surface& surface = m_file.surfaces.emplace_back();
        const tinygltf::PbrMetallicRoughness& look = material.pbrMetallicRoughness;
        surface.name = material.name;
        surface.isTransparent = material.alphaMode == "BLEND";
        if (look.baseColorFactor.size() == 4) surface.color = ToColor(look.baseColorFactor);
        if (look.baseColorTexture.index >= 0)
            surface.picture = PictureOf(At(look.baseColorTexture.index, m_gltf.textures, "texture").source);
    }

    size_t PictureOf(int image) {
        // The place is noted before the picture is added, so it is the current size. A later use
        // of the same image returns it without unpacking again.
        const auto [known, isNew] = m_pictures.emplace(image, m_file.pictures.size());
        if (!isNew) return known->second;
        const int view = At(image, m_gltf.images, "image").bufferView;
        Require(view >= 0, "a picture lies outside the file's buffer");
        std::string reason;
        std::optional<Picture> picture =
            Picture::FromBytes(BytesOf(At(view, m_gltf.bufferViews, "view")), LargestPicture, &reason);
        if (!picture) throw Error("a picture can't be used: " + reason);
        Spend(picture->Pixels().size() / 4);
        m_file.pictures.push_back(std::move(*picture));
        return known->second;
    }

    // Nodes

    void ReadNode(int index, std::optional<size_t> parent, int depth) {
        std::optional<size_t>& place = m_nodePlaces[Checked(index, m_gltf.nodes, "node")];
        // A node that already has a place was reached twice, through a second parent or a loop.
        Require(!place && depth < DeepestNesting, "its nodes form no tree");
        // Set before the children are read, so parents come first in the list; `MakeTemplate`
        // depends on that.
        place = m_file.nodes.size();
        ModelFile::Node& node = m_file.nodes.emplace_back();
        node.name = NameOfNode(index);
        node.parent = parent;
        const tinygltf::Node& from = At(index, m_gltf.nodes, "node");
        Place(node, from);
        // The recursion adds nodes and may move the list, so `node` must not be used from here on.
        for (const int child : from.children)
            ReadNode(child, place, depth + 1);
    }

    // Node 7 without a name becomes "Node7". Tracks name their bones through this too, so they
    // match unnamed nodes as well.
    std::string NameOfNode(int index) const {
        const std::string& name = At(index, m_gltf.nodes, "node").name;
        return name.empty() ? "Node" + std::to_string(index) : name;
    }

    void ReadLook(ModelFile::Node& node, const tinygltf::Node& from) {
        if (from.mesh < 0) return;
        node.shape = ShapeOf(from.mesh, from.skin);
        if (from.skin < 0) return;
        const tinygltf::Skin& skin = At(from.skin, m_gltf.skins, "skin");
        // Counted for each node, since many nodes may use the same long skin.
        Spend(skin.joints.size());
        // Keeps the order of the joints, by which the vertices number their bones. A joint outside
        // the scene that was read has no place and is added as none.
        for (const int joint : skin.joints)
            node.bones.push_back(At(joint, m_nodePlaces, "node"));
        // There is a first bone: `ShapeOf` has refused skins without joints through
        // `ReadBindPoses`.
        node.rootBone = skin.skeleton >= 0 ? At(skin.skeleton, m_nodePlaces, "node") : node.bones.front();
    }

    // Shapes

    /// A shape holds its bind poses, so a mesh gives one for each skin that it is used with.
    size_t ShapeOf(int meshIndex, int skinIndex) {
        const auto [known, isNew] = m_shapes.emplace(std::pair(meshIndex, skinIndex), m_file.shapes.size());
        if (!isNew) return known->second;
        const tinygltf::Mesh& mesh = At(meshIndex, m_gltf.meshes, "mesh");
        ModelFile::Shape& shape = m_file.shapes.emplace_back();
        shape.name = mesh.name;
        // Must come before the vertices, as `ReadVertices` reads weights only for a shape with
        // bind poses.
        if (skinIndex >= 0) shape.bindPoses = ReadBindPoses(At(skinIndex, m_gltf.skins, "skin"));

        const tinygltf::Primitive* before = nullptr;
        size_t firstVertex = 0;
        for (const tinygltf::Primitive& primitive : mesh.primitives) {
            Require(primitive.mode == TINYGLTF_MODE_TRIANGLES, "a mesh isn't made of triangles");
            // Primitives in a row with the same attributes share one set of vertices and differ
            // only in indices and material. Only the one directly before is compared.
            if (!before || before->attributes != primitive.attributes) {
                firstVertex = shape.vertices.size();
                ReadVertices(shape, primitive);
            }
            before = &primitive;
            shape.parts.push_back(ReadPart(primitive, firstVertex, shape.vertices.size() - firstVertex));
        }
        return known->second;
    }

    std::vector<Matrix4> ReadBindPoses(const tinygltf::Skin& skin) {
        // Bone numbers are stored in 16 bits, so this limit is what makes the cast in
        // `ReadWeights` lossless.
        Require(!skin.joints.empty() && skin.joints.size() <= UINT16_MAX, "a skin has no bones, or too many");
        Spend(skin.joints.size() * 4);
        if (skin.inverseBindMatrices < 0) return std::vector<Matrix4>(skin.joints.size());
        std::vector<Matrix4> poses = ReadList(skin.inverseBindMatrices, 16, ToMatrix);
        Require(poses.size() >= skin.joints.size(), "a skin has more bones than bind poses");
        // Surplus poses are dropped, leaving one for each bone.
        poses.resize(skin.joints.size());
        return poses;
    }

    void ReadVertices(ModelFile::Shape& shape, const tinygltf::Primitive& primitive) {
        const std::vector<Vector3> vertices = ReadAttribute(primitive, "POSITION", 3, ToVector);
        Require(!vertices.empty(), "a mesh has no vertices");
        // Taken before the first `Append`, which makes the vertex list longer; the other lists
        // need the old length.
        const size_t before = shape.vertices.size(), count = vertices.size();
        const auto toColor = [](Numbers numbers) { return Color32(ToColor(numbers)); };
        Append(shape.vertices, vertices, before, count, {});
        Append(shape.normals, ReadAttribute(primitive, "NORMAL", 3, ToVector), before, count, Vector3::Up());
        Append(shape.colors, ReadAttribute(primitive, "COLOR_0", 3, toColor), before, count, {255, 255, 255});
        Append(shape.uv, ReadAttribute(primitive, "TEXCOORD_0", 2, ToUv), before, count, {});
        Append(shape.secondUv, ReadAttribute(primitive, "TEXCOORD_1", 2, ToUv), before, count, {});
        if (!shape.bindPoses.empty())
            Append(shape.weights, ReadWeights(primitive, shape.bindPoses.size()), before, count, {});
    }

    std::vector<BoneWeights> ReadWeights(const tinygltf::Primitive& primitive, size_t boneCount) {
        std::vector<BoneWeights> all = ReadAttribute(primitive, "JOINTS_0", 4, [&](Numbers numbers) {
            BoneWeights one;
            for (size_t slot = 0; slot < one.bones.size(); ++slot)
                one.bones[slot] = static_cast<uint16_t>(ToIndex(numbers[slot], boneCount));
            return one;
        });
        const auto shares = ReadAttribute(primitive, "WEIGHTS_0", 4, [](Numbers numbers) {
            // Scales the weights to a sum of 1: 2, 1, 1, 0 become 0.5, 0.25, 0.25, 0. With a sum
            // of 0 the defaults of BoneWeights stay, as there is nothing to divide by.
            const double sum = std::accumulate(numbers.begin(), numbers.begin() + 4, 0.0);
            std::array<float, 4> weights = BoneWeights().weights;
            for (size_t slot = 0; slot < weights.size() && sum != 0.0; ++slot)
                weights[slot] = ToFloat(numbers[slot] / sum);
            return weights;
        });
        // Passes also when both are absent; then the vertices get default weights if other
        // primitives have some.
        Require(shares.size() == all.size(), "a mesh's bones and weights differ in length");
        for (size_t vertex = 0; vertex < all.size(); ++vertex)
            all[vertex].weights = shares[vertex];
        return all;
    }

    ModelFile::Part ReadPart(const tinygltf::Primitive& primitive, size_t firstVertex, size_t vertexCount) {
        ModelFile::Part part;
        if (primitive.material >= 0) part.surface = Checked(primitive.material, m_gltf.materials, "material");
        if (primitive.indices >= 0) {
            // Indices are checked against the primitive's own vertices, before they are moved to
            // their place in the whole shape.
            part.indices =
                ReadList(primitive.indices, 1, [&](Numbers index) { return ToIndex(index[0], vertexCount); });
        } else {
            Spend(vertexCount);
            part.indices.resize(vertexCount);
            // Without indices the vertices are used in order: 0, 1, 2 is the first triangle.
            std::iota(part.indices.begin(), part.indices.end(), 0u);
        }
        Require(part.indices.size() % 3 == 0, "a mesh ends within a triangle");
        for (uint32_t& index : part.indices)
            index += static_cast<uint32_t>(firstVertex);
        // Mirroring x has turned the triangles inside out; corners 0, 1, 2 become 0, 2, 1 to face
        // outward again.
        for (size_t corner = 0; corner < part.indices.size(); corner += 3)
            std::swap(part.indices[corner + 1], part.indices[corner + 2]);
        return part;
    }

    // Animations

    void ReadAnimation(const tinygltf::Animation& from) {
        ModelFile::Animation& animation = m_file.animations.emplace_back();
        animation.name = from.name;
        for (const tinygltf::AnimationChannel& channel : from.channels) {
            if (channel.target_path == "weights") continue; // of blend shapes
            const tinygltf::AnimationSampler& sampler = At(channel.sampler, from.samplers, "sampler");
            BoneTrack track;
            track.bone = NameOfNode(channel.target_node);
            track.channel = channel.target_path == "translation" ? BoneChannel::Position
                            : channel.target_path == "scale"     ? BoneChannel::Scale
                                                                 : BoneChannel::Rotation;
            // Cubic curves are played as straight lines between their keys.
            track.blend = sampler.interpolation == "STEP" ? KeyBlend::Step : KeyBlend::Linear;
            track.timeline = TimelineOf(animation, sampler.input);
            track.values = ReadKeys(sampler, track.channel);
            // Compared after `ReadKeys` has dropped the tangents of cubic curves, so one value is
            // left for each time.
            Require(track.values.size() == animation.timelines[track.timeline].size(),
                    "keys and times differ in length");
            animation.tracks.push_back(std::move(track));
        }
        // Brings tracks with the same timeline together; among those the file's order stays.
        StableSort(animation.tracks,
                   [](const BoneTrack& left, const BoneTrack& right) { return left.timeline < right.timeline; });
    }

    size_t TimelineOf(ModelFile::Animation& animation, int accessor) {
        Timeline times = ReadList(accessor, 1, [](Numbers time) { return ToFloat(time[0]); });
        // Equal neighbours are allowed, falling times aren't.
        Require(times.front() >= 0.0f && std::ranges::is_sorted(times), "the times of its keys don't rise");
        // Compares the times themselves, so different accessors with equal content share a
        // timeline. If none matches, the place is the size, which is where the new one goes.
        const auto place =
            static_cast<size_t>(std::ranges::find(animation.timelines, times) - animation.timelines.begin());
        if (place == animation.timelines.size()) animation.timelines.push_back(std::move(times));
        return place;
    }

    std::vector<Vector4> ReadKeys(const tinygltf::AnimationSampler& sampler, BoneChannel channel) {
        std::vector<Vector4> values =
            ReadList(sampler.output, channel == BoneChannel::Rotation ? 4 : 3, [&](Numbers numbers) {
                // Quaternion and Vector4 are both four floats in the order x, y, z, w, so the bits
                // can be taken over.
                if (channel == BoneChannel::Rotation) return std::bit_cast<Vector4>(ToRotation(numbers));
                const Vector3 vector = channel == BoneChannel::Position ? ToVector(numbers) : ToScale(numbers);
                return Vector4{vector.x, vector.y, vector.z, 0.0f};
            });
        if (sampler.interpolation != "CUBICSPLINE") return values;
        // Each key stands between its two tangents, which are passed over.
        for (size_t key = 0; key < values.size() / 3; ++key)
            values[key] = values[key * 3 + 1];
        values.resize(values.size() / 3);
        return values;
    }

    const tinygltf::Model m_gltf;
    ModelFile m_file;
    std::vector<std::optional<size_t>> m_nodePlaces; // in m_file, for each node of m_gltf
    std::map<std::pair<int, int>, size_t> m_shapes;  // by mesh and skin
    std::map<int, size_t> m_pictures;                // by image
    size_t m_elementsLeft = MostElements;
};

} // namespace

ModelFile ModelFile::Read(std::string_view bytes) {
    return ModelReader(bytes).Read();
}

} // namespace engine
