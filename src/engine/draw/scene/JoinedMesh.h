/// Solid things that stand still and share a material, as one mesh in the world's coordinates: scenery in one draw
/// call. For the sources of this folder.
#pragma once

#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/Shader.h"

#include <map>

namespace engine {

class JoinedMesh {
public:
    /// What a renderer would draw by itself.
    struct Part {
        int32_t renderer = 0; ///< Its instance id.
        Mesh* mesh = nullptr;
        size_t subMesh = 0;
        Matrix4 toWorld;
        Vector4 lightmapPlace;
        bool isJoined = false; ///< The answer of `Join`.
    };

    /// Whether the shader gives the same picture for joined parts: their order doesn't matter to it, and it never looks
    /// at an object's own coordinates.
    static bool Suits(const Shader& shader);

    /// Once for each picture. The mesh draws, in their order, the parts that are as they were in the last picture; none
    /// when too few are.
    Ref<Mesh> Join(std::span<Part> parts);
    void Release();

private:
    using Key = std::pair<int32_t, size_t>; // renderer and sub-mesh

    struct Look {
        int32_t mesh = 0;
        uint32_t version = 0;
        Matrix4 toWorld;
        Vector4 lightmapPlace;

        bool operator==(const Look&) const = default;
    };
    struct Held {
        Look look;
        uint32_t firstVertex = 0;
    };

    static Key KeyOf(const Part& part) { return {part.renderer, part.subMesh}; }
    static Look LookOf(const Part& part);
    bool Holds(const Part& part) const;
    void TakeVertices(std::span<const Part* const> parts);
    void TakeIndices(std::span<const Part* const> parts);

    AssetRef<Mesh> m_mesh;
    std::map<Key, Look> m_lastSeen;
    std::map<Key, Held> m_held; // those whose vertices the mesh has, also when they have left the picture
    std::vector<Key> m_order;   // those whose triangles it has
};

} // namespace engine
