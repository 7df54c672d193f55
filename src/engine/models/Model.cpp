/*
 * Turns the bytes of a ".glb" file into materials, meshes, bone tracks and a template of objects.
 * `PrepareModel` parses the bytes into a neutral `ModelFile`, `MaterialsNamedBy` lists from it the
 * materials that the file would like to use, and `Model::Read` builds the engine objects. The
 * lists of the `Model` run parallel to those of the `ModelFile`, so an index into one is valid in
 * the other; the template is made last because it looks up meshes and materials that way.
 * `RegisterModelAssets` ties these steps to the extension.
 */
#include "engine/models/Model.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/models/ModelFile.h"

namespace engine {

CLASS_TABLE(Model, FIELD(m_template), FIELD(m_meshes), FIELD(m_materials), FIELD(m_tracks))

namespace {

// Either the parsed file, or the reason why there is none.
struct PreparedModel {
    std::optional<ModelFile> file;
    std::string fault;
};

// An exception is kept as text instead of leaving the function; `Model::Read` logs it later. The
// result has lost its type, and the functions that receive it cast it back to PreparedModel, so
// nothing else may be passed to them.
std::shared_ptr<const void> PrepareModel(std::string_view bytes) {
    auto prepared = std::make_shared<PreparedModel>();
    try {
        prepared->file = ModelFile::Read(bytes);
    } catch (const std::exception& error) {
        prepared->fault = error.what();
    }
    return prepared;
}

// A file that couldn't be parsed names no materials. The paths are optional since a missing
// material is replaced by one made from the surface.
std::vector<AssetPath> MaterialsNamedBy(const void* prepared) {
    std::vector<AssetPath> paths;
    if (const std::optional<ModelFile>& file = static_cast<const PreparedModel*>(prepared)->file)
        for (const ModelFile::Surface& surface : file->surfaces)
            paths.push_back({.path = surface.name, .assetClass = &Material::Class(), .isOptional = true});
    return paths;
}

Ref<Mesh> MakeMesh(const ModelFile::Shape& shape) {
    const Ref<Mesh> mesh = Mesh::Make(shape.name);
    mesh->SetVertices(shape.vertices);
    mesh->SetNormals(shape.normals);
    mesh->SetColors(shape.colors);
    mesh->SetUv(shape.uv);
    mesh->SetSecondUv(shape.secondUv);
    mesh->SetSkin(shape.weights, shape.bindPoses);
    // The part's number is also its place in the renderer's material list, which `MakeTemplate`
    // fills in the same order.
    for (size_t part = 0; part < shape.parts.size(); ++part)
        mesh->SetIndices(shape.parts[part].indices, part);
    // Comes last, when vertices and triangles are set. The list is empty only if no part of the
    // mesh brought normals.
    if (shape.normals.empty()) mesh->RecalculateNormals();
    return mesh;
}

Ref<Material> FindMaterial(const AssetSource& source, const std::string& name) {
    if (name.empty() || !source.find) return nullptr;
    Ref<Object> found;
    // A plain name is tried beside the model first: "Grass" in "Stage/Meadow" becomes
    // "Stage/Grass". For a path without a slash, `rfind` gives npos, plus 1 is 0, and the folder
    // is empty.
    if (name.find('/') == std::string::npos)
        found = source.find(source.path.substr(0, source.path.rfind('/') + 1) + name, Material::Class());
    if (!found) found = source.find(name, Material::Class());
    return found ? found->As<Material>() : nullptr;
}

// Searches from the front and passes over empty references, so the first of several equal names
// wins.
template <class T>
Ref<T> FindNamed(const std::vector<AssetRef<T>>& assets, std::string_view name) {
    const auto found =
        std::ranges::find_if(assets, [&](const Ref<T>& asset) { return asset && asset->Name() == name; });
    return found == assets.end() ? nullptr : Ref<T>(*found);
}

/// The template of the model that others get from the same file.
Ref<Object> LoadTemplate(const AssetSource& source) {
    // Going through `find` shares the Model with other users of the path; without it the source is
    // read on the spot.
    const Ref<Object> model = source.find ? source.find(source.path, Model::Class()) : Ref<Object>(Model::Read(source));
    return model ? model->As<Model>()->Template() : nullptr;
}

} // namespace

Ref<Model> Model::Read(const AssetSource& source) {
    // Holding the pointer here keeps `file` and `fault` alive, which refer into what it points to.
    const std::shared_ptr<const void> prepared = source.prepared ? source.prepared : PrepareModel(source.bytes);
    const auto& [file, fault] = *static_cast<const PreparedModel*>(prepared.get());
    if (!file) {
        Log::Error("The model \"" + source.path + "\" can't be used: " + fault);
        return nullptr;
    }
    const Ref<Model> model = new Model;
    model->MakeMaterials(*file, source);
    for (const ModelFile::Shape& shape : file->shapes)
        model->m_meshes.emplace_back(MakeMesh(shape));
    for (const ModelFile::Animation& animation : file->animations)
        model->m_tracks.emplace_back(BoneTracks::Make(animation.name, animation.timelines, animation.tracks));
    model->MakeTemplate(*file, std::string(AssetNameOf(source.path)));
    return model;
}

// Adds one material for each surface, in order, so that a surface's index finds its material; the
// extra one at the end is for parts without a surface.
void Model::MakeMaterials(const ModelFile& file, const AssetSource& source) {
    // One slot for each picture, filled on first use: surfaces with the same picture share its
    // texture, and a picture that none needs gets none.
    std::vector<Ref<Texture>> textures(file.pictures.size());
    for (const ModelFile::Surface& surface : file.surfaces) {
        AssetRef<Material>& material = m_materials.emplace_back(FindMaterial(source, surface.name));
        // A material that was found stays as it is; the file's colour and picture don't touch it.
        if (material) continue;
        material = Material::Make(surface.isTransparent ? "Transparent" : "Lit");
        material->SetName(surface.name);
        material->SetMainColor(surface.color);
        if (!surface.picture) continue;
        Ref<Texture>& texture = textures[*surface.picture];
        if (!texture) texture = Texture::Make(file.pictures[*surface.picture], Mipmaps::On);
        texture->SetWrap(TextureWrap::Repeat);
        material->SetMainTexture(texture);
    }
    m_materials.emplace_back(Material::Make("Lit"));
}

// Works in two passes: first all objects, then their renderers, since a skinned node may name
// bones that come later in the list.
void Model::MakeTemplate(const ModelFile& file, std::string name) {
    m_template = new GameObject;
    m_template->SetName(std::move(name));
    std::vector<Ref<GameObject>> objects;
    for (const ModelFile::Node& node : file.nodes) {
        const Ref<GameObject> object = new GameObject;
        object->SetName(node.name);
        // `ModelFile` lists a parent before its children, so the parent's object exists by now.
        // Nodes without one go below the template's root.
        object->SetParent(node.parent ? objects[*node.parent] : Template(), KeepPlace::Local);
        object->SetLocalPosition(node.position);
        object->SetLocalRotation(node.rotation);
        object->SetLocalScale(node.scale);
        objects.push_back(object);
    }

    const auto objectAt = [&](std::optional<size_t> place) { return place ? objects[*place] : nullptr; };
    for (size_t index = 0; index < objects.size(); ++index) {
        const ModelFile::Node& node = file.nodes[index];
        if (!node.shape) continue;
        if (node.bones.empty()) {
            objects[index]->AddComponent<MeshRenderer>()->SetMesh(m_meshes[*node.shape]);
        } else {
            std::vector<Ref<GameObject>> bones;
            // Keeps the order of the skin's bones, which weights and bind poses count by. A bone
            // without a place becomes an empty reference.
            std::ranges::transform(node.bones, std::back_inserter(bones), objectAt);
            const Ref<SkinnedRenderer> skinned = objects[index]->AddComponent<SkinnedRenderer>();
            skinned->SetMesh(m_meshes[*node.shape]);
            skinned->SetBones(std::move(bones));
            skinned->SetRootBone(objectAt(node.rootBone));
        }
        std::vector<Ref<Material>> materials;
        // One material for each part, in the order of the mesh's index lists; `back()` is the
        // extra one from `MakeMaterials`.
        for (const ModelFile::Part& part : file.shapes[*node.shape].parts)
            materials.push_back(part.surface ? m_materials[*part.surface] : m_materials.back());
        objects[index]->GetComponent<Renderer>()->SetSharedMaterials(materials);
    }
}

Ref<Mesh> Model::FindMesh(std::string_view name) const {
    return FindNamed(m_meshes, name);
}

Ref<BoneTracks> Model::FindTracks(std::string_view name) const {
    return FindNamed(m_tracks, name);
}

// The same extension serves two classes: asked for a GameObject it gives the template, asked for a
// Model the whole. Meshes and bone tracks are then found by name within a Model.
void RegisterModelAssets() {
    AssetLoaders::RegisterPreparation(".glb", {.prepare = &PrepareModel, .references = &MaterialsNamedBy});
    AssetLoaders::Register(".glb", GameObject::Class(), &LoadTemplate);
    AssetLoaders::Register(".glb", Model::Class(), &Model::Read);
    AssetLoaders::RegisterParts(Mesh::Class(), {&Model::Class(), [](Object& model, std::string_view name) {
                                                    return Ref<Object>(model.As<Model>()->FindMesh(name));
                                                }});
    AssetLoaders::RegisterParts(BoneTracks::Class(), {&Model::Class(), [](Object& model, std::string_view name) {
                                                          return Ref<Object>(model.As<Model>()->FindTracks(name));
                                                      }});
}

} // namespace engine
