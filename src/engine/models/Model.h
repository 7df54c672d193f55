/// A binary glTF file (".glb") as assets: an object template, meshes and bone tracks.
///
///     copy "Actor/Capling/Capling_Model" Model {   the template: a root with the file's name, the nodes below it
///         ClipPlayer { m_clips = ["Actor/Capling/Ani/Run"] }
///     }
///     MeshCollider { m_mesh = "Stage/Meadow/Ground" }     the mesh Ground in Stage/Meadow.glb
///     AnimationClip { m_bones = "Actor/Biped/Run" }       the animation Run in Actor/Biped.glb
///
/// A node with a mesh gets a MeshRenderer, one with a skin too a SkinnedRenderer. A material's name stands for a ".mat"
/// beside the file, or else is the path of one; where there is none, its base colour and picture are used.
///
/// A model is named apart from a template beside it (X_Model.glb, X.prefab): they go into different bundles, and a path
/// without extension takes the first bundle that has either.
#pragma once

#include "engine/animation/BoneTracks.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/objects/GameObject.h"

namespace engine {

struct AssetSource;
struct ModelFile;

class Model : public Asset {
    ENGINE_CLASS(Model, Asset)

public:
    /// None for a damaged file, after one log line that names it.
    static Ref<Model> Read(const AssetSource& source);

    Ref<GameObject> Template() const { return m_template; }
    /// The first of that name, or none.
    Ref<Mesh> FindMesh(std::string_view name) const;
    Ref<BoneTracks> FindTracks(std::string_view name) const;

protected:
    Model() = default;
    ~Model() override = default;

private:
    void MakeMaterials(const ModelFile& file, const AssetSource& source);
    void MakeTemplate(const ModelFile& file, std::string name);

    AssetRef<GameObject> m_template;
    std::vector<AssetRef<Mesh>> m_meshes;
    std::vector<AssetRef<Material>> m_materials; // the last is for parts that name none
    std::vector<AssetRef<BoneTracks>> m_tracks;
};

void RegisterModelAssets();

} // namespace engine
