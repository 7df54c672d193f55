/// Writes binary glTF files. All that goes in is in the engine's space; the file's own is mirrored.
#pragma once

#include "Surface.h"

#include <map>
#include <memory>

namespace tinygltf {
class Model;
}

/// A node's place, relative to its parent.
struct Placement {
    Vector3 position = {};
    Quaternion rotation = {};
    Vector3 scale = Vector3::One();
};

enum class Moves { Position, Rotation, Scale };

class ModelWriter {
public:
    static constexpr int NoParent = -1;

    ModelWriter();
    ~ModelWriter();

    /// Gives the node's number.
    int AddNode(const std::string& name, int parent = NoParent, const Placement& place = {});
    /// A node that meshes bend with. Its parent must be there; `rest` is its place in the model.
    void AddBone(Bone bone, Bone parent, const Vector3& rest);
    int NodeOf(Bone bone) const { return m_bones.at(bone).node; }

    /// A node with a mesh of the same name, skinned if the file has bones. The engine looks for the material beside
    /// the file, then as an asset path. Uvs that are all zero are left out.
    int AddMesh(const std::string& name, const Surface& surface, const std::string& material, int parent = NoParent,
                const Placement& place = {});

    void BeginAnimation(const std::string& name);
    /// One placement for each frame from 0 on. Frames that their neighbours imply are left out.
    void AddTrack(int node, Moves moves, const std::vector<Placement>& frames, float framesPerSecond);

    std::string ToBytes();

private:
    struct Joint {
        int node;
        uint8_t number; ///< in the skin
        Vector3 rest;
    };

    /// Equal data is stored once.
    template <class Number>
    int AddAccessor(const std::vector<Number>& numbers, int type);
    void NoteRange(int accessor, const std::vector<float>& numbers, size_t width);
    void AddSkinning(const Surface& surface, std::map<std::string, int>& attributes);
    void AddSkin();

    std::unique_ptr<tinygltf::Model> m_model;
    std::map<Bone, Joint> m_bones;
    std::map<std::pair<int, std::string>, int> m_accessors; // by type and bytes
};

/// Makes the folders on the way. Raises an Error when it fails.
void WriteFile(const std::string& path, const std::string& bytes);
