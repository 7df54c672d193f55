/// What a binary glTF file holds: checked, turned into the engine's space, and made of no engine object yet.
#pragma once

#include "engine/animation/BoneTracks.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/Picture.h"

#include <optional>

namespace engine {

struct ModelFile {
    /// On any thread. Raises an Error that says what is wrong; every index in the result leads somewhere.
    static ModelFile Read(std::string_view bytes);

    struct Surface {
        std::string name;
        Color color = Color::White();
        bool isTransparent = false;
        std::optional<size_t> picture;
    };

    struct Part {
        std::vector<uint32_t> indices;
        std::optional<size_t> surface;
    };

    struct Shape {
        std::string name;
        std::vector<Vector3> vertices;
        std::vector<Vector3> normals;
        std::vector<Color32> colors;
        std::vector<Vector2> uv;
        std::vector<Vector2> secondUv;
        std::vector<BoneWeights> weights;
        std::vector<Matrix4> bindPoses;
        std::vector<Part> parts;
    };

    struct Node {
        std::string name;
        std::optional<size_t> parent; ///< Stands before it.
        Vector3 position;
        Quaternion rotation;
        Vector3 scale = Vector3::One();
        std::optional<size_t> shape;
        std::vector<std::optional<size_t>> bones; ///< Empty without a skin; none for a bone outside the scene.
        std::optional<size_t> rootBone;
    };

    struct Animation {
        std::string name;
        std::vector<Timeline> timelines;
        std::vector<BoneTrack> tracks;
    };

    std::vector<Picture> pictures;
    std::vector<Surface> surfaces;
    std::vector<Shape> shapes;
    std::vector<Node> nodes; ///< The nodes of the file's scene, depth first.
    std::vector<Animation> animations;
};

} // namespace engine
